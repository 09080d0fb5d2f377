#pragma once
// What the game's core asks of the screens without knowing them. Without any screens it asks in vain.
//   popTip(gameText("NO_MONEY"));
//   engine::openScreen(screens::hub);

#include <string>

#include "Classes/model/feature.h"
#include "engine/app/screens.h"

enum class TipKind { note, message, question };

class Front {
  public:
    static Front& instance();
    // Null: none again.
    static void set(Front* front);

    virtual ~Front() = default;
    virtual void popTip(const std::string& /*markup*/, TipKind) {}
    // From the servers, for everyone to read now.
    virtual void showMessage(const std::string& /*text*/) {}
    // Something good has happened: a line that rises in the middle of the screen.
    virtual void showPrize(const std::string& /*text*/) {}
    // While a reply is awaited, the player can touch nothing.
    virtual void awaitReply(bool /*awaited*/) {}
    // The player's data are gone, and what was built on them.
    virtual void playerForgotten() {}
    // The login is complete. True: the tutorial has taken the player elsewhere than into the hub.
    virtual bool leadNewPlayer() { return false; }
    // No dialog lies over the hub any more.
    virtual void hubIsIdle() {}
};

inline void popTip(const std::string& markup, TipKind kind = TipKind::note) {
    Front::instance().popTip(markup, kind);
}

// A screen by the name under which its feature adds it, and what must be open for a door to lead there.
struct Screen {
    const char* name;
    Feature feature = Feature::none;
    operator std::string() const { return name; }
};

// Every door: a closed feature tells the player what it takes.
void openOrTell(const Screen& screen, const engine::ScreenArguments& arguments = {});
// Where the player has been, he may return.
void goBackTo(const Screen& screen, const engine::ScreenArguments& arguments = {});

namespace screens {
constexpr Screen login{"HadLogin"};
constexpr Screen serverList{"ServerInfoLayer"};  // from where every failure on the way into the game goes on
constexpr Screen hub{"MainLayerScene"};          // true: straight from the login
constexpr Screen news{"BillboardLayer"};
constexpr Screen openingTalk{"QX2GuideStartTalkLayer"};  // before a new player's first battle
constexpr Screen battle{"LoadingScene"};                 // the chosen stage, once it is prepared
constexpr Screen levelUp{"QXLevelUpEffectLayer"};        // the new level

constexpr Screen lineUp{"QXCardChooseLayer"};
constexpr Screen getCards{"LuaScene", Feature::tavern};
// The database id of a general, or 0; coins just gained by a sale.
constexpr Screen generalsHouse{"WjwScene", Feature::generalsHouse};
constexpr Screen sellGenerals{"CardHomeChooseScene", Feature::generalsHouse};
constexpr Screen breakUpGenerals{"CaiKaChooseScene", Feature::generalsHouse};
constexpr Screen equipment{"EquipScene"};               // the database id of a general, or 0
constexpr Screen handbook{"IllustratedHandbookScene"};  // true: a script opened it and wants to go on
constexpr Screen heroSouls{"JiangHunScene"};
constexpr Screen soulShop{"QXSoulPanel", Feature::soulMerchant};
constexpr Screen blacksmith{"BsStrengScene", Feature::blacksmith};  // the database id of a piece, or 0
constexpr Screen upgradeEquipment{"BsUpgradeScene"};                // a piece, and where to go back to
constexpr Screen inlayGems{"BsInlayScene", Feature::gemHouse};      // where to go back to, and a piece
constexpr Screen gemHouse{"GemScene", Feature::gemHouse};
constexpr Screen skills{"QXSkillLayer", Feature::skills};
constexpr Screen currencyExchange{"QXRMBExchangeLayer"};  // an RMBEXCHANGETYPE
constexpr Screen bagFull{"PacketFullDialog"};             // the result code that tells which

constexpr Screen campaign{"QXWorldScene"};  // the mode and the chapter
constexpr Screen instances{"FubenLayer", Feature::instances};
constexpr Screen worldWar{"QXWorldWarScene"};                        // its number
constexpr Screen worldBoss{"QXWorldBossScene", Feature::worldBoss};  // its kind
constexpr Screen missions{"QXMissionPanel"};
constexpr Screen dailyMissions{"QXDailyMissionPanel", Feature::dailyMissions};
constexpr Screen activity{"LuaScene"};                         // its number
constexpr Screen activities{"LuaScene", Feature::activities};  // -1: all of them
constexpr Screen onlineRewards{"OnlineRewards"};
constexpr Screen firstWeek{"QXFirstWeekLayer"};
constexpr Screen vip{"VIPLayer"};
constexpr Screen advice{"QXEveryDayLayer"};
constexpr Screen help{"QXHelpLayer"};

constexpr Screen arena{"QXArenaScene", Feature::arena};  // the way to all contests between players
constexpr Screen ladder{"QXArenaLadderScene", Feature::ladder};
constexpr Screen pointsArena{"QXArenaPointsScene", Feature::arena};
constexpr Screen pointsRanks{"QXPVPPointsRankLayer"};  // my rank
constexpr Screen lastPointsRanks{"QXPVPPointsPreRankLayer"};
constexpr Screen duels{"QXArenaRTPKScene", Feature::duels};
constexpr Screen fight{"QXPVPScene"};  // see watchFight()

constexpr Screen me{"MainCity"};
constexpr Screen achievements{"ArchivmentList"};
constexpr Screen rankings{"TopLayer", Feature::rankings};
constexpr Screen settings{"SettingScene"};
constexpr Screen player{"ActorInfoLayer"};  // another one, by his role
constexpr Screen friends{"FriendScene", Feature::friends};
constexpr Screen addFriend{"AddFriendScene"};
constexpr Screen befriend{"FriendControler"};  // whom
constexpr Screen mail{"QXMailPanle", Feature::mail};
constexpr Screen writeMail{"QXMailEditorPanle", Feature::mail};  // to whom
constexpr Screen chat{"QXChatLayer", Feature::chat};
constexpr Screen guild{"GuildScene", Feature::guild};  // the sub-tab
constexpr Screen guildGame{"GuildGameScene"};          // a TAG_GAME
constexpr Screen guildPlunder{"GuildCombatScene"};     // the report
}  // namespace screens

inline void goHome() { goBackTo(screens::hub); }
