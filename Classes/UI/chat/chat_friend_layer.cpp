/*
 * Lists the player's friends in a window and passes the name of the tapped one to the callback.
 * The rows read the model's list directly; when the server sends a new list, the row count and the
 * hint are brought up to date. Picking a friend closes the window.
 */
#include "Classes/UI/chat/chat_friend_layer.h"

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/friends/friend_row.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/proto/Friend.pb.h"

bool QXChatFriendLayer::init(Picked picked) {
    constexpr engine::Size paperSize{560, 500}, listSize{500, 400};
    constexpr engine::Vec2 listAt{30, 24}, hintAt{280, 374};
    constexpr float rowHeight = 100, talkAt = 440, free = 110;
    QXBlockTouchLayer::init();
    engine::Node* paper = addWindow(this, paperSize, gameText("FRIENDS_TITLE"));
    // A reference, not a copy: both callbacks see the list as it is when they run, so they check
    // the index.
    const auto& friends = models().getFriendList();
    list_ = ListView::create(listSize, friends.size(), rowHeight, [&friends](engine::Node* row, size_t i) {
        if (i >= friends.size()) return;  // the player has just left the game
        fillFriendRow(row, *friends[i], free);
        addPicture(row, {"ui/chat/siliao.png", {talkAt, row->contentSize().height / 2 + 3}});
    });
    list_->showAtLeast(4);
    list_->onTap([this, &friends, picked = std::move(picked)](size_t i) {
        if (i >= friends.size()) return;
        // Name and callback are copied first, because removing the layer may destroy it together
        // with this function and its captures.
        const std::string name = friends[i]->actorname();
        const auto tell = picked;
        removeFromParent();
        tell(name);
    });
    list_->setPosition(listAt);
    paper->addChild(list_);
    hint_ = addText(paper, gameText("FRIENDS_NONE"), hintAt, look::quiet);
    hint_->setVisible(friends.empty());
    onReply<MessageId::FriendListRes>(this, &QXChatFriendLayer::listArrived);
    return true;
}

void QXChatFriendLayer::listArrived(const FriendListRes&) {
    // The list keeps its own row count, which has to be set whenever the number of friends
    // changes.
    list_->setRows(models().getFriendList().size());
    hint_->setVisible(models().getFriendList().empty());
}
