// An empty field, 80 metres a side, to walk on.
#pragma once

#include "locations/location_settings.hpp"
#include "runtime/input/input.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"

#include <gtest/gtest.h>

struct Field : testing::Test {
    static constexpr float kFrame = 1.0f / 50;
    rt::World world;
    game::LocationSettings* location = nullptr;

    void SetUp() override {
        rt::Input::Reset();
        rt::Object& ground = rt::Create("Ground");
        auto& floor = ground.Add<rt::BoxCollider>();
        floor.centre = {0, -0.5f, 0};
        floor.size = {80, 1, 80};
        ground.Add<rt::NavSurface>().size = {80, 8, 80};
        location = &rt::Create("Location").Add<game::LocationSettings>();
        world.Frame(kFrame);
    }
    void Play(float seconds) {
        for (float t = 0; t < seconds - kFrame / 2; t += kFrame)
            world.Frame(kFrame);
    }
    // Made inactive, so that its parts find each other when it comes alive.
    template<class... Parts> rt::Object& Put(const char* name, rt::Vec3 place) {
        rt::Object& object = rt::Create(name);
        object.SetActive(false);
        object.transform.SetPosition(place);
        object.Add<rt::NavAgent>();
        (object.Add<Parts>(), ...);
        return object;
    }
};
