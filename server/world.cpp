/*
 * Holds the whole game as one protobuf message, reads it from text at the start and writes it back
 * on saving. Loading fills in what players lack and turns the listed rivals into ordinary players,
 * so that later lookups treat all alike. Lookups return pointers into that message: changes
 * through them are saved, but they do not outlast another load. Accounts stand apart from it and
 * are not saved; players are tied to them by token.
 */
#include "server/world.h"

#include <google/protobuf/text_format.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <stdexcept>

#include "server/energy.h"
#include "server/general.h"
#include "server/goods.h"

namespace stand_in {

namespace {

constexpr std::int64_t kFirstAccount = 1001;

// Asks for the newcomer because every new role is copied from it.
bool read(const std::string& path, WorldState& state) {
    std::ifstream file(path);
    const std::string text{std::istreambuf_iterator<char>(file), {}};
    google::protobuf::TextFormat::Parser parser;
    parser.AllowUnknownField(true);  // earlier servers may have known more
    // An empty text parses, too.
    return file && parser.ParseFromString(text, &state) && state.has_newcomer();
}

// Cut between two entries or inside a number, a saved world parses all the same. Its last line tells. The
// first servers wrote neither that one nor the day, and the next ones ended with the ladder, or with the
// season of duels while nobody had looked at that.
bool isSavedToItsEnd(const std::string& path) {
    std::ifstream file(path);
    bool isOld = false;
    for (std::string line; std::getline(file, line);) {
        // Only entries of the outermost level match, since the text format indents nested ones.
        const auto begins = [&](const char* entry) { return line.rfind(entry, 0) == 0; };
        // The end of the file was met before a line break, so this line itself may be cut.
        if (file.eof()) return false;
        if (begins("ahead: ")) return true;
        if (begins("last_id: ") || begins("duel_season: ") || begins("last_ladder: ")) isOld = true;
        // A day marks a newer file, which has to go on to its last line to count as whole.
        if (begins("day: ")) isOld = false;
    }
    return isOld;
}

// Somebody may yet mend it. Throws when it cannot be moved, for the next save would overwrite it.
void putAside(const std::string& file) {
    std::string aside;
    // Takes the first free number, so that files put aside earlier are kept.
    for (int number = 1; aside.empty() || std::filesystem::exists(aside); ++number)
        aside = file + ".unreadable-" + std::to_string(number);
    std::filesystem::rename(file, aside);
    std::fprintf(stderr, "the saved game cannot be read: it is kept as %s, and the game begins anew\n",
                 aside.c_str());
}

// False: `errno` tells why.
bool writeToDisk(const std::string& path, const std::string& text) {
    // Synced before it is closed, so that the rename that follows puts a complete file in place of
    // the old one. The file is closed even when writing failed, because that call stands first in
    // the last condition.
    std::FILE* file = std::fopen(path.c_str(), "w");
    if (!file) return false;
    const bool written = std::fwrite(text.data(), 1, text.size(), file) == text.size() &&
                         std::fflush(file) == 0 && ::fsync(::fileno(file)) == 0;
    return std::fclose(file) == 0 && written;
}

// The client never adds an attribute that was missing at game entry.
void completeTraits(Player& player) {
    // Goes through the enum itself, so a trait that is added there is filled in without a change
    // here. Values already present stay, even 0.
    const auto* all = Trait_descriptor();
    for (int i = 0; i < all->value_count(); ++i) {
        const auto what = static_cast<Trait>(all->value(i)->number());
        const bool isKnown = std::any_of(player.traits().begin(), player.traits().end(),
                                         [what](const TraitValue& entry) { return entry.trait() == what; });
        if (!isKnown) setTrait(player, what, what == PLUNDERS_LEFT ? kRaidsADay : 0);
    }
}

constexpr int kStrongestRival = 50;

// The first few of them lead and fill the guilds, in turn.
constexpr int kGuildMembers = 15;

// Place 0 gets level 50, title 9, 500 season points and a duel score of 1250. From place 49 on all
// have level 1.
Player makeRival(const WorldState& state, int place) {
    Player rival = state.rival();
    rival.set_name(state.rivals(place));
    const int level = std::max(1, kStrongestRival - place);
    setTrait(rival, LEVEL, level);
    setTrait(rival, LOOK, place % 4 + 1);
    for (auto& goods : *rival.mutable_goods()) goods.set_level(level);
    setTrait(rival, ARENA_TITLE, 1 + level / 6);
    rival.set_season_points(10 * level);
    rival.set_duel_score(1000 + 5 * level);
    return rival;
}

// The strongest share the first guilds, the others lead one each.
void joinGuild(Player& rival, int place, WorldState& state) {
    // Places 0 to 14 go to guilds 0, 1 and 2 in turn, five to each; place 15 goes to guild 3,
    // place 16 to guild 4. Whoever finds no guild left stays without one.
    constexpr int first = 3;
    const int number = place < kGuildMembers ? place % first : place - kGuildMembers + first;
    if (number >= state.guilds_size()) return;
    GangInfo& guild = *state.mutable_guilds(number)->mutable_info();
    rival.set_guild(guild.gangid());
    rival.set_contribution(std::max(0, 100 * (kGuildMembers - place)));
    // The first to join leads, unless the guild already names a leader. His role id is stored, so
    // he must have been given one before.
    if (guild.leaderid()) return;
    rival.set_guild_position(kGuildLeader);
    guild.set_leaderid(rival.role());
    guild.set_leadername(rival.name());
}

// Does not draw from the world's own generator, which is seeded and would repeat the same texts.
std::string newSession() {
    std::random_device source;
    std::string text;
    for (int i = 0; i < 4; ++i) text += std::to_string(source());
    return text;
}

}  // namespace

int trait(const Player& player, Trait what) {
    for (const auto& entry : player.traits())
        if (entry.trait() == what) return entry.value();
    return 0;
}

// Changes the entry that is there and adds one only when none is, which keeps a single entry for
// each trait.
void setTrait(Player& player, Trait what, int value) {
    for (auto& entry : *player.mutable_traits())
        if (entry.trait() == what) return entry.set_value(value);
    auto* entry = player.add_traits();
    entry->set_trait(what);
    entry->set_value(value);
}

World::World(const std::string& savedFile, const std::string& playersFile, const std::string& tablesFolder)
    : tables(tablesFolder) {
    if (isSavedToItsEnd(savedFile) && begin(savedFile)) {
        // Has to come after loading, which sets a fixed seed.
        random_.seed(static_cast<unsigned>(state_.last_id()));  // else every start brought the same luck
        return;
    }
    if (!begin(playersFile)) throw std::runtime_error(playersFile + ": no players in there");
    // Moved only once the players file has been read: when that fails, the saved game stays where
    // it was.
    if (std::filesystem::exists(savedFile)) putAside(savedFile);
}

// Parses into a separate message first, so a file that cannot be read leaves the present world as
// it is. Accounts are kept.
bool World::begin(const std::string& file) {
    WorldState known;
    if (!read(file, known)) return false;
    state_ = known;
    // A new clock, or the time skipped before would be added to that of the file.
    clock = Clock();
    clock.skip(state_.ahead());
    online.clear();
    reported.clear();
    lastIdBeforeToday = 0;
    random_.seed(1);
    for (Player& player : *state_.mutable_players()) settle(player);
    for (Guild& guild : *state_.mutable_guilds())
        for (Guard& guard : *guild.mutable_guards())
            for (Goods& card : *guard.mutable_cards()) card = General(tables, card).withStar();
    for (int place = 0; place < state_.rivals_size(); ++place) {
        Player& rival = *state_.add_players();
        rival = makeRival(state_, place);
        // Gives the rival his role id, which joining a guild may store as that of the leader, so
        // it comes first.
        settle(rival);
        joinGuild(rival, place, state_);
    }
    // Left in, they would be saved and added once more at the next start.
    state_.clear_rivals();  // they are players now
    return true;
}

void World::save(const std::string& file) {
    state_.set_ahead(clock.ahead());
    std::string text;
    google::protobuf::TextFormat::PrintToString(state_, &text);
    // Written beside the old file and then renamed over it, so a failure halfway leaves the old
    // one whole.
    const std::string unfinished = file + ".new";
    // On a full disk the last good one stays.
    const bool saved = writeToDisk(unfinished, text) && std::rename(unfinished.c_str(), file.c_str()) == 0;
    // Reports only the first of several failures in a row; a success in between makes the next one
    // count as first again.
    if (!saved && !saveFailed_)
        std::fprintf(stderr, "the game cannot be saved in %s: %s\n", file.c_str(), std::strerror(errno));
    saveFailed_ = !saved;
}

// Expects the level to be set, as the most energy follows from it. Ids that exist are kept, so it
// can run again on a saved player.
void World::settle(Player& player) {
    if (!player.has_role()) player.set_role(newId());
    for (auto& goods : *player.mutable_goods()) {
        if (!goods.has_id()) goods.set_id(newId());
        if (!goods.has_level() && containerOf(goods.model()) == Container::Equipment) goods.set_level(0);
        goods = General(tables, goods).withStar();  // earlier servers gave none
    }
    completeTraits(player);
    setTrait(player, ENERGY_MAX, mostEnergy(*this, trait(player, LEVEL)));
}

// The same token gets the same account and session again; an unknown one opens an account. Ids
// count up from the number of accounts, so removing one would let an id be given twice.
std::int64_t World::login(const std::string& token) {
    for (auto& [id, account] : accounts_)
        if (account.token == token) return id;
    const std::int64_t id = kFirstAccount + static_cast<std::int64_t>(accounts_.size());
    accounts_[id] = {token, newSession()};
    return id;
}

const World::Account* World::account(std::int64_t id) const {
    const auto found = accounts_.find(id);
    return found == accounts_.end() ? nullptr : &found->second;
}

bool World::knows(std::int64_t accountId, const std::string& session) const {
    const Account* known = account(accountId);
    return known && known->session == session;
}

// Null for role 0, also when a player's role is 0.
Player* World::player(int role) {
    for (Player& player : *state_.mutable_players())
        if (role && player.role() == role) return &player;
    return nullptr;
}

Player* World::playerNamed(const std::string& name) {
    for (Player& player : *state_.mutable_players())
        if (player.role() && player.name() == name) return &player;
    return nullptr;
}

// Compares tokens, not account ids: ids are given out anew after a restart, in the order of
// logins.
std::vector<Player*> World::playersOf(std::int64_t accountId) {
    std::vector<Player*> found;
    const Account* owner = account(accountId);
    for (Player& player : *state_.mutable_players())
        if (owner && player.has_account() && player.account() == owner->token) found.push_back(&player);
    return found;
}

// The account must exist, for its token is read without a check. One account has one role on each
// server, and asking again returns that one unchanged.
Player& World::createRole(std::int64_t accountId, int server, const std::string& name, int head) {
    for (Player* player : playersOf(accountId))
        if (player->role() && player->server() == server) return *player;  // the last answer was lost
    Player& player = *state_.add_players();
    player = state_.newcomer();
    player.set_account(account(accountId)->token);
    player.set_server(server);
    player.set_name(name);
    setTrait(player, LOOK, head);
    setTrait(player, REGISTERED, clock.seconds());
    for (Mail& mail : *player.mutable_mails()) mail.set_tick(clock.seconds());
    settle(player);
    return player;
}

// Highest first: values are negated for the ascending sort, which keeps players with equal values
// in the order of the state. Each value is worked out once, before sorting.
std::vector<Player*> World::ranked(const std::function<int(const Player&)>& value) {
    std::vector<std::pair<int, Player*>> valued;
    for (Player& player : *state_.mutable_players())
        if (player.role()) valued.emplace_back(-value(player), &player);
    std::stable_sort(valued.begin(), valued.end(), [](auto& a, auto& b) { return a.first < b.first; });
    std::vector<Player*> players;
    for (const auto& entry : valued) players.push_back(entry.second);
    return players;
}

// Ranks count from 0. An empty ladder is first filled with all players by level. Whoever is
// missing joins at the end: on a ladder of 20 he gets rank 20.
int World::ladderRank(int role) {
    auto& ladder = *state_.mutable_ladder();
    if (ladder.empty()) {
        for (const Player* player : ranked([](const Player& one) { return trait(one, LEVEL); }))
            ladder.Add(player->role());
        *state_.mutable_last_ladder() = ladder;
    }
    const auto place = std::find(ladder.begin(), ladder.end(), role);
    // Worked out before adding, which may move the list and make the iterator useless.
    const int rank = static_cast<int>(place - ladder.begin());
    if (place == ladder.end()) ladder.Add(role);
    return rank;
}

// A moment of 0 or less counts from now: -3600 becomes an hour ago. Dates already set are positive
// and stay, so a second call changes nothing.
void World::datePast() {
    const auto dated = [now = clock.seconds()](auto moment) { return moment > 0 ? moment : moment + now; };
    for (Player& player : *state_.mutable_players())
        for (Mail& mail : *player.mutable_mails()) mail.set_tick(dated(mail.tick()));
    for (Guild& guild : *state_.mutable_guilds()) {
        for (Contrblog& gift : *guild.mutable_donations()) gift.set_timetick(dated(gift.timetick()));
        for (GangRevengeLog& raid : *guild.mutable_raids()) raid.set_logtime(dated(raid.logtime()));
    }
}

// Null when no guild has that id.
Guild* World::guild(int id) {
    for (auto& guild : *state_.mutable_guilds())
        if (guild.info().gangid() == id) return &guild;
    return nullptr;
}

}  // namespace stand_in
