// Everybody and everything the stand-in servers know.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <random>
#include <set>
#include <string>

#include "server/clock.h"
#include "server/formulas.h"
#include "server/state.pb.h"
#include "server/tables.h"

namespace stand_in {

inline constexpr int kGuildLeader = 7, kRaidsADay = 3;

class World {
  public:
    // As an earlier one was saved; else with the prepared players, and a saved one that cannot be read is put
    // aside. Throws std::runtime_error when there are none.
    World(const std::string& savedFile, const std::string& playersFile, const std::string& tablesFolder);
    void save(const std::string& file);
    // Only who stands in there exists, and nothing has happened yet. False when it holds no world.
    bool begin(const std::string& file);

    struct Account {
        std::string token;
        std::string session;
    };
    std::int64_t login(const std::string& token);
    const Account* account(std::int64_t id) const;
    bool knows(std::int64_t accountId, const std::string& session) const;

    // Null for accounts that have no general yet.
    Player* player(int role);
    Player* playerNamed(const std::string& name);
    std::vector<Player*> playersOf(std::int64_t accountId);
    // The same name on the same account gives the same role: the client may ask twice.
    Player& createRole(std::int64_t accountId, int server, const std::string& name, int head);

    // Everybody, the highest value first.
    std::vector<Player*> ranked(const std::function<int(const Player&)>& value);

    // His game says twice a minute that it is there; one that was closed says nothing.
    static constexpr int kLongestSilence = 120;
    bool isPlayed(const Player& player) const {
        return online.count(player.role()) &&
               clock.left(player.last_seen() + kLongestSilence, kLongestSilence) > 0;
    }
    // Those without an account are always there to talk to.
    bool isOnline(const Player& player) const { return !player.has_account() || isPlayed(player); }

    // From 0. Everybody is on the ladder; newcomers join at its end.
    int ladderRank(int role);

    Guild* guild(int id);
    WorldState& state() { return state_; }

    // What the prepared players tell of happened shortly before the servers' first day.
    void datePast();

    int newId() {
        state_.set_last_id(state_.last_id() + 1);
        return state_.last_id();
    }
    int random(int below) { return static_cast<int>(random_() % static_cast<unsigned>(below)); }

    Clock clock;
    Tables tables;
    Formulas price{tables};
    int lastIdBeforeToday = 0;  // leave to fight that has a lower one was given on another day
    std::set<int> online;       // roles in the game, also while their connection is lost
    std::map<int, std::shared_ptr<google::protobuf::Message>> reported;  // battles, by pass id

  private:
    void settle(Player& player);

    WorldState state_;
    std::map<std::int64_t, Account> accounts_;
    std::mt19937 random_{1};   // the same run after run
    bool saveFailed_ = false;  // the last time: it is said once, not every second
};

int trait(const Player& player, Trait what);
void setTrait(Player& player, Trait what, int value);

}  // namespace stand_in
