#pragma once
// A number made of pictures, that can roll towards a new value. Its position is its lower left corner, the
// middle of its lower edge or its lower right corner, as it is aligned.

#include "engine/scene/node.h"
#include "engine/text/pieces.h"

enum NumberAlign { NumberAlignLeft, NumberAlignCenter, NumberAlignRight };
// How much a rolling number changes in a frame: all its digits move.
enum NumberSpeed { ANIMSPEED_1 = 1, ANIMSPEED_10 = 11, ANIMSPEED_100 = 111, ANIMSPEED_1000 = 1111 };

class UINumber : public engine::Node {
  public:
    // The picture holds the ten digits side by side. Null when it cannot be loaded.
    static UINumber* create(const std::string& picture);
    bool init(const std::string& picture);

    void setNumber(int value, bool animate = false);
    int number() const { return target_; }
    // After setNumber(): the roll takes about that long.
    void setAnimSpeed(float seconds);
    void setAnimStep(NumberSpeed step) { step_ = step; }
    void stopAnim();
    bool isAnimStop() const { return !rolling_; }

    void setAlign(NumberAlign align) { setAnchor({static_cast<float>(align) / 2, 0}); }
    // Points between the digits.
    void setPadding(int padding);
    // Puts the digit before numbers that have fewer; it stands outside the number's own place.
    void setFillLength(int length, int digit);
    float getShowWidth() const;

    void onLeave() override;
    void update(float seconds) override;
    void draw(engine::Renderer& renderer, const engine::Affine& world) override;
    std::string shownText() const override { return std::to_string(shown_); }

  private:
    void show(int value);
    void setRolling(bool rolling);

    engine::Ref<engine::Texture> digits_;
    engine::Size digit_;
    std::vector<engine::Piece> pieces_;
    int shown_ = 0, target_ = 0, step_ = ANIMSPEED_1;
    int padding_ = 0, fillLength_ = 0, fillDigit_ = 0;
    bool rolling_ = false;
};
