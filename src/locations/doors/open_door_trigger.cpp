#include "effects/portal_light.hpp"
#include "locations/doors/door_object.hpp"
#include "runtime/physics/physics.hpp"

namespace game {
using namespace rt;

// Watches the ground before a bunker door: the door stays locked until the hero comes, then its lamp turns
// green. Stands below the door in the scene.
class OpenDoorTrigger : public Component {
public:
    Ref<PortalLightController> lightLamp;

    void OnStart() override {
        door = object->GetInParents<BunkerDoorObject>();
        if (door)
            door->canInteract = false;
    }
    void OnTriggerEnter(Collider& other) override {
        if (other.object->Tag() != "Player")
            return;
        if (door && !door->IsOpen())
            door->canInteract = true;
        if (lightLamp)
            lightLamp->firstColor = lightLamp->secondColor = Colour(0, 1, 0, 1);
    }
    DESCRIBE(OpenDoorTrigger, (Component), lightLamp)

private:
    Ref<BunkerDoorObject> door;
};
REGISTER_COMPONENT(OpenDoorTrigger)

} // namespace game
