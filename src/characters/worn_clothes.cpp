/*
 * Dresses a body by rewriting the mesh name of its object's SkinnedRenderer: the bare body first,
 * then "+" and a worn mesh for each item that has one. A change of body or items is stored first
 * and then the whole name is built anew, so nothing has to be taken off the old one.
 */
#include "characters/worn_clothes.hpp"

#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/render/render.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(WornClothes)

std::string WornMesh(const ItemDefinition& item) {
    // With no slash rfind gives npos, and npos + 1 wraps to 0, so the whole name is kept.
    const std::string worn = "worn/" + item.mesh.name.substr(item.mesh.name.rfind('/') + 1);
    return AssetExists(static_cast<MeshData*>(nullptr), worn) ? worn : "";
}

void WornClothes::OnStart() {
    // A body set before the start wins over the mesh that the renderer shows.
    if (const auto* skin = object->Get<SkinnedRenderer>(); skin && body_.empty())
        body_ = skin->mesh.name;
    Show();
}

void WornClothes::SetBody(std::string mesh) {
    body_ = std::move(mesh);
    Show();
}

void WornClothes::Wear(std::vector<ItemName> items) {
    if (items == wears)
        return;
    wears = std::move(items);
    Show();
}

void WornClothes::Show() {
    auto* skin = object->Get<SkinnedRenderer>();
    if (!skin || body_.empty())
        return;
    std::string dressed = body_;
    for (const ItemName item : wears) {
        const ItemDefinition* definition = ItemManager::database().Find(item);
        if (const std::string worn = definition ? WornMesh(*definition) : ""; !worn.empty())
            dressed += "+" + worn;
    }
    skin->mesh = {dressed};
}

} // namespace game
