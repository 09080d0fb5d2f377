#pragma once
// The live tutorial: a list of steps, each of which waits for one event. The layer over the present scene
// shows the current one; whoever makes such an event happen tells it here:
//   QX2GuideManager::getInstance()->trigged("get_chest");

#include <array>
#include <string>

#include "Classes/guide/guide_steps.h"
#include "Classes/guide/qx2_guide_layer.h"
#include "Classes/util/touch_guard.h"

class QX2GuideManager : public TouchGuard {
  public:
    static QX2GuideManager* getInstance();

    // Steps and talks, for the present player, and where he stands.
    void loadData();
    bool isLoadedData() const { return !guide_.steps.empty(); }
    void clear() { guide_ = {}; }

    short getMainStep() const { return main_; }
    short getSubStep() const { return sub_; }
    void setStep(short main, short sub);
    // Null where there is none.
    const QX2GuideData* getGuideData(int main, int sub) const;
    const QX2GuideTalkData* getGuideTalkData(int id) const;
    bool stepIsInBattle(int main, int sub) const;
    bool isGuideOver() const { return !getGuideData(main_, sub_); }
    // It is on show now.
    void setCurGuideStep(const QX2GuideData& step);
    void finishMainStep() { setStep(static_cast<short>(main_ + 1), 1); }

    // Something happened that a step may wait for.
    void trigged(const std::string& event);
    // Whether the step on show waits for that.
    bool waitsFor(const std::string& event) const;
    // Unless the tutorial takes the tap, it hears of it.
    bool offerTap(engine::Touch* touch) override;
    bool holdsLists() const override { return waitsFor("drag_rect"); }
    engine::Node* createOverlay() override;
    void removeOverlay() override { removeGuideLayer(); }

    // The owner may be null. The scene adds the layer, above everything.
    QX2GuideLayer* createGuideLayer(QX2GuideDelegate* owner = nullptr);
    GuideOverlay* getGuideLayer() const { return layer_; }
    // Another tutorial's takes its place.
    void setGuideLayer(GuideOverlay* layer) { layer_ = layer; }
    void removeGuideLayer();
    void setLayerShown(bool shown) {
        if (layer_) layer_->setVisible(shown);
    }
    void battleEnded(bool won) {
        if (layer_) layer_->battleEnded(won);
    }

    // Where the battle has put the buttons that steps point at.
    void setSkillButtonPos(const engine::Node* button) { setButton(atSkillButton, button); }
    void setWinInfoButtonPos(const engine::Node* button) { setButton(atWinInfoButton, button); }
    void setMenuButtonPos(const engine::Node* button) { setButton(atMenuButton, button); }
    const engine::Rect& getButtonPos(GuideAnchor button) const { return buttons_[button - atSkillButton]; }

    // The folder of its pictures.
    static std::string getResPath();

  private:
    void setButton(GuideAnchor which, const engine::Node* button);

    GuideSteps guide_;
    short main_ = 0, sub_ = 0;
    std::array<engine::Rect, 3> buttons_;
    engine::Ref<GuideOverlay> layer_;
};

inline QX2GuideManager& guideManager() { return *QX2GuideManager::getInstance(); }
