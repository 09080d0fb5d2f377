#include "Classes/app/screens.h"

#include "Classes/UI/dialog/packet_full_dialog.h"
#include "Classes/util/front.h"

void addDialogs() {
    engine::addScreen(screens::bagFull, [](const engine::ScreenArguments& arguments) {
        PacketFullDialog::AddPacketFullDialog(engine::argumentAt(arguments, 0).integer());
    });
}
