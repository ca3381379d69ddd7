// What the hero keeps out of when he walks by himself. Who steers him takes that upon himself.
#pragma once

#include "runtime/math/math.hpp"

#include <functional>
#include <vector>

namespace rt {
class Collider;
struct Path;
} // namespace rt

namespace game {

// Within so many metres. Who stands in it already had better go on.
bool LeadsInto(const rt::Collider& danger, const std::vector<rt::Vec3>& way, float metres,
               float aside = 0.35f);

// Current on the floor, fires, stakes, radiation unless he wears a mask, what blows up when he comes near;
// gas comes and goes.
std::vector<const rt::Collider*> Dangers();
bool IsSafe(rt::Vec3 ground); // to go and stand there: beams and gas come back
bool IsHurtAt(rt::Vec3 feet); // now, or when they come back
// The nearest to it where no beam will burn him, and which suits; itself if there is none.
rt::Vec3 BesideStrokes(rt::Vec3 ground, const std::function<bool(rt::Vec3)>& suits = {});
rt::Path WayPastDangers(rt::Vec3 from, rt::Vec3 to); // the shortest way when none leads past them

} // namespace game
