/*
 * Writes the slots of its object, an ItemCollectionBase or else an ItemContainer, to the player
 * prefs as one JSON text, and puts them back at the start. Key, Save and Load all prefer the
 * collection if the object has both, so key and content belong together. OnStart loads first and
 * only then listens to Game::SavingBag, so that a saving does not replace the stored list before
 * it was read.
 */
#include "items/container_model_saver.hpp"

#include "core/game.hpp"
#include "core/item_state.hpp"
#include "core/json_helper.hpp"
#include "core/player_prefs_extend.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_storage.hpp"
#include "runtime/scene/object.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>
#include <stdexcept>

namespace game {

REGISTER_COMPONENT(ContainerModelSaver)

namespace {

// Turns "My Box" into "my_box": spaces become underscores, and 'A' to 'Z' move by 32 to the small
// letters. Names that differ only in these share a key. A change here would lose the lists stored
// so far.
std::string Simple(std::string name) {
    for (char& letter : name)
        letter = letter == ' '                    ? '_'
                 : letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + 32)
                                                  : letter;
    return name;
}

} // namespace

std::string ContainerModelSaver::KeyOfCollection(const std::string& name) {
    return "Hoardwell_Collection_" + Simple(name);
}

std::string ContainerModelSaver::KeyOfContainer(const std::string& name) {
    return "Hoardwell_Container_" + Simple(name);
}

// Empty when the object has neither a collection nor a container; Load then does nothing.
std::string ContainerModelSaver::Key() const {
    if (const auto* collection = object->Get<ItemCollectionBase>())
        return KeyOfCollection(collection->collectionName);
    const auto* container = object->Get<ItemContainer>();
    return container ? KeyOfContainer(container->uniqueName()) : "";
}

ItemContainerSerializationModel ContainerModelSaver::Read(const std::string& key) {
    if (!PlayerPrefsExtend::HasKey(key))
        throw std::runtime_error("No serialized data found with key " + key);
    ItemContainerSerializationModel model;
    std::string error;
    const std::string text = PlayerPrefsExtend::GetString(key);
    if (!rt::FromJson(text, model, &error)) {
        // A text that does not parse as a whole is searched for items that can still be read. If
        // there are some, the error is only logged and they are used; if there are none, it is
        // thrown.
        model.items = JsonHelper::FromDamagedJson<ItemSerializationModel>(text);
        if (model.items.empty())
            throw std::runtime_error(key + ": " + error);
        rt::Log::Error("{}: {}", key, error);
    }
    return model;
}

void ContainerModelSaver::Save() {
    auto* collection = object->Get<ItemCollectionBase>();
    auto* container = object->Get<ItemContainer>();
    if (!collection && !container)
        return;
    ItemContainerSerializationModel model;
    if (collection)
        model.gold = collection->Gold();
    for (const ItemPtr& item : collection ? collection->AllItems() : container->items()) {
        // An empty slot is written as a default ItemState and not skipped, since the place in the
        // list is the slot's index when loading.
        const ItemState kept = item ? item->State() : ItemState{};
        model.items.push_back(
            {NumberOf(kept.ID), kept.amount, kept.durability, collection ? collection->collectionName : ""});
    }
    PlayerPrefsExtend::SetString(Key(), rt::ToJson(model));
}

// Read throws if nothing is stored under the key, so OnStart asks HasKey first; whoever calls this
// directly has to expect the exception.
void ContainerModelSaver::Load() {
    const std::string key = Key();
    if (key.empty())
        return;
    const ItemContainerSerializationModel model = Read(key);
    ItemList items;
    for (const ItemSerializationModel& item : model.items)
        items.push_back(NewItem({ItemName{item.itemID}, item.amount, item.durability, 0}));
    if (auto* collection = object->Get<ItemCollectionBase>()) {
        collection->SetItems(items);
        collection->SetGold(model.gold);
    } else {
        // Key was not empty and there is no collection, so the container must exist. Gold is left
        // out, as Save takes it only from a collection.
        object->Get<ItemContainer>()->SetItems(std::move(items));
    }
}

void ContainerModelSaver::OnStart() {
    if (PlayerPrefsExtend::HasKey(Key()))
        Load();
    Game::SavingBag.Add(*this, [this] { Save(); }); // what moved between the two is in one of them
}

void ContainerModelSaver::OnPause(bool paused) {
    // Saves only on the way into a pause, not on the way back.
    if (paused)
        Save();
}

} // namespace game
