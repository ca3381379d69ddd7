/*
 * Gives a box its contents as the place starts. The scene's item descriptions are turned into
 * items and replace the whole list of the BoxTrigger on the same object, while restocking compares
 * ids and adds only what isn't there. Without a BoxTrigger nothing happens.
 */
#include "inventory/box_contents.hpp"

#include "core/item_state.hpp"
#include "core/this_place.hpp"
#include "inventory/box_trigger.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(BoxInit)
REGISTER_COMPONENT(BoxInitReplace)
REGISTER_COMPONENT(ChestRestock)

ItemPtr ItemInit::Create() const {
    return NewItem({item, amount, durability, 0});
}

void BoxInit::OnStart() {
    if (ThisPlace::Keeps() && !ThisPlace::ComesBack())
        Fill();
}

void BoxInit::Fill() const {
    auto* box = object->Get<BoxTrigger>();
    if (!box)
        return;
    ItemList items(static_cast<std::size_t>(std::max(0, box->BoxSize)));
    if (itemsArray.size() > items.size())
        rt::Log::Warning("{}: {} items for {} places: the last ones are left out", object->Name(),
                         itemsArray.size(), items.size());
    // With BoxSize 9 and 3 entries the list has 9 places, the last 6 of them null.
    for (std::size_t i = 0; i < std::min(items.size(), itemsArray.size()); ++i)
        items[i] = itemsArray[i].Create();
    box->SetItems(std::move(items));
}

// Both of two equal names come back if none is held, as nothing is added during the comparison.
std::vector<ItemName> ChestRestock::NeedAddItems(const BoxTrigger& box) const {
    std::vector<ItemName> missing;
    std::ranges::copy_if(Items, std::back_inserter(missing), [&](ItemName item) { return !box.Holds(item); });
    return missing;
}

void ChestRestock::OnStart() {
    if (auto* chest = object->Get<BoxTrigger>())
        for (ItemName item : NeedAddItems(*chest))
            chest->AddItem(item);
}

} // namespace game
