#pragma once

#include <functional>
#include <string>

namespace rt {

// Shows a page in the player's browser. http and https only; does nothing for any other address.
void OpenWebPage(const std::string& address);

inline std::function<void(const std::string&)> webPageOpener; // takes the browser's place when set

} // namespace rt
