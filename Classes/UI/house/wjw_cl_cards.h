#pragma once
// Where the player ticks those who are to teach the chosen general, and sees what they are worth to him.

#include "Classes/UI/house/wu_jiang_wu.h"

class CardPicker;
class WjwNameHead;

class WjwCLCards : public engine::Layer {
  public:
    static WjwCLCards* create(WuJiangWu& screen) { return engine::make<WjwCLCards>(screen); }
    using Layer::init;
    bool init(WuJiangWu& screen);
    CardPicker* cards() const { return cards_; }

  private:
    void showLesson(const std::vector<int>& teachers);
    void playerChanged(const ObjectPropUpdate&);
    void confirm();
    void showWayToTeachers();

    WuJiangWu* screen_ = nullptr;
    CardPicker* cards_ = nullptr;
    WjwNameHead* head_ = nullptr;
    engine::Node* sums_ = nullptr;
};
