// Four weeks of a diligent newcomer: three visits a day to the stand-in servers, battles by the game's own
// rules, not an ingot bought.

#include <algorithm>
#include <cstdio>
#include <optional>
#include <set>

#include "Classes/model/model_mgr.h"
#include "Classes/net/deployment.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/proto/OperatorRole.pb.h"
#include "Classes/proto/TaskPart.pb.h"
#include "server/general.h"
#include "server/strength.h"
#include "tests/stages/campaign.h"

namespace {

using namespace stand_in;

constexpr int kDay = 24 * 60 * 60, kMonday = 4 * kDay + 2900 * 7 * kDay;
constexpr int kStages = 30;

class Newcomer : public Campaign {
  protected:
    Newcomer() { world.clock.set(std::int64_t{kMonday} * 1000); }

    void enter() {
        session.account = world.login("newcomer");
        const auto roles = world.playersOf(session.account);
        const int role =
            roles.empty() ? world.createRole(session.account, 1, "Xiao Lin", 1).role() : roles[0]->role();
        SelectRole choice;
        choice.set_roleid(role);
        ask(MessageId::SelectRole, choice);
    }

    void ask(MessageId id, const google::protobuf::Message& request) {
        session.hear(*packFrame({id}, &request, &cipher));
    }
    void ask(MessageId id) { session.hear(*packFrame({id}, nullptr, &cipher)); }

    int has(Trait what) const { return trait(*session.player, what); }
    std::vector<Goods> owned(Container kind) const {
        std::vector<Goods> found;
        for (const Goods& goods : session.player->goods())
            if (containerOf(goods.model()) == kind) found.push_back(goods);
        return found;
    }
    int count(int model) const {
        const Goods* goods = const_cast<Session&>(session).ownedModel(model);
        return goods ? goods->count() : 0;
    }
    bool isOpen(int feature) {
        const Json::Value& row = world.tables.row("system_open_control", "id", feature);
        const int stage = number(row, "chapter_limit");
        return has(LEVEL) >= number(row, "level_limit") && (stage == 0 || stars(stage) > 0);
    }
    int stars(int stage, int difficulty = 0) const {
        for (const Stage& known : session.player->stages())
            if (known.id() == stage) return known.pass() >> 2 * difficulty & 3;
        return 0;
    }
    int won() const {
        int sum = 0;
        for (int stage = 1; stage <= kStages; ++stage) sum += stars(stage) > 0;
        return sum;
    }

    // The time that something takes, with the signs of life that the game gives meanwhile.
    void spend(int seconds) {
        for (; seconds > 0; seconds -= 30) {
            world.clock.skip(30 * 1000);
            ask(MessageId::KeepAlive);
        }
    }

    void act(int activity, int step) {
        ActorActivityReq request;
        request.set_nactivityid(activity);
        request.set_nreqtype(step);
        ask(MessageId::ActorActivityReq, request);
    }

    void takeGifts() {
        constexpr int levels = 6, week = 13, entry = 24, playing = 110;
        act(entry, 0);
        const int today = has(REGISTERED) / kDay, day = world.clock.seconds() / kDay - today;
        if (day < 7) act(week, day);
        for (const Json::Value& row : world.tables.table("levelup_bonus"))
            if (has(LEVEL) >= number(row, "level")) act(levels, number(row, "id"));
        for (const Json::Value& row : world.tables.table("online_bonus"))
            if (number(row, "day") == day + 1 && session.player->played() >= number(row, "time"))
                act(playing, number(row, "line"));
        for (const Json::Value& row : world.tables.table("active_point_bonus"))
            if (has(ACTIVE_POINTS) >= number(row, "active_point")) {
                ActivePointBonusReq request;
                request.set_lid(number(row, "id"));
                ask(MessageId::ActivePointBonusReq, request);
            }
        for (const Json::Value& row : world.tables.table("chapter_star")) {
            int earned = 0;
            for (const Json::Value& stage : world.tables.table("chapter"))
                if (number(stage, "chapter_id") == number(row, "chapter"))
                    earned += allStars(number(stage, "id"));
            if (earned < number(row, "star")) continue;
            ChapterStarShopReq request;
            request.set_lid(number(row, "id"));
            ask(MessageId::ChapterStarShopReq, request);
        }
        const auto letters = session.player->mails();
        for (const Mail& letter : letters) {
            UpdateMailState request;
            request.set_id(letter.id());
            request.set_state(2);
            ask(MessageId::UpdateMailState, request);
        }
        const auto missions = session.player->missions();
        for (const Mission& mission : missions) {
            ActorAcceptTaskReq accept;
            accept.set_ntaskid(mission.id());
            ask(MessageId::ActorAcceptTaskReq, accept);
            ActorFinishTaskReq finish;
            finish.set_ntaskid(mission.id());
            ask(MessageId::ActorFinishTaskReq, finish);
        }
    }
    int allStars(int stage) const { return stars(stage) + stars(stage, 1) + stars(stage, 2); }

