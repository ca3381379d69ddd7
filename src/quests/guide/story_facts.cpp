/*
 * Tells whether one condition of a story step holds at this moment, worked out afresh on each call
 * and kept nowhere. IsSo picks the test by the fact and reads the raiders' status, the hero's
 * things, his buildings, the event places and the active scene. For the house of the tip it looks
 * at the objects themselves while he is inside, and at what was saved of them otherwise. Progress
 * there also stands in for the tools that it took.
 */
#include "quests/guide/story_facts.hpp"

#include "core/difficulty_type.hpp"
#include "core/item_names.hpp"
#include "core/raider_status.hpp"
#include "core/travel_state.hpp"
#include "locations/broken_containers.hpp"
#include "locations/location_saver_loader.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/guide/all_his.hpp"
#include "quests/guide/nearby.hpp"
#include "quests/radio/radio_stations.hpp"
#include "quests/story/find.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/scene/scene_change.hpp"
#include "worldmap/events/event_place.hpp"

#include <algorithm>
#include <array>

namespace game {

// He can still fetch it, whatever has become of the raiders.
static bool LiesInTheHouse(const MiaQuest& step) {
    return step.type == MiaQuestType::RaidersShare && !HasFound(step.index) &&
           (rt::ActiveSceneName() == kTipOff || kEventPlaces[kRaidersTarget].OnMap());
}

// How far he has broken into the house of the tip, wherever he is now.
struct BrokenInto {
    // Both stay false when neither the scene nor the save has anything to show.
    bool steelDoor = false, safe = false;
};
static BrokenInto TipHouse(int step) {
    BrokenInto house;
    if (rt::ActiveSceneName() == kTipOff) {
        // Without a box for this step nothing can be judged, and the house counts as shut.
        rt::Object* safe = BoxOfFind(step);
        house.safe = safe && !safe->Get<BreakableContainerObject>();
        // The door is open once OnTheWayTo gives back the safe itself and not something to be
        // dealt with before it.
        house.steelDoor = safe && &Nearby::OnTheWayTo(*safe) == safe;
        return house;
    }
    // One matching object is enough, so the results are gathered with |= and a later one cannot
    // undo them.
    for (const SaveObject& left : LocationSaverLoader::Left(kTipOff, DifficultyType::None)) {
        house.safe |= left.name == "Safe" && !left.FirstCheck;
        house.steelDoor |= left.name.starts_with("Steel_door") && left.isBroken;
    }
    return house;
}

// On what he came with.
static bool RidesAlong(ItemName item) {
    const TravelState* travel = TravelState::Instance.Get();
    return travel && !travel->travelTransportName.empty() &&
           std::ranges::any_of(AllHis(), [item](const Kept& one) {
               // Cargo counts if it is here or its place names no scene; cargo left in some other
               // scene does not.
               return one.keeper == Keeper::Cargo && (one.here || one.place.scene.empty()) &&
                      one.ready.contains(item);
           });
}

// In that house he has to hold it.
static bool HasTool(MiaQuestCheckItems kind, ItemName tool) {
    // So a tool in the cargo counts until he enters the house; inside, only HasAlready decides.
    return HasAlready(kind) || (rt::ActiveSceneName() != kTipOff && RidesAlong(tool));
}

bool IsSo(StoryFact fact, const MiaQuest& step) {
    using enum ItemName;
    using enum StoryFact;
    const std::string& here = rt::ActiveSceneName();
    const int raiders = kRaiderStatus.Get();
    switch (fact) {
    case None:
        return true;
    case RadioMade:
        // Once placed it may no longer be in the bag, so a standing one counts too.
        return CheckInventory(std::array{Furniture_Radio}) || IsSo(RadioPlaced, step);
    case RadioPlaced:
        return CheckInstalledBuild(std::array{Furniture_Radio});
    case RadioWorks:
        return CheckInstalledBuild(
            std::array{FurnitureCompleted_RadioCompleted, FurnitureCompleted_ImprovedRadio});
    case RaidersCalm:
        return raiders != RaiderStatus::Offended;
    case RaidersOnAir:
        return raiders == RaiderStatus::NoContact ||
               RadioStations::RaidersCallIn() < 0; // on the map nobody hears it
    case RaidersCalled: // and they are still there with work for him, or he only has to see their camp
        // Called is enough by itself. SentOut also needs the camp on the map or the hero in the
        // raiders' scene; above SentOut the step must be set in that scene as well.
        return LiesInTheHouse(step) || raiders == RaiderStatus::Called ||
               (raiders != RaiderStatus::NoContact &&
                (here == kRaidersScene || kEventPlaces[kRaiderCamp].OnMap()) &&
                (raiders <= RaiderStatus::SentOut || step.location.scene == kRaidersScene));
    case GrinderMade:
        // With the steel door broken and the safe still shut, the grinder is no longer needed but
        // the cutter is: GrinderMade holds by the door alone, CutterMade does not.
        return HasTool(MiaQuestCheckItems::AngleGrinder, Resources_AngleGrinder) ||
               TipHouse(step.index).steelDoor || TipHouse(step.index).safe;
    case CutterMade:
        return HasTool(MiaQuestCheckItems::GasCutting, Resources_GasCutting) || TipHouse(step.index).safe;
    case HouseKnown:
        return raiders == RaiderStatus::SentOut || kEventPlaces[kRaidersTarget].OnMap() || here == kTipOff;
    case HouseSearched: // who got nothing from it sends him to another
        return raiders > RaiderStatus::SentOut
                   ? !LiesInTheHouse(step)
                   : raiders == RaiderStatus::SentOut && HasFound(step.index) && !TargetAwaitsHim();
    case Fallen:
        return HasFallen(step);
    }
    return true;
}

} // namespace game
