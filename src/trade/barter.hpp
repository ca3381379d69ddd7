// Things for things of the same worth, as the scavenger trades. No money changes hands.
#pragma once

#include "items/inventory_item_base.hpp"

namespace game::Barter {

float WorthOf(const InventoryItemBase& item); // of one unit: worn things are worth less
float WorthOf(const ItemList& items);
float Coverage(float offered, float price); // 0 to 1: the part of the price that is offered

// Units of each offered stack that are needed for the price: each pays what those before it leave open.
// Everything, when it is too little.
std::vector<std::uint32_t> Payment(const ItemList& offer, float price);

// Of the offer, which lies in the player's collections, the payment goes; `taken` leaves the stock. False,
// with a notice when there is no room: nothing has changed.
bool Exchange(const ItemList& offer, const ItemList& taken);

} // namespace game::Barter
