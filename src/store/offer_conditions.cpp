/*
 * Checks stored marks, the inventory and the travel state for the occasions that AllOffers refers
 * to. Four of the checks change the store when they succeed. TryActivateOffers calls them inside
 * its commit, so a used occasion and the showing it led to are written together.
 */
#include "store/offer_conditions.hpp"

#include "core/game_scenes.hpp"
#include "core/offers_condition.hpp"
#include "core/skills_state.hpp"
#include "core/travel_state.hpp"
#include "core/visited_place.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"

#include <algorithm>

namespace game::OffersCondition {

namespace {

// Reads and clears in one step; a flag that isn't set causes no write.
bool Use(const StoredValue<bool>& flag) {
    if (!flag.Get())
        return false;
    flag.Set(false);
    return true;
}

bool IsInventoryFull() {
    // A negative slot means that there is no empty one.
    return std::ranges::all_of(InventoryManager::GetLootToCollections(),
                               [](const ItemCollectionBase* bag) { return bag->FindFirstEmptySlot() < 0; });
}

} // namespace

bool ActivateMillitaryBag() {
    return !InventoryManager::GetCurrentEquippableItem(EquipmentName::Bag) && IsInventoryFull();
}

bool ActivatePackForBeginner() {
    if (kFirstTimeInHomeLocation.Get() != 1)
        return false;
    SetIsFirstTimeInHomeLocation(false);
    return true;
}

bool ActivateRevenge() {
    return Use(kCanActivateRevenge);
}

bool ActivateUnbreakable() {
    return Use(kUseRodaReanimator);
}

bool ActivateXp3Days() {
    return !SkillsState::IsXpBoosterActive() && TravelState::Instance->PreviousLocation() == "Level01";
}

bool ActivateSupreSetForHacking() {
    // The mark is not cleared here, so repeats are held back by the offer's maxCountShow of 1.
    return kWasEnteredInRaidsLocation.Exists() && kLocName.Get() == "Event";
}

bool ActivateBunkerResearch() {
    const auto& bunkers = GameScenes::withBoonkerLocations;
    return kArrivaledToBunker.Exists() && std::ranges::find(bunkers, kLocName.Get()) != bunkers.end();
}

bool ActivateUnshackled() {
    // A counter, not a flag: two charges allow two showings.
    if (ChargeUnshackled() <= 0)
        return false;
    SetChargeUnshackled(ChargeUnshackled() - 1);
    return true;
}

} // namespace game::OffersCondition
