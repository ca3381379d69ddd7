/*
 * Gives mesh builders checked access to the values of a JSON object. Nearly every getter goes
 * through Find, which notes the names that were found, and a value of the wrong kind ends in
 * Wrong, which throws. Unused compares those notes with the object, so it makes sense only after
 * the builders have asked for everything. A Recipe keeps a pointer to the JSON and not a copy, so
 * the JSON must outlive it and its parts.
 */
#include "runtime/render/mesh_recipe.hpp"

#include "runtime/storage/files.hpp"
#include "runtime/text/json_tree.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>
#include <charconv>
#include <unordered_map>

namespace rt {
namespace {

// Does not return, so callers go on below it as if the value were of the right kind.
[[noreturn]] void Wrong(std::string_view name, std::string_view wanted) {
    throw RecipeError(fmt::format("\"{}\" must be {}", name, wanted));
}

// A bad entry is logged and left out, and the others still load; without a readable file the
// palette is empty.
std::unordered_map<std::string, Vec3> LoadPalette() {
    std::unordered_map<std::string, Vec3> palette;
    const auto file = TryParseJson(Content::Read("palette.json").value_or(""));
    if (!file.is_object())
        Log::Error("palette.json: missing or damaged");
    else
        for (const auto& [name, value] : file.items()) {
            const std::string text = value.is_string() ? value.get<std::string>() : "";
            unsigned rgb = 0;
            // Parsing has to reach the end of the text, which catches "#12G456", where it stops at
            // the G. A good one such as "#FF8000" becomes about (1, 0.502, 0).
            if (text.size() != 7 || text[0] != '#' ||
                std::from_chars(text.data() + 1, text.data() + 7, rgb, 16).ptr != text.data() + 7)
                Log::Error("palette.json: {}: must be \"#RRGGBB\"", name);
            else
                palette[name] = Vec3(rgb >> 16, rgb >> 8 & 255, rgb & 255) / 255.f;
        }
    return palette;
}

} // namespace

Vec3 PaletteColour(std::string_view name) {
    static std::unordered_map<std::string, Vec3> palette;
    // Loaded at the first call and kept. While it is empty, each call tries the file again.
    if (palette.empty())
        palette = LoadPalette();
    const auto found = palette.find(std::string(name));
    if (found == palette.end())
        throw RecipeError(fmt::format("no colour \"{}\" in palette.json", name));
    return found->second;
}

Recipe::Recipe(const Json& object) : object_(&object) {
    if (!object.is_object())
        throw RecipeError("must be an object {...}");
}

// Only a name that is present is noted. The note is a view, so the characters of `name` must live
// as long as the Recipe; string literals do.
const Json* Recipe::Find(std::string_view name) const {
    const auto found = object_->find(name);
    if (found == object_->end())
        return nullptr;
    asked_.push_back(name);
    return &*found;
}

// Asking counts as use, so the name no longer shows up in Unused.
bool Recipe::Has(std::string_view name) const {
    return Find(name) != nullptr;
}

float Recipe::Number(std::string_view name, float otherwise) const {
    const auto* value = Find(name);
    if (value && !value->is_number())
        Wrong(name, "a number");
    return value ? value->get<float>() : otherwise;
}

// Goes through Number, so a fraction is accepted and cut off: 3.7 gives 3. The default has to lie
// within the range too.
int Recipe::Whole(std::string_view name, int otherwise, int most) const {
    const float value = Number(name, static_cast<float>(otherwise));
    // Written as a negation so that NaN, which fails every comparison, is refused as well.
    if (!(value >= 0 && value <= static_cast<float>(most)))
        Wrong(name, fmt::format("from 0 to {}", most));
    return static_cast<int>(value);
}

bool Recipe::Flag(std::string_view name) const {
    const auto* value = Find(name);
    if (value && !value->is_boolean())
        Wrong(name, "true or false");
    return value && value->get<bool>();
}

std::string Recipe::Text(std::string_view name, std::string_view otherwise) const {
    const auto* value = Find(name);
    if (value && !value->is_string())
        Wrong(name, "a text");
    return value ? value->get<std::string>() : std::string(otherwise);
}

// An empty list passes, so callers check the length themselves.
static std::vector<float> Numbers(const Json& value, std::string_view name) {
    if (!value.is_array() || !std::all_of(value.begin(), value.end(), [](auto& v) { return v.is_number(); }))
        Wrong(name, "a list of numbers");
    return value.get<std::vector<float>>();
}

Vec3 Recipe::Vector(std::string_view name, Vec3 otherwise) const {
    const auto* value = Find(name);
    if (!value)
        return otherwise;
    const auto numbers = Numbers(*value, name);
    if (numbers.size() != 3)
        Wrong(name, "three numbers");
    return {numbers[0], numbers[1], numbers[2]};
}

// The default is looked up in the palette as well, so its name has to be there when a recipe gives
// no colour.
Vec3 Recipe::Colour(std::string_view name, std::string_view otherwise) const {
    return PaletteColour(Text(name, otherwise));
}

std::map<std::string, std::string> Recipe::Texts(std::string_view name) const {
    std::map<std::string, std::string> texts;
    if (const auto* value = Find(name)) {
        if (!value->is_object())
            Wrong(name, "an object of texts");
        for (const auto& [key, text] : value->items()) {
            if (!text.is_string())
                Wrong(name, "an object of texts");
            texts[key] = text.get<std::string>();
        }
    }
    return texts;
}

// A missing name gives no rows, and rows may differ in length; the shape that uses them checks
// both.
std::vector<std::vector<float>> Recipe::Rows(std::string_view name) const {
    std::vector<std::vector<float>> rows;
    if (const auto* value = Find(name)) {
        if (!value->is_array())
            Wrong(name, "a list of lists");
        for (const auto& row : *value)
            rows.push_back(Numbers(row, name));
    }
    return rows;
}

// Each part keeps notes of its own, so Unused has to be asked of every part separately. An entry
// that is not an object throws from the constructor.
std::vector<Recipe> Recipe::Parts(std::string_view name) const {
    const auto* value = Find(name);
    if (value && !value->is_array())
        Wrong(name, "a list");
    std::vector<Recipe> parts;
    if (value)
        for (const auto& part : *value)
            parts.emplace_back(part);
    return parts;
}

// Looks at this object's own names only and lists them in quotes, parted by commas.
std::string Recipe::Unused() const {
    std::string names;
    for (const auto& [name, value] : object_->items())
        if (std::find(asked_.begin(), asked_.end(), name) == asked_.end())
            names += (names.empty() ? "\"" : ", \"") + name + "\"";
    return names;
}

} // namespace rt
