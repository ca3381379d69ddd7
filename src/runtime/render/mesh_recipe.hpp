// One recipe of content/meshes, or one part of it: values asked for by name. A value of the wrong kind throws
// RecipeError; a name that no builder asked for is told by Unused().
#pragma once

#include "runtime/math/math.hpp"

#include <nlohmann/json_fwd.hpp>

#include <map>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace rt {

struct RecipeError : std::runtime_error {
    using runtime_error::runtime_error;
};

class Recipe {
public:
    explicit Recipe(const nlohmann::ordered_json& object);

    bool Has(std::string_view name) const;
    float Number(std::string_view name, float otherwise) const;
    int Whole(std::string_view name, int otherwise, int most = 1000) const;
    bool Flag(std::string_view name) const;
    std::string Text(std::string_view name, std::string_view otherwise) const;
    Vec3 Vector(std::string_view name, Vec3 otherwise) const;
    Vec3 Colour(std::string_view name, std::string_view otherwise) const;  // by its name in the palette
    std::map<std::string, std::string> Texts(std::string_view name) const; // an object of texts
    std::vector<std::vector<float>> Rows(std::string_view name) const;     // lists of numbers
    std::vector<Recipe> Parts(std::string_view name) const;
    std::string Unused() const; // names, "" when all were asked for

private:
    const nlohmann::ordered_json* Find(std::string_view name) const;
    const nlohmann::ordered_json* object_;
    mutable std::vector<std::string_view> asked_;
};

// A colour of content/palette.json. Throws RecipeError for an unknown name.
Vec3 PaletteColour(std::string_view name);

} // namespace rt
