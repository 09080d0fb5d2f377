/*
 * Leads the player through one lesson at a time, as a layer over a screen. open() attaches the
 * guide and calls trigger(), which asks teach() or a script's function for the next step and gets
 * it back through setguidedata(). update() keeps trying to begin that step; once its place is
 * there, showStep() draws it and listens for the event that ends it, and goOn() triggers the one
 * after. Steps that run out of time leave through exceptionFinsih(). While it is on the screen the
 * guide is known to the rest of the game through global().gGuide, which onEnter() sets and
 * onLeave() clears.
 */
#include "Classes/guide/steps/qx_guide.h"

#include <algorithm>

#include "Classes/UI/components/qx_layer_hollow.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/battle/view/game_layer.h"
#include "Classes/battle/view/game_scene.h"
#include "Classes/config/qx_config.h"
#include "Classes/guide/guide_bubble.h"
#include "Classes/guide/guide_nodes.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/guide/steps/lesson.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/new_card.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "engine/anim/animation.h"
#include "engine/app/director.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/script/script_engine.h"

namespace {

constexpr char finished[] = "NOTIFY_GUIDE_TRIGGER_FINISH";

QX2GuideManager& overlays() { return *QX2GuideManager::getInstance(); }

// How the live tutorial's fingers show each kind of step, and the event that ends it.
constexpr struct {
    // Looked up by the value of StepKind, so the rows must keep the order of that enum. The kinds
    // with an empty event end by a notice, by time or at once.
    GuideKind shownAs;
    const char* event;
} kinds[] = {{GuideKind::talk, "touch_screen"},
             {GuideKind::tap, "click_rect"},
             {GuideKind::drag, "drag_rect"},
             {GuideKind::box, "contain_rect"},
             {GuideKind::wait, ""},
             {GuideKind::wait, ""},
             {GuideKind::wait, ""},
             {GuideKind::wait, ""}};

// What the game tells both tutorials by the live one's name for it.
constexpr std::pair<int, const char*> events[] = {
    {GUIDE_NOTIFY_ID_INBATTLE, "in_battle"},
    {GUIDE_NOTIFY_ID_DESTORYBUILD, "destory_build"},
    {GUIDE_NOTIFY_ID_BUILDOCCUPY, "build_occupy"},
    {GUIDE_NOTIFY_ID_REPAIRFINISH, "repair_finish"},
    {GUIDE_NOTIFY_ID_CHEST, "get_chest"},
    {GUIDE_NOTIFY_ID_SKILLHEAL, "need_heal_80"},
    {GUIDE_NOTIFY_ID_SKILLHEAL2, "need_heal_50"},
    {GUIDE_NOTIFY_ID_GAMEWIN, "game_win"},
    {GUIDE_NOTIFY_ID_GAMEWINANIMFINISH, "game_win_anim_finish"},
    {GUIDE_NOTIFY_ID_GAMEWINBUTTON, "game_win_button"},
    {GUIDE_NOTIFY_ID_CARDSTRENGTHANIMFINISH, "finish_card_upgrade"},
    {GUIDE_NOTIFY_ID_MAINLAYERSTATEOK, "main_layer_start_ok"}};

// A wait takes its event from the notice it names. A notice that is not in the table gives an
// empty name; such a step ends through hear() or by its time limit.
const char* eventOf(const QXGuideData& step) {
    if (step.kind != StepKind::wait) return kinds[static_cast<int>(step.kind)].event;
    for (const auto& [id, event] : events)
        if (id == step.m_notify_id) return event;
    return "";
}

QX2GuideData shown(const QXGuideData& step) {
    QX2GuideData data;
    data.kind = kinds[static_cast<int>(step.kind)].shownAs;
    data.trigger = eventOf(step);
    // Empty rectangles are dropped, so that the count below tells whether the step has the places
    // it needs.
    const auto add = [&data](const engine::Rect& rect) {
        if (rect.size.width > 0 && rect.size.height > 0) data.areas.push_back({rect, fromNothing});
    };
    // How many places the kind cannot do without. A drag that has just one of its two is shown as
    // a wait, yet the event that ends it stays the drag's, as it was set before.
    size_t needed = 0;
    if (step.kind == StepKind::click) {
        needed = 1;
        add(step.m_rect_touch);
    } else if (step.kind == StepKind::drag) {
        needed = 2;
        add(step.m_rect_tbegin);
        add(step.m_rect_tend);
    } else if (step.kind == StepKind::box) {
        needed = 1;
        add(step.m_rect_tend);
    } else {
        for (const auto& about : step.guideRects) add(about->area);
    }
    // Who is not told where may do it anywhere.
    if (data.areas.size() < needed) data.kind = GuideKind::wait;
    // A wait that holds touches is shown as talk but keeps the event of the wait, so a touch on
    // the screen does not end it. A tap or drag without its place is left out by the last test.
    if (data.kind == GuideKind::wait && step.m_event_shield && !needed) data.kind = GuideKind::talk;
    return data;
}

}  // namespace

