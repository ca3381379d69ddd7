#include "runtime/math/math.hpp"

#include <algorithm>
#include <cmath>
#include <limits>

namespace rt {

namespace {

float Degrees360(double radians) {
    float degrees = static_cast<float>(glm::degrees(radians));
    if (degrees < 0)
        degrees += 360;
    return degrees >= 360 ? 0 : degrees; // a tiny negative angle rounds up to 360
}

} // namespace

Quat FromEuler(Vec3 degrees) {
    const Vec3 r = glm::radians(degrees);
    return glm::angleAxis(r.y, kUp) * glm::angleAxis(r.x, kRight) * glm::angleAxis(r.z, kForward);
}

Vec3 ToEuler(const Quat& rotation) {
    const glm::dmat3 m = glm::mat3_cast(glm::normalize(glm::dquat(rotation)));
    const glm::dvec3 forward = m[2];
    const double level = std::hypot(forward.x, forward.z);
    const double x = std::atan2(-forward.y, level);
    if (level < 1e-5) // straight up or down: yaw and roll are one turn, given as yaw
        return {Degrees360(x), Degrees360(std::atan2(-m[0].z, m[0].x)), 0};
    return {Degrees360(x), Degrees360(std::atan2(forward.x, forward.z)),
            Degrees360(std::atan2(m[0].y, m[1].y))};
}

Quat LookRotation(Vec3 forward, Vec3 up) {
    const float length = glm::length(forward);
    if (!(length > 1e-12f))
        return Quat(1, 0, 0, 0);
    forward /= length;
    Vec3 right = glm::cross(up, forward);
    if (glm::length(right) < 1e-6f) // along `up`: any right angle will do
        right = glm::cross(std::abs(forward.y) > 0.9f ? kForward * -forward.y : kUp, forward);
    right = glm::normalize(right);
    return glm::normalize(glm::quat_cast(glm::mat3(right, glm::cross(forward, right), forward)));
}

int RoundHalfEven(double value) {
    using Limits = std::numeric_limits<int>;
    if (std::isnan(value))
        return 0;
    return static_cast<int>(
        std::clamp<double>(std::nearbyint(value), Limits::min(), Limits::max())); // the default rounding mode
}

} // namespace rt
