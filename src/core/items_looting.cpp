/*
 * Describes a looted stack in one line of text, its item fields first and then where it came from.
 */
#include "core/items_looting.hpp"

#include "runtime/text/format.hpp"

#include <fmt/format.h>

namespace game {

std::string ItemsLooting::ToString() const {
    // The ID prints as its number, by way of format_as in core/item_name.hpp; an empty slot shows
    // -1.
    return fmt::format(
        "{} (ID = {}, amount = {}, durability = {}, repair = {}, coins = {}, nameCointainer = {}, "
        "isBox = {})",
        name, ID, amount, durability, repair, rt::FormatFloat(coins), nameCointainer,
        isBox ? "True" : "False");
}

} // namespace game
