#pragma once
// What the game offers to the scripts of screens, and what native screens hand to the next of them. Scripts
// know all of it; what needs a widget stands in UI/lua.
//   qx_lua_call_cpp.cpp (handed-over values, messages, signals, sounds), qx_lua_call_cpp_tables.cpp (tables,
//   texts, the player), qx_lua_call_cpp_dates.cpp

#include <string>
#include <vector>

#include "Classes/net/message_id.h"

class ModelMgr;

class QXLuaCallCpp {
  public:
    // A script screen is up, and hears what the servers answer.
    static bool isInLuaUIIng() { return inScriptScreen_; }
    static void setLuaUIIng(bool up) { inScriptScreen_ = up; }
    // Tells the scripts which screen to build. Some ids depend on how far the player is.
    static int getRunActiveId() { return runActiveId_; }
    static void setRunActiveId(int id);
    // What the running activity has come to, and a count for the next screen.
    static int getActiveData() { return activeData_; }
    static void setActiveData(int data) { activeData_ = data; }
    static int getActiveNums() { return activeNums_; }
    static void setActiveNums(int count) { activeNums_ = count; }
    // The native screen from where a script screen was opened.
    static std::string getBackClassName() { return backClassName_; }
    static void setBackClassName(const std::string& name) { backClassName_ = name; }
    // The season of the points arena.
    static int getArenaPointID() { return season_; }
    static void setArenaPointID(int id) { season_ = id >= 1 && id <= 99 ? id : 1; }
    static int getArenaPointResID() { return 10500 + season_; }
    static bool getArenaPointOpenFlag() { return seasonOpen_; }
    static void setArenaPointOpenFlag(bool open) { seasonOpen_ = open; }
    static void setArenaPointOpenTime(int start, int days);
    static std::string getArenaPointOpenTime();
    static int getArenaPointCard1ID(int rank);
    static int getArenaPointCard2ID(int rank);

    // Any message, with bytes that the script has written itself. One that is too long is not sent. The
    // script says which replies the player has to wait for.
    static void sendNetMsg(const std::string& payload, int id);
    static void sendNetMsgId(int id) { sendNetMsg({}, id); }
    static void waitForMsg(int id);
    // Downloads that have not ended.
    static int getLoadRequestSize();
    static std::string getDownloadUrl();

    static int getConfigRows(const std::string& table);
    static int getConfigAsInt(const std::string& table, int row, const std::string& column);
    static bool getConfigAsBool(const std::string& table, int row, const std::string& column);
    static std::string getConfigAsString(const std::string& table, int row, const std::string& column);
    // As it lies on disk.
    static std::string readConfig(const std::string& table);
    static std::string txtForKey(const std::string& key);
    static std::string getLangConfig(int row);

    static ModelMgr* luaGetModelMgr();
    static int getUserInfoByKey(int id);
    static std::string getCurUserName();
    static int getCurUserId();
    static std::string getInviteCode();
    static bool isLimitOpen(int feature, bool tellsWhy);

    static int getByteValue(int value, int index);
    static int getWordValue(int value, int index);
    static int getBitOperFlag(int value, int bit) { return bit >= 0 && bit < 32 ? value >> bit & 1 : 0; }
    // The highest bit is the sign.
    static int getBitFlag(int value, int bit) { return getBitOperFlag(value, bit) * (bit == 31 ? -1 : 1); }
    // Days in a row from bit 1 on.
    static int getQianDaoRewardIndex(int mask);

    static int getTodaySeconds();
    static std::string getLeftHour(int moment);
    static std::string getLeftZeroHour();

    static int getSystemInfo();
    static bool isSmallPackage() { return true; }
    static std::string getFontType() { return "serif"; }
    static std::string getQXResoucePath(int package, int kind);
    static std::string l2cGetPathFromFile(const std::string& path);

    // The flags say: goes by itself, has an OK button, has a cancel button.
    static void popTips(const std::string& text, bool goes, bool ok, bool cancel);
    static void playVolId(int sound, bool loop);
    static void playVolFile(const std::string& file, bool loop);
    static void stopEffect(int id);
    static void FireSlot0();
    static void FireSlot1(int event);
    static void FireSlot2(int event, const std::string& text);
    static void FireSlot2Int(int event, int value);
    static void FireSlot3(int event, int value, const std::vector<std::string>& texts);
    static void popAdapterViewStack();
    static void luaaddJuanZhou(const std::string& left, const std::string& right);
    static void luaaddAbsJuanZhou(const std::string& left, const std::string& right);
    static void setMengColor(float red, float green, float blue, float alpha);
    static void trackEventWithCategory(int activity);
    // 1: taking cards apart, 2: the handbook of cards, 3: the guild.
    static void luatoxxui(int screen);

  private:
    inline static bool inScriptScreen_ = false, wasRefused_ = false;
    inline static MessageId unanswered_ = MessageId::None;  // the last that a script has sent
    inline static int runActiveId_ = 1, activeData_ = 0, activeNums_ = -1;
    inline static std::string backClassName_;
    inline static int season_ = 1, seasonStart_ = 0, seasonDays_ = 0;
    inline static bool seasonOpen_ = true;
};
