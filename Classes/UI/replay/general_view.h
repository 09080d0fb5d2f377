#pragma once
// A general of a replayed fight: his figure on the ground of his side's colour, with what life is left.

#include "Classes/battle/replay/qx_pvp_entity.h"
#include "Classes/battle/view/general_figure.h"

class GeneralView : public engine::Node {
  public:
    static GeneralView* create(QXPVPEntity& general) { return engine::make<GeneralView>(general); }
    using Node::init;
    bool init(QXPVPEntity& general);

    QXPVPEntity& general() const { return *general_; }
    // After each frame.
    void follow(float seconds);
    // He was struck.
    void flinch();
    void draw(engine::Renderer& renderer, const engine::Affine& world) override;

  private:
    void layDown(float seconds);

    engine::Ref<QXPVPEntity> general_;
    GeneralFigure* figure_ = nullptr;  // null while his pictures are missing
    float pain_ = 0;
};
