// What the hero wears is seen on him: clothes lend their colour to the parts of his body that they cover.
#include "items/inventory_manager.hpp"
#include "runtime/render/render.hpp"

#include <algorithm>

namespace game {
using namespace rt;

class HeroClothes : public Component {
public:
    struct Look {
        ItemName item{};
        std::string covers, colour; // a colour of the body's recipe, and one of the palette instead
        DESCRIBE(Look, (), item, covers, colour)
    };
    std::vector<Look> looks;

    void OnStart() override { body_ = object->Get<SkinnedRenderer>()->mesh.name; }
    void OnUpdate() override {
        std::string colours;
        for (const EquipmentName part :
             {EquipmentName::Head, EquipmentName::Body, EquipmentName::Legs, EquipmentName::Boots}) {
            const ItemPtr worn = InventoryManager::GetCurrentEquippableItem(part);
            if (!worn)
                continue;
            const auto look = std::ranges::find_if(
                looks, [&](const Look& one) { return static_cast<std::uint32_t>(one.item) == worn->ID(); });
            if (look != looks.end())
                colours += (colours.empty() ? "?" : "&") + look->covers + "=" + look->colour;
        }
        if (colours != worn_) // a mesh of its own for each set, built once
            object->Get<SkinnedRenderer>()->mesh = {body_ + colours};
        worn_ = colours;
    }
    DESCRIBE(HeroClothes, (Component), looks)

private:
    std::string body_, worn_;
};
REGISTER_COMPONENT(HeroClothes)

} // namespace game
