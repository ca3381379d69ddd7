#pragma once

#include "runtime/scene/world.hpp"

namespace game {

// Counts down to the raid while the hero is at home and alive, brings the raiders, and ends the raid when he
// dies.
class LocationRaiderManager : public rt::Component {
public:
    static constexpr int order = 60; // the base stands
    static inline rt::Ref<LocationRaiderManager> Instance;

    rt::Ref<rt::Object> raider;                   // template
    std::vector<rt::Ref<rt::Object>> SpawnPoints; // three

    int RaiderFloatSeconds = 0; // until they are there
    std::vector<rt::Ref<rt::Object>> raiders;
    bool waitingForRaiders = true;

    void SpawnRaiders();

    void OnStart() override;
    void OnUpdate() override;
    void OnPause(bool paused) override;
    DESCRIBE(LocationRaiderManager, (rt::Component), raider, SpawnPoints)

private:
    void Reckon(int atOnce); // what would come within so many seconds waits a minute
    void GoOn();             // after a time in which nobody counted
    void Warn();
    void HeroFell() const;
    void TakeTheirShare();
    float tmpTimer = 0;
    bool warned_ = false;
};

} // namespace game
