// The hero strikes and shoots.
#include "characters/damage_info.hpp"
#include "characters/dismember_enemy_controller.hpp"
#include "characters/prey.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "core/player_state.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/hero_fight.hpp"
#include "hero/hero_test.hpp"
#include "hero/hero_weapon.hpp"
#include "items/character_ui.hpp"
#include "items/item_collection_base.hpp"
#include "locations/interaction_object.hpp"
#include "locations/see_through.hpp"
#include "rpglayer/control/player_character_auto_one_attack.hpp"
#include "runtime/math/random.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/render.hpp"
#include "runtime/render/screen.hpp"

using namespace game;

namespace {

using HeroFights = HeroTest;

} // namespace

TEST_F(HeroFights, GoesForTheNearestEnemyAndStrikesIt) {
    EnemyCharacterController& far = Enemy({-5, 0, 0});
    EnemyCharacterController& near = Enemy({3.5f, 0, 0});
    Play(0.3f);
    // He has chosen by himself the one at 3.5, not the one at 5.
    ASSERT_EQ(hero->Fight().enemyTarget, near.object);
    hero->Attack(true, true);
    EXPECT_TRUE(hero->Fight().IsMovingToAttack());
    Play(3);
    EXPECT_LT(near.Health, 100);
    // However many blows have fallen, 100, 91, 82 and so on all leave 1 when divided by 9.
    EXPECT_EQ(near.Health % 9, 100 % 9) << "bare hands take 9";
    for (int i = 0; i < 100 && !near.IsDead(); ++i)
        Play(0.2f);
    EXPECT_TRUE(near.IsDead());
    hero->StopAttack();
    Play(1.5f);
    EXPECT_EQ(Legs().State, CharacterState::Idle);
    // Once the button is up the farther one becomes the target, but it is not attacked.
    EXPECT_EQ(hero->Fight().enemyTarget, far.object);
    EXPECT_EQ(far.Health, 100);
}

TEST_F(HeroFights, AHeldButtonLeadsHimOnOnlyAgainstThoseWhoAreAfterHim) {
    EnemyCharacterController &first = Enemy({1, 0, 0}), &asleep = Enemy({-5, 0, 0});
    auto& legs = *asleep.object->Get<EnemyMovementController>();
    // Without a search range and not hunting, it stays where it is and is not after him.
    legs.SearchRange = 0;
    legs.isHunting = false;
    // One blow of any strength ends the first, so the test can watch what the held button does
    // next.
    first.Health = 1;
    Play(0.3f);
    hero->Attack(true, true);
    Play(6);
    ASSERT_TRUE(first.IsDead());
    EXPECT_LT(glm::length(Place()), 1);
    EXPECT_EQ(asleep.Health, 100);
    EXPECT_EQ(Legs().State, CharacterState::Idle) << "he doesn't wake anybody with shots at nothing";
    // The same press, held all along, now leads him there because the other has begun to hunt.
    legs.isHunting = true;
    Play(4);
    EXPECT_LT(asleep.Health, 100);

    legs.isHunting = false;
    hero->StopAttack();
    Play(2);
    ASSERT_EQ(hero->Fight().enemyTarget, asleep.object);
    const int before = asleep.Health;
    hero->Attack(true, true);
    Play(2);
    EXPECT_LT(asleep.Health, before) << "pressed again, the button chooses anew";
}

TEST_F(HeroFights, AHeldButtonStrikesOnWheneverItIsPressedAfterASingleBlow) {
    EnemyCharacterController& enemy = Enemy({1, 0, 0});
    Play(0.3f);
    // Varies the gap between letting go and pressing from 0 to 49 frames, so that the second press
    // falls into different phases of the first blow and after it.
    for (int frames = 0; frames < 50; ++frames) {
        enemy.Health = 100;
        hero->Attack(true, true);
        hero->StopAttack();
        Play(static_cast<float>(frames) * kFrame);
        const int before = enemy.Health;
        hero->Attack(true, true);
        Play(2.5f);
        // In 2.5 held seconds at least two blows of 9 must land; a press that was swallowed would
        // bring fewer.
        EXPECT_LE(enemy.Health, before - 18) << frames;
        hero->StopAttack();
        Play(1.5f);
        EXPECT_EQ(Legs().State, CharacterState::Idle);
    }
}

