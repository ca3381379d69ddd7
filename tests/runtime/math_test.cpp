/*
 * Pins down the conventions that rotations, rounding and random numbers keep. Rotations are mostly
 * judged by where they send a known direction, since different angles can mean the same turn.
 */
#include "runtime/math/math.hpp"
#include "runtime/math/random.hpp"

#include <gtest/gtest.h>

#include <set>

using namespace rt;

namespace {

void ExpectNear(Vec3 got, Vec3 wanted, float tolerance = 1e-3f) {
    EXPECT_LT(glm::distance(got, wanted), tolerance)
        << got.x << " " << got.y << " " << got.z << " in place of " << wanted.x << " " << wanted.y << " "
        << wanted.z;
}

} // namespace

TEST(Math, AnglesTurnTheLeftHandedWay) {
    ExpectNear(FromYaw(90) * kForward, kRight);
    ExpectNear(FromEuler({90, 0, 0}) * kForward, -kUp); // a positive pitch looks down
    ExpectNear(FromEuler({0, 0, 90}) * kRight, kUp);
}

TEST(Math, AnglesComeBack) {
    for (const Vec3 angles :
         {Vec3(0, 0, 0), Vec3(0, 270, 0), Vec3(15, 200, 350), Vec3(330, 45, 181), Vec3(89.5f, 30, 10)})
        ExpectNear(ToEuler(FromEuler(angles)), angles, 0.02f);
    // Looking straight down, yaw and roll are one turn; the rotation itself must survive.
    const Quat down = FromEuler({90, 70, 20});
    ExpectNear(FromEuler(ToEuler(down)) * kUp, down * kUp);
    // 360 - 1e-6 rounds to 360 as a float, so plain wrapping would leave the range that ends below
    // 360.
    EXPECT_LT(ToEuler(FromYaw(-1e-6f)).y, 360);
}

TEST(Math, LookRotationPointsForward) {
    for (const Vec3 way : {Vec3(3, 0, 4), Vec3(-1, 2, -5), kUp, -kUp, Vec3(0, 0, -2)})
        ExpectNear(LookRotation(way) * kForward, glm::normalize(way));
    ExpectNear(LookRotation({1, 0, 1}) * kUp, kUp);
    // A zero vector has no direction and gives the rotation that turns nothing.
    EXPECT_EQ(LookRotation(Vec3(0)), Quat(1, 0, 0, 0));
}

TEST(Math, HalvesRoundToEven) {
    EXPECT_EQ(RoundHalfEven(0.5), 0);
    EXPECT_EQ(RoundHalfEven(1.5), 2);
    EXPECT_EQ(RoundHalfEven(-2.5), -2);
    // Values beyond the int range stop at its largest number.
    EXPECT_EQ(RoundHalfEven(1e20), 2147483647);
}

TEST(Random, RangesAndSeed) {
    Random::Seed(7);
    std::set<int> seen;
    for (int i = 0; i < 1000; ++i) {
        seen.insert(Random::Int(-2, 3));
        const float f = Random::Float(2, 5);
        ASSERT_TRUE(f >= 2 && f <= 5);
    }
    // The upper bound is left out for whole numbers: -2 to 3 gives five values, and 3 is not among
    // them.
    EXPECT_EQ(seen, (std::set<int>{-2, -1, 0, 1, 2}));
    // An empty range gives back its lower bound.
    EXPECT_EQ(Random::Int(4, 4), 4);
    Random::Seed(9);
    const int first = Random::Int(0, 1 << 30);
    Random::Seed(9);
    EXPECT_EQ(Random::Int(0, 1 << 30), first);
}