QXGuideRect* QXGuideRect::Create(const engine::Rect& area, int direction, const std::string& text) {
    auto* rect = new QXGuideRect;
    rect->autorelease();
    rect->area = area;
    // The direction is later used as an index into the four sides in addLabel(), so it is forced
    // into range here.
    rect->direction =
        static_cast<GUIDE_ARROW_DIR>(std::clamp<int>(direction, GEL_ARROW_DIR_UP, GEL_ARROW_DIR_RIGHT));
    rect->text = text;
    return rect;
}

// Null when no lesson runs.
QXGuide* QXGuide::GetRunGuide() { return global().gGuide; }
int QXGuide::GetActivitiesType() { return GetRunGuide() ? GetRunGuide()->getKeyValue() : 0; }
std::string QXGuide::getResPath() { return QX2GuideManager::getResPath(); }

void QXGuide::FinishClickForLua() {
    QXGuide* guide = GetRunGuide();
    // Counts only while a click step is on show; a call at any other time changes nothing.
    if (guide && guide->begun_ && guide->step_->kind == StepKind::click) guide->goOn();
}

void QXGuide::FinishGetCardForLua() { tellLesson(GUIDE_NOTIFY_ID_GETCARD); }

void QXGuide::open(engine::Node* screen, const std::string& trigger, const std::string& script) {
    constexpr int overHud = 7, aboveEverything = 2000, tag = 7;
    if (!QXConfig::instance()->getGuideOpen() || !screen) return;
    // Closing the running guide, which may be this one, or leaving the old parent could drop the
    // last reference.
    const engine::Ref<QXGuide> self = this;
    if (QXGuide* running = GetRunGuide()) running->close();
    removeFromParent();
    // The script defines the function that trigger() calls by name, so it has to run first.
    if (!script.empty()) engine::scripts().runText(script, trigger);
    trigger_ = trigger;
    // A script that is given goes before a lesson of the same name: with lesson_ null, trigger()
    // turns to the script.
    lesson_ = script.empty() ? findLesson(trigger) : nullptr;
    next_ = 0;
    // The battle is remembered from the start, so that halt() lets go on the same one it stopped.
    // It is null outside a battle.
    owner_ = global().gLayer;
    // A guide may be opened again, and without this it would hear each notice twice.
    engine::notices().ignore(this, finished);
    engine::notices().observe<LessonEvent>(this, finished, [this](const LessonEvent& event) { hear(event); });
    // Comes before the first step, because acts find the guide through GetRunGuide(), which
    // onEnter() sets.
    screen->addChild(this, global().gScene ? overHud : aboveEverything, tag);
    this->trigger();
}

void QXGuide::onEnter() {
    GuideOverlay::onEnter();
    global().gGuide = this;
    overlays().setGuideLayer(this);
    setTouchEnabled(true);
    scheduleUpdate();
}

