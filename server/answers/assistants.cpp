// The assistant slots beside the line-up.
#include <algorithm>

#include "server/answers/answers.h"

namespace stand_in {

namespace {

constexpr int kExclusiveCards = 20, kStones = 5, kMostRate = 60;

// Null for an index outside the player's slots, so requests can pass theirs on unchecked as long
// as they test the result.
AssistantData* slotOf(Session& session, int index) {
    auto& slots = *session.player->mutable_assistants();
    return index >= 0 && index < slots.size() ? &slots[index] : nullptr;
}

struct Locks {
    bool exclusive, attack, health;
};

// Draws anew whatever is not kept. A stone and its rate belong together: one lock keeps both, and
// without it both change.
void draw(World& world, AssistantData& slot, Locks kept) {
    if (!kept.exclusive) slot.set_exclusivecardid(1 + world.random(kExclusiveCards));
    if (!kept.attack) {
        slot.set_atkstoneid(1 + world.random(kStones));
        slot.set_atkrate(1 + world.random(kMostRate));
    }
    if (!kept.health) {
        slot.set_hpstoneid(1 + world.random(kStones));
        slot.set_hprate(1 + world.random(kMostRate));
    }
}

// Opening and drilling answer with different message types that have the same fields, hence the
// template.
template <class Reply>
void tellSlot(Session& session, const AssistantData& slot) {
    auto reply = session.replyOf<Reply>();
    reply.set_exclusivecardid(slot.exclusivecardid());
    reply.set_atkstoneid(slot.atkstoneid());
    reply.set_hpstoneid(slot.hpstoneid());
    reply.set_atkrate(slot.atkrate());
    reply.set_hprate(slot.hprate());
    session.reply(reply);
}

void open(Session& session, const OpenAssistantSlot& request) {
    AssistantData* slot = slotOf(session, request.slotindex());
    const Json::Value& rows = session.world.tables.table("assistant_open");
    // A slot without a row in the table gives a null value here; the slot itself is checked next.
    const Json::Value row = rows.isArray() ? rows.get(request.slotindex(), Json::Value()) : Json::Value();
    // Refused are an unknown slot, one already open and a player below the row's level. All this
    // comes before the payment, so a refusal costs nothing.
    if (!slot || slot->openflag() || trait(*session.player, LEVEL) < number(row, "level"))
        return session.reply(kRefused);
    // If the payment fails, the slot stays closed and undrawn.
    if (!session.pay(GENERAL_POINTS, number(row, "card_point"))) return;
    slot->set_openflag(1);
    // Empty locks keep nothing, so a newly opened slot gets all its values at once.
    session.regroup([&] { draw(session.world, *slot, {}); });
    tellSlot<OpenAssistantSlotRes>(session, *slot);
}

void place(Session& session, const SetAssistantData& request) {
    session.regroup([&] {
        // The position in the list is the slot's index. Cards beyond the last slot are ignored,
        // and slots beyond the end of the list keep theirs.
        for (int i = 0; i < request.assistantcard_size(); ++i)
            if (AssistantData* slot = slotOf(session, i)) slot->set_cardid(request.assistantcard(i));
    });
    session.reply();
}

void drill(Session& session, const DrillAssistant& request) {
    AssistantData* slot = slotOf(session, request.slotindex());
    // A slot must have been opened first, since opening gives it the values that a drill may keep.
    if (!slot || !slot->openflag()) return session.reply(kRefused);
    // Stops at 0, so the count shown by countDrills does not turn negative.
    session.player->set_free_drills(std::max(0, session.player->free_drills() - 1));
    // The order is that of the fields in Locks: exclusive card, attack, health. Any number but 0
    // locks.
    const Locks kept{request.lockexclusivecardid() != 0, request.lockatk() != 0, request.lockhp() != 0};
    session.regroup([&] { draw(session.world, *slot, kept); });
    tellSlot<DrillAssistantRes>(session, *slot);
}

void countDrills(Session& session) {
    AssistantDrillCountRes count;
    count.set_assistantdrillcount(session.player->free_drills());
    session.reply(count);
}

}  // namespace

Answers assistantAnswers() {
    return {
        {MessageId::OpenAssistantSlot, answer(open)},
        {MessageId::SetAssistantData, answer(place)},
        {MessageId::DrillAssistant, answer(drill)},
        {MessageId::AskAssistantDrillCount, answer(countDrills)},
    };
}

}  // namespace stand_in
