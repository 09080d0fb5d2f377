/*
 * Gives a test a fresh scene, steps time by hand and turns points into touches that go through the
 * real dispatcher. A press creates the touch that later moves and the lift with the same id go on
 * using.
 */
#pragma once
// A scene without pictures, and a finger that touches it.

#include <gtest/gtest.h>

#include "engine/app/director.h"
#include "engine/base/log.h"

namespace engine {

class Stage : public testing::Test {
  protected:
    Stage() : scene(Scene::create()) {
        director().replaceScene(scene);
        frame(1);  // later than the last touch of another test
    }
    // The scene is let go before the director shuts down, and what both leave behind is released
    // last.
    ~Stage() override {
        scene = nullptr;
        director().shutDown();
        releaseFrameObjects();
    }

    // Objects that neither a Ref nor the scene holds are gone after this.
    static void frame(float seconds = 1.0f / 30) {
        director().advance(seconds);
        releaseFrameObjects();
    }
    static void frames(int count) {
        while (count-- > 0) frame();
    }

    // Touches count y from the top, tests from the bottom.
    static Vec2 raw(Vec2 point) { return {point.x, director().windowSize().height - point.y}; }
    void press(Vec2 point, int id = 0) {
        if (fingers.size() <= size_t(id)) fingers.resize(size_t(id) + 1);
        fingers[size_t(id)] = Touch::create(id, raw(point));
        touches().dispatch(TouchPhase::began, {fingers[size_t(id)]});
    }
    void move(Vec2 point, int id = 0) { send(TouchPhase::moved, point, id); }
    void lift(Vec2 point, int id = 0) { send(TouchPhase::ended, point, id); }
    void cancel(Vec2 point, int id = 0) { send(TouchPhase::cancelled, point, id); }
    void tap(Vec2 point) {
        press(point);
        lift(point);
    }

    static Node* box(float width, float height) {
        Node* node = Node::create();
        node->setContentSize({width, height});
        return node;
    }

    Ref<Scene> scene;

  private:
    // Needs an earlier press with this id, which is also the index.
    void send(TouchPhase phase, Vec2 point, int id) {
        fingers[size_t(id)]->moveTo(raw(point));
        touches().dispatch(phase, {fingers[size_t(id)]});
    }
    std::vector<Ref<Touch>> fingers;
};

}  // namespace engine
