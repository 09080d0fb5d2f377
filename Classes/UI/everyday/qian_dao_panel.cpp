/*
 * Draws the sign-in calendar from what MissionMgr knows. The cells and the general on show are
 * built once in init(), while the stamps and the papers with the last and next gifts hang on two
 * nodes of their own. setState empties and refills those two, on entering and whenever a sign-in
 * is answered. Days count from 1 throughout.
 */
#include "Classes/UI/everyday/qian_dao_panel.h"

#include "Classes/UI/card/qx_card.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/model/card_model.h"
#include "Classes/model/mission_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/util/amount_text.h"

namespace {

constexpr engine::Size calendarSize{1000, 620}, cell{88, 132};
constexpr int inRow = 6;
constexpr engine::Vec2 firstCell{302, 450}, countAt{0, -47};

const MissionMgr& calendar() { return *models().getMissionMgr(); }

bool isGeneral(const PairObject& gift) {
    return gift.id > 0 && ModelMgr::getContainerType(gift.id) == CONTAINER_CARD;
}

// Without a gap, from the first day on.
int claimedDays() { return std::min(calendar().getQianDaoRewardIndex(), calendar().getQianDaoTotalDay()); }

// Six days to a row, rows going down. Day 8 is column 1 of row 1: {302 + 88, 450 - 132} = {390,
// 318}.
engine::Vec2 cellOf(int day) {
    return firstCell + engine::Vec2{cell.width * static_cast<float>((day - 1) % inRow),
                                    -cell.height * static_cast<float>((day - 1) / inRow)};
}

}  // namespace

Gains QXQianDaoPanel::giftsOf(int day) {
    Gains gifts;
    addGain(gifts, gain::coins, calendar().getQianDaoRewardMoney(day));
    addGain(gifts, gain::ingots, calendar().getQianDaoRewardRMB(day));
    for (const PairObject& goods : calendar().getQianDaoRewardItems(day))
        addGain(gifts, goods.id, goods.value);
    return gifts;
}

// A general before all else, then ingots, then goods, then coins.
PairObject QXQianDaoPanel::bestOf(int day) {
    // The general is sought first among all gifts, so his place in the list does not matter.
    const Gains gifts = giftsOf(day);
    const auto general = std::find_if(gifts.begin(), gifts.end(), isGeneral);
    if (general != gifts.end()) return *general;
    for (const PairObject& gift : gifts)
        if (gift.id == gain::ingots) return gift;
    for (const PairObject& gift : gifts)
        if (gift.id != gain::coins) return gift;
    // By now only coins can be left, or nothing, which gives an empty pair.
    return gifts.empty() ? PairObject{} : gifts.front();
}

bool QXQianDaoPanel::init() {
    HubWindow::init();
    board_ = addWindow(this, calendarSize, gameText("SIGN_TITLE"));
    for (int day = 1; day <= calendar().getQianDaoTotalDay(); ++day) addDay(day);
    addGeneral();
    progress_ = engine::Node::create();
    board_->addChild(progress_);
    stamps_ = engine::Node::create();
    // Order 1 keeps the stamps above the cells, which lie on the same board.
    board_->addChild(stamps_, 1);
    onReply<MessageId::ActorActivityResultAck>(this, &QXQianDaoPanel::signedIn);
    return true;
}

void QXQianDaoPanel::addDay(int day) {
    constexpr engine::Vec2 dayAt{0, 45}, belowCaption{0, 9};
    constexpr engine::Size frame{84, 126};
    const PairObject gift = bestOf(day);
    // A day without a gift leaves its place empty; the days after it do not move up, as cellOf
    // goes by the day alone.
    if (gift.value <= 0) return;
    const engine::Vec2 at = cellOf(day);
    addPanel(board_, at, frame);
    // A general has a frame around him and sits 9 lower, to leave the caption above him free.
    const engine::Vec2 iconAt = isGeneral(gift) ? at - belowCaption : at;
    if (isGeneral(gift)) addPicture(board_, {"ui/public/kuang_on.png", iconAt})->setScale(0.84f);
    engine::Node* icon = QXModelIcon::getModelIcon(gift.id, 0, false);
    // Wide icons shrink to 64, small ones keep their size: 128 wide gives 0.5, 50 wide stays at 1.
    icon->setScale(std::min(1.0f, 64 / icon->contentSize().width));
    icon->setPosition(iconAt);
    board_->addChild(icon);
    const std::string number = std::to_string(calendar().getQianDaoAccDayByIndex(day));
    addText(board_, gameText("SIGN_DAY") + number, at + dayAt, look::heading.sized(17));
    // A single piece goes without a number, and the "x" is put only before ids above 0.
    if (gift.value > 1)
        addText(board_, (gift.id > 0 ? "x" : "") + amountText(gift.value), at + countAt,
                look::body.sized(16));
}

