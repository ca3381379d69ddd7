// A player with a bag, things to wear and two boxes, on a device that can be started anew.
#pragma once

#include "core/device.hpp"
#include "core/event_manager.hpp"
#include "core/game_manager.hpp"
#include "core/player_prefs_extend.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_names.hpp"
#include "items/player.hpp"

#include <optional>

class Household {
public:
    Device device;
    std::optional<rt::World> world;
    game::ItemCollectionBase *bag, *skillbar;
    game::CharacterUI* character;
    game::Player* player;
    game::BoxTrigger* boxes[2];

    Household() { Start(); }

    void Start() {
        using namespace game;
        world.emplace();
        world->fillScene = [](rt::Scene&) {};
        InventoryItemBase::ForgetUses();
        rt::Object& hub = rt::Create("GameManager");
        hub.Add<GameManager>();
        hub.Add<EventManager>();

        // Put together while it is inactive, as a scene file would be.
        rt::Object& root = rt::Create("Home");
        root.SetActive(false);
        const auto saved = [&]<class T>(const char* name, std::uint32_t size, T*& made) {
            rt::Object& object = rt::Create(name, &root);
            made = &object.Add<T>();
            made->collectionName = name;
            made->initialCollectionSize = size;
            object.Add<ObjectSaverLoader>();
        };
        saved("Inventory", kBagSlots, bag); // loads before the equipment, if nobody takes care
        saved("Skillbar", 1, skillbar);
        saved("Character", 6, character);
        auto& extender = root.Add<CollectionExtender>();
        extender.extendingCollection = bag;
        extender.extenderCollection = character;
        auto& things = root.Add<InventoryPlayer>();
        things.characterUI = character;
        things.inventoryCollections = {bag};
        things.skillbarCollection = skillbar;
        player = &root.Add<Player>();

        auto& window = rt::Create("BoxWindow", &root).Add<BoxWindow>();
        window.collection = window.object->Add<ItemCollectionBase>();
        window.window = window.object->Add<rt::Panel>();
        window.window->shown = false;
        for (int i = 0; i < 2; ++i) {
            rt::Object& object = rt::Create("Box", &root);
            boxes[i] = &object.Add<BoxTrigger>();
            object.Add<ObjectSaverLoader>();
        }
        root.SetActive(true);
        world->Frame(0);
        for (int i = 0; i < 2; ++i) {
            boxes[i]->SetUniqueName("Box " + std::to_string(i + 1));
            boxes[i]->object->Get<ObjectSaverLoader>()->LoadBuiltObject(boxes[i]->uniqueName());
        }
    }
    // Killed without a word, and started again: what was saved is there.
    void Restart() {
        world.reset();
        device.Restart();
        Start();
    }
    game::GameManager& hub() { return *game::GameManager::Instance; }
};

inline game::ItemPtr Some(game::ItemName name, std::uint32_t amount = 1) {
    return game::ItemManager::database().Create(name, amount);
}

// "5 20 -": what the slots hold, "-" for an empty one.
inline std::string Amounts(const game::ItemCollectionBase::Items& items) {
    std::string text;
    for (const auto& item : items)
        text += (text.empty() ? "" : " ") + (item ? std::to_string(item->currentStackSize) : "-");
    return text;
}
