// The words of the scripted player.
#include <google/protobuf/message.h>
#include <google/protobuf/text_format.h>

#include <cstdlib>
#include <sstream>

#include "server/post.h"
#include "server/servers.h"

namespace stand_in {

namespace {

const std::string kDone = "ok";

// The chat server and its lookup fail together.
std::vector<std::string> serversNamed(const std::string& name) {
    if (name == "chat") return {"chat", "lookup"};
    if (name == "account" || name == "gate" || name == "file") return {name};
    return {};
}

using Switch = bool (Loop::*)(const std::string&);

std::string switchServer(Loop& loop, Switch how, const std::string& name) {
    const auto names = serversNamed(name);
    for (const std::string& server : names) (loop.*how)(server);
    return names.empty() ? "error: no server " + name : kDone;
}

MessageId idFrom(const std::string& text) {
    return static_cast<MessageId>(std::strtoul(text.c_str(), nullptr, 16));
}

// Without an id everything is answered again.
std::string silence(Town& town, const std::string& id) {
    if (id.empty())
        town.silent.clear();
    else if (findMessage(idFrom(id)))
        town.silent.insert(idFrom(id));
    else
        return "error: no message " + id;
    return kDone;
}

// The list of game servers as "1=9 2=0": an id and its state. Without any the list is empty.
std::string listServers(Town& town, std::istringstream entries) {
    constexpr int known = 6;
    std::map<int, int> states;
    int id = 0, state = 0;
    for (char equals = 0; entries >> id >> equals >> state;) {
        if (id < 1 || id > known || equals != '=') return "error: no server " + std::to_string(id);
        states[id] = state;
    }
    if (!entries.eof()) return "error: not a list of servers";
    town.serverStates = std::move(states);
    return kDone;
}

std::string refuse(Town& town, const std::string& id, const std::string& code) {
    if (!findMessage(idFrom(id))) return "error: no message " + id;
    town.refused[idFrom(id)] = std::atoi(code.c_str());
    return kDone;
}

// One of those that are to come: 1 is the next.
std::string lose(Town& town, const std::string& id, const std::string& which) {
    if (!findMessage(idFrom(id))) return "error: no message " + id;
    town.lost[idFrom(id)] = std::atoi(which.c_str());
    return kDone;
}

// What the game sends by the clock is left out, unless all is asked for.
std::string takeLog(Town& town, bool all) {
    std::string line;
    for (MessageId id : town.received) {
        if (!all && id == MessageId::KeepAlive) continue;
        const std::string named = describe(id);
        line += (line.empty() ? "" : " ") + named.substr(named.rfind(' ') + 1);
    }
    town.received.clear();
    return line;
}

std::string setClock(Clock& clock, void (Clock::*how)(std::int64_t), const std::string& seconds) {
    char* end = nullptr;
    const double value = std::strtod(seconds.c_str(), &end);
    if (seconds.empty() || *end || !(value >= 0 && value < 1e11)) return "error: no time " + seconds;
    (clock.*how)(static_cast<std::int64_t>(value * 1000));
    return kDone;
}

// What is left of the boss in this raid.
std::string weaken(World& world, const std::string& health) {
    if (std::atoi(health.c_str()) < 1) return "error: no health " + health;
    world.state().mutable_raid()->set_health(std::atoi(health.c_str()));
    return kDone;
}

// What everybody who plays has in the arena's season.
std::string scorePoints(Town& town, const std::string& points) {
    if (std::atoi(points.c_str()) < 1) return "error: no points " + points;
    for (const Session* session : town.sessions)
        if (session->player) session->player->set_season_points(std::atoi(points.c_str()));
    return kDone;
}

// For whoever plays next: those who are in the game know nobody there.
std::string beginAnew(Town& town, const std::string& players) {
    if (!town.world.begin(players)) return "error: no players in " + players;
    for (Session* session : town.sessions) session->player = nullptr;
    town.silent.clear();
    town.received.clear();
    town.refused.clear();
    town.lost.clear();
    return kDone;
}

void own(World& world, Player& player, int firstModel, int kinds, int count) {
    for (int i = 0; i < count; ++i) {
        Goods& goods = *player.add_goods();
        goods.set_id(world.newId());
        goods.set_model(firstModel + i % kinds);
    }
}

// To the highest level, and as many members as it may have then.
void fill(World& world, Guild& guild, const Player& like) {
    const Json::Value& levels = world.tables.table("guild");
    const Json::Value& highest = levels[levels.size() - 1];
    guild.mutable_info()->set_ganglevel(number(highest, "level"));
    while (guild.info().membercount() < number(highest, "member")) {
        Player member = like;
        member.clear_account();
        member.set_role(world.newId());
        member.set_name("Member " + std::to_string(guild.info().membercount()));
        member.set_guild_position(0);
        *world.state().add_players() = member;
        guild.mutable_info()->set_membercount(guild.info().membercount() + 1);
    }
}

// Hundreds of everything for one of the prepared players, before he enters the game.
std::string enrich(Town& town, const std::string& role) {
    World& world = town.world;
    Player* player = world.player(std::atoi(role.c_str()));
    if (!player) return "error: no player " + role;
    if (Guild* guild = world.guild(player->guild())) {
        fill(world, *guild, Player(*player));
        player = world.player(std::atoi(role.c_str()));  // the list has grown
    }
    own(world, *player, 1, 30, 300);
    own(world, *player, 2001, 19, 400);
    own(world, *player, 4001, 14, 300);
    for (const Trait purse : {COINS, PREMIUM, GENERAL_POINTS}) setTrait(*player, purse, 2147000000);
    for (const Json::Value& stage : world.tables.table("chapter")) {
        Stage& won = *player->add_stages();  // of those that are there already the first counts
        won.set_id(number(stage, "id"));
        won.set_pass(3);
    }
    for (int i = 0; i < 100; ++i) post(town, *player, letterOf("Letter " + std::to_string(i), "Be well."));
    return kDone;
}

std::string everything(World& world) {
    google::protobuf::TextFormat::Printer printer;
    printer.SetSingleLineMode(true);
    std::string text;
    printer.PrintToString(world.state(), &text);
    return text;
}

// Sends a message that no request asks for to everyone who plays: "push 0x10010055 count: 2".
std::string push(Town& town, const std::string& id, const std::string& text) {
    const MessageKind* kind = findMessage(idFrom(id));
    if (!kind || kind->direction != Direction::FromServer) return "error: no message " + id;
    std::unique_ptr<google::protobuf::Message> body(kind->body ? kind->body->New() : nullptr);
    google::protobuf::TextFormat::Parser parser;
    parser.AllowPartialMessage(true);
    if (body && !parser.ParseFromString(text, body.get())) return "error: not a " + body->GetTypeName();
    const ServerKind server = kind->road == Road::Chat ? ServerKind::Chat : ServerKind::Gate;
    for (Session* session : town.sessions) {
        if (session->kind != server || !session->player) continue;
        body ? session->send(kind->id, *body) : session->send(kind->id);
    }
    return kDone;
}

}  // namespace

std::string StandInServers::control(const std::string& line) {
    std::istringstream words(line);
    std::string word, argument, rest;
    words >> word >> argument >> std::ws;
    std::getline(words, rest);
    if (word == "stop") return switchServer(loop_, &Loop::stop, argument);
    if (word == "start") return switchServer(loop_, &Loop::start, argument);
    if (word == "silent") return silence(town_, argument);
    if (word == "servers") return listServers(town_, std::istringstream(argument + ' ' + rest));
    if (word == "refuse") return refuse(town_, argument, rest);
    if (word == "lose") return lose(town_, argument, rest);
    if (word == "log") return takeLog(town_, argument == "all");
    if (word == "time") return setClock(world_.clock, &Clock::set, argument);
    if (word == "later") return setClock(world_.clock, &Clock::skip, argument);
    if (word == "boss") return weaken(world_, argument);
    if (word == "season") return scorePoints(town_, argument);
    if (word == "rich") return enrich(town_, argument);
    if (word == "world") return beginAnew(town_, argument);
    if (word == "state") return everything(world_);
    if (word == "push") return push(town_, argument, rest);
    return kNoCommand + word;
}

}  // namespace stand_in
