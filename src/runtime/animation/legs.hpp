// Puts feet where a clip wants them.
#pragma once

#include "runtime/animation/pose.hpp"

namespace rt {

// Bends the leg whose thigh is `leg` (LegL or LegR, on four legs ArmL or ArmR too) so that the sole touches
// the ground, or hovers over it, at `shift` from where it stands at rest. With a pitch (degrees, toes down)
// the toes keep that place, toes up the heel does.
void PlaceFoot(Pose& pose, Bone leg, Vec3 shift, float pitch, float yaw,
               const Joints& rest = Skeleton::position);

} // namespace rt
