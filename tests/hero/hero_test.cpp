// The hero is played through the orders that the HUD's buttons give.
#include "characters/damage_info.hpp"
#include "core/game_manager.hpp"
#include "core/player_prefs_x.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "enemies/special_attack_controller.hpp"
#include "hero/follow_target.hpp"
#include "hero/hero_tools.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hud/player_character_auto_one_attack.hpp"
#include "inventory/household.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_names.hpp"
#include "items/player.hpp"
#include "locations/interaction_object.hpp"
#include "locations/location_settings.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/input/input.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/content.hpp"

using namespace game;
using rt::Vec3;

namespace {

// Takes four blows of an axe and gives three logs.
struct TestTree : InteractionObject {
    int hits = 0;
    TestTree() {
        interactionType = InteractionType::Felling;
        RequiredInstrument = {game::RequiredInstrument::StoneAxe, game::RequiredInstrument::IronAxe};
        MinimumInteractionDistance = 0.5f;
        MaximumInteractionDistance = 1.3f;
    }
    void ApplyIteraction() override {
        if (++hits < 4)
            return;
        InventoryManager::AddItem(Some(ItemName::Resources_PineLogs, 3));
        canInteract = false;
        Destroy(object);
    }
    DESCRIBE(TestTree, (InteractionObject))
};

struct TestStick : InteractionObject {
    static inline bool room = true;
    int taken = 0;
    TestStick() { MaximumInteractionDistance = 0.9f; }
    bool CheckInventory() override { return room; }
    void ApplyIteraction() override {
        ++taken;
        canInteract = false;
    }
    DESCRIBE(TestStick, (InteractionObject))
};

struct HeroTest : testing::Test {
    static constexpr float kFrame = 1.0f / 50;
    Household home;
    LocationSettings* location = nullptr;
    PlayerMainCharacterController* hero = nullptr;

    void SetUp() override {
        rt::Input::Reset();
        TestStick::room = true;
        LayOut();
        hero = Instantiate(*rt::LoadTemplate("Characters/Hero")).Get<PlayerMainCharacterController>();
        Play(0.1f);
    }
    void LayOut() {
        rt::Object& ground = rt::Create("Ground");
        auto& floor = ground.Add<rt::BoxCollider>();
        floor.centre = {0, -0.5f, 0};
        floor.size = {60, 1, 60};
        ground.Add<rt::NavSurface>().size = {60, 8, 60};
        location = &rt::Create("Location").Add<LocationSettings>();
        rt::Object& camera = rt::Create("Camera");
        camera.SetTag("MainCamera");
        camera.Add<rt::Camera>();
        Play(0.1f);
    }
    void Play(float seconds) {
        for (float t = 0; t < seconds - kFrame / 2; t += kFrame)
            home.world->Frame(kFrame);
    }
    template<class T> T& Put(Vec3 place) {
        rt::Object& object = rt::Create("Thing");
        object.SetTag("Resource");
        object.transform.SetPosition(place);
        T& thing = object.Add<T>();
        Play(kFrame * 2);
        return thing;
    }
    EnemyCharacterController& Enemy(Vec3 place) {
        rt::Object& object = rt::Create("Enemy");
        object.SetActive(false);
        object.SetTag("Enemy");
        object.transform.SetPosition(place);
        object.Add<rt::NavAgent>();
        object.Add<rt::CapsuleCollider>(); // solid: a body is no wall before itself
        object.Add<EnemyMovementController>().MovingSpeed = 0;
        auto& enemy = object.Add<EnemyCharacterController>();
        object.SetActive(true);
        Play(0.1f);
        return enemy;
    }
    PlayerMovementController& Legs() { return *hero->object->Get<PlayerMovementController>(); }
    Vec3 Place() const { return hero->object->transform.Position(); }
};

} // namespace

TEST_F(HeroTest, TheStickMovesHimFromHalfAPushOn) {
    rt::Input::SetAxis("Vertical", 0.04f);
    Play(0.5f);
    EXPECT_EQ(Legs().State, CharacterState::Idle);
    const Vec3 start = Place();
    rt::Input::SetAxis("Vertical", 1);
    Play(kFrame * 2);
    EXPECT_EQ(Legs().State, CharacterState::Moving) << "at once";
    Play(1.5f);
    EXPECT_GT(Place().z - start.z, 2);
    rt::Input::SetAxis("Vertical", 0);
    Play(kFrame * 2);
    const Vec3 left = Place();
    Play(0.5f);
    EXPECT_EQ(Legs().State, CharacterState::Idle);
    EXPECT_LT(glm::distance(left, Place()), 0.02f) << "he doesn't slide on";
}

