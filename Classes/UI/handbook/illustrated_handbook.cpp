/*
 * Shows the handbook of generals as a shelf with six to a row, greying those the player has never
 * owned. The card table is read once into generals_; each tab then filters it into shown_, reads
 * the owned cards and has the list build its rows from both. A tap on a general opens his page if
 * the list has been at rest for a moment and no other page is open. The close button doubles as
 * the mark for that: it is hidden while a page is open and comes back with the signal that it has
 * closed.
 */
#include "Classes/UI/handbook/illustrated_handbook.h"

#include <algorithm>

#include "Classes/UI/card/qx_card_detail.h"
#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/icons/card_head.h"
#include "Classes/config/json_config.h"
#include "Classes/model/card_model.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/new_card.h"
#include "Classes/model/qx_db.h"
#include "Classes/model/server_list.h"
#include "Classes/model/user_model.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "engine/app/director.h"
#include "engine/ui/menu.h"

namespace {

constexpr engine::Vec2 listAt{130, 66}, shelfAt{566, 356}, firstTabAt{66, 590};
constexpr engine::Size window{872, 580};
constexpr size_t columns = 6;
constexpr float columnWidth = 145, rowHeight = 150, tabStep = 84;
constexpr int tabs = 5;

std::vector<ModelNation> allGenerals() {
    std::vector<ModelNation> generals;
    int model = 0;
    for (const Json::Value& row : JsonConfig::instance()->readJsonConfig("card", true)) {
        // The model id is the row's place in the table, counted from 1. It must be counted before
        // rows are skipped: if row 3 is empty, row 4 is still model 4.
        ++model;
        const bool exists = !cellText(row, "name").empty();  // the table keeps places free
        if (exists && !CardModel::isManual(model) && model != CardModel::leaderless)
            generals.push_back({model, cellNumber(row, "nation_id"), cellNumber(row, "star_level")});
    }
    std::sort(generals.begin(), generals.end(), compareMn);
    return generals;
}

QXButton* createCardItem(int modelId, bool known) {
    constexpr engine::Vec2 headAt{65, 84}, nameAt{65, 17};
    constexpr float margin = 5;
    QXButton* item = QXButton::create("ui/illustratedhandbook/kapai_bg.png");
    const auto card = engine::Ref<CardModel>::adopt(new CardModel(modelId));
    CardHead* head = CardHead::createWithCardCm(card);
    head->setCardNameVisible(false);
    head->setPosition(headAt);
    item->addChild(head);
    engine::Label* name = addText(item, card->getCardName(), nameAt, look::paper.sized(17));
    shrinkToFit(name, item->contentSize().width - 2 * margin);
    if (known) return item;
    setGrey(head);
    // The head is made of several nodes, so its direct children are greyed one by one as well.
    for (const auto& part : head->children()) setGrey(part);
    return item;
}

}  // namespace

bool compareMn(const ModelNation& a, const ModelNation& b) {
    // More stars go first, then the lower id: a five-star model 12 stands before a four-star model
    // 3, but after a five-star model 7. Equal entries give false, as std::sort demands.
    return a.star_level != b.star_level ? a.star_level > b.star_level : a.modelId < b.modelId;
}

bool IllustratedHandbookView::init(bool fromScript) {
    fromScript_ = fromScript;
    generals_ = allGenerals();
    GameGlobal::instance()->setScreenDesign();
    addPicture(this, {"ui/public/bg_4.jpg", {512, 384}});
    addPicture(this, {"ui/illustratedhandbook/shelf.png", shelfAt});
    addTitle(this, gameText("HANDBOOK_TITLE"));
    list_ = ListView::create(window, 0, rowHeight,
                             [this](engine::Node* row, size_t index) { fillRow(row, index); });
    list_->setPosition(listAt);
    addChild(list_);
    addTabs();
    addSides(this, "IllustratedHandbookScene");
    close_ = addCloseButton(this, [this] { leave(); });
    // This needs generals_ and list_, so it comes after both are made.
    showInfo(0);
    // The update counts how long the list has been still; without it still_ would stay 0 and no
    // tap would open a general.
    scheduleUpdate();
    addFireSlot2Int();
    return true;
}

