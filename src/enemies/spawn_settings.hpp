#pragma once

#include "core/difficulty_type.hpp"
#include "runtime/scene/object.hpp"

namespace game {

// Some copies of one template, strewn over a place.
struct SpawnSettings {
    rt::Ref<rt::Object> Object; // a template; its name is what counts
    std::string path;           // in the folder Type, in place of the name
    int enemyCountMin = 0, enemyCountMax = 0;
    float radius = 0; // metres
    std::string Type; // folder of templates, and the object under which the copies stand
    rt::Ref<rt::Object> parent;
    float coeffScale = 0; // up to so much larger
    bool randomRotate = false;
    float SearchRange = 8; // from where an enemy notices the hero, metres
    DESCRIBE(SpawnSettings, (), Object, path, enemyCountMin, enemyCountMax, radius, Type, parent, coeffScale,
             randomRotate, SearchRange)
};

struct SpawnSettingsDifficulty {
    DifficultyType difficulty = DifficultyType::Easy;
    std::vector<SpawnSettings> spawnSettingsArray;
    rt::Ref<rt::Object> PointSpawnHero;
    DESCRIBE(SpawnSettingsDifficulty, (), difficulty, spawnSettingsArray, PointSpawnHero)
};

} // namespace game
