/*
 * Shows the missions of the day as tiles, two to a row, and beneath them a bar of activity points
 * with the chests that these points open. The two halves refresh apart from each other: task
 * messages lead to reload, which fetches the missions again, while changed attributes and answers
 * to a claim lead to showChests, which rebuilds everything under chests_. A tile that is not done
 * leads to its mission; a chest tells its contents when tapped and offers a claim button once it
 * is reached. points_, bonuses_ and tip_ describe what is on show and have to be kept in step with
 * it.
 */
#include "Classes/UI/mission/daily_mission_panel.h"

#include <algorithm>

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/mission/mission_panel.h"
#include "Classes/UI/mission/mission_ways.h"
#include "Classes/model/mission_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/proto/TaskPart.pb.h"
#include "Classes/util/fault.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/action/actions.h"
#include "engine/render/progress_bar.h"
#include "engine/text/label.h"

namespace {

constexpr int tilesInRow = 2;
// The height holds exactly three rows of 116.
constexpr engine::Size tilesSize{920, 348};
constexpr float tileHeight = 116;

MissionMgr& missions() { return *models().getMissionMgr(); }

// Where a chest stands, in percent of the bar.
constexpr struct {
    // Has to rise from row to row, because filled keeps the last chest that is reached. It is also
    // the key by which addChest finds the row.
    int points;
    const char* picture;
    int place;
} chests[] = {{10, "ui/mission/Daily/baoxiang1.png", 17},
              {30, "ui/mission/Daily/baoxiang2.png", 38},
              {40, "ui/mission/Daily/baoxiang3.png", 60},
              {50, "ui/mission/Daily/baoxiang4.png", 83}};

int pointsFor(int bonus) {
    return std::get<int>(missions().getActivePointBonusFieldValue(bonus, BONUS_FIELD_ACTIVE_POINT));
}

// Each bonus has the bit of its own id: an attribute of 8 means that bonus 3 is claimed and no
// other. The shift binds more tightly than the mask, and the id must be smaller than the number of
// bits.
bool isClaimed(int bonus) { return (attribute(ACTOR_PROP_ACTIVE_BONUS) >> bonus & 1) != 0; }

// How often, or how many of what it wants.
int targetOf(int mission) {
    // The condition comes in different shapes: a bare number, a pair whose value is the count, or
    // a triple whose value1 is. A missing condition or another shape gives 0.
    const MissionValue* condition =
        missions().getFieldByKey(mission, missions().getCompleteFieldKey(mission));
    if (!condition) return 0;
    if (const int* number = std::get_if<int>(condition)) return *number;
    if (const auto* pair = std::get_if<PairObject>(condition)) return pair->value;
    const auto* triple = std::get_if<TriObject>(condition);
    return triple ? triple->value1 : 0;
}

int activityOf(int mission) {
    const MissionValue* points = missions().getFieldByKey(mission, MISSION_FIELD_ACTIVE_POINT);
    return points ? std::get<int>(*points) : 0;
}

// The tile writes the activity points on a line of their own, so they are taken out here and not
// shown twice.
Gains gainsBesideActivity(int mission) {
    Gains gains = missionGains(mission);
    gains.erase(std::remove_if(gains.begin(), gains.end(),
                               [](const PairObject& each) { return each.id == gain::activity; }),
                gains.end());
    return gains;
}

Gains chestGains(int bonus) {
    constexpr std::pair<int, int> amounts[] = {{BONUS_FIELD_MONEY, gain::coins},
                                               {BONUS_FIELD_EXP, gain::experience},
                                               {BONUS_FIELD_HONOR, gain::honour},
                                               {BONUS_FIELD_RMB, gain::ingots}};
    const MissionValues rewards = missions().getActiveBonuse(bonus);
    Gains gains;
    // The items are assigned, not appended, so they have to come before the amounts, which are
    // added one by one in the order of the table. Fields that the bonus lacks are skipped.
    if (const auto items = rewards.find(BONUS_FIELD_ITEMS); items != rewards.end())
        gains = std::get<PairObjects>(items->second);
    for (const auto& [field, kind] : amounts)
        if (const auto amount = rewards.find(field); amount != rewards.end())
            addGain(gains, kind, std::get<int>(amount->second));
    return gains;
}

}  // namespace

