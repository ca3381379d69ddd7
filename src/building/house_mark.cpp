#include "building/building_assistant.hpp"
#include "items/crafting_blueprint.hpp"

#include <algorithm>

namespace game {
using namespace rt;

// The small map's house: it marks where he lives, over his own floors once he has some.
class HouseMark : public Component {
public:
    void OnStart() override { CallEvery("Look", 0, 1); }
    void Look() {
        std::vector<Vec3> floors;
        Vec3 middle{0};
        if (BuildingAssistant* base = BuildingAssistant::Instance.Get())
            for (const BuildingItemGameObject& built : base->GetBuildedItemsGO())
                if (const auto* part = built.buildingItem->BuildingInventoryItem();
                    part && part->constructionType == CraftingBlueprint::ConstructionTypes::Floor &&
                    built.buildingItemGO) {
                    floors.push_back(built.buildingItemGO->transform.Position());
                    middle += floors.back();
                }
        if (floors.empty())
            return object->transform.SetLocalPosition(Vec3(0));
        middle /= floors.size(); // of two houses that is in neither
        object->transform.SetPosition(*std::ranges::min_element(
            floors, {}, [middle](Vec3 floor) { return glm::distance(floor, middle); }));
    }
    DESCRIBE(HouseMark, (Component), Look)
};
REGISTER_COMPONENT(HouseMark)

} // namespace game
