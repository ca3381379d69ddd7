/*
 * Finds sprites by name and keeps them for the life of the process, so pointers handed out stay
 * valid. A name means an icon, a numbered cell of a sheet or a picture in the content. LoadAsset
 * fills the shared map on first request; AddSprite puts in pictures from memory, whose bytes
 * SpriteFile prefers to the content's. Only the size of a picture is read here, not its pixels.
 */
#include "runtime/render/sprite.hpp"

#include "runtime/render/assets.hpp"
#include "runtime/render/picture_file.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/json_tree.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>
#include <charconv>
#include <map>
#include <memory>

namespace rt {
namespace {

constexpr std::string_view kIconPrefix = "icon:";

std::map<std::string, std::unique_ptr<Sprite>, std::less<>>& Known() {
    static std::map<std::string, std::unique_ptr<Sprite>, std::less<>> known;
    return known;
}

// The encoded bytes given to AddSprite, by name, kept for SpriteFile.
std::map<std::string, std::string, std::less<>>& Added() {
    static std::map<std::string, std::string, std::less<>> added;
    return added;
}

// A photograph takes a tenth of the room as JPEG. "" when there is neither.
std::string FileOf(const std::string& name) {
    for (const char* ending : {".png", ".jpg"})
        if (std::string path = "sprites/" + name + ending; Content::Exists(path))
            return path;
    return "";
}

const Icon* FindIcon(std::string_view name) {
    for (const Icon& icon : Icons())
        if (icon.name == name)
            return &icon;
    return nullptr;
}

void ReadDetails(Sprite& sprite) {
    const std::string path = "sprites/" + sprite.name + ".json";
    auto text = Content::Read(path);
    if (!text)
        return;
    try {
        const auto file = ParseJson(*text);
        const auto border = file.value("border", std::array<float, 4>{});
        sprite.border = {border[0], border[1], border[2], border[3]};
        // The size has to be known by now, since a cell can't exceed the shorter side. A cell of 0
        // means that the picture isn't a sheet.
        sprite.cell = std::clamp(file.value("cell", 0), 0, std::min(sprite.width, sprite.height));
    } catch (const std::exception& e) {
        Log::Error("{}: {}", path, e.what());
    }
}

std::unique_ptr<Sprite> LoadCell(const std::string& name, std::size_t colon) {
    const Sprite* sheet = LoadAsset(static_cast<Sprite*>(nullptr), name.substr(0, colon));
    // Stays -1 when no number follows the colon, and is then refused below.
    int number = -1;
    std::from_chars(name.data() + colon + 1, name.data() + name.size(), number);
    // The test for a cell of 0 has to come before the divisions.
    if (!sheet || !sheet->cell || number < 0 ||
        number >= sheet->width / sheet->cell * (sheet->height / sheet->cell)) {
        Log::Warning("there is no sprite '{}'", name);
        return nullptr;
    }
    auto sprite = std::make_unique<Sprite>();
    const int columns = sheet->width / sheet->cell;
    const Vec2 size = Vec2(sheet->cell) / Vec2(sheet->width, sheet->height);
    sprite->name = name;
    sprite->sheet = sheet;
    sprite->width = sprite->height = sheet->cell;
    // On a sheet of 256 by 128 with cells of 64 there are 4 columns and 2 rows. Cell 6 is in
    // column 2 of row 1 and spans 0.5, 0.5 to 0.75, 1, as parts of the sheet.
    sprite->from = Vec2(number % columns, number / columns) * size;
    sprite->to = sprite->from + size;
    return sprite;
}

std::unique_ptr<Sprite> Load(const std::string& name) {
    auto sprite = std::make_unique<Sprite>();
    sprite->name = name;
    if (name.starts_with(kIconPrefix)) {
        const Icon* icon = FindIcon(std::string_view(name).substr(kIconPrefix.size()));
        if (!icon) {
            Log::Warning("sprites/icons.json names no icon '{}'", name);
            return nullptr;
        }
        sprite->icon = icon->letter;
        sprite->width = sprite->height = 64;
        return sprite;
    }
    if (const auto colon = name.find(':'); colon != name.npos)
        return LoadCell(name, colon);
    const std::string path = FileOf(name);
    auto bytes = Content::Read(path);
    if (!bytes) {
        Log::Warning("sprites/{}.png is missing", name);
        return nullptr;
    }
    if (!PictureSize(*bytes, sprite->width, sprite->height)) {
        Log::Error("{}: not a picture: {}", path, PictureError());
        return nullptr;
    }
    ReadDetails(*sprite);
    return sprite;
}

} // namespace

std::span<const Icon> Icons() {
    static std::vector<Icon> icons;
    if (!icons.empty())
        return icons;
    const std::string path = "sprites/icons.json";
    auto text = Content::Read(path);
    if (!text)
        return icons; // content may be mounted later
    try {
        const auto file = ParseJson(*text);
        // The values are hexadecimal text, so "41" gives 65. A bad entry ends the reading, but the
        // icons before it stay, and then the file isn't read again.
        for (auto& [name, letter] : file.items())
            icons.push_back(
                {name, static_cast<char32_t>(std::stoul(letter.get<std::string>(), nullptr, 16))});
    } catch (const std::exception& e) {
        Log::Error("{}: {}", path, e.what());
    }
    return icons;
}

const Sprite* LoadAsset(Sprite*, const std::string& name) {
    // Loading a cell adds its sheet to this same map; std::map leaves its entries in place, so
    // found stays valid meanwhile. A failure is kept as null, so it isn't tried again, and only
    // AddSprite can fill it later.
    auto [found, isNew] = Known().try_emplace(name);
    if (isNew)
        found->second = Load(name);
    return found->second.get();
}

bool AssetExists(Sprite*, const std::string& name) {
    if (name.starts_with(kIconPrefix))
        return FindIcon(std::string_view(name).substr(kIconPrefix.size()));
    // Whether a cell exists depends on its sheet, so this loads both and may log a warning; plain
    // names are only looked up.
    if (name.find(':') != name.npos)
        return LoadAsset(static_cast<Sprite*>(nullptr), name);
    return Known().contains(name) ? Known().find(name)->second != nullptr : !FileOf(name).empty();
}

bool AddSprite(const std::string& name, std::string_view encoded) {
    int width = 0, height = 0;
    if (!PictureSize(encoded, width, height)) {
        Log::Warning("sprite {}: not a picture: {}", name, PictureError());
        return false;
    }
    // A sprite already known is changed in place, so those who hold its pointer see the new size,
    // and the higher revision tells them that the picture differs. An entry left null by a failed
    // load gets a sprite now.
    auto& sprite = Known()[name];
    if (!sprite)
        sprite = std::make_unique<Sprite>();
    sprite->name = name;
    sprite->width = width;
    sprite->height = height;
    ++sprite->revision;
    Added()[name] = encoded;
    return true;
}

std::string SpriteFile(const Sprite& sprite) {
    if (const auto added = Added().find(sprite.name); added != Added().end())
        return added->second;
    return Content::Read(FileOf(sprite.name)).value_or("");
}

} // namespace rt
