/*
 * Puts the difficulties of a stage below one another as buttons and reports taps to its owner. It
 * marks a choice but doesn't change it on a tap: the owner decides and calls setChosen().
 */
#include "Classes/UI/chapter/qx_fight_menu.h"

#include "Classes/UI/chapter/stage_facts.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/model/point_model.h"

int QXFightMenu::hardest(const PointModel& stage) {
    // Goes down from the hardest and stops at 0 without testing it, so the easiest is the answer
    // even if nothing is within reach.
    int difficulty = stage.difficultyCount - 1;
    while (difficulty > 0 && !isWithinReach(stage, difficulty)) --difficulty;
    return difficulty;
}

bool QXFightMenu::init(const PointModel& stage, Chosen chosen) {
    constexpr float step = 46;
    for (int difficulty = 0; difficulty < stage.difficultyCount; ++difficulty) {
        // The item's own difficulty is copied, while difficulty_ is read through this at the time
        // of the tap and so follows setChosen().
        QXButton* item =
            addButton(this, {"chapter_view/nandu.png", {0, -step * static_cast<float>(difficulty)}},
                      [=] { chosen(difficulty, difficulty == difficulty_); });
        addText(item, difficultyName(difficulty), engine::Rect({}, item->contentSize()).centre(),
                look::body.sized(19));
        const bool open = isWithinReach(stage, difficulty);
        item->setEnabled(open);
        setGrey(item->getBackgroundSprite(), !open);
        items_.push_back(item);
    }
    setChosen(hardest(stage));
    return true;
}

void QXFightMenu::setChosen(int difficulty) {
    difficulty_ = difficulty;
    for (size_t i = 0; i < items_.size(); ++i)
        items_[i]->setBackGroudImage(i == static_cast<size_t>(difficulty) ? "chapter_view/nandu_on.png"
                                                                          : "chapter_view/nandu.png");
}
