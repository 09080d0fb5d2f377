/*
 * Builds its controls once in init and afterwards redraws them from house_, which holds the id of
 * the chosen general and those of his teachers. Taps, answers and notices change house_ and then
 * call refresh, which brings the general, the teachers, the gains and the buttons up to date.
 * Further screens are stacked in pages_; while one is open main_ is hidden and refresh does
 * nothing, so closePage has to redraw when main_ returns. The same code serves a guard's cards
 * when house_ has a guard.
 */
#include "Classes/UI/house/wu_jiang_wu.h"

#include <algorithm>

#include "Classes/UI/card/card_nums.h"
#include "Classes/UI/card/card_row.h"
#include "Classes/UI/card/qx_card.h"
#include "Classes/UI/card/wjw_name_head.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/effects/qx_effect_manager.h"
#include "Classes/UI/house/card_prices.h"
#include "Classes/UI/house/wjw_cl_cards.h"
#include "Classes/UI/house/wjw_heros.h"
#include "Classes/model/feature.h"
#include "Classes/net/guard_requests.h"
#include "Classes/net/on_reply.h"
#include "Classes/proto/Gang.pb.h"
#include "Classes/proto/Item.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/amount_text.h"
#include "Classes/util/lessons.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/action/actions.h"

using namespace engine;

namespace {

constexpr int pageDepth = 10;
constexpr Vec2 cardAt = {172, 462};
constexpr float cardScale = 0.8f;

}  // namespace

bool WuJiangWu::init(int cardId, NPCEntity* guard, std::function<void()> leave) {
    house_ = Ref<WjwPublic>::adopt(new WjwPublic(guard));
    // An id that the house does not know becomes 0, which stands for no general.
    house_->mainCard = house_->card(cardId) ? cardId : 0;
    leave_ = std::move(leave);
    main_ = Node::create();
    addChild(main_);
    pages_ = Node::create();
    addChild(pages_, pageDepth);

    addPage(main_, gameText("HOUSE_TITLE"), leave_);
    addLessons(this, {due::house, due::houseAgain});
    if (guard || cardId)
        addBackButton(main_, [this] {
            // A guard's screen goes back to the guard. Otherwise the equipment opens for whoever
            // is chosen at the time of the tap, not for the cardId given at the start.
            if (house_->guard()) return leave_();
            openOrTell(screens::equipment, {house_->mainCard});
        });
    addGeneral();
    addTeachers();
    addGains();
    buttons_ = Node::create();
    main_->addChild(buttons_);

    // The answers for the player's own generals and those for a guard's are both listened to in
    // either kind of house; the guard's handlers look for a guard before they touch his cards.
    onReply<MessageId::CardDevourRes>(this, &WuJiangWu::taught);
    onReply<MessageId::CardRebirthRes>(this, &WuJiangWu::reborn);
    onReply<MessageId::CardAdvanceRes>(this, &WuJiangWu::promoted);
    onReply<MessageId::CardStarUpRes>(this, &WuJiangWu::starred);
    onReply<MessageId::DevourNPCCardRes>(this, &WuJiangWu::guardTaught);
    onReply<MessageId::GangNPCCardRebirthAck>(this, &WuJiangWu::guardReborn);
    onReply<MessageId::GangNPCCardStarUpAck>(this, &WuJiangWu::guardStarred);
    onReply<MessageId::GangNPCCardAdvanceAck>(this, &WuJiangWu::guardPromoted);
    onReply<MessageId::ViewNPCContainerRes>(this, &WuJiangWu::guardTold);
    onReply<MessageId::ObjectPropUpdate>(this, &WuJiangWu::playerChanged);
    onNotice(this, "NOTIFY_CARD_GONE", &WuJiangWu::cardGone);
    return true;
}

void WuJiangWu::onEnter() {
    Layer::onEnter();
    // The guard's cards are asked for anew on each entry. Until guardTold takes the answer,
    // refresh shows those already held.
    if (const NPCEntity* guard = house_->guard()) askForGuard(guard->id, true);
    refresh();
}

