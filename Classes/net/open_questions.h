#pragma once
// What the open screen has asked the servers. When answers may have been lost, all of it is asked again, and
// the screen hears the new answers as it heard the first.

#include <string>
#include <string_view>
#include <vector>

#include "Classes/net/message_id.h"
#include "engine/scene/layer.h"

class OpenQuestions {
  public:
    // The same question counts once, where it was asked last: a screen shows the last answer.
    void remember(MessageId id, std::string_view payload);
    void askAgain();

  private:
    struct Question {
        MessageId id;
        std::string payload;
    };
    void forgetOtherScreens();

    engine::Weak<engine::Scene> scene_;
    std::vector<Question> asked_;
};
