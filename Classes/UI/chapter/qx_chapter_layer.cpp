/*
 * Lets the player choose a stage and a difficulty of one chapter, and starts a battle, a sweep or
 * the claiming of star rewards from there. Whatever changes the choice goes through select(),
 * which writes it to the members and to the global state, then has refresh() rebuild the strip and
 * both panels and asks for the first winners. Replies come back through the handlers registered in
 * init(): ranks are kept for each stage and difficulty, and leave to fight leads into the battle
 * if this page had asked for it.
 */
#include "Classes/UI/chapter/qx_chapter_layer.h"

#include "Classes/UI/chapter/chapter_office.h"
#include "Classes/UI/chapter/qx_chapter_bonus_layer.h"
#include "Classes/UI/chapter/qx_fight_menu.h"
#include "Classes/UI/chapter/stage_facts.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_anim_layers.h"
#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/battle/way_in.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/chapter_ids.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_soldier_data_config.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/ui/scroll_view.h"

namespace {

constexpr float cellWidth = 168;
constexpr engine::Size window{5 * cellWidth, 322}, panelSize{480, 262};
constexpr engine::Vec2 windowAt{92, 360}, factsAt{264, 220}, aimsAt{760, 220};

// The caption stands at the left edge and the value in a fixed column, so that the values of
// successive facts line up.
void addFact(engine::Node* panel, const std::string& caption, const std::string& value, float y,
             engine::Colour colour = look::cream) {
    constexpr float left = 24, column = 200;
    addLeftText(panel, caption, {left, y}, look::quiet);
    addLeftText(panel, value, {column, y}, look::body.coloured(colour));
}

}  // namespace

bool QXChapterLayer::init(int chapter) {
    id_ = chapter;
    chapter_ = models().getChapters()->getChapter(chapter, false);
    // The title below reads the first stage and the cursor needs a last one, so a chapter without
    // stages has to be turned away before either is touched.
    if (!chapter_ || chapter_->getPoints().empty()) return false;
    global().g_chapter_id = chapter;
    addPage(this, chapter_->getPoints().begin()->second->chapterName);
    addBackButton(this, [] { goBackTo(screens::campaign, {global().g_chapterMode, 0}); });
    office_ = ChapterOffice::create(chapter, [this] { refresh(); });
    addChild(office_);
    strip_ = engine::ScrollView::create(window);
    strip_->setDirection(engine::ScrollDirection::horizontal);
    strip_->setTouchPriority(QXTouchAbleSprite::defaultPriority - 1, false);  // ahead of the heads on it
    strip_->setPosition(windowAt);
    addChild(strip_);
    facts_ = addPanel(this, factsAt, panelSize);
    aims_ = addPanel(this, aimsAt, panelSize);
    addControls();
    onReply<MessageId::ActorPassIDAck>(this, &QXChapterLayer::leaveGiven);
    onReply<MessageId::InstanceRankAck>(this, &QXChapterLayer::ranksArrived);
    onReply<MessageId::ObjectPropUpdate>(this, &QXChapterLayer::playerChanged);
    onNotice(this, "NOTIFY_SWEEP_OVER", &QXChapterLayer::refresh);

    // stages() adds a stage before it can stop, so with at least one in the chapter its list is
    // not empty and back() is valid.
    PointModel* newest = stages().back();
    setCursor(newest->id, QXFightMenu::hardest(*newest));
    return true;
}

// The choice made in init() could not ask for ranks, because askForRanks() does nothing until the
// layer runs. The request for that first stage is therefore made here.
void QXChapterLayer::onEnter() {
    Layer::onEnter();
    askForRanks();
}

void QXChapterLayer::addControls() {
    constexpr float buttonsY = 44;
    addArrow("ui/public/arrow_left.png", 46, -1);
    addArrow("ui/public/arrow_right.png", 978, 1);
    addButton(this, {"chapter_view/buzhen.png", {110, buttonsY}}, [] { openOrTell(screens::lineUp); });
    if (heroChapters.has(id_))
        addButton(this, {"chapter_view/chongzhi.png", {300, buttonsY}}, [this] { office_->offerReset(); });
    buttons_ = engine::Node::create();
    addChild(buttons_);
}

