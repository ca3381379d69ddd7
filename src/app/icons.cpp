/*
 * Renders a portrait of each item that has a mesh and copies it into one sheet, in the cell that
 * the item's id names. The sheet is then coarsened in its shades and written with a small JSON
 * file that gives the cell size. A separate portrait for the HUD follows. Items without a mesh
 * leave their cells empty and make the exit code 1, though the files are written all the same.
 */
#include "app/icons.hpp"

#include "app/places.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/render/portrait.hpp"
#include "runtime/storage/files.hpp"

#include <fmt/core.h>

#include <algorithm>

namespace app {
namespace {

constexpr int kColumns = 20, kCell = 96; // pixels: twice the size of a slot's picture

// Copies a square picture row by row into its cell, counted from the left and then downwards. With
// cells of 96 pixels, number 43 is column 3 of row 2, so it begins at pixel 288, 192. The number
// must lie within the sheet, as nothing here checks it.
void Place(rt::Pixels& sheet, const rt::Pixels& picture, int number) {
    const int side = picture.width;
    for (int y = 0; y < side; ++y) {
        const int row = number / kColumns * side + y, column = number % kColumns * side;
        std::copy_n(&picture.rgba[std::size_t(y * side) * 4], side * 4,
                    &sheet.rgba[std::size_t(row * sheet.width + column) * 4]);
    }
}

} // namespace

int DrawIcons() {
    MountContent();
    const auto& items = game::ItemManager::database().items;
    // Rounded up, so that a last row begun gets its full height: 41 items need 3 rows.
    const int rows = (int(items.size()) + kColumns - 1) / kColumns;
    rt::Pixels sheet{kCell * kColumns, kCell * rows, {}};
    sheet.rgba.resize(std::size_t(sheet.width) * std::size_t(sheet.height) * 4);
    int missing = 0;
    for (const game::ItemDefinition& item : items) {
        if (const rt::MeshData* mesh = item.mesh.Get())
            Place(sheet, rt::Portrait(*mesh, kCell), int(item.ID));
        else
            ++missing; // the log tells why
    }
    // Rounds to the nearest multiple of 4: 5 becomes 4, 7 becomes 8. 255 would become 256, which
    // the cap brings back, so full opacity stays full.
    for (std::uint8_t& value : sheet.rgba) // fewer shades make a file half the size
        value = std::uint8_t(std::min((value + 2) / 4 * 4, 255));
    const std::string file = ContentFolder() + "/sprites/item";
    if (!rt::Files::Write(file + ".png", rt::EncodePng(sheet)) ||
        !rt::Files::Write(file + ".json", fmt::format("{{\"cell\": {}}}\n", kCell))) {
        fmt::print(stderr, "{}.png can't be written.\n", file);
        return 1;
    }
    const rt::Asset<rt::MeshData> radio{"walkie"}; // whose voice speaks on the HUD
    rt::Files::Write(ContentFolder() + "/sprites/walkie.png", rt::EncodePng(rt::Portrait(*radio.Get(), 196)));
    fmt::print("{} items drawn, {} without a model\n", items.size() - std::size_t(missing), missing);
    return missing ? 1 : 0;
}

} // namespace app
