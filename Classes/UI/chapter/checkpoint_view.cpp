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
constexpr int lightTag = 1025;
constexpr float column = 172;  // where the values begin beside their captions

std::string boardPicture(const char* name, int difficulty) {
    return std::string("chapter_view/") + name + std::to_string(difficulty) + ".png";
}

void addStars(engine::Node* board, int count, const engine::Vec2 (&places)[3]) {
    for (int i = 0; i < std::min(count, 3); ++i) addPicture(board, {"chapter_view/star_1.png", places[i]});
}

}  // namespace

bool CheckpointView::isHero() const { return heroChapters.has(stage_->chapterId); }

bool CheckpointView::isSkillDungeon() const { return skillChapters.has(stage_->chapterId); }

bool CheckpointView::init(PointModel* stage) {
    if (!stage) return false;
    QXBlockTouchLayer::init();
    setTouchPriority(priority);
    stage_ = stage;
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
    constexpr engine::Vec2 frameAt{110, 455}, headAt{72, 58}, nameAt{204, 490}, enemiesAt{204, 440},
        closeAt{838, 498}, lineUpAt{704, 498};
    constexpr float room = 310;
    const bool hasLord = !stage_->aiHeroes.empty();
    engine::Node* frame =
        addPicture(panel_, {hasLord ? "chapter_view/s_kuang_1.png" : "chapter_view/s_kuang_0.png", frameAt});
    engine::Node* head = QXModelIcon::getCardHead(stage_->getAvatarId(), 0, false);
    head->setPosition(headAt);
    frame->addChild(head);
    addLeftText(panel_, stage_->name, nameAt, {28, look::golden});
    engine::Label* names = addLeftText(panel_, readStory(*stage_).enemies, enemiesAt, {18, look::cream});
    names->setStyle({"serif", 18, {room, 0}});
    addButton(panel_, {"chapter_view/buzhen.png", lineUpAt}, [this] { buzhen(); });
    addButton(panel_, {"ui/public/guan.png", closeAt}, [this] { close(); });
}

void CheckpointView::addBoards() {
    constexpr engine::Vec2 column{705, 252};
    if (stage_->difficultyCount == 1) {  // leaves room for a view of the country
        addPicture(panel_, {"chapter_view/field.png", column});
        addPicture(panel_, {"chapter_view/field_frame.png", column});
    }
    if (isHero()) return addHeroBoard();
    for (int difficulty = 0; difficulty < stage_->difficultyCount; ++difficulty) addBoard(difficulty);
}

void CheckpointView::addBoard(int difficulty) {
    constexpr engine::Vec2 first{705, 392}, nameAt{24, 96}, powerAt{136, 96};
    constexpr engine::Vec2 stars[] = {{32, 38}, {64, 38}, {96, 38}};
    constexpr float gap = 8;
    const std::string picture = boardPicture("rightbg_0_", difficulty);
    auto* board =
        QXTouchAbleSprite::createWithImgName(picture, [this, difficulty](auto*) { updateInfo(difficulty); });
    board->setPosition(first -
                       engine::Vec2{0, (board->contentSize().height + gap) * static_cast<float>(difficulty)});
    panel_->addChild(board, 0, difficulty);
    addLeftText(board, difficultyName(difficulty), nameAt, {24, look::golden});
    addLeftText(board,
                gameText("CHAPTER_POWER") + " " + std::to_string(recommendedPower(*stage_, difficulty)),
                powerAt, {18, look::cream});
    addStars(board, stage_->difficulties[static_cast<size_t>(difficulty)].stars, stars);
    addFightButtons(board, difficulty, {184, 38}, {296, 38});
}

void CheckpointView::addHeroBoard() {
    constexpr engine::Vec2 boardAt{705, 322}, powerAt{175, 205};
    constexpr engine::Vec2 stars[] = {{132, 140}, {175, 140}, {218, 140}};
    engine::Node* board = addPicture(panel_, {"chapter_view/rightbg_1.png", boardAt, 0});
    addText(board, gameText("CHAPTER_POWER") + " " + std::to_string(recommendedPower(*stage_, 0)), powerAt,
            {24, look::cream});
    addStars(board, stage_->difficulties[0].stars, stars);
    addFightButtons(board, 0, {110, 55}, {255, 55});
}

