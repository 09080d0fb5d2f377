// Timed activities with their rewards.
#include <algorithm>

#include "Classes/proto/ActivityPart.pb.h"
#include "server/answers/answers.h"
#include "server/calendar.h"
#include "server/rewards.h"
#include "server/season.h"

namespace stand_in {

namespace {

// Ids of the activities that get a treatment of their own here. The client sends them as numbers,
// and they also key the records kept with the player.
enum ActivityId {
    kLevelGifts = 6,
    kLevelGiftNews = 11,
    kFirstWeek = 13,
    kAtEntry = 24,
    kSignIn = 51,
    kHub = 78,
    kOnlineTime = 110,
    kTavern = 1002
};

// Finds the player's record for an activity and makes an empty one at the first question, so
// callers need no check for null. References stay good when a later call adds another record,
// because protobuf holds repeated messages by pointer; signIn relies on that.
Activity& activityOf(Player& player, int id) {
    for (Activity& activity : *player.mutable_activities())
        if (activity.id() == id) return activity;
    Activity& fresh = *player.add_activities();
    fresh.set_id(id);
    return fresh;
}

// Counts calendar days, not spans of 24 hours: 0 on the day of registration, 1 from the next
// change of day on.
int daysSinceRegistration(Session& session) {
    const Clock& clock = session.world.clock;
    return clock.today() - clock.dayOf(trait(*session.player, REGISTERED));
}

// Of the first week, from 0. What was missed is gone.
bool isGiftOfToday(Session& session, int day) {
    return day >= 0 && day < 7 && day == daysSinceRegistration(session);
}

// Some activities count by themselves.
int dataOf(Session& session, const Activity& activity) {
    switch (activity.id()) {
        case kFirstWeek:
            return trait(*session.player, REGISTERED);
        case kOnlineTime:
            return session.player->played();
        case kSeasonAwards:
            return session.player->season_points();
        default:
            return activity.data();
    }
}

void showProgress(Session& session, const ActorActivityDataReq& request) {
    const int id = request.nactivityid();
    // The news of level gifts has no record of its own. It shows what was claimed of the gifts
    // themselves, but the reply carries the id that was asked for.
    const Activity& activity = activityOf(*session.player, id == kLevelGiftNews ? kLevelGifts : id);
    auto ack = session.replyOf<ActorActivityDataAck>();
    ack.set_nactivityid(id);
    ack.set_nactivitydata(dataOf(session, activity));
    const int today = daysSinceRegistration(session);
    // Today's gift of the first week is marked 16 bits above its claimed bit: on day 2 that is bit
    // 18, while bit 2 tells whether it was taken. After day 6 no such mark is set.
    const int claimable =
        activity.id() == kFirstWeek && isGiftOfToday(session, today) ? 1 << (today + 16) : 0;
    ack.set_nprizeflag(activity.claimed() | claimable);
    session.reply(ack);
}

// Sent as a message of its own and not as the reply, so it can also go out during a sign-in that
// answers another request.
void tellResult(Session& session, const Activity& activity) {
    ActorActivityResultAck result;
    result.set_nactivityid(activity.id());
    result.set_nactivitydata(dataOf(session, activity));
    result.set_nprizeflag(activity.claimed());
    session.send(MessageId::ActorActivityResultAck, result);
}

// Rows count from 0. A table that is no array, or an index outside it, gives a null value instead
// of an error.
Json::Value rowAt(Session& session, const char* table, int index) {
    const Json::Value& rows = session.world.tables.table(table);
    return rows.isArray() && index >= 0 ? rows.get(static_cast<Json::ArrayIndex>(index), Json::Value())
                                        : Json::Value();
}

Reward onlineReward(Session& session, int index) {
    Reward reward;
    const Json::Value& rows = session.world.tables.table("online_bonus");
    if (!rows.isArray()) return reward;
    for (const Json::Value& row : rows) {
        // The table counts days from 1, daysSinceRegistration from 0. On the day of registration
        // the rows of day 1 apply.
        if (number(row, "day") != daysSinceRegistration(session) + 1 || number(row, "line") != index)
            continue;
        reward.goods = pilesIn(row, "bonus");
        reward.coins = number(row, "money");
        reward.premium = number(row, "yuanbao");
        reward.generalPoints = number(row, "hero_point");
    }
    return reward;
}

// Steps up to 20 are awards for points, those above for a rank at the season's end.
constexpr int kPointAwards = 20;

// Both tables start at row 0: step 1 reads the first row of the points table, step 21 the first
// row of the rank table.
Reward seasonAward(Session& session, int step) {
    constexpr int kColumns = 10;
    Reward reward;
    if (step <= kPointAwards) {
        const Json::Value row = rowAt(session, "pvp_server_bonus", step - 1);
        reward.coins = number(row, "money");
        reward.generalPoints = number(row, "heropoint");
        if (number(row, "bonus_id"))
            reward.goods.push_back({number(row, "bonus_id"), number(row, "bonus_number", 1)});
    } else {
        // Ten columns take turns from season to season: season 9 reads "bonus10", season 10
        // "bonus1", season 11 "bonus2".
        const std::string column = "bonus" + std::to_string(seasonNow(session.world).number % kColumns + 1);
        reward.goods = pilesIn(rowAt(session, "pvp_rank_bonus", step - kPointAwards - 1), column.c_str());
    }
    return reward;
}

bool hasEarnedInSeason(Session& session, int step) {
    Player& player = *session.player;
    const SeasonTime now = seasonNow(session.world);
    // Rank awards can be had during the exchange phase, by a player with points who holds exactly
    // that place. Places count from 0, so step 21 is for the first.
    if (step > kPointAwards)
        return now.phase == SeasonPhase::Exchange && player.season_points() > 0 &&
               seasonPlace(session.world, player) == step - kPointAwards - 1;
    // An award for points asks for two things at once: enough points in the season and enough
    // storePoints. A step without a row earns nothing.
    const Json::Value row = rowAt(session, "pvp_server_bonus", step - 1);
    return row.isObject() && player.season_points() >= number(row, "point") &&
           storePoints(player) >= number(row, "required_bonus");
}

// Tells whether the step's own condition is met; whether it was taken before is for the claimed
// bits in act. The first week asks for the right day, the season for points or place, and other
// activities have no condition here.
bool hasEarned(Session& session, int activity, int step) {
    if (activity == kSeasonAwards) return hasEarnedInSeason(session, step);
    return activity != kFirstWeek || isGiftOfToday(session, step);
}

// Looks a reward up without giving it or marking it as claimed; that is left to the caller. An
// activity without a branch here yields an empty reward.
Reward rewardOf(Session& session, int activity, int step) {
    Reward reward;
    if (activity == kOnlineTime) return onlineReward(session, step);
    if (activity == kSignIn) {
        const Json::Value& row = session.world.tables.row("day_sign", "id", step);
        reward.coins = number(row, "money");
        reward.premium = number(row, "rmb");
        reward.goods = pilesIn(row, "item_drop");
    } else if (activity == kLevelGifts) {
        reward.goods = pilesIn(session.world.tables.row("levelup_bonus", "id", step), "bonus");
    } else if (activity == kFirstWeek) {
        reward.premium = number(rowAt(session, "week_sign", step), "rmb");
    } else if (activity == kSeasonAwards) {
        return seasonAward(session, step);
    }
    return reward;
}

// The bit that stands for a step among those claimed.
int bitOf(Session& session, int activity, int step) {
    constexpr int kStepsADay = 6;
    // Online rewards begin anew each day, so each day takes six further bits: step 3 on day 2 is
    // bit 15. Other activities use the step itself.
    const int bit = activity == kOnlineTime ? step + kStepsADay * daysSinceRegistration(session) : step;
    // Steps that do not fit give 0, which act refuses. Bit 31 is left out because it is the sign
    // of the int.
    return bit >= 0 && bit < 31 ? 1 << bit : 0;
}

void announce(Session& session, const Reward& reward) {
    if (reward.goods.empty()) return;
    ActivitySendItemListAck list;
    for (const auto& [model, count] : reward.goods) {
        ActivityItemInfo& item = *list.add_itemarray();
        item.set_litemid(model);
        item.set_litemnum(count);
    }
    session.send(MessageId::ActivitySendItemListAck, list);
}

// After the last gift the calendar begins anew.
Activity& nextSignInDay(Session& session) {
    Activity& calendar = activityOf(*session.player, kSignIn);
    int days = 0;
    for (const Json::Value& row : session.world.tables.table("day_sign"))
        days = std::max(days, number(row, "day"));
    // The old claims go before the count returns to 1, or the gifts of the new round would pass
    // for taken. With 3 days in the table the count runs 1, 2, 3, 1.
    if (calendar.data() >= days) calendar.clear_claimed();
    calendar.set_data(calendar.data() >= days ? 1 : calendar.data() + 1);
    return calendar;
}

// Whoever comes to play has signed in for the day, and gets at once what that earns.
void signIn(Session& session, Activity& entry) {
    const int today = session.world.state().day();
    if (entry.data() == today) return;
    // Marked before anything is granted, so that a second call on the same day stops above.
    entry.set_data(today);
    Activity& calendar = nextSignInDay(session);
    for (const Json::Value& row : session.world.tables.table("day_sign")) {
        const int bit = bitOf(session, kSignIn, number(row, "id"));
        // The rows up to the day reached are due, except those already claimed. Usually that is
        // the new day's row, but an earlier one left unclaimed is made good as well.
        if (calendar.claimed() & bit || number(row, "day") > calendar.data()) continue;
        calendar.set_claimed(calendar.claimed() | bit);
        grant(session, rewardOf(session, kSignIn, number(row, "id")));
    }
    tellResult(session, calendar);
}

void act(Session& session, const ActorActivityReq& request) {
    Activity& activity = activityOf(*session.player, request.nactivityid());
    // Hub, entry and tavern leave before the claiming below: they take no reward by step and set
    // no claimed bit.
    if (activity.id() == kHub) return tellResult(session, activity);
    // Without an answer: it would sound like a success.
    if (activity.id() == kAtEntry) return signInForToday(session);
    if (activity.id() == kTavern) return inviteGuests(session, request.nreqtype());
    const int bit = bitOf(session, activity.id(), request.nreqtype());
    // Refused are a step without a bit, one already taken and one not yet earned. Nothing has
    // changed up to here.
    if (!bit || activity.claimed() & bit || !hasEarned(session, activity.id(), request.nreqtype()))
        return session.reply(kRefused);
    // The claim is marked first and the reward given after it. The reply comes last, behind what
    // the grant and the announcement send.
    activity.set_claimed(activity.claimed() | bit);
    const Reward reward = rewardOf(session, activity.id(), request.nreqtype());
    grant(session, reward);
    if (activity.id() == kSeasonAwards) announce(session, reward);
    session.reply();
}

}  // namespace

// Lets other requests sign the player in as well. Calling it repeatedly is harmless: the record of
// the entry holds the day, and a second call on that day does nothing.
void signInForToday(Session& session) { signIn(session, activityOf(*session.player, kAtEntry)); }

Answers activityAnswers() {
    return {
        {MessageId::ActorActivityReq, answer(act)},
        {MessageId::ActorActivityDataReq, answer(showProgress)},
    };
}

}  // namespace stand_in