void QXGuide::onLeave() {
    closeHollowRect();
    // A lesson may be left between lookAt() and lookBack(), so the view is put back at once, with
    // no time for the movement.
    if (global().gLayer) global().gLayer->zoom({}, 1, 0);
    // Another guide may have taken the place already, and its entry must stay.
    if (global().gGuide == this) global().gGuide = nullptr;
    if (overlays().getGuideLayer() == this) overlays().setGuideLayer(nullptr);
    // The scene may live on, and hear what is done in the next one.
    dropStep();
    GuideOverlay::onLeave();
}

void QXGuide::trigger() {
    // The next step may close the guide, and the old step is replaced during this call. Both are
    // held until it returns.
    const engine::Ref<QXGuide> self = this;
    const engine::Ref<QXGuideData> present = step_;
    if (lesson_) return teach(*lesson_, *this);
    // The function is given the guide and is expected to call setguidedata(). If there is no such
    // function, the present step stays.
    if (engine::scripts().isFunction(trigger_))
        engine::scripts().call(trigger_, {engine::ScriptValue(this, "QXGuide")}, 0);
}

void QXGuide::setguidedata(QXGuideData* step) {
    // Held before the old step is dropped, since it may be the same object.
    const engine::Ref<QXGuideData> incoming = step;
    dropStep();
    if (!step) return close();
    step_ = step;
    // Set now, so that a plain trigger() asks for the following number. exceptionFinsih() may
    // replace it before that.
    next_ = step->next;
    step->m_time_delta = 0;
    // What it waits for may happen at once.
    if (step->kind == StepKind::wait) begin();
}

void QXGuide::dropStep() {
    // Listening starts in showStep(), so there is something to end only after the step has begun.
    // The event's name is taken from step_, which is why that is cleared last.
    if (begun_) engine::notices().ignore(this, eventOf(*step_));
    if (node_) node_->removeFromParent();
    if (labels_) labels_->removeFromParent();
    node_ = nullptr;
    labels_ = nullptr;
    step_ = nullptr;
    begun_ = false;
}

void QXGuide::close() {
    constexpr int menuTag = 1111;
    const engine::Ref<QXGuide> self = this;
    // The dialog is closed separately because dropStep() leaves it: between two steps the words
    // stay until the next one begins.
    dropStep();
    closeDialog();
    // The battle's menu lets it go on by itself.
    if (halted_ && global().gScene && !global().gScene->childByTag(menuTag)) halt(false);
    engine::notices().ignore(this, finished);
    // The script's function is taken away, so its name does not start an old lesson again.
    if (!lesson_ && engine::scripts().isFunction(trigger_)) engine::scripts().set(trigger_, {});
    removeFromParent();
}

void QXGuide::halt(bool halted) {
    halted_ = halted;
    // The battle may be gone by now; then only the flag changes.
    if (const auto battle = owner_.hold()) battle->pauseForGuide(halted);
}

void QXGuide::update(float seconds) {
    // Beginning or ending the step may put another in its place, so this one is held for the whole
    // frame.
    const engine::Ref<QXGuideData> step = step_;
    if (!step) return;
    step->m_time_delta += seconds;
    if (!begun_)
        begin();
    else if (step->m_time_end > 0 && step->m_time_delta > step->m_time_end)
        exceptionFinsih();
}

// What a step is about may still be on its way to the screen.
void QXGuide::begin() {
    // Seconds to go on looking after the delay. A step with after(0.2f) is tried from 0.2 to 5.2
    // seconds; then it goes to its orElse() number, or the lesson closes if it has none.
    constexpr float patience = 5;
    const float late = step_->m_time_delta - step_->m_time_init;
    if (late < 0) return;
    if (step_->begin(*this)) return showStep();
    if (late < patience) return;
    engine::log("QXGUIDE Exception " + trigger_ + " skip ");
    if (step_->m_exception_id >= 0) return exceptionFinsih();
    close();
}

