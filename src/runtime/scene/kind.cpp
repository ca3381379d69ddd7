/*
 * Translates between an enumeration's values and names by searching its table from the front, so
 * the first match wins.
 */
#include "runtime/scene/kind.hpp"

#include <algorithm>

namespace rt {

const char* NameOfValue(std::span<const Kind::Name> names, long long value) {
    for (const auto& name : names)
        if (name.value == value)
            return name.text;
    return "";
}

std::optional<long long> ValueOfName(std::span<const Kind::Name> names, std::string_view wanted,
                                     bool ignoreCase) {
    // Folds A to Z only; other characters must match exactly, whatever the locale.
    auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + ('a' - 'A')) : c; };
    auto same = [&](char a, char b) { return ignoreCase ? lower(a) == lower(b) : a == b; };
    for (const auto& name : names)
        if (std::ranges::equal(std::string_view(name.text), wanted, same))
            return name.value;
    return {};
}

} // namespace rt