void WuJiangWu::addGeneral() {
    constexpr Vec2 numbersAt = {124, 680}, panelAt = {172, 406}, levelAt = {172, 268}, barAt = {52, 236},
                   changeAt = {172, 196};
    constexpr Size panel = {300, 496};
    const NPCEntity* guard = house_->guard();
    // A guard's numbers are handed over as they stand now, so countGuard has to announce later
    // changes.
    CardNums* numbers =
        guard ? CardNums::create(CardNumsData{static_cast<int>(guard->cards.size()), guard->capacity}, false)
              : CardNums::create();
    numbers->setPosition(numbersAt);
    main_->addChild(numbers);
    addPanel(main_, panelAt, panel);
    place_ = addButton(main_, {"ui/wujiangwu/card_bg.png", cardAt}, [this] { toHero(); });
    place_->setZoomOnTouchDown(false);
    hint_ = addText(main_, gameText("HOUSE_CHOOSE"), cardAt, look::body.wrapped(180));
    level_ = addText(main_, {}, levelAt, look::heading);
    bar_ = WjwExpBarPreView::create();
    bar_->setScale(0.8f);
    bar_->setPosition(barAt);
    main_->addChild(bar_);
    changeGeneral_ = addButton(main_, {"ui/wujiangwu/change_btn.png", changeAt}, [this] { toHero(); });
}

void WuJiangWu::addTeachers() {
    constexpr Vec2 panelAt = {676, 488}, rowAt = {374, 368}, titleAt = {676, 630}, buttonAt = {676, 438},
                   aboutAt = {676, 520}, warningAt = {676, 346};
    addPanel(main_, panelAt, {632, 332});
    addPicture(main_, {"ui/public/arrow_left.png", {340, 488}, noTag, 2});
    addText(main_, gameText("HOUSE_TEACHERS"), titleAt, look::heading);
    teachers_ = CardRow::create({604, 238}, [this](int id) { dismissTeacher(id); });
    teachers_->setPosition(rowAt);
    main_->addChild(teachers_);
    about_ = addText(main_, gameText("HOUSE_ABOUT"), aboutAt, look::body.wrapped(520));
    warning_ = addText(main_, {}, warningAt, look::bad);
    changeTeachers_ =
        addButton(main_, {"ui/wujiangwu/xuanzecailiaokapai.png", buttonAt}, [this] { toCailiao(); });
}

void WuJiangWu::addGains() {
    addPanel(main_, {676, 236}, {632, 150});
    gains_ = Node::create();
    main_->addChild(gains_);
}

void WuJiangWu::tellSale(int coins) {
    // Only the amount is captured, by value, so the effect needs nothing of this screen when it
    // runs.
    scheduleOnce("sale", 0, [coins](float) {
        effects().beginGetPrize(512, 484);
        effects().addGetPrize(gameText("UI_0052") + amountText(coins));
        effects().endGetPrize();
    });
}

void WuJiangWu::openPage(Node* page) {
    main_->setVisible(false);
    // The page beneath is hidden, not removed, so closePage can bring it back as it was.
    if (!pages_->children().empty()) pages_->children().back()->setVisible(false);
    pages_->addChild(page);
}

void WuJiangWu::closePage() {
    // The list is looked at again after the removal: with two pages open the lower one appears and
    // main_ stays hidden, with one open main_ returns and is redrawn.
    if (!pages_->children().empty()) pages_->children().back()->removeFromParent();
    if (!pages_->children().empty()) return pages_->children().back()->setVisible(true);
    main_->setVisible(true);
    refresh();
}

void WuJiangWu::closePages() {
    pages_->removeAllChildren();
    closePage();
}

void WuJiangWu::toHero() {
    openPage(WjwHeros::create(*this, [this](CardModel* card) {
        // Set first, because goFurther reads the chosen general from house_. One who can learn no
        // more is led on to his next step without closing this page; in the other cases it closes.
        house_->mainCard = card ? card->getDBId() : 0;
        if (card && !WjwPublic::canLearn(card)) return goFurther();
        closePage();
    }));
}

void WuJiangWu::toCailiao() {
    const CardModel* card = house_->main();
    if (!card) return popTip(gameText("CHOOSE_HERO_FIRST"));
    if (!WjwPublic::canLearn(card)) return goFurther();
    openPage(WjwCLCards::create(*this));
}

