#pragma once
// The way from the town to the talk. It blinks when something was said, and shows the two newest lines for a
// moment.

#include "Classes/proto/Chat.pb.h"
#include "engine/scene/node.h"

class QXButton;
class RapidRes;
struct ShortResp;

namespace engine {
class Label;
}

class QXChatEntry : public engine::Node {
  public:
    static QXChatEntry* create() { return engine::make<QXChatEntry>(); }
    bool init() override;
    void onEnter() override;

    // How many lines are to be seen.
    void switchStep(int step);
    int step() const { return step_; }

    // Something was said since the player last looked, also on another visit to the town.
    static inline bool status = false;

  private:
    void chatActoin();
    void touchUpInsideAction();
    void showIcon();
    void loginAnswered(const RapidRes&) { showIcon(); }
    void serverFound(const ShortResp& reply);
    void heard(const ChatMessage& arrived);

    static constexpr int boxes = 2;
    QXButton* icon_ = nullptr;
    engine::Node* boxes_[boxes] = {};
    engine::Label* texts_[boxes] = {};  // the newest below
    int step_ = 0;
};

// As much of the text as fits, in whole characters.
std::string shortened(const std::string& text, float size, float width);
