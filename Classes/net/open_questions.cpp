#include "Classes/net/open_questions.h"

#include <algorithm>

#include "Classes/net/send.h"
#include "engine/app/director.h"

void OpenQuestions::forgetOtherScreens() {
    engine::Scene* scene = engine::director().runningScene();
    if (scene_.get() == scene) return;
    asked_.clear();
    scene_ = scene;
}

void OpenQuestions::remember(MessageId id, std::string_view payload) {
    forgetOtherScreens();
    const bool isKnown = std::any_of(asked_.begin(), asked_.end(), [&](const Question& question) {
        return question.id == id && question.payload == payload;
    });
    if (!isKnown) asked_.push_back({id, std::string(payload)});
}

void OpenQuestions::askAgain() {
    forgetOtherScreens();
    const std::vector<Question> asked = asked_;
    for (const Question& question : asked)
        sendPayload(question.id, question.payload, {Await::never, {}, Road::Ordinary});
}
