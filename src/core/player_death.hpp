#pragma once

#include "core/hook.hpp"
#include "core/stored_value.hpp"
#include "runtime/math/math.hpp"
#include "runtime/scene/signal.hpp"

#include <string_view>

namespace game {

inline constexpr StoredValue<bool> kDie{"Die"}; // he died, and the next place settles what he loses
inline constexpr StoredValue<int> kDieCounts{"DieCounts", 0, 0, 1'000'000};

inline Hook<bool()> MustLive; // nobody could show his death now: one point of health is left

inline constexpr int kLeftInPeace = 15; // minutes after a death, in which no armed man sets out for him

inline constexpr std::string_view kHisBody = "Corpse"; // the name of the box of what he carried begins so
inline rt::Signal<rt::Vec3> HeroFell;                  // there; the place isn't stored yet

} // namespace game
