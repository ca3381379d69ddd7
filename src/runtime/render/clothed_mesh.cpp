/*
 * Builds one mesh out of a body and the pieces named after it, and keeps it under the full name.
 * The pieces' "body" texts are gathered first, because they alter how the body itself is loaded;
 * only then are the pieces' own meshes joined to it.
 */
#include "runtime/render/clothed_mesh.hpp"

#include "runtime/render/mesh_recipe.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/json_tree.hpp"

#include <boost/algorithm/string.hpp>

#include <memory>

namespace rt {
namespace {

std::map<std::string, std::string> TextsOf(const std::string& mesh, const char* member) {
    const auto recipe = TryParseJson(Content::Read("meshes/" + mesh + ".json").value_or(""));
    return recipe.is_object() ? Recipe(recipe).Texts(member) : std::map<std::string, std::string>();
}

void Add(MeshData& to, const MeshData& piece) {
    // A piece counts its vertices from 0: after a body of 100, its index 3 becomes 103.
    const auto first = static_cast<std::uint32_t>(to.vertices.size());
    to.vertices.insert(to.vertices.end(), piece.vertices.begin(), piece.vertices.end());
    for (const std::uint32_t index : piece.indices)
        to.indices.push_back(first + index);
    to.min = glm::min(to.min, piece.min);
    to.max = glm::max(to.max, piece.max);
}

std::unique_ptr<MeshData> Dress(const std::vector<std::string>& names) {
    const auto known = TextsOf(names[0], "colours");
    std::map<std::string, std::string> changes;
    // Where two pieces change the same name, the later one wins.
    for (std::size_t i = 1; i < names.size(); ++i)
        for (const auto& [name, value] : TextsOf(names[i], "body"))
            if (known.contains(name)) // not every body has a cap to take off
                changes[name] = value;
    const MeshData* body = LoadMesh(names[0], changes);
    if (!body)
        return nullptr;
    // A copy, since the loaded mesh is const and must stay undressed.
    auto dressed = std::make_unique<MeshData>(*body);
    for (std::size_t i = 1; i < names.size(); ++i)
        if (const MeshData* piece = LoadMesh(names[i], {}))
            Add(*dressed, *piece);
    return dressed;
}

} // namespace

const MeshData* LoadClothed(const std::string& name) {
    static std::map<std::string, std::unique_ptr<MeshData>> all;
    const auto [entry, isNew] = all.try_emplace(name);
    // A failed body is remembered as null too and not tried again. Entries are never removed, so
    // the pointers handed out stay valid.
    if (isNew) {
        std::vector<std::string> names;
        boost::split(names, name, boost::is_any_of("+"));
        entry->second = Dress(names);
    }
    return entry->second.get();
}

} // namespace rt
