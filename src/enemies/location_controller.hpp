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

    rt::Object* Spawn(const SpawnSettings& settings, rt::Vec3 point);
    // More of a kind that belongs here, out of the hero's sight and where a way leads. Returns how many came.
    int Bring(const std::string& kind, int count);

    void OnCreate() override; // the rules may say where the hero stands
    void OnStart() override;
    DESCRIBE(LocationController, (SpawnPlace), Enabled, SpawnFromTimeline, spawnSettingsDifficultyArray,
             lookToPlayer)

private:
    std::vector<const SpawnSettings*> Rules() const;                  // for the difficulty of this visit
    rt::Vec3 Candidate(const SpawnSettings& settings) const override; // level with this object
};

} // namespace game
