#pragma once
// Music and sounds, and the ways to letters, news and the people behind the game.

#include "Classes/net/message_id.h"
#include "engine/scene/layer.h"

class SettingView : public engine::Layer {
  public:
    static SettingView* create() { return engine::make<SettingView>(); }
    bool init() override;

  private:
    void showSwitches();
    void sent(const MessageId& id);
    engine::Node* switches_ = nullptr;
};

// Without the gate there is no town to go back to.
void exitSettingScene();

// How to reach them, over any screen.
engine::Node* createContactPage();
