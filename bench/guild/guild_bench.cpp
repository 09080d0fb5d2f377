// 500 guilds, and 100 members of one, thrown up and down without a rest: 30 frames a second, drawing
// included.

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include "Classes/UI/guild/guild_list.h"
#include "Classes/UI/guild/guild_member.h"
#include "tests/town/player.h"

namespace {

void roll(benchmark::State& state, engine::ScrollView* list) {
    float way = 40;
    for (auto _ : state) {
        const engine::Vec2 next = list->offset() + engine::Vec2{0, way};
        // inRange changes the offset only beyond an end. If the range ends at 0 and the list is at
        // -10, next is 30: the list stops at 0, and the following frame goes to -40.
        if (list->inRange(next).y != next.y) way = -way;
        list->setOffset(list->inRange(next));
        Owner::frames(1, true);
        glFinish();
    }
}

void rollGuilds(benchmark::State& state) {
    Owner owner(45);
    auto* screen = GuildList::create(std::make_shared<GuildControler>(guildMembers));
    Owner::show(screen);
    GangListRes all;
    all.set_rescode(1);
    for (int rank = 0; rank < 500; ++rank) {
        GangInfo& guild = *all.add_gangs();
        // Ids begin at 1, ranks at 0, and the levels go round from 1 to 10.
        guild.set_gangid(rank + 1);
        guild.set_rank(rank);
        guild.set_gangname("Guild " + std::to_string(rank));
        guild.set_leadername("Leader " + std::to_string(rank));
        guild.set_ganglevel(rank % 10 + 1);
    }
    // The answer is heard once the screen stands and before roll starts, so taking in the 500
    // guilds is not timed.
    Townsman::hears(MessageId::GangListRes, all);
    roll(state, screen->list());
}

void rollMembers(benchmark::State& state) {
    Owner owner(45);
    auto* screen = GuildMember::create(std::make_shared<GuildControler>(guildMembers));
    Owner::show(screen);
    GangMemberListRes all;
    all.set_rescode(1);
    // All hundred members come in this one message, so it is marked as the last.
    all.set_isend(true);
    for (int actor = 1; actor <= 100; ++actor) {
        GangMember& member = *all.add_members();
        member.set_actorid(actor);
        member.set_name("Member " + std::to_string(actor));
        member.set_level(actor);
    }
    Townsman::hears(MessageId::GangMemberListRes, all);
    roll(state, screen->list());
}

// Real time per frame is what the 30 frames a second are judged by: it must stay below 33 ms.
BENCHMARK(rollGuilds)->Iterations(300)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(rollMembers)->Iterations(300)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
