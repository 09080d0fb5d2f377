/*
 * Draws a chapter from its model: the stages at their places, a panel with the stars won, and a
 * bar with the bonuses they earn. Whatever can change lies under content_, which showContent
 * empties and builds anew; the sweep notice and the callback given to office_ both lead there. A
 * tap on a stage passes the checks in stageTapped and ends in setCursor, which opens the stage's
 * own view. Claims and resets are handed to office_, which lies outside content_ and so outlasts
 * each redraw.
 */
#include "Classes/UI/chapter/chapter_view.h"

#include "Classes/UI/chapter/chapter_office.h"
#include "Classes/UI/chapter/checkpoint_view.h"
#include "Classes/UI/chapter/qx_world_scene.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_anim_layers.h"
#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/components/ui_number.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/chapter_ids.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/util/text.h"
#include "engine/app/director.h"
#include "engine/io/files.h"
#include "engine/render/progress_bar.h"
#include "engine/text/picture_label.h"

namespace {

// Without the font there is no label, and the number is simply left out.
void addNumber(engine::Node* parent, const std::string& text, engine::Vec2 at) {
    constexpr float scale = 0.7f;
    engine::BitmapLabel* label = engine::BitmapLabel::create(text, sharedFile(commonGroup, "font.fnt"));
    if (!label) return;
    label->setScale(scale);
    label->setPosition(at);
    parent->addChild(label);
}

}  // namespace

bool ChapterView::init(int chapter) {
    QXBlockTouchLayer::init();
    id_ = chapter;
    // Shared state that other screens read: the chapter now open, with the difficulty set back to
    // the first.
    GameGlobal::instance()->g_chapter_id = chapter;
    GameGlobal::instance()->g_level_id = 0;
    const engine::Vec2 middle = engine::windowCentre();
    const bool hero = chapter >= heroChapters.first;
    addPicture(this, {hero ? "chapter_view/background1.png" : "chapter_view/background0.png", middle});
    // The callback draws into content_, which is made only after this, so it must not be called
    // while the office is being created.
    office_ = ChapterOffice::create(chapter, [this] { showContent(); });
    addChild(office_);
    content_ = engine::Node::create();
    addChild(content_);
    addSides(this, hero ? "QXChapterLayer2" : "QXChapterLayer1");
    addCloseButton(this, [this] { close(); });
    showContent();
    onNotice(this, "NOTIFY_SWEEP_OVER", &ChapterView::showContent);
    return true;
}

// The models live on, also when the player's data comes anew.
ChapterModel& ChapterView::chapter() const {
    return *ModelMgr::instance()->getChapters()->getChapter(id_, true);
}

void ChapterView::showContent() {
    constexpr engine::Vec2 titleAt{180, 736}, resetAt{920, 230};
    // Without this each redraw would lay a second set of nodes over the first. For the same reason
    // no pointer to a child of content_ may be kept across a call.
    content_->removeAllChildren();
    const std::string title = campaignPicture("chapter/Chapter" + twoDigits(id_) + "_title.png");
    // A chapter without a title picture is shown without a title.
    if (engine::files().exists(title)) addPicture(content_, {title.c_str(), titleAt});
    for (const auto& [number, stage] : chapter().getPoints()) addStage(*stage);
    if (id_ >= heroChapters.first)
        addButton(content_, {"chapter_view/chongzhi.png", resetAt}, [this] { office_->offerReset(); });
    addStars();
}

// Head, name and stars are children of the frame, so their places count from the frame and shrink
// with it when the stage has no lord. The road marker goes on content_ instead and therefore needs
// the stage's position added.
void ChapterView::addStage(PointModel& stage) {
    constexpr engine::Vec2 headAt{84, 81}, nameAt{84, 155}, starsAt{98, 21}, starAt{50, 22}, atCorner{58, 26};
    constexpr float plainScale = 0.92f, starScale = 0.6f, markerScale = 0.6f;
    const bool hasLord = !stage.aiHeroes.empty();
    engine::Sprite* frame = addPicture(
        content_, {hasLord ? "chapter_view/kuang_1.png" : "chapter_view/kuang_0.png", stage.position});
    if (!hasLord) frame->setScale(plainScale);

    QXTouchAbleSprite* head = QXModelIcon::getCardHead(stage.getAvatarId(), 0, false);
    head->setPosition(headAt);
    // The handler holds a counted reference, so the stage lives as long as its head can be tapped.
    // It is set for closed stages too, because stageTapped tells the player what is lacking.
    head->setMenuHandler([this, stage = engine::Ref<PointModel>(&stage)](auto*) { stageTapped(*stage); });
    frame->addChild(head);
    if (!canFight(stage)) setGrey(head);
    if (stage.todayRemain < 1) addPicture(frame, {campaignPicture("chapter/jrytg.png").c_str(), headAt});
    addText(frame, stage.name, nameAt, look::paper.sized(16).wrapped(156));
    constexpr int starsEach = 3;
    addPicture(frame, {"chapter_view/star_1.png", starAt})->setScale(starScale);
    // Stars won out of those possible: 5 stars on a stage with 3 difficulties read "5/9", from 3 *
    // 3.
    addNumber(frame,
              std::to_string(stage.getAllStar()) + '/' + std::to_string(starsEach * stage.difficultyCount),
              starsAt);
    if (isFurthest(stage)) addRoadMarker(content_, stage.position + atCorner, markerScale, 1);
}