void CheckpointView::addFightButtons(engine::Node* board, int difficulty, engine::Vec2 fightAt,
                                     engine::Vec2 otherAt) {
    const int look = isHero() ? 2 : difficulty;
    addButton(board, {boardPicture("fight_", look).c_str(), fightAt}, [=] { fight(difficulty); });
    if (isSkillDungeon()) {
        addButton(board, {boardPicture("chongzhi_", look).c_str(), otherAt}, [this] { reset(); });
    } else if (stage_->difficulties[static_cast<size_t>(difficulty)].stars > 0) {
        addButton(board, {boardPicture("saodang_", look).c_str(), otherAt}, [=] { saodang(difficulty); });
    } else {
        setGrey(addPicture(board, {boardPicture("saodang_", look).c_str(), otherAt}));
    }
}

void CheckpointView::updateInfo(int difficulty) {
    info_->removeAllChildren();
    // A mission, or the battle before, may name one that this stage lacks.
    difficulty = std::clamp(difficulty, 0, stage_->difficultyCount - 1);
    GameGlobal::instance()->g_level_id = difficulty;
    showCost();
    showTroops(difficulty);
    showSpoils();
    if (isHero() || isSkillDungeon()) return;
    for (int each = 0; each < stage_->difficultyCount; ++each) {
        engine::Node* board = panel_->childByTag(each);
        board->removeChildByTag(lightTag);
        const engine::Vec2 middle = engine::Rect({}, board->contentSize()).centre();
        if (each == difficulty) addPicture(board, {"chapter_view/rightbg_light.png", middle, lightTag, -1});
    }
}

void CheckpointView::showCost() {
    constexpr engine::Vec2 costAt{40, 350};
    constexpr float besideCost = 14;
    const int energy = attribute(ACTOR_PROP_ENERGY);
    addLeftText(info_, gameText("CHAPTER_COST"), costAt, {20, look::pale});
    const engine::Label* cost = addLeftText(info_, std::to_string(stage_->action), {column, costAt.y},
                                            {24, energy < stage_->action ? look::red : look::cream});
    addLeftText(info_, gameText("CHAPTER_ENERGY", {energy}),
                {column + cost->contentSize().width + besideCost, costAt.y}, look::quiet);
}

void CheckpointView::showTroops(int difficulty) {
    constexpr engine::Vec2 troopsAt{40, 290};
    constexpr float troopGap = 60, troopScale = 1.25f;
    addLeftText(info_, gameText("CHAPTER_TROOPS"), troopsAt, {20, look::pale});
    engine::Vec2 at{column + 20, troopsAt.y};
    for (const int soldier : stage_->difficulties[static_cast<size_t>(difficulty)].soldiers) {
        if (soldier == 0) continue;
        addPicture(info_, {QXSoldierDataConfig::getCIconFile(soldier, QXSoldierDataConfig::red).c_str(), at})
            ->setScale(troopScale);
        at.x += troopGap;
    }
}

void CheckpointView::showSpoils() {
    constexpr engine::Vec2 cardsAt{40, 232}, spoilsAt{40, 170}, firstSpoilAt{90, 92};
    constexpr float spoilGap = 116, spoilScale = 1.2f;
    if (stage_->chapterId != 1 && stage_->cardDropLow > 0 && stage_->cardDropHigh > 0)
        addLeftText(info_, gameText("CHAPTER_CARD_DROP", {stage_->cardDropLow, stage_->cardDropHigh}),
                    cardsAt, {18, look::cream});
    addLeftText(info_, gameText("CHAPTER_SPOILS"), spoilsAt, {20, look::pale});
    engine::Vec2 at = firstSpoilAt;
    for (const int item : stage_->itemDrops) {
        engine::Node* icon = QXModelIcon::getModelIcon(item, 0, true);
        icon->setScale(spoilScale);
        icon->setPosition(at);
        info_->addChild(icon);
        at.x += spoilGap;
    }
}

void CheckpointView::playerChanged(const ObjectPropUpdate&) {
    updateInfo(GameGlobal::instance()->g_level_id);
}
