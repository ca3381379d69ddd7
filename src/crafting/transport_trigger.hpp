#pragma once

#include "core/transport.hpp"
#include "crafting/crafting_layout_trigger.hpp"
#include "items/player.hpp"

namespace game {

// A vehicle that stands in a place: it carries goods, and has a slot at its tank for what is poured in or
// out. A motorcycle wears the tuning that it carries, as content/meshes/worn says.
class TransportTrigger : public CraftingLayoutTrigger {
public:
    Transport transport = Transport::Moto;

    bool CanUse(Player&) const override;
    void OnCreate() override;
    DESCRIBE(TransportTrigger, (CraftingLayoutTrigger), transport)

protected:
    CraftingWindowLayoutUI* GridWindow() const override;

private:
    void ShowTuning();
    std::string plainMesh_;
};

} // namespace game
