/*
 * Lists the player's missions, lets him claim those that are complete, and supplies titles, gains
 * and tabs that other mission code uses too. sortMissions copies the missions from the manager
 * into missions_, and the list fills its rows from that copy. A tap on a complete mission opens
 * QXMissionRewardDlg, whose button sends the claim; the answer comes back to finished, which
 * closes the dialog and tells the gains. On other missions the tap leads to where they are carried
 * out. At most one dialog is remembered in shown_, and showing, hiding and reloading all go
 * through it.
 */
#include "Classes/UI/mission/mission_panel.h"

#include <algorithm>

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/components/tabs.h"
#include "Classes/UI/effects/qx_effect_manager.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/UI/mission/mission_ways.h"
#include "Classes/model/mission_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/proto/TaskPart.pb.h"
#include "Classes/util/lessons.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/app/director.h"
#include "engine/text/label.h"

namespace {

constexpr engine::Size listSize{980, 636};
constexpr float rowHeight = 142, gap = 6;

MissionMgr& manager() { return *models().getMissionMgr(); }

bool isDone(const MissionInstance& mission) { return mission.status >= MISSION_COMPLETE; }

// By MissionType.
constexpr struct {
    // Without a kind, titleOfMission puts nothing before the name. The mission type is used as an
    // index unchecked, so a new type needs a row here.
    const char *kind, *icon;
} looks[] = {{nullptr, "ui/mission/side.png"},
             {"MISSION_MAIN", "ui/mission/main.png"},
             {"MISSION_SUB", "ui/mission/side.png"},
             {"MISSION_DAILY", "ui/mission/side.png"},
             {nullptr, "ui/mission/side.png"}};

// By the place of a reward's column.
constexpr int gainOfField[] = {gain::experience, gain::coins, gain::ingots, gain::honour, 0, gain::activity};

}  // namespace

Gains missionGains(int mission) {
    Gains gains;
    for (const auto& [field, reward] : manager().getMissionRewardObjs(mission)) {
        const auto* item = std::get_if<PairObject>(&reward);
        // A reward in the form of a pair already carries its id and is taken over as it is. A bare
        // number gets its kind from its column: the field right after MISSION_FIELD_EXP has index
        // 1 and becomes coins.
        gains.push_back(item ? *item
                             : PairObject{gainOfField[field - MISSION_FIELD_EXP], std::get<int>(reward)});
    }
    return gains;
}

std::string titleOfMission(int mission) {
    const char* kind = looks[manager().getMissionType(mission)].kind;
    const std::string name = manager().getMissionName(mission);
    return kind ? gameText(kind) + name : name;
}

// Each tab opens a screen of its own instead of changing the content of this one. The index of a
// tab is compared with MissionPage, so titles and enum values have to keep the same order.
Tabs* addMissionTabs(engine::Node* screen, MissionPage open) {
    return addTabs(
        screen, {gameText("TAB_MISSIONS"), gameText("TAB_DAILY")},
        [](int tab) {
            openOrTell(tab == static_cast<int>(MissionPage::list) ? screens::missions
                                                                  : screens::dailyMissions);
        },
        static_cast<int>(open));
}

bool QXMissionPanel::init() {
    constexpr engine::Vec2 listAt{22, 30};
    addPage(this, gameText("TAB_MISSIONS"));
    addLessons(this, {due::missions});
    addMissionTabs(this, MissionPage::list);
    // Has to come before the list, which is created with the number of missions and reads
    // missions_ in its callback.
    sortMissions();
    list_ = ListView::create(listSize, missions_.size(), rowHeight,
                             [this](engine::Node* row, size_t i) { fill(row, missions_[i]); });
    list_->setPosition(listAt);
    addChild(list_);
    nothing_ = addText(this, gameText("MISSION_NONE"), {512, 380}, look::heading);
    nothing_->setVisible(missions_.empty());
    onReply<MessageId::ActorUpdateTaskAck>(this, &QXMissionPanel::changed<ActorUpdateTaskAck>);
    onReply<MessageId::ActorTaskAddAck>(this, &QXMissionPanel::changed<ActorTaskAddAck>);
    onReply<MessageId::ActorTaskDeleteAck>(this, &QXMissionPanel::changed<ActorTaskDeleteAck>);
    onReply<MessageId::ActorTaskInitAck>(this, &QXMissionPanel::changed<ActorTaskInitAck>);
    onReply<MessageId::ActorFinishTaskAck>(this, &QXMissionPanel::finished);
    return true;
}

// Rewards that fill the window would cover what the player has just claimed.
void QXMissionPanel::onEntered() {
    Layer::onEntered();
    effects().setReceiveEffectType(EFFECT_OTHER);
}

void QXMissionPanel::onLeaving() {
    // The setting belongs to effects(), not to this screen, and would stay in force after it if it
    // were not put back here.
    effects().setReceiveEffectType(EFFECT_ALL);
    Layer::onLeaving();
}

void QXMissionPanel::sortMissions() {
    missions_ = manager().getMissionInstArray();
    // Finished missions come first, then the lower type. Missions that are equal in both keep the
    // manager's order, as the sort is stable. An open one of type 2, an open one of type 1 and a
    // finished one of type 2 end up as finished 2, open 1, open 2.
    std::stable_sort(missions_.begin(), missions_.end(), [](const auto& a, const auto& b) {
        if (isDone(a) != isDone(b)) return isDone(a);
        return manager().getMissionType(a.id) < manager().getMissionType(b.id);
    });
}

