// Raising generals, and the line-up.

#include <algorithm>

#include "server/answers/answers.h"
#include "server/general.h"

namespace stand_in {

namespace {

// True only if each id is a card of the player's, is not the one being raised, is out of the
// line-up and is named once: in 7, 9, 7 the third fails, as it stands earlier in the list. An
// empty list fails too, so nothing can be raised for no cards.
template <class Ids>
bool areSpare(Session& session, int card, const Ids& ids) {
    for (int i = 0; i < ids.size(); ++i) {
        const Goods* goods = session.owned(ids[i]);
        if (!goods || containerOf(goods->model()) != Container::Cards || ids[i] == card ||
            inLine(*session.player, ids[i]) || std::count(ids.begin(), ids.begin() + i, ids[i]))
            return false;
    }
    return !ids.empty();
}

void devour(Session& session, const CardDevour& request) {
    const int id = request.maincard();
    const Goods* card = session.owned(id);
    if (!card || !General(session, *card).canLearn() || !areSpare(session, id, request.cards()))
        return session.reply(kRefused);
    // The sums are made while the teachers are still owned, since sendAway takes them from the
    // bag. areSpare has found each of them, so the pointers in the loop are not null.
    int exp = 0, price = 0;
    for (int teacher : request.cards()) {
        const General general(session, *session.owned(teacher));
        exp += general.teaches();
        price += general.lessonPrice();
    }
    // Coins are checked before anybody is sent away; a poor player loses no cards.
    if (trait(*session.player, COINS) < price) return session.reply(kNoCoins);
    sendAway(session, request.cards());
    // Looked up again because sending the teachers away changes the list that the earlier pointer
    // led into.
    Goods& pupil = *session.owned(id);
    pupil = General(session, pupil).taught(exp);
    session.changed(pupil);
    session.reply();
    session.change(COINS, -price);
}

// Only copies who were never reborn count, and exactly as many as it takes.
template <class Ids>
bool pay(Session& session, const Goods& card, const Ids& copies, const Price& price) {
    // The steps build on each other: the number first, then areSpare, which proves that each copy
    // is owned, and only then the lambda, which follows the pointer without a test.
    const bool fit = copies.size() == price.copies && areSpare(session, card.id(), copies) &&
                     std::all_of(copies.begin(), copies.end(), [&](int id) {
                         const Goods& copy = *session.owned(id);
                         return copy.model() == card.model() && copy.rebirths() == 0;
                     });
    // The item counts only if the price asks for some; otherwise the player needn't own it.
    const Goods* item = session.ownedModel(price.item);
    if (!fit || (price.items > 0 && (!item || item->count() < price.items))) {
        session.reply(kRefused);
        return false;
    }
    const int id = item ? item->id() : 0;
    // Coins come after the other checks because session.pay takes them at once. Past this line
    // nothing may fail, or the player would have paid for nothing.
    if (!session.pay(COINS, price.coins)) return false;
    if (price.items > 0) session.take(id, price.items);
    sendAway(session, copies);
    return true;
}

// On failure pay has seen to the answer, so this just returns. After it the card must be found
// again, as the copies and items have left the bag.
void rebirth(Session& session, const CardRebirth& request) {
    const int id = request.card();
    const Goods* card = session.owned(id);
    if (!card || !General(session, *card).canBeReborn()) return session.reply(kRefused);
    if (!pay(session, *card, request.itemid(), General(session, *card).rebirthPrice())) return;
    Goods& reborn = *session.owned(id);
    reborn = General(session, reborn).reborn();
    session.changed(reborn);
    session.reply();
}

void advance(Session& session, const CardAdvance& request) {
    const int id = request.card();
    const Goods* card = session.owned(id);
    if (!card || !General(session, *card).canBePromoted()) return session.reply(kRefused);
    if (!pay(session, *card, request.itemid(), General(session, *card).promotionPrice())) return;
    Goods& promoted = *session.owned(id);
    // Promotion adds one rank and leaves the card's other fields alone, while rebirth replaces the
    // card with what General works out.
    promoted.set_rank(promoted.rank() + 1);
    session.changed(promoted);
    session.reply();
}

void setLineUp(Session& session, const DrillData& request) {
    // The new line-up replaces the old one whole. The change is made inside the callback so that
    // regroup can act around it.
    session.regroup([&] { *session.player->mutable_line_up() = request.drillcard(); });
    session.reply();
}

void setSoldiers(Session& session, const DrillArm& request) {
    auto& soldiers = *session.player->mutable_soldiers();
    for (const Arm& arm : request.armdata())
        if (arm.index() >= 0 && arm.index() < soldiers.size()) soldiers.Set(arm.index(), arm.armtypeid());
    session.reply();
}

}  // namespace

Answers cardAnswers() {
    return {
        {MessageId::CardDevour, answer(devour)},       {MessageId::CardRebirth, answer(rebirth)},
        {MessageId::CardAdvance, answer(advance)},     {MessageId::SetDrillData, answer(setLineUp)},
        {MessageId::SetDrillArm, answer(setSoldiers)},
    };
}

}  // namespace stand_in
