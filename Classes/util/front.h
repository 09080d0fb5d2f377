#pragma once
// What the game's core asks of the screens without knowing them. Without any screens it asks in vain.
//   popTip(gameText("NO_MONEY"));
//   engine::openScreen(screens::hub);

#include <string>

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

// Opens the screen, or tells the player in a friendly way that it is not there yet.
void openOrTell(const std::string& screen, const engine::ScreenArguments& arguments = {});

// The screens that the core leads to; the feature that has one adds it under this name.
namespace screens {
constexpr char login[] = "HadLogin";
constexpr char serverList[] = "ServerInfoLayer";  // from where every failure on the way into the game goes on
constexpr char hub[] = "MainLayerScene";          // true: straight from the login
constexpr char openingTalk[] = "QX2GuideStartTalkLayer";  // before a new player's first battle
constexpr char battle[] = "LoadingScene";                 // the chosen stage, once it is prepared
constexpr char levelUp[] = "QXLevelUpEffectLayer";        // the new level
constexpr char lineUp[] = "QXCardChooseLayer";
constexpr char getCards[] = "LuaScene";
constexpr char generalsHouse[] = "WjwScene";
constexpr char currencyExchange[] = "QXRMBExchangeLayer";  // an RMBEXCHANGETYPE
constexpr char bagFull[] = "PacketFullDialog";             // the result code that tells which
constexpr char activity[] = "LuaScene";                    // its number
constexpr char blacksmith[] = "BsStrengScene";
constexpr char equipment[] = "EquipScene";               // the database id of a general, or 0
constexpr char handbook[] = "IllustratedHandbookScene";  // true: a script opened it and wants to go on
constexpr char heroSouls[] = "JiangHunScene";
constexpr char sellGenerals[] = "CardHomeChooseScene";
constexpr char campaign[] = "QXWorldScene";  // the mode and the chapter
constexpr char instances[] = "FubenLayer";
constexpr char worldWar[] = "QXWorldWarScene";    // its number
constexpr char worldBoss[] = "QXWorldBossScene";  // its kind
constexpr char guild[] = "GuildScene";            // the sub-tab
constexpr char arena[] = "QXArenaScene";  // the way to all contests between players
constexpr char ladder[] = "QXArenaLadderScene";
constexpr char pointsArena[] = "QXArenaPointsScene";
constexpr char fight[] = "QXPVPScene";  // see watchFight()
constexpr char friends[] = "FriendScene";
constexpr char addFriend[] = "AddFriendScene";
constexpr char duels[] = "QXArenaRTPKScene";
constexpr char player[] = "ActorInfoLayer";  // another one, by his role
}  // namespace screens

inline void goHome() { openOrTell(screens::hub); }
