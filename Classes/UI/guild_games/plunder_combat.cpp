/*
 * Plays back a raid whose outcome already stands in the report. init draws five rows, the
 * attackers left and the defenders right, and update then drives the steps: the opening animation,
 * the rounds, the result. Within a round, begin takes phase_ from badge to replay to marks, and
 * round_ picks both the row and the entry of the report. A report may hold fewer than five rounds,
 * so round_ is tested against its size before an entry is read. The close button stays disabled
 * until showResult.
 */
#include "Classes/UI/guild_games/plunder_combat.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/components/role_head.h"
#include "Classes/UI/guild_games/guild_game_view.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/battle/replay/fight_replay.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/guild_script.h"
#include "Classes/model/watch_fight.h"
#include "Classes/net/frame.h"
#include "Classes/proto/Pvp.pb.h"
#include "Classes/util/qx_vol.h"

using namespace engine;

namespace {

// Row 0 lies at y 584 and row 4 at 584 - 4 * 124 = 88; plates 116 high leave 8 between rows.
constexpr float rest = 1, rowApart = 124, firstRow = 584;
constexpr Size sideSize = {440, 116};
constexpr char combatPictures[] = "ui/allian/active/guildGame/plunder/";
constexpr int guards = 5;

Vec2 placeOf(int row, bool attacks) {
    return {attacks ? 238.0f : 786.0f, firstRow - rowApart * static_cast<float>(row)};
}

// Guards of the raided guild have no portrait, and are known by their number.
bool isGuard(const CombatStatistics& side) { return side.iconid() < 1; }

void nameGuards(GangGrabResAck& report) {
    for (GangGrabReplay& round : *report.mutable_arrreplay()) {
        if (!round.has_defcombat() || !isGuard(round.defcombat())) continue;
        CombatStatistics& guard = *round.mutable_defcombat();
        // The number has to be read before it is overwritten with -1. Guard 0 gets name 1 of the
        // rules and guard 4 gets name 5; a number outside 0 to 4 gives an empty name. A second run
        // over the same report would therefore blank the names.
        const int number = guard.actorid();
        guard.set_name(number >= 0 && number < guards ? guildRuleText("GuildGuard_Names", number + 1) : "");
        guard.set_actorid(-1);
    }
}

}  // namespace

void watchPlunder(const GangGrabResAck& report) { openOrTell(screens::guildPlunder, {writeBody(report)}); }

bool isWon(const GangGrabReplay& round) { return round.winnerid() > 0; }

// Returns false without touching fight when a side is missing. Otherwise fight is filled even if
// the answer is false, which then means that the trial FightReplay found one of the sides empty.
bool fightOf(const GangGrabReplay& round, PVPReplay& fight) {
    if (!round.has_attkcombat() || !round.has_defcombat()) return false;
    fight.set_seed(round.seed());
    fight.set_winnerid(isWon(round) ? round.attkcombat().actorid() : 0);  // 0 stands for the defender
    *fight.mutable_attkcombat() = round.attkcombat();
    *fight.mutable_defcombat() = round.defcombat();
    const FightReplay rehearsal(fight);
    return !rehearsal.getSide(PVP_ATTACKER).empty() && !rehearsal.getSide(PVP_DEFENDER).empty();
}

bool GuildCombatLayer::init(const GangGrabResAck& report) {
    constexpr Vec2 middle = {512, 335}, nameAt = {238, 684};
    runGuildRules();
    report_ = report;
    // Changes the copy, not the caller's report, and must come before addSide, which draws the
    // names.
    nameGuards(report_);
    addScenery(this, "ui/allian/bangpai_bg_3.jpg", "GuildLoadingScene");
    addTitle(this, gameText("GUILD_PLUNDER_TITLE"));
    addPanel(this, middle, {1000, 640});
    constexpr float nameRoom = 400;
    shrinkToFit(addText(this, report.selfgangname(), nameAt, look::title.sized(26)), nameRoom);
    shrinkToFit(addText(this, report.grabgangname(), {placeOf(0, false).x, nameAt.y}, look::title.sized(26)),
                nameRoom);
    for (int row = 0; row < rounds; ++row)
        for (const bool attacks : {true, false}) addSide(row, attacks);
    badge_ = addPicture(this, {(std::string(combatPictures) + "vs8.png").c_str(), {}, noTag, 2});
    badge_->setVisible(false);
    close_ = addCloseButton(this, [] { goBackTo(screens::guildGame, {plunderGame}); });
    close_->setEnabled(false);
    setGrey(close_->getBackgroundSprite());
    scheduleUpdate();
    return true;
}

void GuildCombatLayer::addSide(int row, bool attacks) {
    constexpr float headWidth = 84, iconHeight = 52, iconsApart = 60, left = 112;
    constexpr int mostIcons = 5;
    Node* plate = addPanel(this, placeOf(row, attacks), sideSize);
    const GangGrabReplay* round = row < report_.arrreplay_size() ? &report_.arrreplay(row) : nullptr;
    if (!round || !(attacks ? round->has_attkcombat() : round->has_defcombat())) {
        addText(plate, gameText("GUILD_PLUNDER_NO_ROUND"), Rect({}, sideSize).centre(), look::quiet);
        return;
    }
    const CombatStatistics& side = attacks ? round->attkcombat() : round->defcombat();
    RoleHead* head = RoleHead::createWithHeadId(side.iconid());
    // A head 168 wide is scaled by 84 / 168 = 0.5; the floor of 1 avoids dividing by zero if it
    // has no size.
    head->setScale(headWidth / std::max(head->contentSize().width, 1.0f));
    head->setPosition({58, sideSize.height / 2});
    plate->addChild(head);
    shrinkToFit(addLeftText(plate, side.name(), {left, sideSize.height - 26}, look::heading.sized(22)), 300);
    // Icon centres run from x 138 in steps of 60 to 378 for the fifth, which still fits the
    // plate's width of 440; further generals are not drawn.
    for (int i = 0; i < std::min(side.generals_size(), mostIcons); ++i) {
        Sprite* icon = QXModelIcon::getModelIcon(side.generals(i).model(), 0, false);
        icon->setScale(iconHeight / std::max(icon->contentSize().height, 1.0f));
        icon->setPosition({left + iconHeight / 2 + iconsApart * static_cast<float>(i), 38});
        plate->addChild(icon);
    }
}

