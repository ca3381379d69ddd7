/*
 * Ends a mined rock: gives its loot, shuts off interaction and leaves scaled rubble where it
 * stood.
 */
#include "locations/mining_object.hpp"

#include "locations/blow_effects.hpp"
#include "runtime/animation/animation.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(MiningObject)
REGISTER_COMPONENT(IronMineObject)
REGISTER_COMPONENT(StoneMineObject)

void MiningObject::UsedUp() {
    AddLoot();
    canInteract = false;
    PlayHere(SoundDestruct, object->transform);
    if (ObjectReplace) {
        Object& rubble =
            Instantiate(*ObjectReplace, object->transform.Position(), object->transform.Rotation());
        // The scales multiply: a template of 0.5 for a rock of 2 gives rubble of 1.
        rubble.transform.SetScale(rubble.transform.Scale() * object->transform.Scale());
    }
    Destroy(object);
}

} // namespace game
