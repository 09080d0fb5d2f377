/*
 * Lists the guild's dungeons and takes the player into a fight, a reset or a refresh. init makes
 * an entry for each stage, onEnter asks the servers for their states, and the answers are written
 * into the entries before the list is drawn anew. What a row offers is worked out afresh from its
 * state and terms. Taps pass mayGo before a message goes out, and a fight begins once leaveGiven
 * has its pass. The clock asks by itself when souls are due.
 */
#include "Classes/UI/guild_games/dungeon_view.h"

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/battle/way_in.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/guild_script.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/vip.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/util/clock_text.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"

using engine::Node;

namespace {

// These numbers, 1 to 4, are the keys handed to the script, so their order must not change on this
// side alone.
enum DungeonTip { levelTooLowText = 1, untilReturnText, noTriesText, resetText };
std::string dungeonTip(DungeonTip key) { return guildRuleText("GuildGames_Dungeon_Tips", key); }

bool isAwaited(MessageId reply) { return QXNet::instance()->isWaitTheMsg(reply); }

}  // namespace

bool GuildGameViewDungeon::init() {
    constexpr engine::Vec2 middle = {512, 342};
    constexpr engine::Size size = {980, 652};
    constexpr float edge = 14, rowHeight = 208;
    initGame({"GUILD_DUNGEON_TITLE"});
    models().getChapters()->initGuildDungeon();
    // Entries are made here and nowhere else, so pointers from find and the stages the buttons
    // refer to stay good as long as the page does. Without a chapter the list is empty.
    if (const ChapterModel* chapter = models().getChapters()->getGuildDungeons())
        for (const auto& [id, stage] : chapter->getPoints()) dungeons_.emplace_back().stage = stage;
    list_ = ListView::create({size.width - 2 * edge, size.height - 2 * edge}, dungeons_.size(), rowHeight,
                             [this](Node* row, size_t i) { fill(row, dungeons_[i]); });
    list_->setPosition({edge, edge});
    addPanel(this, middle, size)->addChild(list_);
    schedule("clock", 1, [this](float) { secondUpdate(); });
    onReply<MessageId::ViewGangDungeonRes>(this, &GuildGameViewDungeon::statesArrived);
    onReply<MessageId::UpdateGangDungeonRes>(this, &GuildGameViewDungeon::refreshed);
    onReply<MessageId::ResetGangDungeonRes>(this, &GuildGameViewDungeon::triesArrived);
    onReply<MessageId::GangDungeonPassIDAck>(this, &GuildGameViewDungeon::leaveGiven);
    return true;
}

void GuildGameViewDungeon::onEnter() {
    GuildGameView::onEnter();
    std::vector<int> ids;
    for (const Dungeon& dungeon : dungeons_) ids.push_back(dungeon.stage->pointId);
    askFor(ids);
}

void GuildGameViewDungeon::askFor(const std::vector<int>& ids) {
    ViewGangDungeonReq request;
    for (const int id : ids) request.add_arrdungeon(id);
    sendMessage(MessageId::ViewGangDungeonReq, &request);
}

GuildGameViewDungeon::Dungeon* GuildGameViewDungeon::find(int id) {
    for (Dungeon& dungeon : dungeons_)
        if (dungeon.stage->pointId == id) return &dungeon;
    return nullptr;
}

DungeonTerms GuildGameViewDungeon::termsOf(const Dungeon& dungeon) const {
    // The resets already made are part of the question, as they bear on the price of the next one.
    // Terms are therefore asked for anew rather than kept in the entry.
    return dungeonTerms(dungeon.stage->pointId, guild().ganglevel(), models().getVIP()->getVipLevel(),
                        dungeon.state.resetnum());
}

bool GuildGameViewDungeon::levelReached(const PointModel& dungeon) const {
    return guild().ganglevel() >= dungeon.guildDungeon->guildLevelLimit;
}

