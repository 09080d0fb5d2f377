// Growing cards, the line-up, and taking cards apart.

#include "server/answers/answers.h"
#include "server/rewards.h"

namespace stand_in {

namespace {

// The replies list what was consumed but carry no new values: those come first.
template <class Ids>
bool consume(Session& session, int card, const Ids& used) {
    for (int id : used)
        if (id == card || !session.owned(id)) return false;
    for (int id : used) session.drop(id);
    return session.owned(card) != nullptr;
}

using Growth = void (*)(Goods& card, int used);

template <class Ids>
void grow(Session& session, int card, const Ids& used, Growth how) {
    if (!consume(session, card, used)) return session.reply(kRefused);
    Goods& grown = *session.owned(card);
    how(grown, static_cast<int>(used.size()));
    session.changed(grown);
    session.reply();
}

void devour(Session& session, const CardDevour& request) {
    grow(session, request.maincard(), request.cards(),
         [](Goods& card, int used) { card.set_level(card.level() + used); });
}

void rebirth(Session& session, const CardRebirth& request) {
    grow(session, request.card(), request.itemid(), [](Goods& card, int) {
        card.set_rebirths(card.rebirths() + 1);
        card.set_level(1);
    });
}

void addStar(Session& session, const CardStarUp& request) {
    std::vector<int> used;
    if (request.has_itemid()) used.push_back(request.itemid());
    grow(session, request.card(), used, [](Goods& card, int) { card.set_stars(card.stars() + 1); });
}

void advance(Session& session, const CardAdvance& request) {
    grow(session, request.card(), request.itemid(), [](Goods& card, int) { card.set_rank(card.rank() + 1); });
}

void setLineUp(Session& session, const DrillData& request) {
    *session.player->mutable_line_up() = request.drillcard();
    session.reply();
}

void setSoldiers(Session& session, const DrillArm& request) {
    auto& soldiers = *session.player->mutable_soldiers();
    for (const Arm& arm : request.armdata())
        if (arm.index() >= 0 && arm.index() < soldiers.size()) soldiers.Set(arm.index(), arm.armtypeid());
    session.reply();
}

void takeApart(Session& session, const SplitCardReq& request) {
    constexpr int kPointsACard = 50, kCoinsACard = 200, kFirstChip = 5000;
    Reward gained;
    SplitCardAck ack;
    ack.set_rescode(kOk);
    for (int id : request.arrcarddbid()) {
        const Goods* card = session.owned(id);
        if (!card || containerOf(card->model()) != Container::Cards) continue;
        gained.goods.push_back({kFirstChip + card->model(), 1});
        gained.generalPoints += kPointsACard;
        gained.coins += kCoinsACard;
        ack.add_arrcarddbid(id);
        session.drop(id);
    }
    for (const PrizeGoodsInfo& prize : grant(session, gained)) *ack.add_arrgoodsinfo() = prize;
    ack.set_cardpoint(gained.generalPoints);
    ack.set_cardcoin(gained.coins);
    session.reply(ack);
}

void redeemChips(Session& session, const CardChipExchangeReq& request) {
    constexpr int kChipsACard = 10, kFirstChip = 5000;
    const Goods* chips = request.arrchipdbid_size() ? session.owned(request.arrchipdbid(0)) : nullptr;
    if (!chips || containerOf(chips->model()) != Container::Chips || chips->count() < kChipsACard)
        return session.reply(kRefused);
    const int card = chips->model() - kFirstChip;
    session.take(chips->id(), kChipsACard);
    session.give(card);
    auto ack = session.replyOf<CardChipExchangeAck>();
    ack.set_ncardid(card);
    session.reply(ack);
}

}  // namespace

Answers cardAnswers() {
    return {
        {MessageId::CardDevour, answer(devour)},      {MessageId::CardRebirth, answer(rebirth)},
        {MessageId::CardStarUp, answer(addStar)},     {MessageId::CardAdvance, answer(advance)},
        {MessageId::SetDrillData, answer(setLineUp)}, {MessageId::SetDrillArm, answer(setSoldiers)},
        {MessageId::SplitCardReq, answer(takeApart)}, {MessageId::CardChipExchangeReq, answer(redeemChips)},
    };
}

}  // namespace stand_in
