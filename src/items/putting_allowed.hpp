#pragma once

#include "items/item_collection_base.hpp"

#include <utility>

namespace game {

// While it lives, items enter a collection that the player may only take from.
class PuttingAllowed {
public:
    explicit PuttingAllowed(ItemCollectionBase& collection)
        : collection_(collection), before_(std::exchange(collection.canPutItemsInCollection, true)) {}
    ~PuttingAllowed() { collection_.canPutItemsInCollection = before_; }
    PuttingAllowed(const PuttingAllowed&) = delete;
    PuttingAllowed& operator=(const PuttingAllowed&) = delete;

private:
    ItemCollectionBase& collection_;
    bool before_;
};

} // namespace game
