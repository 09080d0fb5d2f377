#pragma once
// The missions of the day. Each brings activity points, and these open chests.

#include <vector>

#include "Classes/UI/effects/gains.h"
#include "Classes/model/mission_mgr.h"
#include "engine/scene/layer.h"

class ActivePointBonusAck;
class ListView;
class ObjectPropUpdate;
class QXButton;

class QXDailyMissionPanel : public engine::Layer {
  public:
    static QXDailyMissionPanel* create() { return engine::make<QXDailyMissionPanel>(); }
    bool init() override;

    // How far the bar is filled: up to the chest that the points reach, in percent.
    static int filled(int points);

  private:
    void addTiles();
    void reload();
    template <class Change>
    void missionChanged(const Change&) {
        reload();
    }
    void addTile(engine::Node* row, float x, const MissionInstance& mission);
    void showChests();
    void addChest(engine::Node* bar, int bonus);
    void tellChest(int bonus);
    void playerChanged(const ObjectPropUpdate&);
    void claimed(const ActivePointBonusAck& answer);

    std::vector<MissionInstance> missions_;
    ListView* list_ = nullptr;
    engine::Node *chests_ = nullptr, *tip_ = nullptr, *nothing_ = nullptr;
    int points_ = 0, bonuses_ = 0;  // as they are shown
};
