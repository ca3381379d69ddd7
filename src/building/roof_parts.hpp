// What roofs are made of in a scene.
#pragma once

#include "building/cell.hpp"
#include "effects/map_marker.hpp"
#include "runtime/physics/physics.hpp"

namespace game {

// One cell of the roof over a room that the player built.
class RoofShingleController : public rt::Component {
public:
    rt::Ref<rt::Object> gutterLeft, gutterRight, gutterTop, gutterBottom;
    void Show(const std::vector<Cell::Positions>& gutters);
    DESCRIBE(RoofShingleController, (rt::Component), gutterLeft, gutterRight, gutterTop, gutterBottom)
};

// Of a house with several rooms: which roofs are closed, and what shows only while all are.
class RoofCondition : public rt::Component {
public:
    std::vector<bool> flags;
    std::vector<rt::Ref<rt::Object>> roomCollection;
    DESCRIBE(RoofCondition, (rt::Component), roomCollection)
};

// Lifts a roof while the hero is under it.
class RoofController : public rt::Component {
public:
    rt::Ref<RoofCondition> _roofCondition;
    rt::Ref<rt::Object> roof;
    int roomNumber = -1; // its place in the condition's flags

    void OnStart() override;
    void OnTriggerEnter(rt::Collider& other) override;
    void OnTriggerExit(rt::Collider& other) override;
    DESCRIBE(RoofController, (rt::Component), _roofCondition, roof, roomNumber)

private:
    void ShowMarkers(bool shown);
    void ShowRoof(bool shown);
    std::vector<rt::Ref<MapMarker>> _arrayRoofMarkers;
};

} // namespace game
