/*
 * Blocks touches from the moment it is made active, but stays invisible for the first 0.7 seconds,
 * so that a quick reply passes without a flicker. setQXActive() starts and stops a repeating
 * step(), which turns the wheel, adds up the time and, once the delay is over, shows the layer
 * with the number of the awaited message.
 */
#include "Classes/UI/components/qx_net_loading_view.h"

#include "Classes/model/game_global.h"
#include "Classes/net/qx_net.h"
#include "engine/anim/animation.h"
#include "engine/app/director.h"
#include "engine/text/label.h"

namespace {

constexpr float stepSeconds = 0.1f, wheelSeconds = 1.0f / 15;
constexpr float hiddenSeconds = 0.7f;
constexpr float idBelowCentre = 153;
constexpr int quietOpacity = 120;  // nothing for the player to read

std::string hexadecimal(MessageId id) {
    // Eight digits for 32 bits, and the closing zero: 255 becomes "ff".
    char text[9];
    std::snprintf(text, sizeof text, "%x", static_cast<unsigned>(id));
    return text;
}

}  // namespace

QXNetLoadingView* QXNetLoadingView::create() { return engine::make<QXNetLoadingView>(); }

bool QXNetLoadingView::init() {
    setTouchPriority(priority);
    setVisible(false);
    const engine::Vec2 centre = engine::windowCentre();
    wheel_ = engine::Animation::create("ui/loading/loading.sam");
    if (!wheel_) return false;
    wheel_->setPosition(centre);
    wheel_->setManual(true);
    wheel_->setRepeating(true);
    wheel_->playSection("juhua");
    addChild(wheel_);
    id_ = engine::Label::create(
        "", {"serif", 15, {100, 20}, engine::Align::centre, engine::VerticalAlign::centre});
    id_->setAnchor({0.5f, 0.5f});
    id_->setPosition({centre.x, centre.y - idBelowCentre});
    id_->setOpacity(quietOpacity);
    addChild(id_);
    return true;
}

void QXNetLoadingView::setQXActive(bool active) {
    // Also when nothing changes: a repeated true starts the delay anew, yet does not hide what is
    // already shown.
    seconds_ = 0;
    if (active == active_) return;
    active_ = active;
    setTouchEnabled(active);
    if (active) return schedule("step", stepSeconds, [this](float seconds) { step(seconds); });
    unschedule("step");
    setVisible(false);
}

void QXNetLoadingView::step(float seconds) {
    // A fixed amount for each step of 0.1 seconds, so the wheel turns at two thirds of its own
    // speed.
    wheel_->advance(wheelSeconds);
    seconds_ += seconds;
    if (seconds_ < hiddenSeconds) return;
    setVisible(true);
    // A tip in the middle tells why it takes long.
    wheel_->setVisible(!GameGlobal::instance()->getPopingTips());
    const auto awaited = QXNet::instance()->getWaitTheMsg();
    id_->setText(awaited ? hexadecimal(*awaited) : "");
}
