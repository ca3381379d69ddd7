#pragma once

#include "enemies/spawn_settings.hpp"

namespace game {

// Fills a location that the player finds fresh: enemies and boxes by rules, at free places by chance.
class LocationController : public rt::Component {
public:
    bool Enabled = true;
    float spawnDistance = 3; // kept free around a new object: square metres, three times that by decorations
    bool SpawnFromTimeline = false; // also when the place comes back as it was left
    std::vector<SpawnSettingsDifficulty> spawnSettingsDifficultyArray;
    std::vector<std::string> tags; // of things that keep their distance
    bool lookToPlayer = false;

    bool CheckEmptySpawnPoint(rt::Vec3 point) const;
    void Spawn(const SpawnSettings& settings, rt::Vec3 point);

    void OnCreate() override; // the rules may say where the hero stands
    void OnStart() override;
    DESCRIBE(LocationController, (rt::Component), Enabled, spawnDistance, SpawnFromTimeline,
             spawnSettingsDifficultyArray, lookToPlayer)

private:
    void SpawnSome(const SpawnSettings& settings);
};

} // namespace game
