#pragma once

#include "core/player_state.hpp"
#include "items/stats_collection.hpp"
#include "runtime/interface/widgets.hpp"

namespace game {

Stat* PlayersStat(const char* name); // of the current player, if any

// Keeps the player's stats, which items and zones change, and what the hub stores the same, and lets hunger,
// thirst and radiation hurt.
class StatBridge {
public:
    rt::Ref<rt::Slider> sliderRadiation; // on the HUD; found by its name when not set
    float radiation_save = 0;            // a rise above it hurts

    static void SetStat(PlayerStat stat, float value, bool fireEvents);
    void SetRadiation(float radiation, bool fireEvents);
    static bool SetGold(float gold);
    void ShowRadiation();

protected:
    // From now on both sides follow each other; the stats begin with what the hub stored.
    void ConnectStats(rt::Component& owner);

private:
    void StatRadiationChanged(const Stat& stat);
    void StatHungerChanged(const Stat& stat);
    void StatWaterChanged(const Stat& stat);
    void Follow(PlayerStat stat, float value, bool fireEvents);
};

} // namespace game
