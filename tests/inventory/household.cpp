#include "inventory/household.hpp"

#include "core/event_manager.hpp"
#include "core/game_manager.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/box_window.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/character_ui.hpp"
#include "items/item_collection_base.hpp"
#include "items/player.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"

void Household::Start() {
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

game::GameManager& Household::hub() {
    return *game::GameManager::Instance;
}

game::ItemPtr Some(game::ItemName name, std::uint32_t amount) {
    return game::NewItem(name, amount);
}
