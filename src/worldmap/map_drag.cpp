#include "runtime/interface/pointer.hpp"
#include "worldmap/map_camera.hpp"

#include <cmath>

namespace game {
using namespace rt;

// Moves the map under a finger; it glides on a little after a throw. Whoever else moves the map takes it
// over.
class MapDrag : public Component, public PointerHandler {
public:
    Ref<Object> map;
    Vec2 reach{1450, 950}; // what can be brought to the middle of the screen, units of the map

    bool Drags() const override { return true; }
    void OnPointerDown(const PointerEvent&) override { velocity_ = Vec2(0); }
    void OnBeginDrag(const PointerEvent&) override { held_ = true; }
    void OnDrag(const PointerEvent& event) override {
        const Vec2 step = event.moved / MapScaleCoef();
        Move(step);
        velocity_ = glm::mix(velocity_, step / std::max(Time().unscaledDelta, 0.001f), 0.5f);
    }
    void OnEndDrag(const PointerEvent&) override { held_ = false; }
    void OnUpdate() override;
    DESCRIBE(MapDrag, (Component), map, reach)

private:
    void Move(Vec2 step);

    Vec2 velocity_{0}; // units a second
    Vec3 left_{0};     // where this left the map
    bool held_ = false;
};
REGISTER_COMPONENT(MapDrag)

void MapDrag::Move(Vec2 step) {
    if (!map)
        return;
    const Vec3 from = map->transform.LocalPosition();
    left_ = Vec3(glm::clamp(Vec2(from) + step, -reach, reach), from.z);
    map->transform.SetLocalPosition(left_);
}

void MapDrag::OnUpdate() {
    if (velocity_ == Vec2(0) || !map)
        return;
    const float dt = Time().unscaledDelta;
    if (held_) { // a finger that rests before it lifts throws nothing
        velocity_ *= std::exp(-8 * dt);
        return;
    }
    if (map->transform.LocalPosition() != left_)
        velocity_ = Vec2(0);
    else
        Move(velocity_ * dt);
    velocity_ *= std::exp(-4 * dt);
    if (glm::length(velocity_) < 4)
        velocity_ = Vec2(0);
}

} // namespace game
