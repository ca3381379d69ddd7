#include "locations/traps/trap_object.hpp"
#include "runtime/scene/object.hpp"

namespace game {
using namespace rt;

// A portal that only opens once it has been repaired.
class PortalRepare : public TrapObject {
public:
    Ref<Object> portal, lightFlashing; // what it opens, the light that warns until then

    void EnableTrap() override {
        TrapObject::EnableTrap();
        Show(false);
    }
    void DisableTrap() override {
        TrapObject::DisableTrap();
        Show(true);
    }
    DESCRIBE(PortalRepare, (TrapObject), portal, lightFlashing)

private:
    void Show(bool open) const {
        if (portal)
            portal->SetActive(open);
        if (lightFlashing)
            lightFlashing->SetActive(!open);
    }
};
REGISTER_COMPONENT(PortalRepare)

} // namespace game
