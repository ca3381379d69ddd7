#pragma once

#include "items/inventory_item_base.hpp"

namespace game {

// The names of what changes hands.
class Bargain {
public:
    void Takes(const InventoryItemBase& item, std::uint32_t units) { Name(takes_, item, units); }
    void Gives(const InventoryItemBase& item, std::uint32_t units) { Name(gives_, item, units); }
    std::string Text() const; // "You take: Nails x4", and what he offers below it

private:
    static void Name(std::string& names, const InventoryItemBase& item, std::uint32_t units);
    std::string takes_, gives_;
};

} // namespace game