// It is there while the strip goes on behind it.
void QXChapterLayer::addArrow(const char* picture, float x, int cells) {
    constexpr float y = 540;
    QXButton* arrow =
        addButton(this, {picture, {x, y}}, [this, cells] { strip_->setOffsetAnimated(scrolledBy(cells)); });
    // The name contains the direction, \"reach-1\" or \"reach1\", which keeps the two timers
    // apart. An arrow hides when a scroll its way would move the strip by no more than one unit.
    schedule("reach" + std::to_string(cells), 0, [this, arrow, cells](float) {
        arrow->setVisible(std::abs(scrolledBy(cells).x - strip_->offset().x) > 1);
    });
}

// The offset falls as the strip moves on: from -168, one cell to the right asks for -336 and one
// to the left for 0. inRange() then holds the result to what the strip can show.
engine::Vec2 QXChapterLayer::scrolledBy(int cells) const {
    return strip_->inRange(strip_->offset() - engine::Vec2{cellWidth * static_cast<float>(cells), 0});
}

std::vector<PointModel*> QXChapterLayer::stages() const {
    std::vector<PointModel*> stages;
    for (const auto& [number, stage] : chapter_->getPoints()) {
        // A stage that isn't won ends the list at once unless the player's level closes it; then
        // one more follows. With stages 1 to 3 won, the list ends at 4 if 4 is open, and at 5 if 4
        // is closed. So an unwon stage just before this one must have been a closed one.
        const bool isBehindClosed = !stages.empty() && !stages.back()->isPass();
        stages.push_back(stage);
        const bool isClosed = attribute(ACTOR_PROP_LEVEL) < stage->levelNeed;
        if (isBehindClosed || (!stage->isPass() && !isClosed)) break;
    }
    return stages;
}

// An id that the chapter doesn't know leaves the present choice and the strip as they are.
void QXChapterLayer::setCursor(int stage, int difficulty) {
    PointModel* chosen = chapter_->getPointModelByID(stage);
    if (!chosen) return;
    select(*chosen, difficulty);
    // This is the left edge that puts the stage in the middle of the window, with pointId counted
    // from 1. Stage 6 has its centre at 924, less half of the 840 wide window that is 504. Stage 1
    // gives -336, which inRange() has to correct.
    const float middle = cellWidth * static_cast<float>(chosen->pointId) - (window.width + cellWidth) / 2;
    strip_->setOffset(strip_->inRange({-middle, 0}));
}

// The members and globals are set before refresh(), since the cells and panels are drawn from
// them. The difficulty is clamped because it indexes the stage's difficulties later: with three of
// them, 5 becomes 2.
void QXChapterLayer::select(PointModel& stage, int difficulty) {
    stage_ = &stage;
    difficulty_ = std::clamp(difficulty, 0, stage.difficultyCount - 1);
    global().g_point_id = stage.pointId;
    global().g_level_id = difficulty_;
    global().setCurPointModel(stage_);
    refresh();
    askForRanks();
}

// Everything but where the strip stands.
void QXChapterLayer::refresh() {
    const std::vector<PointModel*> shown = stages();
    // Taken before the cells go and the container gets its new width, then put back within the new
    // range, so that a tap on a head or an update doesn't throw the strip back to its start.
    const engine::Vec2 before = strip_->offset();
    strip_->removeAllChildren();
    // Never narrower than the window: three stages need 504, but the container stays 840 wide.
    const float width = std::max(window.width, cellWidth * static_cast<float>(shown.size()));
    strip_->setContainerSize({width, window.height});
    for (size_t i = 0; i < shown.size(); ++i) addCell(*shown[i], i);
    strip_->setOffset(strip_->inRange(before));
    showStage();
    showAims();
    // The rewards window is held weakly, so this is null once the window has gone.
    if (rewards_) rewards_->refresh();
}

