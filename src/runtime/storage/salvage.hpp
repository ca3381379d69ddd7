// What can still be read of a damaged store: every record whose own pages are whole, whatever happened to the
// rest of the file.
#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace rt {

using StoredValue = std::variant<int, float, std::string>;

std::vector<std::pair<std::string, StoredValue>> Salvage(const std::string& path);

// Whether SQLite would leave out saved transactions of this log without a word: it reads as far as the first
// damaged page.
bool LogIsCutShort(std::string_view log);

} // namespace rt