void GuildCombatLayer::changeGameStep(GameStep step) {
    constexpr int folder = 110, aboveRows = 3;
    step_ = step;
    if (opening_) opening_->removeFromParent();
    opening_ = nullptr;
    if (step == fighting) return begin(badge);
    if (step == result) return showResult();
    opening_ = Animation::create(QXResouce_GetResoucePath(folder) + "start_fight.sam", 1, this);
    // Without a running animation no onSectionEnd would come to move things on, so the fighting
    // starts at once.
    if (!opening_ || !opening_->playSection("kz")) return changeGameStep(fighting);
    opening_->setPosition(windowCentre());
    addChild(opening_, aboveRows);
}

// Off stage, while a fight lies above it, it stands still.
void GuildCombatLayer::update(float seconds) {
    if (step_ == beforeStart) return changeGameStep(opening);
    // Time adds up only while fighting: the opening ends through onSectionEnd, and the result has
    // nothing left to time.
    if (step_ != fighting || (inPhase_ += seconds) < rest) return;
    if (phase_ == badge) {
        begin(replay);
        return playRoundPVP();
    }
    if (phase_ == replay) return begin(marks);
    ++round_;
    round_ < rounds ? begin(badge) : changeGameStep(result);
}

void GuildCombatLayer::begin(Phase phase) {
    phase_ = phase;
    // The replay phase starts with its waiting time already used up, because the fight takes its
    // own time on top of this layer. The first update afterwards goes straight to the marks, as
    // does the next frame if the round has no fight to watch.
    inPhase_ = phase == replay ? rest : 0;
    if (phase == marks) return playRoundResult();
    if (phase != badge) return;
    badge_->setVisible(true);
    badge_->setPosition({windowCentre().x, placeOf(round_, true).y});
    badge_->setScale(0.1f);
    badge_->stopAllActions();
    // The steps take 0.5 + 0.1 + 0.1 = 0.7 seconds, so the badge is at rest before its phase of
    // one second ends.
    badge_->runAction(sequence({easeIn(scaleTo(0.5f, 1.3f), 3), scaleTo(0.1f, 0.8f), scaleTo(0.1f, 1)}));
    QXVol::playEffect(VOL_DAOKAN);
}

void GuildCombatLayer::playRoundPVP() {
    PVPReplay fight;
    if (round_ < report_.arrreplay_size() && fightOf(report_.arrreplay(round_), fight))
        watchFight(fight, FIGHT_BACK_UNDERNEATH);
}

void GuildCombatLayer::playRoundResult() {
    if (round_ >= report_.arrreplay_size()) return;
    const bool won = isWon(report_.arrreplay(round_));
    // If the attacker won, the pass with attacks true gets the winner's mark and the other the
    // loser's; if the defender won, it is the other way round.
    for (const bool attacks : {true, false}) addMark(attacks, won == attacks);
}

void GuildCombatLayer::addMark(bool attacks, bool won) {
    constexpr Vec2 aside = {146, 34};
    Sprite* mark =
        addPicture(this, {(std::string(combatPictures) + (won ? "shengli.png" : "shibai.png")).c_str(),
                          placeOf(round_, attacks) + aside, noTag, 1});
    mark->setRotation(-12);
    if (won) {
        mark->setScale(3);
        mark->runAction(easeIn(scaleTo(0.4f, 1), 3));
    } else {
        mark->setOpacity(0);
        mark->runAction(fadeIn(1));
    }
}

void GuildCombatLayer::showResult() {
    constexpr Size size = {520, 300};
    constexpr int overRows = 5;
    badge_->setVisible(false);
    close_->setEnabled(true);
    setGrey(close_->getBackgroundSprite(), false);
    // Each round counts 1 for the attacker or -1 against: three won and two lost give 1. A lead of
    // 0 needs an even number of rounds, such as two each, or an empty report; it has a title of
    // its own but shares the sound of a defeat.
    int lead = 0;
    for (const GangGrabReplay& round : report_.arrreplay()) lead += isWon(round) ? 1 : -1;
    QXVol::playEffect(lead > 0 ? VOL_PVP_WIN : VOL_PVP_LOSE);
    auto* dialog = QXBlockTouchLayer::create();
    addChild(dialog, overRows);
    Node* panel = addWindow(dialog, size,
                            gameText(lead > 0   ? "GUILD_PLUNDER_WON"
                                     : lead < 0 ? "GUILD_PLUNDER_LOST"
                                                : "GUILD_PLUNDER_DRAWN"));
    const std::string text =
        guildRule("GuildGames_Plunder_Result", {lead, report_.getexp(), report_.getmoney()})->text();
    addMarkup(panel, markedUp(text, 22), {50, size.height - 84}, size.width - 100)->centreRows();
    addButton(panel, {"ui/dialog/queren.png", {size.width / 2, 62}},
              [dialog] { dialog->removeFromParent(); });
    panel->setScale(0.1f);
    panel->runAction(sequence({easeIn(scaleTo(0.3f, 1.15f), 3), scaleTo(0.1f, 0.95f), scaleTo(0.1f, 1)}));
}
