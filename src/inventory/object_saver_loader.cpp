/*
 * Stores what lies in collections, boxes and stations as text records in the player prefs and
 * reads it back. Load, SetUniqueName and LoadBuiltObject set `_saveName`, the key under which Save
 * later writes a collection or box; while it is empty, Save passes them over. A station has two
 * keys made from its own unique name, for materials and for results. GetSaved and CutItemFromSaved
 * work on the stored text under the same keys, without needing the object itself.
 */
#include "inventory/object_saver_loader.hpp"

#include "core/event_manager.hpp"
#include "core/game.hpp"
#include "core/game_dates.hpp"
#include "core/kellbrook_logger.hpp"
#include "core/player_death.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "items/character_ui.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_definition.hpp"
#include "items/item_storage.hpp"
#include "items/mails.hpp"
#include "items/putting_allowed.hpp"
#include "runtime/math/random.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/format.hpp"

#include <algorithm>
#include <set>

namespace game {

REGISTER_COMPONENT(ObjectSaverLoader)

namespace {

constexpr const char* kMaterials = " ItemsCollection";
constexpr const char* kResults = " RewardItemsCollection";

// The constant exists so that the handler is added during static initialization. From then on one
// signal saves what each loader found holds.
const int savedByTheHub = Game::SavingBag.Add([] {
    for (ObjectSaverLoader* container : rt::FindAll<ObjectSaverLoader>(true))
        container->Save();
});

// Spaces become underscores: "Container_" and "Box 17" give "Container_Box_17". Reading and
// writing both have to build the key here, or they would miss each other.
std::string KeyOf(const std::string& prefix, const std::string& name) {
    return prefix + ObjectSaverLoader::GetNameItemsCollection(name);
}

bool IsThePlayers(const ItemCollectionBase& collection) {
    const std::string& name = collection.collectionName;
    return name == "Inventory" || name == "Character" || name == "Skillbar";
}

template<class List> std::string RecordsOf(const List& items) {
    std::string text;
    text.reserve(items.size() * 56);
    // An empty cell gets a record too, because LoadCollection and LoadContainer go by the position
    // of a record and not by its index. Without it, everything behind a gap would move up.
    for (std::uint32_t i = 0; i < items.size(); ++i)
        items[i] ? AppendRecord(text, items[i]->State(), i) : AppendRecord(text, {}, 0);
    return text;
}

void SaveStationCollection(const std::string& name, const ItemCollectionBase* collection) {
    if (!collection)
        return;
    std::string text;
    // Gaps are not written here, so the slot has to come from item->index, which
    // LoadStationCollection reads back.
    for (const ItemPtr& item : collection->GetItems())
        AppendRecord(text, item->State(), item->index);
    const std::string key = KeyOf("", name);
    PlayerPrefsExtend::SetString(key, text);
    KellbrookLogger::LogVerbose("Saved {}  :  {}", key, text);
}

void LoadStationCollection(const std::string& name, ItemCollectionBase* collection, std::uint32_t slots) {
    const std::string key = KeyOf("", name), text = PlayerPrefsExtend::GetString(key);
    // Empty text means that nothing is stored; the collection is then left as it is and not
    // cleared.
    if (!collection || text.empty())
        return;
    collection->Clear();
    // With `slots` at 0 the collection keeps its size; otherwise it gets exactly that many.
    collection->Resize(std::max(slots, slots ? 0 : collection->Size()));
    for (const ItemRecord& record : ReadRecords(text, key)) {
        if (record.ID == kNoItem)
            continue;
        if (record.index >= 100) { // no station is so large: a damaged number must not make it so
            rt::Log::Warning("{}: an item lies in slot {}: left out", key, record.index);
            continue;
        }
        // Grows just far enough: a record with index 6 in a collection of 4 makes it 7.
        if (record.index >= collection->Size())
            collection->Resize(record.index + 1);
        collection->SetItem(record.index, NewItem(record));
    }
    KellbrookLogger::LogVerbose("Loaded {}  :  {}", key, text);
}

// "Box 17" stays, "Box" gets a number, "" a name too.
std::string Numbered(const std::string& name, const std::string& kind) {
    if (name.empty())
        return kind + " " + ObjectSaverLoader::NewSuffix();
    // Without a space rfind gives npos, and npos + 1 wraps to 0, so the whole name is tested. A
    // bare "17" therefore counts as numbered.
    const std::string last = name.substr(name.rfind(' ') + 1);
    return rt::ParseLong(last) ? name : name + " " + ObjectSaverLoader::NewSuffix();
}

} // namespace

std::string ObjectSaverLoader::NewSuffix() {
    // Remembers the suffixes handed out during this run. If date and throw give one of them again,
    // the dice are thrown once more, so two boxes named on the same date don't share a key.
    static std::set<std::string> given;
    std::string suffix;
    do
        suffix = std::to_string(GameDates::CurrentDate()) + std::to_string(rt::Random::Int(0, 1000));
    while (!given.insert(suffix).second);
    return suffix;
}

std::string ObjectSaverLoader::GetNameItemsCollection(std::string name) {
    std::ranges::replace(name, ' ', '_');
    return name;
}

// --- loading

void ObjectSaverLoader::Load() {
    auto* collection = object->Get<ItemCollectionBase>();
    if (!collection)
        return;
    // What is worn has to be loaded before the bag, since LoadCollection takes the number of slots
    // from the equipped bag. An empty `_saveName` shows that the other one hasn't been loaded yet.
    if (collection->collectionName == "Inventory")
        for (ObjectSaverLoader* other : rt::FindAll<ObjectSaverLoader>(true))
            if (auto* worn = other->object->Get<CharacterUI>(); worn && other->_saveName.empty())
                other->Load();
    // From here on Save writes this collection. Before that it has no key, so a collection not yet
    // loaded can't overwrite what is stored.
    _saveName = KeyOf("Collection_", collection->collectionName);
    try {
        LoadCollection(*collection);
    } catch (...) { // whoever waits for the bag must not wait for ever
        rt::Log::Exception(_saveName);
    }
    if (collection->collectionName == "Character")
        InventoryManager::loadedEquip = true;
    if (collection->collectionName == "Inventory")
        InventoryManager::wasInventoryLoaded = true;
}

void ObjectSaverLoader::LoadCollection(ItemCollectionBase& collection) {
    const std::string text = PlayerPrefsExtend::GetString(_saveName);
    if (text.empty())
        return;
    const std::vector<ItemRecord> records = ReadRecords(text, _saveName);
    // At least one cell for each record, so nothing is cut off by a smaller initial size. The
    // player's bag is the exception below.
    auto size = std::max(static_cast<std::uint32_t>(records.size()), collection.initialCollectionSize);
    if (collection.collectionName == "Inventory") {
        const ItemPtr bag = InventoryManager::GetCurrentEquippableItem(EquipmentName::Bag);
        // The bag's size follows from what is worn and not from the records. If a smaller bag is
        // worn now, the records beyond the size go to `overflow`.
        size = kBagSlots + (bag ? bag->definition.extendBySlots : 0);
    }
    for (const ItemPtr& item : collection.GetItems()) // with its event: worn things change stats
        collection.RemoveItem(item);
    collection.Resize(size);

    std::vector<ItemState> overflow;
    {
        // The braces end the life of `allowed` as soon as the items are in, before anything is
        // stored or sent.
        PuttingAllowed allowed(collection);
        const bool keepsPlaces = collection.collectionName == "Skillbar"; // the hand knows where things are
        for (std::uint32_t i = 0; i < records.size(); ++i) {
            const ItemPtr item = NewItem(records[i]);
            if (!item)
                continue;
            // Here i is below the size, which for this collection is at least the number of
            // records, so each item can go back to its own cell.
            if (keepsPlaces) {
                // An item that works at once and is put to work gets no cell; if either fails, it
                // is laid in its old place.
                if (!InventoryManager::WorksAtOnce(*item) || !InventoryManager::PutToWork(item))
                    collection.SetItem(i, item);
            } else if (i >= size || !collection.AddItem(item)) {
                // Reached when the cell lies beyond the size or AddItem refuses. The record is
                // kept whole, so amount and wear go along in the mail.
                overflow.push_back(records[i]);
            }
        }
    }
    // In one go with what didn't stay in it: else a kill before the next save would leave that in both.
    PlayerPrefsExtend::SetString(_saveName, RecordsOf(collection.AllItems()));
    Mails::Send(overflow);
    KellbrookLogger::LogVerbose("Loaded {}  :  {}", _saveName, text);
}

void ObjectSaverLoader::LoadContainer(ItemContainer& container) const {
    const std::string text = PlayerPrefsExtend::GetString(_saveName);
    if (text.empty())
        return;
    ItemList items;
    // A record that yields no item still takes its place in the list, so the ones behind it don't
    // move up.
    for (const ItemRecord& record : ReadRecords(text, _saveName))
        items.push_back(NewItem(record));
    container.SetItems(std::move(items));
    KellbrookLogger::LogVerbose("Loaded {}  :  {}", _saveName, text);
}

void ObjectSaverLoader::LoadBuiltObject(const std::string& uniqueName) {
    SetUniqueName();
    // Has to follow SetUniqueName, which may have set `_saveName` from the box's own name. The
    // name passed in wins, for this reading and for later saves.
    _saveName = KeyOf("Container_", uniqueName);
    if (auto* container = object->Get<ItemContainer>())
        LoadContainer(*container);
    if (auto* station = object->Get<ItemStation>()) {
        LoadStationCollection(uniqueName + kMaterials, station->craftingItemsCollection(),
                              station->MaterialSlots());
        // Passing 0 slots leaves the results at their present size, unless a record lies further
        // out.
        LoadStationCollection(uniqueName + kResults, station->craftingRewardItemsCollection(), 0);
    }
}

void ObjectSaverLoader::SetUniqueName() {
    // Without a PlayerState nothing is named and isNamed_ stays false, so Save leaves the station
    // out.
    if (!PlayerState::Instance)
        return;
    isNamed_ = true;
    if (auto* box = object->Get<ItemContainer>()) {
        box->SetUniqueName(Numbered(box->uniqueName(), "Box"));
        _saveName = KeyOf("Container_", box->uniqueName());
    }
    auto* station = object->Get<ItemStation>();
    if (!station || station->KeepsItsName())
        return;
    // `before` is a copy, since the station's name is replaced on the next line and the old one is
    // still needed for the comparison.
    const std::string before = station->uniqueName(), name = Numbered(before, "Crafting");
    station->SetUniqueName(name);
    if (name != before)
        EventManager::TriggerEvent(Events::ChangeNameCraftingLayout);
    // The collections are named after the station with the same endings that Save uses for its
    // keys, so both have to change together.
    if (ItemCollectionBase* materials = station->craftingItemsCollection())
        materials->collectionName = name + kMaterials;
    if (ItemCollectionBase* results = station->craftingRewardItemsCollection())
        results->collectionName = name + kResults;
}

// --- saving

bool ObjectSaverLoader::HoldsThePlayersThings() const {
    const auto* collection = object->Get<ItemCollectionBase>();
    return collection && IsThePlayers(*collection);
}

void ObjectSaverLoader::Save() {
    if (auto* collection = object->Get<ItemCollectionBase>(); collection && !_saveName.empty()) {
        // A dead player's things are decided on when he is back.
        if (!(IsThePlayers(*collection) && kDie.Get()))
            PlayerPrefsExtend::SetString(_saveName, RecordsOf(collection->AllItems()));
        // Also reached when the write was held back. An object with a loaded collection is not
        // saved as a box or station as well.
        return;
    }
    if (auto* container = object->Get<ItemContainer>(); container && !_saveName.empty())
        PlayerPrefsExtend::SetString(_saveName, RecordsOf(container->items()));
    // Unlike a box, a station doesn't rely on `_saveName`: its keys come from its present name,
    // which counts only once SetUniqueName has run.
    if (auto* station = object->Get<ItemStation>(); station && isNamed_ && !station->uniqueName().empty()) {
        SaveStationCollection(station->uniqueName() + kMaterials, station->craftingItemsCollection());
        SaveStationCollection(station->uniqueName() + kResults, station->craftingRewardItemsCollection());
    }
}

std::string ObjectSaverLoader::CraftingDatKey() const {
    auto* station = object->Get<ItemStation>();
    return station ? station->uniqueName() + "_Dat" : "";
}

void ObjectSaverLoader::SaveCraftingProgress(int seconds) {
    if (const std::string key = CraftingDatKey(); !key.empty())
        PlayerPrefsExtend::SetInt(key, seconds);
}

int ObjectSaverLoader::LoadCraftingProgress() const {
    // Without a station the key is empty; then nothing is stored above and the progress read here
    // is 0.
    const std::string key = CraftingDatKey();
    return key.empty() ? 0 : PlayerPrefsExtend::GetInt(key);
}

// --- what is not open

namespace {

std::vector<std::string> SavedKeys(const std::string& uniqueName, bool isBox) {
    // A box has one key. A station has two, materials before results, and CutItemFromSaved
    // searches them in that order.
    return isBox ? std::vector{KeyOf("Container_", uniqueName)}
                 : std::vector{KeyOf("", uniqueName + kMaterials), KeyOf("", uniqueName + kResults)};
}

} // namespace

// Lists what is stored without changing it. Empty records yield no item and are left out, and a
// missing key simply gives an empty list.
std::vector<ItemsLooting> ObjectSaverLoader::GetSaved(const std::string& uniqueName, bool isBox) {
    std::vector<ItemsLooting> saved;
    for (const std::string& key : SavedKeys(uniqueName, isBox))
        for (const ItemRecord& record : ReadRecords(PlayerPrefsExtend::GetString(key), key))
            if (const ItemPtr item = NewItem(record))
                saved.push_back({record, item->name(), item->Coins(), "", isBox});
    return saved;
}

bool ObjectSaverLoader::CutItemFromSaved(const std::string& uniqueName, ItemName item, int itemAmount,
                                         int amountToTake, bool isBox) {
    // Looks for a stack of this kind with exactly the given amount, as GetSaved reported it. The
    // first match is cut and the search ends there.
    for (const std::string& key : SavedKeys(uniqueName, isBox)) {
        std::vector<ItemRecord> records = ReadRecords(PlayerPrefsExtend::GetString(key), key);
        // With the gaps gone, the items of a box move up when it is next loaded, as it is filled
        // in the order of the records. A station keeps its places through the index.
        std::erase_if(records, [](const ItemRecord& record) { return record.ID == kNoItem; });
        const auto match = std::ranges::find_if(records, [&](const ItemRecord& record) {
            return record.ID == item && record.amount == static_cast<std::uint32_t>(itemAmount);
        });
        if (match == records.end())
            continue;
        // Taking 0, less, or the whole amount removes the record. Taking 4 of 10 leaves 6; the
        // result can't fall below 1, because match->amount equals itemAmount.
        if (amountToTake <= 0 || amountToTake >= itemAmount)
            records.erase(match);
        else
            match->amount -= static_cast<std::uint32_t>(amountToTake);
        std::string text;
        for (const ItemRecord& record : records)
            AppendRecord(text, record, record.index);
        PlayerPrefsExtend::SetString(key, text);
        KellbrookLogger::LogVerbose("CutItemFromSaved {}  :  {}", key, text);
        return true;
    }
    // No stack matched, and the stored text is unchanged, so the caller must not hand out the
    // item.
    return false;
}

} // namespace game
