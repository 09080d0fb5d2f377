// The world boss, which all players wear down together.
#include <algorithm>

#include "Classes/proto/WorldBossPart.pb.h"
#include "server/answers/answers.h"
#include "server/battles.h"
#include "server/rewards.h"

namespace stand_in {

namespace {

constexpr int kLevel = 30;

std::vector<Player*> byDamage(Session& session) {
    auto ranked = session.world.ranked([](const Player& player) { return player.boss_damage(); });
    while (!ranked.empty() && ranked.back()->boss_damage() == 0) ranked.pop_back();
    return ranked;
}

void tellState(Session& session, const WorldBossInitReq&) {
    const World& world = session.world;
    auto state = session.replyOf<WorldBossInitAck>();
    state.set_ncurhp(world.bossHealth);
    state.set_ncurtotaldmg(kBossHealth - world.bossHealth);
    if (session.player->full_force()) state.set_natttype(1);
    state.set_nmaxhp(kBossHealth);
    state.set_nbosslvl(kLevel);
    state.set_nlastatttime(session.player->last_boss_fight());
    session.reply(state);
}

void rank(Session& session, const WorldBossRankReq& request) {
    const auto ranked = byDamage(session);
    auto list = session.replyOf<WorldBossRankAck>();
    const int last = std::min<int>(request.nendrank(), static_cast<int>(ranked.size()) - 1);
    for (int place = std::max(0, request.nbgnrank()); place <= last; ++place) {
        WorldBossRankInfo& row = *list.add_arrrankinfo();
        row.set_nrank(place);
        row.set_ntotaldmg(ranked[place]->boss_damage());
        row.set_lactorid(ranked[place]->role());
        row.set_szactorname(ranked[place]->name());
    }
    if (!session.world.bossSlayer.empty()) list.set_szender(session.world.bossSlayer);
    session.reply(list);
}

// Asks either for a battle or for full force in the next one.
void attack(Session& session, const AttWorldBossReq& request) {
    constexpr int kFullForcePrice = 50;
    if (session.world.bossHealth <= 0) return session.reply(kRefused);
    auto ack = session.replyOf<AttWorldBossAck>();
    if (request.natttype()) {
        if (!session.pay(PREMIUM, kFullForcePrice)) return;
        session.player->set_full_force(true);
    } else {
        ack.set_npassid(session.world.newId());
        ack.set_ncurhp(session.world.bossHealth);
    }
    session.reply(ack);
}

void announceEnd(Session& session) {
    session.world.bossSlayer = session.player->name();
    WorldBossEndAck end;
    end.set_rescode(kOk);
    end.set_szender(session.player->name());
    for (Session* other : session.town.sessions)
        if (other->kind == ServerKind::Gate && other->player) other->send(MessageId::WorldBossEndAck, end);
}

void judge(Session& session, const ActorPassInstanceReq& report) {
    bool slain = false;
    answerOnce<WorldBossPassAck>(session, report.npassid(), [&] {
        World& world = session.world;
        const int damage = std::clamp(report.ntotaldmg(), 0, world.bossHealth);
        slain = damage > 0 && damage == world.bossHealth;
        world.bossHealth -= damage;
        session.player->set_boss_damage(session.player->boss_damage() + damage);
        session.player->set_last_boss_fight(world.clock.seconds());
        session.player->clear_full_force();
        Reward reward;
        reward.coins = damage / 10;
        reward.generalPoints = damage / 1000;
        grant(session, reward);
        auto ack = session.replyOf<WorldBossPassAck>();
        ack.set_prizemoney(reward.coins);
        ack.set_prizecardpoint(reward.generalPoints);
        ack.set_nisender(slain);
        return ack;
    });
    if (slain) announceEnd(session);
}

// What came with the battles, once more in sum; a result code of 0 stands for no prize.
void tellPrizes(Session& session, const WorldBossPrizeResultReq&) {
    const int damage = session.player->boss_damage();
    auto prizes = session.replyOf<WorldBossPrizeResultAck>(damage ? kOk : kNothing);
    prizes.set_ntotalmoney(damage / 10);
    prizes.set_ntotalcardpoint(damage / 1000);
    session.reply(prizes);
}

}  // namespace

Answers bossAnswers() {
    return {
        {MessageId::WorldBossInitReq, answer(tellState)},
        {MessageId::WorldBossRankReq, answer(rank)},
        {MessageId::AttWorldBossReq, answer(attack)},
        {MessageId::ReportWorldBoss, answer(judge)},
        {MessageId::WorldBossPrizeResultReq, answer(tellPrizes)},
    };
}

}  // namespace stand_in
