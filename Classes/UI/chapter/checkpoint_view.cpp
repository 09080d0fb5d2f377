/*
 * Shows one stage and starts what can be done with it. init builds the lasting parts on panel_,
 * namely the head and a board for each difficulty, while info_ holds cost, troops and spoils,
 * which updateInfo rebuilds. The chosen difficulty is kept in the shared g_level_id and not in the
 * view, so that other screens find it there. Board taps, changes to the player and callers from
 * outside all go through updateInfo. The fight and sweep buttons carry the difficulty of their own
 * board.
 */
#include "Classes/UI/chapter/checkpoint_view.h"

#include <algorithm>

#include "Classes/UI/chapter/qx_world_scene.h"
#include "Classes/UI/chapter/stage_facts.h"
#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/components/side_veil.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/config/json_config.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/chapter_ids.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_soldier_data_config.h"
#include "Classes/net/on_reply.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "engine/app/director.h"

namespace {

constexpr int priority = -138;
// Marks the light on a board, so that updateInfo can find it and take it off again.
constexpr int lightTag = 1025;

// The difficulty is part of the file name: "fight_" and 2 give "chapter_view/fight_2.png".
std::string boardPicture(const char* name, int difficulty) {
    return std::string("chapter_view/") + name + std::to_string(difficulty) + ".png";
}

// An icon with its name below.
void addNamed(engine::Node* info, engine::Node* icon, const std::string& name, engine::Vec2 at, float room) {
    constexpr float nameBelow = 34;
    icon->setPosition(at);
    info->addChild(icon);
    addText(info, name, at - engine::Vec2{0, nameBelow}, {15, look::cream, room})->setAnchor({0.5f, 1});
}

}  // namespace

// Places of a board's parts, counted from the board itself.
struct CheckpointView::BoardPlan {
    engine::Vec2 name, power, stars, fight, other;
};
// The wide board has no place for a name, because addBoard writes one only where there are several
// difficulties.
const CheckpointView::BoardPlan CheckpointView::narrowBoard{
    {20, 112}, {20, 78}, {190, 112}, {84, 34}, {207, 34}},
    CheckpointView::wideBoard{{}, {40, 46}, {54, 88}, {590, 67}, {740, 67}};

bool CheckpointView::isHero() const { return heroChapters.has(stage_->chapterId); }

bool CheckpointView::isSkillDungeon() const { return skillChapters.has(stage_->chapterId); }

// The order matters: head and boards need panel_, and updateInfo needs both info_ and the tagged
// boards to light one of them.
bool CheckpointView::init(PointModel* stage) {
    if (!stage) return false;
    QXBlockTouchLayer::init();
    setTouchPriority(priority);
    stage_ = stage;
    // The stage is also stored globally, for code that works on the current stage without knowing
    // this view.
    GameGlobal::instance()->g_point_id = stage->pointId;
    GameGlobal::instance()->setCurPointModel(stage);
    const engine::Vec2 middle = engine::windowCentre();
    addVeil(this);
    panel_ = addPicture(this, {"chapter_view/bg.png", middle});
    addHead();
    info_ = engine::Node::create();
    panel_->addChild(info_);
    addBoards();
    updateInfo(0);
    onReply<MessageId::ActorPassIDAck>(this, &CheckpointView::leaveGiven);
    onReply<MessageId::SkillInstanceResetAck>(this, &CheckpointView::attemptGiven);
    onReply<MessageId::ObjectPropUpdate>(this, &CheckpointView::playerChanged);
    return true;
}

void CheckpointView::addHead() {
    constexpr engine::Vec2 frameAt{104, 512}, headAt{72, 58}, nameAt{196, 552}, enemiesAt{196, 482},
        closeAt{838, 546}, lineUpAt{704, 546}, landAt{700, 320};
    constexpr float room = 400;
    const bool hasLord = !stage_->aiHeroes.empty();
    engine::Node* frame =
        addPicture(panel_, {hasLord ? "chapter_view/s_kuang_1.png" : "chapter_view/s_kuang_0.png", frameAt});
    engine::Node* head = QXModelIcon::getCardHead(stage_->getAvatarId(), 0, false);
    head->setPosition(headAt);
    frame->addChild(head);
    addLeftText(panel_, stage_->name, nameAt, {28, look::golden});
    // The list of enemies can be of any length and is shrunk to stay within 400.
    shrinkToFit(addLeftText(panel_, readStory(*stage_).enemies, enemiesAt, {18, look::cream}), room);
    addPicture(panel_, {("chapter_view/land_" + std::to_string(stage_->mapId) + ".png").c_str(), landAt});
    addPicture(panel_, {"chapter_view/land_frame.png", landAt});
    addButton(panel_, {"chapter_view/buzhen.png", lineUpAt}, [this] { buzhen(); });
    addButton(panel_, {"ui/public/guan.png", closeAt}, [this] { close(); });
}

