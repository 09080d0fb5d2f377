#pragma once
// Generals for the guild, or for one of its guards: the player ticks them, looks at them once more, and
// gives.

#include "Classes/UI/card/chosen_cards.h"
#include "Classes/model/npc_entity.h"
#include "Classes/proto/Gang.pb.h"

class CardPicker;

// The screen of the choice. It takes a type, and the number of the guard.
constexpr Screen guildCards{"DonateCardsChooseScene"};
enum DonateCardChooseType { cardsForGuild, cardsForGuard };

// Whom they are for.
struct CardGift {
    DonateCardChooseType type = cardsForGuild;
    int guard = 0;
    std::string receiver;

    bool offers(const CardModel& card) const;
};

class DonateCardsChooseView : public engine::Layer {
  public:
    static DonateCardsChooseView* create(CardGift gift) {
        return engine::make<DonateCardsChooseView>(std::move(gift));
    }
    using Layer::init;
    bool init(CardGift gift);
    CardPicker* cards() const { return cards_; }

  private:
    void showGain(const std::vector<int>& ids);
    void standingArrived(const MyGangRes& mine);
    void confirm();

    CardGift gift_;
    CardPicker* cards_ = nullptr;
    engine::Node* sums_ = nullptr;
};

// Many generals go in several runs, one after the other: where one is refused or lost, no other follows.
class DonateCardsView : public ChosenCardsLayer {
  public:
    static DonateCardsView* create(CardGift gift, std::vector<int> ids) {
        return engine::make<DonateCardsView>(std::move(gift), std::move(ids));
    }
    using ChosenCardsLayer::init;
    bool init(CardGift gift, std::vector<int> ids);

    void confirm() override;

  private:
    bool offers(const CardModel& card) const override { return gift_.offers(card); }
    void showSums(engine::Node* sums) override;
    void standingArrived(const MyGangRes&) { refresh(); }
    bool isAsking() const;
    void sendRun();
    void answered(int code);
    void taken(const ContriNPCCardRes& answer) { answered(answer.rescode()); }
    void taken(const GangDonateRes& answer) { answered(answer.rescode()); }
    void finish();

    CardGift gift_;
    std::vector<int> run_;  // no answer has come yet
    int given_ = 0;
};
