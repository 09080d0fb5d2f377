/*
 * Builds the two pickers, one for spare equipment and one for materials, on a shared frame. Each
 * keeps its own choice, shows the gain after every change and turns the choice into a message when
 * the frame's button asks for gift(). The pickers do not close themselves after sending: the leave
 * callback serves the cancel button, and the owner removes them.
 */
#include "Classes/UI/guild/guild_goods.h"

#include <algorithm>

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_page_layer.h"
#include "Classes/UI/components/qx_stepper.h"
#include "Classes/UI/guild/guild_gifts.h"
#include "Classes/UI/guild/guild_summary.h"
#include "Classes/UI/icons/goods_icons.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/item_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/proto/Gang.pb.h"

using engine::Node;
using engine::Vec2;

namespace {

constexpr float middle = guildPageSize.width / 2;
constexpr float gainY = 112;

// The frame of both: a question above, what it earns and two buttons below.
template <class Picker>
Node* addFrame(Picker* picker, const char* question, const std::function<void()>& leave) {
    constexpr float questionY = 566, buttonY = 54, apart = 120;
    Node* page = addGuildPage(picker);
    addText(page, gameText(question), {middle, questionY}, look::heading);
    addButton(page, {"ui/allian/quxiao.png", {middle - apart, buttonY}}, leave);
    // The gift is put together at the moment of the tap, so it holds the latest choice. The picker
    // is captured as a plain pointer and has to outlive its button, which is placed on a page made
    // for it.
    addButton(page, {"ui/allian/donate/juanzeng.png", {middle + apart, buttonY}}, [picker, question] {
        const GangDonate gift = picker->gift();
        // With nothing chosen the question is repeated as a tip, and nothing is sent.
        if (gift.equip_size() + gift.item_size() == 0) return popTip(gameText(question));
        sendGift(gift);
    });
    return page;
}

void tellGain(engine::Label* label, Gift gift, int count) {
    // Without a choice the label explains the rate; from one piece on it tells the gain, which can
    // still be zero while the count is below a whole portion.
    label->setText(count > 0 ? describeGain(contributionOf(gift, count)) : describeRate(gift));
    label->setColour(count > 0 ? look::green : look::pale);
}

}  // namespace

bool GuildEquip::init(const std::function<void()>& leave) {
    constexpr size_t onPage = 16;
    constexpr engine::Size pageSize = {620, 400};
    constexpr Vec2 pagesAt = {14, 146}, dotsAt = {310, -6};
    constexpr int dotGap = 34;
    Node* page = addFrame(this, "GUILD_GIVE_EQUIP", leave);
    gain_ = addText(page, {}, {middle, gainY}, look::good);
    std::vector<int> pieces;
    for (const auto& [id, piece] : models().getEquipModel())
        if (piece->getCardDBId() < 1) pieces.push_back(id);
    if (pieces.empty()) addText(page, gameText("GUILD_NO_SPARE"), {middle, 340}, look::quiet);
    QXPageLayer* pages = QXPageLayer::create(pageSize.width, pageSize.height);
    pages->setPosition(pagesAt);
    pages->setSwipesFirst();
    // Each page starts 16 further on: 35 pieces make pages from 0, 16 and 32, the last with three
    // icons. Without pieces no page is added.
    for (size_t first = 0; first < pieces.size(); first += onPage) pages->addPage(createPage(pieces, first));
    pages->showDots(dotsAt, dotGap);
    page->addChild(pages);
    showGain();
    return true;
}

Node* GuildEquip::createPage(const std::vector<int>& pieces, size_t first) {
    constexpr size_t columns = 4, rows = 4;
    constexpr Vec2 firstAt = {85, 350}, step = {150, -98};
    Node* page = Node::create();
    for (size_t i = 0; i < columns * rows && first + i < pieces.size(); ++i) {
        const int id = pieces[first + i];
        EquipItem* icon = EquipItem::create([](QXTouchAbleSprite*) {});
        // Touches on the icon come back through nodeTouchEnded(), which is why the callback given
        // to create() is empty.
        icon->setUIDelegate(this);
        icon->setEquipModel(models().getEquipModelByEquipDBID(id), 0);
        // Four to a row: i = 5 is column 1, row 1, and so lands at 85 + 150 = 235 and 350 - 98 =
        // 252.
        icon->setPosition(firstAt + Vec2{step.x * static_cast<float>(i % columns),
                                         step.y * static_cast<float>(i / columns)});
        // Long names reach into the next row.
        page->addChild(icon, static_cast<int>(rows - i / columns));
        Node* mark = addPicture(icon, {"ui/allian/donate/xuanzhong.png",
                                       engine::Rect({}, icon->contentSize()).centre(), noTag, 0});
        mark->setVisible(false);
        // Kept by piece id, so toggle() finds the mark without knowing page or position.
        marks_[id] = mark;
    }
    return page;
}

