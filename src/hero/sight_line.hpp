// What lies along the player's look into the picture, and what stands between two places.
#pragma once

#include "runtime/math/math.hpp"

#include <limits>
#include <optional>

namespace rt {
struct Bounds;
struct RayHit;
} // namespace rt

namespace game {

inline constexpr float kSightReach = 200; // metres from the camera
inline constexpr float kNever = std::numeric_limits<float>::max();

// What the finger lies on. A wall that thins out before the hero is looked through.
std::optional<rt::RayHit> Seen(rt::Vec3 from, rt::Vec3 direction);

// How far along the ray it comes into the box, or kNever.
float Enters(const rt::Bounds& box, rt::Vec3 from, rt::Vec3 direction);

// So many metres over the ground nothing stands between.
bool IsOpen(rt::Vec3 from, rt::Vec3 to, float height);

} // namespace game