void QXChapterLayer::addCell(PointModel& stage, size_t place) {
    constexpr engine::Vec2 headAt{84, 81}, nameAt{84, 155}, starsAt{84, 21};
    constexpr float besideMenu = 226, alone = 166, menuY = 116;
    constexpr int starsEach = 3;
    const bool chosen = stage_ == &stage, isClosed = attribute(ACTOR_PROP_LEVEL) < stage.levelNeed;
    // Judged by the chapter's first stage for all cells, so that the heads stand at one height
    // whichever of them is chosen.
    const bool hasMenus = chapter_->getPoints().begin()->second->difficultyCount > 1;
    // The half puts the frame in the middle of its cell: place 2 gives 420.
    const engine::Vec2 at{cellWidth * (static_cast<float>(place) + 0.5f), hasMenus ? besideMenu : alone};
    if (chosen) addPicture(strip_, {"chapter_view/xuanzhong.png", at});
    engine::Node* frame = addPicture(strip_, {"chapter_view/kuang_1.png", at});
    frame->setScale(0.92f);
    QXTouchAbleSprite* head = QXModelIcon::getCardHead(stage.getAvatarId(), 0, false);
    head->setPosition(headAt);
    // The handler keeps its own reference to the stage, so it doesn't rely on the list that
    // addCell() was called from.
    head->setMenuHandler([this, stage = engine::Ref<PointModel>(&stage)](auto*) {
        select(*stage, QXFightMenu::hardest(*stage));
    });
    frame->addChild(head);
    addText(frame, stage.name, nameAt, look::paper.sized(16).wrapped(156));
    // Stars that were already won are shown even if the level now closes the stage; the needed
    // level appears just where there are none.
    if (isClosed && stage.getAllStar() == 0) {
        setGrey(head);
        addText(frame, std::to_string(stage.levelNeed) + gameText("TIP_LEVEL_OPEN"), starsAt,
                look::bad.sized(17));
    } else {
        addText(frame,
                std::to_string(stage.getAllStar()) + '/' + std::to_string(starsEach * stage.difficultyCount),
                starsAt, look::heading.sized(17));
    }
    if (!chosen || stage.difficultyCount < 2) return;
    // A tap on the difficulty that is already chosen begins the battle, any other one selects. The
    // temporary reference holds the stage while select() assigns stage_ and rebuilds the strip.
    QXFightMenu* menu = QXFightMenu::create(stage, [this](int difficulty, bool again) {
        again ? fight() : select(*engine::Ref<PointModel>(stage_), difficulty);
    });
    // A new menu marks the hardest difficulty within reach, which needn't be the one chosen here.
    menu->setChosen(difficulty_);
    menu->setPosition({at.x, menuY});
    strip_->addChild(menu);
}

// Rebuilds the facts and the row of buttons without touching the strip. A change of the player's
// properties calls it alone, which is enough to renew the energy, the power and the state of the
// buttons.
void QXChapterLayer::showStage() {
    constexpr engine::Vec2 nameAt{240, 230}, troopsAt{218, 40};
    constexpr float first = 190, step = 37, troopGap = 52;
    constexpr int minute = 60;
    const int energy = attribute(ACTOR_PROP_ENERGY);
    facts_->removeAllChildren();
    addText(facts_, stage_->name, nameAt, look::heading);
    // Whole minutes, rounded down: a limit of 200 shows 3. Zero or less means that there is no
    // limit.
    const std::string time = stage_->timeLimit > 0
                                 ? std::to_string(stage_->timeLimit / minute) + gameText("MINUTE")
                                 : gameText("CHAPTER_NO_LIMIT");
    addFact(facts_, gameText("CHAPTER_TIME"), time, first);
    addFact(facts_, gameText("CHAPTER_POWER"),
            std::to_string(recommendedPower(*stage_, difficulty_)) + "  (" + gameText("CHAPTER_YOURS") +
                std::to_string(global().getPowerNum()) + ')',
            first - step);
    addFact(facts_, gameText("CHAPTER_COST"), std::to_string(stage_->action) + " / " + std::to_string(energy),
            first - 2 * step, energy < stage_->action ? look::red : look::cream);
    addFact(facts_, gameText("CHAPTER_TROOPS"), {}, troopsAt.y);
    engine::Vec2 at = troopsAt;
    for (const int soldier : stage_->difficulties[static_cast<size_t>(difficulty_)].soldiers) {
        // A 0 is an empty place. It is skipped before the position moves on, so the icons stand
        // without gaps.
        if (soldier == 0) continue;
        addPicture(facts_,
                   {QXSoldierDataConfig::getCIconFile(soldier, QXSoldierDataConfig::red).c_str(), at});
        at.x += troopGap;
    }

    constexpr engine::Vec2 rewardsAt{520, 44}, sweepAt{710, 44}, fightAt{900, 44};
    buttons_->removeAllChildren();
    QXButton* rewards =
        addButton(buttons_, {"chapter_view/xingji.png", rewardsAt}, [this] { openRewards(); });
    const auto& bonuses = chapter_->getBonuses();
    const int stars = chapter_->getCurStar();
    // The red point appears as soon as one reward is unclaimed and its stars are reached.
    if (std::any_of(bonuses.begin(), bonuses.end(),
                    [=](const ChapterBonus& bonus) { return !bonus.claimed && stars >= bonus.star; }))
        addPicture(rewards, {"ui/public/redpoint.png",
                             {rewards->contentSize().width - 8, rewards->contentSize().height - 8}});
    // Sweeping needs at least one star on this very difficulty. Without it a grey picture takes
    // the button's place, and there is nothing to tap.
    if (stage_->difficulties[static_cast<size_t>(difficulty_)].stars > 0)
        addButton(buttons_, {"chapter_view/saodang_0.png", sweepAt}, [this] { sweep(); });
    else
        setGrey(addPicture(buttons_, {"chapter_view/saodang_0.png", sweepAt}));
    addButton(buttons_, {"chapter_view/kaizhan.png", fightAt}, [this] { fight(); });
}

