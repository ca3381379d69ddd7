// How things are made that the guide asks for.
#pragma once

#include "core/item_name.hpp"
#include "items/crafting_blueprint.hpp"

#include <optional>

namespace game {

const CraftingBlueprint* ByHand(ItemName item); // its recipe; none: it is not made so
// Also at the stations that the story has him build or mend: no box holds charcoal. What is melted from
// rubbish is rather found as it is: nobody should look for dogs' bowls to get scrap metal. So is what he
// can't learn, for his level or for want of skill points.
const CraftingBlueprint* Made(ItemName item);

std::vector<BlueprintCategory> StationsFor(ItemName product);
std::optional<BlueprintCategory> StationFor(const CraftingBlueprint& recipe); // none: it is made by hand
std::optional<ItemName> FurnitureOf(BlueprintCategory station);               // what he places at home

} // namespace game
