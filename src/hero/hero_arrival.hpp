#pragma once

#include "core/transport.hpp"
#include "runtime/scene/world.hpp"

namespace rt {
class Animator;
}

namespace game {

class LocationSettings;
class VehicleController;

// Brings him into places that one can drive to.
struct Vehicle {
    Transport TransportType = Transport::None;
    rt::Ref<rt::Object> VehicleTemplate;
    DESCRIBE(Vehicle, (), TransportType, VehicleTemplate)
};

// How the hero comes into a place: out of the bunker, or on his vehicle. On foot, the place itself puts him
// down.
class HeroArrival : public rt::Component {
public:
    std::vector<Vehicle> Vehicles;
    bool isExitingBunker = false; // as the latest check found

    void CheckArrival();
    void StopArrivePush();   // the vehicle stands
    void ArrivalCompleted(); // the last clip calls it
    void Break();            // he dies on the way

    void OnCreate() override;
    void OnLateUpdate() override { StayOnSeat(); }
    DESCRIBE(HeroArrival, (rt::Component), Vehicles, ArrivalCompleted)

private:
    void ArriveBy(Transport transport, const LocationSettings& location);
    rt::Routine StartArrival(rt::Ref<VehicleController> vehicle, rt::Vec3 start, rt::Vec3 end, float time,
                             bool drive);
    void StayOnSeat();

    rt::Ref<rt::Animator> animator_;
    rt::Ref<rt::Object> seat_; // while a vehicle brings him
};

} // namespace game
