#pragma once
// The hub: the player's town with its buildings, its people, and the ways to everything else. Its children's
// tags tell what they are: see ways.h.

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "Classes/UI/mainlayer/hub_rules.h"
#include "Classes/model/boss_raid.h"
#include "Classes/net/send.h"
#include "engine/scene/layer.h"
#include "engine/text/label.h"
#include "engine/ui/tap_targets.h"

class ActorActivityDataAck;
class ActorActivityResultAck;
class EnergyRevertTickAck;
class HubFolk;
class NewMailCount;
class ObjectPropUpdate;
class SecretStoreAck;
class StatusPanel;
class WorldBossInitAck;

class MainLayer : public engine::Layer, public engine::TapTargets {
  public:
    static MainLayer* create() { return engine::make<MainLayer>(); }
    bool init() override;

    // The pictures of the player's generals are on the device.
    void loadOK();

    void onEnter() override;
    void onEntered() override;
    void onLeave() override;
    std::vector<engine::Node*> tapTargets() const override;
    bool touchBegan(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;

    // News that outlives the hub: the screens they are about take them back.
    inline static bool m_bnanman = false, m_bjianghun = false;
    // The online seconds that the rewards of the first three days take.
    inline static std::vector<int> firstday, sceondday, thirdday;

  private:
    void addLook();
    void addButtons();
    void addBuildings();
    void addWeather();
    int buildingAt(engine::Vec2 point) const;
    void pressBuilding(bool pressed) const;
    int letGo();  // the building that was pressed
    // The first tutorial's next step, or a question to a player of some days.
    void welcome();

    // What the servers are asked, and what they say.
    void hearServers();
    void generalsChanged();
    void askServers();
    void askSoulShop(Await await);
    void askEnergyClock();
    void askBoss();
    void askActivity(int activity);
    void statusChanged(const ObjectPropUpdate&);
    void activityTold(const ActorActivityDataAck& answer);
    void showNextLevelGift(int claimed);
    void activityChanged(const ActorActivityResultAck& answer);
    void mailAnnounced(const NewMailCount&);
    void energyClockTold(const EnergyRevertTickAck& answer);
    void bossTold(const WorldBossInitAck& answer);
    void soulShopTold(const SecretStoreAck& answer);

    // What runs, second by second.
    void runClocks();
    void runEnergyClock(int now);
    void runBossClock();
    void runSoulShopClock();
    void runGiftClock(int now);
    void showOnlineReward();
    void showNews();
    // Scripts may take the buttons off.
    void showButton(int tag, bool shown);
    void setNews(int tag, bool wanted);

    // Beside a button: a light that something is there, or how long it takes.
    struct Sign {
        engine::Node *glow = nullptr, *plate = nullptr;
        engine::Label* text = nullptr;
        void show(bool glows, const std::string& words) const;
    };
    Sign addSign(int tag);
    Sign boss_, online_, gifts_;

    Countdown energy_;
    std::optional<Countdown> soulShop_;
    int energyAskedAt_ = 0;
    BossRaid raid_;
    int bossSeconds_ = 0;  // since its strength was asked for

    // As the servers number them.
    enum Activity {
        levelGifts = 6,
        levelGiftNews = 11,
        halfDayGift = 30,
        dailyGift = 78,
        onlineRewards = 110
    };
    std::map<int, int> claimed_;  // a bit for each reward, by activity
    bool dailyGiftDue_ = false;
    int rewardDay_ = 0, onlineSeconds_ = 0;
    bool onlineTold_ = false;

    bool loaded_ = false;
    StatusPanel* status_ = nullptr;
    HubFolk* folk_ = nullptr;
    int touched_ = noTag;
};
