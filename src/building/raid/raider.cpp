/*
 * Picks what raiders carry off and cuts it out of the stored containers. Raider::Looting pools the
 * stacks of the given pieces, sorts them and walks the pool once for each sort: weapons, clothes,
 * then the rest. Take lowers the stored stack and turns the pool's copy into the stolen part,
 * which goes into the result.
 */
#include "building/raid/raider.hpp"

#include "core/attacked_while_away.hpp"
#include "core/purchases_made.hpp"
#include "core/raid_state.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/math/random.hpp"

#include <algorithm>
#include <array>
#include <cmath>

namespace game {

namespace {

constexpr std::size_t kWorthARobbery = 20; // stacks

// Machines, and the safe.
constexpr std::array kSpared{19, 164, 166, 29, 17, 158, 236}; // blueprints, by _ID

std::vector<ItemsLooting> WhatLiesIn(const std::vector<BuildingItem>& pieces) {
    std::vector<ItemsLooting> pool;
    for (const BuildingItem& piece : pieces) {
        const CraftingBlueprint* blueprint = piece.BuildingInventoryItem();
        const bool cameJustNow = piece.uniqueName == kCameHomeOn.Get();
        if (!blueprint || cameJustNow || std::ranges::find(kSpared, blueprint->_ID) != kSpared.end())
            continue;
        for (ItemsLooting& stack : ObjectSaverLoader::GetSaved(piece.uniqueName, blueprint->isBox)) {
            // Take needs this name to find the container again.
            stack.nameCointainer = piece.uniqueName;
            pool.push_back(std::move(stack));
        }
    }
    return pool;
}

enum class Sort { Weapons, Clothes, Other };

Sort SortOf(const ItemsLooting& stack) {
    const ItemDefinition* item = ItemManager::database().Find(stack.ID);
    const std::string category = item && item->category ? item->category->name : "";
    return category == "Weapons" ? Sort::Weapons : category == "Clothes" ? Sort::Clothes : Sort::Other;
}

// A fifth to a half of it, and at least one.
bool Take(ItemsLooting& stack) {
    // With a part of 0.25, a stack of 10 loses 3, since 2.5 is rounded up; a single item goes
    // whole.
    const auto part = rt::Random::Float(20, 51) / 100;
    const auto taken = static_cast<std::uint32_t>(std::ceil(part * static_cast<float>(stack.amount)));
    if (!ObjectSaverLoader::CutItemFromSaved(stack.nameCointainer, stack.ID, static_cast<int>(stack.amount),
                                             static_cast<int>(taken), stack.isBox))
        return false;
    // From here on the amount is what was stolen. The cut above needs the stored amount, so this
    // can't come earlier.
    stack.amount = std::clamp(taken, 1u, stack.amount);
    stack.nameCointainer.clear();
    return true;
}

// The constant is there for its initialiser, which hooks Looting up to RaidState::Looting during
// static initialisation.
const bool answered = RaidState::Looting.Answer(Raider::Looting);

} // namespace

std::vector<ItemsLooting> Raider::Looting(const std::vector<BuildingItem>& pieces) {
    std::vector<ItemsLooting> pool = WhatLiesIn(pieces), stolen;
    // Counted in stacks before anything is cut: 19 stacks lose nothing, however large they are.
    if (pool.size() < kWorthARobbery)
        return {};
    std::ranges::sort(pool, ItemsLootingComparer{});
    constexpr std::size_t most = 5;
    for (const Sort sort : {Sort::Weapons, Sort::Clothes, Sort::Other}) {
        // Begins anew for each sort: after a purchase the first two weapons, the first two clothes
        // and the first two other stacks are passed over.
        int spared = kPurchasersCountHaveBought.Get() > 0 ? 2 : 0;
        // Two weapons and two clothes leave room for one other stack; without those, five others
        // can go. A failed Take uses up no place.
        std::size_t left = sort == Sort::Other ? most : 2;
        for (ItemsLooting& stack : pool) {
            if (left == 0 || stolen.size() == most)
                break;
            if (SortOf(stack) != sort)
                continue;
            if (spared > 0) {
                --spared;
            } else if (Take(stack)) {
                stolen.push_back(stack);
                --left;
            }
        }
    }
    return stolen;
}

} // namespace game
