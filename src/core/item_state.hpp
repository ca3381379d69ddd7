// What is kept of a stack of items, and its stored text: "ID=27&index=3&amount=5&durability=0&repair=0",
// stacks joined by ";".
#pragma once

#include "core/item_name.hpp"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

struct ItemState {
    ItemName ID = kNoItem; // an empty slot
    std::uint32_t amount = 0;
    int durability = 0; // wear: 0 is new
    int repair = 0;     // wear by repairs
};

struct ItemRecord : ItemState {
    std::uint32_t index = 0; // its slot
};

// Without an index the text names none.
void AppendRecord(std::string& text, const ItemState& item, std::optional<std::uint32_t> index = {});
// One entry a record, so that places keep their numbers. A damaged record reads as an empty slot, with a line
// in the log that names the key.
std::vector<ItemRecord> ReadRecords(std::string_view text, std::string_view key);

} // namespace game
