/*
 * Finds the marks on the world map that belong to a quest's location, and words its name for the
 * player. PlaceOnMap searches the marks present in the scene, while AllPlaces reads them from the
 * templates.
 */
#include "quests/place_on_map.hpp"

#include "core/difficulty_type.hpp"
#include "core/location_name.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/find_way_to_location.hpp"

#include <algorithm>
#include <filesystem>

namespace game {
using namespace rt;

// The scene only has to begin with the entrance's name, so a lower floor ending in "_floor1" leads
// to the same mark. A goal without a difficulty accepts any.
bool LeadsTo(const QuestLocation& goal, const FindWayToLocation& place) {
    const auto* entrance = place.Entrance();
    return entrance && goal.scene.starts_with(entrance->nameLocation) &&
           (goal.difficulty == DifficultyType::None || goal.difficulty == entrance->difficulty);
}

// The first match wins; null if no mark present fits.
const FindWayToLocation* PlaceOnMap(const QuestLocation& goal) {
    const auto places = FindAll<FindWayToLocation>();
    const auto found = std::ranges::find_if(places, [&](const auto* place) { return LeadsTo(goal, *place); });
    return found == places.end() ? nullptr : *found;
}

std::vector<const FindWayToLocation*> AllPlaces() {
    std::vector<const FindWayToLocation*> all;
    const std::string places = "Map/Place/";
    for (const std::string& file : Content::List("templates/" + places)) {
        // Templates are loaded by name without extension; those lacking the component are skipped.
        const Object* mark = LoadTemplate(places + std::filesystem::path(file).stem().string());
        if (const auto* place = mark ? mark->Get<FindWayToLocation>() : nullptr)
            all.push_back(place);
    }
    return all;
}

std::string PlaceName(const QuestLocation& location) {
    // Two places may share a name: one lies below the other.
    const bool below = location.scene.ends_with("_floor1");
    return Locale::TextOr(location.title, "") + (below ? ", " + Locale::TextOr("Quest_popup/Below", "") : "");
}

} // namespace game