void QXGuide::showStep() {
    begun_ = true;
    step_->m_time_delta = 0;
    // Stopping the battle and letting it go on show nothing, so the next step is fetched at once.
    if (step_->kind == StepKind::pause || step_->kind == StepKind::resume) {
        halt(step_->kind == StepKind::pause);
        return goOn();
    }
    const QX2GuideData data = shown(*step_);
    node_ = QX2GuideNode::create(data, *this);
    addChild(node_);
    labels_ = engine::Node::create();
    // Above the node with the fingers, and removed together with it when the step is dropped.
    addChild(labels_, 1);
    for (const auto& about : step_->guideRects) addLabel(*about);
    if (!data.trigger.empty()) engine::notices().observe(this, data.trigger, [this](const auto&) { goOn(); });
}

void QXGuide::addLabel(const QXGuideRect& about) {
    constexpr float gap = 12;
    // From the place towards its words, by direction.
    constexpr engine::Vec2 sides[] = {{0, -1}, {0, 1}, {1, 0}, {-1, 0}};
    if (about.text.empty()) return;
    engine::Node* label = createBand(about.text, look::heading.wrapped(300));
    const engine::Size window = engine::director().windowSize(), size = label->contentSize(),
                       area = about.area.size;
    const engine::Vec2 side = sides[about.direction], middle = about.area.centre();
    // Keeps the whole label in the window. With 300 of 1000 its centre stays between 150 and 850.
    // If the label is larger than the window, the upper bound is raised to the lower one, as clamp
    // needs them in order.
    const auto place = [](float at, float half, float room) {
        return std::clamp(at, half, std::max(half, room - half));
    };
    label->setAnchor({0.5f, 0.5f});
    // Half of both sizes and the gap: beside a place 100 wide, a label 200 wide has its centre 162
    // from the middle. On the other axis the side is 0 and the centres line up.
    label->setPosition(
        {place(middle.x + side.x * ((area.width + size.width) / 2 + gap), size.width / 2, window.width),
         place(middle.y + side.y * ((area.height + size.height) / 2 + gap), size.height / 2, window.height)});
    labels_->addChild(label);
}

// Until the step begins, nobody knows what may be touched.
bool QXGuide::touchBegan(engine::Touch* touch) {
    return step_ && !begun_ ? step_->m_event_shield : GuideOverlay::touchBegan(touch);
}

int QXGuide::getWaitNotifyID() const {
    return step_ && begun_ && step_->kind == StepKind::wait ? step_->m_notify_id : GUIDE_NOTIFY_ID_INVALID;
}

void QXGuide::hear(const LessonEvent& event) {
    if (!isWaitForNotify(event.id)) return;
    // Set before going on, so that the next step already sees the new value.
    setKeyValue(event.value);
    goOn();
}

void QXGuide::goOn() {
    // An event that comes before the step is on show does not count for it.
    if (begun_) trigger();
}

void QXGuide::exceptionFinsih() {
    // Without a number of its own, the way out is the step's usual next one, which next_ already
    // holds.
    if (step_->m_exception_id >= 0) next_ = step_->m_exception_id;
    trigger();
}

// A lesson may go on in the words about the victory; whatever comes before is over.
void QXGuide::battleEnded(bool won) {
    // Bounds the skipping, in case a lesson's numbers lead round in a circle.
    constexpr int most = 200;
    const engine::Ref<QXGuide> self = this;
    const auto isAfterVictory = [this] {
        // Relies on the notices about the victory having neighbouring numbers, from the win to its
        // button.
        return step_->kind == StepKind::wait && step_->m_notify_id >= GUIDE_NOTIFY_ID_GAMEWIN &&
               step_->m_notify_id <= GUIDE_NOTIFY_ID_GAMEWINBUTTON;
    };
    // Goes by the way out of each step. In Chapter1Point1 a victory at step 11 passes 12, 13 and
    // 15, whose orElse() leads to 100, the wait for the button. Records and acts of the skipped
    // steps still happen, but a halt among them does not stop the battle, as only update() begins
    // it.
    if (won)
        for (int skipped = 0; step_ && !isAfterVictory() && skipped < most; ++skipped) exceptionFinsih();
    if (!step_) return;
    if (!won || !isAfterVictory()) return close();
    // A step that waits for the win itself has got it now. Later ones go on waiting for their own
    // notice.
    if (step_->m_notify_id == GUIDE_NOTIFY_ID_GAMEWIN) trigger();
}

