#include "runtime/animation/legs.hpp"

#include <algorithm>
#include <cmath>

namespace rt {

static constexpr Vec3 kToes{0, -0.1f, 0.18f}, kHeel{0, -0.1f, -0.08f}; // of a boot, from the ankle

// Turns the rest direction of a leg's bone (down) to `down`, its knee's axis to `side`.
static Quat Along(Vec3 down, Vec3 side) {
    return glm::quat_cast(glm::mat3(side, -down, glm::cross(side, -down)));
}

void PlaceFoot(Pose& pose, Bone leg, Vec3 shift, float pitch, float yaw) {
    const auto thigh = static_cast<std::size_t>(leg), shin = thigh + 1, foot = thigh + 2;
    const auto& rest = Skeleton::position;
    const Quat hips = pose.rotation[Hips];
    const Vec3 top = rest[Hips] + pose.hips + hips * (rest[thigh] - rest[Hips]);

    const Quat turn = FromEuler({pitch, yaw, 0});
    const Vec3 pivot = pitch > 0 ? kToes : kHeel;
    const Vec3 ankle = rest[foot] + shift + FromYaw(yaw) * pivot - turn * pivot;

    const float upper = glm::distance(rest[thigh], rest[shin]), lower = glm::distance(rest[shin], rest[foot]);
    const Vec3 way = ankle - top;
    const float reach = std::clamp(glm::length(way), 0.15f, (upper + lower) * 0.9995f);
    const Vec3 down = glm::normalize(way);
    const Vec3 axis =
        hips * kRight + FromYaw(yaw) * kRight; // the knee points between the hips' way and the toes'
    const Vec3 side = glm::normalize(axis - down * glm::dot(axis, down));
    const Vec3 bend = glm::cross(down, side);
    const float cosine =
        std::clamp((upper * upper + reach * reach - lower * lower) / (2 * upper * reach), -1.0f, 1.0f);
    const float sine = std::sqrt(1 - cosine * cosine);

    const Vec3 thighWay = down * cosine + bend * sine;
    const Vec3 shinWay = glm::normalize(down * reach - thighWay * upper);
    const Quat thighTurn = Along(thighWay, side), shinTurn = Along(shinWay, side);
    pose.rotation[thigh] = glm::inverse(hips) * thighTurn;
    pose.rotation[shin] = glm::inverse(thighTurn) * shinTurn;
    pose.rotation[foot] = glm::inverse(shinTurn) * turn;
}

} // namespace rt
