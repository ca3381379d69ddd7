// Items as stored text: "ID=27&index=3&amount=5&durability=0&repair=0", records joined by ";".
#pragma once

#include "items/inventory_item_base.hpp"

namespace game {

struct ItemRecord {
    int ID = -1; // -1: an empty slot
    std::uint32_t index = 0;
    std::uint32_t amount = 0;
    int durability = 0, repair = 0;

    static ItemRecord Of(const InventoryItemBase* item, std::uint32_t index); // none: an empty slot
    ItemPtr Create() const; // none for an empty slot; an amount of 0, as old games wrote it, makes 1
};

void AppendRecord(std::string& text, const ItemRecord& record);
std::string WriteRecords(const std::vector<ItemRecord>& records);
// One entry a record, so that places keep their numbers. A damaged record, or one of an item that doesn't
// exist, reads as an empty slot, with a line in the log that names the key.
std::vector<ItemRecord> ReadRecords(std::string_view text, std::string_view key);

} // namespace game
