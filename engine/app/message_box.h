#pragma once
// Plain notices above everything, for what must be told even when no screen can tell it. They never halt
// the game; a tap closes them.

#include <deque>
#include <string>

namespace engine {

struct MessageBox {
    std::string text, title;
};

void showMessageBox(const std::string& text, const std::string& title = {});

// The newest ones, oldest first, whether closed or not; at most 100 are kept.
const std::deque<MessageBox>& recentMessageBoxes();
void clearRecentMessageBoxes();

}  // namespace engine
