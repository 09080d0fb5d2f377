// Guilds: membership, offices, settings and donations.
#include <algorithm>

#include "server/answers/answers.h"

namespace stand_in {

namespace {

constexpr int kDeputy = 6, kMember = 0;

std::vector<Player*> membersOf(World& world, int guild) {
    auto members = world.ranked([](const Player& player) { return player.contribution(); });
    members.erase(std::remove_if(members.begin(), members.end(),
                                 [guild](const Player* player) { return player->guild() != guild; }),
                  members.end());
    return members;
}

Guild* myGuild(Session& session) { return session.world.guild(session.player->guild()); }

// A member of the player's own guild, but not the player.
Player* fellow(Session& session, int role) {
    Player* player = session.world.player(role);
    return player && player != session.player && player->guild() && player->guild() == session.player->guild()
               ? player
               : nullptr;
}

bool leads(const Player& player) { return player.guild_position() == kGuildLeader; }
bool governs(const Player& player) { return player.guild_position() >= kDeputy; }

void join(Player& player, Guild& guild, int position) {
    player.set_guild(guild.info().gangid());
    player.set_guild_position(position);
    player.set_contribution(0);
    guild.mutable_info()->set_membercount(guild.info().membercount() + 1);
}

void leave(Player& player, Guild& guild) {
    player.clear_guild();
    player.clear_guild_position();
    guild.mutable_info()->set_membercount(guild.info().membercount() - 1);
}

void tellMine(Session& session) {
    const Guild* guild = myGuild(session);
    auto mine = session.replyOf<MyGangRes>(guild ? kOk : kNoGuild);
    if (guild) {
        *mine.mutable_info() = guild->info();
        mine.set_mycontrib(session.player->contribution());
        mine.set_position(session.player->guild_position());
    }
    session.reply(mine);
}

void found(Session& session, const CreateGang& request) {
    constexpr int kPrice = 300;
    if (myGuild(session) || request.gangname().empty()) return session.reply(kRefused);
    if (!session.pay(PREMIUM, kPrice)) return;
    auto& guilds = *session.world.state().mutable_guilds();
    Guild& guild = *guilds.Add();
    GangInfo& info = *guild.mutable_info();
    info.set_gangid(session.world.newId());
    info.set_gangname(request.gangname());
    info.set_ganglevel(1);
    info.set_membercount(0);
    info.set_contribution(0);
    info.set_notice("");
    info.set_rank(guilds.size() - 1);
    info.set_weekcontrib(0);
    info.set_leaderid(session.player->role());
    info.set_leadername(session.player->name());
    info.set_canjoin(1);
    info.set_banquetopentime(0);
    info.set_banquettimes(0);
    join(*session.player, guild, kGuildLeader);
    session.reply();
}

void list(Session& session, const GangListReq& request) {
    const auto& guilds = session.world.state().guilds();
    const int length = std::clamp(request.pagesize(), 1, 100);
    const int first = std::clamp(request.page(), 0, guilds.size()) * length;
    if (first >= guilds.size()) return session.reply(kNoGuilds);
    auto page = session.replyOf<GangListRes>();
    for (int i = first; i < std::min(guilds.size(), first + length); ++i)
        *page.add_gangs() = guilds[i].info();
    session.reply(page);
}

void applyTo(Session& session, const JoinGangByID& request) {
    Guild* guild = session.world.guild(request.gangid());
    if (!guild || myGuild(session)) return session.reply(kRefused);
    if (guild->info().canjoin()) {
        join(*session.player, *guild, kMember);
        return session.reply();
    }
    Applicant& applicant = *guild->add_applicants();
    applicant.set_name(session.player->name());
    applicant.set_level(trait(*session.player, LEVEL));
    applicant.set_laddrank(session.world.ladderRank(session.player->role()));
    applicant.set_actorid(session.player->role());
    session.reply(kApplied);
}

void listApplicants(Session& session) {
    const Guild* guild = myGuild(session);
    if (!guild) return session.reply(kNoGuild);
    auto applicants = session.replyOf<ApplyListRes>();
    *applicants.mutable_applicants() = guild->applicants();
    session.reply(applicants);
}

void decide(Session& session, const ApplyReq& request) {
    Guild* guild = myGuild(session);
    Player* applicant = session.world.player(request.actorid());
    if (!guild || !applicant || !governs(*session.player)) return session.reply(kRefused);
    auto& waiting = *guild->mutable_applicants();
    const auto entry = std::find_if(waiting.begin(), waiting.end(),
                                    [&](const Applicant& one) { return one.actorid() == request.actorid(); });
    if (entry == waiting.end()) return session.reply(kRefused);
    waiting.erase(entry);
    if (request.apply() && !applicant->guild()) join(*applicant, *guild, kMember);
    session.reply();
}

void listMembers(Session& session, const GangMemberListReq& request) {
    auto page = session.replyOf<GangMemberListRes>();
    for (const Player* player : membersOf(session.world, request.gangid())) {
        GangMember& member = *page.add_members();
        member.set_name(player->name());
        member.set_level(trait(*player, LEVEL));
        member.set_position(player->guild_position());
        member.set_laddrank(session.world.ladderRank(player->role()));
        member.set_todaycontrib(0);
        member.set_contrib(player->contribution());
        member.set_lastlogintime(session.world.isOnline(*player) ? session.world.clock.seconds() : 0);
        member.set_actorid(player->role());
    }
    page.set_isend(true);
    session.reply(page);
}

void change(Session& session, const GangSetting& request) {
    Guild* guild = myGuild(session);
    if (!guild || !governs(*session.player)) return session.reply(kRefused);
    guild->mutable_info()->set_notice(request.notice());
    guild->mutable_info()->set_canjoin(request.allowjoin());
    session.reply();
}

// A leader hands the guild over first, unless nobody else is left.
void quit(Session& session) {
    Guild* guild = myGuild(session);
    if (!guild || (leads(*session.player) && guild->info().membercount() > 1)) return session.reply(kRefused);
    leave(*session.player, *guild);
    session.reply();
}

void handOver(Session& session, const GangDemise& request) {
    Player* heir = fellow(session, request.actorid());
    if (!heir || !leads(*session.player)) return session.reply(kRefused);
    heir->set_guild_position(kGuildLeader);
    session.player->set_guild_position(kMember);
    GangInfo& info = *myGuild(session)->mutable_info();
    info.set_leaderid(heir->role());
    info.set_leadername(heir->name());
    session.reply();
}

void appoint(Session& session, const ElevateReq& request) {
    Player* member = fellow(session, request.actorid());
    if (!member || !leads(*session.player)) return session.reply(kRefused);
    member->set_guild_position(request.position() == kDeputy ? kDeputy : kMember);
    session.reply();
}

void expel(Session& session, const KickMemberReq& request) {
    Player* member = fellow(session, request.actorid());
    if (!member || !governs(*session.player) || leads(*member)) return session.reply(kRefused);
    leave(*member, *myGuild(session));
    session.reply();
}

// The rows of "guild_exp_get": what was given, and how much of it earns its value.
enum Gift { kCoinGift, kCardGift, kPremiumGift, kPointGift, kEquipmentGift, kItemGift };

int creditDonation(Session& session, Guild& guild, Gift gift, int count, int value) {
    if (count <= 0) return 0;
    Contrblog& entry = *guild.add_donations();
    entry.set_actorid(session.player->role());
    entry.set_actorname(session.player->name());
    entry.set_type(gift);
    entry.set_count(count);
    entry.set_value(value);
    entry.set_timetick(session.world.clock.seconds());
    return value;
}

template <class Items>
int donateGoods(Session& session, Guild& guild, Gift gift, const Items& items) {
    constexpr int kValue = 10;
    int given = 0;
    for (const DonateItem& item : items) {
        const Goods* goods = session.owned(item.id());
        if (item.count() < 1 || !goods) continue;
        const int count = std::min(item.count(), goods->count());
        given += count;
        session.take(item.id(), count);
    }
    return creditDonation(session, guild, gift, given, given * kValue);
}

void donate(Session& session, const GangDonate& request) {
    constexpr int kCoinsAPoint = 10000, kPointsAPoint = 100;
    Guild* guild = myGuild(session);
    if (!guild) return session.reply(kNoGuild);
    if ((request.money() && !session.pay(COINS, request.money())) ||
        (request.rmb() && !session.pay(PREMIUM, request.rmb())) ||
        (request.cardpoint() && !session.pay(GENERAL_POINTS, request.cardpoint())))
        return;
    const int earned =
        creditDonation(session, *guild, kCoinGift, request.money(), request.money() / kCoinsAPoint) +
        creditDonation(session, *guild, kPremiumGift, request.rmb(), request.rmb()) +
        creditDonation(session, *guild, kPointGift, request.cardpoint(),
                       request.cardpoint() / kPointsAPoint) +
        donateGoods(session, *guild, kCardGift, request.card()) +
        donateGoods(session, *guild, kEquipmentGift, request.equip()) +
        donateGoods(session, *guild, kItemGift, request.item());
    session.player->set_contribution(session.player->contribution() + earned);
    guild->mutable_info()->set_contribution(guild->info().contribution() + earned);
    guild->mutable_info()->set_weekcontrib(guild->info().weekcontrib() + earned);
    auto thanks = session.replyOf<GangDonateRes>();
    thanks.set_position(session.player->guild_position());
    thanks.set_contrub(earned);
    session.reply(thanks);
}

void listDonations(Session& session) {
    const Guild* guild = myGuild(session);
    auto log = session.replyOf<GangContrbListRes>(guild ? kOk : kNoGuild);
    if (guild) *log.mutable_list() = guild->donations();
    session.reply(log);
}

}  // namespace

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
