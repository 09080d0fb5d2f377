/*
 * Shows a guard's line-up and saves it on the way out. The cards in places_ are the line-up being
 * edited, and order() reads the ids from them; guard_ keeps the accepted one until the servers
 * agree. Each change ends in changed(), which marks the line-up as unsaved and brings bonds, power
 * and hint up to date. close() sends the order if need be and saved() compares it with what stands
 * there by then, while leave() goes to the target that close() has noted.
 */
#include "Classes/UI/guild/guard_formation.h"

#include "Classes/UI/card/card_order.h"
#include "Classes/UI/card/leave_unsaved.h"
#include "Classes/UI/card/line_up_worth.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/guild/guild_controler.h"
#include "Classes/model/game_global.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/util/qx_sig_slot.h"

namespace {

// Shared by the layer and its buttons.
constexpr int priority = -128;
constexpr int onPage = NPCEntity::places / 2;
enum Depth { listDepth = 1, worthDepth };

constexpr engine::Vec2 firstPlace = {54, 410}, listAt = {310, 30}, titleAt = {560, 730}, hintAt = {560, 686};
constexpr float placeStep = 187;
constexpr QXScaleScrollView::ShowInfo listShape{135, 0, 170, 0, 540, 270, 170};
// Drawn as they come into view. They may move to a place, where nobody is marked.
constexpr QXCard::Look shown{false, true, false};

}  // namespace

// The order of the steps matters: the free generals are those whom the places don't hold, bonds
// need both places and list, and switching the page needs the arrows.
bool QXGuardCardConfigLayer::init(NPCEntity& guard) {
    guard_ = &guard;
    global().setScreenDesign();
    setTouchPriority(priority);
    setTouchEnabled(true);
    addPicture(this, {"ui/cardchoose/bg.jpg", {512, 384}, noTag, -1});
    addSides(this, "QXCardChooseLayer");
    addTitle(this, guard.name, titleAt);
    hint_ = addText(this, {}, hintAt, look::body);
    worth_ = LineUpWorth::create();
    addChild(worth_, worthDepth);
    addPlaces();
    addFreeGenerals();
    addMenu();
    updateGroupSkill();
    worth_->setPower(getPower());
    onUISort(static_cast<int>(CardOrder::starsDown));
    switchGuardPage(guard.formationPage);
    showHint();
    onReply<MessageId::GangNPCDrillDataAck>(this, &QXGuardCardConfigLayer::saved);
    onUnanswered(this, {MessageId::GangNPCDrillDataAck}, &QXGuardCardConfigLayer::notSaved);
    onReply<MessageId::MyGangRes>(this, &QXGuardCardConfigLayer::standingArrived);
    return true;
}

// The card gets its own copy of the model, so what is done to it here leaves the guard's general
// as he is. An id he doesn't have gives null, which the callers skip.
QXCard* QXGuardCardConfigLayer::cardOf(int cardId) const {
    const auto found = guard_->cards.find(cardId);
    if (found == guard_->cards.end()) return nullptr;
    QXCard* card = QXCard::create(engine::Ref<CardModel>::adopt(new CardModel(*found->second)), shown);
    if (card) card->initProperty();
    return card;
}

void QXGuardCardConfigLayer::addPlaces() {
    for (size_t i = 0; i < places_.size(); ++i) {
        places_[i] = QXGuardCard::create([this](int cardId) { gotoEnhance(cardId); });
        // Both pages use the same spots, and switchGuardPage shows one of them. Places 2 and 7
        // both stand at x 54 + 2 * 187 = 428.
        places_[i]->setPosition(firstPlace + engine::Vec2{placeStep * static_cast<float>(i % onPage), 0});
        addChild(places_[i]);
        QXCard* card = cardOf(guard_->formation()[i]);
        // A second card of a general who already stands in line gets no place. addFreeGenerals
        // then finds it outside the order and puts it into the list.
        if (card && !standsInLine(card->getModelID())) places_[i]->setCard(card);
    }
}

// Everybody who has no place, but for books.
void QXGuardCardConfigLayer::addFreeGenerals() {
    list_ = QXCardScrollView::create([this](QXCard* card, engine::TouchPhase phase, engine::Touch* touch) {
        dragged(card, phase, touch);
    });
    list_->setShowInfo(listShape);
    list_->setPosition(listAt);
    addChild(list_, listDepth);
    // Taken from the places, not from the guard's formation, so that a card addPlaces has left out
    // isn't lost.
    const NPCEntity::Formation line = order();
    for (const auto& [id, owned] : guard_->cards) {
        if (owned->isManual() || std::count(line.begin(), line.end(), id) > 0) continue;
        if (QXCard* card = cardOf(id)) list_->list_Add(card, false);
    }
}

void QXGuardCardConfigLayer::addMenu() {
    constexpr float arrowY = 528;
    const auto add = [this](const PartAt& button, std::function<void()> tapped) {
        QXButton* made = addButton(this, button, std::move(tapped));
        made->setHandlerPriority(priority);
        return made;
    };
    add({"ui/cardchoose/btn_skillInfo_on.png", {840, 722}, noTag, listDepth},
        [this] { worth_->toggleList(); });
    add({"ui/cardchoose/yijianshangzhen.png", {580, 272}, noTag, listDepth}, [this] { autoSetCard(); });
    add({"ui/cardchoose/btn_sort.png", {735, 272}, noTag, listDepth}, [this] { askForOrder(this, this); });
    arrows_[0] =
        add({"ui/public/arrow_left.png", {26, arrowY}, noTag, listDepth}, [this] { switchGuardPage(0); });
    arrows_[1] =
        add({"ui/public/arrow_right.png", {998, arrowY}, noTag, listDepth}, [this] { switchGuardPage(1); });
    addCloseButton(this, [this] { close(toGuild); })->setHandlerPriority(priority);
}

