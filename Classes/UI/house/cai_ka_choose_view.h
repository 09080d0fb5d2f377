#pragma once
// Spare generals are broken up into what they are made of: most of it for nothing, all of it for ingots.

#include "engine/scene/layer.h"

class CardPicker;
class ObjectPropUpdate;
class SplitCardAck;

class CaiKaChooseView : public engine::Layer {
  public:
    enum Way { plain, forIngots };

    static CaiKaChooseView* create() { return engine::make<CaiKaChooseView>(); }
    bool init() override;
    CardPicker* cards() const { return cards_; }

  private:
    void playerChanged(const ObjectPropUpdate&);
    void showParts(const std::vector<int>& ids);
    void ask(Way way);
    void send(Way way);
    void brokenUp(const SplitCardAck& answer);

    CardPicker* cards_ = nullptr;
    engine::Node* parts_ = nullptr;
};
