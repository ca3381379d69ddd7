/*
 * Builds the table of item names and numbers from the text of ITEM_NAMES, the same list that makes
 * the enum, so the two can't drift apart. The text is cut at its commas on the first call, passed
 * through WithNewNames, and kept for later calls.
 */
#include "core/item_names.hpp"

#include "core/new_names.hpp"

#include <deque>

#define TEXT_OF(...) #__VA_ARGS__
// The extra step makes the preprocessor expand ITEM_NAMES first; TEXT_OF alone would give the text
// "ITEM_NAMES".
#define TEXT_OF_ALL(...) TEXT_OF(__VA_ARGS__)

template<> std::span<const rt::Kind::Name> rt::NamesOf<game::ItemName>() {
    // The table points into these strings. A deque leaves its elements where they are when it
    // grows at the end; a vector would move them, and short strings keep their characters inside
    // the object.
    static std::deque<std::string> texts;
    static const auto names = [] {
        std::vector<Kind::Name> all;
        std::string_view rest = TEXT_OF_ALL(ITEM_NAMES);
        while (!rest.empty()) {
            const std::size_t end = std::min(rest.find(','), rest.size());
            texts.emplace_back(rest.substr(0, end));
            // The size before the push is the number: Clothes_BagNormal gets 0 and
            // Clothes_BagMilitary 1, as in the enum.
            all.push_back({texts.back().c_str(), static_cast<long long>(all.size())});
            // Skips the comma and the space after it. Behind the last name nothing is found, so
            // the whole rest is removed and the loop ends.
            rest.remove_prefix(std::min(rest.find_first_not_of(", ", end), rest.size()));
        }
        return game::WithNewNames("ItemName", std::move(all));
    }();
    return names;
}
