/*
 * Registers two dialogs as screens that take a number as first argument; for the exchange,
 * exchangeKind() clamps it, so that 9 opens EXCHANGE_MONEY and -1 EXCHANGE_RMB.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/dialog/packet_full_dialog.h"
#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/util/front.h"

void addDialogs() {
    engine::addScreen(screens::bagFull, [](const engine::ScreenArguments& arguments) {
        PacketFullDialog::AddPacketFullDialog(engine::argumentAt(arguments, 0).integer());
    });
    engine::addScreen(screens::currencyExchange, [](const engine::ScreenArguments& arguments) {
        QXRMBExchangeLayer::open(exchangeKind(engine::argumentAt(arguments, 0).integer()));
    });
}