// How it is won and lost, and who was the first to win.
void QXChapterLayer::showAims() {
    constexpr float left = 24, room = panelSize.width - 2 * left, first = 236, step = 58;
    constexpr int names = 3;
    aims_->removeAllChildren();
    const StageStory story = readStory(*stage_);
    float y = first;
    // A text that is empty takes no room: y moves down after a printed entry, so the next one
    // closes up.
    const auto add = [&](const char* caption, const std::string& text) {
        constexpr float below = 26;
        if (text.empty()) return;
        addLeftText(aims_, gameText(caption), {left, y}, look::heading.sized(19));
        shrinkToFit(addLeftText(aims_, text, {left, y - below}, look::body.sized(18)), room);
        y -= step;
    };
    add("CHAPTER_WIN", story.win);
    add("CHAPTER_LOSE", story.lose);
    add("CHAPTER_ENEMIES", story.enemies);
    std::string best;
    int place = 0;
    // Looked up with find(), because operator[] would add an empty entry, and askForRanks() would
    // then take the ranks for known and not ask.
    const auto known = ranks_.find({stage_->id, difficulty_});
    if (known != ranks_.end())
        for (const InstanceFirstKill& kill : known->second.firstkillarray())
            if (++place <= names) best += std::to_string(place) + ": " + kill.szactorname() + "   ";
    add("CHAPTER_FIRST", best.empty() ? gameText("CHAPTER_NOBODY") : best);
}

// Ranks that have arrived are kept as long as the page, so going back to a stage sends no second
// request.
void QXChapterLayer::askForRanks() {
    if (!running() || ranks_.count({stage_->id, difficulty_})) return;
    InstanceRankReq request;
    request.set_linstanceid(stage_->id);
    request.set_lmode(difficulty_);
    sendMessage(MessageId::InstanceRankReq, &request, {Await::never});
}

void QXChapterLayer::ranksArrived(const InstanceRankAck& answer) {
    if (!succeeded(answer)) return;
    // Filed under the stage and difficulty named in the answer, since the player may have chosen
    // another meanwhile. The reference makes the sort work on the stored copy, which puts the
    // earliest win first for showAims().
    InstanceRankAck& ranks = ranks_[{answer.linstanceid(), answer.lmode()}] = answer;
    std::sort(ranks.mutable_firstkillarray()->begin(), ranks.mutable_firstkillarray()->end(),
              [](const InstanceFirstKill& one, const InstanceFirstKill& other) {
                  return one.llogtime() < other.llogtime();
              });
    showAims();
}

void QXChapterLayer::fight() {
    if (!mayFight(*stage_, difficulty_)) return;
    // Set before the request goes out, so that the answer finds it. It tells leaveGiven() that
    // this page wants the battle.
    waits_ = true;
    askForLeave(*stage_, difficulty_);
}

void QXChapterLayer::leaveGiven(const ActorPassIDAck& answer) {
    // The flag is cleared whatever the answer says, so a refusal doesn't leave it set for a later
    // one. The result code is looked at first, even if this page hadn't asked.
    const bool asked = std::exchange(waits_, false);
    if (raiseResultCode(answer.rescode()) && asked) enterBattle();
}

void QXChapterLayer::sweep() {
    if (isSweepOpen() && !isBagFull()) openSweep(*stage_, difficulty_);
}

void QXChapterLayer::openRewards() {
    // Draws the window above the strip, the panels and the buttons, which were added without an
    // order of their own.
    constexpr int overPanels = 10;
    auto* rewards = QXChapterBonusLayer::create(id_, office_);
    rewards_ = rewards;
    addChild(rewards, overPanels);
}
