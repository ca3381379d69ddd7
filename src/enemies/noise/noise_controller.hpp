#pragma once

#include "locations/i_mechanism.hpp"
#include "locations/saver_loader_object_base.hpp"
#include "runtime/scene/object.hpp"

namespace game {

class EnemyMovementController;

struct EnemyData {
    int amount = 1;
    rt::Ref<rt::Object> enemy; // template
    DESCRIBE(EnemyData, (), amount, enemy)
};
struct WaveData {
    int startOnNoise = 0;
    std::vector<EnemyData> enemies;
    DESCRIBE(WaveData, (), startOnNoise, enemies)
};

// On a scene with somebody's house: each wall that falls is heard. The louder it was there, the more infected
// come, and those of the place seek the hero one by one. After the greatest noise it grows still for a while,
// and less is needed the next time. Kept with the place.
class NoiseController : public SaverLoaderObjectBase, public IMechanism {
public:
    static inline rt::Ref<NoiseController> Instance;
    static inline rt::Signal<> Heard; // the level has risen

    static constexpr int TIME_LOOP_WAVE = 120; // seconds until it is still
    int noiseLevel = 0, maxNoiseLevel = 100;
    int activatedWaves = 0;
    int timeClearNoiseLevel = 0;                     // seconds since 1970: when it will be still
    std::vector<WaveData> defaultConfigurationWaves; // by rising noise
    std::vector<rt::Ref<rt::Object>> pointsSpawn;

    void IncreasedNoiseLevel(int value);
    bool WouldCall(int value) const; // whether a noise of that size brings the next wave
    void HuntAfter(float seconds);   // then all infected of the place, by and by

    std::string UniqueName() const override { return "Noise"; }
    void Restore(bool, bool) override {}
    std::string SavedDataJson() override;
    void LoadData(const std::string& data) override;

    void OnCreate() override;
    void OnStart() override;
    DESCRIBE(NoiseController, (SaverLoaderObjectBase), defaultConfigurationWaves, pointsSpawn)

private:
    static std::vector<EnemyMovementController*> Enemies();
    static void SetStartSettingsEnemy(EnemyMovementController& enemy);
    void TryCreateWave();
    void RunWave(const WaveData& wave);
    void ClearNoise(int seconds);
    rt::Routine Begin();
    rt::Routine Hunt(float after);
    rt::RoutineHandle hunt_;
    bool isClearStart = false; // it will grow still
};

} // namespace game
