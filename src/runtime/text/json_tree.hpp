// JSON text as a tree. The library's parser is compiled here once. Include it in .cpp files only.
#pragma once

#include <nlohmann/json.hpp>

#include <string>
#include <string_view>

namespace rt {

using Json = nlohmann::ordered_json; // components and fields keep the order of the file

Json ParseJson(std::string_view text);    // comments may stand in it; throws Json::exception
Json TryParseJson(std::string_view text); // null when it is damaged
std::string WriteJson(const Json& json);  // on one line; broken letters become "?" signs

} // namespace rt
