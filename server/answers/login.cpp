// Entering the game: the session, the role, and then everything the client builds its models from.
#include "Classes/proto/Account.pb.h"
#include "Classes/proto/OperatorRole.pb.h"
#include "Classes/proto/TaskPart.pb.h"
#include "server/answers/answers.h"
#include "server/energy.h"
#include "server/season.h"
#include "server/strength.h"

namespace stand_in {

namespace {

enum AccountState { kOffline = 0, kInGame = 3 };
// Goods travel in pages of at most this many: 120 of one container go out as 50, 50 and 20.
constexpr int kGoodsAPage = 50;
// Base size, to which the player's BAG_SLOTS are added: 20 extra slots are reported as 220. The
// sum is the same for whichever container is sent.
constexpr int kBagSize = 200;

// Finds the player through the online set and does not add to it, so the game connection has to
// take the role first. With no role online, the account is stored and session.player stays as it
// was.
void enterChat(Session& session, const Rapid& request) {
    RapidRes result;
    const bool known = session.world.knows(request.accountid(), request.sessiondata());
    result.set_rescode(known ? kOk : kSessionOver);
    if (known) {
        session.account = request.accountid();
        for (Player* player : session.world.playersOf(session.account))
            if (session.world.online.count(player->role())) session.player = player;
    }
    session.send(MessageId::ChatRapidRes, result);
}

// Keeps a role to one session at a time. Both a reconnect and a role selection come through here,
// so last_seen and the online set are updated in one place.
void takeOver(Session& session, Player& player) {
    // The second test matters when a connection takes the role it already holds: it must not be
    // told that it was displaced by itself.
    if (Session* other = session.town.sessionOf(player.role()); other && other != &session) {
        other->send(MessageId::LoggedInElsewhere);
        other->player = nullptr;
    }
    session.player = &player;
    session.world.online.insert(player.role());
    player.set_last_seen(session.world.clock.seconds());
}

// A refused request returns before the account is stored, so selectRole goes on searching whatever
// account the session had before.
void enterGate(Session& session, const Rapid& request) {
    if (session.kind == ServerKind::Chat) return enterChat(session, request);
    if (!session.world.knows(request.accountid(), request.sessiondata())) return session.reply(kSessionOver);
    if (!session.town.isOpen(session.server)) return session.reply(kServerClosed);
    session.account = request.accountid();
    auto result = session.replyOf<RapidRes>();
    // Offline is the answer unless a role of this account on this server is still marked online.
    // In that case the session takes it over at once, but the state itself is not sent here;
    // ResyncPlayer does that.
    result.set_accountstate(kOffline);
    for (Player* player : session.world.playersOf(session.account))
        if (player->server() == session.server && session.world.online.count(player->role())) {
            takeOver(session, *player);
            result.set_accountstate(kInGame);
        }
    session.reply(result);
}

void sendEntry(Session& session) {
    const Player& player = *session.player;
    // These writes must precede the copying loop below. player refers to the same object, so the
    // loop picks up the new values.
    setTrait(*session.player, CLOCK, session.world.clock.seconds());
    setTrait(*session.player, UTC_OFFSET, session.world.clock.hoursAhead());
    setTrait(*session.player, ARENA_ROUND, seasonNow(session.world).number);
    // Also ahead of the loop, so that the entry carries the energy as it is after recovery.
    recoverEnergy(*session.player, session.world);
    // The game keeps only what it has heard of at the start.
    setTrait(*session.player, FRIENDS_TODAY, trait(player, FRIENDS_TODAY));
    ActorCreateInfo entry;
    entry.set_uidactor(player.role());
    entry.set_actorname(player.name());
    for (const auto& value : player.traits()) {
        auto* property = entry.add_proparr();
        property->set_npropid(value.trait());
        property->set_npropvalue(value.value());
    }
    session.send(MessageId::ActorCreateInfo, entry);
}

// A full page is held back until another item turns up, because only then is it known not to be
// the last. Exactly 50 goods make one page marked as the end; 51 make a page of 50 and a last one
// of 1.
void sendContainer(Session& session, Container container) {
    GoodsContainer page;
    // Clear empties the whole message, so size and container type have to be set again for each
    // page.
    const auto sendPage = [&](bool last) {
        page.set_size(kBagSize + trait(*session.player, BAG_SLOTS));
        page.set_ncontainertype(static_cast<int>(container));
        page.set_isend(last);
        session.send(MessageId::GoodsContainer, page);
        page.Clear();
    };
    for (const auto& goods : session.player->goods()) {
        if (containerOf(goods.model()) != container) continue;
        if (page.goodsarr_size() == kGoodsAPage) sendPage(false);
        GoodsInfo& entry = *page.add_goodsarr();
        entry.set_dbid(goods.id());
        describeGoods(goods, *session.player, session.world, *entry.mutable_proparr());
    }
    // Sent even when nothing matched: an empty container still gives one page with the end mark.
    sendPage(true);
}

// The position in the stored list is the column number, so reordering that list would move
// soldiers to other columns.
void sendSoldiers(Session& session) {
    DrillArm soldiers;
    for (int column = 0; column < session.player->soldiers_size(); ++column) {
        Arm& arm = *soldiers.add_armdata();
        arm.set_index(column);
        arm.set_armtypeid(session.player->soldiers(column));
    }
    session.send(MessageId::DrillArm, soldiers);
}

void sendAssistants(Session& session) {
    ReadAssistantData assistants;
    assistants.set_assistantcount(session.player->assistants_size());
    // Taken by value on purpose: the power rate is worked out for this message and the stored
    // assistant keeps its own.
    for (AssistantData place : session.player->assistants()) {
        place.set_powerrate(assistance(place, *session.player, session.world));
        *assistants.add_assistantdataarray() = place;
    }
    session.send(MessageId::ReadAssistantData, assistants);
}

void sendSkillBar(Session& session) {
    SkillDataInitAck bar;
    *bar.mutable_skilllist() = session.player->skill_bar();
    session.send(MessageId::SkillDataInitAck, bar);
}

// The game complains about stages that its tables do not hold.
void sendStages(Session& session) {
    Tables& tables = session.world.tables;
    InstanceInfoInit stages;
    for (const auto& stage : session.player->stages()) {
        // With no chapter array loaded the filter is off and every stage is sent; otherwise a
        // missing table would hide all of the player's progress.
        if (tables.table("chapter").isArray() && !tables.stage(stage.id()).isObject()) continue;
        InstanceInfo& entry = *stages.add_infoarray();
        entry.set_ninstanceid(stage.id());
        entry.set_npassinfo(stage.pass());
    }
    session.send(MessageId::InstanceInfoInit, stages);
}

// The add message goes first for each mission, since state and progress refer to it by id.
void sendMissions(Session& session) {
    for (const auto& mission : session.player->missions()) {
        ActorTaskAddAck added;
        added.set_ntaskid(mission.id());
        session.send(MessageId::ActorTaskAddAck, added);
        ActorUpdateTaskAck state;
        state.set_ntaskid(mission.id());
        state.set_ntaskstate(mission.state());
        session.send(MessageId::ActorUpdateTaskAck, state);
        ActorUpdateTaskNumAck progress;
        progress.set_ntaskid(mission.id());
        progress.set_ntasknum(mission.progress());
        session.send(MessageId::ActorUpdateTaskNumAck, progress);
    }
    // Closes the list, and is sent for a player without missions too.
    ActorTaskInitAck done;
    done.set_rescode(kOk);
    session.send(MessageId::ActorTaskInitAck, done);
}

// Cards come last of the goods: their last page makes the client ask for the line-up, which names cards,
// as the assistants do.
void sendEverything(Session& session) {
    sendEntry(session);
    for (Container container :
         {Container::Equipment, Container::Items, Container::Gems, Container::Chips, Container::Cards})
        sendContainer(session, container);
    sendSoldiers(session);
    sendAssistants(session);
    sendSkillBar(session);
    sendStages(session);
    sendMissions(session);
}

// Searches the roles of the session's account, so a role id belonging to another account matches
// nothing and the request ends without an answer.
void selectRole(Session& session, const SelectRole& request) {
    for (Player* player : session.world.playersOf(session.account))
        if (player->role() == request.roleid()) {
            takeOver(session, *player);
            return sendEverything(session);
        }
}

void leave(Session& session, const RoleLogout&) {
    // The role is read through session.player, so this has to happen before the pointer is
    // cleared.
    session.world.online.erase(session.player->role());
    session.player = nullptr;
}

void sendLineUp(Session& session) {
    DrillData lineUp;
    lineUp.set_drillpostioncount(session.player->line_up_size());
    *lineUp.mutable_drillcard() = session.player->line_up();
    session.reply(lineUp);
}

void sendSkills(Session& session, const SkillStudyInitReq&) {
    SkillStudyInitAck skills;
    *skills.mutable_arrskill() = session.player->skills();
    session.reply(skills);
}

void sendStarRewards(Session& session, const ChapterStarShopFlagReq&) {
    auto flags = session.replyOf<ChapterStarShopFlagAck>();
    *flags.mutable_arrchapterflag() = session.player->star_rewards();
    session.reply(flags);
}

// Answers with the same message type that the client uses to save its step, filled from what
// saveTutorialStep stored.
void sendTutorialStep(Session& session, const ClientLogRecordReq&) {
    ClientLogRecordReq step;
    step.set_mainstep(session.player->main_step());
    step.set_substep(session.player->sub_step());
    session.reply(step);
}

void saveTutorialStep(Session& session, const ClientLogRecordReq& request) {
    session.player->set_main_step(request.mainstep());
    session.player->set_sub_step(request.substep());
}

}  // namespace

// ResyncPlayer goes straight to sendEverything without takeOver, so it relies on a player already
// tied to the session.
Answers loginAnswers() {
    return {
        {MessageId::Rapid, answer(enterGate)},
        {MessageId::SelectRole, answer(selectRole)},
        {MessageId::ResyncPlayer, answer(sendEverything)},
        {MessageId::RoleLogout, answer(leave)},
        {MessageId::AskDrillData, answer(sendLineUp)},
        {MessageId::SkillStudyInitReq, answer(sendSkills)},
        {MessageId::ChapterStarShopFlagReq, answer(sendStarRewards)},
        {MessageId::AskTutorialStep, answer(sendTutorialStep)},
        {MessageId::SaveTutorialStep, answer(saveTutorialStep)},
    };
}

}  // namespace stand_in
