/*
 * Fills a list row for one player through fillRow, then shrinks the row's labels so that they keep
 * clear of the room the caller wants for its buttons.
 */
#include "Classes/UI/friends/friend_row.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/role_head.h"
#include "Classes/proto/Friend.pb.h"

void fillFriendRow(engine::Node* row, const Friend& player, float forButtons) {
    enum { online = 1 };
    constexpr engine::Colour away{166, 166, 166};
    RoleHead* head = RoleHead::createWithHeadId(player.iconid());
    const bool isHere = player.state() == online;
    if (!isHere) head->setColour(away);
    fillRow(row, {player.actorname() + (isHere ? "" : gameText("UI_OFF_LINE")),
                  levelText(player.level()),
                  head,
                  nullptr,
                  {}});
    for (const auto& child : row->children()) {
        auto* text = dynamic_cast<engine::Label*>(child.get());
        // In a row 644 wide, a label at x 100 with 170 kept for buttons may be 374 wide.
        if (text) shrinkToFit(text, row->contentSize().width - text->position().x - forButtons);
    }
}
