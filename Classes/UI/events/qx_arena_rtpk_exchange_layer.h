#pragma once
// The shop where honour won in duels buys goods; over their screen. What the player has comes from the
// servers, also after each purchase.

#include <optional>
#include <vector>

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "engine/text/label.h"

class PlayerPseudoInstantPVPData;
class PseudoInstantPVPHonourExchangeAck;
namespace Json {
class Value;
}

class QXArenaRTPKExchangeLayer : public QXBlockTouchLayer {
  public:
    static QXArenaRTPKExchangeLayer* create() { return engine::make<QXArenaRTPKExchangeLayer>(); }
    bool init() override;
    void onEnter() override;

    struct Offer {
        int id = 0, item = 0, count = 0, price = 0;
        std::string about;
    };
    static Offer read(const Json::Value& row);
    void exchange(const Offer& offer);

  private:
    void addOffer(engine::Node* page, size_t column, const Offer& offer);
    void honourTold(const PlayerPseudoInstantPVPData& data);
    void exchanged(const PseudoInstantPVPHonourExchangeAck& answer);

    std::optional<int> honour_;  // empty before the servers have told
    Offer pending_;              // was asked for last
    engine::Label* honourText_ = nullptr;
};
