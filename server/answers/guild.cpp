// Guilds: membership, offices, settings and donations.
#include <algorithm>
#include <set>

#include "server/answers/answers.h"
#include "server/calendar.h"
#include "server/general.h"
#include "server/guilds.h"
#include "server/post.h"

namespace stand_in {

namespace {

// Positions are compared as numbers: 6 and above holds office, 0 is a plain member.
constexpr int kDeputy = 6, kMember = 0;

// Sorted by contribution as world.ranked returns them, and erasing the others keeps that order.
// The pointers are to the world's own players.
std::vector<Player*> membersOf(World& world, int guild) {
    auto members = world.ranked([](const Player& player) { return player.contribution(); });
    members.erase(std::remove_if(members.begin(), members.end(),
                                 [guild](const Player* player) { return player->guild() != guild; }),
                  members.end());
    return members;
}

// A member of the player's own guild, but not the player.
Player* fellow(Session& session, int role) {
    Player* player = session.world.player(role);
    return player && player != session.player && player->guild() && player->guild() == session.player->guild()
               ? player
               : nullptr;
}

bool leads(const Player& player) { return player.guild_position() == kGuildLeader; }
bool governs(const Player& player) { return player.guild_position() >= kDeputy; }

// The row of the guild's present level, which sets how many members it may have and whether it may
// let people join freely.
const Json::Value& levelOf(World& world, const Guild& guild) {
    return world.tables.row("guild", "level", guild.info().ganglevel());
}

// Relies on the stored count, so whoever changes a player's guild must go through join or leave to
// keep it right.
bool isFull(World& world, const Guild& guild) {
    return guild.info().membercount() >= number(levelOf(world, guild), "member");
}

// Doesn't check for room or for an earlier guild; callers do that first. Contribution starts from
// zero, whatever was earned in a former guild.
void join(Player& player, Guild& guild, int position) {
    player.set_guild(guild.info().gangid());
    player.set_guild_position(position);
    player.set_contribution(0);
    guild.mutable_info()->set_membercount(guild.info().membercount() + 1);
}

// The old contribution stays with the player until join resets it. A guild left with no members is
// not removed here; quit sees to that.
void leave(Player& player, Guild& guild) {
    player.clear_guild();
    player.clear_guild_position();
    guild.mutable_info()->set_membercount(guild.info().membercount() - 1);
}

// Without a guild the message carries just the result code, which is how an expelled player learns
// that he is out.
MyGangRes standing(World& world, const Player& player) {
    MyGangRes mine;
    const Guild* guild = world.guild(player.guild());
    mine.set_rescode(guild ? kOk : kNoGuild);
    if (!guild) return mine;
    *mine.mutable_info() = guild->info();
    mine.set_mycontrib(player.contribution());
    mine.set_position(player.guild_position());
    return mine;
}

void tellMine(Session& session) { session.reply(standing(session.world, *session.player)); }

// What has become of him, if he is here.
void tell(Town& town, const Player& player) {
    if (Session* his = town.sessionOf(player.role()))
        his->send(MessageId::MyGangRes, standing(town.world, player));
}

// Goes by the guild each player holds now. Call it after join, so that the newcomer is told too;
// one who has just left is no longer reached.
void tellOthers(Session& session, const Guild& guild) {
    for (const Player* member : membersOf(session.world, guild.info().gangid()))
        if (member != session.player) tell(session.town, *member);
}

// Payment is the last thing that can fail, so neither a refused name nor a low level costs
// anything. Names are compared exactly.
void found(Session& session, const CreateGang& request) {
    constexpr int kLevel = 20;
    if (guildOf(session) || request.gangname().empty() || trait(*session.player, LEVEL) < kLevel)
        return session.reply(kRefused);
    auto& guilds = *session.world.state().mutable_guilds();
    for (const Guild& other : guilds)
        if (other.info().gangname() == request.gangname()) return session.reply(kNameTaken);
    if (!session.pay(PREMIUM, session.world.price("GetRMBCostCreateGuild"))) return;
    Guild& guild = *guilds.Add();
    GangInfo& info = *guild.mutable_info();
    info.set_gangid(session.world.newId());
    info.set_gangname(request.gangname());
    info.set_ganglevel(1);
    // Starts at zero because join below adds the founder.
    info.set_membercount(0);
    info.set_contribution(0);
    info.set_notice("");
    // Ranks count from 0 and follow the order of the list, so a new guild comes last.
    info.set_rank(guilds.size() - 1);
    info.set_weekcontrib(0);
    // keepGuilds looks the leader up by this id to learn whether anyone plays him.
    info.set_leaderid(session.player->role());
    info.set_leadername(session.player->name());
    info.set_canjoin(0);
    info.set_banquetopentime(0);
    info.set_banquettimes(0);
    join(*session.player, guild, kGuildLeader);
    session.reply();
}

void list(Session& session, const GangListReq& request) {
    const auto& guilds = session.world.state().guilds();
    const int length = std::clamp(request.pagesize(), 1, 100);
    // Limiting the page number by the number of guilds keeps the product from overflowing. Page 2
    // with a length of 10 starts at index 20.
    const int first = std::clamp(request.page(), 0, guilds.size()) * length;
    // Given for a page past the end as well as for a world without guilds.
    if (first >= guilds.size()) return session.reply(kNoGuilds);
    auto page = session.replyOf<GangListRes>();
    for (int i = first; i < std::min(guilds.size(), first + length); ++i)
        *page.add_gangs() = guilds[i].info();
    session.reply(page);
}

// With free entry the player joins at once; otherwise he is put on the list, and kApplied is the
// answer both then and when he asks again.
void applyTo(Session& session, const JoinGangByID& request) {
    Guild* guild = session.world.guild(request.gangid());
    if (!guild) return session.reply(kGuildGone);
    if (guildOf(session)) return session.reply(kRefused);
    if (isFull(session.world, *guild)) return session.reply(kGuildFull);
    if (guild->info().canjoin()) {
        join(*session.player, *guild, kMember);
        session.reply();
        return tellOthers(session, *guild);
    }
    for (const Applicant& one : guild->applicants())
        if (one.actorid() == session.player->role()) return session.reply(kApplied);
    // The time is kept with the player and not with the application, so applying to another guild
    // starts the wait afresh for both. letIn reads it.
    session.player->set_applied_at(session.world.clock.seconds());
    Applicant& applicant = *guild->add_applicants();
    applicant.set_name(session.player->name());
    // Name, level and rank are noted as they are now and don't follow the player's later progress.
    applicant.set_level(trait(*session.player, LEVEL));
    applicant.set_laddrank(session.world.ladderRank(session.player->role()) + 1);
    applicant.set_actorid(session.player->role());
    session.reply(kApplied);
}

void listApplicants(Session& session) {
    const Guild* guild = guildOf(session);
    if (!guild) return session.reply(kNoGuild);
    if (!may(session, "member_join")) return session.reply(kRefused);
    auto applicants = session.replyOf<ApplyListRes>();
    *applicants.mutable_applicants() = guild->applicants();
    session.reply(applicants);
}

void decide(Session& session, const ApplyReq& request) {
    Guild* guild = guildOf(session);
    Player* applicant = session.world.player(request.actorid());
    if (!guild || !applicant || !may(session, "member_join")) return session.reply(kRefused);
    auto& waiting = *guild->mutable_applicants();
    const auto entry = std::find_if(waiting.begin(), waiting.end(),
                                    [&](const Applicant& one) { return one.actorid() == request.actorid(); });
    if (entry == waiting.end()) return session.reply(kRefused);
    // A full guild can still turn people away. Someone who can't be accepted for lack of room
    // keeps his place on the list.
    if (request.apply() && isFull(session.world, *guild)) return session.reply(kGuildFull);
    waiting.erase(entry);
    if (!request.apply()) return session.reply();
    // He may have joined another guild while waiting. His entry is already erased by then, so the
    // outdated application is gone although the answer is a refusal.
    if (applicant->guild()) return session.reply(kRefused);
    join(*applicant, *guild, kMember);
    session.reply();
    // The newcomer is a member by now and hears of it here as well.
    tellOthers(session, *guild);
}

// Adds up the guild's donation log by the player's name and the day of each entry. The player must
// belong to an existing guild, because its log is read without a check.
int givenToday(World& world, const Player& player) {
    const int today = world.clock.today();
    int sum = 0;
    for (const Contrblog& entry : world.guild(player.guild())->donations())
        if (entry.actorname() == player.name() && world.clock.dayOf(entry.timetick()) == today)
            sum += entry.value();
    return sum;
}

// Works for any guild, not just the player's own. All members go out in a single reply, marked as
// the end.
void listMembers(Session& session, const GangMemberListReq& request) {
    auto page = session.replyOf<GangMemberListRes>();
    if (!session.world.guild(request.gangid())) return session.reply(kGuildGone);
    for (const Player* player : membersOf(session.world, request.gangid())) {
        GangMember& member = *page.add_members();
        member.set_name(player->name());
        member.set_level(trait(*player, LEVEL));
        member.set_position(player->guild_position());
        member.set_laddrank(session.world.ladderRank(player->role()) + 1);
        member.set_todaycontrib(givenToday(session.world, *player));
        member.set_contrib(player->contribution());
        // Whoever is online is shown with the present time instead of an older one.
        member.set_lastlogintime(session.world.isOnline(*player) ? session.world.clock.seconds()
                                                                 : player->last_seen());
        member.set_actorid(player->role());
    }
    page.set_isend(true);
    session.reply(page);
}

void change(Session& session, const GangSetting& request) {
    Guild* guild = guildOf(session);
    if (!guild || !may(session, "set_announcement")) return session.reply(kRefused);
    // Free entry needs a guild level that grants it. A refusal leaves the notice unchanged too;
    // switching free entry off is possible at any level.
    if (request.allowjoin() && !levelOf(session.world, *guild)["guild_join"].asBool())
        return session.reply(kRefused);
    guild->mutable_info()->set_notice(request.notice());
    guild->mutable_info()->set_canjoin(request.allowjoin());
    session.reply();
    tellOthers(session, *guild);
}

// With it goes what it had done to others: nobody is left on whom they could avenge it.
void dissolve(World& world, const Guild& guild) {
    auto& guilds = *world.state().mutable_guilds();
    // The id is copied into the test before the guild is erased, since the raids are searched
    // afterwards.
    const auto isByIt = [id = guild.info().gangid()](const GangRevengeLog& raid) {
        return raid.grabgangid() == id;
    };
    guilds.erase(
        std::find_if(guilds.begin(), guilds.end(), [&](const Guild& one) { return &one == &guild; }));
    // Closes the gap in the ranks and clears the raids in the same pass.
    for (int rank = 0; rank < guilds.size(); ++rank) {
        guilds[rank].mutable_info()->set_rank(rank);
        auto& raids = *guilds[rank].mutable_raids();
        raids.erase(std::remove_if(raids.begin(), raids.end(), isByIt), raids.end());
    }
}

// A leader hands the guild over first, unless nobody else is left.
void quit(Session& session) {
    Guild* guild = guildOf(session);
    if (!guild || (leads(*session.player) && guild->info().membercount() > 1)) return session.reply(kRefused);
    leave(*session.player, *guild);
    session.reply();
    // Checked after leave has lowered the count. Dissolving comes last because it destroys the
    // guild that this pointer leads to, and nobody is left to be told.
    if (guild->info().membercount() == 0) return dissolve(session.world, *guild);
    tellOthers(session, *guild);
}

// The heir must be another member of the same guild, so the player is known to have one here. The
// former leader becomes a plain member, not a deputy.
void handOver(Session& session, const GangDemise& request) {
    Player* heir = fellow(session, request.actorid());
    if (!heir || !leads(*session.player)) return session.reply(kRefused);
    heir->set_guild_position(kGuildLeader);
    session.player->set_guild_position(kMember);
    GangInfo& info = *guildOf(session)->mutable_info();
    // The guild keeps its own note of the leader beside the members' positions, and both have to
    // change together.
    info.set_leaderid(heir->role());
    info.set_leadername(heir->name());
    session.reply();
    tellOthers(session, *guildOf(session));
}

// Position 6 makes a deputy, and any other value makes a plain member. A request that would change
// nothing is refused.
void appoint(Session& session, const ElevateReq& request) {
    Player* member = fellow(session, request.actorid());
    if (!member || !may(session, "appoint")) return session.reply(kRefused);
    const bool appoints = request.position() == kDeputy;
    if (appoints == governs(*member)) return session.reply(kRefused);
    member->set_guild_position(appoints ? kDeputy : kMember);
    session.reply();
    tellOthers(session, *guildOf(session));
}

void expel(Session& session, const KickMemberReq& request) {
    Player* member = fellow(session, request.actorid());
    // Someone who holds office can't be expelled; he has to lose the office first.
    if (!member || !may(session, "member_kick") || governs(*member)) return session.reply(kRefused);
    leave(*member, *guildOf(session));
    session.reply();
    // He needs a message of his own, since leave has taken him out of the guild that tellOthers
    // goes through.
    tell(session.town, *member);
    tellOthers(session, *guildOf(session));
}

// What one request wants to give. All of it must be there, or nothing is taken.
struct Money {
    Trait what;
    int amount;
    Gift gift;
    ResultCode whenShort;
};
// Holds a reference into the request's own list, so it must not outlive the request.
struct Things {
    const google::protobuf::RepeatedPtrField<DonateItem>& items;
    Gift gift;
    bool (*fits)(Session& session, const Goods& goods);
};

bool isPlainCard(Session& session, const Goods& goods) {
    constexpr int kMostStars = 5;
    return isSpareCard(session, goods.id()) && General(session, goods).stars() <= kMostStars;
}
// Equipment that somebody wears has to be taken off before it can be given.
bool isSparePiece(Session&, const Goods& goods) {
    return containerOf(goods.model()) == Container::Equipment && !goods.wearer();
}
// Both ends of the range count: 3004 and 3043 are accepted.
bool isMaterial(Session&, const Goods& goods) {
    constexpr int kFirst = 3004, kLast = 3043;
    return goods.model() >= kFirst && goods.model() <= kLast;
}

// An empty list passes. Each stack may be named once: with 10 in it, two entries of 6 would each
// pass the count although 12 aren't there.
bool areThere(Session& session, const Things& things) {
    std::set<int> named;
    return std::all_of(things.items.begin(), things.items.end(), [&](const DonateItem& item) {
        const Goods* goods = session.owned(item.id());
        return goods && item.count() > 0 && item.count() <= goods->count() &&
               named.insert(item.id()).second && things.fits(session, *goods);
    });
}

// Expects a list that areThere has accepted. Cards are undressed before they are taken, and the
// kind is credited once for its total count.
int take(Session& session, const Things& things) {
    int given = 0;
    for (const DonateItem& item : things.items) {
        if (things.gift == kCardGift) undress(session, item.id());
        session.take(item.id(), item.count());
        given += item.count();
    }
    return creditGift(session.world, *session.player, things.gift, given);
}

// Works in two passes: the first checks every sum and every thing, the second takes them. A
// refusal therefore leaves purse and goods as they were.
void donate(Session& session, const GangDonate& request) {
    if (!guildOf(session)) return session.reply(kNoGuild);
    const Money money[] = {{COINS, request.money(), kCoinGift, kNoCoins},
                           {PREMIUM, request.rmb(), kPremiumGift, kNoPremium},
                           {GENERAL_POINTS, request.cardpoint(), kPointGift, kRefused}};
    const Things things[] = {{request.card(), kCardGift, isPlainCard},
                             {request.equip(), kEquipmentGift, isSparePiece},
                             {request.item(), kItemGift, isMaterial}};
    for (const Money& one : money) {
        // A negative sum would pass the test for enough money and then be added to the purse by
        // the change below.
        if (one.amount < 0) return session.reply(kRefused);
        if (trait(*session.player, one.what) < one.amount) return session.reply(one.whenShort);
    }
    for (const Things& kind : things)
        if (!areThere(session, kind)) return session.reply(kRefused);

    int earned = 0;
    for (const Money& one : money) {
        if (one.amount == 0) continue;
        session.change(one.what, -one.amount);
        earned += creditGift(session.world, *session.player, one.gift, one.amount);
    }
    // The contribution earned by goods joins that of the sums, and the reply reports them as one
    // number.
    for (const Things& kind : things) earned += take(session, kind);
    auto thanks = session.replyOf<GangDonateRes>();
    thanks.set_position(session.player->guild_position());
    thanks.set_contrub(earned);
    session.reply(thanks);
}

void listDonations(Session& session) {
    const Guild* guild = guildOf(session);
    // Without a guild the reply has the same form, with an empty list and the code kNoGuild.
    auto log = session.replyOf<GangContrbListRes>(guild ? kOk : kNoGuild);
    if (guild) *log.mutable_list() = guild->donations();
    session.reply(log);
}

// Those who have waited long enough for a leader whom nobody plays.
void letIn(Town& town, Guild& guild) {
    constexpr int kThoughts = 600;
    World& world = town.world;
    auto& waiting = *guild.mutable_applicants();
    // True means that the entry leaves the list, for whatever reason: the player is gone, has a
    // guild, finds no room or has been let in. The test also does the joining, so it must run once
    // for each entry, as remove_if does.
    const auto isDecided = [&](const Applicant& one) {
        Player* player = world.player(one.actorid());
        if (!player || player->guild()) return true;
        // Still waiting: he keeps his entry and is looked at again on the next call.
        if (world.clock.left(player->applied_at() + kThoughts, kThoughts) > 0) return false;
        // Asked anew for each applicant, as everyone let in before him has raised the count.
        if (isFull(world, guild)) return true;
        join(*player, guild, kMember);
        post(town, *player, letterOf(guild.info().gangname(), "Welcome to our guild!"));
        tell(town, *player);
        return true;
    };
    waiting.erase(std::remove_if(waiting.begin(), waiting.end(), isDecided), waiting.end());
}

// Level decides and contribution breaks a tie: level 3 with 500 is ahead of level 2 with 9000.
// Equal guilds are not ahead of each other, which the sort requires.
bool isAhead(const Guild& one, const Guild& other) {
    return std::pair(one.info().ganglevel(), one.info().contribution()) >
           std::pair(other.info().ganglevel(), other.info().contribution());
}

}  // namespace

void keepGuilds(Town& town) {
    for (Guild& guild : *town.world.state().mutable_guilds()) {
        const Player* leader = town.world.player(guild.info().leaderid());
        // A leader who can't be found counts like one without an account. Where a leader is
        // played, the applicants are left to the guild's own decision.
        if (guild.applicants_size() && !(leader && leader->has_account())) letIn(town, guild);
    }
}

// Those whom nobody plays give a little every day.
void letMembersGive(World& world) {
    constexpr int kCoins = 20000;
    for (Player& player : *world.state().mutable_players())
        if (!player.has_account()) creditGift(world, player, kCoinGift, kCoins);
}

void renewGuilds(World& world, bool isNewWeek) {
    auto& guilds = *world.state().mutable_guilds();
    // Guilds that are equal keep their former order. Sorting moves the guilds within the list, so
    // a pointer to a guild held from before may afterwards lead to another one.
    std::stable_sort(guilds.begin(), guilds.end(), isAhead);
    for (int rank = 0; rank < guilds.size(); ++rank) {
        GangInfo& info = *guilds[rank].mutable_info();
        info.set_rank(rank);
        info.set_banquettimes(0);
        // Done before the daily gifts, so nothing they add is wiped out. The ranks are set before
        // them too, and the gifts can't influence the order until the next renewal.
        if (isNewWeek) info.set_weekcontrib(0);
    }
    letMembersGive(world);
}

// Some of these handlers take no request, such as tellMine and quit; answer accepts both forms.
Answers guildAnswers() {
    return {
        {MessageId::AskMyGang, answer(tellMine)},
        {MessageId::CreateGang, answer(found)},
        {MessageId::GangListReq, answer(list)},
        {MessageId::JoinGangByID, answer(applyTo)},
        {MessageId::AskGangApplicants, answer(listApplicants)},
        {MessageId::ApplyReq, answer(decide)},
        {MessageId::GangMemberListReq, answer(listMembers)},
        {MessageId::GangSetting, answer(change)},
        {MessageId::QuitGang, answer(quit)},
        {MessageId::GangDemise, answer(handOver)},
        {MessageId::ElevateReq, answer(appoint)},
        {MessageId::KickMemberReq, answer(expel)},
        {MessageId::GangDonate, answer(donate)},
        {MessageId::AskGangContributions, answer(listDonations)},
    };
}

}  // namespace stand_in
