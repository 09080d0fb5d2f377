/*
 * Draws the campaign map for the current mode: the open chapters as menu items, the paths between
 * them, and a marker at the newest. After a victory that opened a chapter, showAnim() hides the
 * newest chapter and its path and plays a banner. From there onSectionEnd() drives the rest: the
 * end of the banner starts the path, the end of the path brings in the chapter, and then the menu
 * works again. Changing the mode replaces the whole scene.
 */
#include "Classes/UI/chapter/qx_world_layer.h"

#include <algorithm>

#include "Classes/UI/chapter/chapter_view.h"
#include "Classes/UI/chapter/qx_world_scene.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/chapter_ids.h"
#include "Classes/model/chapters.h"
#include "Classes/model/feature.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/front.h"
#include "Classes/util/lessons.h"
#include "Classes/util/qx_vol.h"
#include "Classes/util/text.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"
#include "engine/io/settings.h"
#include "engine/render/shader.h"

namespace {

// Serves as both id and tag of the banner. The paths use their numbers, which start at 1, so 0
// cannot be mistaken for one of them.
constexpr int passed = 0;

constexpr engine::Vec2 chapterAt[] = {{658, 583}, {457, 550}, {420, 410}, {622, 440}, {680, 345}, {520, 255},
                                      {312, 320}, {264, 176}, {425, 152}, {680, 148}, {525, 70}};
// Path 1 leads from chapter 1 to chapter 2.
constexpr engine::Vec2 pathAt[] = {{535, 585}, {360, 490}, {508, 458}, {690, 385}, {620, 265},
                                   {410, 285}, {237, 256}, {334, 118}, {544, 160}, {621, 55}};
// The two tables belong together: eleven chapters have ten paths between them, and a new chapter
// needs an entry in both.
constexpr int shownChapters = std::size(chapterAt);

ChapterMode mode() { return GameGlobal::instance()->g_chapterMode; }

// Where the battle leaves the chapter that its victory has opened.
std::string openedKey() { return "OPENCHAPTER" + std::to_string(mode()); }

// Lights up under the finger.
engine::MenuItem* createItem(const std::string& picture, engine::Vec2 at, std::function<void()> chosen) {
    engine::Sprite* lit = engine::Sprite::create(picture);
    if (lit) lit->setShader(engine::shaders().find("QXShader_HighLight"));
    engine::MenuItem* item = engine::MenuItem::create(
        engine::Sprite::create(picture), lit, nullptr, [chosen = std::move(chosen)](engine::MenuItem*) {
            QX2GuideManager::getInstance()->trigged("click_rect");
            chosen();
        });
    item->setPosition(at);
    return item;
}

}  // namespace

bool QXWorldLayer::init() {
    addPicture(this, {campaignBackground(mode()).c_str(), engine::windowCentre()});
    addLessons(this, {due::campaign, due::sweeping, due::heroChapters});
    menu_ = engine::Menu::create();
    menu_->setTouchPriority(0);
    addChapters();
    addMenu();
    addChild(menu_, 1);
    return true;
}

void QXWorldLayer::addMenu() {
    const engine::Size window = engine::director().windowSize();
    constexpr float aside = 88, below = 40;
    menu_->addChild(createItem(campaignPicture("btn_back.png"), engine::fromTopLeft(48, 46), goHome));
    for (const ChapterMode each : {CHAPTER_MODE_NORMAL, CHAPTER_MODE_HERO}) {
        const bool hero = each == CHAPTER_MODE_HERO;
        const std::string name = hero ? "btn_hard" : "btn_normal";
        engine::MenuItem* item =
            createItem(campaignPicture(name + (each == mode() ? "_on.png" : ".png")),
                       {window.width / 2 + (hero ? aside : -aside), window.height - below},
                       whileOnStage(this, [this, each] { changeMode(each); }));
        // The button of the mode that is already shown takes no taps.
        item->setEnabled(each != mode());
        menu_->addChild(item);
    }
}

void QXWorldLayer::addChapters() {
    constexpr engine::Vec2 above{-48, 82};
    constexpr float markerScale = 0.6f;
    // Capped by the table of positions, which would otherwise be read past its end: with 14
    // chapters open, 11 are shown.
    const int open = std::min(ModelMgr::instance()->getChapters()->getChapterOpenNum(mode()), shownChapters);
    const std::string icon = mode() == CHAPTER_MODE_NORMAL ? "icon_chapter_" : "icon_hero_";
    // One path fewer than chapters, because path n ends at chapter n + 1: three open chapters have
    // paths 1 and 2.
    for (int number = 1; number < open; ++number) addPath(number);
    for (int number = 1; number <= open; ++number) {
        // Overwritten on each pass, so after the loop it is the last open chapter, where the
        // marker goes.
        newest_ = createItem(campaignPicture(icon + twoDigits(number) + ".png"), chapterAt[number - 1],
                             whileOnStage(this, [this, number] { openChapter(number); }));
        menu_->addChild(newest_);
    }
    if (newest_) marker_ = addRoadMarker(this, newest_->position() + above, markerScale, 2);
}

