/*
 * Turns lessons written as data into steps that the guide can run. The small builders and places
 * at the end of the chain, such as tap() and picture(), only describe: a place is a function that
 * is called when its step begins. teach() takes the number the guide has reached, finds that step,
 * follows its detours, sends its records and flags, and hands over a TaughtStep before it runs the
 * acts. The lessons are joined in one list on first use, and both the guide and its steps point
 * into that list, so it must not change afterwards.
 */
#include "Classes/guide/steps/lesson.h"

#include <algorithm>

#include "Classes/UI/card/qx_card.h"
#include "Classes/battle/view/game_layer.h"
#include "Classes/model/game_global.h"
#include "Classes/net/qx_net.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "Classes/util/text.h"
#include "engine/app/seen.h"

namespace {

// No width or no height is how a place says that it is not there.
bool isEmpty(const engine::Rect& rect) { return rect.size.width <= 0 || rect.size.height <= 0; }

// The first of that kind, or else the first of all.
template <class Wanted>
engine::Rect cardSeen(Wanted wanted, bool orAny = true) {
    const auto cards = engine::seenNodes(
        [](const engine::Node& node) { return dynamic_cast<const QXCard*>(&node) != nullptr; });
    for (const engine::Seen& card : cards)
        if (wanted(*static_cast<const QXCard*>(card.node))) return card.node->worldBox();
    // With orAny false an empty box means that no card matched, which spareGeneral() needs in
    // order to try something else.
    return cards.empty() || !orAny ? engine::Rect() : cards.front().node->worldBox();
}

// Looks for its place when its time has come.
class TaughtStep : public QXGuideData {
  public:
    // The number is passed in because plan.number is -1 for steps that merely follow. Without
    // then(), step 16 goes on to 17.
    TaughtStep(const LessonStep& plan, int number)
        : QXGuideData(plan.kind, number, plan.nextNumber < 0 ? number + 1 : plan.nextNumber), plan_(plan) {
        m_notify_id = plan.notice;
        m_time_init = plan.delay;
        m_time_end = plan.longest;
        // Left at -1, a step that runs out of time goes on to its next number, while one whose
        // place never appears closes the lesson.
        m_exception_id = plan.otherwise;
        if (plan.holdsTouches) m_event_shield = true;
    }

    // False means "not there yet", and the guide asks again. Both places are checked before
    // anything is set, so a failed try leaves no rectangle or dialog behind.
    bool begin(QXGuide& guide) override {
        const engine::Rect from = plan_.from ? plan_.from(guide) : engine::Rect(),
                           to = plan_.to ? plan_.to(guide) : engine::Rect();
        if ((plan_.from && isEmpty(from)) || (plan_.to && isEmpty(to))) return false;
        m_rect_touch = m_rect_tbegin = from;
        // A box has just one place, given as from, but it is shown from the end rectangle.
        m_rect_tend = kind == StepKind::box ? from : to;
        // The words of a drag stand at its target. The rectangle is added even without words,
        // since its area may still be pointed out.
        if (plan_.from)
            addGuideRect(
                QXGuideRect::Create(plan_.to ? to : from, plan_.side, text(plan_.wordsBeside, guide)));
        // The dialog outlives its step, so a step without words has to take away what was said
        // before.
        guide.closeDialog();
        if (plan_.words < 0) return true;
        if (plan_.general > 0)
            guide.showHeroDialogGeneral(text(plan_.words, guide), plan_.general);
        else if (plan_.playerSpeaks)
            guide.showHeroDialogPlayer(text(plan_.words, guide), QXGuide::ICON_SHOW_RIGHT);
        else
            guide.showHeroDialogGuider(text(plan_.words, guide), QXGuide::ICON_SHOW_LEFT);
        return true;
    }

  private:
    static std::string text(int row, const QXGuide& guide) {
        return row < 0 ? std::string() : fillText(QXLuaCallCpp::getLangConfig(row), {guide.getKeyString()});
    }

    // A reference into the list that findLesson() keeps. A lesson built on the spot would be gone
    // before its step ends.
    const LessonStep& plan_;
};

const LessonStep* findStep(const Lesson& lesson, int wanted) {
    // Starts at -1 so that the first step is 0. A step marked as(100) moves the count, and the
    // next one without a number is 101. If two share a number, the first is found.
    int number = -1;
    for (const LessonStep& step : lesson.steps) {
        number = step.number < 0 ? number + 1 : step.number;
        if (number == wanted) return &step;
    }
    return nullptr;
}

void bringAbout(const LessonStep& step) {
    if (step.mainRecord) QXNet::instance()->sendClientLogRecordReq(step.mainRecord, step.subRecord);
    for (const int flag : step.done) global().closeGuideStep(flag);
    for (const int flag : step.due) global().setGuideStep(flag, true);
}

LessonStep ofKind(StepKind kind, Spot from = {}, Spot to = {}) {
    LessonStep step;
    step.kind = kind;
    step.from = std::move(from);
    step.to = std::move(to);
    return step;
}

}  // namespace