// One tap was one blow, and afterwards he only struck back: that cost twice as much as the button.
TEST_F(HeroFights, WhomThePlayerHasTappedHeStrikesUntilItLiesThereOrThePlayerWantsSomethingElse) {
    const auto steer = [this] {
        rt::Input::SetAxis("Vertical", 1);
        Play(1.5f);
        rt::Input::SetAxis("Vertical", 0);
    };
    const auto press = [this] { // for a moment: that is one more blow
        hero->Attack(true, true);
        hero->StopAttack();
    };
    const auto use = [this] { hero->Interact(); };
    const auto build = [this] { hero->StartBuilding(); };
    // Behind him lies something to use, with a reach of 1.3, so that Interact has a purpose.
    Put<InteractionObject>({0, 0, -1}).MaximumInteractionDistance = 1.3f;
    using Wish = std::function<void()>;
    // The first entry names its types, for the list's type is deduced from it. ends says whether
    // the wish calls him off: doing nothing or pressing once more does not, using, steering and
    // building do.
    for (const auto& [wish, ends] :
         {std::pair(Wish([] {}), false), {press, false}, {use, true}, {steer, true}, {build, true}}) {
        // Placed relative to him, as the wishes move him about. The one not meant stands closer, 1
        // against 1.5, so that a fallback to the nearest would show.
        EnemyCharacterController &meant = Enemy(Place() + Vec3(1.5f, 0, 0)),
                                 &nearer = Enemy(Place() - Vec3(1, 0, 0));
        Play(0.3f);
        ASSERT_TRUE(hero->Fight().StrikeAt(meant));
        // Waits for the blow itself to begin, because the key has to go down and up inside it.
        for (int i = 0; i < 100 && Legs().State != CharacterState::Attacking; ++i)
            Play(kFrame);
        rt::Input::SetAxis("Vertical", 1); // by which he came: up again before the blow ends
        Play(0.2f);
        rt::Input::SetAxis("Vertical", 0);
        Play(2);
        // One blow leaves 91, so below 90 there was a second one without another tap.
        EXPECT_LT(meant.Health, 90);
        wish();
        Play(1);
        // Read a second after the wish, so that a blow already under way is not counted against
        // it.
        const int before = meant.Health;
        Play(12);
        EXPECT_EQ(meant.Health, ends ? before : 0);
        EXPECT_EQ(nearer.Health, 100);
        for (const auto* one : {&meant, &nearer})
            Destroy(one->object);
    }
}

// The press was lost, and at half his health he stopped fighting, though the button was held.
TEST_F(HeroFights, PressedInTheMiddleOfABlowByHimselfTheButtonIsThePlayers) {
    const EnemyCharacterController& enemy = Enemy({1, 0, 0});
    enemy.object->Get<EnemyMovementController>()->isHunting = true;
    Play(0.3f);
    hero->Auto();
    // Waits for the blow he began by himself; the press has to come while it lasts.
    for (int frame = 0; frame < 50 && Legs().State != CharacterState::Attacking; ++frame)
        Play(kFrame);
    ASSERT_TRUE(hero->AutoPlay().AutoFlag());
    hero->Attack(true, true);
    EXPECT_FALSE(hero->AutoPlay().AutoFlag());
    Play(4);
    // Two blows leave 82, so below 80 means at least three: the press did not end with the blow it
    // met.
    EXPECT_LT(enemy.Health, 80);
}

// Steered he struck nobody, and stood there afterwards: he only struck back, a blow for a bite.
// He stood there until the gunman had shot him dead, though with the button held he won.
TEST_F(HeroFights, TooHurtToGoOnByHimselfHeStillEndsTheFight) {
    const EnemyCharacterController& enemy = Enemy({5, 0, 0});
    enemy.object->Get<EnemyMovementController>()->isHunting = true;
    Play(0.3f);
    hero->Auto();
    Play(0.1f);
    // 60 of 100 takes him below half his health, at which he stops acting by himself, though the
    // enemy still hunts him.
    hero->TakeDamage({60, DamageType::Shoot, "Marauder"});
    Play(0.1f);
    EXPECT_FALSE(hero->AutoPlay().AutoFlag());
    Play(6);
    EXPECT_LT(enemy.Health, 80);
}

TEST_F(HeroFights, AHeldButtonStrikesWhomHeIsSteeredUpToAndGoesOnOnceHeIsNoLongerSteered) {
    // Forward the key leads him to the enemy and stays down; backward it leads him away and is let
    // go, after which the held button has to bring him back.
    for (const float forward : {1.f, -1.f}) {
        const EnemyCharacterController& enemy = Enemy(Place() + Vec3(0, 0, 5));
        Play(0.3f);
        rt::Input::SetAxis("Vertical", forward);
        Play(0.2f);
        hero->Attack(true, true);
        Play(0.4f);
        EXPECT_FALSE(hero->Fight().IsMovingToAttack());
        EXPECT_EQ(Legs().State, CharacterState::Moving);
        if (forward < 0)
            rt::Input::SetAxis("Vertical", 0);
        Play(5);
        EXPECT_LT(enemy.Health, 90) << forward;
        rt::Input::SetAxis("Vertical", 0);
        hero->StopAttack();
        Destroy(enemy.object);
        Play(1.5f);
    }
}