void QXMissionPanel::reload() {
    // Comes before setRows, so that the rows are filled from the new missions.
    sortMissions();
    QXMissionRewardDlg::hideIfClaimed();
    list_->setRows(missions_.size());
    nothing_->setVisible(missions_.empty());
}

void QXMissionPanel::fill(engine::Node* row, const MissionInstance& mission) {
    constexpr float left = 108, iconX = 58, buttonX = 894, textRoom = 690;
    constexpr float nameY = 113, targetY = 80, rewardY = 40;
    // The gap lies at the bottom of the row: the panel is 136 high and its middle is at 74.
    const engine::Size panel{listSize.width, rowHeight - gap};
    addPanel(row, {panel.width / 2, gap + panel.height / 2}, panel)->setZ(-1);
    addPicture(row, {looks[manager().getMissionType(mission.id)].icon, {iconX, gap + panel.height / 2}});
    shrinkToFit(addLeftText(row, titleOfMission(mission.id), {left, nameY}, look::heading), textRoom);
    const std::string target = gameText("MISSION_TARGET") + manager().getMissionTargetDesc(mission.id);
    shrinkToFit(addLeftText(row, target, {left, targetY}, look::body), textRoom);
    addGains(row, missionGains(mission.id), {left, rewardY});
    if (mission.status == MISSION_NEW) addPicture(row, {"ui/mission/xin_tips.png", {iconX, nameY + 4}});
    // Only this exact status can be claimed, whereas isDone also accepts higher ones when sorting.
    const bool claims = mission.status == MISSION_COMPLETE;
    // With nothing to claim and no way to lead to, the row gets no button.
    if (!claims && !leadsFromList(mission.id)) return;
    addButton(
        row,
        {claims ? "ui/mission/lingqu.png" : "ui/mission/qianwang.png", {buttonX, gap + panel.height / 2}},
        [this, mission] { tapped(mission); });
}

// A finger that stops the list taps nothing.
void QXMissionPanel::tapped(const MissionInstance& mission) {
    if (list_->hasJustMoved()) return;
    mission.status == MISSION_COMPLETE ? QXMissionRewardDlg::showRewardDlg(mission.id)
                                       : goToMission(mission.id, MissionPage::list);
}

void QXMissionPanel::finished(const ActorFinishTaskAck& answer) {
    // The dialog closes whatever the answer is. After a failure the row still offers its button if
    // the mission remains complete.
    QXMissionRewardDlg::hideRewardDlg();
    if (!raiseResultCode(answer.rescode())) return;
    // The gains are looked up by the id in the answer and not in missions_, so the mission need
    // not be in the list any more.
    tellGains(missionGains(answer.ntaskid()));
    tellLesson(GUIDE_NOTIFY_ID_MISSION);
}

void QXMissionRewardDlg::showRewardDlg(int mission) {
    constexpr int aboveScreen = 1000;
    // Closes an earlier dialog first, since shown_ can remember only one.
    hideRewardDlg();
    QXMissionRewardDlg* dialog = engine::make<QXMissionRewardDlg>(mission);
    shown_ = dialog;
    engine::director().runningScene()->addChild(dialog, aboveScreen);
}

void QXMissionRewardDlg::hideRewardDlg() {
    if (QXMissionRewardDlg* dialog = shown_.get()) dialog->removeFromParent();
    shown_ = nullptr;
}

// The answer to a claim may have been lost, but not what came of it.
void QXMissionRewardDlg::hideIfClaimed() {
    const QXMissionRewardDlg* dialog = shown_.get();
    // A mission that is still complete keeps its dialog open when the list reloads.
    if (dialog && manager().getMissionStatus(dialog->mission_) != MISSION_COMPLETE) hideRewardDlg();
}

bool QXMissionRewardDlg::init(int mission) {
    constexpr engine::Size size{760, 350};
    constexpr float iconsY = 210, mostBetween = 150, buttonY = 62;
    QXBlockTouchLayer::init();
    mission_ = mission;
    engine::Node* frame = addWindow(this, size, manager().getMissionName(mission));
    const Gains gains = missionGains(mission);
    // Icons stand 150 apart, or closer if they would not fit. Three gains stand at 230, 380 and
    // 530; with five the distance is 760 / 6, about 127, and the first stands at about 127 too.
    const float between = std::min(mostBetween, size.width / static_cast<float>(gains.size() + 1));
    float x = size.width / 2 - between * static_cast<float>(gains.size() - 1) / 2;
    for (const PairObject& each : gains) {
        engine::Node* icon = QXModelIcon::getModelIcon(each.id, each.value);
        icon->setPosition({x, iconsY});
        frame->addChild(icon);
        x += between;
    }
    // Sends the claim and leaves the dialog open; finished or hideIfClaimed closes it later.
    addButton(frame, {"ui/mission/lingqu_hs.png", {size.width / 2, buttonY}},
              [mission] { manager().requestSubmitMission(mission); });
    return true;
}
