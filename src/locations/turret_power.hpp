#pragma once

#include "core/stored_value.hpp"

namespace game {

// The generator below runs: the turret above ground wakes.
inline constexpr StoredValue<bool> kStartTurretBossBattle{"StartTurretBossBattle"};

} // namespace game