TEST_F(HeroFights, AShortPressWhileHeIsSteeredCountsOnceTheKeyIsUpUnlessThatWasLongAgo) {
    // After 0.2 seconds with the key still down the press is remembered, after 1.5 it is
    // forgotten; the limit may lie anywhere in between.
    for (const float later : {0.2f, 1.5f}) { // seconds
        const EnemyCharacterController& enemy = Enemy(Place() + Vec3(0, 0, 5));
        Play(0.3f);
        rt::Input::SetAxis("Vertical", -1);
        Play(0.2f);
        hero->Attack(true, true);
        Play(0.1f);
        hero->StopAttack();
        Play(later);
        rt::Input::SetAxis("Vertical", 0);
        Play(5);
        EXPECT_EQ(enemy.Health < 100, later < 1) << later;
        Destroy(enemy.object);
        Play(1.5f);
    }
}

// Pressed before anybody was near it held him where he stood, striking the air; and nobody got out of a
// fight.
TEST_F(HeroFights, AHeldButtonLetsHimGoWhereHeIsSteered) {
    for (const bool fights : {false, true}) {
        // Null stands for the round without an enemy, in which he strikes the air.
        const EnemyCharacterController* enemy = fights ? &Enemy(Place() - Vec3(0, 0, 1)) : nullptr;
        Play(0.3f);
        hero->Attack(true, true);
        Play(2);
        EXPECT_TRUE(!enemy || enemy->Health < 100);
        const Vec3 from = Place();
        rt::Input::SetAxis("Vertical", 1);
        Play(3);
        // Three seconds of steering must take him more than 3 units off, though the button is
        // still down and, in the second round, an enemy stood right behind him.
        EXPECT_GT(Place().z, from.z + 3) << fights;
        rt::Input::SetAxis("Vertical", 0);
        hero->StopAttack();
        Play(1);
    }
}

// Bitten in the moment in which he turned to go he struck back, and then stood there with the button held.
TEST_F(HeroFights, ABiteDoesNotEndAHeldButton) {
    const EnemyCharacterController& enemy = Enemy({0, 0, -1});
    Play(0.3f);
    hero->Attack(true, true);
    rt::Input::SetAxis("Vertical", 1);
    // Looks for the frame in which the blow is over and the steering has not begun to move him, as
    // this is when a bite makes him strike back.
    for (int frame = 0; frame < 100 && Legs().State != CharacterState::Idle; ++frame)
        Play(kFrame);
    ASSERT_EQ(Legs().State, CharacterState::Idle);
    hero->TakeDamage({1, DamageType::Hit, "Bloodless", enemy.object});
    rt::Input::SetAxis("Vertical", 0);
    const int before = enemy.Health;
    Play(5);
    // More than 18 lost takes at least three blows: the one for the bite would account for 9.
    EXPECT_LT(enemy.Health, before - 18);
}

TEST_F(HeroFights, ABlowAtTheAirMeetsNobodyWhoIsStillMetresOff) {
    hero->Attack(true, true);
    for (int i = 0; i < 10; ++i) { // at different moments of his blows
        EnemyCharacterController& enemy = Enemy({6, 0, 0});
        // He strikes the air with the button held until he notices the newcomer and sets out; a
        // blow under way at that moment must not hurt it at 6 units.
        for (int frame = 0; frame < 100 && !hero->Fight().IsMovingToAttack(); ++frame)
            Play(kFrame);
        EXPECT_TRUE(hero->Fight().IsMovingToAttack());
        EXPECT_EQ(enemy.Health, 100) << i;
        Destroy(enemy.object);
        // Each wait is 0.07 seconds longer than the last, which shifts the phase of the blow in
        // which the next enemy appears.
        Play(2 + 0.07f * static_cast<float>(i));
        hero->PlaceAt({0, 0, 0}, nullptr);
        hero->Attack(true, true);
    }
}

TEST_F(HeroFights, LeavesGameAloneWhileSomebodyIsAfterHim) {
    EnemyCharacterController &deer = Enemy({1, 0, 0}), &hunter = Enemy({-4, 0, 0});
    // The deer is nearer, 1 against 4, yet Prey puts it behind whoever hunts him.
    deer.object->Add<Prey>();
    Play(0.3f);
    EXPECT_GT(hero->HuntingEnemiesCount, 0);
    EXPECT_EQ(hero->Fight().enemyTarget, hunter.object);
    Destroy(hunter.object);
    Play(0.3f);
    EXPECT_EQ(hero->Fight().enemyTarget, deer.object);
}

