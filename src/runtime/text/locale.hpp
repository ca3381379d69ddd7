// Texts in the player's language: content/text/en.json, ru.json: {"Group/Term": "text"}. Folders below hold
// more files of these names.
#pragma once

#include "runtime/scene/signal.hpp"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace rt::Locale {

std::optional<std::string> Text(std::string_view term); // in the chosen language
std::optional<std::string> EnglishText(std::string_view term);
std::string TextOr(std::string_view term, std::string_view otherwise);
std::vector<std::string> Terms(std::string_view category); // "Tips" gives "Tips/1", ... in file order
std::string Fill(std::string text, std::string_view name, std::string_view value); // "{[name]}" -> value

std::vector<std::string> Languages(); // by their own names: "English", "Русский"
const std::string& Language();        // code: "en"
void SetLanguage(std::string_view codeOrName);
Signal<>& Changed();

} // namespace rt::Locale
