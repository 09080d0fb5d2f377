#pragma once
// What belongs to no single screen or model: how far the start has come, which battle is next and its three
// sides, values that one screen leaves for another, server time, the shared dice, tutorial marks, screen
// fitting. Scripts see most of it.

#include <memory>
#include <string>
#include <vector>

#include "Classes/model/as_bundle.h"
#include "Classes/model/card_group_skill.h"
#include "Classes/model/pve_mode.h"
#include "Classes/model/qx_rand_gen.h"
#include "Classes/util/property.h"
#include "engine/base/geometry.h"

namespace engine {
class Node;
}
class Arena;
class GameLayer;
struct PointModel;
class QXDialogTips;
class QXEffectManager;
class QXGuide;
class QXLevelConfig;
class QXNetLoadingView;
class QXPlayer;
class QXSoulDialogTips;
class SkillModel;
struct DOWNLOAD_TAG;

class GameGlobal : public engine::Object {
  public:
    static GameGlobal* instance();
    static bool exists() { return instance_ != nullptr; }
    static void release();

    // Start, login, network.
    PROPERTY(int, ApRecoverTime, 0)        // seconds for one point of energy
    PROPERTY(int, RetryDownloadCounts, 0)  // downloads that failed one after the other
    PROPERTY(int, SystemInfo, 3)           // 2: a device for the high-definition pictures
    PROPERTY(bool, NetWorkOK, true)
    PROPERTY(bool, InBattle, false)         // no reconnecting, no result codes meanwhile
    PROPERTY(bool, PreparingBattle, false)  // its loading scene is up
    PROPERTY(bool, VersionOK, false)
    PROPERTY(bool, InCreateRole, false)
    PROPERTY(bool, InGame, false)
    PROPERTY(bool, LoadOK, false)  // no download is pending
    bool g_offline = false;
    int g_disconnectTime = 0;      // server time of the gate connection's last failure
    bool g_popDisconnDlg = false;  // the lost connection has been reported
    std::vector<std::shared_ptr<DOWNLOAD_TAG>> g_loadRequests, g_reloadRequests;

    // What stands above every scene, and the dialogs of which there is one.
    engine::Ref<engine::Node> g_topSeeNode;
    PROPERTY(QXNetLoadingView*, NetloadingView, nullptr)
    PROPERTY(QXDialogTips*, PopingTips, nullptr)
    PROPERTY(QXSoulDialogTips*, SoPopingTips, nullptr)
    std::shared_ptr<QXEffectManager> gEffectMgr;
    QXGuide* gGuide = nullptr;

    // The next or running battle.
    PROPERTY(PVEMode, PVEMode, PVE_MODE_CHAPTER)
    PROPERTY(float, ConfigGameSpeed, 1)
    PROPERTY(int, StagePassID, -1)  // the server's leave to fight; -1: none
    PROPERTY(int, WorldBossID, 0)
    PROPERTY(int, WorldBossCurHP, 2000000000)
    PROPERTY(int, WorldBossMaxHP, 2000000000)
    PROPERTY(int, WorldBossType, 0)
    PROPERTY(bool, SpeakOpenFlag, true)
    PROPERTY(bool, ScaleFlag, false)
    PROPERTY(bool, SelectSquadFlag, true)
    PROPERTY(bool, SortFlag, true)
    PointModel* getCurPointModel() const;
    void setCurPointModel(PointModel* point);
    std::vector<QXPlayer> players;  // by OWNER
    engine::Node* gScene = nullptr;
    GameLayer* gLayer = nullptr;
    engine::Vec2 gFocusPoint;
    ChapterMode g_chapterMode = CHAPTER_MODE_NORMAL;
    int g_chapter_id = 1, g_point_id = 1;
    int g_level_id = 0;  // difficulty, 0 to 2
    int m_nStageInstanceID = 0;
    bool g_stage_special = false;
    std::shared_ptr<QXLevelConfig> g_levelConfig;

    // Arena; see arena.h.
    Arena& arena() { return *arena_; }
    void clearPvpRewardPoint();
    void clearPvpRewardStreak();

