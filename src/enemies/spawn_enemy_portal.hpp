#pragma once

#include "enemies/spawn_place.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/render/particles.hpp"
#include "runtime/scene/world.hpp"

namespace rt {
class AudioSource;
}

namespace game {

// Lets creatures out one by one when the hero walks into it.
class SpawnEnemyPortal : public SpawnPlace {
public:
    float rodaSponTime = 0;         // game time of the last release; 0: none yet
    float rangeTriggerActivate = 0; // seconds between two releases
    int spawnEnemySum = 0;          // creatures for each difficulty
    float spawnDelay = 10;          // seconds before the first and after each
    bool isTeleportSpawn = false;   // with smoke, light and sound
    rt::Ref<rt::Object> LookAt;     // none: they look at the hero
    rt::Ref<rt::AudioSource> sound;
    rt::Ref<rt::Particles> portalRing;
    rt::Ref<rt::Object> parentTeleportSmokeEffect;
    rt::Ref<rt::Light> lightEffect;
    float minIntensity = 0, maxIntensity = 0;
    std::vector<SpawnSettingsDifficulty> spawnSettingsDifficultyArray;

    void TeleporEffect(); // lasts as long as its sound
    bool WhenRadiusNotZero(const SpawnSettings& settings, rt::Vec3& spawnPosition) const;
    void Spawn(const SpawnSettings& settings, rt::Vec3 point);
    void ClearKey();

    void OnCreate() override;
    void OnStart() override;
    void OnTriggerEnter(rt::Collider& other) override;
    DESCRIBE(SpawnEnemyPortal, (SpawnPlace), rangeTriggerActivate, spawnEnemySum, spawnDelay, isTeleportSpawn,
             LookAt, sound, portalRing, parentTeleportSmokeEffect, lightEffect, minIntensity, maxIntensity,
             spawnSettingsDifficultyArray, TeleporEffect, ClearKey)

private:
    rt::Routine SpawningByTrigger();
    rt::Routine Shine();
    std::string Key() const;
    float SoundSeconds() const;
    void StopSmoke();

    std::vector<rt::Ref<rt::Particles>> teleportSmokeEffect;
};

} // namespace game
