#pragma once
// The merchant of souls: six offers at a time, for general points or ingots. He brings others when his time
// is up, or at once for a token or some ingots.

#include <optional>

#include "Classes/model/countdown.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "engine/scene/layer.h"
#include "engine/text/label.h"

class ObjectPropUpdate;
class QXPageLayer;

class QXSoulPanel : public engine::Layer {
  public:
    static QXSoulPanel* create() { return engine::make<QXSoulPanel>(); }
    bool init() override;
    void onEnter() override;

    int refreshesLeft() const;

  private:
    void addGallery();
    void addOffer(const SecretStoreItemInfo& offer, int place);
    void showOffers();
    void showNumbers();
    void playerChanged(const ObjectPropUpdate&) { showNumbers(); }
    void secondUpdate();

    void ask();
    void choose(const SecretStoreItemInfo& offer, int price);
    void buy(int index);
    void askForOthers();
    void bringOthers();

    void listArrived(const SecretStoreAck& answer);
    void othersArrived(const SecretStoreAck& answer);
    void take(const SecretStoreAck& answer);
    void bought(const SecretStoreBuyAck& answer);

    SecretStoreAck list_;
    std::optional<Countdown> clock_;       // to the next goods
    std::optional<int> bought_;            // asked for, and not answered yet
    engine::Weak<engine::Node> question_;  // about one of the offers
    engine::Node* offers_ = nullptr;
    engine::Label *time_ = nullptr, *points_ = nullptr, *refreshes_ = nullptr, *tokens_ = nullptr;
    QXPageLayer* gallery_ = nullptr;
};
