/*
 * Carries calls from scripts over to the game's network, signals, sounds, platform and native
 * screens, mostly by turning plain numbers into the enums used there. Messages are the part with
 * state: sendNetMsg() records whether an order was refused and which message went into the
 * schedule, and the next waitForMsg() uses up that record to decide whether and how to wait.
 */
#include "Classes/script/qx_lua_call_cpp.h"

#include <algorithm>

#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/message_table.h"
#include "Classes/net/net_recv_schedule.h"
#include "Classes/net/qx_net.h"
#include "Classes/platform/metaps_wrapper.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/util/front.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/qx_vol.h"
#include "engine/base/log.h"

namespace {

// The number is passed on unchecked, so the numbers in scripts must match the values of the enum.
SIGNAL_EVENT_MSG eventOf(int number) { return static_cast<SIGNAL_EVENT_MSG>(number); }

}  // namespace

void QXLuaCallCpp::setRunActiveId(int id) {
    constexpr int byLevel = 1, forBeginners = 1001, forOthers = 1002, lastBeginnersLevel = 6;
    // Only id 1 is translated: level 6 gives 1001, level 7 gives 1002. Other ids are kept as they
    // are.
    if (id == byLevel)
        id = getUserInfoByKey(ACTOR_PROP_LEVEL) > lastBeginnersLevel ? forOthers : forBeginners;
    runActiveId_ = id;
}

void QXLuaCallCpp::sendNetMsg(const std::string& payload, int id) {
    const auto message = static_cast<MessageId>(id);
    const MessageKind* kind = findMessage(message);
    QXNet* net = QXNet::instance();
    // An order that may not go out now is dropped before anything is packed. The flag tells
    // waitForMsg() that no answer will come.
    wasRefused_ = kind && kind->purpose == Purpose::Order && !net->mayOrder();
    if (wasRefused_) return;
    if (kind && kind->purpose == Purpose::Ask) net->questions().remember(message, payload);
    // Counted just before the push, so that the comparison below shows whether this message was
    // really added. If it was too long or the schedule did not grow, unanswered_ becomes None.
    const size_t before = net->schedule().count(message);
    if (auto frame = packFrame({message, net->getAccountId()}, payload, &net->cipher()))
        net->schedule().pushNetPacks(std::move(*frame));
    else
        engine::log("too long for a message of a script");
    unanswered_ = net->schedule().count(message) > before ? message : MessageId::None;
}

// Scripts send first, and then wait for the answer. Some wait for what others have asked.
void QXLuaCallCpp::waitForMsg(int id) {
    // Reading the flag clears it, so a refused order cancels one wait and not the ones after it.
    if (std::exchange(wasRefused_, false)) return;
    const auto reply = static_cast<MessageId>(id);
    // Taken out as well as read: if a script waits for two replies to one message, only the first
    // wait can count as owed to that message.
    const MessageKind* sent = findMessage(std::exchange(unanswered_, MessageId::None));
    const bool isOwedAnother =
        sent && std::find(sent->replies.begin(), sent->replies.end(), reply) != sent->replies.end();
    QXNet::instance()->waitForMsg(reply, isOwedAnother);
}

int QXLuaCallCpp::getLoadRequestSize() {
    const GameGlobal* global = GameGlobal::instance();
    return static_cast<int>(global->g_loadRequests.size() + global->g_reloadRequests.size());
}

void QXLuaCallCpp::popTips(const std::string& text, bool goes, bool, bool cancel) {
    // The first flag wins: a tip that goes by itself is a note even if cancel is set. The OK flag
    // is ignored, since without the other two the result is a message anyway.
    popTip(text, goes ? TipKind::note : cancel ? TipKind::question : TipKind::message);
}

// Neither of the play methods hands back an id, so a script must get the one for stopEffect()
// elsewhere.
void QXLuaCallCpp::playVolId(int sound, bool loop) { QXVol::playEffect(static_cast<VOL_TYPE>(sound), loop); }
void QXLuaCallCpp::playVolFile(const std::string& file, bool loop) { QXVol::playEffect(file, loop); }
void QXLuaCallCpp::stopEffect(int id) { QXVol::stopEffect(static_cast<unsigned>(id)); }

void QXLuaCallCpp::FireSlot0() { QXSigSlot::instance()->fireSlot0(); }
void QXLuaCallCpp::FireSlot1(int event) { QXSigSlot::instance()->fireSlot1(eventOf(event)); }
void QXLuaCallCpp::FireSlot2(int event, const std::string& text) {
    QXSigSlot::instance()->fireSlot2(eventOf(event), text);
}
void QXLuaCallCpp::FireSlot2Int(int event, int value) {
    QXSigSlot::instance()->fireSlot2Int(eventOf(event), value);
}
void QXLuaCallCpp::FireSlot3(int event, int value, const std::vector<std::string>& texts) {
    QXSigSlot::instance()->fireSlot3(eventOf(event), value, texts);
}

void QXLuaCallCpp::popAdapterViewStack() { platform().popAdapterViewStack(); }
void QXLuaCallCpp::luaaddJuanZhou(const std::string& left, const std::string& right) {
    platform().luaaddJuanZhou(left, right);
}
void QXLuaCallCpp::luaaddAbsJuanZhou(const std::string& left, const std::string& right) {
    platform().luaaddAbsJuanZhou(left, right);
}
void QXLuaCallCpp::setMengColor(float red, float green, float blue, float alpha) {
    platform().setMengColor(red, green, blue, alpha);
}

void QXLuaCallCpp::trackEventWithCategory(int activity) {
    // Activity 12 is reported as "ActivityID:12".
    MetapsWrapper::trackEventWithCategory("activity", "ActivityID:" + std::to_string(activity));
}

// 4 opens the duels and 5 the first week; any other number opens nothing.
void QXLuaCallCpp::luatoxxui(int screen) {
    if (screen == 1) engine::openScreen(screens::breakUpGenerals);
    if (screen == 2) engine::openScreen(screens::handbook, {true});
    if (screen == 3) engine::openScreen(screens::guild);
    if (screen == 4) engine::openScreen(screens::duels);
    if (screen == 5) engine::openScreen(screens::firstWeek);
}
