#include "crafting/transport_trigger.hpp"

#include "core/kellbrook_logger.hpp"
#include "crafting/transport_ui.hpp"
#include "runtime/interface/graphic.hpp"

namespace game {

REGISTER_COMPONENT(TransportTrigger)

void TransportTrigger::OnCreate() {
    CraftingLayoutTrigger::OnCreate();
    Results().canPutItemsInCollection = true;
    Results().canAddItemConditionals.emplace_back([](const InventoryItemBase& item) {
        return TransportUI::Instance && TransportUI::Instance->BelongsToTank(item);
    });
}

bool TransportTrigger::CanUse(Player&) const {
    if (window())
        return true;
    KellbrookLogger::LogWarning("Transport trigger in scene, but no Transport window found");
    return false;
}

CraftingWindowLayoutUI* TransportTrigger::GridWindow() const {
    return TransportUI::Instance.Get();
}

} // namespace game