void GuildGameViewDungeon::fill(Node* row, Dungeon& dungeon) {
    constexpr float gap = 8, left = 292, soulsApart = 42, room = 440;
    const engine::Size size = {row->contentSize().width, row->contentSize().height - gap};
    const PointModel& stage = *dungeon.stage;
    const bool isOpen = levelReached(stage);
    const DungeonTerms terms = termsOf(dungeon);
    addPanel(row, {size.width / 2, size.height / 2}, size)->setZ(-1);
    const std::string picture =
        "ui/allian/active/guildGame/dungeon/dungeon_title" + std::to_string(stage.pointId) + ".jpg";
    setGrey(addPicture(row, {picture.c_str(), {146, size.height / 2}}), !isOpen);
    addLeftText(row, stage.name, {left, size.height - 36}, look::title.sized(26));
    addMarkup(row, markedUp(stage.guildDungeon->dropDescript, 18, look::cream), {left, size.height - 62},
              room);
    // The old label belongs to the row as drawn before. A locked dungeon gets no new one, and
    // secondUpdate then has no text to set.
    dungeon.time = nullptr;
    if (!isOpen) {
        const std::string limit =
            guildRule("GuildGamesTips_Dungeon_LvlLimit", {stage.guildDungeon->guildLevelLimit})->text();
        addMarkup(row, markedUp(limit, look::bad.size, look::bad.colour), {left, 66}, room);
    } else {
        for (int i = 0; i < terms.mostSouls; ++i)
            setGrey(addPicture(row, {"ui/allian/active/guildGame/dungeon/jianghun.png",
                                     {left + 18 + soulsApart * static_cast<float>(i), 64}}),
                    i >= dungeon.state.chipnum());
        dungeon.time = addLeftText(row, "", {left, 26}, look::quiet);
    }
    // Until the servers have told, the state is all zeros and would read as no tries left,
    // offering a reset. A locked dungeon needs no state, since its offer hangs on the level alone.
    if (dungeon.isKnown || !isOpen) addWays(row, dungeon);
    // Fills in the time at once; the new label would otherwise stay empty until the next tick.
    secondUpdate();
}

void GuildGameViewDungeon::addWays(Node* row, const Dungeon& dungeon) {
    constexpr engine::Vec2 mainAt = {834, 150}, refreshAt = {834, 71}, noteAt = {834, 111},
                           priceAt = {834, 33};
    const PointModel& stage = *dungeon.stage;
    const std::string folder = "ui/allian/active/guildGame/dungeon/";
    const DungeonOffer offer = dungeonOffer(dungeon.state, levelReached(stage), termsOf(dungeon));
    switch (offer) {
        case DungeonOffer::levelTooLow:
            // Grey, but it still takes a tap: fight is reached, and mayGo tells why it will not
            // do. The return leaves out the refresh button, which the other three offers get.
            setGrey(addButton(row, {(folder + "tiaozhan.png").c_str(), mainAt}, [this, &stage] {
                        fight(stage);
                    })->getBackgroundSprite());
            return;
        case DungeonOffer::fight:
            addButton(row, {(folder + "tiaozhan.png").c_str(), mainAt}, [this, &stage] { fight(stage); });
            addText(row, gameText("GUILD_DUNGEON_TRIES", {dungeon.state.leftnum()}), noteAt, look::quiet);
            break;
        case DungeonOffer::reset:
            addButton(row, {(folder + "chongzhi.png").c_str(), mainAt},
                      [this, &stage] { resetFight(stage); });
            break;
        case DungeonOffer::nothing:
            addText(row, dungeonTip(noTriesText), mainAt, look::quiet.wrapped(200));
            break;
    }
    addButton(row, {(folder + "lijishuaxin.png").c_str(), refreshAt},
              [this, &stage] { refreshDropItem(stage); });
    addText(row, guildRule("GuildGames_Dungeon_TipRMBRefresh", {stage.pointId})->text(), priceAt,
            look::quiet);
}

// A device whose clock is ahead asks too early, and must not ask without end.
void GuildGameViewDungeon::secondUpdate() {
    constexpr int patience = 30;
    const int now = global().getServerTime();
    for (Dungeon& dungeon : dungeons_) {
        const auto left = soulsReturnIn(dungeon.state, termsOf(dungeon), now);
        const bool isDue = left && *left < 0;
        if (dungeon.time)
            dungeon.time->setText(left && !isDue ? longClockText(*left) + dungeonTip(untilReturnText) : "");
        // A dungeon passed over because another answer is awaited gets no new askAgainAt, and so
        // has its turn on a later tick.
        if (!isDue || now < dungeon.askAgainAt || isAwaited(MessageId::ViewGangDungeonRes)) continue;
        // Asked at 5000 without a change, it is asked about again at 5030 at the earliest.
        dungeon.askAgainAt = now + patience;
        askFor({dungeon.stage->pointId});
    }
}

// Before anything is sent. What is on its way already is not sent again.
bool GuildGameViewDungeon::mayGo(const PointModel& dungeon, int price) const {
    if (!levelReached(dungeon)) {
        popTip(dungeonTip(levelTooLowText));
        return false;
    }
    // Prices below 1 are free and skip the check for ingots; fight passes 0 to have just the level
    // looked at.
    return price < 1 || canPay(Currency::ingots, price);
}

