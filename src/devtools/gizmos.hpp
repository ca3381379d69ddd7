#pragma once

#include "runtime/scene/world.hpp"

namespace game {

// Shows whoever makes a place where something invisible stands. The player never sees it.
class GizmosRedSphere : public rt::Component {
public:
    static inline bool shown = false; // in pictures made with --marks

    float radius = 0.2f;
    rt::Colour color{1, 0, 0};
    void OnStart() override;
    DESCRIBE(GizmosRedSphere, (rt::Component), radius, color)
};

} // namespace game