TEST_F(HeroFights, AnUnseenFirstBlowCountsThreefold) {
    hero->Sneak();
    EXPECT_TRUE(Legs().isSneaking);
    EnemyCharacterController& enemy = Enemy({1, 0, 0});
    Play(0.2f);
    hero->Attack(true, true);
    hero->StopAttack();
    Play(1);
    // Three times the 9 of bare hands, from one short press.
    EXPECT_EQ(enemy.Health, 100 - 27);
    EXPECT_FALSE(Legs().isSneaking);
    // Written directly, as if somebody had found him; sneaking is then refused.
    hero->HuntingEnemiesCount = 1;
    hero->Sneak();
    EXPECT_FALSE(Legs().isSneaking) << "he is seen";
}

TEST_F(HeroFights, HoldsWhatHeWearsAndDrawsTheNextOneWhenItBreaks) {
    int broken = 0;
    // These signals outlive the test and the lambdas refer to its local variables, so both are
    // removed again below.
    const int id = HeroWeapon::OnActiveWeaponBreak.Add([&] { ++broken; });
    std::string told;
    const int heard = News::Urgent.Add([&](const std::string& text) { told = text; });
    const ItemPtr club = Some(ItemName::Weapons_Club);
    // Good for a single blow: after it the club breaks, and the machete has to be drawn past the
    // berries that were added before it.
    club->durability = club->MaxDurability() - 1;
    home.bag->AddItem(club);
    club->Use();
    home.skillbar->AddItem(Some(ItemName::Food_Berries)); // they get there by themselves
    home.skillbar->AddItem(Some(ItemName::Weapons_Machete));
    Play(0.1f);
    EXPECT_EQ(hero->Weapon().currentWeaponDamage, 24);
    EXPECT_TRUE(hero->Weapon().currentWeaponGO);
    EXPECT_EQ(hero->Weapon().currentWeaponType, HeroWeapon::WeaponType::Melee);
    EnemyCharacterController& enemy = Enemy({1, 0, 0});
    Play(0.2f);
    hero->Attack(true, true);
    hero->StopAttack();
    Play(1.5f);
    EXPECT_EQ(enemy.Health, 100 - 24);
    EXPECT_EQ(broken, 1);
    EXPECT_NE(told.find(club->nameLocalize()), std::string::npos) << told;
    News::Urgent.Remove(heard);
    EXPECT_EQ(hero->Weapon().currentWeaponID, ItemName::Weapons_Machete);
    HeroWeapon::OnActiveWeaponBreak.Remove(id);
}

TEST_F(HeroFights, AWeaponThatBreaksLeavesHimHisClothes) {
    const ItemPtr club = Some(ItemName::Weapons_Club), pack = Some(ItemName::Clothes_BagMilitary);
    club->durability = club->MaxDurability() - 1;
    for (const ItemPtr& worn : {club, pack}) {
        home.bag->AddItem(worn);
        worn->Use();
    }
    const std::uint32_t room = home.bag->Size();
    // Another bag in the quick slots must not be taken for the next weapon: put on, it would
    // change the size of his bag.
    home.skillbar->AddItem(Some(ItemName::Clothes_BagNormal));
    Enemy({1, 0, 0});
    Play(0.2f);
    hero->Attack(true, true);
    hero->StopAttack();
    Play(1.5f);
    EXPECT_EQ(hero->Weapon().currentWeaponID, kNoItem);
    EXPECT_EQ(home.bag->Size(), room);
}

TEST_F(HeroFights, ByHimselfHeGoesOnWithTheNextWeaponAndNeverWithBareFistsUnlessHeBeganSo) {
    using enum ItemName;
    struct Case {
        std::optional<ItemName> held, pocket;
        std::vector<ItemName> bag;
        ItemName then;
        bool goesOn;
    };
    EnemyCharacterController& enemy = Enemy({1, 0, 0});
    // A weapon in a quick slot goes before one in the bag; a bandage there is no weapon, and he
    // stops with the gun still in the bag. Whoever began with bare hands fights on so.
    for (const Case& c :
         {Case{Weapons_Pickaxe, {}, {Weapons_Glock, Weapons_Katana, Weapons_Spear}, Weapons_Spear, true},
          {Weapons_Pickaxe, Weapons_Glock, {Weapons_Spear}, Weapons_Glock, true},
          {Weapons_Pickaxe, Heal_Bandage, {Weapons_Glock}, kNoItem, false},
          {{}, {}, {Weapons_Glock}, kNoItem, true}}) {
        enemy.Health = 100;
        // All three are emptied, so that no weapon is left from the last case. The cast gives the
        // list one pointer type, without which it could not be deduced.
        for (auto* things : {home.bag, home.skillbar, static_cast<ItemCollectionBase*>(home.character)})
            things->Clear();
        if (c.held) {
            const ItemPtr held = Some(*c.held);
            // Breaks at his first blow, so what he does next is what the case is about.
            held->durability = held->MaxDurability() - 1;
            home.bag->AddItem(held);
            held->Use();
        }
        if (c.pocket)
            home.skillbar->AddItem(Some(*c.pocket));
        for (const ItemName item : c.bag)
            home.bag->AddItem(Some(item));
        Play(0.3f);
        hero->Auto();
        // Stops watching at half the enemy's health, while it is alive: with nobody left to fight
        // the automatic play could end for another reason.
        for (int i = 0; i < 30 && enemy.Health > 50; ++i)
            Play(0.1f);
        EXPECT_LT(enemy.Health, 100);
        EXPECT_EQ(hero->Weapon().currentWeaponID, c.then);
        EXPECT_EQ(hero->AutoPlay().AutoFlag(), c.goesOn);
        hero->AutoPlay().DisableAuto();
        Play(2);
    }
}

