#pragma once
// Sweeping: stages that the player has won are fought again without him. One stage as often as he likes, or
// each stage of a hero chapter once.

#include <array>

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/model/chapter_model.h"
#include "engine/text/label.h"
#include "engine/ui/scroll_view.h"

class AutoPassInstanceAck;
class ListView;
class ObjectPropUpdate;
class QXButton;

class QXChapterAutoFightLayer : public QXBlockTouchLayer {
  public:
    // Without a chapter it is about the stage alone.
    static QXChapterAutoFightLayer* create(PointModel* stage, ChapterModel* chapter) {
        return engine::make<QXChapterAutoFightLayer>(stage, chapter);
    }
    using QXBlockTouchLayer::init;
    bool init(PointModel* stage, ChapterModel* chapter);

    void start();
    void stopAuto();
    bool isAutoRunning() const { return roundsLeft_ > 0 && running_; }
    // 0: as many battles as the energy allows; then 4 and 20.
    void chooseRounds(size_t index);
    int resultCount() const { return results_; }

    void onEnter() override;
    void onLeave() override;
    void update(float seconds) override;
    void touchEnded(engine::Touch* touch) override;

  private:
    void addPanels();
    void addRoundChoice();
    void addStageList();
    void addControls();

    void startStage();
    void startChapter();
    // The first stage of the chapter that can be swept now; null: none is left.
    PointModel* nextOfChapter() const;
    void fight(PointModel& stage);
    void fought(const AutoPassInstanceAck& answer);
    void addResult(const AutoPassInstanceAck& answer, const PointModel& stage);
    void resetResult();
    void refreshAP();
    void showRounds();
    void finish(const char* reason);
    void askToStop(const char* question, std::function<void()> then);
    void playerChanged(const ObjectPropUpdate&) { refreshAP(); }

    static constexpr std::array<int, 3> roundChoices{0, 4, 20};
    static constexpr float choiceHeight = 78;

    engine::Ref<PointModel> stage_, current_;
    engine::Ref<ChapterModel> chapter_;
    size_t choice_ = 0;
    bool running_ = false, answered_ = true;
    int roundsLeft_ = 0, results_ = 0;
    float sinceAnswer_ = 0;

    engine::Node *choices_ = nullptr, *mark_ = nullptr, *resultTop_ = nullptr;
    engine::ScrollView* resultView_ = nullptr;
    engine::Label *rounds_ = nullptr, *energy_ = nullptr;
    ListView* stages_ = nullptr;
    QXButton *start_ = nullptr, *stop_ = nullptr;
};
