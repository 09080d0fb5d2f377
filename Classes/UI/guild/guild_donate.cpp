/*
 * Lets a member give coins, ingots, points, equipment or materials to the guild. The table of
 * kinds drives both the rows and the giving: amounts are typed in the row and sent from here,
 * while equipment and materials open a picker that covers the page and sends its own request.
 * Either way the answer comes to given(), which thanks the player, closes the picker and asks for
 * the guild anew. Only one gift may be under way at a time, as gift_ names just the last one.
 */
#include "Classes/UI/guild/guild_donate.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/UI/guild/amount_field.h"
#include "Classes/UI/guild/guild_goods.h"
#include "Classes/UI/guild/guild_summary.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_net.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"

using engine::Node;

namespace {

constexpr int things = 0;  // no attribute counts them
constexpr engine::Size rowSize = {624, 94};

}  // namespace

// One row of the page. The attribute decides how it behaves: a real one gives an amount field and
// a limit to compare with, while "things" leads to a picker.
struct GuildDonate::Kind {
    Gift gift;
    const char *icon, *name, *owned;
    int attribute, unit;  // what one typed unit stands for
    const char* unitName;
};

// Coins are typed in units of 10000, so a typed 3 means 30000 coins; the other kinds count singly.
// The order here is the order on the page, whereas rows_ is indexed by the value of Gift.
const std::array<GuildDonate::Kind, 5> GuildDonate::kinds = {
    {{Gift::coins, "ui/public/i_tongqian.png", "GUILD_DONATE_MONEY", "GUILD_CUR_MONEY", ACTOR_PROP_COINS,
      10000, "GUILD_DONATE_UNIT"},
     {Gift::ingots, "ui/public/i_yinliang.png", "GUILD_DONATE_RMB", "GUILD_CUR_RMB", ACTOR_PROP_RMB, 1, ""},
     {Gift::points, "ui/public/wujiangdian.png", "GUILD_DONATE_CARDPOINT", "GUILD_CUR_CARDPOINT",
      ACTOR_PROP_CARD_POINTS, 1, ""},
     {Gift::equipment, "ui/allian/donate/maizhuangebei.png", "TXT_EQUIP", "GUILD_CUR_EQUIP", things, 1, ""},
     {Gift::materials, "ui/allian/donate/maicailiao.png", "TXT_CAILIAO", "GUILD_CUR_CAILIAO", things, 1,
      ""}}};

// The gift must be in kinds, because the result of the search is used without a check.
// Gift::generals has no entry and must not be passed.
const GuildDonate::Kind& GuildDonate::kindOf(Gift gift) {
    return *std::find_if(kinds.begin(), kinds.end(), [gift](const Kind& kind) { return kind.gift == gift; });
}

bool GuildDonate::init(GuildControlerPtr controler) {
    constexpr float aboutY = 562, firstRow = 476, between = 100;
    controler_ = std::move(controler);
    page_ = addGuildPage(this);
    addText(page_, gameText("GUILD_GIVE_ABOUT"), {guildPageSize.width / 2, aboutY}, look::quiet.wrapped(600));
    // The five rows stand at 476, 376, 276, 176 and 76.
    float y = firstRow;
    for (const Kind& kind : kinds) {
        addRow(page_, kind, y);
        y -= between;
    }
    // Comes after the loop because it writes into the labels that addRow() stores in rows_.
    refresh();
    onReply<MessageId::ObjectPropUpdate>(this, &GuildDonate::playerChanged);
    onReply<MessageId::GangDonateRes>(this, &GuildDonate::given);
    onUnanswered(this, {MessageId::GangDonateRes}, &GuildDonate::clearView);
    return true;
}

void GuildDonate::addRow(Node* page, const Kind& kind, float y) {
    constexpr float middle = rowSize.height / 2, iconAt = 50, textAt = 100, line = 24, buttonAt = 546,
                    room = 196;
    Node* panel = addPanel(page, {guildPageSize.width / 2, y}, rowSize);
    Row& row = rows_[static_cast<size_t>(kind.gift)];
    addPicture(panel, {kind.icon, {iconAt, middle}})->setScale(0.8f);
    addLeftText(panel, gameText(kind.name), {textAt, middle + line}, look::heading.sized(22));
    row.owned = addLeftText(panel, {}, {textAt, middle}, look::body.sized(18));
    shrinkToFit(addLeftText(panel, describeRate(kind.gift), {textAt, middle - line}, look::quiet.sized(16)),
                room);
    // Equipment and materials get no field, so field() returns null for them and showGain() has
    // nothing to show.
    if (kind.attribute != things) addAmount(panel, kind);
    addButton(panel,
              {kind.attribute == things ? "ui/allian/donate/xuanze.png" : "ui/allian/donate/juanxian.png",
               {buttonAt, middle}},
              [this, gift = kind.gift] { give(gift); });
}

