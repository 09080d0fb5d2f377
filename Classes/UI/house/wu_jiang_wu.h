#pragma once
// The generals' house: one general, those who are to teach him, what he gains by it and what it costs. From
// here the player goes on to rebirth and promotion, which lie over this screen, and to selling and breaking
// up generals.
//   wu_jiang_wu_steps.cpp: what is asked of the servers, and what they answer.

#include <optional>

#include "Classes/UI/house/card_upgrade_layer.h"
#include "Classes/UI/house/wjw_public.h"
#include "Classes/util/front.h"
#include "engine/scene/layer.h"
#include "engine/text/label.h"

class CardAdvanceRes;
class CardDevourRes;
class CardRebirthRes;
class CardRow;
class CardStarUpRes;
class DevourNPCCardRes;
class GangNPCCardAdvanceAck;
class GangNPCCardRebirthAck;
class GangNPCCardStarUpAck;
class GoodsInfo;
class ObjectPropUpdate;
class QXButton;
class WjwExpBarPreView;

class WuJiangWu : public engine::Layer {
  public:
    // With that general chosen, if there is one. A guard's cards: leave() leads back to him.
    static WuJiangWu* create(int cardId = 0, NPCEntity* guard = nullptr,
                             std::function<void()> leave = goHome) {
        return engine::make<WuJiangWu>(cardId, guard, std::move(leave));
    }
    using Layer::init;
    bool init(int cardId, NPCEntity* guard, std::function<void()> leave);
    void onEnter() override;

    WjwPublic& house() const { return *house_; }
    const std::function<void()>& leave() const { return leave_; }

    // Screens that lie over this one, each over the last.
    void openPage(engine::Node* page);
    void closePage();
    void closePages();

    void toHero();
    void toCailiao();
    // With the chosen teachers.
    void querenshengji();
    void openRebirth();
    void openPromotion();
    // The chosen general; the copies are merged into him.
    void rebear(const std::vector<int>& copies);
    void promote(const std::vector<int>& copies);

    // What the player was given for those whom he has just sold.
    void tellSale(int coins);
    void refresh();

  private:
    void addGeneral();
    void addTeachers();
    void addGains();
    void showGeneral();
    void showTeachers();
    void showGains();
    void showButtons();
    void dismissTeacher(int dbId);
    void cardGone(const int& dbId);
    static void countGuard(const NPCEntity& guard);
    void guardTold(const ViewNPCContainerRes& state);
    void playerChanged(const ObjectPropUpdate&) { refresh(); }

    // Steps.
    // Where a general belongs who has learnt all he can.
    void goFurther();
    void sendTeachers();
    void begin(CardUpgradeLayerUsage usage, CardModel& card, int teacher);
    bool isAsking() const;
    void finish(int code, int cardId, CardUpgradeLayerUsage usage);
    void takeBack(const GoodsInfo& card);
    template <class Ids>
    void dismissFromGuard(const Ids& ids);
    void taught(const CardDevourRes& answer);
    void reborn(const CardRebirthRes& answer);
    void promoted(const CardAdvanceRes& answer);
    void starred(const CardStarUpRes& answer);
    template <class Answer, class Ids>
    void guardGrown(const Answer& answer, const Ids& gone, int cardId, CardUpgradeLayerUsage usage);
    void guardTaught(const DevourNPCCardRes& answer);
    void guardReborn(const GangNPCCardRebirthAck& answer);
    void guardStarred(const GangNPCCardStarUpAck& answer);
    void guardPromoted(const GangNPCCardAdvanceAck& answer);

    engine::Ref<WjwPublic> house_;
    std::function<void()> leave_;
    std::optional<CardStep> step_;  // asked for, and not answered yet

    engine::Node *main_ = nullptr, *pages_ = nullptr;
    engine::Node *card_ = nullptr, *gains_ = nullptr, *buttons_ = nullptr;
    engine::Label *level_ = nullptr, *hint_ = nullptr, *about_ = nullptr, *warning_ = nullptr;
    QXButton *place_ = nullptr, *changeGeneral_ = nullptr, *changeTeachers_ = nullptr;
    WjwExpBarPreView* bar_ = nullptr;
    CardRow* teachers_ = nullptr;
};
