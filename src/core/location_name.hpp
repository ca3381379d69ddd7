/*
 * Gives places their stored numbers and makes their names available at run time. The enum fixes
 * the numbers, the describe list below repeats the names for DescribedNames, and the
 * specialisation of rt::NamesOf at the end, defined in location_name.cpp, hands out both together.
 */
#pragma once

#include "runtime/scene/kind.hpp"

#include <boost/describe/enum.hpp>

namespace game {

// Stored by number. Code names these; new places get theirs in content/names.json.
enum class LocationName {
    // Starting at -1 puts GlobalMap at 0, Home at 1 and Graveyard at 24. A name put in between
    // would shift the later ones, and stored numbers would then mean other places.
    Unknown = -1,
    GlobalMap,
    Home,
    Pinery,
    Forest_far,
    Forest_charred,
    Far_cliffs,
    High_ridge,
    Deep_ravine,
    Large_military_bunker,
    Adventurer,
    Radar_stations_Center,
    Ghost_Forest,
    Suburbs,
    The_Roda_Shelter,
    Tent_town,
    Lucky_Joe,
    Grumpy_Ed,
    Humanitarian_aid,
    Plane_crash,
    Car_accident,
    Vendor,
    Raider,
    Event,
    Canyon_bunker,
    Graveyard
};
// Repeats the enumerators by hand. A misspelt one doesn't compile, but one that is left out goes
// unnoticed and merely has no name in the table.
BOOST_DESCRIBE_ENUM(LocationName, Unknown, GlobalMap, Home, Pinery, Forest_far, Forest_charred, Far_cliffs,
                    High_ridge, Deep_ravine, Large_military_bunker, Adventurer, Radar_stations_Center,
                    Ghost_Forest, Suburbs, The_Roda_Shelter, Tent_town, Lucky_Joe, Grumpy_Ed,
                    Humanitarian_aid, Plane_crash, Car_accident, Vendor, Raider, Event, Canyon_bunker,
                    Graveyard)

} // namespace game

// Declared here so that whoever includes the enum uses this specialisation; it has to be seen
// before the first use of rt::NamesOf for this type.
template<> std::span<const rt::Kind::Name> rt::NamesOf<game::LocationName>();
