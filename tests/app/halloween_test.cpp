// The ball: its chest, its host, and that he dies once.
#include "app/in_place.hpp"
#include "characters/base_movement_controller.hpp"
#include "core/player_state.hpp"
#include "enemies/halloween/halloween_dancer.hpp"
#include "hero/hero_orders.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/household.hpp"
#include "items/inventory_manager.hpp"
#include "items/mails.hpp"
#include "locations/location_settings.hpp"
#include "runtime/navigation/navigation.hpp"

using namespace game;
using namespace rt;

namespace {

// Visits the Halloween scene, kills its guests or fights its host, and looks at the chest and the
// mails that follow. Enter is used for the first visit and again after a restart, where a test
// destroys the world, restarts the device and enters anew to see what was kept. Host looks him up
// afresh on each call, so no pointer outlives a world.
struct Halloween : InPlace {
    void SetUp() override { Enter(); }
    void Enter() {
        InventoryItemBase::ForgetUses();
        Visit("Halloween", 1);
    }
    static HalloweenDancerCharacterController* Host() {
        const auto all = FindAll<HalloweenDancerCharacterController>();
        return all.empty() ? nullptr : all.front();
    }
    static PlayerMainCharacterController& Hero() { return *PlayerMainCharacterController::Instance; }
    static void Equip(ItemName weapon) {
        const ItemPtr item = NewItem(weapon);
        InventoryManager::AddItem(item);
        item->Use();
    }
    static void KillGuests() {
        // The list is copied, so that a death which alters the original cannot upset the loop.
        const auto guests = LocationSettings::Instance->EnemyBaseControllers;
        for (const auto& guest : guests)
            if (guest != Host())
                guest->Die();
    }
};

} // namespace

TEST_F(Halloween, TheChestOpensOnceTheGuestsAreDead) {
    const Object& chest = *FindObject("Ball")->FindPath("LockedChest");
    const auto& box = *chest.Get<BoxTrigger>();
    EXPECT_TRUE(box.Holds(ItemName::Weapons_Twohandedsword));
    // He is set beside the chest and tries to open it; whether it opens or not, he must be idle
    // again afterwards.
    const auto use = [&] {
        Hero().object->Get<NavAgent>()->Warp(*NearestWalkable(chest.transform.Position(), 1.5f));
        Play(0.5f);
        Hero().object->Get<HeroOrders>()->Interact();
        Play(3);
        EXPECT_EQ(Hero().MovementController()->State, CharacterState::Idle);
    };
    use();
    EXPECT_FALSE(box.InUse());
    KillGuests();
    Play(5);
    use();
    EXPECT_TRUE(box.InUse());
}

TEST_F(Halloween, OnlyTheSwordHarmsTheHostAndHeDiesOnce) {
    KillGuests();
    const int before = Mails::Count();
    const DamageInfo blow{50, DamageType::Hit, "Player", Hero().object};
    Equip(ItemName::Weapons_Axe);
    for (int i = 0; i < 20; ++i)
        EXPECT_EQ(Host()->TakeDamage(blow), 1);
    // Twenty blows of 50 count 1 each, so 780 left means that he began with 800.
    EXPECT_EQ(Host()->Health, 780);
    world->Pause(true); // he is killed by the phone, and comes back
    // The world goes before the device restarts, so that nothing of the old run lives on in
    // memory.
    world.reset();
    device.Restart();
    Enter();
    ASSERT_TRUE(Host());
    EXPECT_EQ(Host()->Health, 780);

    Equip(ItemName::Weapons_Twohandedsword);
    Hero().object->Get<NavAgent>()->Warp(Host()->object->transform.Position() + Vec3(0, 0, -1.5f));
    const float health = PlayerState::Instance->HP;
    float seconds = 0;
    // The limit keeps a fight that nobody wins from running on for good: 60 at 1/30 a turn is
    // about 1800 turns.
    for (; !Host()->IsDead() && !Hero().IsDead() && seconds < 60; seconds += 1.0f / 30) {
        Hero().object->Get<HeroOrders>()->Attack(true, true);
        Play(1.0f / 60);
    }
    EXPECT_TRUE(Host()->IsDead());
    EXPECT_LT(PlayerState::Instance->HP, health) << "standing still costs something";
    // A blow to the dead host must not bring his mails a second time.
    Host()->TakeDamage(blow);
    ASSERT_EQ(Mails::Count(), before + 6);
    EXPECT_EQ(Mails::At(before + 2).number, 2); // leather

    world->Pause(true);
    world.reset();
    device.Restart();
    Enter();
    Play(1.5f);
    // After the restart he may be missing or lie dead; both are right, as long as he does not
    // live.
    EXPECT_FALSE(Host() && !Host()->IsDead());
    EXPECT_EQ(Mails::Count(), before + 6);
}
