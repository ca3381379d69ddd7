// Numbers of the game's space: left-handed, x right, y up, z forward; metres, seconds.
#pragma once

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

namespace rt {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Mat4 = glm::mat4;

inline constexpr Vec3 kUp{0, 1, 0};
inline constexpr Vec3 kForward{0, 0, 1};
inline constexpr Vec3 kRight{1, 0, 0};

// Linear components from 0 to 1. Content files write "#RRGGBB" or "#RRGGBBAA".
struct Colour {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Colour&) const = default;
};

// Degrees about x, y and z: turned by z first, then x, then y. A yaw (y) of +90 turns forward into right.
Quat FromEuler(Vec3 degrees);
// The same angles back, each from 0 up to 360.
Vec3 ToEuler(const Quat& rotation);
inline Quat FromYaw(float degrees) {
    return FromEuler({0, degrees, 0});
}
// Rotation whose forward points along `forward`; none for a zero vector.
Quat LookRotation(Vec3 forward, Vec3 up = kUp);

// The nearest whole number; halves go to the even one.
int RoundHalfEven(double value);

} // namespace rt