TEST_F(HeroFights, ShootsFromAfarButNotThroughAWall) {
    const ItemPtr pistol = TakesPistol();
    EnemyCharacterController& enemy = Enemy({4.5f, 0, 0});
    Play(0.3f);
    hero->Attack(true, true);
    hero->StopAttack();
    Play(1.5f);
    EXPECT_LT(glm::length(Place()), 0.1f) << "he needs no step";
    EXPECT_EQ(enemy.Health, 100 - hero->Weapon().currentWeaponDamage);
    // The shot has left 1; it must still be 1 after the next press, when the wall keeps him from
    // firing.
    EXPECT_EQ(pistol->durability, 1);

    const int before = enemy.Health;
    hero->Attack(true, true);
    rt::Object& wall = rt::Create("Wall"); // it steps behind one before he has fired
    wall.transform.SetPosition({2.2f, 1, 0});
    wall.Add<rt::BoxCollider>().size = {0.2f, 3, 2};
    hero->StopAttack();
    Play(1.5f);
    EXPECT_EQ(enemy.Health, before);
    EXPECT_EQ(pistol->durability, 1);
    EnemyCharacterController& open = Enemy({0, 0, -5});
    Play(0.3f);
    EXPECT_EQ(hero->Fight().enemyTarget, open.object) << "farther, but he can hit it from here";
    Destroy(open.object);
    Play(0.3f);
    hero->Attack(true, true);
    EXPECT_TRUE(hero->Fight().IsMovingToAttack()) << "he has to go round";
}

// In the radar station he shot whom nobody could see, through the steel of the command room.
TEST_F(HeroFights, ShootsNobodyThroughAShutGateWhateverOpensIt) {
    TakesPistol();
    EnemyCharacterController& enemy = Enemy({4.5f, 0, 0});
    for (const char* gate : {"Doors/Gate", "Doors/Keypad"}) {
        rt::Object& shut = Instantiate(*rt::LoadTemplate(gate), {2.2f, 0, 0}, rt::FromYaw(90));
        Play(0.5f);
        hero->Attack(true, true);
        EXPECT_TRUE(hero->Fight().IsMovingToAttack()) << gate << ": he has to go round";
        EXPECT_EQ(enemy.Health, 100);
        // Both the fight and the legs are halted, or he would carry his way round into the next
        // gate's turn.
        hero->Fight().StopAll();
        Legs().Stop();
        Destroy(&shut);
    }
}

// The armed man beyond it shot him dead, while his own shots went into the air; so did who bit him over
// stakes that closed a ring.
TEST_F(HeroFights, ShootsOverAFenceHoweverLongTheWayRoundItOrIfThereIsNone) {
    TakesPistol();
    Fence(2, 30);
    // While this second fence is active there is no way round; without it there is a long one.
    // DistanceToPlayer exceeds 20 either way, though the enemy stands 4.5 off in a straight line.
    rt::Object& rest = Fence(2, 200); // of a ring of stakes, say
    for (const bool shutOff : {true, false}) {
        rest.SetActive(shutOff);
        for (const bool tapped : {true, false}) { // who has not noticed him; else the button is held
            EnemyCharacterController& sleeper = Enemy({4.5f, 0, 0});
            Play(0.5f);
            ASSERT_GT(sleeper.DistanceToPlayer, 20);
            ASSERT_EQ(sleeper.isPathToPlayerAvailable(), !shutOff);
            if (tapped)
                EXPECT_TRUE(hero->Fight().StrikeAt(sleeper)) << "else he sets out for it";
            else
                hero->Attack(true, true);
            Play(1.5f);
            hero->StopAttack();
            EXPECT_LT(sleeper.Health, 100) << tapped << shutOff;
            Destroy(sleeper.object);
            Play(1);
        }
    }
    const auto& enemy =
        *rt::Instantiate(*rt::LoadTemplate("Enemy/Marauder_gun"), {4.5f, 0, 0}, rt::FromYaw(-90))
             .Get<EnemyCharacterController>();
    Play(0.5f);
    ASSERT_GT(enemy.DistanceToPlayer, 20);
    const int health = enemy.Health;
    hero->Attack(true, true);
    Play(2);
    EXPECT_LT(enemy.Health, health);
}