bool QXDailyMissionPanel::init() {
    addPage(this, gameText("TAB_DAILY"));
    addMissionTabs(this, MissionPage::today);
    addTiles();
    // showChests empties this node, so it must be there before the first call.
    chests_ = engine::Node::create();
    addChild(chests_);
    showChests();
    // The content of these four messages is not looked at; each one just makes reload ask the
    // manager again.
    onReply<MessageId::ActorUpdateTaskAck>(this, &QXDailyMissionPanel::missionChanged<ActorUpdateTaskAck>);
    onReply<MessageId::ActorUpdateTaskNumAck>(this,
                                              &QXDailyMissionPanel::missionChanged<ActorUpdateTaskNumAck>);
    onReply<MessageId::ActorTaskAddAck>(this, &QXDailyMissionPanel::missionChanged<ActorTaskAddAck>);
    onReply<MessageId::ActorTaskDeleteAck>(this, &QXDailyMissionPanel::missionChanged<ActorTaskDeleteAck>);
    onReply<MessageId::ActivePointBonusAck>(this, &QXDailyMissionPanel::claimed);
    onReply<MessageId::ObjectPropUpdate>(this, &QXDailyMissionPanel::playerChanged);
    return true;
}

void QXDailyMissionPanel::addTiles() {
    constexpr engine::Vec2 listAt{52, 320}, middle{512, 494};
    // The list starts with no rows; reload gives it the real number. The callback reads missions_
    // whenever a row is built, and its bound on the column leaves the second half of the last row
    // empty when the count is odd. The tiles are centred at 230 and 690.
    list_ = ListView::create(tilesSize, 0, tileHeight, [this](engine::Node* row, size_t i) {
        for (size_t column = 0; column < tilesInRow && i * tilesInRow + column < missions_.size(); ++column)
            addTile(row, tilesSize.width * (0.25f + 0.5f * static_cast<float>(column)),
                    missions_[i * tilesInRow + column]);
    });
    list_->setPosition(listAt);
    addChild(list_);
    nothing_ = addText(this, gameText("DAILY_NONE"), middle, look::heading);
    reload();
}

// At midnight all of them begin anew.
void QXDailyMissionPanel::reload() {
    missions_ = missions().getDailyMissionInstArray();
    // Rounded up: 5 missions make 3 rows. missions_ must be replaced before this, since the rows
    // are filled from it.
    list_->setRows((missions_.size() + tilesInRow - 1) / tilesInRow);
    nothing_->setVisible(missions_.empty());
}

void QXDailyMissionPanel::addTile(engine::Node* row, float x, const MissionInstance& mission) {
    constexpr float nameY = 70, pointsY = 34, left = 26, textRoom = 270, progressX = 340, markX = 398,
                    gainsX = 154, gainsRoom = 164;
    // A finished mission gets a plain picture in place of a button, so it can't be tapped.
    const bool done = mission.status >= MISSION_COMPLETE;
    const engine::Vec2 middle{x, tileHeight / 2};
    engine::Node* tile =
        done ? static_cast<engine::Node*>(addPicture(row, {"ui/mission/Daily/renwuanniu_off.png", middle}))
             : addButton(row, {"ui/mission/Daily/renwuanniu.png", middle},
                         [id = mission.id] { goToMission(id, MissionPage::today); });
    const float height = tile->contentSize().height / 2;
    shrinkToFit(addLeftText(tile, missions().getMissionName(mission.id), {left, nameY},
                            done ? look::heading.coloured(look::pale) : look::heading),
                textRoom);
    addLeftText(tile, gameText("ACTIVE_POINT") + " +" + std::to_string(activityOf(mission.id)),
                {left, pointsY}, done ? look::quiet : look::good);
    addGains(tile, gainsBesideActivity(mission.id), {gainsX, pointsY}, gainsRoom);
    const int target = targetOf(mission.id);
    // A finished mission shows its target on both sides, such as 3/3, whatever its progress says.
    addText(tile, std::to_string(done ? target : mission.progress) + '/' + std::to_string(target),
            {progressX, height}, done ? look::body.coloured(look::pale) : look::good.sized(24));
    addPicture(tile, {done ? "ui/mission/Daily/yjdacheng.png" : "ui/mission/Daily/go.png", {markX, height}});
}

// The chests do not stand in proportion to their points, so the bar moves from chest to chest: 25
// points reach only the chest for 10 and fill 17 percent, and 50 or more fill 83. Below the first
// chest the points themselves are the percentage, 9 points giving 9.
int QXDailyMissionPanel::filled(int points) {
    int place = points;
    for (const auto& chest : chests)
        if (points >= chest.points) place = chest.place;
    return place;
}

