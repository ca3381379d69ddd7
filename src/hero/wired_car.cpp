// A car that blows up beside whoever comes near, and so opens the way that it bars. By a tap on it the hero
// goes there, steps beside it and runs back out of the fire.
#include "hero/player_movement_controller.hpp"
#include "locations/interaction_object.hpp"
#include "locations/town/short_cut.hpp"

namespace game {
using namespace rt;

class WiredCar : public InteractionObject {
public:
    bool Offered() const override { return false; } // no press that was meant for something else
    void ApplyIteraction() override {
        if (ShortCut_TaunCity* fuse = ShortCut_TaunCity::Behind(*object))
            StartRoutine(BlowUp(fuse, PlayerMovementController::Instance));
    }
    DESCRIBE(WiredCar, (InteractionObject))

private:
    static Routine BlowUp(Ref<ShortCut_TaunCity> fuse, Ref<PlayerMovementController> legs) {
        const Vec3 outOfTheFire = legs->object->transform.Position();
        fuse->meant = true;
        legs->MoveTo(fuse->object->transform.Position(), 0.1f);
        while (!fuse->IsLit() && legs->State == CharacterState::Moving)
            co_await NextFrame{};
        fuse->meant = false;
        if (legs->movementVector() == Vec3(0)) // else the player steers him
            legs->MoveTo(outOfTheFire, 0.1f);
    }
};
REGISTER_COMPONENT(WiredCar)

} // namespace game