// A single difficulty gets the wide board in the middle. Several stand side by side, 290 apart, so
// difficulty 2 is placed at x = 160 + 2 * 290 = 740.
void CheckpointView::addBoards() {
    constexpr engine::Vec2 first{160, 84}, alone{450, 84};
    constexpr float apart = 290;
    if (stage_->difficultyCount == 1) return addBoard(0, "chapter_view/rightbg_1.png", alone, wideBoard);
    for (int difficulty = 0; difficulty < stage_->difficultyCount; ++difficulty)
        addBoard(difficulty, boardPicture("rightbg_0_", difficulty),
                 first + engine::Vec2{apart * static_cast<float>(difficulty), 0}, narrowBoard);
}

void CheckpointView::addBoard(int difficulty, const std::string& picture, engine::Vec2 at,
                              const BoardPlan& plan) {
    constexpr engine::Vec2 betweenStars{32, 0};
    auto* board =
        QXTouchAbleSprite::createWithImgName(picture, [this, difficulty](auto*) { updateInfo(difficulty); });
    board->setPosition(at);
    // The tag is the difficulty itself, which is how updateInfo finds the board again.
    panel_->addChild(board, 0, difficulty);
    if (stage_->difficultyCount > 1)
        addLeftText(board, difficultyName(difficulty), plan.name, {24, look::golden});
    addLeftText(board,
                gameText("CHAPTER_POWER") + " " + std::to_string(recommendedPower(*stage_, difficulty)),
                plan.power, look::body);
    // Stars count from 0, so with 2 stars won the pictures 0 and 1 are lit and 2 is dark.
    for (int star = 0; star < 3; ++star)
        addPicture(board, {star < stage_->difficulties[static_cast<size_t>(difficulty)].stars
                               ? "chapter_view/star_1.png"
                               : "chapter_view/star_0.png",
                           plan.stars + betweenStars * static_cast<float>(star)});
    addFightButtons(board, difficulty, plan.fight, plan.other);
}

void CheckpointView::addFightButtons(engine::Node* board, int difficulty, engine::Vec2 fightAt,
                                     engine::Vec2 otherAt) {
    // Hero stages use the third set of button pictures whatever the difficulty. Only the look
    // changes; the handlers still pass on the real difficulty.
    const int look = isHero() ? 2 : difficulty;
    addButton(board, {boardPicture("fight_", look).c_str(), fightAt}, [=] { fight(difficulty); });
    // The second button depends on the stage. Skill dungeons can be reset and other stages swept,
    // but sweeping needs at least one star at this difficulty; until then a grey picture without a
    // handler takes its place.
    if (isSkillDungeon()) {
        addButton(board, {boardPicture("chongzhi_", look).c_str(), otherAt}, [this] { reset(); });
    } else if (stage_->difficulties[static_cast<size_t>(difficulty)].stars > 0) {
        addButton(board, {boardPicture("saodang_", look).c_str(), otherAt}, [=] { saodang(difficulty); });
    } else {
        setGrey(addPicture(board, {boardPicture("saodang_", look).c_str(), otherAt}));
    }
}