void GuildDonate::addAmount(Node* panel, const Kind& kind) {
    constexpr engine::Vec2 at = {358, 58}, gainAt = {386, 20};
    constexpr engine::Size frame = {108, 44}, field = {94, 36};
    constexpr size_t digits = 7;
    Row& row = rows_[static_cast<size_t>(kind.gift)];
    addPicture(panel, {"ui/allian/donate/shurukuang.png", at});
    addLeftText(panel, *kind.unitName ? gameText(kind.unitName) : "", {at.x + frame.width / 2 + 2, at.y},
                look::body.sized(16));
    row.gain = addText(panel, {}, gainAt, look::good.sized(16));
    row.amount = AmountField::create(field, digits, [this, gift = kind.gift] { showGain(gift); });
    row.amount->setAnchor({0.5f, 0.5f});
    row.amount->setPosition(at);
    panel->addChild(row.amount);
}

int64_t GuildDonate::typed(Gift gift) const {
    // Widened before multiplying: seven digits of coins can reach 9999999 * 10000 = 99999990000,
    // far beyond 32 bits. The gift must have an amount field.
    return static_cast<int64_t>(field(gift)->value()) * kindOf(gift).unit;
}

// More than the player has earns nothing.
void GuildDonate::showGain(Gift gift) {
    const Row& row = rows_[static_cast<size_t>(gift)];
    if (!row.amount) return;
    const int64_t amount = typed(gift);
    const bool isShort = amount > attribute(kindOf(gift).attribute);
    row.gain->setText(amount == 0 ? ""
                      : isShort   ? gameText("GUILD_TOO_MUCH")
                                  : describeGain(contributionOf(gift, amount)));
    row.gain->setColour(isShort ? look::red : look::green);
}

void GuildDonate::refresh() {
    for (const Kind& kind : kinds) {
        // Amounts are read from the player's attributes; equipment and materials have none, so
        // they are counted in the models.
        const int owned = kind.attribute != things       ? attribute(kind.attribute)
                          : kind.gift == Gift::equipment ? countSparePieces()
                                                         : countMaterials();
        rows_[static_cast<size_t>(kind.gift)].owned->setText(gameText(kind.owned) + howManyWan(owned));
        showGain(kind.gift);
    }
}

void GuildDonate::give(Gift gift) {
    constexpr int pointsAtOnce = 100;
    // While an answer is awaited nothing is sent and no picker opens, so gift_ still names the
    // gift that the answer is about.
    if (QXNet::instance()->isWaitTheMsg(MessageId::GangDonateRes)) return;
    const Kind& kind = kindOf(gift);
    // Has to come before typed(), which would reach through a null field for equipment and
    // materials.
    if (kind.attribute == things) return openPicker(gift);
    const int64_t amount = typed(gift);
    if (amount <= 0) return popTip(gameText("GUILD_NOT0"));
    // Points go in whole hundreds only: 250 leaves a remainder of 50 and is refused, 300 passes.
    if (gift == Gift::points && amount % pointsAtOnce) return popTip(gameText("GENERALPOINT_FZB"));
    if (gift == Gift::points && amount > attribute(kind.attribute))
        return popTip(gameText("GENERALPOINT_NENOUGH"));
    if (gift == Gift::coins && !canPay(Currency::coins, amount)) return;
    if (gift == Gift::ingots && !canPay(Currency::ingots, amount)) return;
    GangDonate request;
    const auto value = static_cast<int>(amount);
    if (gift == Gift::coins) request.set_money(value);
    if (gift == Gift::ingots) request.set_rmb(value);
    if (gift == Gift::points) request.set_cardpoint(value);
    // If the gift was not sent, the typed amount and gift_ stay as they are.
    if (!sendGift(request)) return;
    gift_ = howManyWan(value) + " " + gameText(kind.name);
    field(gift)->setText({});  // a second tap gives nothing more
}

void GuildDonate::openPicker(Gift gift) {
    // Removes a picker that is still open, since picker_ can hold just one.
    clearView();
    gift_ = gameText(kindOf(gift).name);
    const auto leave = [this] { clearView(); };
    if (gift == Gift::equipment)
        picker_ = GuildEquip::create(leave);
    else
        picker_ = GuildCaiLiao::create(leave);
    page_->setVisible(false);
    addChild(picker_);
}

void GuildDonate::clearView() {
    page_->setVisible(true);
    // Works without a picker, too. The member is cleared before the node is removed, so picker()
    // no longer returns it by then.
    if (picker_) std::exchange(picker_, nullptr)->removeFromParent();
    refresh();
}

void GuildDonate::given(const GangDonateRes& answer) {
    if (!raiseResultCode(answer.rescode())) return;
    // Taken and emptied in one step, so the name is used for one answer only. Without a name the
    // general thanks are shown.
    const std::string gift = std::exchange(gift_, {});
    std::string thanks = gift.empty()
                             ? gameText("GUILD_DONATE_SUCCESS")
                             : fillText(gameText("GUILD_GAVE"), {gift, howManyWan(answer.contrub())});
    // Only a rise is announced. An equal or lower position in the answer leaves the stored one
    // alone until the guild is asked for again.
    if (answer.position() > controler_->getMyGangRes().position()) {
        thanks += gameText("GUILD_DONATE_ZWTS") + controler_->getGuildTitle().getTitle(answer.position());
        controler_->setPosition(answer.position());  // so that nobody tells it a second time
    }
    popTip(thanks);
    clearView();
    controler_->showInfo(true);
}
