#pragma once
// The game's push button: a picture that grows while it is pressed. The live tutorial may take its taps, and
// hears of those that it leaves.

#include "Classes/UI/components/qx_ui_event_delegate.h"
#include "engine/render/sprite.h"
#include "engine/ui/control.h"

class QXButton : public engine::Control {
  public:
    // As large as its picture; the title, if any, stands in the middle.
    static QXButton* create(const std::string& picture, engine::Node* title = nullptr);
    bool init(const std::string& picture, engine::Node* title);

    void onTap(std::function<void(QXButton*)> handler);
    // Told while a finger moves that pressed the button.
    void setUIDelegate(QXUIEventDelegate* delegate) { delegate_ = delegate; }
    void setHandlerPriority(int priority) { setTouchPriority(priority); }
    // One that cannot be loaded changes nothing.
    void setBackGroudImage(const std::string& picture);
    engine::Sprite* getBackgroundSprite() const { return background_; }
    // Off: a press is not seen at all.
    void setHighlightEnable(bool enabled) { showsPress_ = enabled; }
    void setZoomOnTouchDown(bool zooms) { zooms_ = zooms; }
    // Also that of its children.
    void setOpacity(int opacity) override;

    void setHighlighted(bool highlighted) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void onEnter() override;

  private:
    bool tutorialListens() const;

    engine::Ref<engine::Sprite> background_;
    UIListener delegate_;
    bool showsPress_ = true, zooms_ = true;
};