void IllustratedHandbookView::addTabs() {
    engine::Menu* menu = engine::Menu::create();
    menu->setPosition({});
    addChild(menu);
    // The index serves as picture number, tag and nation at once, with 0 for all. Tab 2 stands at
    // y = 590 - 2 * 84 = 422.
    for (int i = 0; i < tabs; ++i) {
        const std::string picture = "ui/illustratedhandbook/sort0" + std::to_string(i);
        const auto sprite = [&](const char* state) { return engine::Sprite::create(picture + state); };
        const auto choose = [this, menu, i] {
            // The chosen tab is the one switched off, so it can't be tapped again, and all others
            // are switched on.
            for (const auto& other : menu->children())
                if (auto* tab = dynamic_cast<engine::MenuItem*>(other.get()))
                    tab->setEnabled(tab->tag() != i);
            showInfo(i);
        };
        engine::MenuItem* tab =
            engine::MenuItem::create(sprite("_off.png"), sprite("_on.png"), sprite("_on.png"),
                                     [tapped = whileOnStage(this, choose)](engine::MenuItem*) { tapped(); });
        tab->setTag(i);
        tab->setEnabled(i != 0);  // one that is off looks chosen
        tab->setPosition(firstTabAt - engine::Vec2{0, tabStep * static_cast<float>(i)});
        menu->addChild(tab);
    }
}

void IllustratedHandbookView::showInfo(int nation) {
    const int role = savedLogin().nroleid();
    owned_ = QXDb::instance()->getOwnCards(role);
    // isKnown searches by halves and needs the ids in order. This must also be done before the
    // rows are set, since filling them asks isKnown.
    std::sort(owned_.begin(), owned_.end());
    shown_.clear();
    std::copy_if(generals_.begin(), generals_.end(), std::back_inserter(shown_),
                 [nation](const ModelNation& general) { return nation == 0 || general.nation_id == nation; });
    // Rounded up, so that a last row that isn't full counts: 13 generals give (13 + 5) / 6 = 3
    // rows, none give 0.
    list_->setRows((shown_.size() + columns - 1) / columns);
    list_->scrollToFirst();
}

void IllustratedHandbookView::fillRow(engine::Node* row, size_t index) {
    // The last row may be short: with 13 generals, row 2 begins at 12 and ends at 13, so it holds
    // one.
    const size_t first = index * columns, end = std::min(first + columns, shown_.size());
    for (size_t i = first; i < end; ++i) {
        const int model = shown_[i].modelId;
        QXButton* item = createCardItem(model, isKnown(model));
        // Items are placed by their middle: the first at 72.5, the sixth at 797.5. Six columns
        // take 870 of the window's 872.
        item->setPosition({columnWidth * (static_cast<float>(i - first) + 0.5f), rowHeight / 2});
        item->onTap([this, model](QXButton*) { openDetail(model); });
        row->addChild(item);
    }
}

void IllustratedHandbookView::update(float seconds) {
    // Any movement since the last frame starts the count again at 0.
    still_ = list_->offset() == lastOffset_ ? still_ + seconds : 0;
    lastOffset_ = list_->offset();
}

bool IllustratedHandbookView::isKnown(int modelId) const {
    return std::binary_search(owned_.begin(), owned_.end(), modelId);
}

void IllustratedHandbookView::openDetail(int modelId) {
    constexpr float rest = 0.3f;  // a tap right after scrolling was to stop the list
    if (still_ < rest) return;
    if (!close_->visible()) return;  // one is open: two fingers let go of two generals
    const auto card = newCard(modelId);
    close_->setVisible(false);
    addChild(QXCardDetail::create(card, isKnown(modelId)), 1);
}

void IllustratedHandbookView::onSlot2FireInt(SIGNAL_EVENT_MSG event, int value) {
    if (event == SIGNAL_EVENT_CARD_DETAIL_CLOSED && value == 1) close_->setVisible(true);
}

void IllustratedHandbookView::leave() const {
    constexpr int firstLevels = 6, firstTavern = 1001, wholeTavern = 1002;
    if (!fromScript_) return goHome();
    // From level 7 on the whole tavern is opened, up to level 6 the first one. This matters just
    // when a script opened the handbook; otherwise leaving leads home.
    const bool grown = attribute(ACTOR_PROP_LEVEL) > firstLevels;
    engine::openScreen(screens::activity, {grown ? wholeTavern : firstTavern});
}
