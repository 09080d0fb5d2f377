#pragma once
// The missions that lead through the game. The servers alone say when one is done, and when it leaves.

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/UI/effects/gains.h"
#include "Classes/model/mission_mgr.h"

class ActorFinishTaskAck;
class ActorTaskAddAck;
class ActorTaskDeleteAck;
class ActorTaskInitAck;
class ActorUpdateTaskAck;
class ListView;
class Tabs;

enum class MissionPage;
// Between the two pages.
Tabs* addMissionTabs(engine::Node* screen, MissionPage open);

Gains missionGains(int mission);
// Its kind and its name.
std::string titleOfMission(int mission);

class QXMissionPanel : public engine::Layer {
  public:
    static QXMissionPanel* create() { return engine::make<QXMissionPanel>(); }
    bool init() override;
    void onEntered() override;
    void onLeaving() override;

    const std::vector<MissionInstance>& missions() const { return missions_; }

  private:
    void sortMissions();
    void reload();
    template <class Change>
    void changed(const Change&) {
        reload();
    }
    void fill(engine::Node* row, const MissionInstance& mission);
    void tapped(const MissionInstance& mission);
    void finished(const ActorFinishTaskAck& answer);

    std::vector<MissionInstance> missions_;
    ListView* list_ = nullptr;
    engine::Label* nothing_ = nullptr;
};

// Shows what a mission gives, and claims it. The list takes it away once the servers have answered.
class QXMissionRewardDlg : public QXBlockTouchLayer {
  public:
    static void showRewardDlg(int mission);
    static void hideRewardDlg();
    static void hideIfClaimed();
    using QXBlockTouchLayer::init;
    bool init(int mission);

  private:
    inline static engine::Weak<QXMissionRewardDlg> shown_;
    int mission_ = 0;
};
