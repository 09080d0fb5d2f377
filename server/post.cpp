/*
 * Builds letters, puts them into the receiver's mails with a notice to a running game, and clears
 * out old ones.
 */
#include "server/post.h"

#include <algorithm>

namespace stand_in {

Mail letterOf(const std::string& title, const std::string& text) {
    Mail letter;
    letter.set_type(0);
    letter.set_title(title);
    letter.set_content(text);
    letter.set_sender("The chancellery");
    return letter;
}

void post(Town& town, Player& receiver, Mail letter) {
    if (!receiver.has_account()) return;  // nobody would read it
    // A letter that brings its own id keeps it.
    if (!letter.has_id()) letter.set_id(town.world.newId());
    letter.set_tick(town.world.clock.seconds());
    letter.set_state(kUnread);
    *receiver.add_mails() = letter;
    Session* reader = town.sessionOf(receiver.role());
    if (!reader) return;
    NewMailCount count;
    // Counts this letter alone, not all that are unread.
    count.set_count(1);
    reader->send(MessageId::NewMailCount, count);
}

void clearOut(World& world, Player& player) {
    constexpr int kKept = 30 * Clock::kDay;
    const auto isOver = [&](const Mail& mail) {
        const bool isEmpty = mail.cash() <= 0 && mail.rmb() <= 0 && mail.cardpoint() <= 0 &&
                             !mail.has_items() && mail.otheritems().empty();
        // Age alone is not enough: a letter with contents stays, however old, until they are
        // claimed. Tick and clock are both in seconds.
        return mail.tick() < world.clock.seconds() - kKept && (isEmpty || mail.state() == kClaimed);
    };
    auto& mails = *player.mutable_mails();
    mails.erase(std::remove_if(mails.begin(), mails.end(), isOver), mails.end());
}

}  // namespace stand_in
