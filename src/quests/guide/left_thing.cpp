/*
 * Finds where he has left the thing that a step of the story brings. FindLeft asks in a fixed
 * order and stops at the first answer: the boxes here, the vehicles here, what is stored for the
 * step, the vehicles at home, and last the saved places. Only a find in this place comes with an
 * object to go to; the others carry just the place and its name. RidesAlong answers a separate
 * question, whether the vehicle of his journey holds the thing.
 */
#include "quests/guide/left_thing.hpp"

#include "building/building_model.hpp"
#include "core/difficulty_type.hpp"
#include "core/game_scenes.hpp"
#include "core/travel_state.hpp"
#include "crafting/transport_trigger.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/item_collection_base.hpp"
#include "locations/location_saver_loader.hpp"
#include "quests/guide/goal_here.hpp"
#include "quests/place_on_map.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/scene/scene_change.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/find_way_to_location.hpp"

#include <algorithm>

namespace game {
using namespace rt;

namespace {

Object* VehicleWith(ItemName item) { // that stands here
    const auto vehicles = FindAll<TransportTrigger>();
    const auto found = std::ranges::find_if(vehicles, [item](const TransportTrigger* vehicle) {
        return vehicle->Materials().GetItemCount(item) > 0;
    });
    return found == vehicles.end() ? nullptr : (*found)->object;
}

bool IsLoadedWith(const std::string& vehicle, ItemName item) {
    return !vehicle.empty() &&
           std::ranges::any_of(ObjectSaverLoader::GetSaved(vehicle, false),
                               [item](const ItemsLooting& one) { return one.ID == item; });
}

bool StandsLoadedAtHome(ItemName item) {
    const auto* home = BuildingModel::Instance.Get();
    return home && std::ranges::any_of(home->GetAllBuildingItems(), [item](const BuildingItem& built) {
               return built.blueprintName.starts_with("Vehicles") && IsLoadedWith(built.uniqueName, item);
           });
}

// On his body, or in a box that he has opened.
bool LiesIn(const SaveObject& box, ItemName item) {
    // His body counts even while FirstCheck is set. Another box must have been opened, or the
    // guide would tell him of things that he hasn't seen.
    return (!box.FirstCheck || box.name.ends_with("Hero_v2")) && !box.itemsJson.empty() &&
           std::ranges::any_of(ReadItems(box.itemsJson, 0),
                               [item](const ItemPtr& one) { return one && one->ID() == item; });
}

std::optional<LeftThing> FindElsewhere(ItemName item) {
    for (const FindWayToLocation* place : AllPlaces()) {
        const auto* way = place->Entrance();
        if (!way || !(place->HeroLiesHere() || way->nameLocation == kTipOff))
            continue;
        // Saved things are looked for under two scene names, the place's own and the same with
        // "_floor1" behind it. The scene that he is in is passed over, since FindLeft has already
        // looked at what stands there.
        for (const std::string& scene : {way->nameLocation, way->nameLocation + "_floor1"})
            for (const SaveObject& thing :
                 LocationSaverLoader::Left(scene, way->difficulty, place->NeighbourName()))
                if (scene != ActiveSceneName() && LiesIn(thing, item))
                    return LeftThing{item, nullptr, {scene, "", way->difficulty}, place->LocalName()};
    }
    return {};
}

} // namespace

bool RidesAlong(ItemName item) {
    const TravelState* travel = TravelState::Instance.Get();
    if (!travel || travel->travelTransportName.empty())
        return false;
    // With vehicles in the scene their present load is asked; without one, the load saved under
    // the vehicle's name.
    return FindAll<TransportTrigger>().empty() ? IsLoadedWith(travel->travelTransportName, item)
                                               : VehicleWith(item) != nullptr;
}

std::optional<LeftThing> FindLeft(const MiaQuest& step) {
    if (step.brings == StoryFact::None || step.items.empty())
        return {};
    const ItemName item = step.items.front().itemId;
    // This can also be what bars the way to the box, such as a door.
    Object* here = WhereItLies({{item, 1}});
    if (!here)
        here = VehicleWith(item);
    if (here)
        return LeftThing{item, here, {ActiveSceneName(), "", DifficultyType::None}, ""};
    // As soon as anything is stored for the step, no place farther off is searched.
    if (!StoredFor(step).empty())
        return {};
    if (StandsLoadedAtHome(item))
        return LeftThing{item, nullptr, kHome, Locale::TextOr(kHome.title, "")};
    return FindElsewhere(item);
}

} // namespace game
