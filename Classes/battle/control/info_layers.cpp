/*
 * Layers that explain something over the battle and hold it up meanwhile. The base class does the
 * pausing on entering and leaving, and the layers built on it fill in the contents in init. Layers
 * may lie over one another: the one that stopped the battle is the one that lets it go on. The
 * layer for soldiers is filled after init, one soldier at a time, while the others get all they
 * show at once.
 */
#include "Classes/battle/control/info_layers.h"

#include "Classes/UI/components/qx_page_layer.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/components/side_veil.h"
#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/lineup/qx_soldier_description_layer.h"
#include "Classes/battle/rules/battle.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/guide/guide_overlay.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"

using namespace engine;

namespace {

constexpr int overTheBattle = QXDialogTips::defaultPriority + 1;  // questions lie over it

// Gives back a temporary string. Callers that pass its c_str() do so within a single call, since
// the pointer is good only until that statement ends.
std::string helpPicture(const std::string& name) {
    constexpr int folder = 121;
    return QXResouce_GetResoucePath(folder) + name;
}

// Anchored at its upper left corner, so a text of any length begins at topLeft and grows
// downwards.
Label* addLeft(Node* parent, const std::string& text, Vec2 topLeft, float size, float width) {
    Label* label = Label::create(text, {"serif", size, {width, 0}, Align::left, VerticalAlign::top});
    label->setAnchor({0, 1});
    label->setPosition(topLeft);
    parent->addChild(label);
    return label;
}

void addContinue(Node* layer, float below) {
    addButton(layer, {helpPicture("btn_continue.png").c_str(), windowCentre() - Vec2{0, below}},
              [layer] { layer->removeFromParent(); });
}

}  // namespace

void BattlePauseLayer::onEnter() {
    setTouchPriority(overTheBattle);
    QXBlockTouchLayer::onEnter();
    Battle* battle = Battle::running();
    // Remembers whether this layer is the one that stops the battle. If the menu opens over a help
    // layer, it finds the battle paused and keeps false, so closing the menu leaves it paused
    // until the help layer goes too.
    pauses_ = battle && !battle->isPaused();
    if (pauses_) battle->pauseGame();
}

void BattlePauseLayer::onLeave() {
    QXBlockTouchLayer::onLeave();
    // The battle is asked for again because it may have ended while the layer was up; then there
    // is nothing to resume.
    if (pauses_ && Battle::running()) Battle::running()->resumeGame();
}

bool GameWinInfoLayer::init(const std::string& winText, const std::string& loseText) {
    constexpr float width = 380, size = 24;
    BattlePauseLayer::init();
    addVeil(this);
    const Vec2 centre = windowCentre();
    addPicture(this, {"ui/hud/bg_wininfo.png", centre});
    addPicture(this, {"ui/hud/wininfo_win.png", centre + Vec2{0, 168}});
    addPicture(this, {"ui/hud/wininfo_lose.png", centre - Vec2{0, 24}});
    addLeft(this, winText, centre + Vec2{-180, 144}, size, width);
    addLeft(this, loseText, centre + Vec2{-180, -50}, size, width);
    // The layer is removed before the guide is told. That last call uses no member, so it does not
    // depend on the layer still being there.
    QXButton* close = addButton(this, {"ui/gameover/queding.png", centre - Vec2{0, 190}}, [this] {
        removeFromParent();
        QX2GuideManager::getInstance()->trigged("click_rect");
    });
    // A lesson that waits until the orders are read may not go on, and bar their button, while they lie open.
    close->setHandlerPriority(GuideOverlay::guidePriority);
    return true;
}

void GameWinInfoLayer::onLeave() {
    // The base goes first, so a battle that this layer stopped is running again by the time
    // `closed` is called.
    BattlePauseLayer::onLeave();
    // Taken out of the member before it is called, so it runs at most once, and it runs however
    // the layer is left, not only through the button.
    if (const auto closed = std::exchange(closed_, nullptr)) closed();
}