// He gathered on, and at half his health he stopped.
TEST_F(HeroFights, ByHimselfHeShootsBackOverAFence) {
    TakesPistol();
    Fence(2, 30);
    // Something to gather 15 units behind him, so that going on with the work would be a choice
    // too.
    Put<InteractionObject>({-15, 0, 0}).MaximumInteractionDistance = 0.9f;
    EnemyCharacterController& enemy = Enemy({4.5f, 0, 0});
    enemy.object->Get<EnemyMovementController>()->isHunting = true;
    Play(0.3f);
    ASSERT_GT(enemy.DistanceToPlayer, 20);
    hero->Auto();
    Play(1.5f);
    EXPECT_TRUE(hero->AutoPlay().AutoFlag());
    EXPECT_LT(enemy.Health, 100);
}

// Held with a blade the button struck the air until he was shot dead.
TEST_F(HeroFights, WithABladeHeGoesRoundAFenceToWhoeverShootsOverIt) {
    Fence(2, 12);
    const auto& enemy =
        *rt::Instantiate(*rt::LoadTemplate("Enemy/Marauder_gun"), {4.5f, 0, 0}, rt::FromYaw(-90))
             .Get<EnemyCharacterController>();
    Play(0.5f);
    // 4.5 units in a straight line but over 10 on foot, round the end of the fence.
    ASSERT_GT(enemy.DistanceToPlayer, 10);
    hero->Attack(true, true);
    Play(0.5f);
    EXPECT_TRUE(hero->Fight().IsMovingToAttack());
}

// Held at home the button led him into the midst of the horde.
TEST_F(HeroFights, WhoeverComesToHimHeAwaits) {
    const EnemyCharacterController& enemy = Enemy({12, 0, 0});
    enemy.object->Get<EnemyMovementController>()->isHunting = true;
    Play(0.3f);
    // He awaits only those who can be expected to come, so the test first makes sure that this one
    // hunts.
    ASSERT_TRUE(enemy.hunter.Hunts());
    hero->Attack(true, true);
    Play(0.3f);
    EXPECT_FALSE(hero->Fight().IsMovingToAttack());
    hero->StopAttack();
    Play(1.5f);
    // Twice as far off, where the automatic play must still count it as a fight that is not over.
    enemy.object->Get<rt::NavAgent>()->Warp({24, 0, 0});
    Play(0.3f);
    hero->Auto();
    Play(0.3f);
    EXPECT_TRUE(hero->AutoPlay().AutoFlag()) << "by himself he is done only with the last of them";
}

TEST_F(HeroFights, ToWhomACornerHidesHeGoesInsteadOfStrikingTheWall) {
    EnemyCharacterController& enemy = Enemy({1, 0, 0});
    rt::Object& corner = rt::Create("Corner");
    // A post half a unit away, between the two, thin enough to be passed at the side; distance
    // alone would say that the enemy is in reach.
    corner.transform.SetPosition({0.5f, 1, 0});
    corner.Add<rt::BoxCollider>().size = {0.1f, 3, 0.2f};
    Play(0.3f);
    hero->Attack(true, true);
    Play(4);
    EXPECT_LT(enemy.Health, 100);
}

// Who defends his door for a week has a heap of them before it.
TEST_F(HeroFights, TheDeadBetweenThemStopNoBlow) {
    const auto infected = [this](Vec3 place) -> EnemyCharacterController& {
        rt::Object& made = Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"), place, rt::FromYaw(-90));
        Play(0.1f);
        return *made.Get<EnemyCharacterController>();
    };
    EnemyCharacterController& fallen = infected({0.5f, 0, 0});
    // Takes the body apart; the 11 seconds played below leave its limbs under PartsOfEnemy, where
    // they can be placed one by one.
    fallen.object->Get<DismemberEnemyController>()->DismemberParts(99, 100);
    fallen.Die();
    Play(11);
    for (rt::Object* limb : rt::FindObject("PartsOfEnemy")->Children()) {
        const auto& shape = *limb->Get<rt::Collider>();
        const Vec3 middle = (shape.BoundsMin() + shape.BoundsMax()) * 0.5f;
        // Moves each limb so that the middle of its collider comes to (0.5, 1.5, 0). A middle at
        // (0.2, 0.1, 0), for instance, shifts the limb by (0.3, 1.4, 0).
        limb->transform.SetPosition(limb->transform.Position() + Vec3(0.5f, 1.5f, 0) - middle);
    }
    rt::Object& chest = *fallen.object->FindBelow("Chest"); // on top of the others
    chest.transform.SetPosition({0.5f, 1.26f, 0});
    chest.transform.SetRotation(rt::FromYaw(0));
    const EnemyCharacterController& next = infected({1.1f, 0, 0});
    Play(0.3f);
    EXPECT_TRUE(hero->Fight().EnemyInReach());
    const float health = PlayerState::Instance->HP;
    hero->Attack(true, true);
    Play(4);
    EXPECT_LT(next.Health, next.StartHealth);
    // The heap must not shield him either: the living one has to reach him as well.
    EXPECT_LT(PlayerState::Instance->HP, health);
}

