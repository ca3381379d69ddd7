#pragma once

#include <boost/describe/enum.hpp>

namespace game {

// The windows in which items are handled. One that says here which it is can be found as such, and closes
// with all of them: when the hero dies, leaves or buys gold.
enum class ItemWindow {
    None,
    inventory,
    box,
    trader,
    traderC,
    cardAccess,
    craftingStandard,
    craftingLayout,
    mechanism,
    transport,
    scavenger,
    radio,
    raider,
    raiderDialog,
    attackDialog,
    reputationShop,
    repair,
    repairKit,
    bank,
    vendor
};
BOOST_DESCRIBE_ENUM(ItemWindow, None, inventory, box, trader, traderC, cardAccess, craftingStandard,
                    craftingLayout, mechanism, transport, scavenger, radio, raider, raiderDialog,
                    attackDialog, reputationShop, repair, repairKit, bank, vendor)

} // namespace game