void WuJiangWu::dismissTeacher(int dbId) {
    auto& all = house_->materials;
    all.erase(std::remove(all.begin(), all.end(), dbId), all.end());
    refresh();
}

void WuJiangWu::countGuard(const NPCEntity& guard) {
    engine::notices().post("NOTIFY_CARDNUM_UPDATEINFO",
                           CardNumsData{static_cast<int>(guard.cards.size()), guard.capacity});
}

void WuJiangWu::guardTold(const ViewNPCContainerRes& state) {
    NPCEntity* guard = house_->guard();
    // Refusals and answers about another guard leave the loaded cards as they are.
    if (!guard || guard->id != state.npcid() || !succeeded(state)) return;
    guard->loadData(state);
    countGuard(*guard);
    refresh();
}

// The servers may take anybody at any time.
void WuJiangWu::cardGone(const int& dbId) {
    if (house_->card(dbId)) return;  // somebody else's
    // The general is cleared before dismissTeacher, so that its refresh finds nobody chosen and
    // drops the remaining teachers as well.
    if (house_->mainCard == dbId) house_->mainCard = 0;
    dismissTeacher(dbId);
}

void WuJiangWu::refresh() {
    if (!main_->visible()) return;
    // Teachers go with their general, and before the four parts below are drawn, since all of them
    // read the list.
    if (!house_->main()) house_->materials.clear();
    showGeneral();
    showTeachers();
    showGains();
    showButtons();
}

void WuJiangWu::showGeneral() {
    CardModel* card = house_->main();
    // card_ becomes null before the old picture is removed, so nothing points to it if the method
    // returns early below.
    if (card_) std::exchange(card_, nullptr)->removeFromParent();
    hint_->setVisible(!card);
    place_->setOpacity(card ? 0 : 255);
    changeGeneral_->setVisible(card);
    bar_->setVisible(card);
    level_->setText(card ? levelText(card->getCardLevel()) : "");
    if (!card) return;
    card_ = QXCard::create(card, {true, true});
    card_->setAnchor({0.5f, 0.5f});
    card_->setScale(cardScale);
    card_->setPosition(cardAt);
    main_->addChild(card_);
    const WjwPublic::Progress progress = house_->progressWith(house_->materials);
    const bool rises = progress.level > card->getCardLevel();
    // A lesson that brings a higher level fills the preview to the end. With 30 percent now, a
    // lesson up to 70 within the level gives 30 and 70, while a step from level 8 to 9 gives 30
    // and 100.
    bar_->setPercent(card->getExpPercent(), rises ? 100 : static_cast<int>(progress.percent));
}

void WuJiangWu::showTeachers() {
    const CardModel* card = house_->main();
    const auto& teachers = house_->materials;
    teachers_->show(teachers, house_->cards());
    teachers_->setVisible(!teachers.empty());
    about_->setVisible(teachers.empty());
    const bool learns = WjwPublic::canLearn(card);
    about_->setText(gameText(learns                           ? "HOUSE_ABOUT"
                             : WjwPublic::canZhuangShen(card) ? "HOUSE_NEXT_REBIRTH"
                                                              : "TIP_WUJIANG_DENGJI_MAN"));
    // It needs a general too, as toCailiao would otherwise only answer with a tip.
    changeTeachers_->setVisible(card && learns);
    // With no teachers the button stands in the middle of the panel. Once there are some it moves
    // to the upper right corner, smaller and with another picture, to leave the row free.
    changeTeachers_->setPosition(teachers.empty() ? Vec2{676, 438} : Vec2{906, 626});
    changeTeachers_->setScale(teachers.empty() ? 1 : 0.75f);
    changeTeachers_->setBackGroudImage(teachers.empty() ? "ui/wujiangwu/xuanzecailiaokapai.png"
                                                        : "ui/wujiangwu/change_btn.png");
    const int precious = countPrecious(house_->cards(), teachers, preciousTeacher);
    warning_->setText(precious ? gameText("HOUSE_PRECIOUS", {precious}) : "");
}

