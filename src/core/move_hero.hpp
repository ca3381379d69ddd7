// Whoever moves the hero, by whatever way, does it here: all that the game keeps of where he is changes
// together, and each way home finds the same. Where he is can be read from TravelState and visited_place.hpp.
#pragma once

#include "core/difficulty_type.hpp"
#include "core/location_name.hpp"
#include "runtime/scene/signal.hpp"

#include <string>

namespace game {

struct SceneToEnter {
    std::string name;
    DifficultyType difficulty = DifficultyType::None;
    std::string neighbour = ""; // whose house it is; "": nobody's
};
void MoveHero(const SceneToEnter& to); // the caller has saved what he leaves, and loads the scene next

// As its template in content/templates/Map/Place names it.
struct PlaceOfMap {
    std::string nameID, LocalTerm;
    LocationName locationName;
    std::string neighbour = ""; // who lives there
};
void MoveHero(const PlaceOfMap& to);    // he stands there, or is on his way to it
void HeroArrives(const PlaceOfMap& at); // his way over the map ends there

// Where his next visit of the chemical laboratory begins: at that floor's scene if it goes on, else outside.
void KeepLaboratory(bool goesOn, const std::string& floor);

// From elsewhere; also after a time in which the game was closed. Attacks that were due there are over.
inline rt::Signal<> HeroComesHome;

} // namespace game
