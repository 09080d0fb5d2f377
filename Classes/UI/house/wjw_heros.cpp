/*
 * Shows the cards that may be chosen, with the focused one in the head, and hands that one to the
 * caller's callback on confirming.
 */
#include "Classes/UI/house/wjw_heros.h"

#include <algorithm>

#include "Classes/UI/card/card_picker.h"
#include "Classes/UI/card/wjw_name_head.h"
#include "Classes/UI/components/page.h"

bool WjwHeros::init(WuJiangWu& screen, Chosen chosen) {
    constexpr engine::Vec2 headAt{610, 560};
    addPage(this, gameText("HOUSE_WHO"), screen.leave());
    addBackButton(this, [&screen] { screen.closePage(); });
    head_ = WjwNameHead::create();
    head_->setPosition(headAt);
    addChild(head_);
    // Whoever is already ticked as a teacher cannot be the pupil as well; canTeach keeps the same
    // rule from the other side.
    cards_ = CardPicker::create([&house = screen.house()](const CardModel& card) {
        const auto& teachers = house.materials;
        return std::count(teachers.begin(), teachers.end(), card.getDBId()) == 0;
    });
    cards_->setCards(screen.house().cards());
    addChild(cards_);
    cards_->markFocus();
    // Set before the first focus below, so that the head can follow that one too.
    cards_->onFocus([this](CardModel* card) { head_->show(card); });
    cards_->focus(screen.house().mainCard);
    addButton(this, {"ui/public/queren.png", {512, 90}},
              [this, chosen = std::move(chosen)] { chosen(cards_->focused()); });
    return true;
}
