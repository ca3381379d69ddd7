// An empty field, 80 metres a side, to walk on.
#pragma once

#include "locations/location_settings.hpp"
#include "runtime/scene/world.hpp"

#include <gtest/gtest.h>

struct Field : testing::Test {
    static constexpr float kFrame = 1.0f / 50;
    rt::World world;
    game::LocationSettings* location = nullptr;

    void SetUp() override;
    void Play(float seconds) {
        for (float t = 0; t < seconds - kFrame / 2; t += kFrame)
            world.Frame(kFrame);
    }
    // Made inactive, so that its parts find each other when it comes alive.
    template<class... Parts> rt::Object& Put(const char* name, rt::Vec3 place) {
        rt::Object& object = MakeWalker(name, place);
        (object.Add<Parts>(), ...);
        return object;
    }

private:
    static rt::Object& MakeWalker(const char* name, rt::Vec3 place); // inactive
};
