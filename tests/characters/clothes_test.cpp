// Clothes are seen on whoever wears them.
#include "characters/worn_clothes.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/render/render.hpp"

#include <gtest/gtest.h>

using namespace game;

namespace {

// The null pointer carries nothing but its type, which picks the loader for meshes.
const rt::MeshData* Mesh(const std::string& name) {
    return LoadAsset(static_cast<rt::MeshData*>(nullptr), name);
}

TEST(ClothesTest, EveryPieceIsSeenOnHeroAndTraderAndMovesWithThem) {
    rt::World world;
    rt::Object& body = rt::Create("Body");
    auto& skin = body.Add<rt::SkinnedRenderer>();
    skin.mesh = "hero";
    auto& clothes = body.Add<WornClothes>();
    world.Frame(0);
    int pieces = 0;
    for (const ItemDefinition& item : ItemManager::database().items) {
        if (!item.category || item.category->name != "Clothes")
            continue;
        ++pieces;
        // The list is the whole outfit, so the mesh name checked next belongs to this one piece
        // and not to the pieces before it.
        clothes.Wear({item.ID});
        EXPECT_NE(skin.mesh.name, "hero") << item.name;
        const rt::MeshData* dressed = skin.mesh.Get();
        ASSERT_TRUE(dressed) << item.name;
        EXPECT_TRUE(dressed->skinned);
        EXPECT_GT(dressed->vertices.size(), 1000u);
        EXPECT_LT(dressed->max.y, 2.2f) << item.name << " sits on the body";
        // Cutting four letters takes "hero" off the front: "heroCoat" would ask for "traderCoat".
        EXPECT_TRUE(Mesh("trader" + skin.mesh.name.substr(4))) << "a body that names fewer colours";
    }
    EXPECT_GE(pieces, 32);
    // An empty list undresses the body, which gives back the mesh it began with.
    clothes.Wear({});
    EXPECT_EQ(skin.mesh.name, "hero");
}

} // namespace
