#pragma once
// Where members pick equipment and materials for their guild. What they will earn stands below.

#include <functional>
#include <map>
#include <vector>

#include "Classes/UI/components/qx_ui_event_delegate.h"
#include "Classes/model/item_model.h"
#include "engine/scene/layer.h"

namespace engine {
class Label;
}
class GangDonate;

// Spare pieces, sixteen on a page. A tap chooses one, or leaves it.
class GuildEquip : public engine::Layer, public QXUIEventDelegate {
  public:
    static GuildEquip* create(std::function<void()> leave) { return engine::make<GuildEquip>(leave); }
    using Layer::init;
    bool init(const std::function<void()>& leave);
    void toggle(int pieceId);
    void nodeTouchEnded(engine::Node* icon, engine::Touch* touch) override;
    // In the order of the taps.
    GangDonate gift() const;

  private:
    engine::Node* createPage(const std::vector<int>& pieces, size_t first);
    void showGain();

    std::vector<int> chosen_;
    std::map<int, engine::Node*> marks_;
    engine::Label* gain_ = nullptr;
};

class GuildCaiLiao : public engine::Layer {
  public:
    static GuildCaiLiao* create(std::function<void()> leave) { return engine::make<GuildCaiLiao>(leave); }
    using Layer::init;
    bool init(const std::function<void()>& leave);
    void choose(int itemId, int count);
    GangDonate gift() const;

  private:
    void fill(engine::Node* row, size_t index);
    void showGain();

    std::vector<engine::Ref<ItemModel>> items_;
    std::map<int, int> counts_;  // by item
    engine::Label* gain_ = nullptr;
};
