#pragma once

#include "core/item_name.hpp"
#include "store/pack.hpp"

#include <memory>
#include <string>
#include <vector>

namespace game {

// A thing in a pack, or a field of the wheel.
struct StoreItem {
    ItemName item{3}; // gold
    int number = 1;
    float chanceBox = 99, chanceWin = 0; // weights: to be drawn from a box or onto the wheel; to be won there
    SecretItemGroup group = SecretItemGroup::none;
};
using StoreItems = std::vector<StoreItem>;

// What stands behind a pack's key.
struct PackData {
    std::shared_ptr<StoreItems> pack = std::make_shared<StoreItems>(); // two packs may share one list
    std::string namePack, description;                                 // terms of texts
    int number = 0;                                                    // above 0: sold for gold, so many
    int gold = 0; // its price then; else the gold that it brings

    std::string namePackLocalize() const;
    std::string namePackEnglish() const; // for reports
    std::string descriptionLocalize() const;
    bool IsPriceInGold() const;
};

} // namespace game