    void invite() {
        constexpr int tavern = 1002;
        for (const Json::Value& row : world.tables.table("tavern"))
            while (count(number(row, "letter"))) {
                const int left = count(number(row, "letter"));
                act(tavern, number(row, "id"));
                if (count(number(row, "letter")) == left) break;  // no room
            }
        // What is left after the day's energy.
        constexpr int kept = 60;
        const int price = number(world.tables.table("tavern")[0], "price");
        while (price > 0 && has(PREMIUM) >= price + kept) {
            const int before = has(PREMIUM);
            act(tavern, 1);
            if (has(PREMIUM) == before) break;
        }
    }

    // The strongest, column after column, as the button for the best line-up does it.
    void lineUpBest() {
        std::vector<Goods> generals = owned(Container::Cards);
        const auto power = [&](const Goods& card) {
            return strengthOf(card, *session.player, world).power();
        };
        std::stable_sort(generals.begin(), generals.end(),
                         [&](const Goods& a, const Goods& b) { return power(a) > power(b); });
        std::set<int> models;
        std::vector<int> chosen;
        const int columns = 3 + isOpen(2) + (isOpen(2) && isOpen(7)), rows = 1 + isOpen(16) + isOpen(17);
        for (const Goods& card : generals)
            if (!stand_in::General(session, card).isManual() &&
                static_cast<int>(chosen.size()) < columns * rows && models.insert(card.model()).second)
                chosen.push_back(card.id());
        DrillData line;
        line.set_drillpostioncount(15);
        for (int place = 0; place < 15; ++place) {
            const std::size_t next = static_cast<std::size_t>(place % 5 * rows + place / 5);
            line.add_drillcard(place / 5 < rows && place % 5 < columns && next < chosen.size() ? chosen[next]
                                                                                               : 0);
        }
        ask(MessageId::SetDrillData, line);
    }

    std::vector<Goods> inLineNow() const {
        std::vector<Goods> line;
        for (const Goods& card : owned(Container::Cards))
            if (inLine(*session.player, card.id())) line.push_back(card);
        std::stable_sort(line.begin(), line.end(),
                         [](const Goods& a, const Goods& b) { return a.level() < b.level(); });
        return line;
    }

    // Everybody who does not fight teaches whoever knows least.
    void teach() {
        if (!isOpen(6)) return;
        for (const Goods& spare : owned(Container::Cards)) {
            if (inLine(*session.player, spare.id())) continue;
            const auto line = inLineNow();
            if (line.empty()) return;
            CardDevour lesson;
            lesson.set_maincard(line[0].id());
            lesson.add_cards(spare.id());
            ask(MessageId::CardDevour, lesson);
        }
    }

    void arm() {
        if (!isOpen(1)) return;
        for (const Goods& piece : owned(Container::Equipment)) {
            const int position = number(world.tables.model(piece.model()), "position");
            if (piece.wearer()) continue;
            for (const Goods& card : inLineNow()) {
                const auto pieces = owned(Container::Equipment);
                const auto same = std::find_if(pieces.begin(), pieces.end(), [&](const Goods& other) {
                    return other.wearer() == card.id() &&
                           number(world.tables.model(other.model()), "position") == position;
                });
                if (same != pieces.end()) continue;
                OnEquipReq request;
                request.set_lcarddbid(card.id());
                request.set_lequipdbid(piece.id());
                ask(MessageId::OnEquipReq, request);
                break;
            }
        }
        for (const Goods& piece : owned(Container::Equipment)) {
            if (!piece.wearer()) continue;
            UpgradeEquipReq forge;
            forge.set_lequipdbid(piece.id());
            ask(MessageId::UpgradeEquipReq, forge);
        }
        SaleGoodsReq sale;
        for (const Goods& piece : owned(Container::Equipment))
            if (!piece.wearer()) sale.add_lgoodsdbid(piece.id());
        if (sale.lgoodsdbid_size()) ask(MessageId::SaleGoodsReq, sale);
        // Half of the purse, the cheapest first.
        const int kept = has(COINS) / 2;
        for (int before = 0; has(COINS) > kept && has(COINS) != before;) {
            before = has(COINS);
            auto pieces = owned(Container::Equipment);
            std::stable_sort(pieces.begin(), pieces.end(),
                             [](const Goods& a, const Goods& b) { return a.level() < b.level(); });
            for (const Goods& piece : pieces) {
                if (!piece.wearer()) continue;
                EnhanceEquipReq request;
                request.set_lequipdbid(piece.id());
                request.set_lenhancetype(0);
                ask(MessageId::EnhanceEquipReq, request);
                if (has(COINS) != before) break;
            }
        }
    }

