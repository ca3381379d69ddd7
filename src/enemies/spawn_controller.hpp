#pragma once

#include "enemies/spawn_place.hpp"

namespace game {

// A point around which creatures appear by rules: at its start, or when another part of the place asks.
class SpawnController : public SpawnPlace {
public:
    std::vector<SpawnSettingsDifficulty> SpawnSettingsDifficultyArray; // of every difficulty
    bool GenOnStart = false, GenOnEnable = false;                      // both: twice

    void SpawnMonsters();
    rt::Object* SpawnRandomMonster(); // one, by the rules for no difficulty; may find none, or no room
    rt::Object* Spawn(const SpawnSettings& settings, rt::Vec3 point);

    void OnCreate() override { FillTags(); }
    void OnEnable() override;
    void OnStart() override;
    DESCRIBE(SpawnController, (SpawnPlace), SpawnSettingsDifficultyArray, GenOnStart, GenOnEnable,
             SpawnMonsters)

private:
    rt::Object* Place(const SpawnSettings& settings);
};

} // namespace game
