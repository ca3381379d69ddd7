#include "characters/field.hpp"

#include "runtime/input/input.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"

void Field::SetUp() {
    rt::Input::Reset();
    rt::Object& ground = rt::Create("Ground");
    auto& floor = ground.Add<rt::BoxCollider>();
    floor.centre = {0, -0.5f, 0};
    floor.size = {80, 1, 80};
    ground.Add<rt::NavSurface>().size = {80, 8, 80};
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