bool GameHelpLayer::init() {
    constexpr struct {
        const char *picture, *text;
    } rows[] = {{"ui/hud/help_choose.png", "PVE_HELP_CHOOSE"}, {"ui/hud/help_send.png", "PVE_HELP_SEND"},
                {"ui/hud/help_city.png", "PVE_HELP_CITY"},     {"ui/hud/help_skill.png", "PVE_HELP_SKILL"},
                {"ui/hud/help_map.png", "PVE_HELP_MAP"},       {"ui/hud/help_mood.png", "PVE_HELP_MOOD"}};
    constexpr float rowHeight = 60, firstRow = 136, size = 21, width = 480;
    BattlePauseLayer::init();
    setTouchRemove(true);
    addVeil(this);
    addPicture(this, {helpPicture("help.png").c_str(), windowCentre()});
    float y = firstRow;
    for (const auto& row : rows) {
        addPicture(this, {row.picture, windowCentre() + Vec2{-258, y}});
        Label* text = addLeft(this, gameText(row.text), windowCentre() + Vec2{-212, y}, size, width);
        // Overrides the top anchor from addLeft: the text's middle is level with its picture,
        // whether it takes one line or several. The rows lie at 136, 76, 16, -44, -104 and -164
        // from the centre.
        text->setAnchor({0, 0.5f});
        y -= rowHeight;
    }
    return true;
}

// One id is shown by itself, several become pages to leaf through. The list must not be empty,
// since the page opened is the number of ids less one.
bool GameHelpInfoLayer::init(const std::vector<int>& ids) {
    constexpr Size page = {600, 510};
    constexpr float below = 250;
    BattlePauseLayer::init();
    addVeil(this);
    const auto addHelp = [](Node* parent, int id, Vec2 at) {
        const std::string number = std::to_string(id);
        Sprite* picture = addPicture(parent, {helpPicture("help_" + number + ".png").c_str(), at});
        // The text is a child of the picture, so its place is counted within the picture; it wraps
        // 40 short of either side.
        addText(picture, gameText("PVE_HELP_" + number), Rect({}, picture->contentSize()).centre(),
                {24, look::ink, picture->contentSize().width - 80});
    };
    if (ids.size() == 1) {
        addHelp(this, ids[0], windowCentre() + Vec2{0, 20});
    } else {
        QXPageLayer* pages = QXPageLayer::create(page.width, page.height);
        pages->setPosition(windowCentre() - Vec2{300, 185});
        for (const int id : ids) {
            Node* one = QXPageEntityLayer::create();
            addHelp(one, id, {page.width / 2, page.height / 2});
            pages->addPage(one);
        }
        pages->setPagePointCursor(helpPicture("meixuanzhong.png"), helpPicture("xuanzhong.png"), {300, 0},
                                  75);
        // Pages count from 0, so three ids open on page 2, the last.
        pages->setPage(static_cast<int>(ids.size()) - 1);
        // The pages take touches at the same priority as this layer, which onEnter sets.
        pages->setHandlePriority(overTheBattle);
        addChild(pages);
    }
    addContinue(this, below);
    // Starts slightly small and grows to full size in 0.4 s; the scale is on the layer, so all its
    // children grow with it.
    setScale(0.8f);
    runAction(scaleTo(0.4f, 1));
    return true;
}

bool GameSoldierDescriptionLayer::init() {
    BattlePauseLayer::init();
    addVeil(this);
    // Made here and filled by addSoldierEntity, which must therefore not be called before init.
    pages_ = addSoldierScroll(this, overTheBattle);
    addPicture(this, {"ui/cardchoose/soldier_title.png", windowCentre() + Vec2{0, 230}, noTag, 1});
    addContinue(this, 260);
    return true;
}

void GameSoldierDescriptionLayer::addSoldierEntity(SoldierModel& soldier) {
    soldier.setHasShow(true);
    constexpr float width = 320;
    // Counts from 0, so the first, third and fifth soldiers each begin a new page and the ones
    // between join the last page.
    const bool isSecond = count_++ % 2 == 1;
    if (!isSecond) pages_->addPage(QXPageEntityLayer::create());
    Node* page = pages_->getPageLayer(pages_->getTotalPageNum() - 1);
    // One alone stands in the middle.
    if (isSecond) page->children()[0]->setPosition({});
    Node* info = createSoldierInfo(&soldier, true);
    // A panel is 320 wide. One alone starts at 160; when a second comes, the first is moved to 0
    // and the new one stands at 320.
    info->setPosition({isSecond ? width : width / 2, 0});
    page->addChild(info);
}
