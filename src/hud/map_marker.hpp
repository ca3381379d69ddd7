#pragma once

#include "runtime/scene/component.hpp"

#include <boost/describe/enum.hpp>

namespace game {

// Puts its object on the small map. The map is not made yet; it will read these.
class MapMarker : public rt::Component {
public:
    enum class CategoryOfMarkers {
        floor,
        other,
        backgroundOfMachineTools,
        machineTools,
        loot,
        fence,
        wall,
        door,
        zombie,
        roof
    };
    BOOST_DESCRIBE_NESTED_ENUM(CategoryOfMarkers, floor, other, backgroundOfMachineTools, machineTools, loot,
                               fence, wall, door, zombie, roof)
    CategoryOfMarkers markerCategory = CategoryOfMarkers::other;
    bool isActive = true;
    void show() { isActive = true; }
    void hide() { isActive = false; }
    DESCRIBE(MapMarker, (rt::Component), markerCategory, isActive, show, hide)
};

} // namespace game
