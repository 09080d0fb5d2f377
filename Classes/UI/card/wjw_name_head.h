#pragma once
// The head and the name of the general whom a screen is about.

#include "engine/scene/node.h"

class CardHead;
class CardModel;
class QXMarkupTextBox;

class WjwNameHead : public engine::Node {
  public:
    static WjwNameHead* create() { return engine::make<WjwNameHead>(); }
    bool init() override;
    // Null: none.
    void setHead(CardModel* card);
    void setName(const std::string& markup);

  private:
    CardHead* head_ = nullptr;
    QXMarkupTextBox* name_ = nullptr;
};
