#pragma once
// Plain panels of the system above the whole window: messages, questions, pages. The game goes on under
// them. Drawn on an area 768 points high, whatever the window's size.

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/input/touch.h"
#include "engine/scene/node.h"

namespace engine {

struct Panel {
    std::string title, text;
    // A single answer is given by a tap anywhere.
    std::vector<std::string> answers;
    std::function<void(int answer)> answered;
    // Frame pixels from the top left. Without it the panel stands in the middle and takes every touch.
    std::optional<Rect> area;
    // What stands there in place of the text, made for that width. It scrolls where it is higher than its
    // room.
    std::function<Node*(float width)> content = nullptr;
};

class Panels {
  public:
    // Pictures to stretch behind panels and their answers. Where one is missing a plain colour does.
    void setPictures(std::string back, std::string button);

    int show(Panel panel);
    void setContent(int id, std::function<Node*(float width)> content);
    void close(int id);
    void closeAll() { open_.clear(); }
    bool empty() const { return open_.empty(); }

    // True when a panel takes the finger, at that many frame pixels from the top left.
    bool touch(TouchPhase phase, int finger, Vec2 pixel);
    void draw();
    // For scripted play: from the lowest to the topmost, in points that `toPixel` explains.
    std::vector<const Node*> nodes() const;
    Vec2 toPixel(Vec2 point) const;

  private:
    struct Open {
        int id;
        Panel panel;
        Ref<Node> node;
        Node* text;
        float textTop, textRoom;
        std::vector<Node*> buttons;
    };
    struct Held {
        int panel;
        Vec2 start, last;
    };
    Open build(int id, Panel panel) const;
    Open* find(int id);
    Open* at(Vec2 point);
    Vec2 toPoint(Vec2 pixel) const;
    Size area() const;
    void scroll(Open& open, float by) const;
    void tap(const Open& open, Vec2 point);

    std::string backPicture_, buttonPicture_;
    std::vector<Open> open_;
    std::map<int, Held> held_;
    int lastId_ = 0;
};

Panels& panels();

}  // namespace engine
