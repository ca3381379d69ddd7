/*
 * Sets up a bare world for tests that walk: input is reset, ground and location settings are made,
 * and one frame runs before the test begins.
 */
#include "characters/field.hpp"

#include "characters/ground.hpp"
#include "runtime/input/input.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"

void MakeGround(float side) {
    rt::Object& ground = rt::Create("Ground");
    auto& floor = ground.Add<rt::BoxCollider>();
    // The box is 1 high with its middle at -0.5, so its top lies at y = 0.
    floor.centre = {0, -0.5f, 0};
    floor.size = {side, 1, side};
    ground.Add<rt::NavSurface>().size = {side, 8, side};
}

void Field::SetUp() {
    rt::Input::Reset();
    MakeGround(80);
    location = &rt::Create("Location").Add<game::LocationSettings>();
    world.Frame(kFrame);
}

rt::Object& Field::MakeWalker(const char* name, rt::Vec3 place) {
    rt::Object& object = rt::Create(name);
    object.SetActive(false);
    object.transform.SetPosition(place);
    object.Add<rt::NavAgent>();
    return object;
}
