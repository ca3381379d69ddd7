/*
 * Gives an item's name to fit its count, and passes it on to the news.
 */
#include "items/gained.hpp"

#include "core/news.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/text/locale.hpp"

namespace game {

std::string NameOf(ItemName item, std::uint32_t count) {
    const std::string name = ItemManager::database()[item].nameLocalize();
    // Only exactly 1 takes the "Items_One" term; 0 and larger counts use the item's usual name,
    // which is also the fallback.
    return count == 1 ? rt::Locale::TextOr("Items_One/Item_" + std::to_string(NumberOf(item)), name) : name;
}

void TellGained(ItemName item, std::uint32_t count) {
    News::Gained(NameOf(item, count), count);
}

} // namespace game
