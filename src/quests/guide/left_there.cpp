#include "quests/guide/left_there.hpp"

#include "core/game.hpp"
#include "core/game_scenes.hpp"
#include "core/json_helper.hpp"
#include "core/stored_value.hpp"
#include "core/this_place.hpp"
#include "core/visited_place.hpp"
#include "crafting/crafting_layout.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/item_collection_base.hpp"
#include "locations/location_saver_loader.hpp"
#include "locations/location_settings.hpp"
#include "locations/pick_up_object.hpp"
#include "locations/resource_node.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/guide/nearby.hpp"
#include "quests/place_on_map.hpp"
#include "runtime/scene/world.hpp"
#include "worldmap/current_location.hpp"
#include "worldmap/travel/traveller.hpp"

#include <algorithm>

namespace game {

namespace {

constexpr StoredValue<std::string> kLeftAtHome{"LeftAtHome"}, kLeftBehind{"LeftBehind"};

void Add(Needs& things, const ItemList& items) {
    for (const ItemPtr& item : items)
        if (item)
            things[item->ID()] += item->currentStackSize;
}

Needs HisAtHome() {
    Needs things;
    for (const BoxTrigger* box : rt::FindAll<BoxTrigger>())
        if (!box->firstCheck)
            Add(things, box->items());
    for (const CraftingLayout* station : rt::FindAll<CraftingLayout>()) {
        Add(things, station->Materials().GetItems());
        Add(things, station->Results().GetItems());
        if (const auto made = station->MakesUnseen(); made.ready + made.coming > 0)
            things[made.item] += made.ready + made.coming; // till he is back
    }
    return things;
}

void Keep(const StoredValue<std::string>& value, const Needs& things) {
    std::vector<ItemAmountRow> rows;
    for (const auto& [item, count] : things)
        rows.push_back({item, count});
    value.Set(JsonHelper::ToJson(rows));
}

Needs Kept(const StoredValue<std::string>& value) {
    Needs things;
    for (const ItemAmountRow& row : JsonHelper::FromDamagedJson<ItemAmountRow>(value.Get()))
        things[row.item] += row.amount;
    return things;
}

const int noted = Game::SavingPlace.Add([] {
    if (!ThisPlace::Stands())
        return;
    if (rt::ActiveSceneName() == GameScenes::home)
        Keep(kLeftAtHome, HisAtHome());
    else
        Keep(kLeftBehind, AllHere());
});

const int setsOut =
    Traveller::SetOut.Add([](const Journey&) { kLeftBehind.Forget(); }); // where he goes all is new

bool StandsBefore(const QuestLocation& place) { // on the map of the world, or is on his way there
    const auto* there = CurrentLocation::Instance ? PlaceOnMap(place) : nullptr;
    return there && there->nameID == kLocName.Get();
}

// It won't hold more before he has been in another one. As long as he can search on he doesn't know.
bool HoldsNoMore(const QuestLocation& place, const Needs& wanted) {
    const bool here = IsHere(place) && ThisPlace::Stands();
    if (!here && !(StandsBefore(place) && kLeftBehind.Exists()))
        return false;
    const Needs left = here ? AllHere() : Kept(kLeftBehind);
    return std::ranges::none_of(wanted, [&](const auto& need) { return left.contains(need.first); }) &&
           !(here && LiesInBoxes(wanted) && Nearby::Unsearched());
}

} // namespace

Needs AllHere() {
    Needs things;
    for (const BoxTrigger* box : rt::FindAll<BoxTrigger>())
        Add(things, box->items());
    if (const auto* place = LocationSettings::Instance.Get())
        for (const auto& thing : place->Interactables) {
            if (!thing || !thing->CanInteract())
                continue;
            if (const auto* find = dynamic_cast<const PickUpObject*>(thing.Get()))
                ++things[find->pickupItem];
            else if (const auto* node = dynamic_cast<const ResourceNode*>(thing.Get()))
                ++things[node->LootItem];
        }
    for (const rt::Object* enemy : Nearby::Living())
        if (const auto& body = enemy->Get<EnemyCharacterController>()->LootContainer)
            if (const auto* box = body->Get<BoxTrigger>())
                for (const ItemInit& item : box->content)
                    ++things[item.item];
    return things;
}

Needs LeftAtHome() {
    return Kept(kLeftAtHome);
}

Needs LeftInStation(const MiaQuest& step) {
    Needs things;
    if (!step.station.empty() && !IsHere(step.way))
        for (const ItemsLooting& one : ObjectSaverLoader::GetSaved(step.station, false))
            things[one.ID] += one.amount;
    return things;
}

bool IsMended(const MiaQuest& step) {
    return std::ranges::any_of(
        LocationSaverLoader::Left(step.way.scene, step.way.difficulty),
        [&](const SaveObject& thing) { return thing.uniqueName == step.station && !thing.isBroken; });
}

SearchGround WhereToSearch(const QuestLocation& first, const QuestLocation& second, const Needs& wanted) {
    const bool atSecond = IsHere(second) || StandsBefore(second);
    const QuestLocation &near = atSecond ? second : first, &other = atSecond ? first : second;
    return HoldsNoMore(near, wanted) ? SearchGround{other, near} : SearchGround{near, {}};
}

} // namespace game
