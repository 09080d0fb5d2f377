#pragma once
// What the player's VIP level allows: a row of "vip_config".

class VIP {
  public:
    static constexpr int highestLevel = 10;

    int getVipLevel() const { return level_; }
    void setVipLevel(int level) { level_ = level; }
    void clear() { setVipLevel(0); }

    // The VIP points that lead to the next level; on the highest one, those that led there.
    int getNeedRMBConfig() const;
    // The same of any level; -1 when there is none to reach.
    int getVipLevelUpNeedRmb(int level) const;

    // How often a day.
    int getMoneyTreeTimesConfig() const { return number("money_tree_times"); }
    int getActionBuyTimesConfig() const { return number("action_buy_times"); }
    int getHeroChapterResetTimesConfig() const { return number("herochapter_reset_times"); }
    int getSkillChapterResetTimes() const { return number("skillchapter_reset_times"); }
    int getPVPBattleBuyTimesConfig() const { return number("PVP_battle_buy_times"); }
    int getRefreshTimeConfig() const { return number("refresh_time"); }

    int getAdvHeroBonusConfig() const { return number("adv_hero_bonus"); }  // in tenths
    bool getGemOneKeyConfig() const { return allows("gem_onekey"); }
    bool getPVPSkipConfig() const { return allows("PVP_skip"); }
    bool getTenCardViewConfig() const { return allows("ten_card_view"); }
    bool getMoreCashConfig() const { return allows("more_cash"); }
    bool getMoneyTreeAllConfig() const { return allows("money_tree_all"); }
    bool getWorldBossFightExConfig() const { return allows("world_boss"); }
    bool getDirectGemConfig() const { return allows("direct_gem"); }
    bool getNanmanInspireConfig() const { return allows("nanman_inspire"); }

  private:
    int number(const char* column) const;
    bool allows(const char* column) const;

    int level_ = 0;
};