// The choice is set before the request, as leaveGiven receives the pass and enters the battle
// without naming a stage. Expects a dungeon of this page, for what find returns is used at once.
void GuildGameViewDungeon::fight(const PointModel& dungeon) {
    constexpr int toFight = 1;
    if (!mayGo(dungeon, 0) || isAwaited(MessageId::GangDungeonPassIDAck)) return;
    Dungeon* chosen = find(dungeon.pointId);
    BattleChoice choice{PVE_MODE_GUILD_DUNGEON, dungeon.chapterId, dungeon.pointId};
    choice.stage = chosen->stage;
    chooseBattle(choice);
    GangDungeonPassIDReq request;
    request.set_ntype(toFight);
    request.set_ldungeonid(dungeon.pointId);
    sendMessage(MessageId::GangDungeonPassIDReq, &request);
}

void GuildGameViewDungeon::leaveGiven(const GangDungeonPassIDAck& answer) {
    if (!raiseResultCode(answer.rescode())) return;
    global().setStagePassID(answer.npassid());
    enterBattle();
}

void GuildGameViewDungeon::resetFight(const PointModel& dungeon) {
    const Dungeon& chosen = *find(dungeon.pointId);
    const DungeonTerms terms = termsOf(chosen);
    // Just the level is asked about here; the ingots are looked at once he has agreed to the
    // price.
    if (!mayGo(dungeon, 0)) return;
    if (chosen.state.resetnum() >= terms.mostResets) return popTip(gameText("TIP_CHAPTER_RESETMAX"));
    // Things may change while the question is up. The Ref keeps the page alive, running tells
    // whether it is still shown, and the dungeon is looked up and checked anew. The price is a
    // copy, so the one he was asked is the one held against his ingots.
    const auto answered = [self = engine::Ref<GuildGameViewDungeon>(this), id = dungeon.pointId,
                           price = terms.resetPrice](bool yes) {
        const Dungeon* dungeon = self->running() ? self->find(id) : nullptr;
        if (!yes || !dungeon || !self->mayGo(*dungeon->stage, price) ||
            isAwaited(MessageId::ResetGangDungeonRes))
            return;
        ResetGangDungeonReq request;
        request.set_dungeonid(id);
        sendMessage(MessageId::ResetGangDungeonReq, &request);
    };
    QXDialogTips::popTips(fillText(dungeonTip(resetText), {std::to_string(terms.resetPrice)}),
                          TipKind::question)
        ->setCloseCallBack(answered);
}

void GuildGameViewDungeon::refreshDropItem(const PointModel& dungeon) {
    if (!mayGo(dungeon, termsOf(*find(dungeon.pointId)).refreshPrice) ||
        isAwaited(MessageId::UpdateGangDungeonRes))
        return;
    UpdateGangDungeonReq request;
    request.set_dungeonid(dungeon.pointId);
    sendMessage(MessageId::UpdateGangDungeonReq, &request);
}

// The guild's level decides which rows are open and what their limits are, so the rows are drawn
// again.
void GuildGameViewDungeon::guildArrived() { list_->reload(); }

void GuildGameViewDungeon::statesArrived(const ViewGangDungeonRes& states) {
    raiseResultCode(states.rescode());  // what comes with it counts all the same
    // Dungeons the page does not list are skipped. The others take the whole state, and the mark
    // lets fill add their buttons.
    for (const GangDungeonMsgInfo& state : states.arrinfo())
        if (Dungeon* dungeon = find(state.dungeonid())) {
            dungeon->state = state;
            dungeon->isKnown = true;
        }
    list_->reload();
}

void GuildGameViewDungeon::refreshed(const UpdateGangDungeonRes& answer) {
    Dungeon* dungeon = find(answer.dungeonid());
    // The code is raised first, so a refusal is reported even when its dungeon is not listed here.
    if (!raiseResultCode(answer.rescode()) || !dungeon) return;
    // Just the souls and their clock change and the tries stay as they were; triesArrived does it
    // the other way round.
    dungeon->state.set_updatetime(answer.updatetime());
    dungeon->state.set_chipnum(answer.chipnum());
    list_->reload();
}

void GuildGameViewDungeon::triesArrived(const ResetGangDungeonRes& answer) {
    Dungeon* dungeon = find(answer.dungeonid());
    if (!raiseResultCode(answer.rescode()) || !dungeon) return;
    dungeon->state.set_leftnum(answer.leftnum());
    // Counts against mostResets in dungeonOffer: at 1 of 1, no reset is offered once the tries are
    // used up.
    dungeon->state.set_resetnum(answer.resetnum());
    list_->reload();
}
