/*
 * Declares the skill screen, which is also the delegate for touches on its icons. A touch either
 * carries an icon, through carried_, to a place or chooses its skill for the details. Answers and
 * updates from the server come in through the private handlers, several of which do no more than
 * redraw.
 */
#pragma once
// The tree of skills. Learned ones are carried into the three places for battle, between them, or out of
// them.

#include <array>
#include <vector>

#include "Classes/UI/components/carried_icon.h"
#include "Classes/UI/skill/skill_icon.h"
#include "engine/scene/layer.h"

class GoodsPropUpdate;
class ObjectPropUpdate;
class QXButton;
class SetSkillDataAck;
class SkillChipExchangeAck;
class SkillDataInitAck;
class SkillDetail;
class SkillStudyAck;
class SkillStudyInitAck;

class QXSkillLayer : public engine::Layer, public QXUIEventDelegate {
  public:
    static constexpr int slots = 3;
    static QXSkillLayer* create() { return engine::make<QXSkillLayer>(); }
    bool init() override;

    QXSkillIcon* iconOf(int skillId) const;
    // The index is not checked: it must be from 0 to slots - 1, and the places exist only after
    // addSlots.
    engine::Node* slot(int index) const { return places_[static_cast<size_t>(index)]; }
    void select(SkillModel* skill);
    void learn();
    void combine(int pageId);
    void find(int itemId);

    void nodeTouchMoved(engine::Node* icon, engine::Touch* touch) override;
    void nodeTouchEnded(engine::Node* icon, engine::Touch* touch) override;
    // The drop point is thrown away, so a cancelled touch changes no place.
    void nodeTouchCancel(engine::Touch* touch) override { carried_.letGo(touch); }

  private:
    void addTree();
    void addSlots();
    void showSlots();
    void refresh();

    // The place under that point of the screen, other than the one left out; -1: none.
    int slotAt(engine::Vec2 point, int except) const;
    void drop(const QXSkillIcon& icon, engine::Vec2 at);

    void learned(const SkillStudyAck& answer);
    void chosen(const SetSkillDataAck& answer);
    void combined(const SkillChipExchangeAck& answer);
    void recounted(const SkillStudyInitAck&) { refresh(); }
    void slotsRecounted(const SkillDataInitAck&) { showSlots(); }
    void playerChanged(const ObjectPropUpdate&) { refresh(); }
    void goodsChanged(const GoodsPropUpdate&) { refresh(); }

    // The tree's icons in the order of the skill table; the first is the one chosen when the
    // screen opens. Icons in the places are not listed here.
    std::vector<QXSkillIcon*> icons_;
    std::array<engine::Node*, slots> places_{};
    engine::Node* mark_ = nullptr;
    SkillDetail* detail_ = nullptr;
    QXButton* learn_ = nullptr;
    // Kept apart because the choice may move on while a request to learn is awaited. Either may be
    // null.
    engine::Ref<SkillModel> selected_, learning_;
    CarriedIcon carried_{this};
};
