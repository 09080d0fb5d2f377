#pragma once
// All equipment that the player owns, worn or not, one piece a row; one of them is chosen. The rows follow
// the models at each reload().

#include <functional>
#include <vector>

#include "Classes/UI/components/list_view.h"

class EquipModel;

class PieceList : public engine::Node {
  public:
    using Order = bool (*)(const EquipModel* a, const EquipModel* b);
    static constexpr float width = 340, rowHeight = 90;

    static PieceList* create(float height, Order order, int chosenId = 0) {
        return engine::make<PieceList>(height, order, chosenId);
    }
    using Node::init;
    bool init(float height, Order order, int chosenId);

    // Puts what else belongs there on the row of a piece.
    void onFill(std::function<void(engine::Node* row, const EquipModel& piece)> fill);
    // By the player's finger.
    void onChoice(std::function<void()> chosen) { chosen_ = std::move(chosen); }

    // Where the chosen piece has left, the one that takes its row is chosen.
    void reload();
    // Leaves out what generals wear.
    void showOnlyLoose(bool loose);
    // Null when the player owns none.
    EquipModel* chosen() const;
    const std::vector<int>& ids() const { return ids_; }

  private:
    void showChosen();
    void fillPiece(engine::Node* row, size_t index);

    Order order_ = nullptr;
    ListView* list_ = nullptr;
    std::vector<int> ids_;
    bool onlyLoose_ = false;
    size_t chosenRow_ = 0;
    int chosenId_ = 0;
    std::function<void(engine::Node*, const EquipModel&)> fill_;
    std::function<void()> chosen_;
};

// Whether a goes first. What strong generals wear, then by kind and worth.
bool qxCompareCardEm2(const EquipModel* a, const EquipModel* b);
// The highest rank first.
bool compareCardEm(const EquipModel* a, const EquipModel* b);
