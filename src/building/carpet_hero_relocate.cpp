// Puts the hero where this object stands when a scene begins, unless the player is building.
#include "building/building_assistant.hpp"
#include "locations/visitor.hpp"

namespace game {

class CarpetHeroRelocate : public rt::Component {
public:
    void OnStart() override {
        Visitor* hero = Visitor::Instance.Get();
        if (hero && BuildingAssistant::Instance && !BuildingAssistant::Instance->isBuildingMode)
            hero->PlaceAt(object->transform.Position(), nullptr);
    }
    DESCRIBE(CarpetHeroRelocate, (rt::Component))
};
REGISTER_COMPONENT(CarpetHeroRelocate)

} // namespace game
