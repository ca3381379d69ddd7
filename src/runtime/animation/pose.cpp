/*
 * Names the shared bones, blends poses and turns them into skinning matrices. Arrays are indexed
 * by Bone, and the loops that follow parents count on a parent having a lower index than its
 * children, so that one pass from the hips outward is enough. SkinMatrices makes the matrices from
 * a pose; Hide then changes those same matrices and needs the joints they were made with.
 */
#include "runtime/animation/pose.hpp"

#include <glm/gtc/matrix_transform.hpp>

#include <algorithm>

namespace rt {

// Must keep the order of Bone. One name too few still compiles and leaves a null pointer, which
// the search in BoneByName would then read.
static constexpr std::array<const char*, BoneCount> kNames{
    "Hips",     "Spine", "Chest", "Head",  "ArmL",  "ForearmL", "HandL", "ArmR",
    "ForearmR", "HandR", "LegL",  "ShinL", "FootL", "LegR",     "ShinR", "FootR"};

int BoneByName(std::string_view name) {
    auto found = std::find(kNames.begin(), kNames.end(), name);
    return found == kNames.end() ? -1 : static_cast<int>(found - kNames.begin());
}

const char* BoneName(int bone) {
    return bone >= 0 && bone < BoneCount ? kNames[static_cast<std::size_t>(bone)] : "";
}

const std::array<int, BoneCount> Skeleton::parent{-1,   Hips,     Spine, Chest, Chest, ArmL, ForearmL, Chest,
                                                  ArmR, ForearmR, Hips,  LegL,  ShinL, Hips, LegR,     ShinR};

// Characters look along z, so their right side is at positive x.
const Joints Skeleton::position{{{0, 0.95f, 0},
                                 {0, 1.05f, 0},
                                 {0, 1.22f, 0},
                                 {0, 1.52f, 0},
                                 {-0.24f, 1.43f, 0},
                                 {-0.265f, 1.13f, 0},
                                 {-0.265f, 0.9f, 0},
                                 {0.24f, 1.43f, 0},
                                 {0.265f, 1.13f, 0},
                                 {0.265f, 0.9f, 0},
                                 {-0.092f, 0.9f, 0},
                                 {-0.092f, 0.48f, 0},
                                 {-0.092f, 0.1f, 0},
                                 {0.092f, 0.9f, 0},
                                 {0.092f, 0.48f, 0},
                                 {0.092f, 0.1f, 0}}};

Pose Blend(const Pose& from, const Pose& to, float amount) {
    if (amount <= 0)
        return from;
    if (amount >= 1)
        return to;
    Pose result;
    for (std::size_t i = 0; i < BoneCount; ++i) {
        const Quat& a = from.rotation[i];
        const Quat& b = to.rotation[i];
        const float side = glm::dot(a, b) < 0 ? -amount : amount; // the shorter way round
        // A weighted sum of two different rotations is shorter than 1, so it must be normalised to
        // be a rotation again.
        result.rotation[i] = glm::normalize(a * (1 - amount) + b * side);
    }
    result.hips = glm::mix(from.hips, to.hips, amount);
    return result;
}

std::array<Mat4, BoneCount> SkinMatrices(const Pose& pose, const Joints& joints) {
    std::array<Mat4, BoneCount> matrices;
    std::array<Quat, BoneCount> turn;
    std::array<Vec3, BoneCount> place;
    for (std::size_t i = 0; i < BoneCount; ++i) {
        const Vec3& rest = joints[i];
        if (i == Hips) {
            turn[i] = pose.rotation[i];
            place[i] = rest + pose.hips;
        } else {
            const auto above = static_cast<std::size_t>(Skeleton::parent[i]);
            turn[i] = turn[above] * pose.rotation[i];
            // The offset from the parent's joint turns with the parent; the bone's own rotation
            // acts only about its own joint.
            place[i] = place[above] + turn[above] * (rest - joints[above]);
        }
        matrices[i] = glm::mat4_cast(turn[i]);
        // Makes a vertex v land at place + turn * (v - rest): the joint goes to its place and the
        // skin turns about it.
        matrices[i][3] = Vec4(place[i] - turn[i] * rest, 1);
    }
    return matrices;
}

BoneSet WithAllBelow(Bone bone) {
    BoneSet limb;
    limb.set(bone);
    // One pass will do, as a parent is marked before its children are looked at: ArmL brings in
    // ForearmL, and that HandL.
    for (std::size_t i = bone + 1; i < BoneCount; ++i)
        if (const int above = Skeleton::parent[i]; above >= 0 && limb[static_cast<std::size_t>(above)])
            limb.set(i);
    return limb;
}

void Hide(const BoneSet& hidden, const Joints& rest, std::array<Mat4, BoneCount>& matrices) {
    if (hidden.none())
        return;
    // Matters only when the hips are hidden, which have no parent: they shrink to the first bone
    // still seen. With all hidden it stops at the last bone.
    std::size_t seen = 0;
    while (seen + 1 < BoneCount && hidden[seen])
        ++seen;
    std::array<Vec3, BoneCount> end;
    const auto joint = [&](std::size_t i) { return Vec3(matrices[i] * Vec4(rest[i], 1)); };
    const Vec3 first = joint(seen);
    for (std::size_t i = 0; i < BoneCount; ++i) {
        if (!hidden[i])
            continue;
        // A hidden bone under a hidden one takes over its end, so hiding ForearmL and HandL draws
        // both to the joint of ForearmL.
        const int above = Skeleton::parent[i];
        if (above < 0)
            end[i] = first;
        else
            end[i] =
                hidden[static_cast<std::size_t>(above)] ? end[static_cast<std::size_t>(above)] : joint(i);
    }
    // With zeroes in the first three columns every vertex lands on the end, and the 1 keeps it a
    // point when weights mix in other bones.
    for (std::size_t i = 0; i < BoneCount; ++i)
        if (hidden[i])
            matrices[i] = Mat4(Vec4(0), Vec4(0), Vec4(0), Vec4(end[i], 1));
}

} // namespace rt
