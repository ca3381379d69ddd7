#pragma once

#include "effects/floating_text_my.hpp"

#include <optional>

namespace rt {
class UiRect;
}

namespace game {

// The part of the screen where numbers jump up over whoever is hurt or healed.
class FloatingTextController : public rt::Component {
public:
    static inline rt::Ref<FloatingTextController> Instance; // the one made last
    static constexpr int poolObjectsCount = 30;

    // So many metres above the place in the world; green for "+50". Nothing without a controller, or when all
    // are busy.
    static void CreateFloatingText(const std::string& text, const rt::Transform& location, float above = 0);

    // Where a place in the world is seen on that part of the interface, from its middle; none behind the
    // camera.
    static std::optional<rt::Vec2> SeenAt(const rt::UiRect& part, rt::Vec3 place);

    void OnCreate() override;
    DESCRIBE(FloatingTextController, (rt::Component))

private:
    FloatingTextPool floatingTextPool;
};

} // namespace game
