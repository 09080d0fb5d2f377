// All generals side by side, each as his card and as he fights: they should be told apart at this size.
// Needs the tables of a player who is in the game.

#include <set>

#include "Classes/UI/card/qx_card.h"
#include "Classes/UI/workbench/pages.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/card_model.h"
#include "engine/anim/animation.h"

using namespace engine;

namespace workbench {
namespace {

constexpr int generals = 30, inRow = 8;
constexpr Vec2 first{54, 690}, step{102, -186}, figureBelow{0, -92};

class GeneralsPage : public Node {
  public:
    static GeneralsPage* create() { return make<GeneralsPage>(); }
    bool init() override {
        constexpr float cardScale = 0.31f;
        for (int id = 1; id <= generals; ++id) {
            if (QXCard* card = QXCard::createModelCard(id, true))
                put(this, card, place(id))->setScale(cardScale);
        }
        return true;
    }
    void onEnter() override {
        Node::onEnter();
        QXResMgr::registerNetResDownOKCallBack(this, [this](unsigned) { addFigures(); });
        addFigures();
    }

  private:
    static Vec2 place(int id) {
        const int at = id - 1;
        return first + Vec2{step.x * static_cast<float>(at % inRow), step.y * static_cast<float>(at / inRow)};
    }
    // They arrive one after the other.
    void addFigures() {
        constexpr float figureScale = 0.62f;
        for (int id = 1; id <= generals; ++id) {
            if (shown_.count(id)) continue;
            const auto model = Ref<CardModel>::adopt(new CardModel(id));
            const auto group = static_cast<unsigned>(std::max(model->getCardAnimID(), 0));
            const std::string file = group ? QXResMgr::instance()->getZipGroupPath(group) : "";
            Animation* figure = file.empty() ? nullptr : Animation::create(file);
            if (!figure) continue;
            put(this, figure, place(id) + figureBelow)->setScale(figureScale);
            figure->setRepeating(true);
            figure->playSection("idle");
            shown_.insert(id);
        }
    }

    std::set<int> shown_;
};

}  // namespace

Node* generalsPage() { return GeneralsPage::create(); }

}  // namespace workbench
