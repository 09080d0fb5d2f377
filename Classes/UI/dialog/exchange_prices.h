#pragma once
// What ingots buy, and for how many: a script that the game's makers may change at any time.

class ExchangePrices {
  public:
    // Runs the script. Without one everything costs nothing, and the servers decide.
    ExchangePrices();
    bool known() const { return known_; }

    // The next purchase of the day. Below 0: there is no energy to be had.
    int energy() const;
    int coins() const;
    int bagSlots() const;

    int coinsGained() const;
    int bagSlotsGained() const;
    static int energyBoughtToday();
    static int energyPurchasesLeft();

    // All that the player can afford at once.
    struct Bundle {
        int times = 1, price = 0, coins = 0;
    };
    Bundle coinBundle() const;

    // How often the player may still shake the money tree today.
    int coinPurchasesLeft() const;

  private:
    bool known_;
};
