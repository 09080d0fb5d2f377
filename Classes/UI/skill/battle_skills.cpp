// The skills that ride into battle. What the servers grant is shown once they have answered all of a change.

#include "Classes/UI/skill/qx_skill_layer.h"
#include "Classes/model/game_global.h"
#include "Classes/model/skill_model.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/skill_requests.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/qx_vol.h"

// A skill not yet learned, at level 0, cannot be carried; its icon can still be tapped.
void QXSkillLayer::nodeTouchMoved(engine::Node* node, engine::Touch* touch) {
    auto* icon = static_cast<QXSkillIcon*>(node);
    if (icon->getSkillModel()->getLevel() > 0) carried_.follow(icon, touch);
}

// Holds the icon by reference until the end, in case what follows takes it off the screen. Without
// a drop, a touch counts as a tap only while no icon is being carried.
void QXSkillLayer::nodeTouchEnded(engine::Node* node, engine::Touch* touch) {
    const engine::Ref<QXSkillIcon> icon(static_cast<QXSkillIcon*>(node));
    if (const auto dropped = carried_.letGo(touch))
        drop(*icon, dropped->at);
    else if (!carried_.icon() && CarriedIcon::isTap(*touch))
        select(icon->getSkillModel());
}

// Each box grows by 30 on every side, and where two overlap the lower index wins. Passing -1 as
// the exception leaves none out.
int QXSkillLayer::slotAt(engine::Vec2 point, int except) const {
    constexpr float generosity = 30;
    for (int i = 0; i < slots; ++i) {
        engine::Rect box = slot(i)->worldBox();
        box.origin = box.origin - engine::Vec2{generosity, generosity};
        box.size = {box.size.width + 2 * generosity, box.size.height + 2 * generosity};
        if (i != except && box.contains(point)) return i;
    }
    return -1;
}

void QXSkillLayer::drop(const QXSkillIcon& icon, engine::Vec2 at) {
    // While an answer is awaited the places may still change, so the drop is ignored.
    if (QXNet::instance()->isWaitTheMsg(MessageId::SetSkillDataAck)) return;
    GameGlobal* global = GameGlobal::instance();
    SkillModel* skill = icon.getSkillModel();
    const int target = slotAt(at, icon.slot());
    // An icon from a place moves or swaps. Skill A carried from place 0 onto B in place 2 asks for
    // A in 2, then B in 0. Onto an empty place or outside them all, place 0 is asked to become
    // empty.
    if (icon.slot() != QXSkillIcon::inTree) {
        constexpr int none = -1;
        // Dropped back where it came from, it counts as a tap.
        if (slotAt(at, none) == icon.slot()) return select(skill);
        const engine::Ref<SkillModel> other = target < 0 ? nullptr : global->getGameSkill(target);
        if (target >= 0) askForSlot(target, skill);
        return askForSlot(icon.slot(), other);
    }
    // A skill from the tree that already rides in a place is not put into a second one.
    for (int i = 0; i < slots; ++i)
        if (global->getGameSkill(i) == skill) return;
    if (target >= 0) askForSlot(target, skill);
}

// A swap is two requests, so a redraw after the first answer could show one skill twice. A refusal
// leads to the redraw as well.
void QXSkillLayer::chosen(const SetSkillDataAck& answer) {
    if (raiseResultCode(answer.rescode())) QXVol::playEffect(VOL_SUCCESS);
    if (!awaitsSlots()) showSlots();
}
