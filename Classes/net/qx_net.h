#pragma once
// The client of the gate: the one long connection over which the game is played, what is sent on it, and
// which replies the player has to wait for.

#include <memory>
#include <optional>
#include <vector>

#include "Classes/net/cipher.h"
#include "Classes/net/frame.h"
#include "Classes/net/open_questions.h"
#include "Classes/proto/Account.pb.h"
#include "Classes/util/patience.h"
#include "Classes/util/property.h"
#include "Classes/util/singleton.h"
#include "engine/base/object.h"
#include "engine/base/pending.h"

class AccountResp;
class Connection;
class NetRecvSchedule;
class QXNetCallBack;

class QXNet : public Singleton<QXNet> {
  public:
    enum NetStep { WAIT, WANTED };
    enum ReconnType { KEEP_MODELS, LOGIN_AGAIN };

    QXNet();
    ~QXNet() override;

    PROPERTY(bool, WebViewLogin, false)  // the partner's login is on show
    PROPERTY(CreateRole, CreateRoleMsg)  // the last one sent
    // From the loss of a connection until the gate knows the player again; ordinary frames wait meanwhile.
    PROPERTY(bool, LoginToGateing, false)
    PROPERTY(bool, NEW_LOGIN_STEP, false)  // the login scene is to be shown
    PROPERTY(uint64_t, AccountId, 0)
    PROPERTY(int, KeyReplies, 0)  // of those that complete the login
    PROPERTY(bool, LoginCompleted, false)

    // Both values drop the connection and leave it at that; WANTED also leads back to the login scene.
    void setNetStep(NetStep step);
    NetStep getNetStep() const { return netStep_; }
    // LOGIN_AGAIN forgets the player and begins at the account server.
    void setReconnType(ReconnType type);
    void setReconnTypeForChangeServer(ReconnType type);
    // The player's data comes anew. Otherwise what the gate repeats is ignored.
    bool isFullSync() const { return reconnType_ == LOGIN_AGAIN; }

    // Connects to the gate of the saved login, and from then on keeps that connection.
    void setGateStatusImp();
    // What the last connection owed is forgotten.
    void dirLoginGate();
    void selectRole(int roleId);
    // What was held back may go. Whoever was in the game before is told anew what he owns.
    void letIn();
    // The player goes on where he was, however the gate comes back.
    bool keepsScreens() const;
    // Asks for all of the player's data again.
    void syncPlayerData();
    // The same while his screens stay, and all that the open one has asked: a reply may have been lost.
    void recountPlayerData();
    void recounted() { recounts_ = false; }
    void logoutGate();
    // Asks for leave to fight a stage.
    void getStagePassID(int mode, int instance, int type);
    void sendClientLogRecordReq(int mainStep, int subStep);

    // What must come before the player may touch anything. Only an awaited reply gives the others more time;
    // when none comes for too long, the player gets back to his screen, or to the servers if he has none.
    static constexpr MessageId e_wait_conn = MessageId::None;  // to be in the game, whatever that takes
    // Several requests may be owed such an answer each; otherwise one is enough for all who wait.
    void waitForMsg(MessageId id, bool isOwedAnother = false);
    void recvWaitMsg(MessageId id);
    void clearWaitMsg();
    void watchWaits(float seconds);
    bool isWaitTheMsg(MessageId id) const;
    bool isWaitAnyOf(std::initializer_list<MessageId> ids) const;
    // The newest.
    std::optional<MessageId> getWaitTheMsg() const;

    // False, and the player is told: what he owns has yet to be told anew, or the gate to come back.
    bool mayOrder();

    // False drops the connection; while one is wanted, the next begins at once.
    void setConn(bool on);
    bool isConnected() const { return connected_; }
    // Called every frame: opens the connection when one is wanted, and takes over what has arrived.
    void keepConnected(float seconds);
    std::optional<Frame> nextFrame();
    // How many bytes were taken, perhaps none; nothing without a connection.
    std::optional<size_t> sendPacket(std::string_view bytes);

    NetRecvSchedule& schedule() { return *schedule_; }
    AES& cipher() { return cipher_; }
    OpenQuestions& questions() { return questions_; }
    // Whoever notices it first. The next connection begins by itself.
    void connectionLost();

  private:
    struct Awaited {
        MessageId id;
        engine::PendingAnswer pending;
        size_t answers = 1;
    };
    void loginGate(const std::string& session);
    void connect();
    void forgetOrdersOfOthers(int roleId);
    void watchGate(float seconds);
    bool isComingBack() const;
    std::vector<Awaited>::iterator findAwaited(MessageId id);
    void forgetLostReplies();
    void giveUpWaiting();
    static void tellUnanswered(const std::vector<Awaited>& replies);

    static constexpr int nobody = -1;

    NetStep netStep_ = WAIT;
    ReconnType reconnType_ = LOGIN_AGAIN;
    int role_ = nobody;  // whose orders wait to be sent
    std::vector<Awaited> awaited_;
    Patience patience_;
    uint64_t taken_ = 0;  // awaited replies on this connection

    OpenQuestions questions_;
    bool recounts_ = false;  // from the first doubt until the player's data has come

    AES cipher_;
    std::unique_ptr<Connection> connection_;
    FrameReader reader_;
    bool connected_ = false;
    GrowingPause gatePause_;
    float untilRetry_ = 0;
    float quiet_ = 0;  // since the last awaited reply, or since the gate was called

    std::unique_ptr<QXNetCallBack> callBack_;
    engine::Ref<NetRecvSchedule> schedule_;
    engine::Ref<AccountResp> accountResp_;
};