bool ChapterView::canFight(const PointModel& stage) const {
    return chapter().isReached(stage) && attribute(ACTOR_PROP_LEVEL) >= stage.levelNeed;
}

// Where the road ends for now.
bool ChapterView::isFurthest(const PointModel& stage) const {
    // Relies on point ids that follow one another within the chapter. If stage 4 can be fought and
    // stage 5 still needs a higher level, the marker stands at 4. The last stage has no next one
    // and keeps the marker only until it is passed.
    const PointModel* next = chapter().getPointModelByPointID(stage.pointId + 1);
    return canFight(stage) && (next ? !canFight(*next) : !stage.isPass());
}

// The road is tested first. If canFight then still fails, only the level can be the cause, so the
// second text is right.
void ChapterView::stageTapped(const PointModel& stage) {
    if (!chapter().isReached(stage)) return popTip(gameText("TIP_CHAPTER_PLEASE_CROSS_PREPOINT"));
    if (!canFight(stage)) return popTip(gameText("TIP_CHAPTER_NO_PLAYER_LEVEL", {stage.levelNeed}));
    setCursor(stage.id, 0);
    QX2GuideManager::getInstance()->trigged("click_rect");
}

void ChapterView::setCursor(int stage, int difficulty) {
    CheckpointView* details = CheckpointView::create(ModelMgr::instance()->getChapters()->getPoint(stage));
    if (!details) return;
    // CheckpointView::init has already chosen difficulty 0; this replaces it with the one asked
    // for.
    details->updateInfo(difficulty);
    // The details become a sibling of this layer, not a child, so closing this layer does not take
    // them away.
    parent()->addChild(details);
}

void ChapterView::addStars() {
    constexpr engine::Vec2 panelAt{864, 74}, starAt{0, 26}, slashAt{0, -26}, barAt{375, 80};
    constexpr float besideSlash = 14, digitsBottom = -44;
    const int stars = chapter().getCurStar(), most = chapter().getMaxStar();
    addPicture(content_, {"chapter_view/xyxs.png", panelAt});
    addPicture(content_, {"chapter_view/star_1.png", panelAt + starAt});
    addText(content_, "/", panelAt + slashAt, look::title.sized(34));
    // The two numbers stand on either side of the slash. The stars won are aligned right and end
    // 14 before it, the maximum is aligned left and starts 14 after it, so both may grow in digits
    // without touching it.
    for (const bool isMost : {false, true}) {
        UINumber* digits = UINumber::create("chapter_view/starNum.png");
        if (!digits) continue;
        digits->setPadding(-10);
        digits->setAlign(isMost ? NumberAlignLeft : NumberAlignRight);
        digits->setNumber(isMost ? most : stars);
        digits->setPosition(panelAt + engine::Vec2{isMost ? besideSlash : -besideSlash, digitsBottom});
        content_->addChild(digits);
    }
    addPicture(content_, {"chapter_view/startProgressBkg.png", barAt});
    engine::ProgressBar* bar =
        engine::ProgressBar::create(engine::Sprite::create("chapter_view/starProgress.png"));
    // Also keeps the divisions by most below from dividing by zero. A chapter without stars gets
    // neither bar nor bonuses.
    if (!bar || most == 0) return;
    bar->fillFromLeft();
    bar->setPercentage(static_cast<float>(stars) * 100 / static_cast<float>(most));
    bar->setPosition(barAt);
    content_->addChild(bar);
    const float width = bar->contentSize().width;
    // Each bonus stands where the bar will be when it is earned, counted from the bar's middle.
    // With a width of 400 and 30 stars at most, a bonus at 15 stars is moved by 400 * (0.5 - 0.5)
    // = 0 and one at 30 by 200, to the right end.
    for (const ChapterBonus& bonus : chapter().getBonuses())
        addBonus(bonus,
                 barAt + engine::Vec2{
                             width * (static_cast<float>(bonus.star) / static_cast<float>(most) - 0.5f), 0});
}

void ChapterView::addBonus(const ChapterBonus& bonus, engine::Vec2 at) {
    constexpr engine::Vec2 above{0, 82}, below{0, -32};
    const bool earned = chapter().getCurStar() >= bonus.star;
    addPicture(content_, {earned ? "chapter_view/star_1.png" : "chapter_view/star_0.png", at});
    engine::Node* stars = createBand(std::to_string(bonus.star), look::heading.sized(18));
    stars->setPosition(at + below);
    content_->addChild(stars);
    // One icon stands for the whole bonus: its first item if it has items, otherwise ingots,
    // otherwise money.
    QXTouchAbleSprite* icon = !bonus.items.empty() ? QXModelIcon::getModelIcon(bonus.items.begin()->first,
                                                                               bonus.items.begin()->second)
                              : bonus.rmb > 0      ? QXModelIcon::getXXIcon(2, bonus.rmb)
                                                   : QXModelIcon::getXXIcon(1, bonus.money);
    icon->setPosition(at + above);
    // Only a bonus that is earned and not yet claimed can be tapped. The handler copies the id, so
    // it does not depend on the bonus it was drawn from.
    if (!earned || bonus.claimed)
        setGrey(icon);
    else
        icon->setMenuHandler([this, id = bonus.id](auto*) { office_->claim(id); });
    content_->addChild(icon);
    if (bonus.claimed) addPicture(content_, {campaignPicture("auto/xuanzhong.png").c_str(), at + above});
    if (earned && !bonus.claimed) addGlow(icon);
}
