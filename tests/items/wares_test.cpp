// The items as content describes them.
#include "characters/worn_clothes.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/render/assets.hpp"
#include "runtime/render/picture_file.hpp"
#include "runtime/render/sprite.hpp"
#include "runtime/text/locale.hpp"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <set>

using namespace game;

namespace {

// Switches the global language, checks that every item has a description in it, and returns the
// names in database order. A missing description is reported here, a missing name only by the
// caller.
std::vector<std::string> NamesIn(const char* language) {
    rt::Locale::SetLanguage(language);
    std::vector<std::string> names;
    for (const ItemDefinition& item : ItemManager::database().items) {
        EXPECT_TRUE(rt::Locale::Text(fmt::format("Items_Desc/Item_{}", item.ID)))
            << "no description in content/text/items/" << language << ".json: " << item.name;
        // A missing name becomes an empty string, which the caller's set already holds, so it
        // fails there as a duplicate.
        names.push_back(rt::Locale::TextOr(fmt::format("Items_Name/Item_{}", item.ID), ""));
    }
    // The language is global, so English is put back for whatever test runs next.
    rt::Locale::SetLanguage("en");
    return names;
}

} // namespace

TEST(GameItems, HoldNoFault) {
    // A database of its own is loaded, because Load returns the list of faults. They are joined
    // into one string so that a single failure prints them all.
    ItemDatabase database;
    std::string all;
    for (const std::string& fault : database.Load())
        all += fault + "\n";
    EXPECT_EQ(all, "");
    for (const ItemDefinition& item : database.items) {
        EXPECT_TRUE(item.category && item.mesh.Get() && item.icon.Get())
            << rt::EnumName(item.ID) << ": its line in content/items lacks something, or there is no mesh \""
            << item.mesh.name << '"';
        // The typed null pointer only tells AssetExists which kind of asset is meant. An item may
        // have no sound, but a sound it names must exist.
        EXPECT_TRUE(item.sound.empty() || rt::AssetExists(static_cast<rt::Sound*>(nullptr), item.sound))
            << rt::EnumName(item.ID) << ": no sound " << item.sound;
        // Weapons and things without an equipment type are let off; any other equipment needs a
        // mesh to be worn.
        EXPECT_TRUE(!item.equipmentType || item.equipmentType->name == "Weapon" || !WornMesh(item).empty())
            << rt::EnumName(item.ID) << ": content/meshes/worn holds no \"" << item.mesh.name << '"';
        EXPECT_GE(item.maxStackSize, 1u) << item.name;
        // The two must agree both ways: no equippable item without a type, and no type on an item
        // of another kind.
        EXPECT_EQ(item.kind == ItemKind::Equippable, item.equipmentType != nullptr) << item.name;
    }
}

TEST(GameItems, HaveNamesOfTheirOwnInBothLanguages) {
    for (const char* language : {"en", "ru"}) {
        // Starting with the empty string makes a missing name fail the same insert as a repeated
        // one. The set is new for each language, so a name may be alike in both.
        std::set<std::string> seen{""};
        for (const std::string& name : NamesIn(language))
            EXPECT_TRUE(seen.insert(name).second)
                << "missing or twice in content/text/items/" << language << ".json: " << name;
    }
}

TEST(GameItems, HavePicturesOfTheirOwn) {
    const auto* sheet = rt::LoadAsset(static_cast<rt::Sprite*>(nullptr), "item");
    ASSERT_TRUE(sheet && sheet->cell);
    const auto picture = rt::DecodePicture(rt::SpriteFile(*sheet));
    ASSERT_TRUE(picture);
    // A pixel takes four bytes, so in a cell 64 pixels wide one row would be 256 bytes.
    const auto rowBytes = static_cast<std::size_t>(sheet->cell) * 4;
    std::set<std::string> seen{
        std::string(rowBytes * static_cast<std::size_t>(sheet->cell), '\0')}; // an empty cell
    for (const ItemDefinition& item : ItemManager::database().items) {
        const rt::Sprite* icon = item.icon.Get();
        ASSERT_TRUE(icon) << item.name;
        // The icon's corner is stored as a fraction of the sheet. Adding 0.5 before the cast
        // rounds to the nearest pixel; without it 255.9999 would become 255 and the cell would be
        // read one pixel off.
        const int left = static_cast<int>(icon->from.x * static_cast<float>(sheet->width) + 0.5f),
                  top = static_cast<int>(icon->from.y * static_cast<float>(sheet->height) + 0.5f);
        std::string cell;
        // The sheet is wider than a cell, so the pixels of one cell don't lie together and are
        // gathered row by row into a string that can be compared whole.
        for (int y = top; y < top + sheet->cell; ++y)
            cell.append(reinterpret_cast<const char*>(
                            &picture->rgba[static_cast<std::size_t>(y * sheet->width + left) * 4]),
                        rowBytes);
        // The insert fails both for a cell equal to an earlier item's and for one whose bytes are
        // all zero.
        EXPECT_TRUE(seen.insert(cell).second) << item.name << ": draw it by build/game --icons";
    }
}
