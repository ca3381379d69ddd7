#pragma once

#include "runtime/scene/world.hpp"

namespace game {

// The mark of the place where the hero stands on the map of the world.
class CurrentLocation : public rt::Component {
public:
    static inline rt::Ref<CurrentLocation> Instance;

    rt::Ref<rt::Object> Home;        // the place to stand at when no other is known
    rt::Ref<rt::Object> CurLocation; // where he stands: an object with FindWayToLocation
    rt::Ref<rt::Object> cam;         // the content of the map, which scrolls
    rt::Vec3 local{0};               // of CurLocation, on the map

    void SetLocationToMain(); // he has come to the object tagged "CurrentLocation"

    void OnCreate() override { Instance = this; }
    void OnStart() override;
    DESCRIBE(CurrentLocation, (rt::Component), Home, CurLocation, cam, SetLocationToMain)

private:
    void Show();
};

} // namespace game
