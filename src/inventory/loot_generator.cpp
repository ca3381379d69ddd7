/*
 * Fills a box by weighted chance. DrawCells picks how many stacks there will be, DrawLoot draws
 * that many rows of the table, and Generate puts the result into the ItemContainer together with
 * what was preset. OnCreate does this for tables with generateAtGameStart, OnEnable once for the
 * others. Where the place gives back its old contents they don't fill the box, except that
 * OnCreate still does for MonstersGeneration.
 */
#include "inventory/loot_generator.hpp"

#include "core/this_place.hpp"
#include "items/item_definition.hpp"
#include "items/item_storage.hpp"
#include "runtime/math/random.hpp"
#include "runtime/scene/content_check.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/storage/load_once.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game {
using rt::ContentCheck;

REGISTER_COMPONENT(InventoryItemPercentageLootGenerator)

namespace {

// None when the dice fall past the last one, which only the greatest throw does.
template<class T> typename std::vector<T>::const_iterator Draw(const std::vector<T>& list) {
    float total = 0;
    for (const T& entry : list)
        total += entry.probabilityWeight;
    // Weights needn't add up to 1. With weights 1 and 3 a throw of 0.5 gives 2: that is not below
    // 1, so 1 is taken off, and the remaining 1 is below 3, which picks the second entry.
    float rest = total * rt::Random::Unit();
    for (auto entry = list.begin(); entry != list.end(); ++entry) {
        if (rest < entry->probabilityWeight)
            return entry;
        rest -= entry->probabilityWeight;
    }
    return list.end();
}

const ContentCheck checked([](const ContentCheck::Note& note) {
    for (const std::string& file : rt::Content::List("loot"))
        rt::CheckFile<LootGeneratorSettings>(file, note);
});

bool GivenBack() { // what lay in it at the last visit; a box that wakes later holds nothing yet
    return ThisPlace::ComesBack() && !ThisPlace::Stands();
}

} // namespace

const LootGeneratorSettings* LoadAsset(LootGeneratorSettings*, const std::string& name) {
    return rt::LoadRecordOnce<LootGeneratorSettings>("loot", name);
}

bool AssetExists(LootGeneratorSettings*, const std::string& name) {
    return rt::Content::Exists(rt::AssetFile("loot", name));
}

const LootGeneratorSettings* ParcelOf(const ItemDefinition& item) {
    // The pointer is there just for its type, which picks the right overloads of AssetExists and
    // LoadAsset.
    constexpr LootGeneratorSettings* kind = nullptr;
    const std::string name = std::string("parcels/") + rt::EnumName(item.ID);
    return AssetExists(kind, name) ? LoadAsset(kind, name) : nullptr;
}

int DrawCells(const LootGeneratorSettings& settings) {
    const std::vector<CellChance>& chances = settings.CellChanceArray;
    if (chances.empty())
        return 0;
    const auto drawn = Draw(chances);
    // A throw past the end counts as the last entry here, whereas DrawLoot leaves that cell out.
    return drawn == chances.end() ? chances.back().numberCells : drawn->numberCells;
}

ItemList DrawLoot(const LootGeneratorSettings& settings, int cells) {
    // A copy, since drawn rows are struck from it while the table itself has to stay whole. Once
    // it is empty Draw finds nothing, so 5 cells from a table of 3 rows give 3 items at most.
    std::vector<InventoryItemGeneratorItemID> rows = settings.ItemIds;
    ItemList items;
    for (int cell = 0; cell < cells; ++cell) {
        const auto row = Draw(rows);
        if (row == rows.end())
            continue;
        const float amount =
            rt::Random::Float(static_cast<float>(row->minStackSize), static_cast<float>(row->maxStackSize));
        // The fraction is cut off and at least one piece is made: 2.6 gives 2, and 0.4 gives 1.
        const ItemPtr item =
            NewItem(row->item, std::max(1u, static_cast<std::uint32_t>(std::max(0.f, amount))));
        // With 25 percent left and a MaxDurability of 80, the durability is changed by -60. At 0
        // the item is left as it was made.
        const float left = rt::Random::Float(row->durabilityMinPercent, row->durabilityMaxPercent) / 100;
        if (left > 0)
            item->ChangeDurability(-static_cast<int>((1 - left) * static_cast<float>(item->MaxDurability())));
        items.push_back(item);
        // Comes last because erasing makes `row` invalid, and the lines above still read from it.
        rows.erase(row);
    }
    return items;
}

void InventoryItemPercentageLootGenerator::DrawAnew() {
    if (const LootGeneratorSettings* settings = GeneratorSettings.Get())
        Generate(DrawCells(*settings));
}

void InventoryItemPercentageLootGenerator::OnCreate() {
    const LootGeneratorSettings* settings = GeneratorSettings.Get();
    if (!settings) {
        rt::Log::Error("Не указана таблица с настройками генератора лута. Обьект: {}", object->Name());
        return;
    }
    if (!settings->generateAtGameStart)
        return;
    const int cells =
        DrawCells(*settings); // the dice fall also where nothing is made: later draws stay the same
    if (!GivenBack() || settings->MonstersGeneration)
        Generate(cells);
}

void InventoryItemPercentageLootGenerator::OnEnable() {
    const LootGeneratorSettings* settings = GeneratorSettings.Get();
    // The exchange stands last, so the flag is set only by a box that really draws here. Being
    // enabled again then changes nothing.
    if (!settings || settings->generateAtGameStart || std::exchange(generated_, true))
        return;
    const int cells = DrawCells(*settings);
    if (GivenBack())
        return;
    Generate(cells);
    const auto* box = object->Get<ItemContainer>();
    // A box that got nothing is removed along with its object, so the player doesn't find an empty
    // one.
    if (box && std::ranges::all_of(box->items(), [](const ItemPtr& item) { return !item; }))
        rt::Destroy(object);
}

void InventoryItemPercentageLootGenerator::Generate(int cells) {
    auto* box = object->Get<ItemContainer>();
    if (!box)
        return;
    ItemList items = DrawLoot(*GeneratorSettings.Get(), cells);
    // Preset items are gathered before SetItems hands over the new list. They follow the drawn
    // ones, each cut down to a single piece.
    for (const ItemPtr& preset : box->items())
        if (preset) {
            preset->currentStackSize = 1;
            items.push_back(preset);
        }
    box->SetItems(std::move(items));
}

} // namespace game
