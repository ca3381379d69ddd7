/*
 * Solves a limb of two bones so that its foot lands at a given place and angle. PlaceFoot walks
 * from the hips to the top of the limb, finds where the ankle has to be, bends the middle joint by
 * the law of cosines and turns the results into rotations relative to each parent. It reads the
 * pose's hips and trunk, so these must be final before the call, and writes only the three bones
 * of the limb.
 */
#include "runtime/animation/legs.hpp"

#include <algorithm>
#include <cmath>

namespace rt {

// From the ankle to where the sole rolls.
struct Sole {
    Vec3 toes, heel;
};
static Sole SoleOf(const Joints& rest, std::size_t foot) {
    const float height = rest[foot].y, length = std::min(height, 0.1f);
    // Sizes follow the ankle's height, up to 0.1: at 0.08 the toes lie 0.144 ahead and the heel
    // 0.064 behind.
    return {{0, -height, length * 1.8f}, {0, -height, length * -0.8f}};
}

// Down the bone, about its knee's axis.
static Quat Along(Vec3 down, Vec3 side) {
    // `down` must be of length 1 and not parallel to `side`, or nothing is left to normalize.
    side = glm::normalize(side - down * glm::dot(down, side));
    return glm::quat_cast(glm::mat3(side, -down, glm::cross(side, -down)));
}

void PlaceFoot(Pose& pose, Bone leg, Vec3 shift, float pitch, float yaw, const Joints& rest) {
    // Relies on shin and foot following their thigh directly in the order of bones.
    const auto thigh = static_cast<std::size_t>(leg), shin = thigh + 1, foot = thigh + 2;
    Quat trunk = pose.rotation[Hips];
    Vec3 top = rest[Hips] + pose.hips;
    std::size_t above = Hips;
    const auto climb = [&](std::size_t bone) {
        // Uses the trunk's turn before the bone's own is added, since a bone's rotation moves only
        // what hangs on it.
        top += trunk * (rest[bone] - rest[above]);
        above = bone;
    };
    if (leg == ArmL || leg == ArmR)
        for (const std::size_t bone : {Spine, Chest}) {
            climb(bone);
            trunk = trunk * pose.rotation[bone];
        }
    climb(thigh);

    const Quat turn = FromEuler({pitch, yaw, 0});
    const Sole sole = SoleOf(rest, foot);
    const Vec3 pivot = pitch > 0 ? sole.toes : sole.heel;
    // Moves the ankle so that the pivot stays where it would be with the yaw alone; the foot then
    // rolls over it.
    const Vec3 ankle = rest[foot] + shift + FromYaw(yaw) * pivot - turn * pivot;

    const Vec3 upperRest = rest[shin] - rest[thigh], lowerRest = rest[foot] - rest[shin];
    const float upper = glm::length(upperRest), lower = glm::length(lowerRest);
    const Vec3 way = ankle - top;
    // Keeps the limb from stretching straight or folding up. With two bones of 0.4 the reach stays
    // within 0.144 and 0.7996; a target farther off is approached along the same line but not
    // touched.
    const float reach = std::clamp(glm::length(way), (upper + lower) * 0.18f, (upper + lower) * 0.9995f);
    const Vec3 down = glm::normalize(way);
    const Vec3 axis =
        trunk * kRight + FromYaw(yaw) * kRight; // the knee points between the trunk's way and the toes'
    const Vec3 side = glm::normalize(axis - down * glm::dot(axis, down));
    // Knees bend forward; elbows, which lie behind at rest, backward.
    const bool elbow = glm::cross(upperRest, lowerRest).x < -1e-4f;
    const Vec3 bend = glm::cross(down, side) * (elbow ? -1.f : 1.f);
    // Angle at the top between the line to the ankle and the upper bone: with bones and reach all
    // 0.4 the cosine is 0.5, so 60 degrees. The clamp covers bones of unequal length that can't
    // form a triangle, where the root below would fail.
    const float cosine =
        std::clamp((upper * upper + reach * reach - lower * lower) / (2 * upper * reach), -1.0f, 1.0f);
    const float sine = std::sqrt(1 - cosine * cosine);

    const Vec3 thighWay = down * cosine + bend * sine;
    const Vec3 shinWay = glm::normalize(down * reach - thighWay * upper);
    const Quat thighTurn = Along(thighWay, side) * glm::inverse(Along(glm::normalize(upperRest), kRight)),
               shinTurn = Along(shinWay, side) * glm::inverse(Along(glm::normalize(lowerRest), kRight));
    pose.rotation[thigh] = glm::inverse(trunk) * thighTurn;
    pose.rotation[shin] = glm::inverse(thighTurn) * shinTurn;
    // Takes the shin's turn out again, so the sole keeps its angle however the knee bends.
    pose.rotation[foot] = glm::inverse(shinTurn) * turn;
}

} // namespace rt
