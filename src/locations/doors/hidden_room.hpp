#pragma once

#include "runtime/scene/component.hpp"

#include <vector>

namespace game {

// The dark over a room that nobody has seen yet, on the small map too. It fades by the clip of its object and
// is gone.
class HiddenRoom : public rt::Component {
public:
    void OpenRoom();
    static void Uncover(const std::vector<rt::Ref<rt::Object>>& covers);  // others are just switched off
    static bool Covers(const rt::Ref<rt::Object>& cover, rt::Vec3 place); // no longer, once it is gone

    void OnCreate() override;
    DESCRIBE(HiddenRoom, (rt::Component), OpenRoom)
};

} // namespace game
