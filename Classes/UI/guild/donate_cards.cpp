/*
 * Lets the player tick generals and gives them away in runs. The first view filters the cards by
 * CardGift::offers and shows what the ticked ones would bring; its button lays the second view
 * over it with a copy of the ids. There confirm starts a chain: sendRun sends a part, answered
 * removes it from the ids and sends the next, and finish sums up what was taken. A run counts as
 * given once its answer is good, so given_ and the ids left over agree at each step.
 */
#include "Classes/UI/guild/donate_cards.h"

#include <algorithm>

#include "Classes/UI/card/card_picker.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/effects/qx_effect_manager.h"
#include "Classes/UI/guild/guild_controler.h"
#include "Classes/UI/guild/guild_gifts.h"
#include "Classes/UI/house/wjw_public.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"

using namespace engine;

namespace {

constexpr int preciousGift = 4, overChoice = 20;

// Both views use this, each with its own corner. The lines go down in steps of 32: from y 600 they
// stand at 600, 568 and 536, and the warning about precious cards at 504 if there are such cards.
void addSums(Node* sums, const std::vector<int>& ids, Vec2 at) {
    constexpr float between = 32;
    const int count = static_cast<int>(ids.size());
    addLeftText(sums, gameText("HOUSE_TICKED", {count}), at, look::body);
    addLeftText(sums, gameText("GUILD_GET_DONATE") + howManyWan(contributionOf(Gift::generals, count)),
                at + Vec2{0, -between}, look::good.sized(24));
    addLeftText(sums, gameText("GUILD_MY_DONATE") + howManyWan(models().getMyGangRes()->mycontrib()),
                at + Vec2{0, -2 * between}, look::quiet);
    if (const int precious = countPrecious(models().getMapCardModel(), ids, preciousGift))
        addLeftText(sums, gameText("HOUSE_PRECIOUS", {precious}), at + Vec2{0, -3 * between}, look::bad);
}

}  // namespace

// A card must be free in either case. One of six stars is offered to a guard, but not to the
// guild, which stops at five.
bool CardGift::offers(const CardModel& card) const {
    constexpr int mostStarsForGuild = 5;
    return card.getFightFlag() == CardModel::free &&
           (type == cardsForGuard || card.getStarLevel() <= mostStarsForGuild);
}

bool DonateCardsChooseView::init(CardGift gift) {
    gift_ = std::move(gift);
    addPage(this, fillText(gameText("GUILD_GIVE_CARDS"), {gift_.receiver}));
    addBackButton(this, [this] {
        goBackTo(screens::guild, {gift_.type == cardsForGuard ? guildGuard : guildDonation});
    });
    addLeftText(this, gameText("GUILD_GIVE_CARDS_ABOUT"), {356, 640}, look::quiet);
    sums_ = Node::create();
    addChild(sums_);
    cards_ = CardPicker::create([this](const CardModel& card) { return gift_.offers(card); });
    addChild(cards_);
    cards_->setEmptyPicture("ui/wujiangwu/mycs.png");
    cards_->onTicked([this](const std::vector<int>& ids) { showGain(ids); });
    addButton(this, {"ui/allian/donate/juanzeng.png", {512, 90}}, [this] { confirm(); });
    onReply<MessageId::MyGangRes>(this, &DonateCardsChooseView::standingArrived);
    return true;
}

// Whoever has been expelled meanwhile sees what is left to him.
void DonateCardsChooseView::standingArrived(const MyGangRes& mine) {
    // The player's own contribution is part of the sums, so they are drawn anew with each standing
    // that arrives.
    showGain(cards_->ticked());
    if (mine.rescode() != noGuild) return;
    popTip(gameText("GUILD_NO_MORE"));
    openOrTell(screens::guild);
}

void DonateCardsChooseView::showGain(const std::vector<int>& ids) {
    sums_->removeAllChildren();
    addSums(sums_, ids, {356, 600});
}

void DonateCardsChooseView::confirm() {
    if (cards_->ticked().empty()) return popTip(gameText("CHOOSE_HERO_FIRST"));
    // The ids are taken by value, so later ticks below don't change what the second view gives.
    addChild(DonateCardsView::create(gift_, cards_->ticked()), overChoice);
}

