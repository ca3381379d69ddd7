#pragma once

#include "runtime/scene/object.hpp"

namespace game {

// A line between places of the map: moves with it when the player scrolls.
class MapLine : public rt::Component {
public:
    static constexpr int order = 190; // the map has been scrolled

    std::vector<rt::Vec3> points; // on the map

    void OnLateUpdate() override;
    DESCRIBE(MapLine, (rt::Component), points)

private:
    rt::Ref<rt::Object> map_;
};

} // namespace game