void GuildEquip::nodeTouchEnded(Node* icon, engine::Touch*) {
    // The cast holds because createPage() sets this delegate on EquipItem icons only.
    toggle(static_cast<EquipItem*>(icon)->getEquipModel()->getDBId());
}

// The piece must have an icon here: for an unknown id marks_ would give a null node.
void GuildEquip::toggle(int pieceId) {
    const auto found = std::find(chosen_.begin(), chosen_.end(), pieceId);
    const bool isNew = found == chosen_.end();
    // New pieces go to the end and a second tap takes the piece out, so chosen_ has no duplicates
    // and keeps the order of the taps.
    isNew ? chosen_.push_back(pieceId) : void(chosen_.erase(found));
    marks_[pieceId]->setVisible(isNew);
    showGain();
}

void GuildEquip::showGain() { tellGain(gain_, Gift::equipment, static_cast<int>(chosen_.size())); }

GangDonate GuildEquip::gift() const {
    GangDonate gift;
    for (const int id : chosen_) {
        DonateItem& item = *gift.add_equip();
        item.set_id(id);
        // Each chosen id stands for one single piece.
        item.set_count(1);
    }
    return gift;
}

bool GuildCaiLiao::init(const std::function<void()>& leave) {
    constexpr engine::Size listSize = {620, 400};
    constexpr Vec2 listAt = {14, 138};
    constexpr float rowHeight = 68;
    Node* page = addFrame(this, "GUILD_GIVE_ITEMS", leave);
    gain_ = addText(page, {}, {middle, gainY}, look::good);
    for (const auto& [id, item] : models().getItemModel())
        if (isMaterial(*item)) items_.push_back(item);
    if (items_.empty()) addText(page, gameText("GUILD_NO_SPARE"), {middle, 340}, look::quiet);
    ListView* list =
        ListView::create(listSize, items_.size(), rowHeight, [this](Node* row, size_t i) { fill(row, i); });
    list->setPosition(listAt);
    page->addChild(list);
    showGain();
    return true;
}

void GuildCaiLiao::fill(Node* row, size_t index) {
    constexpr float countAt = 490, signs = 60, lift = 3;
    ItemModel* item = items_[index];
    const int id = item->getDBId();
    const float y = row->contentSize().height / 2 + lift;
    ItemSprite* icon = ItemSprite::create();
    icon->setItemModel(item, 0);
    icon->setNameVisible(false);
    fillRow(row, {item->getItemName(),
                  gameText("GUILD_CUR_MONEY") + std::to_string(item->getCount()),
                  icon,
                  nullptr,
                  {}});
    // Reading counts_ creates an entry of zero on first use. A row that is filled again starts
    // with the count chosen before.
    engine::Label* count = addText(row, std::to_string(counts_[id]), {countAt, y}, look::heading);
    engine::Sprite* less = engine::Sprite::create("ui/allian/donate/fangxianganniu.png");
    if (less) less->setFlipX(true);
    QXStepper* stepper =
        QXStepper::create({less, {-signs, 0}},
                          {engine::Sprite::create("ui/allian/donate/fangxianganniu.png"), {signs, 0}}, false);
    if (!stepper) return;
    stepper->setAnchor({0, 0});
    stepper->setPosition({countAt, y});
    // Limits the choice to what the player owned when the row was filled.
    stepper->setMaximum(item->getCount());
    stepper->setValue(counts_[id]);
    // Captures by copy, because the locals of fill() are gone when the event comes. The choice is
    // stored first, as the label then reads it back from counts_.
    stepper->on(engine::ControlEvent::valueChanged, [=](engine::Control*, engine::ControlEvent) {
        choose(id, static_cast<int>(stepper->value()));
        count->setText(std::to_string(counts_[id]));
    });
    row->addChild(stepper);
}

void GuildCaiLiao::choose(int itemId, int count) {
    counts_[itemId] = count;
    showGain();
}

void GuildCaiLiao::showGain() {
    int count = 0;
    // Adds up all materials before the rate is applied, so 3 of one and 2 of another count as 5
    // towards a portion.
    for (const auto& [id, chosen] : counts_) count += chosen;
    tellGain(gain_, Gift::materials, count);
}

GangDonate GuildCaiLiao::gift() const {
    GangDonate gift;
    for (const auto& [id, count] : counts_) {
        // Entries of zero stem from rows merely shown or from choices taken back, and do not
        // belong in the gift.
        if (count < 1) continue;
        DonateItem& item = *gift.add_item();
        item.set_id(id);
        item.set_count(count);
    }
    return gift;
}
