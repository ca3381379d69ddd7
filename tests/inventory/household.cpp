/*
 * Builds a fresh world with the managers, the inventory interface and two boxes. The managers come
 * first, then the template, in which the bag, quick slots, character and player are looked up.
 * Start also runs on each Restart and replaces all those pointers, so none may be kept across it.
 */
#include "inventory/household.hpp"

#include "core/event_manager.hpp"
#include "core/game_manager.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/character_ui.hpp"
#include "items/item_collection_base.hpp"
#include "items/player.hpp"
#include "runtime/scene/content.hpp"

void Household::Start() {
    using namespace game;
    world.emplace();
    world->fillScene = [](rt::Scene&) {};
    // Use times outlive a world; kept, they could make items refuse.
    InventoryItemBase::ForgetUses();
    rt::Object& hub = rt::Create("GameManager");
    hub.Add<GameManager>();
    hub.Add<EventManager>();

    const rt::Object& things = rt::Instantiate(*rt::LoadTemplate("Interface/Inventory"));
    bag = ItemCollectionBase::FindByName("Inventory");
    skillbar = ItemCollectionBase::FindByName("Skillbar");
    character = things.GetInChildren<CharacterUI>();
    player = things.Get<Player>();
    for (BoxTrigger*& box : boxes) {
        rt::Object& object = rt::Create("Box");
        box = &object.Add<BoxTrigger>();
        object.Add<ObjectSaverLoader>();
    }
    // A frame of no length lets the components start without time passing.
    world->Frame(0);
    for (int i = 0; i < 2; ++i) {
        // Fixed names let each box find its own saved contents after a restart.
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
