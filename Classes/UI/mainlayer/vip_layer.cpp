/*
 * Builds the VIP screen: level and points at the top with a progress bar, and below them a page of
 * privileges for each level. init sets up what stays and hangs the rest under content_, which
 * refreshView empties and fills again from the VIP model and the player's attributes. refreshView
 * also notes the level and points on show, and playerChanged compares later updates with them. The
 * pages get their lines from privileges, which works for whatever level it is given. VipName
 * stands apart: a text box whose mark follows the level passed to it.
 */
#include "Classes/UI/mainlayer/vip_layer.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_page_layer.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/vip.h"
#include "Classes/net/on_reply.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/amount_text.h"
#include "Classes/util/text.h"
#include "engine/app/director.h"
#include "engine/render/progress_bar.h"
#include "engine/render/texture.h"

namespace {

const VIP& vip() { return *ModelMgr::instance()->getVIP(); }
int points() { return attribute(ACTOR_PROP_VIP_POINTS); }

// How far the player's points reach, also while the servers have not raised his level.
std::string progressText() {
    const int level = vip().getVipLevel(), missing = vip().getNeedRMBConfig() - points();
    if (missing > 0) return gameText("VIP_TITLE2", {missing, level + 1});
    // The points may be enough for several levels while the level itself lags. At level 3 with
    // points for 5 but not for 6, reached starts at 4, the check for 5 passes, the check for 6
    // ends the loop, and the text names 5. The bound is tested first, so no level above the
    // highest is looked up.
    int reached = level + 1;
    while (reached < VIP::highestLevel && vip().getVipLevelUpNeedRmb(reached + 1) <= points()) ++reached;
    // Up to level 2 the text takes no number, and reached goes unused.
    return level > 2 ? gameText("VIP_TITLE5", {reached}) : gameText("VIP_TITLE6");
}

engine::Node* createPage(int level) {
    constexpr engine::Vec2 backgroundAt{512, 255}, starAt{42, 462}, titleAt{66, 462};
    constexpr float left = 66, top = 424, lineHeight = 36;
    constexpr int favourite = 3;
    auto* page = QXPageEntityLayer::create();
    addPicture(page, {"ui/vip/vip_bg2.png", backgroundAt});
    addPicture(page, {"ui/vip/vipwenzibiaoti.png", starAt});
    addText(page, gameText(level == favourite ? "VIP_TITLE4" : "VIP_TITLE7", {level}), titleAt,
            look::paper.sized(26))
        ->setAnchor({0, 0.5f});
    // Lines run downwards from here: 424, 388, 352 and so on.
    float y = top;
    for (const std::string& line : VIPLayer::privileges(level)) {
        addLeftText(page, line, {left, y}, look::paper.sized(23));
        y -= lineHeight;
    }
    return page;
}

}  // namespace

std::vector<std::string> VIPLayer::privileges(int level) {
    // A VIP object of its own, set to the asked level, gives the values of that level without
    // touching the player's model.
    VIP granted;
    granted.setVipLevel(level);
    // Counted in tenths: 20 is written as 2 with VIP_INFO14, while 15 keeps its fraction through
    // tenthsText with VIP_INFO3.
    const int bonus = granted.getAdvHeroBonusConfig();
    const struct {
        int value;
        const char* text;
        // Where this is false, the value only decides whether the line appears; the text is used
        // as it is.
        bool isNumber = true;
    } rows[] = {{granted.getMoneyTreeTimesConfig(), "VIP_INFO1"},
                {granted.getRefreshTimeConfig(), "VIP_INFO2"},
                {bonus, bonus % 10 ? "VIP_INFO3" : "VIP_INFO14"},
                {granted.getPVPSkipConfig(), "VIP_INFO4", false},
                {granted.getPVPBattleBuyTimesConfig(), "VIP_INFO5"},
                {granted.getActionBuyTimesConfig(), "VIP_INFO6"},
                {granted.getGemOneKeyConfig(), "VIP_INFO10", false},
                {granted.getDirectGemConfig(), "VIP_INFO11", false},
                {granted.getHeroChapterResetTimesConfig(), "VIP_INFO12"},
                {granted.getNanmanInspireConfig(), "VIP_INFO13", false}};
    std::vector<std::string> lines;
    int number = 0;
    for (const auto& row : rows) {
        // A row without a value takes no number, so the numbers follow the lines on the page and
        // not the rows of the table.
        if (row.value == 0) continue;
        ++number;
        // Without VIP the third one is no privilege.
        if (level == 0 && number == 3) continue;
        // The bonus row is known by its address. The loop must therefore run by reference, and the
        // index must change if that row moves.
        const std::string value = &row != &rows[2] ? std::to_string(row.value)
                                  : bonus % 10     ? tenthsText(bonus)
                                                   : std::to_string(bonus / 10);
        lines.push_back(std::to_string(number) +
                        (row.isNumber ? fillText(gameText(row.text), {value}) : gameText(row.text)));
    }
    return lines;
}

