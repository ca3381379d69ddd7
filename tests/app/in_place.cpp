/*
 * Enters a scene the way a traveller does: Load builds a new world, then the location is set
 * before any frame runs.
 */
#include "app/in_place.hpp"

#include "core/travel_state.hpp"

void InPlace::Visit(const std::string& scene, float seconds) {
    Load(scene);
    SetOutFor(scene);
    Play(seconds);
}

void InPlace::SetOutFor(const std::string& scene) {
    game::TravelState::Instance->SetCurrentLocation(scene);
}

void InPlace::SetDifficulty(game::DifficultyType difficulty) {
    game::TravelState::Instance->difficulty = difficulty;
}
