// The goods, as their files describe them.
#include "core/item_names.hpp"
#include "core/make_hub.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"
#include "store/store_packs.hpp"

#include <gtest/gtest.h>

#include <algorithm>

using namespace game;

// Compares the shop's goods with the content they come from: lists, prices, texts, blueprints and
// platform ids. StorePacks fills itself only when the hub exists and no other instance has taken
// the place, so the tests on the real catalogue create a world, then the hub, then the component.
// One added too early, or as a second, stays empty. The last test mounts a damaged copy of the
// files over the real ones to see how the content check reports it.
TEST(Catalogue, IsReadOnceWithTheHub) {
    rt::World world;
    const StorePacks& early = rt::Create("Early").Add<StorePacks>();
    EXPECT_FALSE(StorePacks::Instance) << "no game yet";
    EXPECT_TRUE(early.packs.empty());
    MakeHub();
    const StorePacks& store = rt::Create("Store").Add<StorePacks>();
    const StorePacks& second = rt::Create("Second").Add<StorePacks>();
    EXPECT_EQ(&*StorePacks::Instance, &store);
    EXPECT_TRUE(second.packs.empty());

    // Both counts are written out, so adding or removing a pack in the content means changing them
    // here.
    EXPECT_EQ(store.packs.size(), 112u);
    EXPECT_EQ(store.storePacksConfig.packs.size(), 109u);
    // Pointers are compared, not contents: two packs may share one list, while others with lists
    // of their own must differ.
    EXPECT_EQ(store.Data("pack_41").pack, store.Data("pack_52").pack) << "one list";
    EXPECT_EQ(store.Data("pack_41").pack->size(), 5u);
    EXPECT_NE(store.Data("pack_71").pack, store.Data("pack_38").pack);
    // A bad key still leaves a list that can be dereferenced, merely an empty one.
    EXPECT_TRUE(store.Data("pack_7").pack->empty()) << "a wrong key harms nobody";
    for (const StoreItem& field : *store.pack0)
        EXPECT_TRUE(field.item == ItemName::Resources_AshenLog || field.item == ItemName::Resources_YuccaSeeds
                        ? field.number == 3 || field.number == 4
                        : field.number == 1);
    EXPECT_EQ(store.prices.at("pack_30_1"), "0.99  $");
    EXPECT_FALSE(store.prices.contains("pack_4_1")) << "for gold";
}

TEST(Catalogue, FuelSaysFromWhichLevelThereIsAMotorcycle) {
    rt::World world;
    MakeHub();
    const StorePacks& store = rt::Create("Store").Add<StorePacks>();
    const auto& furniture = InventoryManager::GetFurnitureBlueprints();
    // The blueprint is recognised by its first result, so front() relies on the furniture
    // blueprints looked at having at least one.
    const auto frame = std::ranges::find_if(furniture, [](const CraftingBlueprint& one) {
        return one.resultItems.front().item == ItemName::Furniture_Moto;
    });
    ASSERT_NE(frame, furniture.end());
    for (const char* language : {"en", "ru"}) {
        rt::Locale::SetLanguage(language);
        for (const char* pack : {"pack_4", "pack_5", "pack_6"})
            for (const std::string& text :
                 {store.Data(pack).namePackLocalize(), store.Data(pack).descriptionLocalize()})
                EXPECT_NE(text.find(std::to_string(frame->accessLevel)), text.npos) << text;
    }
    // The language is global and would otherwise stay Russian for later tests.
    rt::Locale::SetLanguage("en");
}

TEST(Catalogue, ARoomOfMetalIsBuiltFromItsPackAlone) {
    rt::World world;
    MakeHub();
    const StoreItems& pack = *rt::Create("Store").Add<StorePacks>().Data("pack_70").pack;
    // Checks that each kind of ingredient for levels 3 and 4 is in the pack; the amounts are not
    // compared.
    for (const int level : {3, 4})
        for (const CraftingBlueprint* piece : InventoryManager::GetBuildingBlueprints(level))
            for (const ItemAmountRow& needed : piece->requiredItems)
                EXPECT_NE(std::ranges::find(pack, needed.item, &StoreItem::item), pack.end())
                    << piece->name() << ": " << rt::EnumName(needed.item);
}

TEST(Catalogue, FindsAProductByPackAndByItsIdInThePlatformsStore) {
    StorePacksConfig config;
    config.packs.resize(2);
    // Two products for one pack: Get answers with the later entry, yet the earlier id still leads
    // to the pack.
    for (PackConfig& sold : config.packs)
        sold.pack = Pack::pack_30_1;
    config.packs[0].idGP = "old";
    config.packs[1].idGP = "new";
    EXPECT_EQ(config.Get(Pack::pack_30_1).idGP, "new");
    EXPECT_EQ(config.GetPackByPlatformId("old"), Pack::pack_30_1);
    // Unknown ids yield the shared default by address, never a match by loose spelling: "NEW" is
    // not "new".
    for (const char* wrong : {"", "NEW", "foreign"})
        EXPECT_EQ(&config.GetPackConfigByPlatformId(wrong), &StorePacksConfig::DefaultPack);

    rt::World world; // which is told of wrong names
    // Pack names, unlike platform ids, are matched without regard to case, but must be complete:
    // "pack_30" is not "pack_30_1".
    EXPECT_EQ(EnumUtil::ToPack("PACK_30_1"), Pack::pack_30_1);
    EXPECT_EQ(EnumUtil::ToPack(""), Pack::_unknown);
    EXPECT_EQ(EnumUtil::ToPack("pack_30"), Pack::_unknown);
}

TEST(Catalogue, TheCheckNamesEachPackWithAMistake) {
    const std::string folder = rt::Files::DataDirectory() + "/wrong_goods";
    std::string packs = *rt::Content::Read("store/packs.json"),
                products = *rt::Content::Read("store/products.json");
    packs = rt::Replace(packs, "Furniture_Safe", "Furniture_Save");
    packs = rt::Replace(packs, "\"Store/Coins_50\"", "\"Store/Coins_51\"");
    // The replacement hits both products at this price, which is why pack_56 and pack_57 are each
    // reported.
    products = rt::Replace(products, "\"priceGP\": 5.99", "\"priceGP\": 0");
    rt::Files::Write(folder + "/store/packs.json", packs);
    rt::Files::Write(folder + "/store/products.json", products);
    ASSERT_TRUE(rt::Content::Mount(folder));
    const std::vector<std::string> faults = rt::CheckContent(); // again for each scene with the hub
    // Unmounted before the assertions, since a failing ASSERT returns at once and would leave the
    // damaged goods in place for other tests.
    rt::Content::Unmount(folder);
    ASSERT_FALSE(faults.empty());
    // One message gathers all mistakes of the component. pack_68 appears twice: for the unknown
    // name, and at the end because nothing is left in it.
    EXPECT_EQ(faults[0],
              "templates/GameManager.json: GameManager:StorePacks: pack_68: there is no item Furniture_Save; "
              "pack_30: no text for Store/Coins_51 in content/text; pack_56: has no price; "
              "pack_57: has no price; pack_68: is empty");
}
