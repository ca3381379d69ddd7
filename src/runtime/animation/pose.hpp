// The skeleton that all two-legged characters share, and a pose of it.
#pragma once

#include "runtime/math/math.hpp"

#include <array>
#include <string_view>

namespace rt {

enum Bone {
    Hips,
    Spine,
    Chest,
    Head,
    ArmL,
    ForearmL,
    HandL,
    ArmR,
    ForearmR,
    HandR,
    LegL,
    ShinL,
    FootL,
    LegR,
    ShinR,
    FootR,
    BoneCount
};
int BoneByName(std::string_view name); // "Hips", "ArmL"; -1 when unknown
const char* BoneName(int bone);

// Rotations relative to the parent bone, and the shift of the hips.
struct Pose {
    std::array<Quat, BoneCount> rotation;
    Vec3 hips{0};
    Pose() { rotation.fill(Quat(1, 0, 0, 0)); }
};
Pose Blend(const Pose& from, const Pose& to, float amount);

struct Skeleton {
    static const std::array<int, BoneCount> parent;    // -1 for the hips
    static const std::array<Vec3, BoneCount> position; // at rest, from the ground between the feet
};
// Matrices that take a vertex at rest to its posed place in the object's space.
std::array<Mat4, BoneCount> SkinMatrices(const Pose& pose);

} // namespace rt
