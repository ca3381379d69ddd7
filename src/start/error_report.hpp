#pragma once

#include <string>

namespace game {

std::string BaseReport(); // the address that tells the makers of the stored base; "": the settings name none

} // namespace game