void QXWorldLayer::addPath(int number) {
    // The number is the id under which onSectionEnd() hears of this path. It is also the tag
    // below, by which the path is found again, so the two must stay equal.
    engine::Animation* path = engine::Animation::create(campaignPicture("mappath/mappath.sam"), number, this);
    if (!path) return;
    path->setPosition(pathAt[number - 1]);
    path->playSection("liang" + std::to_string(number));
    addChild(path, 0, number);
    lastPath_ = path;
}

void QXWorldLayer::onEnter() {
    Layer::onEnter();
    QXVol::playBackgroundMusic("vol/LOADING_MUSIC.mp3", true);
}

void QXWorldLayer::openChapter(int number) {
    // Chapters of the hero mode are numbered on from the campaign's last: hero chapter 2 is last +
    // 2.
    const int chapter = number + (mode() == CHAPTER_MODE_HERO ? campaignChapters.last : 0);
    parent()->addChild(ChapterView::create(chapter));
}

void QXWorldLayer::changeMode(int wanted) {
    // The feature is asked about when leaving the normal mode; the way back from the hero chapters
    // is always free.
    const bool allowed = mode() != CHAPTER_MODE_NORMAL || isOpenOrTell(Feature::heroChapters);
    if (!allowed || wanted == mode()) return;
    GameGlobal::instance()->g_chapterMode = static_cast<ChapterMode>(wanted);
    // The mode is stored first, because the new scene's map reads it for its background, chapters
    // and buttons.
    engine::director().replaceScene(QXWorldScene::create(0));
}

void QXWorldLayer::showAnim() {
    constexpr float height = 490;
    if (engine::settings().integer(openedKey()) <= 0) return;
    // Whoever leaves the map meanwhile doesn't see it again.
    engine::settings().setInteger(openedKey(), 0);
    engine::settings().flush();
    engine::Animation* banner =
        engine::Animation::create(campaignPicture("chapter_pass/chapter_pass.sam"), passed, this);
    if (!banner || !banner->playSection("zjtg")) return;
    banner->setPosition({engine::director().windowSize().width / 2, height});
    addChild(banner, 3, passed);
    // With a single chapter there is no path, and a path may lack the section that is to be
    // played. The banner then runs alone, and the map stays visible and usable.
    if (!newest_ || !lastPath_ || !lastPath_->hasSection("dian" + std::to_string(lastPath_->id()))) return;
    // Keeps taps away until the chapter has appeared, and also tells walkToNewest() that there is
    // a walk to show.
    menu_->setEnabled(false);
    newest_->setVisible(false);
    lastPath_->setVisible(false);
    if (marker_) marker_->setVisible(false);
}

void QXWorldLayer::onSectionEnd(int id, const std::string& section) {
    // Null where a script has put it elsewhere.
    const engine::Ref<engine::Animation> ended = dynamic_cast<engine::Animation*>(childByTag(id));
    // Three things can end here: the banner, which leaves and starts the walk; the walk along a
    // path, whose section begins with \"dian\"; and any other section, which is played again and
    // so loops.
    if (id == passed) {
        if (ended) ended->removeFromParent();
        walkToNewest();
    } else if (section.rfind("dian", 0) == 0) {
        showNewest();
    } else if (ended) {
        ended->playSection(section);
    }
}

void QXWorldLayer::walkToNewest() {
    // An enabled menu means that showAnim() hid nothing. The newest path may be null in that case,
    // so this has to come before its use.
    if (menu_->enabled()) return;
    lastPath_->setVisible(true);
    lastPath_->playSection("dian" + std::to_string(lastPath_->id()));
}

void QXWorldLayer::showNewest() {
    constexpr float small = 0.2f;
    // From here the path loops in its usual state, like the others.
    lastPath_->playSection("liang" + std::to_string(lastPath_->id()));
    newest_->setVisible(true);
    newest_->setScale(small);
    // The chapter grows past its size and settles at 1, which takes 0.4 seconds in all. The menu
    // comes back in the last step, so the item can't be tapped while it is still growing.
    newest_->runAction(engine::sequence({engine::scaleTo(0.15f, 0.75f), engine::scaleTo(0.15f, 1.2f),
                                         engine::scaleTo(0.1f, 1), engine::call([this] {
                                             menu_->setEnabled(true);
                                             if (marker_) marker_->setVisible(true);
                                         })}));
}