LessonStep any(Spot about) { return ofKind(StepKind::anyKey, std::move(about)); }
LessonStep tap(Spot at) { return ofKind(StepKind::click, std::move(at)); }
LessonStep drag(Spot from, Spot to) { return ofKind(StepKind::drag, std::move(from), std::move(to)); }
LessonStep box(Spot around) { return ofKind(StepKind::box, std::move(around)); }
// No event ends this kind; its time limit does, and then the following step comes.
LessonStep rest(float seconds) { return ofKind(StepKind::delay).atMost(seconds); }
LessonStep pan(Pan way) {
    constexpr float longest = 30;
    // Ends when the map reports its end, or after 30 seconds. A wait without delay begins while it
    // is being handed over, so the node that holds the fingers exists by the time the act runs.
    return wait(way == Pan::up ? GUIDE_NOTIFY_ID_SCREENMOVETOP : GUIDE_NOTIFY_ID_SCREENMOVEDOWN)
        .atMost(longest)
        .does([way] { QXGuide::GetRunGuide()->showTwoFingers(way == Pan::up ? "1" : "2"); });
}
LessonStep lookAt(Spot place) {
    // The step lasts as long as the zoom, so the next one comes when the view has arrived. If the
    // place is not there, the view stays and the time passes all the same.
    constexpr float near = 1.6f, seconds = 0.8f;
    return rest(seconds).does([place = std::move(place)] {
        const engine::Rect seen = place(*QXGuide::GetRunGuide());
        if (global().gLayer && !isEmpty(seen)) global().gLayer->zoom(seen.centre(), near, seconds);
    });
}
LessonStep lookBack() {
    constexpr float seconds = 0.8f;
    return rest(seconds).does([] {
        if (global().gLayer) global().gLayer->zoom({}, 1, seconds);
    });
}
LessonStep halt() { return ofKind(StepKind::pause); }
LessonStep goOn() { return ofKind(StepKind::resume); }
LessonStep wait(int notice, Spot about) {
    LessonStep step = ofKind(StepKind::wait, std::move(about));
    step.notice = notice;
    return step;
}
LessonStep finish() {
    // Never shown: teach() closes the guide in its place, but still sends its records and flags
    // and runs its acts.
    LessonStep step;
    step.isLast = true;
    return step;
}

Spot picture(const std::string& pathEnd) {
    return [pathEnd](const QXGuide&) {
        // Kept in a variable because the result points into it.
        const std::vector<engine::Seen> seen = engine::seenNodes();
        const engine::Seen* found = engine::findPicture(seen, pathEnd);
        return found ? found->node->worldBox() : engine::Rect();
    };
}

Spot area(float x, float y, float width, float height) {
    return [=](const QXGuide&) { return engine::Rect(x, y, width, height); };
}

Spot general() {
    return [](const QXGuide&) {
        constexpr int strong = 4;
        return cardSeen([](const QXCard& card) { return card.getStar() >= strong; });
    };
}

Spot spareGeneral() {
    return [](const QXGuide& guide) {
        const auto isSpare = [](const QXCard& card) {
            return card.getCardModel()->getFightFlag() == CardModel::free;
        };
        const engine::Rect spare = cardSeen(isSpare, false);
        return isEmpty(spare) ? general()(guide) : spare;
    };
}

const Lesson* findLesson(const std::string& trigger) {
    // Built once and never changed, so pointers to its lessons stay good. The screens' lessons
    // come first and win if a trigger occurs twice.
    static const std::vector<Lesson> lessons = [] {
        std::vector<Lesson> all = screenLessons(), battles = battleLessons();
        std::move(battles.begin(), battles.end(), std::back_inserter(all));
        return all;
    }();
    const auto found = std::find_if(lessons.begin(), lessons.end(),
                                    [&](const Lesson& lesson) { return lesson.trigger == trigger; });
    return found == lessons.end() ? nullptr : &*found;
}

void teach(const Lesson& lesson, QXGuide& guide) {
    int number = guide.getStep();
    const LessonStep* step = findStep(lesson, number);
    const auto detour = [&guide](const LessonStep& from) {
        // The first condition that holds decides; -1 means that the step itself is taken.
        const auto taken = std::find_if(from.detours.begin(), from.detours.end(),
                                        [&guide](const auto& way) { return way.first(guide); });
        return taken == from.detours.end() ? -1 : taken->second;
    };
    // The step a detour leads to may have detours of its own. lessonOver is 1000, which no step
    // has, so the search ends with null and the guide closes. Detours must not lead round in a
    // circle.
    for (int other; step && (other = detour(*step)) >= 0; step = findStep(lesson, number)) number = other;
    if (!step) return guide.close();
    // Comes after the detours, so a step that was replaced leaves no record.
    bringAbout(*step);
    if (step->isLast)
        guide.close();
    else
        guide.setguidedata(engine::Ref<QXGuideData>::adopt(new TaughtStep(*step, number)));
    // Last, because an act may need what handing over the step has set up, or a guide that is
    // already closed.
    for (const auto& act : step->acts) act();
}
