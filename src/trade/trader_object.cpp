#include "trade/trader_object.hpp"

#include "core/kellbrook_logger.hpp"
#include "inventory/trigger_range_handler.hpp"
#include "inventory/ui_window.hpp"
#include "items/inventory_message.hpp"
#include "runtime/interface/panel.hpp"
#include "trade/trader_ui.hpp"

namespace game {

REGISTER_COMPONENT(TraderObject)
REGISTER_COMPONENT(ShopTrigger)
REGISTER_COMPONENT(TraderTrigger)

TraderObject::TraderObject() {
    interactionType = InteractionType::None; // a word is enough
    MinimumInteractionDistance = 0.7f;
    MaximumInteractionDistance = 1.8f;
}

void TraderObject::OnCreate() {
    object->SetTag("Bench");
    object->GetOrAdd<TriggerRangeHandler>().useRange = MaximumInteractionDistance * 1.25f;
}

void TraderObject::ApplyIteraction() {
    InteractionObject::ApplyIteraction();
    if (auto* trigger = object->Get<TriggerBase>())
        trigger->Use();
}

rt::Panel* ShopTrigger::window() const {
    const UIWindow* found = UIWindow::FindByName(windowName);
    return found ? found->object->Get<rt::Panel>() : nullptr;
}

bool ShopTrigger::CanUse(Player&) const {
    if (window())
        return true;
    KellbrookLogger::LogWarning("No {} window set, yet there's a {} object in the scene: {}", windowName,
                                windowName, object->Name());
    return false;
}

bool TraderTrigger::CanUse(Player& player) const {
    if (!ShopTrigger::CanUse(player))
        return false;
    if (Deal::Today(uniqueName).offer)
        return true;
    HasNothing();
    return false;
}

void TraderTrigger::HasNothing() const {
    static InventoryNoticeMessage nothing("Event_Popup/Vendor_Desc_Label", "Trade/NoTrade");
    nothing.Show({std::to_string(Deal::HoursUntilNext())});
}

void TraderTrigger::OnTriggerUsed(Player&) {
    window()->object->Get<TraderUI>()->Offer(Deal::Today(uniqueName));
}

} // namespace game
