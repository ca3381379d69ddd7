#pragma once

#include "enemies/spawn_place.hpp"

namespace game {

// Fills a location that the player finds fresh: enemies and boxes by rules, at free places by chance.
class LocationController : public SpawnPlace {
public:
    bool Enabled = true;
    bool SpawnFromTimeline = false; // also when the place comes back as it was left
    std::vector<SpawnSettingsDifficulty> spawnSettingsDifficultyArray;
    bool lookToPlayer = false;

    void Spawn(const SpawnSettings& settings, rt::Vec3 point);

    void OnCreate() override; // the rules may say where the hero stands
    void OnStart() override;
    DESCRIBE(LocationController, (SpawnPlace), Enabled, SpawnFromTimeline, spawnSettingsDifficultyArray,
             lookToPlayer)

private:
    rt::Vec3 Candidate(const SpawnSettings& settings) const override; // level with this object
};

} // namespace game
