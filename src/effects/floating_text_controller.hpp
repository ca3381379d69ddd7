#pragma once

#include "effects/floating_text_my.hpp"

namespace game {

// The part of the screen where numbers jump up over whoever is hurt or healed.
class FloatingTextController : public rt::Component {
public:
    static inline rt::Ref<FloatingTextController> Instance; // the one made last
    static constexpr int poolObjectsCount = 30;

    // So many metres above the place in the world; green for "+50". Nothing without a controller, or when all
    // are busy.
    static void CreateFloatingText(const std::string& text, const rt::Transform& location, float above = 0);

    void OnCreate() override;
    DESCRIBE(FloatingTextController, (rt::Component))

private:
    FloatingTextPool floatingTextPool;
};

} // namespace game