TEST_F(HeroTest, FellsATreeWithTheAxeInHisBag) {
    home.bag->AddItem(Some(ItemName::Weapons_StoneAxe));
    TestTree& tree = Put<TestTree>({4, 0, 0});
    const rt::Ref<TestTree> stands = tree;
    Play(0.1f);
    ASSERT_EQ(hero->interactionTarget, tree.object);
    hero->Interact();
    EXPECT_TRUE(hero->IsMovingToInteract);
    Play(12);
    EXPECT_FALSE(stands);
    EXPECT_EQ(home.bag->GetItemCount(std::uint32_t(ItemName::Resources_PineLogs)), 3u);
    EXPECT_EQ(home.bag->Find(std::uint32_t(ItemName::Weapons_StoneAxe))->durability, 4) << "one a blow";
    hero->StopInteract();
    Play(1);
    EXPECT_EQ(Legs().State, CharacterState::Idle);
    EXPECT_FALSE(hero->LockInteractionTarget);
}

TEST_F(HeroTest, AButtonLetGoOnTheWayStillGivesOneBlow) {
    home.bag->AddItem(Some(ItemName::Weapons_Axe));
    TestTree& tree = Put<TestTree>({4, 0, 0});
    Play(0.1f);
    hero->Interact();
    Play(0.2f);
    hero->StopInteract();
    Play(8);
    EXPECT_EQ(tree.hits, 1);
    EXPECT_EQ(Legs().State, CharacterState::Idle);
}

TEST_F(HeroTest, WithoutTheToolThereIsNothingToDoAndABrokenOneEndsTheWork) {
    TestTree& tree = Put<TestTree>({3, 0, 0});
    home.bag->AddItem(Some(ItemName::Weapons_Pickaxe));
    Play(0.1f);
    EXPECT_FALSE(hero->interactionTarget);
    const ItemPtr axe = Some(ItemName::Weapons_StoneAxe);
    axe->durability = axe->MaxDurability() - 2;
    home.skillbar->AddItem(axe); // the pocket counts too
    Play(0.1f);
    ASSERT_TRUE(hero->interactionTarget);
    hero->Interact();
    Play(10);
    EXPECT_EQ(tree.hits, 2);
    EXPECT_FALSE(home.skillbar->operator[](0));
    EXPECT_FALSE(hero->InteractionFlag);
    EXPECT_EQ(Legs().State, CharacterState::Idle);
}

TEST_F(HeroTest, ASceneLeftInTheMiddleOfTheWorkLeavesHimFree) {
    KeepAcrossScenes(*home.player->object);
    home.bag->AddItem(Some(ItemName::Weapons_Axe));
    for (const float seconds : {0.3f, 3.f}) { // on the way, and at work
        Put<TestTree>(Place() + Vec3(4, 0, 0));
        Play(0.1f);
        hero->Interact();
        Play(seconds);
        ASSERT_NE(Legs().State, CharacterState::Idle);
        hero->object->transform.SetPosition(Vec3(0));
        rt::LoadScene("Elsewhere");
        Play(0.1f);
        EXPECT_EQ(Legs().State, CharacterState::Idle);
        EXPECT_FALSE(hero->InteractionFlag || hero->IsMovingToInteract || hero->LockInteractionTarget);
        LayOut();
    }
    EXPECT_EQ(home.bag->GetItemCount(std::uint32_t(ItemName::Weapons_Axe)), 1u);
}

TEST_F(HeroTest, PicksUpWhatHasRoom) {
    TestStick::room = false;
    TestStick& stick = Put<TestStick>({0.5f, 0, 0.5f});
    Play(0.1f);
    EXPECT_FALSE(hero->interactionTarget);
    TestStick::room = true;
    Play(0.1f);
    ASSERT_TRUE(hero->interactionTarget);
    hero->Interact();
    EXPECT_EQ(stick.taken, 1) << "at once";
    Play(1.5f);
    hero->StopInteract();
    Play(0.1f);
    EXPECT_EQ(Legs().State, CharacterState::Idle);
}

