#pragma once

#include "runtime/scene/component.hpp"
#include "worldmap/events/event_place.hpp"

namespace game {

// On a place that comes and goes: counts down, and takes it from the map.
class TimerDestroyLocations : public rt::Component {
public:
    static inline rt::Signal<const EventPlace&> Vanished;

    float totalTimeDestroy = 0; // seconds left

    // Its time also passes while nobody looks at the map.
    static void VanishUnseen(const EventPlace& place, const std::string& scene);
    static void SetLeft(const EventPlace& place, float seconds); // wherever the player is

    void OnCreate() override;
    void OnEnable() override;
    void OnPause(bool paused) override;
    void OnQuit() override;
    void OnUpdate() override;
    DESCRIBE(TimerDestroyLocations, (rt::Component), totalTimeDestroy)

private:
    void TimeLocationTimeCalc();
    void SaveLockTimerQuitPauseEnter();
    void ShowTime(); // on its card over the map; not while it only waits for the player to leave
    void Vanish();
    const EventPlace* place_ = nullptr;
    float timeDTime = 1; // seconds since the time left was published
};

} // namespace game
