#pragma once

#include "items/item_name.hpp"
#include "runtime/scene/component.hpp"

namespace game {

// Shows clothes, masks and bags on any body. How an item "items/cap" looks when worn stands in
// content/meshes/worn/cap.json; what has no such file isn't seen.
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
