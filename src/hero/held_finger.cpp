#include "hero/held_finger.hpp"

#include "hero/dangers.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "hero/under_finger.hpp"
#include "inventory/ui_window.hpp"
#include "locations/doorway.hpp"
#include "runtime/input/input.hpp"
#include "runtime/render/camera.hpp"

namespace game {
using namespace rt;

void HeldFinger::ComeDown() {
    from_ = Time().now + 0.4;
}

// The picture follows him, so that the ground under a held finger always lies ahead, also under the quick
// slots and signs over which the finger passes.
void HeldFinger::LeadOn(const PlayerMainCharacterController& hero) {
    if (!from_)
        return;
    const Camera* camera = Camera::Main();
    if (!camera || !Input::PointerHeld() || UIWindow::PlayerInputBlocked() || hero.IsBuilding()) {
        from_.reset();
        return;
    }
    auto& movement = *hero.object->Get<PlayerMovementController>();
    if (Time().now < *from_ || !movement.IsFree())
        return;
    from_ = Time().now + 0.2;
    if (const auto ground = GroundUnder(camera->ScreenRay(Input::Pointer()), hero.Work())) {
        const Vec3 goal = BesideStrokes(*ground);
        movement.MoveTo(Doorway::Between(hero.object->transform.Position(), goal).value_or(goal), 0.1f);
    }
}

} // namespace game
