#pragma once

#include <map>
#include <string>
#include <string_view>

namespace game::SaverLoaderObjectBase {

// {"items": [{"key": "...", "value": "..."}]}. Throws when the text is anything else or gives a key twice.
std::map<std::string, std::string> FromJson(std::string_view json);

} // namespace game::SaverLoaderObjectBase
