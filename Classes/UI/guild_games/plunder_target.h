#pragma once
// What the pages of a raid share: whom it is meant for, and their looks.

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/node.h"

struct PlunderTarget {
    int guild = 0;
    std::string name;
    std::optional<int> revengeLog;  // the raid to avenge
};
using ChoosePlunder = std::function<void(const PlunderTarget&)>;

// A panel at the left of a raid's pages with such texts, from the top down to where there is room for more.
engine::Node* addPlunderTips(engine::Node* page, const std::string& heading,
                             const std::vector<std::string>& texts);
// The place of the lists beside it.
constexpr engine::Size plunderListSize{624, 616};
engine::Node* addPlunderListPanel(engine::Node* page);
