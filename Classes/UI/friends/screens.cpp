/*
 * Registers the two friend views as loaded screens, and a third name that opens no view: going
 * there just calls addFriend with the player id from its first argument.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/friends/add_friend_view.h"
#include "Classes/UI/friends/friend_view.h"
#include "Classes/net/friend_requests.h"

void addFriendScreens() {
    addLoadedScreen(screens::friends, noPictures, [](const auto&) { return FriendView::create(); });
    addLoadedScreen(screens::addFriend, noPictures, [](const auto&) { return AddFriendView::create(); });
    engine::addScreen(screens::befriend, [](const engine::ScreenArguments& arguments) {
        FriendControler::addFriend(engine::argumentAt(arguments, 0).integer(), true);
    });
}
