#pragma once

#include "worldmap/off_screen_indicator.hpp"

namespace game {

// An arrow at the picture's edge, as long as its target is out of view. A tap on it sends the hero there.
class ArrowTo : public rt::Component {
public:
    static constexpr int order = OffScreenIndicator::order - 1; // then the arrow is turned

    rt::Ref<OffScreenIndicator> arrow;

    void OnStart() override;
    void OnLateUpdate() override;
    DESCRIBE(ArrowTo, (rt::Component), arrow)

private:
    void FollowTheWay(); // it points where he would walk, not through a wall of rock
    double looked_ = 0;  // at what time
};

} // namespace game
