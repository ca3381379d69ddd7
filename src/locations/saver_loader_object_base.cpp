/*
 * Parses stored text into a table sorted by key, and throws when the text is malformed or a field
 * is missing or not a string.
 */
#include "locations/saver_loader_object_base.hpp"

#include <nlohmann/json.hpp>

#include <stdexcept>

namespace game::SaverLoaderObjectBase {

std::map<std::string, std::string> FromJson(std::string_view json) {
    std::map<std::string, std::string> table;
    const auto file = nlohmann::json::parse(json);
    for (const auto& item : file.at("items").get_ref<const nlohmann::json::array_t&>()) {
        const auto key = item.at("key").get<std::string>();
        // emplace() keeps the first entry and reports false for a repeated key.
        if (!table.emplace(key, item.at("value").get<std::string>()).second)
            throw std::runtime_error("the key \"" + key + "\" is given twice");
    }
    return table;
}

} // namespace game::SaverLoaderObjectBase
