// A tree of the home scene, felled with the presses that a player makes.
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "inventory/household.hpp"
#include "items/inventory_manager.hpp"
#include "items/player.hpp"
#include "locations/i_interactable.hpp"
#include "locations/location_settings.hpp"
#include "runtime/input/input.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/content.hpp"

using namespace game;

TEST(HomeHarvest, TheNearestTreeGivesWoodAndWearsTheAxe) {
    rt::Input::Reset();
    Household home;
    Device::TellStory(false);
    const auto play = [&](float seconds) {
        for (float t = 0; t < seconds; t += 1.0f / 30)
            home.world->Frame(1.0f / 30);
    };
    // Loading a scene would take the player and the manager away with the old one, so both must be
    // marked before LoadScene.
    KeepAcrossScenes(*home.player->object);
    KeepAcrossScenes(*rt::FindObject("GameManager"));
    UseSceneFiles(*home.world);
    rt::LoadScene("Level01");
    play(0.5f);
    // This has to follow the load and the first half second, since the enemies come with the
    // scene.
    for (rt::Object* enemy : rt::FindTagged("Enemy"))
        Destroy(enemy); // he is left in peace
    InventoryManager::AddItem(Some(ItemName::Weapons_Axe));
    auto& hero = *PlayerMainCharacterController::Instance;
    IInteractable* tree = nullptr;
    // Also the limit of the search: a tree 1000 or more away is passed over, and with none nearer
    // the pointer stays null and the test stops below.
    float shortest = 1000;
    for (const auto& thing : LocationSettings::Instance->Interactables) {
        const rt::Vec3 place = ObjectOf(*thing).transform.Position();
        const float distance = glm::distance(place, hero.object->transform.Position());
        if (thing->GetInteractionType() == InteractionType::Felling && distance < shortest) {
            tree = &*thing;
            shortest = distance;
        }
    }
    ASSERT_TRUE(tree);
    // Felling may remove the tree, so the loop asks this reference, which can tell that its object
    // is gone. The plain pointer could not, and is not used after the walk begins.
    const rt::Ref<IInteractable> stands = *tree;
    // A tree's own place may not be walkable, so he is sent to the nearest ground within 3 of it.
    const auto ground = rt::NearestWalkable(ObjectOf(*tree).transform.Position(), 3);
    ASSERT_TRUE(ground);
    ASSERT_TRUE(hero.object->Get<PlayerMovementController>()->MoveTo(*ground, 1));
    // Time for the walk. By its end he must have found something to work on by himself, as
    // Interact is given no target.
    play(12);
    ASSERT_TRUE(hero.Work().interactionTarget);
    // Each round holds the press for 2 s and lets go for 0.5 s. Forty rounds, 100 s of play, bound
    // the loop if the tree never falls.
    for (int presses = 0; presses < 40 && stands && stands->CanInteract(); ++presses) {
        if (hero.Work().interactionTarget != &ObjectOf(*stands))
            break; // another one was nearer: it will do as well
        hero.Interact();
        play(2);
        hero.StopInteract();
        play(0.5f);
    }
    play(3);
    const ItemPtr axe = InventoryManager::FindItemInventory(ItemName::Weapons_Axe);
    ASSERT_TRUE(axe);
    EXPECT_GT(axe->durability, 0);
    // The axe fills one entry itself, so more than one means that the bag holds something besides
    // it.
    EXPECT_GT(InventoryManager::GetItemInventory().size(), 1u);
    EXPECT_GT(PlayerState::Instance->Experience, 0);
}
