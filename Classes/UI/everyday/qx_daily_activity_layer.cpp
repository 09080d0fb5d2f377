/*
 * Shows a window with two ways on, the daily missions and the world boss, and a filler row below
 * them. A tap closes the window and opens the chosen screen. The boss's row keeps its time text
 * and glow in fields, which secondUpdate renews once a second from the raid last told. That raid
 * is asked for again only when its time has run out.
 */
#include "Classes/UI/everyday/qx_daily_activity_layer.h"

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_anim_layers.h"
#include "Classes/UI/icons/card_head.h"
#include "Classes/config/client_config.h"
#include "Classes/model/ai_hero.h"
#include "Classes/model/chapters.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/clock_text.h"

namespace {

// waysOn is not a row but the number of them, 2, and serves as the list's length.
enum Row { missions, worldBoss, waysOn };
constexpr engine::Size activitiesSize{760, 480}, activityListSize{700, 372};
constexpr float rowHeight = 124;

engine::Node* bossHead() {
    // The boss's chapter is set up before it is read in the next line.
    models().getChapters()->initWorldBoss();
    const PointModel* raid = models().getChapters()->getWorldBoss()->getPointModelByPointID(1);
    const engine::Ref<CardModel> boss =
        raid && !raid->aiHeroes.empty() ? createAICard(raid->aiHeroes.front()) : nullptr;
    // Null when the first point is missing, has no heroes or gives no card; addRow then shows the
    // row without head or glow.
    if (!boss) return nullptr;
    CardHead* head = CardHead::createWithCardCm(boss);
    head->setCardNameVisible(false);
    return head;
}

}  // namespace

bool QXDailyActivityLayer::init() {
    constexpr engine::Vec2 listAt{30, 26};
    QXBlockTouchLayer::init();
    engine::Node* board = addWindow(this, activitiesSize, gameText("ACTIVITY_TITLE"));
    ListView* list = ListView::create(activityListSize, waysOn, rowHeight,
                                      [this](engine::Node* row, size_t index) { addRow(row, index); });
    list->onTap([this](size_t index) { follow(index); });
    // One row more than there are ways, so a single filler follows them.
    list->showAtLeast(waysOn + 1, [](engine::Node* row, size_t) {
        fillRow(row, {gameText("ACTIVITY_LATER"),
                      gameText("ACTIVITY_LATER_ABOUT"),
                      engine::Sprite::create("ui/activity/jqqd.png"),
                      nullptr,
                      {}});
    });
    list->setPosition(listAt);
    board->addChild(list);
    schedule("second", 1, [this](float) { secondUpdate(); });
    return true;
}

void QXDailyActivityLayer::onEnter() {
    QXBlockTouchLayer::onEnter();
    // Drops what an earlier visit was told before the row is brought up to date.
    raid_ = {};
    secondUpdate();
}

void QXDailyActivityLayer::addRow(engine::Node* row, size_t index) {
    constexpr float timeAt = 560, room = 230;
    if (index == missions)
        return void(fillRow(row, {gameText("ACTIVITY_MISSIONS"),
                                  gameText("TXT_DAILY_MISSION"),
                                  engine::Sprite::create("ui/mission/side.png"),
                                  nullptr,
                                  {}}));
    engine::Node* head = bossHead();
    fillRow(row, {gameText("ACTIVITY_BOSS"), gameText("TXT_DAILY_WORLDBOSS1"), head, nullptr, {}});
    time_ = addText(row, {}, {timeAt, row->contentSize().height / 2}, look::body.wrapped(room));
    fight_ = head ? addGlow(head) : nullptr;
    // Fills the new text at once; otherwise it would stay blank until the next second.
    secondUpdate();
}

void QXDailyActivityLayer::follow(size_t index) {
    // Keeps the layer, and with it the list whose tap is being handled, alive until this method
    // returns. Removal from the parent could otherwise destroy both midway.
    const engine::Ref<Node> held = this;
    removeFromParent();
    index == missions ? openOrTell(screens::dailyMissions) : openOrTell(screens::worldBoss, {0});
}

// The raid's script is asked again when what it told has passed.
void QXDailyActivityLayer::secondUpdate() {
    // Asked again only below 0, so the script is not run each second; at exactly 0 the old answer
    // still holds.
    if (raid_.change.left() < 0) raid_ = bossRaid();
    // The list may not have built the boss's row yet.
    if (!time_) return;
    const bool fights = raid_.isOn();
    if (fight_) fight_->setVisible(fights);
    // Never shows a negative time, even if the raid just told is already past its change.
    time_->setText(fights ? gameText("WORLDBOSS_TIMEEND") + "  " + clockText(std::max(0, raid_.change.left()))
                          : clientConfigText(BossRaid::rules, "GetWorldBossOpenInfo", {}));
    time_->setColour(fights ? look::golden : look::cream);
}