    void huntGems() {
        constexpr int perDay = 5;
        if (!isOpen(12)) return;
        for (int i = 0; i < perDay; ++i) {
            StoneFindReq request;
            request.set_lid(1);
            request.set_ldirect(0);
            request.set_lrmbtype(0);
            ask(MessageId::StoneFindReq, request);
        }
        for (const Goods& piece : owned(Container::Equipment))
            for (int socket = 0; piece.wearer() && socket < piece.gems_size(); ++socket) {
                const auto gems = owned(Container::Gems);
                if (gems.empty()) return;
                if (piece.gems(socket).model() == kEmptySocket) {
                    EquipEmbedStoneReq request;
                    request.set_lequipdbid(piece.id());
                    request.set_lslotindex(socket);
                    request.set_lstonedbid(gems[0].id());
                    ask(MessageId::EquipEmbedStoneReq, request);
                } else if (piece.gems(socket).level() < 3) {
                    EquipDevourStoneReq request;
                    request.set_lequipdbid(piece.id());
                    request.set_lslotindex(socket);
                    for (const Goods& gem : gems) request.add_stonedevour(gem.id());
                    ask(MessageId::EquipDevourStoneReq, request);
                }
            }
    }

    void fightRivals() {
        constexpr int arena = 19;
        if (!isOpen(arena)) return;
        for (int i = 0; i < 5; ++i)
            for (const Player* rival : world.ranked([](const Player& one) { return trait(one, LEVEL); })) {
                if (trait(*rival, LEVEL) > has(LEVEL) || rival == session.player) continue;
                PVP request;
                request.set_actorid(rival->role());
                request.set_isinfull(false);
                ask(MessageId::FightSeason, request);
                break;
            }
    }

    // By the rules of the game, with what the servers say of his generals.
    bool fightFor(int stage, int difficulty) {
        const PointModel& point = *ModelMgr::instance()->getChapters()->getPoint(stage);
        open(point, difficulty, ++dice_);
        player.resetFightCard();
        const auto& line = session.player->line_up();
        for (int place = 0; place < line.size(); ++place)
            if (const Goods* goods = session.owned(line[place])) {
                const auto card = engine::Ref<CardModel>::adopt(new CardModel(goods->model()));
                const Strength strength = strengthOf(*goods, *session.player, world);
                card->setDBId(goods->id());
                card->setDmg(strength.damage);
                card->setMaxHP(strength.health);
                player.fightCards()[static_cast<size_t>(place % 5)].addCard(card);
            }
        fight({4, 5, 2});
        spend(battle->getUseTime() + 30);
        ++battles_;
        if (!battle->hasWon()) return false;
        ActorPassInstanceReq report;
        report.set_ninstanceid(stage);
        report.set_nmode(difficulty);
        report.set_nstarcount(battle->stars());
        report.set_npassid(world.newId());
        ask(MessageId::ReportStage, report);
        return true;
    }

    struct Aim {
        int stage, difficulty;
    };
    // The next stage, then the harder ways to win them, then the stars that are missing.
    std::vector<Aim> aims() const {
        std::vector<Aim> aims;
        for (const int enough : {1, 3})
            for (int difficulty = 0; difficulty < 3; ++difficulty)
                for (int stage = 1; stage <= kStages; ++stage) {
                    const PointModel& point = *ModelMgr::instance()->getChapters()->getPoint(stage);
                    if (difficulty < point.difficultyCount && stars(stage, difficulty) < enough)
                        aims.push_back({stage, difficulty});
                }
        return aims;
    }

    bool mayFight(int stage) {
        const Json::Value& row = world.tables.stage(stage);
        return has(LEVEL) >= number(row, "level_need") && has(ENERGY) >= number(row, "action");
    }

    // What he knows already brings goods as well.
    void march() {
        constexpr int patience = 2;
        int lost = won() < kStages ? 0 : lostToday_;
        for (;;) {
            const auto next = aims();
            // Stages come one after the other, stars in any order.
            const bool seeksStars = !next.empty() && stars(next[0].stage, next[0].difficulty) > 0;
            const std::size_t at = seeksStars ? static_cast<std::size_t>(battles_) % next.size() : 0;
            const int known = 1 + sweeps_ % std::max(1, won());
            if (lost < patience && at < next.size() && mayFight(next[at].stage)) {
                const auto [stage, difficulty] = next[at];
                fightFor(stage, difficulty);
                const bool failed = stars(stage, difficulty) < (seeksStars ? 3 : 1);
                lost += failed;
                lostToday_ += failed;
            } else if (!mayFight(known)) {
                return;
            } else if (isOpen(3)) {
                ++sweeps_;
                AutoPassInstanceReq sweep;
                sweep.set_ninstanceid(known);
                sweep.set_nmode(0);
                ask(MessageId::AutoPassInstanceReq, sweep);
            } else if (++sweeps_; !fightFor(known, 0)) {
                return;
            }
            raise();
        }
    }

