/*
 * Turns stacks of items into text and back. AppendRecord adds one record to a growing text;
 * ReadRecords cuts such a text at each ';' and lets ReadRecord cut the pieces at '&' and '='. Both
 * cut with TakeUpTo, which eats the text from the front until none is left. Reading puts up with
 * missing and unknown fields, but one bad number in a known field costs the whole record.
 */
#include "core/item_state.hpp"

#include "runtime/text/format.hpp"
#include "runtime/text/log.hpp"

#include <fmt/format.h>

#include <limits>

namespace game {

namespace {

// Returns what stands before `end` and moves `text` past it: "ID=27&amount=5" cut at '&' gives
// "ID=27" and leaves "amount=5". Without an `end` it returns everything and leaves `text` empty,
// which is what stops the loops below.
std::string_view TakeUpTo(std::string_view& text, char end) {
    const std::size_t at = std::min(text.find(end), text.size());
    const std::string_view part = text.substr(0, at);
    text.remove_prefix(std::min(at + 1, text.size()));
    return part;
}

// False when a field of ours holds no number that it can hold.
bool ReadRecord(std::string_view text, ItemRecord& record) {
    while (!text.empty()) {
        std::string_view value = TakeUpTo(text, '&');
        // A piece without '=' is passed over; cutting it would make the whole piece a name with an
        // empty value.
        if (value.find('=') == value.npos)
            continue;
        const std::string_view name = TakeUpTo(value, '=');
        // Stores the number only when it lies between `least` and the greatest int. That upper
        // limit holds for the unsigned fields too: an amount of 3000000000 is refused, though the
        // field itself could hold it.
        const auto set = [&](auto& field, std::int64_t least) {
            const auto number = rt::ParseLong(value);
            if (!number || *number < least || *number > std::numeric_limits<int>::max())
                return false;
            field = static_cast<std::remove_reference_t<decltype(field)>>(*number);
            return true;
        };
        // An ID may be negative because an empty slot is stored as -1. Index and amount start at 0
        // instead: they are unsigned, and -1 would turn into a huge number.
        constexpr std::int64_t any = std::numeric_limits<int>::min();
        // An unknown name counts as read, so a text with further fields still loads. When a name
        // comes twice, the later value wins.
        const bool read = name == "ID"           ? set(record.ID, any)
                          : name == "index"      ? set(record.index, 0)
                          : name == "amount"     ? set(record.amount, 0)
                          : name == "durability" ? set(record.durability, any)
                          : name == "repair"     ? set(record.repair, any)
                                                 : true;
        if (!read)
            return false;
    }
    return true;
}

} // namespace

// The separator depends on whether `text` already holds something, so begin with an empty string
// and pass the same one for each stack. A record written without an index reads back with index 0.
void AppendRecord(std::string& text, const ItemState& item, std::optional<std::uint32_t> index) {
    fmt::format_to(std::back_inserter(text), "{}ID={}", text.empty() ? "" : ";", item.ID);
    if (index)
        fmt::format_to(std::back_inserter(text), "&index={}", *index);
    fmt::format_to(std::back_inserter(text), "&amount={}&durability={}&repair={}", item.amount,
                   item.durability, item.repair);
}

// An empty piece still makes a record: "ID=1;;ID=2" gives three, the middle one an empty slot. A
// ';' at the very end adds none, and an empty text gives an empty list.
std::vector<ItemRecord> ReadRecords(std::string_view text, std::string_view key) {
    std::vector<ItemRecord> records;
    while (!text.empty()) {
        const std::string_view part = TakeUpTo(text, ';');
        ItemRecord record;
        if (!ReadRecord(part, record)) {
            rt::Log::Warning("{}: a damaged item is left out: {}", key, part);
            // Fields before the bad one have been set already: "ID=27&amount=x" would leave an
            // item 27 behind. The reset makes the slot truly empty, and it is still added so that
            // later records keep their places.
            record = {};
        }
        records.push_back(record);
    }
    return records;
}

} // namespace game
