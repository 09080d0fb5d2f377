/*
 * Runs a timed tapping game on a table that the caller passes in. Each touch goes to meal_, whose
 * verdict moves the table, the bar and the course text, while update feeds it the elapsed time.
 * Either the last bite or the end of the time leads to eatOver, which waits a moment, removes the
 * layer and posts the share. The table is held by a plain pointer, so it must outlive this layer.
 */
#include "Classes/UI/guild_games/meal_layer.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/ui_number.h"
#include "Classes/UI/guild_games/banquet_table.h"
#include "Classes/util/qx_vol.h"
#include "engine/base/notices.h"
#include "engine/render/progress_bar.h"

using namespace engine;

namespace {

std::string picture(const char* name) { return std::string(banquetPictures) + name; }

}  // namespace

bool ChiBaoCiLayer::init(BanquetTable& table, int eatenPercent) {
    constexpr Vec2 clockAt = {446, 690}, secondsEnd = {598, 656}, barAt = {512, 626}, courseAt = {512, 590},
                   hintAt = {512, 548};
    constexpr int digits = 2;
    QXBlockTouchLayer::init();
    table_ = &table;
    meal_ = Meal(eatenPercent);
    addPicture(this, {picture("time.png").c_str(), clockAt});
    // The digits and the bar may fail to load; their pointers then stay null and later uses test
    // them, so the meal goes on without them.
    if ((seconds_ = UINumber::create(picture("daojishishuzi.png")))) {
        seconds_->setFillLength(digits, 0);
        seconds_->setAlign(NumberAlignRight);  // the 0 before a single digit takes the other's place
        seconds_->setPosition(secondsEnd);
        addChild(seconds_);
    }
    addPicture(this, {picture("jindukuang.png").c_str(), barAt});
    if ((bar_ = ProgressBar::create(Sprite::create(picture("jindu.png"))))) {
        bar_->fillFromLeft();
        bar_->setPosition(barAt);
        addChild(bar_);
    }
    course_ = addText(this, "", courseAt, look::heading);
    Node* hint = createBand(gameText("GUILD_SY_TIPS1"), look::title);
    hint->setAnchor({0.5f, 0.5f});
    hint->setPosition(hintAt);
    hint->runAction(repeatForever(sequence({scaleTo(0.25f, 1.08f), scaleTo(0.25f, 1)})));
    addChild(hint);
    table_->serve(meal_.course());
    showCourse();
    // Passing no time shows the countdown's first value at once instead of waiting for the first
    // frame.
    update(0);
    scheduleUpdate();
    return true;
}

// Several fingers eat faster.
void ChiBaoCiLayer::touchEnded(Touch* touch) {
    const Meal::Bite bite = meal_.tap();
    if (bite == Meal::tooLate) return;
    flash(toNode(touch));
    table_->take(bite, meal_.course());
    showCourse();
    if (bite == Meal::lastOfAll) eatOver();
}

void ChiBaoCiLayer::flash(Vec2 at) {
    constexpr float seconds = 0.3f;
    Sprite* light = addPicture(this, {picture("guangxiao.png").c_str(), at});
    light->setScale(0.5f);
    light->runAction(sequence({together({scaleTo(seconds, 1.3f), fadeOut(seconds)}), removeSelf()}));
}

void ChiBaoCiLayer::showCourse() {
    if (bar_) bar_->setPercentage(static_cast<float>(meal_.percentage()));
    // course() counts from 0, hence the 1 added; the minimum keeps the text from running past the
    // total.
    course_->setText(
        gameText("GUILD_SY_COURSE", {std::min(meal_.course() + 1, Meal::courses), Meal::courses}));
}

void ChiBaoCiLayer::update(float seconds) {
    meal_.pass(seconds);
    if (seconds_) seconds_->setNumber(meal_.secondsLeft());
    if (meal_.isOver()) eatOver();
}

// The fingers are still at it: what comes next waits until they rest.
void ChiBaoCiLayer::eatOver() {
    constexpr float rest = 1.2f;
    unscheduleUpdate();
    table_->clear();
    QXVol::playEffect(VOL_SUCCESS);
    scheduleOnce("rest", rest, [this](float) {
        // The reference keeps the layer alive through removeFromParent, which could otherwise
        // destroy it in the middle of this call.
        const Ref<ChiBaoCiLayer> self(this);
        const int share = meal_.share();
        removeFromParent();
        notices().post("_GAMEOVER", share);
    });
}
