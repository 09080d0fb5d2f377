// One of everything that can be won. Needs the tables of a player who is in the game.

#include "Classes/UI/components/qx_ui_event_delegate.h"
#include "Classes/UI/icons/card_head.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/UI/icons/tips_sprite.h"
#include "Classes/UI/workbench/pages.h"
#include "Classes/model/card_model.h"

using namespace engine;

namespace workbench {
namespace {

// Shows rows of icons made from pairs of id and count, and writes the name of a touched one to the
// label at the top. addRow gives each icon two ways back to the page: a handler that looks the
// name up by id, and the page as delegate for double taps. The heads by stars and the row of tips
// are built separately and are not wired to the label. init makes the label before the rows, since
// their handlers write to it.
class IconsPage : public Node, public QXUIEventDelegate {
  public:
    static IconsPage* create() { return make<IconsPage>(); }
    bool init() override {
        report_ = addCaption(this, "Nothing tapped", {412, 724}, 24);
        addRow("Generals", 640, {{1, 0}, {2, 3}, {7, 0}, {5001, 12}, {5003, 1}});
        addStars();
        addRow("Goods", 400, {{3001, 0}, {3003, 3}, {2001, 0}, {2009, 2}, {2017, 0}, {4001, 0}, {4013, 5}});
        addRow("Others", 280, {{-1, 500}, {-2, 20}, {-3, 0}, {-4, 0}, {-8, 3}, {-9, 40}, {1500, 0}});
        addCaption(this, "Touch one", {80, 160});
        for (int i = 0; i < 4; ++i)
            put(this, TipsSprite::createWithResId(8001 + i, 3001 + i),
                {190 + 190 * static_cast<float>(i), 160});
        return true;
    }
    void nodeDoubleClick(Node*) override { report_->setText("Tapped twice"); }

  private:
    struct Prize {
        int id, count;
    };
    // Icons stand 95 apart from x = 190, so the seventh, i = 6, is at 760.
    static Vec2 place(size_t i, float y) { return {190 + 95 * static_cast<float>(i), y}; }
    void addRow(const char* name, float y, const std::vector<Prize>& prizes) {
        addCaption(this, name, {80, y});
        for (size_t i = 0; i < prizes.size(); ++i) {
            QXTouchAbleSprite* icon =
                put(this, QXModelIcon::getModelIcon(prizes[i].id, prizes[i].count), place(i, y));
            icon->setUIDelegate(this);
            // The id is copied into the handler, because the list of prizes is a temporary of the
            // call in init and does not live until a touch.
            icon->setMenuHandler(
                [this, id = prizes[i].id](auto*) { report_->setText(QXModelIcon::getName(id)); });
        }
    }
    void addStars() {
        addCaption(this, "By stars", {80, 520});
        for (int stars = 3; stars <= 8; ++stars) {
            // Six stars levels from 3 to 8 use the generals 9 to 14. The level is set before the
            // head is made from the card.
            const auto card = Ref<CardModel>::adopt(new CardModel(stars + 6));
            card->setStarLevel(stars);
            put(this, CardHead::createWithCardCm(card), place(static_cast<size_t>(stars - 3), 520));
        }
    }

    Label* report_ = nullptr;
};

}  // namespace

Node* iconsPage() { return IconsPage::create(); }

}  // namespace workbench
