/*
 * Makes creatures around its object by the rules in SpawnSettingsDifficultyArray. SpawnMonsters
 * goes through the whole array, SpawnRandomMonster makes one at most and returns it; both use
 * Place to find a spot, and Place hands over to Spawn.
 */
#include "enemies/spawn_controller.hpp"

#include "core/location_name.hpp"

#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(SpawnController)

void SpawnController::OnEnable() {
    if (GenOnEnable)
        SpawnMonsters();
}

void SpawnController::OnStart() {
    if (GenOnStart)
        SpawnMonsters();
}

// Tries up to kTries points and takes the first that can be reached on foot from the controller.
// If the controller has no walkable ground within 1 of itself, there is nothing to measure from
// and the first free point is taken. No free point ends the search at once.
Object* SpawnController::Place(const SpawnSettings& settings) {
    const auto own = NearestWalkable(object->transform.Position(), 1);
    for (int tries = 0; tries < kTries; ++tries) {
        const auto point = FreePoint(settings);
        if (!point)
            return nullptr;
        const auto ground = NearestWalkable(*point, 0.5f); // or the top of something, from where no way leads
        if (!own || (ground && FindPath(*own, *ground).status == PathStatus::Complete))
            return Spawn(settings, *point);
    }
    return nullptr;
}

void SpawnController::SpawnMonsters() {
    for (const SpawnSettingsDifficulty& rules : SpawnSettingsDifficultyArray)
        for (const SpawnSettings& settings : rules.spawnSettingsArray)
            for (int left = Random::Int(settings.enemyCountMin, settings.enemyCountMax + 1); left > 0; --left)
                Place(settings);
}

Object* SpawnController::SpawnRandomMonster() {
    for (const SpawnSettingsDifficulty& rules : SpawnSettingsDifficultyArray) {
        const auto& choice = rules.spawnSettingsArray;
        if (rules.difficulty != DifficultyType::None || choice.empty())
            continue;
        const auto& settings =
            choice[static_cast<std::size_t>(Random::Int(0, static_cast<int>(choice.size())))];
        // The count serves only as a chance here: 0 and 1 give a creature half the time, 1 and 1
        // each time. A draw of 0 moves on to the next fitting entry.
        if (Random::Int(settings.enemyCountMin, settings.enemyCountMax + 1) > 0)
            return Place(settings);
    }
    return nullptr;
}

Object* SpawnController::Spawn(const SpawnSettings& settings, Vec3 point) {
    Object* made = Make(settings, point);
    if (made) {
        Turn(settings, *made);
        Finish(settings, *made);
    }
    return made;
}

} // namespace game
