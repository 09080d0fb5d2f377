#pragma once
// How many cards there are and how many the bag holds; red when there are too many. It shows the player's own
// and can buy room for more, or the numbers that it is told, first at once and later by
// "NOTIFY_CARDNUM_UPDATEINFO".

#include <optional>

#include "engine/scene/node.h"

class ObjectPropUpdate;
class QXButton;
class QXMarkupTextBox;

struct CardNumsData {
    int count = 0, capacity = 0;
};

class CardNums : public engine::Node {
  public:
    static CardNums* create() { return create(std::nullopt, true); }
    static CardNums* create(std::optional<CardNumsData> told, bool canExpand);
    using Node::init;
    bool init(std::optional<CardNumsData> told, bool canExpand);

    // Of the button that buys room.
    void setBtnPritory(int priority);
    void roleInfoChange();

  private:
    void show(const CardNumsData& numbers);
    void tell(const CardNumsData& numbers);
    void playerChanged(const ObjectPropUpdate&) { roleInfoChange(); }
    void cardGone(const int&) { roleInfoChange(); }
    void buyRoom();

    std::optional<CardNumsData> told_;
    QXMarkupTextBox* text_ = nullptr;
    QXButton* expand_ = nullptr;
};