// Needs a stage with at least one difficulty, as std::clamp wants its upper bound no lower than
// its lower one.
void CheckpointView::updateInfo(int difficulty) {
    info_->removeAllChildren();
    // A mission, or the battle before, may name one that this stage lacks.
    difficulty = std::clamp(difficulty, 0, stage_->difficultyCount - 1);
    // Stored after the clamp, so the global fits this stage: 2 on a stage with one difficulty
    // becomes 0. playerChanged reads it back.
    GameGlobal::instance()->g_level_id = difficulty;
    showCost();
    showTroops(difficulty);
    showSpoils();
    // With one board there is no choice to mark, and skill dungeons go without the light too.
    if (stage_->difficultyCount == 1 || isSkillDungeon()) return;
    for (int each = 0; each < stage_->difficultyCount; ++each) {
        engine::Node* board = panel_->childByTag(each);
        if (!board) continue;  // a script has taken it off
        // Done for each board, so the one chosen before loses its light and choosing the same one
        // twice does not add a second.
        board->removeChildByTag(lightTag);
        const engine::Vec2 middle = engine::Rect({}, board->contentSize()).centre();
        if (each == difficulty) addPicture(board, {"chapter_view/rightbg_light.png", middle, lightTag, -1});
    }
}

void CheckpointView::showCost() {
    constexpr engine::Vec2 costAt{196, 516};
    constexpr float gap = 12;
    const int energy = attribute(ACTOR_PROP_ENERGY);
    // Writes pieces of text one after another. The lambda is mutable because it keeps its own x
    // between calls: a first text 60 wide starts at 196 and puts the next at 196 + 60 + 12 = 268.
    auto write = [this, x = costAt.x](const std::string& text, const TextLook& look) mutable {
        x += addLeftText(info_, text, {x, costAt.y}, look)->contentSize().width + gap;
    };
    write(gameText("CHAPTER_COST"), look::quiet);
    // The cost changes its look when the player has less energy than the stage takes; having
    // exactly enough still counts as enough.
    write(std::to_string(stage_->action), energy < stage_->action ? look::bad : look::body);
    write(gameText("CHAPTER_ENERGY", {energy}), look::quiet);
}

void CheckpointView::showTroops(int difficulty) {
    constexpr engine::Vec2 captionAt{32, 432}, firstAt{78, 386};
    constexpr float apart = 97, scale = 1.35f;
    addLeftText(info_, gameText("CHAPTER_TROOPS"), captionAt, look::quiet);
    engine::Vec2 at = firstAt;
    for (const int soldier : stage_->difficulties[static_cast<size_t>(difficulty)].soldiers) {
        // Zero is an empty place. It is skipped before the position moves on, as is a soldier
        // without a picture, so the row has no gaps.
        if (soldier == 0) continue;
        engine::Node* icon =
            engine::Sprite::create(QXSoldierDataConfig::getCIconFile(soldier, QXSoldierDataConfig::red));
        if (!icon) continue;
        icon->setScale(scale);
        addNamed(info_, icon, QXSoldierDataConfig::getName(soldier), at, apart);
        at.x += apart;
    }
}

void CheckpointView::showSpoils() {
    constexpr engine::Vec2 captionAt{32, 298}, firstAt{86, 250};
    constexpr float apart = 120, scale = 0.75f, gap = 12, edge = 508;
    // The card text begins after the caption, whose width depends on the language. What is left up
    // to 508 is its room.
    const float left =
        captionAt.x + gap +
        addLeftText(info_, gameText("CHAPTER_SPOILS"), captionAt, look::quiet)->contentSize().width;
    // The range of card drops is shown only if both ends are above zero, and not in chapter 1.
    if (stage_->chapterId != 1 && stage_->cardDropLow > 0 && stage_->cardDropHigh > 0)
        shrinkToFit(
            addLeftText(info_, gameText("CHAPTER_CARD_DROP", {stage_->cardDropLow, stage_->cardDropHigh}),
                        {left, captionAt.y}, {17, look::cream}),
            edge - left);
    engine::Vec2 at = firstAt;
    for (const int item : stage_->itemDrops) {
        engine::Node* icon = QXModelIcon::getModelIcon(item, 0, false);
        icon->setScale(scale);
        // Names get 114 of the 120 between icons, so that neighbours do not run together.
        addNamed(info_, icon, QXModelIcon::getName(item), at, apart - 6);
        at.x += apart;
    }
}

// Energy may have changed, so the cost has to be written anew. The chosen difficulty stays.
void CheckpointView::playerChanged(const ObjectPropUpdate&) {
    updateInfo(GameGlobal::instance()->g_level_id);
}
