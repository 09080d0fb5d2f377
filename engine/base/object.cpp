#include "engine/base/object.h"

#include <vector>

namespace engine {
namespace {

std::vector<Object*>& frameObjects() {
    static std::vector<Object*>& objects = *new std::vector<Object*>;
    return objects;
}

}  // namespace

Object::~Object() {
    Tally::objects -= tallied_;
    if (!mark_) return;
    mark_->object = nullptr;
    if (mark_->watchers == 0) delete mark_;
}

LifeMark* Object::lifeMark() {
    if (!mark_) mark_ = new LifeMark{this};
    return mark_;
}

// Objects that hold each other in a long row would end in as many nested calls, and overflow the stack.
void Object::end() {
    constexpr int mostNested = 1000;
    static int nested = 0;
    static std::vector<Object*>& waiting = *new std::vector<Object*>;
    if (nested == mostNested) return waiting.push_back(this);
    ++nested;
    delete this;
    while (nested == 1 && !waiting.empty()) {
        Object* next = waiting.back();
        waiting.pop_back();
        delete next;
    }
    --nested;
}

void Object::autorelease() { frameObjects().push_back(this); }

void releaseFrameObjects() {
    // Destructors may hand further objects to the frame; they go in the same sweep.
    while (!frameObjects().empty()) {
        std::vector<Object*> ended;
        ended.swap(frameObjects());
        for (Object* object : ended) object->release();
    }
}

}  // namespace engine
