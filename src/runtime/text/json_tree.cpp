/*
 * Wraps the library's parser and writer: ParseJson lets faults throw, while TryParseJson turns a
 * damaged text into null.
 */
#include "runtime/text/json_tree.hpp"

namespace rt {

Json ParseJson(std::string_view text) {
    return Json::parse(text, nullptr, true, true);
}

Json TryParseJson(std::string_view text) {
    Json json = Json::parse(text, nullptr, false, true);
    return json.is_discarded() ? Json() : json;
}

std::string WriteJson(const Json& json) {
    return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

} // namespace rt
