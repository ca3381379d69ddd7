#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace game::rpg {

// What stands between the separators, empty parts too: in the layer's lists, as "3,7," or "Ann|Bob|", the
// last part is always empty, and so may be a whole list of several in one text.
inline std::vector<std::string> Parts(std::string_view text, char separator) {
    std::vector<std::string> parts;
    for (std::size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        parts.emplace_back(text.substr(0, end));
    parts.emplace_back(text);
    return parts;
}

} // namespace game::rpg