void QXQianDaoPanel::addGifts(const std::string& title, int day, engine::Vec2 at) {
    constexpr engine::Size size{224, 222};
    constexpr float left = 18, titleBelowTop = 28, firstLine = 152, step = 30, room = size.width - 2 * left;
    engine::Node* paper = addPanel(progress_, at, size, PanelKind::parchment);
    shrinkToFit(addText(paper, title, {size.width / 2, size.height - titleBelowTop}, look::paperHeading),
                room);
    float y = firstLine;
    for (const PairObject& gift : giftsOf(day)) {
        const std::string name = gainName(gift.id);
        // A gift without a name is passed over and takes no line.
        if (name.empty()) continue;
        shrinkToFit(addLeftText(paper, name + " x" + amountText(gift.value), {left, y}, look::paper), room);
        y -= step;
    }
}

// The last general of the calendar, as he can be one day.
void QXQianDaoPanel::addGeneral() {
    constexpr engine::Vec2 titleAt{896, 464}, cardAt{896, 306};
    constexpr float scale = 0.62f, room = 180;
    constexpr CardGrowth grown{60, 6, 1, 0};
    PairObject general;
    // Each general found replaces the one before, so the last in the calendar stays. Without any,
    // the id is not above 0 and no card is shown.
    for (int day = 1; day <= calendar().getQianDaoTotalDay(); ++day)
        if (const PairObject best = bestOf(day); isGeneral(best)) general = best;
    if (general.id <= 0) return;
    // A model made for this card alone, so the growth set below touches none of the player's own
    // generals.
    const auto model = engine::Ref<CardModel>::adopt(new CardModel(general.id));
    model->setCardLevel(grown.level);
    model->setStarLevel(grown.star);
    model->setReBirthCount(grown.rebirths);
    // Worked out after level, stars and rebirths are set; keep that order.
    model->setDmg(model->CalcDmgBaseValue());
    model->setMaxHP(model->CalcHPBaseValue());
    addText(board_, gameText("SIGN_GENERAL"), titleAt, look::heading.sized(20).wrapped(room));
    QXCard* card = QXCard::create(model, {true, true, true});
    card->setScale(scale);
    card->setPosition(cardAt);
    board_->addChild(card);
}

void QXQianDaoPanel::onEnter() {
    HubWindow::onEnter();
    // Drawn on each entry rather than in init(), so that a calendar shown again is up to date.
    setState();
}

// At midnight, for whoever has the calendar open.
void QXQianDaoPanel::signedIn(const ActorActivityResultAck& result) {
    // Answers about other activities arrive here too and are left alone.
    if (result.nactivityid() == MissionMgr::signInActivity) setState();
}

// What has just come is stamped before the player's eyes, once.
void QXQianDaoPanel::setState() {
    constexpr engine::Vec2 lastAt{134, 416}, nextAt{134, 180}, daysAt{522, 62};
    // Everything drawn below hangs on these two nodes. Without emptying them, each call would lay
    // a second set over the first, and stamps() would count too many.
    progress_->removeAllChildren();
    stamps_->removeAllChildren();
    MissionMgr& missions = *models().getMissionMgr();
    const int claimed = claimedDays(), next = claimed + 1;
    addText(progress_, gameText("ACC_DAY_QIANDAO", {missions.getQianDaoAccDay()}), daysAt, look::good);
    if (claimed > 0) addGifts(gameText("TODAY_SIGN_REWARD"), claimed, lastAt);
    // After the last day there is no next gift, and its paper is left out.
    if (next <= missions.getQianDaoTotalDay())
        addGifts(gameText("NEXT_DAY_SIGN_REWARD", {missions.getQianDaoAccDayByIndex(next)}), next, nextAt);
    for (int day = 1; day <= claimed; ++day) {
        // The same test as in addDay, so no stamp lands on an empty place. stamps() can thus be
        // less than the days claimed.
        if (bestOf(day).value <= 0) continue;
        engine::Sprite* stamp = addStamp(stamps_, cellOf(day) + countAt);
        // Just the newest stamp falls, after a wait of 0.4 seconds; the earlier ones are there at
        // once.
        if (day == claimed && missions.getNewQianDaoPrize()) strike(stamp, stampSeconds);
    }
    // Cleared after the stamps are made, so the next redraw shows this one lying still.
    missions.setNewQianDaoPrize(false);
}