    // Time and dice.
    int g_timeDiff = 0;  // server time minus the device's
    int getServerTime() const;
    // When the server's day began.
    int getServerTime0Tick() const;
    int rand() { return m_pRandGen.rand(); }
    QXRandGen& dice() { return m_pRandGen; }
    std::string randString() { return std::to_string(rand()); }
    void setSeed(unsigned seed) { m_pRandGen.srand(seed); }

    // The player's side.
    int getPowerNum() const;
    void clearGameSkill();
    void setGameSkill(int slot, SkillModel* skill);
    SkillModel* getGameSkill(int slot) const;
    void resetGameData();

    // Generals that fight better together.
    const CardGroupSkills* getCardGroupSkills();
    CardGroupSkills getCardGroupSkillsByCardModelID(int modelId);
    CardGroupSkills getCardGroupSkillsByCardModelID(int modelId, const CardGroupSkills& among) const;
    CardGroupSkills getCardGroupSkillsOKByCardModelID(int modelId) const;
    // All members are there, at least one of them in the first list.
    CardGroupSkills calcCardGroupSkill(const std::vector<int>& first, const std::vector<int>& second);
    void updateCardGroupSkills();
    void addCGSOK(QXCardGroupSkillModel* skill);
    void clearCGSOK();
    int getCGSOKNum() const { return static_cast<int>(activeGroupSkills_.size()); }

    // Hints: is the line-up the strongest, is every place of equipment well filled, which general to reborn.
    static bool checkBesetCard();
    bool checkBesetEquip() const;
    int getCardIDWhenHaveSameCardCanRebirth(bool noneReborn) const;

    // Tutorial marks, on disk at once. A step of the first tutorial is due while its mark is set.
    bool checkGuideStep(int step, int roleId = 0) const;
    void setGuideStep(int step, bool due);
    void closeGuideStep(int step) { setGuideStep(step, false); }
    static bool checkGuideCardRebirth();
    void setGuideCardRebirth(bool due);
    void getGuide2Step(short& main, short& sub);
    // The server remembers it too.
    void setGuide2Step(short main, short sub);
    void notifyLimitOpen(int limitId);

    // Dialogs over the main hub; the tutorials wait until none is left.
    void addMainLayerPopDlg() { ++m_nMainLayerPopDlgNum; }
    void removeMainLayerPopDlg();
    void resetMainLayerPopDlgNum() { m_nMainLayerPopDlgNum = 0; }
    bool checkMainLayerState() const;
    static void postMainLayerStateOK();

    // How the picture lies on the screen. The heights are what is cut off above and below under policy 1.
    int getScreenFixTopHeight(bool force) const;
    int getScreenFixBottomHeight(bool force) const;
    int getResolutionPolicy() const { return m_resolutionPolicy; }
    void setResolutionPolicy(int policy) { m_resolutionPolicy = policy; }
    void setDesignResolutionSize(float width, float height, int policy);
    // What every screen but the hub and battles is drawn for.
    void setScreenDesign();
    // The main hub's.
    static void setShiPeiView();
    int getPVEResolutionPolicy() const;
    void setPVEResolutionPolicy(int policy);

    static void initShader();

    engine::Size m_winSize;
    std::string g_fontWidthTest;  // text labels measure their font with it
    int g_firstWeek = -1;         // first-week activity: 0 over, 1 running, 2 just reported
    engine::Rect blockTouchRect{0, 0, 384, 94};
    ASBundle m_sceneBundle;

  private:
    GameGlobal();
    ~GameGlobal() override;

    static GameGlobal* instance_;
    engine::Ref<PointModel> currentPoint_;
    std::unique_ptr<Arena> arena_;
    CardGroupSkills groupSkills_, activeGroupSkills_;
    QXRandGen m_pRandGen;
    int m_nMainLayerPopDlgNum = 0;
    int cropHeight_ = 0;
    int m_resolutionPolicy = 2;
};

inline GameGlobal& global() { return *GameGlobal::instance(); }
// Of the battle that runs, or was chosen.
inline bool isMode(PVEMode mode) { return global().getPVEMode() == mode; }
