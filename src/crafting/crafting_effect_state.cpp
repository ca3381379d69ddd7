/*
 * Describes a station's work as a snapshot: what lay in it, what one craft takes and gives, and
 * when it began. Of takes the snapshot from the item collections. Progress is never counted up in
 * it; Ripe, Growing and IsFinished compute it from the start time and the date they are given.
 * Write and Read keep the snapshot as XML under the station's name, so the work can be shown
 * without the collections.
 */
#include "crafting/crafting_effect_state.hpp"

#include "core/player_prefs_extend.hpp"
#include "core/xml_helper.hpp"
#include "items/grid_recipes.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>
#include <limits>

namespace game {

namespace {

std::string KeyOf(const std::string& uniqueName) {
    return "CraftingEffect_" + uniqueName;
}

// A null state also gives a text, which Read compares with to recognise that nothing is there.
std::string TextOf(const CraftingEffectState* state) { // none: nothing lies there
    return rt::WriteXml(rt::KindOf<CraftingEffectState>(), state, "CraftingEffectState");
}

CraftingEffectState::Item Entry(ItemName item, std::uint32_t count, std::uint32_t countForOne) {
    const ItemDefinition& definition = ItemManager::database()[item];
    return {static_cast<std::uint32_t>(item), count, countForOne, definition.maxStackSize};
}

} // namespace

// Prefers the layout that the materials can supply now and falls back on the last one used, for
// instance when the materials have run out. Without a blueprint or layout only the finished things
// are noted, or none if there aren't any.
std::optional<CraftingEffectState> CraftingEffectState::Of(const ItemCollectionBase& materials,
                                                           const ItemCollectionBase& results,
                                                           const CraftingBlueprint* blueprint,
                                                           const CraftingBlueprintLayout* lastLayout,
                                                           int timeStart) {
    CraftingEffectState state{timeStart, 1, {}, {}};
    const CraftingBlueprintLayout* layout = blueprint ? SuppliedLayout(materials, *blueprint) : nullptr;
    if (!layout)
        layout = lastLayout;
    if (blueprint && layout) {
        state.durationOneCraft = blueprint->craftingTimeDuration;
        for (const NeededCell& needed : NeededCells(*layout))
            state.itemsForCraft.push_back(Entry(needed.item, AmountAt(materials, needed), needed.amount));
        // The count is what already lies among the results, and the amount is what one craft adds.
        for (const ItemAmountRow& row : blueprint->resultItems)
            state.rewardsForCraft.push_back(Entry(row.item, results.GetItemCount(row.item), row.amount));
        return state;
    }
    // A start of 0 means that no work is going on: PastCrafts then returns 0. The entries below
    // have 0 for one craft, so nothing is added to them either.
    state.timeStart = 0;
    for (const ItemPtr& there : results.GetItems())
        state.rewardsForCraft.push_back({static_cast<std::uint32_t>(there->ID()), there->currentStackSize, 0,
                                         there->definition.maxStackSize});
    return state.rewardsForCraft.empty() ? std::nullopt : std::optional(state);
}

// Whole crafts that fit into the time gone by, whatever the materials allow; callers limit it by
// Possible. With 300 seconds for one craft and 1000 gone by, it is 3.
std::uint32_t CraftingEffectState::PastCrafts(int now) const {
    if (durationOneCraft <= 0 || timeStart == 0)
        return 0;
    const double past = SecondsFrom(timeStart, now) / static_cast<double>(durationOneCraft);
    // A date before the start gives 0, and a huge span stays within what the integer can hold;
    // converting a value outside that range would be undefined.
    return static_cast<std::uint32_t>(
        std::clamp(past, 0., static_cast<double>(std::numeric_limits<std::uint32_t>::max())));
}

// How many crafts the snapshot allows, by materials and by room in the result stacks. With 7
// pieces at 2 each, 3 are possible; if the result has 18 of 20 and gains 1 each time, only 2 are.
// A full stack gives 0, and the comparison before the subtraction keeps the unsigned numbers from
// wrapping.
std::uint32_t CraftingEffectState::Possible() const {
    auto least = std::numeric_limits<std::uint32_t>::max();
    for (const Item& item : itemsForCraft)
        if (item.countForOne)
            least = std::min(least, item.count / item.countForOne);
    for (const Item& item : rewardsForCraft)
        if (item.countForOne)
            least = std::min(least, item.maxStackSize > item.count
                                        ? (item.maxStackSize - item.count) / item.countForOne
                                        : 0);
    // Still at the maximum means that no entry had an amount for one craft, so there is nothing to
    // make.
    return least == std::numeric_limits<std::uint32_t>::max() ? 0 : least;
}

// True once the work has stopped and at least one reward exists, counting those made since the
// snapshot.
bool CraftingEffectState::IsFinished(int now) const {
    const std::uint32_t made = std::min(Possible(), PastCrafts(now));
    return !IsCrafting(now) && std::ranges::any_of(rewardsForCraft, [&](const Item& item) {
        return item.count + item.countForOne * made > 0;
    });
}

// Counts the first reward only: with 1 there, 2 for each craft and 3 crafts done, it is 7.
std::uint32_t CraftingEffectState::Ripe(int now) const {
    if (rewardsForCraft.empty())
        return 0;
    const Item& first = rewardsForCraft.front();
    return first.count + first.countForOne * std::min(Possible(), PastCrafts(now));
}

// What the first reward still has to gain. Together with Ripe the sum stays the same as time
// passes; the inner min keeps the subtraction from going below 0.
std::uint32_t CraftingEffectState::Growing(int now) const {
    const std::uint32_t all = Possible();
    return rewardsForCraft.empty()
               ? 0
               : rewardsForCraft.front().countForOne * (all - std::min(all, PastCrafts(now)));
}

// Gives none for a missing, empty or unreadable state. An unreadable one is logged and not thrown
// on, so a damaged entry costs the station its look and not the loading.
std::optional<CraftingEffectState> CraftingEffectState::Read(const std::string& uniqueName) {
    const std::string text = PlayerPrefsExtend::GetString(KeyOf(uniqueName));
    if (text == TextOf(nullptr))
        return {};
    try {
        auto read = XMLHelper::Deserialize<CraftingEffectState>(text);
        return read && read->itemsForCraft.empty() && read->rewardsForCraft.empty() ? std::nullopt : read;
    } catch (const std::exception& error) {
        rt::Log::Warning("{}: {}", KeyOf(uniqueName), error.what());
        return {};
    }
}

void CraftingEffectState::Write(const std::string& uniqueName,
                                const std::optional<CraftingEffectState>& state) {
    PlayerPrefsExtend::SetString(KeyOf(uniqueName), TextOf(state ? &*state : nullptr));
}

} // namespace game