void WuJiangWu::showGains() {
    constexpr float firstColumn = 466, column = 210, titleY = 282, valueY = 250, costY = 196;
    gains_->removeAllChildren();
    CardModel* card = house_->main();
    if (!card) {
        addText(gains_, gameText("HOUSE_SPARE"), {676, 236}, look::quiet.wrapped(520));
        return;
    }

    const CardGrowth later = house_->growthWith(house_->materials);
    // Damage and health are recalculated only for a higher level; otherwise both numbers are the
    // same and no arrow is drawn.
    const bool rises = later.level > card->getCardLevel();
    const struct {
        const char* title;
        int now, then;
    } values[] = {{"HOUSE_LEVEL", card->getCardLevel(), later.level},
                  {"CARD_DMG", card->getDmg(), rises ? card->CalcDMGTotal(later) : card->getDmg()},
                  {"CARD_HP", card->getMaxHP(), rises ? card->CalcHPTotal(later) : card->getMaxHP()}};
    // The columns stand at 466, 676 and 886. A value that grows is spread around its column: in
    // the first, the old number at 416, the arrow at 466 and the new number at 516.
    float x = firstColumn;
    for (const auto& [title, now, then] : values) {
        addText(gains_, gameText(title), {x, titleY}, look::quiet);
        addText(gains_, std::to_string(now), {then > now ? x - 50 : x, valueY},
                look::heading.coloured(look::cream));
        if (then > now) {
            addPicture(gains_, {"ui/public/ui_arrowto.png", {x, valueY}});
            addText(gains_, std::to_string(then), {x + 50, valueY}, look::heading.coloured(look::green));
        }
        x += column;
    }
    // The cost is that of all chosen teachers together. Too high a cost only changes its look
    // here; querenshengji checks the coins again before anything is sent.
    const int coins = attribute(ACTOR_PROP_COINS), cost = house_->lessonOf(house_->materials).coins;
    addPicture(gains_, {"ui/public/tongqian.png", {400, costY}});
    addLeftText(gains_, gameText("HOUSE_COST", {cost}), {430, costY}, cost > coins ? look::bad : look::body);
    addLeftText(gains_, gameText("HOUSE_COINS", {coins}), {690, costY}, look::quiet);
}

void WuJiangWu::showButtons() {
    constexpr float y = 96, middle = 512, apart = 230;
    buttons_->removeAllChildren();
    if (!house_->materials.empty()) {
        addButton(buttons_, {"ui/wujiangwu/querenshengji.png", {middle, y}}, [this] { querenshengji(); });
        return;
    }
    // Selling and breaking up are not offered for a guard's cards. The two buttons stand at 282
    // and 742, leaving the middle for the general's next step.
    if (!house_->guard()) {
        addButton(buttons_, {"ui/wujiangwu/chaijiewujiang.png", {middle - apart, y}},
                  [] { openOrTell(screens::breakUpGenerals); });
        addButton(buttons_, {"ui/wujiangwu/piliangchushou.png", {middle + apart, y}},
                  [] { openOrTell(screens::sellGenerals); });
    }
    CardModel* card = house_->main();
    const bool rises = WjwPublic::QiangHuaFlow(card) == WjwPublic::QIANGHUA_FLOW_ADVANCE;
    if (rises)
        addButton(buttons_, {"ui/wujiangwu/shengjie/sjjj.png", {middle, y}}, [this] { openPromotion(); });
    if (!card || !WjwPublic::canZhuangShen(card)) return;
    QXButton* rebirth =
        addButton(buttons_, {"ui/wujiangwu/wujiangzhuansheng.png", {middle, y}}, [this] { openRebirth(); });
    // Only the tip depends on the feature being open and the price being within reach. The button
    // is there regardless, and openRebirth checks the feature when it is tapped.
    if (!isOpen(Feature::rebirth) || !canPay(house_->rebirthPriceOf(*card), copiesOf(*card, house_->cards())))
        return;
    const float centre = rebirth->contentSize().width / 2;
    Node* tip = addPicture(rebirth, {"ui/wujiangwu/wujiangzhuanshengtip.png", {centre, 73}});
    // Up 4 and down 4 cancel out, so the endless movement does not drift.
    tip->runAction(repeatForever(sequence({moveBy(0.8f, {0, 4}), moveBy(0.8f, {0, -4})})));
}
