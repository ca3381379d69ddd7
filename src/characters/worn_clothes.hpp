#pragma once

#include "core/item_name.hpp"
#include "runtime/scene/component.hpp"

namespace game {

struct ItemDefinition;

// How an item "items/cap" looks when worn stands in content/meshes/worn/cap.json; "" where no such file is.
std::string WornMesh(const ItemDefinition& item);

// Shows clothes, masks and bags on any body.
class WornClothes : public rt::Component {
public:
    std::vector<ItemName> wears;
    void SetBody(std::string mesh); // that wears them; else the one that its object shows at first
    void Wear(std::vector<ItemName> items);

    void OnStart() override;
    DESCRIBE(WornClothes, (rt::Component), wears)

private:
    void Show();
    std::string body_; // the mesh without clothes; "" until the start
};

} // namespace game
