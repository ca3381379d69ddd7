/*
 * Turns mesh recipes into finished triangles and keeps them for the rest of the run. `LoadAsset`
 * splits a name into recipe and colour changes, `LoadMesh` looks in its cache, and on a miss
 * `Build` parses the text, paints it, runs the named builder and then the parts. Failures end as a
 * log line and a null pointer, so callers must expect null. `GroundHeight` reads recipes by itself
 * and has its own cache, without building a mesh.
 */
#include "runtime/render/mesh.hpp"

#include "runtime/render/builders/builders.hpp"
#include "runtime/render/builders/ground.hpp"
#include "runtime/render/clothed_mesh.hpp"
#include "runtime/render/mesh_parts.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/json_tree.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

#include <map>
#include <memory>

namespace rt {
namespace {

std::string PathOf(const std::string& name) {
    return "meshes/" + name + ".json";
}

// A faulty part is left out, the rest of the thing is still seen.
void BuildParts(MeshBuilder& builder, const Recipe& recipe, const std::string& path) {
    int number = 0;
    for (const Recipe& part : recipe.Parts("parts")) {
        // Counted before the part is built, so a faulty one keeps its number and the messages
        // match the order in the recipe.
        ++number;
        try {
            BuildPart(builder, part);
            if (const auto unused = part.Unused(); !unused.empty())
                Log::Warning("{}: part {}: unknown {}", path, number, unused);
        } catch (const RecipeError& error) {
            Log::Error("{}: part {}: {}", path, number, error.what());
        }
    }
}

using Colours = std::map<std::string, std::string>;

// Puts the palette's colours in the place of names that the recipe made up, "glass" or "label".
void Paint(Json& recipe, const Colours& given) {
    Colours colours = Recipe(recipe).Texts("colours");
    for (const auto& [name, colour] : given) {
        // Only names that the recipe lists can be changed. The error leaves `Paint` and makes
        // `Build` give up the whole mesh.
        if (!colours.contains(name))
            throw RecipeError(fmt::format("has no colour \"{}\" to change", name));
        colours[name] = colour;
    }
    recipe.erase("colours");
    const auto replace = [&](Json& colour) {
        if (const auto found = colour.is_string() ? colours.find(colour.get<std::string>()) : colours.end();
            found != colours.end())
            colour = found->second;
    };
    if (colours.empty())
        return;
    for (auto value = recipe.begin(); value != recipe.end();) { // a character's clothes
        // Must be found out before `replace` overwrites the name. With "coat=" the colour of coat
        // is empty, so a top-level field whose value is "coat" is erased instead of painted.
        const bool takenOff = value->is_string() && colours.contains(value->get<std::string>()) &&
                              colours[value->get<std::string>()].empty();
        replace(*value);
        value = takenOff ? recipe.erase(value) : std::next(value);
    }
    if (!recipe.contains("parts"))
        return;
    for (Json& part : recipe["parts"]) {
        if (part.contains("colour"))
            replace(part["colour"]);
        if (part.contains("colours"))
            for (Json& colour : part["colours"])
                replace(colour);
    }
}

std::unique_ptr<MeshData> Build(const std::string& path, const std::string& text, const Colours& colours) {
    try {
        auto json = ParseJson(text);
        Paint(json, colours);
        const Recipe recipe(json);
        MeshBuilder builder(static_cast<unsigned>(recipe.Whole("seed", 1, 1'000'000)));
        const std::string name = recipe.Text("builder", "");
        bool skinned = recipe.Has("skeleton");
        builder.joints = &Skeleton::Named(recipe.Text("skeleton", ""));
        recipe.Has("body"); // of clothes, see clothed_mesh.hpp
        if (!name.empty()) {
            const NamedBuilder* named = FindBuilder(name);
            if (!named)
                throw RecipeError(fmt::format("unknown builder \"{}\"", name));
            named->build(builder, recipe);
            skinned |= named->skinned;
        }
        BuildParts(builder, recipe, path);
        // Only recipes made purely of parts, without skeleton or builder, get a dark foot by
        // default; others must ask for it. It has to happen before `Finish` moves the vertices
        // out.
        if (const float foot = recipe.Number("footShade", skinned || !name.empty() ? 0 : 0.25f); foot > 0)
            builder.DarkenFoot(foot, 0.45f);
        if (const auto unused = recipe.Unused(); !unused.empty())
            Log::Warning("{}: unknown {}", path, unused);
        auto mesh = std::make_unique<MeshData>(builder.Finish());
        mesh->skinned = skinned;
        mesh->joints = builder.joints;
        return mesh;
    } catch (const std::exception& error) {
        Log::Error("{}: {}", path, error.what());
        return nullptr;
    }
}

} // namespace

// "hero?coat=leather&shoes=ink": with other colours.
const MeshData* LoadAsset(MeshData*, const std::string& name) {
    if (name.find('+') != name.npos)
        return LoadClothed(name);
    const auto end = std::min(name.find('?'), name.size());
    Colours colours;
    // For "hero?coat=leather&shoes=ink", `end` is 4; the first round runs from 5 to the "&" at 17
    // and stores coat = leather, the second starts at 18. An option without "=" gets an empty
    // colour. Without "?" the loop doesn't run at all.
    for (std::size_t at = end + 1; at < name.size();) {
        const auto next = std::min(name.find('&', at), name.size());
        const auto sign = std::min(name.find('=', at), next);
        colours[name.substr(at, sign - at)] =
            name.substr(std::min(sign + 1, next), next - std::min(sign + 1, next));
        at = next + 1;
    }
    return LoadMesh(name.substr(0, end), colours);
}

const MeshData* LoadMesh(const std::string& name, const Colours& colours) {
    static std::map<std::pair<std::string, Colours>, std::unique_ptr<MeshData>>
        built; // a broken one is told once
    // The colours are a sorted map, so the same options in another order find the same mesh.
    const std::pair key(name, colours);
    if (const auto found = built.find(key); found != built.end())
        return found->second.get();
    const std::string path = PathOf(name);
    const auto text = Content::Read(path);
    // A missing file isn't put into the cache, so a later call looks for it again.
    if (!text) {
        Log::Error("{}: no such mesh", path);
        return nullptr;
    }
    built[key] = nullptr; // a recipe that contains itself finds none
    return (built[key] = Build(path, *text, colours)).get();
}

bool AssetExists(MeshData*, const std::string& name) {
    // Cuts off colours and clothes: "hero?coat=ink" asks for meshes/hero.json only. Without either
    // sign the whole name is used.
    return Content::Exists(PathOf(name.substr(0, name.find_first_of("?+"))));
}

float GroundHeight(float x, float z, const std::string& mesh) {
    static std::map<std::string, Land> lands;
    auto found = lands.find(mesh);
    if (found == lands.end()) {
        // Missing or unreadable text gives height 0 and is tried again next time, whereas a recipe
        // that `Land` refuses is remembered as a default `Land`.
        const auto json = TryParseJson(Content::Read(PathOf(mesh)).value_or(""));
        if (!json.is_object())
            return 0;
        try {
            found = lands.emplace(mesh, Land(Recipe(json))).first;
        } catch (const RecipeError&) { // told when the mesh is built
            found = lands.emplace(mesh, Land()).first;
        }
    }
    return found->second.Height(x, z);
}

} // namespace rt
