// The bones that all characters share, and a pose of them.
#pragma once

#include "runtime/math/math.hpp"

#include <array>
#include <bitset>
#include <string>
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

using BoneSet = std::bitset<BoneCount>;
BoneSet WithAllBelow(Bone bone); // a limb: the bone and those that hang on it

// Rotations relative to the parent bone, and the shift of the hips.
struct Pose {
    std::array<Quat, BoneCount> rotation;
    Vec3 hips{0};
    Pose() { rotation.fill(Quat(1, 0, 0, 0)); }
};
Pose Blend(const Pose& from, const Pose& to, float amount);

// Where the bones turn when at rest, from the ground between the feet.
using Joints = std::array<Vec3, BoneCount>;

struct Skeleton {
    static const std::array<int, BoneCount> parent; // -1 for the hips
    static const Joints position;                   // of all who go on two legs
    // Of other builds: content/skeletons/NAME.json gives a place a bone, the right side may follow from the
    // left. On four legs the arms are the forelegs. "" is the one above.
    static const Joints& Named(const std::string& name);
};
// Matrices that take a vertex at rest to its posed place in the object's space.
std::array<Mat4, BoneCount> SkinMatrices(const Pose& pose, const Joints& rest = Skeleton::position);
// Draws the skin of those bones together to the joint where they end.
void Hide(const BoneSet& hidden, const Joints& rest, std::array<Mat4, BoneCount>& matrices);

} // namespace rt
