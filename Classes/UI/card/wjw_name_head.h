#pragma once
// The head, the name and the experience of the general whom a screen is about.

#include "engine/scene/node.h"

class CardHead;
class CardModel;
class QXExpBar;
class QXMarkupTextBox;

namespace engine {
class Sprite;
}

// What a general has learnt, and behind it what he would have learnt with the gain that is planned.
class WjwExpBarPreView : public engine::Node {
  public:
    static WjwExpBarPreView* create() { return engine::make<WjwExpBarPreView>(); }
    bool init() override;
    // Of the way to the next level, in percent.
    void setPercent(int current, int preview);

    // Plays gains, level-ups included: current()->addExpData(QXExpData::create(30, 2), true).
    QXExpBar* current() const { return current_; }
    QXExpBar* preview() const { return preview_; }

  private:
    QXExpBar *current_ = nullptr, *preview_ = nullptr;
};

class WjwNameHead : public engine::Node {
  public:
    static WjwNameHead* create() { return engine::make<WjwNameHead>(); }
    bool init() override;
    // His head, his name with the level and what follows it, and his experience. Null: nobody.
    void show(CardModel* card, const std::string& afterLevel = {});
    void setHead(CardModel* card);
    void setName(const std::string& markup);
    // There is no bar before the first call.
    void setPercent(int current, int preview);
    WjwExpBarPreView* bar() const { return bar_; }

    // The frame behind them.
    void setBgScaleX(float scale);
    void setBgScaleY(float scale);
    void setBGPosOffset(engine::Vec2 offset);

  private:
    engine::Sprite* frame_ = nullptr;
    CardHead* head_ = nullptr;
    QXMarkupTextBox* name_ = nullptr;
    WjwExpBarPreView* bar_ = nullptr;
};
