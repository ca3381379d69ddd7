/*
 * Looks a shop's window up by name and refuses the use when there is none. A trader must also have
 * an offer today; without one he tells the hours until the next instead.
 */
#include "trade/shop_trigger.hpp"

#include "core/kellbrook_logger.hpp"
#include "inventory/ui_window.hpp"
#include "items/inventory_message.hpp"
#include "runtime/interface/panel.hpp"
#include "trade/deal.hpp"
#include "trade/trader_ui.hpp"

namespace game {

REGISTER_COMPONENT(ShopTrigger)
REGISTER_COMPONENT(TraderTrigger)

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
    // The notice is built once, at the first call, while the hours are read anew for each showing.
    static InventoryNoticeMessage nothing("Event_Popup/Vendor_Desc_Label", "Trade/NoTrade");
    nothing.Show({std::to_string(Deal::HoursUntilNext())});
}

void TraderTrigger::OnTriggerUsed(Player&) {
    // Needs the window that CanUse looks for, with a TraderUI on the same object as its panel.
    window()->object->Get<TraderUI>()->Offer(Deal::Today(uniqueName));
}

} // namespace game
