/*
 * Keeps the questions of the running scene, in the order they were last asked, and can send them
 * all again. Both public calls first drop what belongs to another scene, so a repeat never asks
 * for a screen that has gone.
 */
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
    const auto known = std::find_if(asked_.begin(), asked_.end(), [&](const Question& question) {
        return question.id == id && question.payload == payload;
    });
    // A repeated question moves to the end: A, B, A is kept as B, A.
    if (known != asked_.end()) asked_.erase(known);
    asked_.push_back({id, std::string(payload)});
}

void OpenQuestions::askAgain() {
    forgetOtherScreens();
    // Loops over a copy, so the loop holds even if sending changes asked_.
    const std::vector<Question> asked = asked_;
    for (const Question& question : asked)
        sendPayload(question.id, question.payload, {Await::never, {}, Road::Ordinary});
}