    // Once a day each.
    void tryHeroStages() {
        constexpr int first = 201, last = 205, chapters = 15;
        for (int stage = first; stage <= last && isOpen(chapters); ++stage)
            if (!mayFight(stage) || (!foughtToday(stage) && !fightFor(stage, 0))) return;
    }
    bool foughtToday(int stage) const {
        for (const Stage& known : session.player->stages())
            if (known.id() == stage) return known.pass() & 4;
        return false;
    }

    void raise() {
        takeGifts();
        invite();
        lineUpBest();
        teach();
        arm();
    }

    void visit() {
        enter();
        raise();
        tryHeroStages();
        march();
        RmbBuyEnergyReq dinner;
        dinner.set_ltype(1);
        if ((has(BOUGHT_TODAY) >> 16) == 0 && has(PREMIUM) >= 20) {
            ask(MessageId::RmbBuyEnergyReq, dinner);
            march();
        }
        huntGems();
        fightRivals();
        raise();
        standing_ = look();
        RoleLogout goodbye;
        goodbye.set_roleid(session.player->role());
        ask(MessageId::RoleLogout, goodbye);
    }

    struct Standing {
        int stages = 0, stars = 0, level = 0, generals = 0, lowest = 0, power = 0, coins = 0, ingots = 0,
            worn = 0, strengthened = 0;
        std::set<int> missions;  // that still run, but for the day's
    };
    Standing look() {
        Standing now;
        now.stages = won();
        for (int stage = 1; stage <= kStages; ++stage) now.stars += allStars(stage);
        now.level = has(LEVEL);
        const auto line = inLineNow();
        now.generals = static_cast<int>(line.size());
        now.lowest = line.empty() ? 0 : line[0].level();
        now.power = powerOf(*session.player, world);
        now.coins = has(COINS);
        now.ingots = has(PREMIUM);
        for (const Goods& piece : owned(Container::Equipment)) {
            now.worn += piece.wearer() > 0;
            now.strengthened += piece.wearer() > 0 && piece.level() > 0;
        }
        for (const Mission& mission : session.player->missions())
            if (mission.id() < 200) now.missions.insert(mission.id());
        return now;
    }

    // Three times a day; the servers follow the calendar meanwhile.
    Standing playUntil(int lastDay) {
        for (; day_ < lastDay; ++day_) {
            lostToday_ = 0;
            for (const int hour : {8, 13, 20}) {
                const std::int64_t then = (std::int64_t{kMonday} + day_ * kDay + hour * 3600) * 1000;
                world.clock.skip(std::max<std::int64_t>(0, then - world.clock.milliseconds()));
                visit();
            }
        }
        const Standing& now = standing_;
        std::printf(
            "day %2d: %2d stages, %3d stars, level %2d, %2d generals from level %2d, power %4d, %5d coins, "
            "%3d ingots, %2d pieces worn, %2d strengthened, %zu missions\n",
            lastDay, now.stages, now.stars, now.level, now.generals, now.lowest, now.power, now.coins,
            now.ingots, now.worn, now.strengthened, now.missions.size());
        return now;
    }

    World world{"", "server/players.txt", CONTENT "tables"};
    Town town{world, readDeployment("content/settings.json").wire, {}, {}, {}, {}, {}};
    Connection connection{-1};
    Session session{ServerKind::Gate, town, connection};
    AES cipher{town.wire};
    Standing standing_;
    int day_ = 0, dice_ = 0, sweeps_ = 0, battles_ = 0, lostToday_ = 0;
};

TEST_F(Newcomer, FindsANextStepInEachOfFourWeeks) {
    constexpr int week = 7, wellTaught = 10, firstSideMission = 101;
    const Standing first = playUntil(week), second = playUntil(2 * week), third = playUntil(3 * week),
                   fourth = playUntil(4 * week);
    EXPECT_EQ(second.stages, kStages);
    EXPECT_GT(third.stars, second.stars);
    EXPECT_GT(fourth.stars, third.stars);
    EXPECT_GT(first.worn, first.generals);
    EXPECT_GT(fourth.lowest, wellTaught);
    EXPECT_EQ(fourth.worn, 4 * fourth.generals);
    EXPECT_EQ(fourth.strengthened, fourth.worn);
    EXPECT_TRUE(fourth.missions.empty() || *fourth.missions.begin() >= firstSideMission) << "main missions";
}

}  // namespace
