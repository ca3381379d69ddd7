// Things for things of the same worth, as the scavenger trades. No money changes hands.
#pragma once

#include "items/item_collection_base.hpp"

namespace game::Barter {

float WorthOf(const InventoryItemBase& item); // of one unit: worn things are worth less
float WorthOf(const ItemCollectionBase::Items& items);
float Coverage(float offered, float price); // 0 to 1: the part of the price that is offered

// Units of each offered stack that are needed for the price: of what would be too much, the dearest stays.
// Everything, when it is too little.
std::vector<std::uint32_t> Payment(const ItemCollectionBase::Items& offer, float price);

// Of the offer, which lies in the player's collections, the payment goes; `taken` leaves the stock. False,
// with a notice when there is no room: nothing has changed.
bool Exchange(const ItemCollectionBase::Items& offer, const ItemCollectionBase::Items& taken);

} // namespace game::Barter
