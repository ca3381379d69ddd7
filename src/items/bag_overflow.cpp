/*
 * Adds items as text records behind those still waiting, then tries to send them all. The stored
 * text is forgotten only when no Send has refused.
 */
#include "items/bag_overflow.hpp"

#include "core/stored_value.hpp"

#include <algorithm>

namespace game::BagOverflow {

namespace {
constexpr StoredValue<std::string> kOverflow{"BagOverflow"};
}

void Keep(const std::vector<ItemState>& items) {
    if (items.empty())
        return;
    std::string text = kOverflow.Get();
    for (const ItemState& item : items)
        AppendRecord(text, item);
    kOverflow.Set(text);
    HandOver();
}

void HandOver() {
    if (!kOverflow.Exists())
        return;
    const auto kept = ReadRecords(kOverflow.Get(), kOverflow.key);
    // A negative ID counts as done without being sent.
    if (std::ranges::all_of(kept, [](const ItemRecord& item) { return item.ID < 0 || Send(item); }))
        kOverflow.Forget();
}

} // namespace game::BagOverflow
