#include "server/post.h"

namespace stand_in {

void post(Session& session, Player& receiver, Mail letter) {
    letter.set_id(session.world.newId());
    letter.set_tick(session.world.clock.seconds());
    letter.set_state(0);
    *receiver.add_mails() = letter;
    Session* reader = session.sessionOf(receiver.role());
    if (!reader) return;
    NewMailCount count;
    count.set_count(1);
    reader->send(MessageId::NewMailCount, count);
}

}  // namespace stand_in