bool VIPLayer::init() {
    GameGlobal::instance()->setScreenDesign();
    addBackdrop(this, "ui/public/bg2");
    addPicture(this, {"ui/vip/vip_bg.png", engine::fromTopLeft(512, 116)});
    // Has to exist before refreshView, which clears this node and leaves the backdrop, sides and
    // close button alone.
    content_ = engine::Node::create();
    addChild(content_);
    addSides(this, "MainCity");
    addCloseButton(this);
    refreshView();
    onReply<MessageId::ObjectPropUpdate>(this, &VIPLayer::playerChanged);
    return true;
}

// Whatever else changes leaves the player on the page that he reads.
void VIPLayer::playerChanged(const ObjectPropUpdate&) {
    if (level_ != vip().getVipLevel() || points_ != points()) refreshView();
}

// Rebuilding also turns back to the page of the player's own level, which is why playerChanged
// calls this only for a new level or new points.
void VIPLayer::refreshView() {
    level_ = vip().getVipLevel();
    points_ = points();
    content_->removeAllChildren();
    addHeader();
    addProgress();
    addPages();
}

void VIPLayer::addHeader() {
    const int level = vip().getVipLevel();
    const std::string badge = "ui/vip/vip" + std::to_string(level) + ".png";
    addPicture(content_, {badge.c_str(), engine::fromTopLeft(124, 116)});
    addText(content_, gameText("VIP_TITLE1"), engine::fromTopLeft(310, 78), look::heading.sized(28));
    addText(content_, "VIP " + std::to_string(level), engine::fromTopLeft(470, 78), look::bad.sized(30));
    constexpr float behindLevel = 530, room = 400;
    // progressText speaks of level + 1, which does not exist at the highest level.
    if (level < VIP::highestLevel)
        shrinkToFit(
            addLeftText(content_, progressText(), engine::fromTopLeft(behindLevel, 78), look::body.sized(22)),
            room);
}

void VIPLayer::addProgress() {
    const engine::Vec2 at = engine::fromTopLeft(530, 138);
    addPicture(content_, {"ui/vip/viptiaobg.png", at});
    engine::ProgressBar* bar = engine::ProgressBar::create(engine::Sprite::create("ui/vip/viptiao.png"));
    const int needed = vip().getNeedRMBConfig();
    // Without a positive sum there is nothing to divide by; only the empty frame remains.
    if (!bar || needed <= 0) return;
    bar->fillFromLeft();
    // Widened before multiplying, since a 32-bit product would overflow above 21,474,836 points.
    // The division drops the fraction: 150 of 400 gives 37.
    bar->setPercentage(static_cast<float>(int64_t{points()} * 100 / needed));
    bar->setPosition(at);
    content_->addChild(bar);
    addText(content_, amountText(points()) + '/' + amountText(needed), at, {18});
}

void VIPLayer::addPages() {
    constexpr float width = 1024, height = 511;
    QXPageLayer* pages = QXPageLayer::create(width, height);
    // Level 0 has a page too, so the index of a page equals its level and setPage can take the
    // level directly.
    for (int level = 0; level <= VIP::highestLevel; ++level) pages->addPage(createPage(level));
    pages->showDots({width / 2, 30}, 50);
    pages->setPage(vip().getVipLevel());
    content_->addChild(pages);
}

VipName* VipName::create() {
    constexpr engine::Vec2 markAt{45, 18}, textAt{60, 30};
    engine::Sprite* mark = engine::Sprite::create("ui/vip/V01.png");
    VipName* name = engine::make<VipName>(mark, " ");
    if (!name) return nullptr;
    // setName relies on this pointer, and it is set only here, so a VipName has to come from
    // create.
    name->mark_ = mark;
    mark->setPosition(markAt);
    name->setTextBoxPos(textAt);
    return name;
}

void VipName::setName(int level, const std::string& name) {
    // At level 0 the mark is hidden and keeps its old picture, so no picture for level 0 is
    // loaded.
    mark_->setVisible(level != 0);
    const std::string picture = "ui/vip/V" + twoDigits(level) + ".png";
    if (level != 0) mark_->setTexture(engine::textures().load(picture));
    setText(literalText(name, 24));
}
