#pragma once

#include <string>
#include <vector>

namespace rt {

std::vector<std::string> DeviceLanguages(); // codes like "ru", the one its owner likes best first

} // namespace rt
