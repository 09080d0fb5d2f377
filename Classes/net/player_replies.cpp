// What the servers say of the player: attributes, friends, guild, rewards and activities.

#include <algorithm>

#include "Classes/config/txt_config.h"
#include "Classes/model/arena.h"
#include "Classes/model/mission_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/model/vip.h"
#include "Classes/model/watch_fight.h"
#include "Classes/net/friend_requests.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/platform/metaps_wrapper.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/proto/Friend.pb.h"
#include "Classes/proto/Gang.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "Classes/util/front.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/qx_vol.h"
#include "engine/base/notices.h"

namespace {

// Called by attributesChanged after the new level is stored, so the screen opened at the end finds
// it in the model. The saved login gets the level as well.
void levelRose(int level) {
    engine::notices().post("NOTIFY_LIMIT_UPDATE");
    savedLogin().set_nlevel(level);
    raiseAnalytics(AnalyticsRecord::level, {std::to_string(level)});
    // These two levels alone are also tracked through MetapsWrapper. A jump from 9 to 11 passes 10
    // without an event, since only the level reached is compared.
    if (level == 10 || level == 20)
        MetapsWrapper::trackEventWithCategory("playerlevel", std::to_string(level));
    engine::openScreen(screens::levelUp, {level});
}

// Merges a list of changes into the known attributes. Each change is stored before its
// consequences run, and later changes in the same message are applied after them.
void attributesChanged(const Frame& frame) {
    const auto update = readBody<ObjectPropUpdate>(frame.payload);
    auto& known = *models().getUserInfo()->mutable_proparr();
    for (const SinglePropInfo& change : update.propinfoarray()) {
        const int id = change.npropid(), now = change.npropvalue();
        const auto found = std::find_if(known.begin(), known.end(), [id](const SinglePropInfo& property) {
            return property.npropid() == id;
        });
        // Only attributes the player already has are updated. An unknown id is neither added nor
        // has any effect, even if it is the VIP level.
        if (found == known.end()) continue;
        const int before = found->npropvalue();
        found->set_npropvalue(now);
        // Only a rise counts. From 9 to 10 calls levelRose(10); an equal or lower value is stored
        // without further steps.
        if (id == ACTOR_PROP_LEVEL && now > before) levelRose(now);
        if (id == ACTOR_PROP_VIP_LEVEL) models().getVIP()->setVipLevel(now);
    }
}

// The full answer is kept in the model, and the friend list is a sorted set of pointers into it.
// So the list has to be rebuilt whenever that answer is replaced; a failed answer leaves both as
// they were.
void friendsArrived(const Frame& frame) {
    const auto answer = readBody<FriendListRes>(frame.payload);
    if (!raiseResultCode(answer.rescode())) return;
    *models().getFriendListRes() = answer;
    auto& friends = models().getFriendList();
    // The old pointers refer to the contents of the replaced answer and must go before new ones
    // are added.
    friends.clear();
    for (Friend& each : *models().getFriendListRes()->mutable_friends()) friends.push_back(&each);
    // Higher states come first, and friends of equal state keep the order in which the server sent
    // them.
    std::stable_sort(friends.begin(), friends.end(),
                     [](const Friend* a, const Friend* b) { return a->state() > b->state(); });
}

// Whoever he is comes with the next list.
void friendAdded(const Frame& frame) {
    const auto answer = readBody<AddFriendRes>(frame.payload);
    if (!raiseResultCode(answer.rescode())) return;
    popTip(gameText("UI_FRIEND_ADD_SUCCESS"));
    // Someone already on the list still brings the tip, but no second entry.
    if (FriendControler::find(answer.addactorid())) return;
    // The answer carries just an id, so the other fields hold placeholders until the next list.
    // The entry is made inside the stored answer, because the list keeps only pointers. Adding to
    // a repeated message field does not move the existing entries, so the older pointers stay
    // valid.
    Friend& added = *models().getFriendListRes()->add_friends();
    added.set_actorid(answer.addactorid());
    added.set_actorname("new friend");
    added.set_iconid(2);
    added.set_level(1);
    added.set_state(0);
    added.set_winnerid(0);
    models().getFriendList().push_back(&added);
}

// Takes the pointer out of the list and leaves the stored answer alone, so the pointers to the
// other friends stay valid. An id that is not on the list changes nothing beyond the tip.
void friendRemoved(const Frame& frame) {
    const auto answer = readBody<DelFriendRes>(frame.payload);
    if (!raiseResultCode(answer.rescode())) return;
    popTip(gameText("TIP_DEL_FRIEND_OK"));
    auto& friends = models().getFriendList();
    const auto gone = std::find_if(friends.begin(), friends.end(), [&](const Friend* each) {
        return each->actorid() == answer.delactorid();
    });
    if (gone != friends.end()) friends.erase(gone);
}

// The guild's data is replaced as a whole, with no fields merged from before.
void guildArrived(const Frame& frame) { *models().getMyGangRes() = readBody<MyGangRes>(frame.payload); }

void inviteCodeArrived(const Frame& frame) {
    const auto answer = readBody<InviteCodeResultAck>(frame.payload);
    // A failed answer leaves the code and the inviter known so far in place.
    if (!succeeded(answer)) return;
    models().setInviteCode(answer.invitecode());
    models().setInviteActorID(answer.inviteactorid());
}

// Points take precedence: a reward that has both points and a streak is counted as points only,
// and one with neither is ignored.
void arenaRewardArrived(const Frame& frame) {
    const auto reward = readBody<Reward>(frame.payload);
    if (reward.has_points())
        arena().addPvpRewardPoint(reward);
    else if (reward.has_streak())
        arena().addPvpRewardStreak(reward);
}

void currencyUsed(const Frame& frame) {
    constexpr int spent = 1;
    const auto record = readBody<GameAnalyticsAck>(frame.payload);
    // Only type 1 is recorded. An approach of 7 with 50 in lrmb gives "YBItem_7", "1" and "50".
    if (record.loptype() != spent) return;
    raiseAnalytics(AnalyticsRecord::currencyUsed,
                   {"YBItem_" + std::to_string(record.lapproach()), "1", std::to_string(record.lrmb())});
}

void activityAnswered(const Frame& frame) {
    constexpr int withSound[] = {5, 6}, lastSilent = 12;
    const auto answer = readBody<ActorActivityAck>(frame.payload);
    const int id = answer.nactivityid();
    // Success is heard for 5, 6 and every id above 12; 7 or 12 succeed in silence. A failure is
    // heard whatever the id.
    const bool sounds = id > lastSilent || std::count(std::begin(withSound), std::end(withSound), id);
    if (!succeeded(answer))
        QXVol::playEffect(VOL_FAIL);
    else if (sounds)
        QXVol::playEffect(VOL_SUCCESS);
}

// The signal for the result code goes out before success is checked, so listeners hear of failures
// too. It carries the whole answer as text. Only a successful answer gets on to the scripts or the
// mission manager.
void activityArrived(const Frame& frame) {
    constexpr int shownByScript = 9, firstWeek = 13;
    const auto answer = readBody<ActorActivityDataAck>(frame.payload);
    // The first week ends with a failure, which is no news.
    if (answer.nactivityid() != firstWeek)
        QXSigSlot::instance()->fireSlot3(SIGNAL_EVENT_RESULT_CODE, answer.rescode(),
                                         {answer.ShortDebugString()});
    if (!succeeded(answer)) return;
    // The two checks stand apart, each with its own receiver; data of other activities ends here
    // once its code has been signalled.
    if (answer.nactivityid() == shownByScript) QXLuaCallCpp::setActiveData(answer.nactivitydata());
    if (answer.nactivityid() == MissionMgr::signInActivity)
        models().getMissionMgr()->onActivityDataAck(answer.nprizeflag(), answer.nactivitydata());
}

// The type of the fight decides where the player returns after the replay: 79 pairs with
// FIGHT_BACK_ACTIVITY, 10098 with FIGHT_BACK_OTHER_ACTIVITY. Another type shows no replay and
// leaves the stored prize alone.
void activityFought(const Frame& frame) {
    constexpr std::pair<int, REPLAY_CLOSEBACK> shown[] = {{79, FIGHT_BACK_ACTIVITY},
                                                          {10098, FIGHT_BACK_OTHER_ACTIVITY}};
    const auto answer = readBody<ActivityFightAck>(frame.payload);
    if (!raiseResultCode(answer.rescode())) return;
    for (const auto& [kind, back] : shown) {
        if (answer.ntype() != kind) continue;
        *models().getActivityPrize() = answer.prizetable();
        // The prize is stored before the replay starts, so it is already in the model while the
        // fight is being watched.
        watchFight(answer.replay(), back);
    }
}

// The message is a bare reminder: its body is not read and the text comes from the game's own
// table.
void banquetOpened(const Frame&) { Front::instance().showPrize(gameText("GUILD_OPEN_MIND")); }

}  // namespace

// Links each message id to its handler. Activities have three separate replies here, for an
// action, for data and for a fight; the result of the sign-in goes to missionReplies instead.
const ReplyHandlers playerReplies = {{MessageId::ObjectPropUpdate, attributesChanged},
                                     {MessageId::FriendListRes, friendsArrived},
                                     {MessageId::AddFriendRes, friendAdded},
                                     {MessageId::DelFriendRes, friendRemoved},
                                     {MessageId::MyGangRes, guildArrived},
                                     {MessageId::BangquetReminder, banquetOpened},
                                     {MessageId::InviteCodeResultAck, inviteCodeArrived},
                                     {MessageId::Reward, arenaRewardArrived},
                                     {MessageId::GameAnalyticsAck, currencyUsed},
                                     {MessageId::ActorActivityAck, activityAnswered},
                                     {MessageId::ActorActivityDataAck, activityArrived},
                                     {MessageId::ActivityFightAck, activityFought}};