TEST_F(HeroFights, AGunIsAimedAsFarAsItReachesAndBeyondThatHeSaysSo) {
    const ItemPtr rifle = Some(ItemName::Weapons_M16WithOpticalSight);
    home.bag->AddItem(rifle);
    rifle->Use();
    EnemyCharacterController& enemy = Enemy({8.5f, 0, 0});
    // Keeps it where it is put, since the distance is what is tested.
    enemy.object->Get<EnemyMovementController>()->SearchRange = 0;
    Play(0.3f);
    EXPECT_EQ(hero->Fight().enemyTarget, enemy.object);
    enemy.object->Get<rt::NavAgent>()->Warp({10.5f, 0, 0});
    Play(0.5f);
    // Targeted at 8.5 and no longer at 10.5, so the reach lies between.
    ASSERT_FALSE(hero->Fight().enemyTarget);
    int told = 0;
    const int heard = News::Urgent.Add([&](const std::string&) { ++told; });
    hero->Attack(true, true);
    Play(2);
    hero->StopAttack();
    // Told once for the press, not again and again during the two seconds it is held.
    EXPECT_EQ(told, 1);
    News::Urgent.Remove(heard);
}

TEST_F(HeroFights, ATreeBeforeHisOpponentThinsOut) {
    rt::Screen::SetSize(1280, 720);
    // The camera looks down from z = -8; the pine at z = -1.5 stands on its side of the place
    // where the enemy will appear.
    rt::Transform& camera = rt::Camera::Main()->object->transform;
    camera.SetPosition({0, 12, -8});
    camera.LookAt({0, 0, 0});
    rt::Object& pine = rt::Create("Pine");
    pine.transform.SetPosition({5, 0, -1.5f});
    pine.Add<rt::MeshRenderer>();
    const auto& crown = pine.Add<SeeThrough>();
    Play(0.5f);
    EXPECT_FALSE(crown.IsThin()) << "the hero stands beside it";
    Enemy({5, 0, 0});
    Play(0.5f);
    EXPECT_TRUE(crown.IsThin());
}

