#pragma once
// Talk between players: what was said lately, and the way to say something. Lines of others arrive from a
// chat server, over a connection of its own that comes back by itself; what the player says goes over the
// gate.

#include <array>
#include <deque>

#include "Classes/proto/Chat.pb.h"
#include "Classes/util/singleton.h"
#include "engine/base/object.h"

class ChatNetRecvSchedule;

// How far the way to the chat server has got.
enum ChatLoginFlag {
    CHAT_LOGIN_QUERY = 0,  // its address is to be asked for
    CHAT_LOGIN_CONNECT = 2,
    CHAT_LOGIN_WAIT = 3,  // for the answer to the login
    CHAT_LOGIN_READY = 5,
    CHAT_LOGIN_IDLE = 7,  // nobody has wanted to talk yet, or the address is awaited
};

struct ChatMsgInfo {
    enum Type { own = 0, received = 2 } type;
    ChatMessage line;
};

class QXChatNet : public Singleton<QXChatNet> {
  public:
    using Lines = std::deque<ChatMsgInfo>;
    static constexpr size_t mostLines = 200, longestLine = 60;
    // Posted whenever a channel has changed.
    static constexpr char changed[] = "NOTIFY_CHAT_CHANGED";

    QXChatNet();
    ~QXChatNet() override;

    ChatLoginFlag getLoginFlag() const { return flag_; }
    void setLoginFlag(ChatLoginFlag flag) { flag_ = flag; }

    // At once, for a player who wants to talk; a login on the way begins anew.
    void logIn();

    // False, and the player is told, when it could not even be sent.
    bool sendMsg(chattype channel, int groupId, const std::string& text, const std::string& recipient = {});
    // Oldest first.
    const Lines& getLatestChatMessages(chattype channel) const { return channels_[channel]; }
    // Ever, so that who shows them knows how many went.
    size_t linesTaken(chattype channel) const { return taken_[channel]; }
    void insertChatMsg(const ChatMessage& line, ChatMsgInfo::Type type);
    void onRcvChatMsg(const ChatMessage& line) { insertChatMsg(line, ChatMsgInfo::received); }

    // For a player who enters the game: what was said before is not for him, and a login is made anew.
    void reset();

    // The gate answers private lines only, in the order in which they were sent. The chat server sends
    // what was said to everybody also to the one who said it.
    void lineAnswered(int resultCode);
    // A lost connection took the answers along, but for the lines that still wait to be sent.
    void forgetUnanswered(size_t stillToSend);

  private:
    ChatLoginFlag flag_ = CHAT_LOGIN_IDLE;
    std::array<Lines, chattype_ARRAYSIZE> channels_;
    std::array<size_t, chattype_ARRAYSIZE> taken_{};
    std::deque<ChatMessage> unanswered_;
    engine::Ref<ChatNetRecvSchedule> schedule_;
};

inline QXChatNet& chatNet() { return *QXChatNet::instance(); }
