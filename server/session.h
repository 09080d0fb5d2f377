// One connection of a player to the account, lookup, gate or chat server: it reads requests, has them
// answered and sends. The helpers here keep an answer down to a few lines.
#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "Classes/net/cipher.h"
#include "Classes/net/frame.h"
#include "Classes/net/message_table.h"
#include "server/goods.h"
#include "server/net/loop.h"
#include "server/world.h"

namespace stand_in {

class Session;

// What all connections share.
struct Town {
    World& world;
    WireKey wire;
    std::map<int, std::string> gates;  // by game server; host@port, as the next
    std::string chatAddress;
    std::vector<Session*> sessions;
    std::set<MessageId> silent;          // neither answered nor sent
    std::vector<MessageId> received;     // since the log was last read, but for the chat's own
    std::map<MessageId, int> refused{};  // the next such request gets this result code
    std::map<MessageId, int> lost{};     // of those to come, the one that is not sent; from 1
    // What the list of game servers says: states by id.
    std::map<int, int> serverStates = {{1, 9}, {2, 3}, {3, 0}, {4, 1}, {5, 17}, {6, 5}};

    bool isOpen(int server) const;
    // Of what is about to be sent.
    bool loses(MessageId id);
    // Null while he does not play.
    Session* sessionOf(int role) const;
};

enum class ServerKind { Account, ChatLookup, Gate, Chat };

enum ResultCode {
    kNothing = 0,
    kOk = 1,
    kNoCoins = 2,
    kNoPremium = 3,
    kServerClosed = 15,
    kSessionOver = 18,
    kRefused = 19,
    kNoMaterials = 64,
    kFullyStrengthened = 65,
    kNoRoom = 500,
    kListOutdated = 702,
    kNameTaken = 800,
    kNoGuild = 802,
    kNoGuilds = 803,
    kGuildGone = 804,
    kApplied = 810,
    kGuildFull = 818
};

class Session : public Talk {
  public:
    // `server`: the game server whose gate it is.
    Session(ServerKind kind, Town& town, Connection& connection, int server = 0);
    ~Session() override;

    void hear(std::string_view bytes) override;

    void send(MessageId id, const google::protobuf::Message& body);
    void send(MessageId id);
    // Answers the request at hand: with a body of one's own, or with the result code, the request's own
    // values where the reply has fields of the same name, and 0 for the rest.
    void reply(const google::protobuf::Message& body);
    // One that was given before; what it tells of counts no second time.
    void repeat(const google::protobuf::Message& body);
    void reply(ResultCode code = kOk);
    // The reply that the line above would send, to add to.
    template <class Reply>
    Reply replyOf(ResultCode code = kOk) {
        Reply body;
        fillReply(body, code);
        return body;
    }

    // Changes of the player, each followed by its push.
    void change(Trait what, int by);  // no further than there are numbers
    void set(Trait what, int value);
    bool pay(Trait currency, int price);  // refuses the request when it is too much
    bool hasRoomFor(int generals);        // refuses the request when there are too many already
    Goods& give(int model, int count = 1);
    void changed(const Goods& goods);  // and with it the general who wears it
    // Changes who stands in line, or what helps there: each one's strength depends on the others.
    void regroup(const std::function<void()>& change);
    void take(int id, int count = 1);
    // Items, as the tables list them: each model followed by its count. False, taking nothing, when one is
    // short.
    bool spend(const std::vector<int>& modelsAndCounts);
    Goods* owned(int id);
    // The first of that kind.
    Goods* ownedModel(int model);
    // Without a push: the reply lists what is gone.
    void drop(int id);

    World& world;
    Town& town;
    const ServerKind kind;
    const int server;
    std::int64_t account = 0;
    Player* player = nullptr;

  private:
    void tell(const Goods& goods);
    void countTime();
    bool isForChat(MessageId id) const;
    void answer(const Frame& frame);
    void fillReply(google::protobuf::Message& body, ResultCode code) const;

    Connection& connection_;
    std::unique_ptr<AES> cipher_;  // none where frames travel plain
    FrameReader reader_;
    int heardAt_ = 0;
    const MessageKind* asked_ = nullptr;
    bool granted_ = false;  // the reply to it tells of a success
    std::unique_ptr<google::protobuf::Message> request_;
};

}  // namespace stand_in
