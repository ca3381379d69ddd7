#pragma once

#include "core/item_name.hpp"
#include "runtime/scene/ref.hpp"

#include <array>

namespace game {

// What a tincture strengthens for a while. The order is that of the booster bar.
enum class Booster {
    ResistanceDamage,
    DamageColdWeapons,
    InvisibleGenom,
    HealthRegenerator,
    SpeedAccelerator
};
inline constexpr std::array kBoosters{Booster::ResistanceDamage, Booster::DamageColdWeapons,
                                      Booster::InvisibleGenom, Booster::HealthRegenerator,
                                      Booster::SpeedAccelerator};

// The running boosters. An end is an absolute time, so they run out while the game is closed too.
class BoostersState {
public:
    static inline rt::Ref<BoostersState> Instance; // a part of the hub
    virtual ~BoostersState() = default;

    struct Running {
        float value = 0;         // per cent; 0: not running
        int date = 0;            // its end, seconds since 1970; 0: none
        ItemName icon = kNoItem; // the item it came from
    };
    const Running& Get(Booster booster) const { return boosters_[static_cast<std::size_t>(booster)]; }
    void SaveValue(Booster booster, float value);
    void SaveDate(Booster booster, int date);
    void SaveIcon(Booster booster, ItemName icon);
    void Clear(Booster booster);

protected:
    void LoadBoosters();

private:
    std::array<Running, kBoosters.size()> boosters_;
};

} // namespace game
