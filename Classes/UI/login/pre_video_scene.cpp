#include "Classes/UI/login/pre_video_scene.h"

#include "engine/action/actions.h"
#include "engine/app/director.h"
#include "engine/text/label.h"

namespace {

constexpr engine::ColourA sky{24, 32, 58, 255}, horizon{196, 104, 60, 255}, gold{244, 196, 96, 255};
constexpr float titleSize = 72, hintSize = 24, lanternSize = 120, riseSeconds = 1.2f, turnSeconds = 6;

engine::Label* addLine(engine::Node* parent, const std::string& text, float size, engine::Vec2 centre) {
    engine::Label* label = engine::Label::create(text, size);
    label->setAnchor({0.5f, 0.5f});
    label->setPosition(centre);
    parent->addChild(label);
    return label;
}

// Comes up to wherever the finger points.
class Lantern : public engine::Layer {
  public:
    static Lantern* create() { return engine::make<Lantern>(); }
    bool init() override {
        const engine::Size window = engine::director().windowSize();
        light_ = engine::ColourLayer::create(gold, {lanternSize, lanternSize});
        light_->setIgnoresAnchor(false);
        light_->setAnchor({0.5f, 0.5f});
        light_->setPosition({window.width / 2, 0});
        light_->runAction(engine::repeatForever(engine::rotateBy(turnSeconds, 360)));
        addChild(light_);
        rise({window.width / 2, window.height * 0.3f});
        setTouchEnabled(true);
        return true;
    }
    bool touchBegan(engine::Touch* touch) override {
        rise(touch->location());
        return true;
    }

  private:
    void rise(engine::Vec2 to) {
        constexpr int rising = 1;
        light_->stopActionByTag(rising);
        light_->runAction(engine::moveTo(riseSeconds, to))->setTag(rising);
    }
    engine::Node* light_ = nullptr;
};

}  // namespace

PreVideoScene* PreVideoScene::create() { return engine::make<PreVideoScene>(); }

bool PreVideoScene::init() {
    const engine::Size window = engine::director().windowSize();
    addChild(engine::ColourLayer::createGradient(sky, horizon));
    addChild(Lantern::create());
    addLine(this, "Lumbrasky", titleSize, {window.width / 2, window.height * 0.62f});
    addLine(this, "Touch the sky", hintSize, {window.width / 2, window.height * 0.1f});
    return true;
}