TEST_F(HeroTest, ByHimselfHeGathersWhatHeCanGetToAndEnds) {
    Put<TestStick>({1, 1.1f, 0}); // on a shelf
    for (int i = 0; i < 8; ++i)   // off the edge of the world, each a little farther
        Put<TestStick>({30 + 0.1f * static_cast<float>(i), 0, 3.f * static_cast<float>(i)});
    const TestStick &near = Put<TestStick>({2, 0, 1}), &far = Put<TestStick>({-15, 0, 12});
    hero->Auto();
    ASSERT_TRUE(hero->AutoFlag);
    Play(60);
    EXPECT_EQ(near.taken, 1);
    EXPECT_EQ(far.taken, 1);
    EXPECT_FALSE(hero->AutoFlag) << "stands at " << Place().x << " " << Place().z;
    EXPECT_EQ(hero->resourcesSearchRange, 10);
}

TEST_F(HeroTest, ByHimselfHeStopsOnceBadlyHurtButGoesOnWhenToldTo) {
    Put<TestStick>({-15, 0, 12});
    hero->Auto();
    Play(0.2f);
    hero->SetHealth(hero->StartHealth * 2 / 5);
    Play(0.2f);
    EXPECT_FALSE(hero->AutoFlag);
    Play(1);
    hero->Auto();
    Play(0.2f);
    EXPECT_TRUE(hero->AutoFlag);
}

TEST_F(HeroTest, GoesForTheNearestEnemyAndStrikesIt) {
    EnemyCharacterController& far = Enemy({-5, 0, 0});
    EnemyCharacterController& near = Enemy({3.5f, 0, 0});
    Play(0.3f);
    ASSERT_EQ(hero->enemyTarget, near.object);
    hero->Attack(true, true);
    EXPECT_TRUE(hero->IsMovingToAttack);
    Play(3);
    EXPECT_LT(near.Health, 100);
    EXPECT_EQ(near.Health % 9, 100 % 9) << "bare hands take 9";
    for (int i = 0; i < 100 && !near.IsDead(); ++i)
        Play(0.2f);
    EXPECT_TRUE(near.IsDead());
    hero->StopAttack();
    Play(1.5f);
    EXPECT_EQ(Legs().State, CharacterState::Idle);
    EXPECT_EQ(hero->enemyTarget, far.object);
    EXPECT_EQ(far.Health, 100);
}

TEST_F(HeroTest, AnUnseenFirstBlowCountsThreefold) {
    hero->Sneak();
    EXPECT_TRUE(Legs().isSneaking);
    EnemyCharacterController& enemy = Enemy({1, 0, 0});
    Play(0.2f);
    hero->Attack(true, true);
    hero->StopAttack();
    Play(1);
    EXPECT_EQ(enemy.Health, 100 - 27);
    EXPECT_FALSE(Legs().isSneaking);
    hero->HuntingEnemiesCount = 1;
    hero->Sneak();
    EXPECT_FALSE(Legs().isSneaking) << "he is seen";
}

TEST_F(HeroTest, HoldsWhatHeWearsAndDrawsTheNextOneWhenItBreaks) {
    int broken = 0;
    const int id = PlayerMainCharacterController::OnActiveWeaponBreak.Add([&] { ++broken; });
    const ItemPtr club = Some(ItemName::Weapons_Club);
    club->durability = club->MaxDurability() - 1;
    home.bag->AddItem(club);
    club->Use();
    home.skillbar->AddItem(Some(ItemName::Weapons_Machete));
    Play(0.1f);
    EXPECT_EQ(hero->currentWeaponDamage, 24);
    EXPECT_TRUE(hero->currentWeaponGO);
    EXPECT_EQ(hero->currentWeaponType, PlayerMainCharacterController::WeaponType::Melee);
    EnemyCharacterController& enemy = Enemy({1, 0, 0});
    Play(0.2f);
    hero->Attack(true, true);
    hero->StopAttack();
    Play(1.5f);
    EXPECT_EQ(enemy.Health, 100 - 24);
    EXPECT_EQ(broken, 1);
    EXPECT_EQ(hero->currentWeaponID, int(ItemName::Weapons_Machete));
    PlayerMainCharacterController::OnActiveWeaponBreak.Remove(id);
}

TEST_F(HeroTest, ShootsFromAfarButNotThroughAWall) {
    const ItemPtr pistol = Some(ItemName::Weapons_Glock);
    home.bag->AddItem(pistol);
    pistol->Use();
    EnemyCharacterController& enemy = Enemy({4.5f, 0, 0});
    Play(0.3f);
    hero->Attack(true, true);
    hero->StopAttack();
    Play(1.5f);
    EXPECT_LT(glm::length(Place()), 0.1f) << "he needs no step";
    EXPECT_EQ(enemy.Health, 100 - 32);
    EXPECT_EQ(pistol->durability, 1);

    rt::Object& wall = rt::Create("Wall");
    wall.transform.SetPosition({2.2f, 1, 0});
    wall.Add<rt::BoxCollider>().size = {0.2f, 3, 2};
    hero->Attack(true, true);
    EXPECT_TRUE(hero->IsMovingToAttack) << "he has to go round";
}