bool DonateCardsView::init(CardGift gift, std::vector<int> ids) {
    // This comes before the base is set up, because offers() reads it.
    gift_ = std::move(gift);
    ChosenCardsLayer::init(fillText(gameText("GUILD_GIVE_CARDS"), {gift_.receiver}),
                           "ui/allian/donate/juanzeng.png", std::move(ids));
    Node* warning = createBand(gameText("GUILD_GIVE_CARDS_ABOUT"), look::heading.sized(21));
    warning->setAnchor({0.5f, 0.5f});
    warning->setPosition({512, 624});
    addChild(warning);
    // Guard and guild answer with different messages; both overloads of taken pass their code to
    // answered.
    onReply<MessageId::ContriNPCCardRes>(this, &DonateCardsView::taken);
    onReply<MessageId::GangDonateRes>(this, &DonateCardsView::taken);
    onReply<MessageId::MyGangRes>(this, &DonateCardsView::standingArrived);
    return true;
}

void DonateCardsView::showSums(Node* sums) { addSums(sums, ids(), {330, 266}); }

bool DonateCardsView::isAsking() const {
    const QXNet* net = QXNet::instance();
    return net->isWaitTheMsg(MessageId::ContriNPCCardRes) || net->isWaitTheMsg(MessageId::GangDonateRes);
}

// The list is refreshed first, so that the question about precious cards is asked about those that
// can still be given. While an answer is awaited nothing is sent, or a second tap would replace
// the run that is under way.
void DonateCardsView::confirm() {
    refresh();
    if (ids().empty() || isAsking()) return;
    given_ = 0;
    if (countPrecious(models().getMapCardModel(), ids(), preciousGift) == 0) return sendRun();
    QXYesNoDialog::ask(this, gameText("TIP_FIVE_STAR_CARD_GIVE"), [this](bool yes) {
        // The list and the net may have changed while the question stood open, so the wait is
        // checked again, and sendRun looks at the ids anew.
        if (yes && !isAsking()) sendRun();
    });
}

// Sends the first ids up to the limit and keeps them in run_ until the answer. 70 generals for a
// guard go as 30, 30 and 10; for the guild they go in one run.
void DonateCardsView::sendRun() {
    constexpr size_t mostForGuard = 30, mostForGuild = 300;
    const size_t most = gift_.type == cardsForGuard ? mostForGuard : mostForGuild;
    run_.assign(ids().begin(), ids().begin() + static_cast<long>(std::min(most, ids().size())));
    if (run_.empty()) return finish();
    if (gift_.type == cardsForGuard) {
        ContriNPCCardReq request;
        request.set_npcid(gift_.guard);
        request.mutable_arrcard()->Add(run_.begin(), run_.end());
        sendMessage(MessageId::ContriNPCCardReq, &request);
        return;
    }
    GangDonate request;
    for (const int id : run_) {
        DonateItem& card = *request.add_card();
        card.set_id(id);
        card.set_count(1);
    }
    sendGift(request);
}

// Taking run_ out leaves it empty, so an answer that belongs to no run of this view is ignored. A
// refused run stays among the ids and ends the chain.
void DonateCardsView::answered(int code) {
    const std::vector<int> run = std::exchange(run_, {});
    if (run.empty()) return;
    if (!raiseResultCode(code)) return finish();
    given_ += static_cast<int>(run.size());
    // This must come before the next run, which starts at the front of the ids and would otherwise
    // send the same cards again.
    leaveOut([&run](int id) { return std::count(run.begin(), run.end(), id) > 0; });
    ids().empty() ? finish() : sendRun();
}

// All have gone, or those of the runs before the one that was refused.
void DonateCardsView::finish() {
    const int given = std::exchange(given_, 0);
    if (given == 0) return;
    effects().beginGetPrize(512, 384);
    effects().addGetPrize(gameText("GUILD_DONATE_SUCCESS") + " " +
                          describeGain(contributionOf(Gift::generals, given)));
    if (!ids().empty()) effects().addGetPrize(gameText("GUILD_CUT_SHORT", {given}));
    effects().endGetPrize();
    sendMessage(MessageId::AskMyGang);
    // Leaving the parent may destroy this view, so it is the last step.
    if (ids().empty()) removeFromParent();
}
