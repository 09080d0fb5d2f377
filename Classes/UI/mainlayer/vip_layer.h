#pragma once
// What each VIP level brings, a page each, and how far the player is from the next.

#include "Classes/UI/components/qx_icon_text_box.h"
#include "engine/scene/layer.h"

class ObjectPropUpdate;

class VIPLayer : public engine::Layer {
  public:
    static VIPLayer* create() { return engine::make<VIPLayer>(); }
    bool init() override;
    void refreshView();

    // What a level brings, line by line.
    static std::vector<std::string> privileges(int level);

  private:
    void addHeader();
    void addProgress();
    void addPages();
    void playerChanged(const ObjectPropUpdate&);
    engine::Node* content_ = nullptr;
    int level_ = 0, points_ = 0;  // on show
};

// A name with the player's VIP level before it.
class VipName : public QXIconTextBox {
  public:
    static VipName* create();
    // Level 0 has no mark.
    void setName(int level, const std::string& name);

  private:
    engine::Sprite* mark_ = nullptr;
};
