#pragma once

#include "worldmap/off_screen_indicator.hpp"

namespace game {

// An arrow at the picture's edge, as long as its target is out of view. A tap on it sends the hero there.
class ArrowTo : public rt::Component {
public:
    static constexpr int order = OffScreenIndicator::order + 1; // the arrow is turned, its icon stays upright

    rt::Ref<OffScreenIndicator> arrow;
    rt::Ref<rt::Object> icon;

    void OnStart() override;
    void OnLateUpdate() override;
    DESCRIBE(ArrowTo, (rt::Component), arrow, icon)

private:
    void FollowTheWay(); // it points where he would walk, not through a wall of rock
    double looked_ = 0;  // at what time
};

} // namespace game