void QXDailyMissionPanel::showChests() {
    constexpr engine::Vec2 panelAt{512, 158}, pointsAt{60, 262}, barAt{512, 150};
    constexpr engine::Size panelSize{940, 280};
    // Noted for playerChanged, and points_ is also what addChest compares with.
    points_ = attribute(ACTOR_PROP_ACTIVE_POINTS);
    bonuses_ = attribute(ACTOR_PROP_ACTIVE_BONUS);
    chests_->removeAllChildren();
    // The tip is a child of chests_ and has just been removed with the others; keeping the pointer
    // would let tellChest reach for a node that is gone.
    tip_ = nullptr;
    addPanel(chests_, panelAt, panelSize);
    addLeftText(chests_, gameText("ACTIVE_POINT") + ": " + std::to_string(points_), pointsAt, look::heading);
    engine::Node* frame = addPicture(chests_, {"ui/mission/Daily/jindubg.png", barAt});
    engine::ProgressBar* bar =
        engine::ProgressBar::create(engine::Sprite::create("ui/mission/Daily/jindutiao.png"));
    if (!bar) return;
    bar->fillFromLeft();
    bar->setPercentage(static_cast<float>(filled(points_)));
    bar->setPosition(engine::Rect({}, frame->contentSize()).centre());
    frame->addChild(bar);
    // The chests hang on the bar itself, so they come last, and without a bar there are none.
    for (const int bonus : missions().getActiveIds()) addChest(bar, bonus);
}

void QXDailyMissionPanel::addChest(engine::Node* bar, int bonus) {
    constexpr float chestY = 52, pointsY = -22, actionY = -62;
    const int points = pointsFor(bonus);
    // A chest is matched by its points, not by its id. A bonus whose points are not in the table
    // is reported and left out.
    const auto chest = std::find_if(std::begin(chests), std::end(chests),
                                    [=](const auto& each) { return each.points == points; });
    if (chest == std::end(chests)) return REPORT_FAULT("a chest without a place");
    // With place 38 a bar 500 wide puts the chest at 190.
    const float x = bar->contentSize().width * static_cast<float>(chest->place) / 100;
    // The bit of a bonus counts only once the points are reached. That leaves three states: out of
    // reach, ready to claim, and claimed.
    const bool reached = points_ >= points, claimed = reached && isClaimed(bonus);
    if (reached && !claimed) {
        addPicture(bar, {"ui/mission/Daily/baoxiangdianliang.png", {x, chestY}})
            ->runAction(engine::repeatForever(engine::rotateBy(8, 360)));
        // The answer arrives in claimed, which draws the chests anew.
        addButton(bar, {"ui/mission/Daily/lingqu.png", {x, actionY}},
                  [bonus] { missions().requestActivePointBonus(bonus); });
    }
    addButton(bar, {claimed ? "ui/mission/Daily/baoxiang_on.png" : chest->picture, {x, chestY}},
              [this, bonus] { tellChest(bonus); });
    addText(bar, std::to_string(points), {x, pointsY}, look::heading.sized(20));
    if (claimed) addPicture(bar, {"ui/public/yiling.png", {x, actionY}});
}

void QXDailyMissionPanel::tellChest(int bonus) {
    constexpr engine::Vec2 at{512, 380};
    constexpr float margin = 30, wait = 0.1f, fade = 0.2f, read = 3;
    const Gains gains = chestGains(bonus);
    if (gains.empty()) return;
    // There is one tip at a time. The older one must go before tip_ is overwritten, as the closing
    // call at the end of the sequence removes whatever tip_ then holds.
    if (tip_) tip_->removeFromParent();
    tip_ = engine::Node::create();
    engine::Node* content = engine::Node::create();
    const std::string text = std::to_string(pointsFor(bonus)) + gameText("TIP_ACTIVE_POINT_BONOUS");
    // The content is laid out first because the panel needs its width, yet it is added after the
    // panel. With a width of 400 the panel is 415 wide around 200, and the tip starts at 312, so
    // that its middle falls on 512.
    const float words = addLeftText(content, text, {margin, 0}, look::body)->contentSize().width;
    const float width = addGains(content, gains, {margin + words + margin / 2, 0});
    addPanel(tip_, {width / 2, 0}, {width + margin / 2, 76});
    tip_->addChild(content);
    tip_->setPosition({at.x - width / 2, at.y});
    // The fade begins only after a short wait, during which the tip would otherwise be fully
    // visible.
    setOpacityOfAll(tip_, 0);
    tip_->runAction(engine::sequence(
        {engine::delay(wait), fadeOfAll(fade, 0, 255), engine::delay(read), engine::call([this] {
             tip_->removeFromParent();
             tip_ = nullptr;
         })}));
    chests_->addChild(tip_, 1);
}

void QXDailyMissionPanel::playerChanged(const ObjectPropUpdate&) {
    // Other attributes are ignored, since a rebuild would also take away a tip that is being read.
    if (points_ != attribute(ACTOR_PROP_ACTIVE_POINTS) || bonuses_ != attribute(ACTOR_PROP_ACTIVE_BONUS))
        showChests();
}

// Also after a refusal: the button is back.
void QXDailyMissionPanel::claimed(const ActivePointBonusAck& answer) {
    // playerChanged alone would not be enough here: it draws nothing when neither the points nor
    // the bonuses have changed.
    showChests();
    if (raiseResultCode(answer.rescode())) tellGains(chestGains(answer.lid()));
}
