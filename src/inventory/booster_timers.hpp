#pragma once

#include "core/boosters_state.hpp"
#include "items/stats_collection.hpp"
#include "runtime/scene/component.hpp"

namespace game {

// Runs the boosters: a stat that an item raises starts one, its time runs down on the HUD, at the end the
// stat falls back to 0.
class BoosterTimers {
public:
    float& TotalTime(Booster booster) {
        return Of(booster).totalTime;
    } // seconds left; set before the stat rises
    // Seconds, when one begins and in every frame while it runs; 0: it is over.
    static inline rt::Signal<Booster, float> TimeLeft;
    void SetBoosterStats();                                           // from what the hub stored
    void RestartTinctureTimers();                                     // from the stored ends
    void StopInvisibleGenomTimer() { Stop(Booster::InvisibleGenom); } // a shot gives the hero away

protected:
    void ConnectBoosters(rt::Component& owner);
    void TinctureTimers(float seconds);

private:
    struct Timer {
        bool running = false;
        float totalTime = 0;
    };
    Timer& Of(Booster booster) { return timers_[static_cast<std::size_t>(booster)]; }
    void StatChanged(Booster booster, const Stat& stat);
    void StoreEnds();
    void Stop(Booster booster);

    std::array<Timer, kBoosters.size()> timers_;
};

const char* StatOf(Booster booster);

} // namespace game
