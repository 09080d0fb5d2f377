#pragma once
// An older page of a chapter, which opens by name: its stages side by side, and below them everything about
// the chosen one, from which its battle begins.

#include <map>
#include <vector>

#include "Classes/model/chapters.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "engine/scene/layer.h"

class ChapterOffice;
class ObjectPropUpdate;
class QXChapterBonusLayer;
class QXFightMenu;

namespace engine {
class ScrollView;
}

class QXChapterLayer : public engine::Layer {
  public:
    // Null for a chapter that there is not.
    static QXChapterLayer* create(int chapter) { return engine::make<QXChapterLayer>(chapter); }
    using Layer::init;
    bool init(int chapter);
    void onEnter() override;

    // Chooses a stage, by the servers' number, and a difficulty.
    void setCursor(int stage, int difficulty);
    // Those that were won, the next one, and one more behind it while the player's level keeps it closed.
    std::vector<PointModel*> stages() const;

  private:
    void addControls();
    void addArrow(const char* picture, float x, int cells);
    engine::Vec2 scrolledBy(int cells) const;
    void refresh();
    void addCell(PointModel& stage, size_t place);
    void select(PointModel& stage, int difficulty);
    void showStage();
    void showAims();
    void askForRanks();

    void fight();
    void sweep();
    void openRewards();
    void leaveGiven(const ActorPassIDAck& answer);
    void ranksArrived(const InstanceRankAck& answer);
    void playerChanged(const ObjectPropUpdate&) { showStage(); }

    int id_ = 0;
    engine::Ref<ChapterModel> chapter_;
    engine::Ref<PointModel> stage_;
    int difficulty_ = 0;
    bool waits_ = false;                                    // for leave to fight
    std::map<std::pair<int, int>, InstanceRankAck> ranks_;  // by stage and difficulty

    ChapterOffice* office_ = nullptr;
    engine::Weak<QXChapterBonusLayer> rewards_;
    engine::ScrollView* strip_ = nullptr;
    engine::Node *facts_ = nullptr, *aims_ = nullptr, *buttons_ = nullptr;
};
