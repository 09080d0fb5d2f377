#pragma once
// Five ways to give. Three are amounts, which earn what stands beside them while they are typed; equipment
// and materials are picked on pages of their own.

#include <array>

#include "Classes/UI/guild/guild_controler.h"
#include "Classes/UI/guild/guild_gifts.h"
#include "engine/scene/layer.h"

namespace engine {
class Label;
}
class AmountField;
class ObjectPropUpdate;

class GuildDonate : public engine::Layer {
  public:
    static GuildDonate* create(GuildControlerPtr controler) {
        return engine::make<GuildDonate>(std::move(controler));
    }
    bool init(GuildControlerPtr controler);

    // The player has tapped the button of that gift.
    void give(Gift gift);
    AmountField* field(Gift gift) const { return rows_[static_cast<size_t>(gift)].amount; }
    // Where things are picked; null while the amounts are on show.
    engine::Node* picker() const { return picker_; }
    void clearView();

  private:
    struct Kind;
    struct Row {
        AmountField* amount = nullptr;
        engine::Label *owned = nullptr, *gain = nullptr;
    };
    static const std::array<Kind, 5> kinds;
    static const Kind& kindOf(Gift gift);

    void addRow(engine::Node* page, const Kind& kind, float y);
    void addAmount(engine::Node* panel, const Kind& kind);
    void showGain(Gift gift);
    void refresh();
    int64_t typed(Gift gift) const;
    void openPicker(Gift gift);

    void playerChanged(const ObjectPropUpdate&) { refresh(); }
    void given(const GangDonateRes& answer);

    GuildControlerPtr controler_;
    std::array<Row, 6> rows_{};  // by gift
    engine::Node *page_ = nullptr, *picker_ = nullptr;
    std::string gift_;  // what was sent last
};
