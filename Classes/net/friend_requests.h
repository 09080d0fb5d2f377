#pragma once
// The player's friends: asking for them, and the one place that decides whether somebody may become one.

class Friend;

class FriendControler {
  public:
    static constexpr int mostFriends = 30;

    // Asks for the list anew.
    static void showInfo();
    // What stands against it is told, or not even that; then nothing is sent.
    static void addFriend(int actorId, bool showTip);
    // Null when he is none.
    static const Friend* find(int actorId);
};
