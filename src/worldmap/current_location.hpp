#pragma once

#include "runtime/scene/world.hpp"

namespace game {

class FindWayToLocation;

// Where the hero stands on the map of the world.
class CurrentLocation : public rt::Component {
public:
    static constexpr int order = 40; // all places stand on the map, also those that come and go
    static inline rt::Ref<CurrentLocation> Instance;

    rt::Ref<rt::Object> Home;        // the place to stand at when no other is known
    rt::Ref<rt::Object> CurLocation; // an object with FindWayToLocation
    rt::Vec3 local{0};               // of CurLocation, on the map

    FindWayToLocation* Place() const;
    void SetLocationToMain(); // he has come to the object tagged "CurrentLocation"
    void Leave();             // he is on his way
    void GoToLocation();      // shows him in the middle of the screen, until the player drags the map

    void OnCreate() override { Instance = this; }
    void OnStart() override;
    DESCRIBE(CurrentLocation, (rt::Component), Home, CurLocation, SetLocationToMain, GoToLocation)

private:
    void Show(bool here);
};

} // namespace game