TEST_F(HeroFights, ASingleBlowIsAskedForWithOneButton) {
    auto& control = rt::Create("Control").Add<rpg::PlayerCharacterAutoOneAttack>();
    control.character = hero->object;
    const rt::Animator& animator = *hero->object->Get<rt::Animator>();
    Play(0.1f);
    control.AttackOne();
    Play(0.1f);
    EXPECT_TRUE(animator.StateTagIs("Attack")) << "at nothing";
    // The request is used up by one blow and must not start the next.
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

TEST_F(HeroFights, StrikesBackWhenHeStandsIdleButNotWhileHeWalks) {
    EnemyCharacterController& enemy = Enemy({1.1f, 0, 0});
    Play(0.3f);
    ASSERT_EQ(hero->Fight().enemyTarget, enemy.object);
    const int before = enemy.Health;
    // This is hunger and not a bite, so he answers nobody, even with time enough for a whole blow.
    hero->TakeDamage({1, DamageType::EatWater, "Hunger"});
    Play(1.5f);
    EXPECT_EQ(enemy.Health, before);
    hero->TakeDamage({1, DamageType::Hit, "Bloodless"});
    Play(3);
    EXPECT_EQ(enemy.Health, before - 9) << "one blow for one";
    EXPECT_EQ(Legs().State, CharacterState::Idle);
    // A walk he has been sent on goes before striking back.
    ASSERT_TRUE(Legs().MoveTo({-6, 0, 0}, 0.1f));
    hero->TakeDamage({1, DamageType::Hit, "Bloodless"});
    Play(0.2f);
    EXPECT_EQ(Legs().State, CharacterState::Moving);
}

TEST_F(HeroFights, StrikesBackAtWhoBitesHimThoughHeWasSentToAnotherBefore) {
    EnemyCharacterController &meant = Enemy({7, 0, 0}), &biter = Enemy({-3, 0, 0});
    for (const auto* one : {&meant, &biter})
        one->object->Get<EnemyMovementController>()->SearchRange = 0;
    Play(0.3f);
    ASSERT_TRUE(hero->Fight().StrikeAt(meant));
    Play(0.2f);
    hero->Fight().StopMovingToEnemy(); // as a tap on the ground does
    // At x = -2 he is 1 unit from the biter and 9 from the other, whom he was sent to before.
    ASSERT_TRUE(Legs().MoveTo({-2, 0, 0}, 0.1f));
    Play(2);
    ASSERT_EQ(Legs().State, CharacterState::Idle);
    const int before = biter.Health;
    hero->TakeDamage({1, DamageType::Hit, "Bloodless"});
    Play(3);
    EXPECT_LT(biter.Health, before);
}

TEST_F(HeroFights, StrikesBackFromWhereHeStandsAtWhoeverReachesFarther) { // as an infernal dog does
    const EnemyCharacterController& enemy = Enemy({1.5f, 0, 0});
    const Vec3 stood = Place();
    Play(0.3f);
    const int before = enemy.Health;
    hero->TakeDamage({1, DamageType::Hit, "Infernal dog"});
    Play(3);
    EXPECT_EQ(enemy.Health, before - 9);
    EXPECT_LT(glm::distance(Place(), stood), 0.1f);
}

TEST_F(HeroFights, StrikesBackWithAGunOnlyAsFarAsItShoots) { // a night guest stands at six metres
    const ItemPtr pistol = Some(ItemName::Weapons_Beretta);
    home.bag->AddItem(pistol);
    pistol->Use();
    EnemyCharacterController& enemy = Enemy({5.8f, 0, 0});
    enemy.object->Get<EnemyMovementController>()->SearchRange = 0;
    for (const bool reaches : {false, true}) {
        // At 5.8 he has it as his target and yet holds his fire; at 5.2 the state changes inside
        // TakeDamage, before another frame is played.
        enemy.object->Get<rt::NavAgent>()->Warp({reaches ? 5.2f : 5.8f, 0, 0});
        Play(0.5f);
        ASSERT_EQ(hero->Fight().enemyTarget, enemy.object);
        hero->TakeDamage({1, DamageType::Hit, "Night guest"});
        EXPECT_EQ(Legs().State, reaches ? CharacterState::Attacking : CharacterState::Idle);
    }
}

TEST_F(HeroFights, WithBareHandsHeBeatsOneInfectedAndFearsTwo) {
    // The number of infected, then the least and the most health he may lose. The ranges leave
    // room for changes in the fight, and 100 allows for his death against two.
    for (const auto& [count, least, most] : {std::tuple(1, 10, 60), {2, 45, 100}}) {
        SCOPED_TRACE(count);
        // A fixed seed makes each run of the fight draw the same numbers.
        rt::Random::Seed(3);
        PlayerState::Instance->SaveHP(100, true);
        std::vector<EnemyCharacterController*> infected;
        for (int i = 0; i < count; ++i)
            infected.push_back(Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"),
                                           Place() + Vec3(i ? -5 : 5, 0, 4), rt::FromYaw(0))
                                   .Get<EnemyCharacterController>());
        const auto alive = [](const auto* one) { return !one->IsDead(); };
        for (int frame = 0; frame < 1500 && !hero->IsDead() && std::ranges::any_of(infected, alive);
             ++frame) {
            if (hero->Fight().enemyTarget)
                hero->Attack(true, true);
            Play(kFrame);
        }
        EXPECT_TRUE(count > 1 || std::ranges::none_of(infected, alive));
        EXPECT_GE(100 - PlayerState::Instance->HP, least);
        EXPECT_LE(100 - PlayerState::Instance->HP, most);
    }
}

TEST(HeroWeapons, WeaponTypesAreReadFromTheirTexts) {
    using Type = PlayerMovementController::DoubleIntType;
    // One number fills the first half and leaves 0 in the second; whatever is not one or two
    // numbers, and 0 too, gives the default pair.
    for (const auto& [text, type] : {std::pair<const char*, Type>{"3", {3, 0}},
                                     {"2-5", {2, 5}},
                                     {"", {}},
                                     {"0", {}},
                                     {"7-", {}},
                                     {"1-2-3", {}},
                                     {"axe", {}}})
        EXPECT_EQ(PlayerMovementController::ParseWeaponType(text), type) << text;
    // The pair -1 and 0 gives nine animations, while a pair that has none gives an empty list.
    EXPECT_EQ(PlayerMovementController::AvailableAttackAnimations({-1, 0}).size(), 9u);
    EXPECT_STREQ(PlayerMovementController::AvailableAttackAnimations({7, 2})[0], "Attack3Trigger");
    EXPECT_TRUE(PlayerMovementController::AvailableAttackAnimations({4, 4}).empty());
}
