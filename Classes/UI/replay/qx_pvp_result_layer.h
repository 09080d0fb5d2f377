#pragma once
// Who has won a fight that was watched, and what it brought.

#include <functional>
#include <string>

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "engine/anim/animation.h"

class PVPReplay;
class QXButton;

class QXPVPResultLayer : public QXBlockTouchLayer, private engine::AnimationListener {
  public:
    struct Choices {
        std::function<void()> again, leave;
    };
    static QXPVPResultLayer* create(const PVPReplay& record, Choices choices) {
        return engine::make<QXPVPResultLayer>(record, std::move(choices));
    }
    using QXBlockTouchLayer::init;
    bool init(const PVPReplay& record, Choices choices);

    static bool isVictory(const PVPReplay& record);
    // An activity has something for the player, who has not seen it yet.
    static bool awaitsActivityPrize();

  private:
    void addPrize(const std::string& markup);
    void onSectionEnd(int id, const std::string& section) override;

    engine::Node* panel_ = nullptr;
    QXButton *again_ = nullptr, *close_ = nullptr;
};
