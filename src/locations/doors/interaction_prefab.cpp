#include "locations/doors/door_object.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/render.hpp"

namespace game {
using namespace rt;

// Something to repair that is no door. The place keeps whether it is whole; the scene may break it anew.
class InteractionPrefab : public DoorObject {
public:
    Asset<Sprite> GetInteractionIcon() const override { return {"icon:wrench"}; }
    void OpenDoor() override { OpenDoorNoSound(); }
    void OpenDoorNoSound() override {
        _isOpen = true;
        object->SetTag("DoorOpen");
    }
    void BrakeAgain() {
        if (!_isOpen)
            return;
        _isOpen = false;
        canInteract = true;
        object->SetTag("Resource");
    }
    void OnCreate() override {
        NameIfNone("InteractionObject_");
        DoorObject::OnCreate();
    }
    DESCRIBE(InteractionPrefab, (DoorObject), BrakeAgain)
};
REGISTER_COMPONENT(InteractionPrefab)

} // namespace game
