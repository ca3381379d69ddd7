/*
 * Turns lists of numbers into text and back. Both readers cut the text with PartsOf and drop what
 * ParseInt refuses, so a damaged part costs only itself.
 */
#include "core/number_pairs.hpp"

#include "runtime/text/format.hpp"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>

namespace game {

// The parts are views into `text`, which must outlive them. "7;;9" gives "7" and "9".
std::vector<std::string_view> PartsOf(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    while (!text.empty()) {
        const std::size_t end = std::min(text.find(separator), text.size());
        if (end > 0)
            parts.push_back(text.substr(0, end));
        // Drops the part and its separator; the bound matters for the last part, which has no
        // separator behind it.
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return parts;
}

std::string TextOf(const NumberPairs& pairs) {
    std::string text;
    for (const auto& [first, second] : pairs)
        text += fmt::format("{}{}={}", text.empty() ? "" : ";", first, second);
    return text;
}

NumberPairs PairsFrom(std::string_view text) {
    NumberPairs pairs;
    for (std::string_view part : PartsOf(text, ';')) {
        // In "0=12" the middle is 1, leaving "0" and "12". Without a "=" the middle is the end,
        // and the second half is empty.
        const std::size_t middle = std::min(part.find('='), part.size());
        const auto first = rt::ParseInt(part.substr(0, middle));
        const auto second = rt::ParseInt(part.substr(std::min(middle + 1, part.size())));
        if (first && second)
            pairs.emplace_back(*first, *second);
    }
    return pairs;
}

std::string TextOf(const std::vector<int>& numbers) {
    return fmt::format("{}", fmt::join(numbers, ";"));
}

std::vector<int> NumbersFrom(std::string_view text) {
    std::vector<int> numbers;
    for (std::string_view part : PartsOf(text, ';'))
        if (const auto number = rt::ParseInt(part))
            numbers.push_back(*number);
    return numbers;
}

} // namespace game
