// What the hero wears is seen on him.
#include "characters/worn_clothes.hpp"
#include "items/inventory_manager.hpp"

namespace game {
using namespace rt;

// Gathers the IDs of what he wears on head, body, legs, feet and back at each update and passes
// them to Wear. Empty slots are left out, and the weapon is not among the clothes.
class HeroClothes : public WornClothes {
public:
    void OnUpdate() override {
        std::vector<ItemName> items;
        for (const EquipmentName part : {EquipmentName::Head, EquipmentName::Body, EquipmentName::Legs,
                                         EquipmentName::Boots, EquipmentName::Bag})
            if (const ItemPtr worn = InventoryManager::GetCurrentEquippableItem(part))
                items.push_back(worn->ID());
        Wear(std::move(items));
    }
    DESCRIBE(HeroClothes, (WornClothes))
};
REGISTER_COMPONENT(HeroClothes)

} // namespace game
