/*
 * Turns an object's state into pairs of text and back. The typed Add() overloads all end in the
 * one for strings, and the typed Read() overloads start from the one for strings and then parse
 * what it found. A value is therefore read with the key and type it was added with.
 */
#include "locations/saved_values.hpp"

#include "runtime/text/format.hpp"
#include "runtime/text/json.hpp"
#include "runtime/text/json_tree.hpp"

#include <cmath>
#include <stdexcept>

namespace game {
using namespace rt;

// Numbers have to come as text as well: at() and the typed get() throw on a missing field or on a
// value that is not a string.
SaverLoaderObjectBase::Table SaverLoaderObjectBase::FromJson(std::string_view json) {
    Table table;
    const auto file = ParseJson(json);
    for (const auto& item : file.at("items").get_ref<const Json::array_t&>()) {
        const auto key = item.at("key").get<std::string>();
        if (!table.emplace(key, item.at("value").get<std::string>()).second)
            throw std::runtime_error("the key \"" + key + "\" is given twice");
    }
    return table;
}

void ValuesToSave::Add(std::string key, std::string value) {
    items.push_back({std::move(key), std::move(value)});
}
void ValuesToSave::Add(std::string key, int value) {
    Add(std::move(key), std::to_string(value));
}
void ValuesToSave::Add(std::string key, float value) {
    Add(std::move(key), FormatFloat(value));
}
void ValuesToSave::Add(std::string key, bool value) {
    // The std::string has to be spelled out: a bare literal converts to bool sooner than to
    // std::string, so this overload would call itself without end.
    Add(std::move(key), std::string(value ? "True" : "False"));
}
void ValuesToSave::Add(const std::string& key, Vec3 value) {
    Add(key + "_x", value.x);
    Add(key + "_y", value.y);
    Add(key + "_z", value.z);
}

std::string ValuesToSave::ToJson() const {
    return rt::ToJson(*this);
}

SavedValues::SavedValues(const std::string& data) {
    if (!data.empty() && data != "{}")
        values_ = SaverLoaderObjectBase::FromJson(data);
}

bool SavedValues::Read(const std::string& key, std::string& to) const {
    const auto found = values_.find(key);
    if (found != values_.end())
        to = found->second;
    return found != values_.end();
}
bool SavedValues::Read(const std::string& key, int& to) const {
    std::string text;
    const auto value = Read(key, text) ? ParseInt(text) : std::nullopt;
    // Writes the old number back when there is none to read, so the target stays as it was.
    to = value.value_or(to);
    return value.has_value();
}
bool SavedValues::Read(const std::string& key, float& to) const {
    std::string text;
    const auto value = Read(key, text) ? ParseFloat(text) : std::nullopt;
    // Infinity and NaN count as damaged too, which also guards each part of a Vec3.
    if (!value || !std::isfinite(*value))
        return false;
    to = *value;
    return true;
}
bool SavedValues::Read(const std::string& key, bool& to) const {
    std::string text;
    if (!Read(key, text))
        return false;
    // Add() writes "True" and the comparison is with "true", so case is dropped first. The cast is
    // needed because std::tolower is undefined for negative char values.
    for (char& letter : text)
        letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
    if (text != "true" && text != "false")
        return false;
    to = text == "true";
    return true;
}
bool SavedValues::Read(const std::string& key, Vec3& to) const {
    // Collected apart from the target: with _x and _y good but _z missing, it keeps all three old
    // parts.
    Vec3 value{0};
    if (!Read(key + "_x", value.x) || !Read(key + "_y", value.y) || !Read(key + "_z", value.z))
        return false;
    to = value;
    return true;
}

} // namespace game