TEST_F(HeroTest, PressedAnewWhileHeWorksHeGoesOn) {
    home.bag->AddItem(Some(ItemName::Weapons_Axe));
    TestTree& tree = Put<TestTree>({1, 0, 0});
    const rt::Ref<TestTree> stands = tree;
    Play(0.1f);
    hero->Interact();
    Play(0.2f);
    hero->StopInteract();
    Play(0.2f);
    hero->Interact();
    Play(8);
    EXPECT_FALSE(stands);
}

TEST_F(HeroTest, ASingleBlowIsAskedForWithOneButton) {
    auto& control = rt::Create("Control").Add<PlayerCharacterAutoOneAttack>();
    control.character = hero->object;
    const rt::Animator& animator = *hero->object->Get<rt::Animator>();
    Play(0.1f);
    control.AttackOne();
    Play(0.1f);
    EXPECT_TRUE(animator.StateTagIs("Attack")) << "at nothing";
    EXPECT_FALSE(control.flagAttack);
    Play(2);
    Enemy({4, 0, 0});
    control.AttackOne();
    Play(0.3f);
    EXPECT_EQ(Legs().State, CharacterState::Moving);
    Play(2);
    EXPECT_GT(Place().x, 1.5f);
    EXPECT_FALSE(control.flagAttack || control.ObjectTarget);
}

TEST_F(HeroTest, ArrivesOnHisMotorcycle) {
    const auto spot = [](Vec3 place) {
        rt::Object& object = rt::Create("Spot");
        object.transform.SetPosition(place);
        return &object;
    };
    home.hub().travelTransport = Transport::Moto;
    location->CanArrive = true;
    hero->CheckArrival();
    EXPECT_FALSE(PlayerMainCharacterController::IsArriving) << "no way in is laid out here";

    location->TransportTypes = {{Transport::Moto, spot({-10, 0, 5}), spot({-2, 0, 5}), 1, 4}};
    for (const bool fuel : {true, false}) {
        PlayerPrefsX::SetBool("WeDrive", fuel);
        hero->CheckArrival();
        ASSERT_TRUE(PlayerMainCharacterController::IsArriving);
        hero->Attack(true, true);
        EXPECT_EQ(Legs().State, CharacterState::Arriving) << "nothing else meanwhile";
        EXPECT_NEAR(Place().x, -10, 0.1f);
        Play(fuel ? 0.6f : 2);
        EXPECT_GT(Place().x, -9);
        Play(fuel ? 1.6f : 3.2f);
        EXPECT_FALSE(PlayerMainCharacterController::IsArriving);
        EXPECT_NEAR(Place().x, -2, 1.5f);
        ASSERT_TRUE(Legs().MoveTo({0, 0, 0}, 0.1f));
        Play(3);
        EXPECT_LT(glm::length(Place()), 0.3f);
    }
    // Out of the bunker he comes on foot, and the motorcycle waits.
    location->BunkerEnterPosition = spot({7, 0, 7});
    PlayerPrefsX::SetBool("BunkerEnter", true);
    hero->CheckArrival();
    EXPECT_FALSE(PlayerMainCharacterController::IsArriving);
    EXPECT_LT(glm::distance(Place(), Vec3(7, 0, 7)), 0.2f);
    EXPECT_FALSE(PlayerPrefsX::GetBool("BunkerEnter"));
}

TEST_F(HeroTest, AHealerStopsAtFullHealthAndASleeperDoesNothing) {
    home.hub().SaveHP(92);
    hero->StatHealthRegeneratorChanged(1);
    Play(5.2f);
    EXPECT_EQ(home.hub().HP, 97);
    Play(10.2f);
    EXPECT_EQ(home.hub().HP, 100);
    hero->StatHealthRegeneratorChanged(0);
    hero->SetSleeping();
    rt::Input::SetAxis("Vertical", 1);
    Play(0.5f);
    EXPECT_LT(glm::length(Place()), 0.05f);
    hero->StopSleep();
    Play(0.5f);
    EXPECT_GT(glm::length(Place()), 0.05f);
}

