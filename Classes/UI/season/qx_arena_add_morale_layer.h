#pragma once
// The spirits of the player's troops, five at most: each fight in the arena takes one, one at full force all.

#include <functional>
#include <vector>

#include "Classes/UI/components/qx_block_touch_layer.h"

namespace engine {
class Label;
}

inline constexpr int mostSpirits = 5;

class QXArenaMorale : public engine::Node {
  public:
    static QXArenaMorale* create() { return engine::make<QXArenaMorale>(); }
    bool init() override;
    void setMorale(int spirits);

  private:
    std::vector<engine::Node*> full_;
};

// Where they are lifted when they are too low for the fight that the player wants.
class QXArenaAddMoraleLayer : public QXBlockTouchLayer {
  public:
    enum Way { byClarion = 1, byIngots };
    static constexpr int clarion = 3045;

    struct Offer {
        int spirits, clarions, ingots;  // as it is, and what either way costs
        bool fullForce;
    };
    static QXArenaAddMoraleLayer* create(const Offer& offer, std::function<void(Way)> chosen) {
        return engine::make<QXArenaAddMoraleLayer>(offer, std::move(chosen));
    }
    using QXBlockTouchLayer::init;
    bool init(const Offer& offer, std::function<void(Way)> chosen);
    void setMorale(int spirits, int clarions);

  private:
    struct Choice {
        int item;
        const char *name, *effect;
        std::string note;
        Way way;
    };
    engine::Label* addChoice(engine::Node* window, float x, const Choice& choice,
                             const std::function<void(Way)>& chosen);

    QXArenaMorale* morale_ = nullptr;
    engine::Label* clarions_ = nullptr;
};
