/*
 * Creates and ends the one shared game object, and holds its server time, shader registration and
 * reset. The constructor sets up the three sides, starts the model manager and subscribes to newly
 * opened features. Skill and power calls are passed on to the player's entry in players, reward
 * calls to the arena. Server time is the device clock plus g_timeDiff, so it is right only once
 * that difference has been set.
 */
#include "Classes/model/game_global.h"

#include <algorithm>

#include "Classes/config/txt_config.h"
#include "Classes/model/arena.h"
#include "Classes/model/chapters.h"
#include "Classes/model/limit_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_player.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "engine/app/director.h"
#include "engine/base/clock.h"
#include "engine/base/notices.h"
#include "engine/render/shader.h"

namespace {

constexpr int secondsPerHour = 3600, hoursPerDay = 24;

constexpr float designRatio = 1.3333334f;

// What a picture that fills the screen's width loses above, and as much below.
int cropHeightFor(engine::Size frame) {
    if (frame.width / frame.height < designRatio) return 0;
    // A frame of 1920 by 1080 shows 1024 / 1920 * 1080 = 576 of the 768 design rows, so (768 -
    // 576) * 0.5 = 96 are lost at each edge.
    const float shown = 1024 / frame.width * frame.height;
    return static_cast<int>((768 - shown) * 0.5f);
}

}  // namespace

GameGlobal* GameGlobal::instance_ = nullptr;

// The result needs no storing here, since the constructor puts itself into instance_.
GameGlobal* GameGlobal::instance() { return instance_ ? instance_ : new GameGlobal(); }

void GameGlobal::release() {
    if (instance_) static_cast<engine::Object*>(instance_)->release();
}

GameGlobal::GameGlobal()
    : players(3),
      m_winSize(engine::director().windowSize()),
      arena_(std::make_unique<Arena>()),
      m_pRandGen(static_cast<uint32_t>(engine::clock().seconds())),
      cropHeight_(cropHeightFor(engine::director().view().frameSize())) {
    instance_ = this;  // the services that come into being below already ask for it
    // OWNER values serve as indices into the three entries of players, so they must stay within 0
    // to 2.
    for (const OWNER owner : {OWNER_ENEMY, OWNER_PLAYER, OWNER_ALLY}) players[owner].setOwner(owner);
    g_fontWidthTest = gameText("TEXTBOX_FONTTEST");
    ModelMgr::instance();
    g_topSeeNode = engine::Ref<engine::Node>::adopt(new engine::Node);
    // LimitModelMgr posts this when a feature opens after loading; notifyLimitOpen then sets the
    // matching tutorial mark.
    engine::notices().observe<LimitModel>(this, "NOTIFY_LIMIT_OPEN", [this](const LimitModel& feature) {
        notifyLimitOpen(feature.getLimitModelID());
    });
    // Writes back what was just read, so a role without a stored choice gets the default saved.
    setPVEResolutionPolicy(getPVEResolutionPolicy());
    ASBundle_Init(&m_sceneBundle);
    initShader();
}

GameGlobal::~GameGlobal() {
    ASBundle_Destory(&m_sceneBundle);
    instance_ = nullptr;
}

void GameGlobal::initShader() {
    constexpr struct {
        const char *name, *file;
    } shaders[] = {{"QXShader_GreyColor", "shaders/greycolor.fsh"},
                   {"QXShader_HighLight", "shaders/highlight.fsh"},
                   {"QXShader_WaterFlow", "shaders/WaterFlowShader.fsh"}};
    for (const auto& shader : shaders) {
        // Only the pointer is captured. It points to a string literal, which lives as long as the
        // program, so the function may run long after this loop.
        engine::shaders().addLater(shader.name, [file = shader.file] {
            return engine::Shader::createFromFiles("shaders/texturecolor.vsh", file);
        });
    }
}

PointModel* GameGlobal::getCurPointModel() const { return currentPoint_; }
void GameGlobal::setCurPointModel(PointModel* point) { currentPoint_ = point; }

void GameGlobal::clearPvpRewardPoint() { arena_->getPvpRewardPoint()->clear(); }
void GameGlobal::clearPvpRewardStreak() { arena_->getPvpRewardStreak()->clear(); }

int GameGlobal::getServerTime() const { return static_cast<int>(engine::clock().seconds()) + g_timeDiff; }

int GameGlobal::getServerTime0Tick() const {
    const int now = getServerTime();
    const int utcHour = now / secondsPerHour % hoursPerDay;
    const int serverOffset = attribute(ACTOR_PROP_UTC_OFFSET);
    // Adding a day keeps the hour from going negative: offset -8 at UTC hour 3 gives 19, not -5.
    const int serverHour = (serverOffset + utcHour + hoursPerDay) % hoursPerDay;
    // With now = 100000 and offset 8, the UTC hour is 3 and the server hour 11; 100000 - 39600 -
    // 2800 = 57600, which is 16:00 UTC and midnight on the server.
    return now - serverHour * secondsPerHour - now % secondsPerHour;
}

int GameGlobal::getPowerNum() const { return players[OWNER_PLAYER].getPowerNum(); }
void GameGlobal::clearGameSkill() { players[OWNER_PLAYER].clearGameSkill(); }
void GameGlobal::setGameSkill(int slot, SkillModel* skill) {
    players[OWNER_PLAYER].setGameSkill(slot, skill);
}
SkillModel* GameGlobal::getGameSkill(int slot) const { return players[OWNER_PLAYER].getGameSkill(slot); }

void GameGlobal::resetGameData() {
    for (const OWNER owner : {OWNER_PLAYER, OWNER_ENEMY}) {
        players[owner].resetFightCard();
        players[owner].resetAssistCard();
    }
    // An empty list makes getCardGroupSkills read the table again, and ask again which skills are
    // deleted.
    groupSkills_.clear();
    activeGroupSkills_.clear();
    clearGameSkill();
    g_firstWeek = -1;
    // While a battle scene stands or is being prepared, the server's leave is still needed and
    // must survive the reset.
    if (!gScene && !PreparingBattle_) setStagePassID(-1);
    g_chapterMode = CHAPTER_MODE_NORMAL;
    g_chapter_id = 1;
}