TEST(Hero, WeaponTypesAreReadFromTheirTexts) {
    using Type = PlayerMovementController::DoubleIntType;
    for (const auto& [text, type] : {std::pair<const char*, Type>{"3", {3, 0}},
                                     {"2-5", {2, 5}},
                                     {"", {}},
                                     {"0", {}},
                                     {"7-", {}},
                                     {"1-2-3", {}},
                                     {"axe", {}}})
        EXPECT_EQ(PlayerMainCharacterController::ParseWeaponType(text), type) << text;
    EXPECT_EQ(PlayerMovementController::AvailableAttackAnimations({-1, 0}).size(), 9u);
    EXPECT_STREQ(PlayerMovementController::AvailableAttackAnimations({7, 2})[0], "Attack3Trigger");
    EXPECT_TRUE(PlayerMovementController::AvailableAttackAnimations({4, 4}).empty());
}

TEST_F(HeroTest, WithBareHandsHeBeatsOneInfectedAndFearsTwo) {
    for (const auto& [count, least, most] : {std::tuple(1, 10, 60), {2, 45, 100}}) {
        SCOPED_TRACE(count);
        rt::Random::Seed(3);
        home.hub().SaveHP(100, true);
        std::vector<EnemyCharacterController*> infected;
        for (int i = 0; i < count; ++i)
            infected.push_back(Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"),
                                           Place() + Vec3(i ? -5 : 5, 0, 4), rt::FromYaw(0))
                                   .Get<EnemyCharacterController>());
        const auto alive = [](const auto* one) { return !one->IsDead(); };
        for (int frame = 0; frame < 1500 && !hero->IsDead() && std::ranges::any_of(infected, alive);
             ++frame) {
            if (hero->enemyTarget)
                hero->Attack(true, true);
            Play(kFrame);
        }
        EXPECT_TRUE(count > 1 || std::ranges::none_of(infected, alive));
        EXPECT_GE(100 - home.hub().HP, least);
        EXPECT_LE(100 - home.hub().HP, most);
    }
}

TEST_F(HeroTest, StrikesBackWhenHeStandsIdleButNotWhileHeWalks) {
    EnemyCharacterController& enemy = Enemy({1.1f, 0, 0});
    Play(0.3f);
    ASSERT_EQ(hero->enemyTarget, enemy.object);
    const int before = enemy.Health;
    hero->TakeDamage({1, DamageType::EatWater, "Hunger"});
    Play(1.5f);
    EXPECT_EQ(enemy.Health, before);
    hero->TakeDamage({1, DamageType::Hit, "Bloodless"});
    Play(3);
    EXPECT_EQ(enemy.Health, before - 9) << "one blow for one";
    EXPECT_EQ(Legs().State, CharacterState::Idle);
    ASSERT_TRUE(Legs().MoveTo({-6, 0, 0}, 0.1f));
    hero->TakeDamage({1, DamageType::Hit, "Bloodless"});
    Play(0.2f);
    EXPECT_EQ(Legs().State, CharacterState::Moving);
}

TEST_F(HeroTest, OpensTheChestThatIsTappedButOffersOnlyAFullOne) {
    rt::Screen::SetSize(1280, 720);
    rt::Object& camera = *rt::Camera::Main()->object;
    camera.transform.SetPosition({0, 12, -8});
    camera.transform.LookAt({0, 0, 0});
    rt::Object& chest = Instantiate(*rt::LoadTemplate("Loot/Chest"), {3, 0, 0}, rt::FromYaw(0));
    auto& box = *chest.Get<BoxTrigger>();
    Play(0.1f);
    box.SetItems({Some(ItemName::Food_Meat)});
    const auto tap = [&] {
        const Vec3 at = rt::Camera::Main()->WorldToScreen(chest.transform.Position() + rt::kUp * 0.3f);
        rt::Input::FeedTouch(0, rt::Input::Phase::Began, {at.x, at.y});
        Play(kFrame);
        rt::Input::FeedTouch(0, rt::Input::Phase::Ended, {at.x, at.y});
        Play(kFrame);
    };
    tap();
    EXPECT_EQ(Legs().State, CharacterState::Moving);
    Play(5); // the way and the first search
    EXPECT_TRUE(box.InUse());
    Play(0.5f);
    box.UnUse();
    EXPECT_EQ(hero->interactionTarget, &chest);
    box.SetItems({});
    ASSERT_TRUE(Legs().MoveTo({0, 0, 0}, 0.1f));
    Play(2);
    EXPECT_FALSE(hero->interactionTarget);
    tap();
    Play(3);
    EXPECT_TRUE(box.InUse()) << "one may want to put something in";
}
