#pragma once

#include "core/horde_schedule.hpp"
#include "runtime/scene/world.hpp"

namespace rt {
class AudioSource;
struct Sound;
} // namespace rt

namespace game {

// Lets the daily horde loose on the home base: counts down to its attack, warns of it, and brings it in from
// one of four sides. A horde is over when all of it are dead or gone, when the hero is dead, and when he
// leaves home; none comes twice, and none to a dead hero.
class ZombieWaveControl : public rt::Component {
public:
    enum class StateOfWave { Approaching, Began, Wait };
    BOOST_DESCRIBE_NESTED_ENUM(StateOfWave, Approaching, Began, Wait)
    static inline rt::Ref<ZombieWaveControl> Instance;

    std::vector<rt::Ref<rt::Object>> typeOfEnemies; // templates to draw from
    int countZombiesForSpawn = 10;
    std::vector<rt::Ref<rt::Object>> spawnerPoints; // 0 and 2 lie opposite each other, and so do 1 and 3
    rt::Asset<rt::Sound> screamZombies;             // while it is there
    rt::Asset<rt::Sound> horn;                      // warns of it
    bool startSpawnZombies = false;                 // one now, whatever the time
    bool destroyAllZombiesBool = false;

    StateOfWave state = StateOfWave::Approaching;
    float timeLeftToAttack = kHordeNeeds; // seconds
    bool firstGameExcept = false; // an attack is stored, and the player has been away from home before
    std::vector<rt::Ref<rt::Object>> spawnedEnemies; // those alive
    rt::Vec3 tmpPointDirection{0};                   // where the present horde goes; zero: nowhere

    bool IsComing() const; // within the countdown
    int Left() const { return static_cast<int>(spawnedEnemies.size()) + toCome_; }

    void CalculateTimeToAttackZmbs(int atOnce); // what would come within so many seconds waits a minute
    void CalculateSpawnEnemies();
    bool FindPointForSpawn();
    void SpawnZombies(const rt::Object& enemy);
    void ComputingDirection(int spawner);
    void ClearListEnemies(const rt::Object* deadEnemy);
    void DestroyAllZombies();

    void OnCreate() override { Instance = this; }
    void OnStart() override;
    void OnPause(bool paused) override;
    void OnUpdate() override;
    DESCRIBE(ZombieWaveControl, (rt::Component), typeOfEnemies, countZombiesForSpawn, spawnerPoints,
             screamZombies, horn, startSpawnZombies, destroyAllZombiesBool)

private:
    void GoOn(); // after a time in which nobody counted
    void Warn(float before);
    void PlayMusic();
    void End();

    rt::Ref<rt::Object> parentZombies, currentPos;
    rt::Ref<rt::AudioSource> music;
    float timeChangeSound = 4.3f; // seconds
    int toCome_ = 0;              // of the present horde: a few come in each frame
};

} // namespace game
