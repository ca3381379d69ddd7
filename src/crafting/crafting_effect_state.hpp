// What a station leaves behind when it was used last, so that it looks right also when nobody opens it: from
// this and the time, it follows how far it has come.
#pragma once

#include "runtime/scene/describe.hpp"

#include <optional>
#include <string>

namespace game {

class ItemCollectionBase;
struct CraftingBlueprint;
struct CraftingBlueprintLayout;

// Between two dates as they are stored. From 2038 on these are below 0: only what lies between them counts.
inline int SecondsFrom(int earlier, int later) {
    return static_cast<int>(static_cast<unsigned>(later) - static_cast<unsigned>(earlier));
}

struct CraftingEffectState {
    struct Item {
        std::uint32_t id = 0;
        std::uint32_t count = 0;       // there
        std::uint32_t countForOne = 0; // that one batch takes or gives
        std::uint32_t maxStackSize = 0;
        DESCRIBE(Item, (), id, count, countForOne, maxStackSize)
    };
    int timeStart = 0;          // of the first batch, seconds since 1970; 0: nothing runs
    float durationOneCraft = 0; // seconds
    std::vector<Item> itemsForCraft, rewardsForCraft;
    DESCRIBE(CraftingEffectState, (), timeStart, durationOneCraft, itemsForCraft, rewardsForCraft)

    // None when the station is empty. The layout is that of the last batch, for a grid that is used up.
    // Without a blueprint it shows what lies there ready.
    static std::optional<CraftingEffectState> Of(const ItemCollectionBase& materials,
                                                 const ItemCollectionBase& results,
                                                 const CraftingBlueprint* blueprint,
                                                 const CraftingBlueprintLayout* lastLayout, int timeStart);

    std::uint32_t PastCrafts(int now) const; // as many as the time allows
    std::uint32_t Possible() const;          // as materials and room allow
    bool IsCrafting(int now) const { return timeStart != 0 && PastCrafts(now) < Possible(); }
    bool IsFinished(int now) const;       // and something is there to take
    std::uint32_t Ripe(int now) const;    // units of the first result, there by now
    std::uint32_t Growing(int now) const; // still to come

    static std::optional<CraftingEffectState> Read(const std::string& uniqueName);
    static void Write(const std::string& uniqueName, const std::optional<CraftingEffectState>& state);
};

} // namespace game
