/*
 * Logs a notice, remembers it among the newest hundred and shows it as a panel with one OK button.
 */
#include "engine/app/message_box.h"

#include "engine/app/panels.h"
#include "engine/base/log.h"

namespace engine {
namespace {

constexpr size_t kept = 100;
std::deque<MessageBox> recent;

}  // namespace

void showMessageBox(const std::string& text, const std::string& title) {
    log("message box \"" + title + "\": " + text);
    recent.push_back({text, title});
    if (recent.size() > kept) recent.pop_front();
    // Without area and callback, a notice that is still open is not stacked a second time.
    panels().show({title, text, {"OK"}, {}, {}});
}

const std::deque<MessageBox>& recentMessageBoxes() { return recent; }

void clearRecentMessageBoxes() { recent.clear(); }

}  // namespace engine