// The page is kept on the guard, and init opens the screen on it again. With five places a page,
// place 7 gives 7 / 5 = 1, the second page. The arrow that leads to the page in view is hidden.
void QXGuardCardConfigLayer::switchGuardPage(int page) {
    guard_->formationPage = page;
    for (size_t i = 0; i < places_.size(); ++i) places_[i]->setVisible(static_cast<int>(i) / onPage == page);
    for (int side = 0; side < 2; ++side) arrows_[side]->setVisible(side != page);
}

void QXGuardCardConfigLayer::showHint() {
    const bool isIdle = list_->getCellNum() == 0 && order() == NPCEntity::Formation{};
    hint_->setText(gameText(isIdle ? "GUILD_GUARD_NOBODY" : "GUILD_GUARD_PLACES"));
}

// A place that hasn't been made yet counts as 0, like an empty one.
NPCEntity::Formation QXGuardCardConfigLayer::order() const {
    NPCEntity::Formation order{};
    for (size_t i = 0; i < places_.size(); ++i) order[i] = places_[i] ? places_[i]->cardId() : 0;
    return order;
}

// Both pages count, not just the one in view.
int QXGuardCardConfigLayer::getPower() const {
    int power = 0;
    for (const QXGuardCard* place : places_)
        if (place->getCard()) power += place->getCard()->getCardModel()->getPowerNum();
    return power;
}

void QXGuardCardConfigLayer::changed() {
    changed_ = true;
    updateGroupSkill();
    worth_->rollToPower(getPower());
    showHint();
}

// Bonds come from those who stand in line, so they are worked out first and then applied to the
// cards. Those in the list are told that they don't stand.
void QXGuardCardConfigLayer::updateGroupSkill() {
    std::vector<int> fighting;
    for (const QXGuardCard* place : places_)
        if (place->getCard()) fighting.push_back(place->modelId());
    worth_->setBonds(global().calcCardGroupSkill(fighting, {}));
    for (const QXGuardCard* place : places_)
        if (place->getCard()) worth_->applyTo(place->getCard(), true);
    for (const auto& cell : list_->getCellList()) worth_->applyTo(static_cast<QXCard*>(cell.get()), false);
}

// An option names either a nation or an order. A nation changes who is shown and leaves the
// sorting alone; an order passes no nation on and sorts.
void QXGuardCardConfigLayer::onUISort(int option) {
    const auto order = static_cast<CardOrder>(option);
    list_->showNation(nationOf(order));
    if (!nationOf(order)) list_->onSort(cardOrder(order));
}

void QXGuardCardConfigLayer::gotoEnhance(int cardId) {
    if (!guard_->canSet) return popTip(guard_->refusal);
    // Noted before close(), which may leave at once, and leave() hands it to the next screen.
    training_ = cardId;
    close(toGeneralsHouse);
}

// Whoever has no right to change it has only tried.
void QXGuardCardConfigLayer::close(CLOSE_TYPE target) {
    if (QXNet::instance()->isWaitTheMsg(MessageId::GangNPCDrillDataAck)) return;
    target_ = target;
    if (!changed_ || !guard_->canSet) return leave();
    // The order is kept as it was sent, since generals can still be moved before the answer comes.
    saving_ = order();
    GangNPCDrillDataReq request;
    request.set_npcid(guard_->id);
    request.mutable_arrdrilldata()->Add(saving_->begin(), saving_->end());
    if (!sendMessage(MessageId::GangNPCDrillDataReq, &request)) notSaved();
}

// The guard may have got other generals or another master meanwhile.
void QXGuardCardConfigLayer::refused(int resultCode) {
    askToLeaveUnsaved(
        this, [this] { leave(); }, resultCode);
}

// An answer that comes when nothing was sent from here is ignored. The guard gets the order that
// was sent, not the present one. If a general was moved meanwhile, the two differ: the change
// stays unsaved and the screen stays open until it is closed again.
void QXGuardCardConfigLayer::saved(const GangNPCDrillDataAck& answer) {
    const auto sent = std::exchange(saving_, std::nullopt);
    if (!sent) return;
    if (!succeeded(answer)) return refused(answer.rescode());
    guard_->setFormation(*sent);
    changed_ = order() != *sent;  // the answer may have taken its time
    if (!changed_) leave();
}

void QXGuardCardConfigLayer::standingArrived(const MyGangRes& mine) {
    // The right can come or go while the screen is open; mayChange and close read it afresh each
    // time.
    guard_->canSet = mine.rescode() == guildMember && GuildTitle().canSetGuard(mine.position());
    if (mine.rescode() == noGuild) goBackTo(screens::guild);
}

void QXGuardCardConfigLayer::leave() {
    if (target_ == toGuild) return goBackTo(screens::guild, {guildGuard});
    goBackTo(screens::generalsHouse, {training_, 0, guard_.get()});
}