void QXGuide::showHeroDialog(const std::string& text, const std::string& picture, const std::string& name,
                             int side) {
    closeDialog();
    QX2GuideTalkData talk;
    // The name stands in gold before the white text; without a name its part is left out.
    talk.content = (name.empty() ? "" : "<f c=golden s=24 />" + name + ": ") + "<f c=white s=24 />" + text;
    talk.image = picture;
    talk.side = side == ICON_SHOW_RIGHT ? QX2GuideTalkData::right : QX2GuideTalkData::left;
    dialog_ = engine::Node::create();
    addChild(dialog_, 1);
    addGuideBubble(dialog_, talk,
                   global().gScene ? static_cast<float>(global().getScreenFixBottomHeight(false)) : 0);
}

void QXGuide::showHeroDialogGuider(const std::string& text, int side) {
    showHeroDialog(text, "adviser.png", QXLuaCallCpp::getLangConfig(0), side);
}

void QXGuide::showHeroDialogPlayer(const std::string& text, int side) {
    constexpr int looks = 4;
    // The look is in the lowest byte: 0x0103 gives 3 and "wanjia_003.png". Values outside 1 to 4
    // give the first picture.
    const int look = attribute(ACTOR_PROP_LOOK) & 0xff;
    showHeroDialog(text, "wanjia_00" + std::to_string(look >= 1 && look <= looks ? look : 1) + ".png",
                   QXLuaCallCpp::getCurUserName(), side);
}

void QXGuide::showHeroDialogGeneral(const std::string& text, int cardModel) {
    // Made just to learn the name; if there is no such card, the words appear without one.
    const engine::Ref<CardModel> general = newCard(cardModel);
    showHeroDialog(text, "general_" + std::to_string(cardModel) + ".png", general ? general->getName() : "",
                   ICON_SHOW_RIGHT);
}

void QXGuide::showTwoFingers(const std::string& section) {
    engine::Animation* fingers = engine::Animation::create(getResPath() + "anim/fingermove/fingermove.sam");
    // The fingers hang on the step's labels, so they vanish with the step. If no step is on show
    // there is nowhere to put them.
    if (!fingers || !labels_) return;
    fingers->setPosition(engine::windowCentre());
    fingers->setRepeating(true);
    fingers->playSection(section);
    labels_->addChild(fingers);
}

void QXGuide::closeDialog() {
    // The member is cleared before the node is removed, so a second call finds nothing to do.
    if (const engine::Ref<engine::Node> dialog = std::exchange(dialog_, nullptr)) dialog->removeFromParent();
}

void QXGuide::setHollowRect(const engine::Rect& hole) {
    constexpr engine::ColourA night{0, 0, 0, 102};
    constexpr float nightBeside = 104;
    // Created once; later calls only move the hole.
    if (!hollow_) {
        hollow_ = QXLayerHollow::create(night, hole);
        addChild(hollow_, -1);
    }
    hollow_->setHollowRect(hole);
    platform().setMengColor(0, 0, 0, nightBeside);
}

void QXGuide::closeHollowRect() {
    if (!hollow_) return;
    std::exchange(hollow_, nullptr)->removeFromParent();
    // Takes back the colour that setHollowRect() gave the platform. That is not part of this node,
    // so it would stay after the guide has left; onLeave() therefore calls this as well.
    platform().setMengColor(0, 0, 0, 0);
}
