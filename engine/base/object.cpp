#include "engine/base/object.h"

#include <vector>

namespace engine {
namespace {

std::vector<Object*>& frameObjects() {
    static std::vector<Object*> objects;
    return objects;
}

}  // namespace

Object::~Object() {
    if (!mark_) return;
    mark_->object = nullptr;
    if (mark_->watchers == 0) delete mark_;
}

LifeMark* Object::lifeMark() {
    if (!mark_) mark_ = new LifeMark{this};
    return mark_;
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
