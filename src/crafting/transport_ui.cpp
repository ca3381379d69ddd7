/*
 * Moves fuel between a vehicle's tank and the items in the first cell of its Results, and starts
 * the journey to the map. The rows of fuelItems and tareItems decide what that cell offers:
 * pouring in, or drawing off into bottles. Fuel and tank size are kept in TravelState for each
 * kind of transport, not in the vehicle that stands there. The buttons' handlers look everything
 * up again when clicked, save, and then repaint.
 */
#include "crafting/transport_ui.hpp"

#include "core/game_manager.hpp"
#include "core/game_scenes.hpp"
#include "core/item_names.hpp"
#include "core/player_death.hpp"
#include "core/saving.hpp"
#include "crafting/transport_trigger.hpp"
#include "items/full_bag.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "items/reward.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(TransportUI)

namespace {

// Takes null, which matches no row, so an empty cell can be passed straight in. The result points
// into rows.
const ItemCountRow* RowOf(const std::vector<ItemCountRow>& rows, const InventoryItemBase* item) {
    const auto found = std::ranges::find_if(
        rows, [item](const ItemCountRow& row) { return item && item->ID() == row.item; });
    return found == rows.end() ? nullptr : &*found;
}

// Of the last unit that is poured out: it is emptied, whatever the tank takes of it.
float Spilt(std::uint32_t units, float unit, float room) {
    // Three units of 5 into room for 12: all three are opened, 15 - 12 = 3 is spilt. With only two
    // units the difference is -2, which becomes 0.
    return std::max(0.f, std::min(static_cast<float>(units), std::ceil(room / unit)) * unit - room);
}

} // namespace

void TransportUI::OnCreate() {
    if (!Instance)
        Instance = this;
    SlotWindows::transport = this;
}

const TransportTrigger* TransportUI::Vehicle() const {
    // Null without a trigger and also when the trigger is no vehicle.
    return dynamic_cast<const TransportTrigger*>(Trigger());
}

bool TransportUI::BelongsToTank(const InventoryItemBase& item) const {
    return RowOf(fuelItems, &item) || RowOf(tareItems, &item);
}

ItemCollectionBase* TransportUI::cellsFor(const InventoryItemBase& item) const {
    // When Results refuses an item of the tank, it goes to the goods like anything else.
    return BelongsToTank(item) && Trigger()->Results().CanAddItem(item) ? &Trigger()->Results()
                                                                        : &Trigger()->Materials();
}

void TransportUI::UseWithTrigger(CraftingLayoutTrigger& trigger) {
    // Goes first, since Vehicle() below asks the base class for its trigger.
    CraftingWindowLayoutUI::UseWithTrigger(trigger);
    const auto& vehicles = trigger.Category().blueprints;
    const auto kind = static_cast<std::size_t>(Vehicle()->transport);
    // The category's blueprints have to stand in the order of the Transport values, as the kind
    // serves as their index. A kind beyond the list leaves the title as it was.
    if (title && kind < vehicles.size())
        title->SetText(ItemManager::database()[vehicles[kind].resultItems.front().item].nameLocalize());
    RepaintLayout();
}

void TransportUI::RepaintLayout() {
    const TransportTrigger* vehicle = Vehicle();
    const TravelState* hub = TravelState::Instance.Get();
    if (!vehicle || !hub)
        return;
    const float fuel = hub->GetFuel(vehicle->transport), tank = hub->GetTank(vehicle->transport);
    const ItemPtr there = vehicle->Results()[0];
    const ItemCountRow *pours = RowOf(fuelItems, there.get()), *takes = RowOf(tareItems, there.get());
    // An empty cell shows this button too, but turned off; only a vessel to fill swaps it for the
    // other one.
    fillUpButton->object->SetActive(!takes);
    fillUpButton->SetInteractable(pours && fuel < tank);
    const float spilt = pours ? Spilt(there->currentStackSize, pours->count, tank - fuel) : 0;
    fillUpText->SetParameter("spilt", fmt::format("{:.0f}", spilt), false);
    // Less than one whole unit of spilt fuel is not worth a warning.
    fillUpText->SetTerm(spilt >= 1 ? "Transport_Popup/FillUpSpills" : "Transport_Popup/FillUp");
    pourOutButton->object->SetActive(takes);
    pourOutButton->SetInteractable(takes && takes->count <= fuel);
    blueprintCraftButton->object->SetActive(vehicle->transport == Transport::Moto); // no way suits the others
    blueprintCraftButton->SetInteractable(fuel > 0);
    // A full tank turns the needle by -180 degrees, and 30 of 60 by -90. A tank of size 0 would
    // divide by zero, so it rests at 0.
    if (gasArrow)
        gasArrow->transform.SetLocalRotation(FromEuler({0, 0, tank > 0 ? fuel * -180 / tank : 0}));
    if (fuelText)
        fuelText->SetText(fmt::format("{:.0f} / {:.0f}", fuel, tank));
}

