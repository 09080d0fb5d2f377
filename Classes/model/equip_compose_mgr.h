#pragma once
// Which parts make which equipment, and for how many coins.

#include <string>
#include <vector>

class EquipComposeMgr {
  public:
    // All by the model id of the equipment; 0 when it cannot be made.
    int getItemIdByEIId(int equipModelId);
    int getNeedMoneyByEIId(int equipModelId);
    int getNeedNumsByEIId(int equipModelId, int itemId);
    void checkConfig();

  private:
    struct Recipe {
        int equipId, itemId, itemCount, coins;
    };
    const Recipe* find(int equipModelId);

    std::vector<Recipe> recipes_;
};

// The first group of at least two numbers: the first is the result, the second the count.
int getConfigValue(const std::string& text, int& count);
