/*
 * Fits the camera's view to the screen: its flat height is computed again each frame from the part
 * of the map in view, so a change of screen size is followed. From its start until it is
 * destroyed, the hero's movement controller stays switched off.
 */
#include "worldmap/map_camera.hpp"

#include "characters/base_movement_controller.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/world.hpp"

namespace game {
using namespace rt;

float MapScaleCoef() {
    // The mean of both ratios, so an odd shape counts half: 1920 x 540 gives (2 + 1) / 2 = 1.5.
    return (static_cast<float>(Screen::Width()) / 960 + static_cast<float>(Screen::Height()) / 540) / 2;
}

Vec2 MapSeen() {
    // At 1920 x 1080 the scale is 2, which leaves 240 x 135 world units in view.
    return Vec2(Screen::Width(), Screen::Height()) * kMapUnit / MapScaleCoef();
}

// Shows as much of the map as suits the screen, whatever its shape. Meanwhile the hero himself waits out of
// sight.
class MapCamera : public Component {
public:
    void OnCreate() override { Fit(); }
    void OnStart() override {
        for (Object* hero : FindTagged("Player")) {
            hero->transform.SetPosition(object->transform.Position() - 100.f * kForward);
            // With several objects under this tag, the last one's controller is kept.
            hero_ = hero->Get<BaseMovementController>();
        }
        MayWalk(false);
    }
    void OnUpdate() override { Fit(); }
    void OnDestroy() override { MayWalk(true); }
    DESCRIBE(MapCamera, (Component))

private:
    void Fit() {
        if (auto* camera = object->Get<Camera>())
            camera->flatHeight = MapSeen().y;
    }
    void MayWalk(bool on) {
        if (hero_)
            hero_->SetEnabled(on);
    }
    Ref<BaseMovementController> hero_;
};
REGISTER_COMPONENT(MapCamera)

} // namespace game
