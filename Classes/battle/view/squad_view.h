#pragma once
// What is seen of a squad: its figures, and over them the icon of its arm, which empties as it is struck.

#include <vector>

#include "Classes/battle/rules/squad.h"
#include "Classes/battle/view/field_view.h"

class SoldierView;
class SQSprite;
class StatusIcon;
namespace engine {
class ProgressBar;
class Sprite;
}  // namespace engine

class SquadView : public FieldView {
  public:
    // The figures stand on the field by themselves, to pass before and behind others.
    static SquadView* create(Squad& squad, engine::Node* field) {
        return engine::make<SquadView>(squad, field);
    }
    SquadView();
    ~SquadView() override;
    bool init(Squad& squad, engine::Node* field);

    void follow(float seconds) override;
    void jumpOutOfChest();
    SoldierView* viewOf(const Soldier& soldier) const;
    // They stand on the field by themselves, and go with the squad.
    void removeFigures();
    size_t figures() const { return figures_.size(); }
    // Hit points that a spell gave or took.
    void showChange(int hitPoints);
    // Over its head, for that long.
    void speak(const std::string& text, float seconds);
    // In the window; the whole box around it is three times as large while the squad is chosen.
    engine::Rect getIconRectInWorldSpace(bool enlarge) const;

  private:
    void addFigure(Soldier& soldier);
    void addIcon();
    void colourIcon();
    Vec2 place() const;
    Vec2 besideOthers() const;

    engine::Ref<Squad> squad_;
    engine::Node* field_ = nullptr;
    std::vector<engine::Ref<SoldierView>> figures_;
    engine::Node* icon_ = nullptr;
    engine::ProgressBar* hp_ = nullptr;
    engine::Sprite *ring_ = nullptr, *rim_ = nullptr;
    Vec2 aside_;  // of the icon, from where others stand too
    StatusIcon* status_ = nullptr;
    SQSprite* morale_ = nullptr;
    float untilHere_ = 0;
    OWNER shownOwner_ = OWNER_ENEMY;
    engine::Ref<engine::Node> speech_;
};