bool TransportUI::CanInventory(ItemName item) {
    const ItemPtr wanted = NewItem(item);
    if (InventoryManager::CanAddItem(*wanted))
        return true;
    TellFull(*wanted);
    return false;
}

void TransportUI::OnFillUpButtonClicked() {
    const TransportTrigger* vehicle = Vehicle();
    TravelState& hub = *TravelState::Instance;
    const ItemPtr there = vehicle ? vehicle->Results()[0] : nullptr;
    // Without a vehicle the item is null and so is the row, which makes the return below cover
    // that case as well.
    const ItemCountRow* pours = RowOf(fuelItems, there.get());
    if (!pours)
        return;
    const Transport kind = vehicle->transport;
    // Counts on its own copy of the stack's size while TakeFrom shrinks the stack. The last unit
    // is opened even when only part of it fits; what the tank has no room for stays closed.
    for (std::uint32_t left = there->currentStackSize; left > 0 && hub.GetFuel(kind) < hub.GetTank(kind);
         --left) {
        hub.ChangeFuel(kind, pours->count);
        vehicle->Results().TakeFrom(0, 1);
        // Only this item leaves a vessel behind, and GiveOrMail hands it over.
        if (pours->item == ItemName::Resources_BottleWithGasoline)
            GiveOrMail({{ItemName::Resources_EmptyBottle, 1}});
    }
    PlayerPrefsExtend::Save(); // the fuel and what it came out of reach the disk together
    RepaintLayout();
}

void TransportUI::OnPourOutButtonClicked() {
    const TransportTrigger* vehicle = Vehicle();
    TravelState& hub = *TravelState::Instance;
    const ItemPtr there = vehicle ? vehicle->Results()[0] : nullptr;
    const ItemCountRow* takes = RowOf(tareItems, there.get());
    if (!takes)
        return;
    const Transport kind = vehicle->transport;
    // Fills whole bottles only: 12 in the tank at 5 a bottle gives two and leaves 2. The room in
    // the bag is asked for again each time, as each bottle takes some, and asked last, so that the
    // notice of a full bag appears only when a bottle could otherwise be filled.
    for (std::uint32_t left = there->currentStackSize; left > 0 && hub.GetFuel(kind) >= takes->count &&
                                                       CanInventory(ItemName::Resources_BottleWithGasoline);
         --left) {
        hub.ChangeFuel(kind, -takes->count);
        InventoryManager::AddItem(ItemName::Resources_BottleWithGasoline);
        vehicle->Results().TakeFrom(0, 1);
    }
    PlayerPrefsExtend::Save();
    RepaintLayout();
}

void TransportUI::OnCraftButtonClicked() {
    TravelState* hub = TravelState::Instance.Get();
    const TransportTrigger* vehicle = Vehicle();
    if (!hub || !vehicle || !isVisible() || hub->GetFuel(vehicle->transport) <= 0)
        return;
    window->Hide();
    // The kind and the name are copied into the callback, which therefore does not need the
    // vehicle to exist half a second later.
    CallLater(
        [kind = vehicle->transport, name = vehicle->uniqueName()] {
            if (kDie.Get())
                return; // killed beside it
            // Stored before the map is loaded, while the place with the vehicle is still the
            // current scene.
            TravelState::Instance->SaveTravelTransport(kind, name);
            GameManager::Instance->LoadScene(GameScenes::map);
        },
        0.5f);
}

} // namespace game
