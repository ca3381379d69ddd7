// Armed people: what they wear and hold, how they fight, and how they come back.
#include "enemies/fight.hpp"

#include "characters/worn_clothes.hpp"
#include "core/device.hpp"
#include "core/item_names.hpp"
#include "enemies/noise/noise_controller.hpp"
#include "enemies/survivors/saver_loader_zozezuri.hpp"
#include "enemies/survivors/zozezuri_character_controller.hpp"
#include "enemies/survivors/zozezuri_movement_controller.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "items/item_storage.hpp"
#include "items/stat_definition.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/render/render.hpp"

using namespace game;
using rt::Vec3;

namespace {

// Adds to Fight a Marauder whose outfit and weapon the test decides. Device is a member so that it
// lasts as long as the test.
struct Survivors : Fight {
    Device device;
    // With nothing but what the test gives him.
    ZozezuriCharacterController& Put(Vec3 place, ItemName weapon, float yaw = 180) {
        rt::Object& object = Instantiate(*rt::LoadTemplate("Enemy/Marauder"), place, rt::FromYaw(yaw));
        auto& one = *object.Get<ZozezuriCharacterController>();
        // The rows are emptied before the first frame, because the tests see the clothes and the
        // weapon chosen only once a frame has been played.
        one.HeadItems = one.BodyItems = one.LegsItems = one.BootsItems = {};
        one.WeaponItems = {{weapon, 100, 0, 100}};
        return one;
    }
};

} // namespace

TEST_F(Survivors, ClothesProtectThemAsTheyDoTheHero) {
    struct Case {
        int armour, dealt; // of 10
    };
    // Armour 1 takes nothing off a blow of 10, 10 takes 4 and 100 takes 8, so the gain shrinks as
    // armour grows.
    for (const Case& c : {Case{0, 10}, Case{1, 10}, Case{10, 6}, Case{50, 3}, Case{100, 2}}) {
        auto& one = Put({20, 0, 20}, kNoItem);
        Play(kFrame);
        // A starting health from 63 to 89 is accepted, so a blow of at most 10 cannot kill him
        // here.
        EXPECT_GE(one.Health, 63);
        EXPECT_LT(one.Health, 90);
        one.Armor = c.armour;
        EXPECT_EQ(one.TakeDamage({10, DamageType::Hit, "Player", hero->object}), c.dealt) << c.armour;
        EXPECT_FALSE(Mover(one).HasTakenDamage);
        Destroy(one.object);
    }
}

TEST_F(Survivors, ChanceChoosesAmongTheRowsThatPassAndWhatWasChosenStays) {
    // Chance is involved, so one lucky draw proves nothing; twenty fresh people must all come out
    // the same.
    for (int i = 0; i < 20; ++i) {
        auto& one = Put({20, 0, 20}, kNoItem);
        // The last column decides: a row with 0 fails and one with 100 passes, so the jacket must
        // win over the shirt.
        one.BodyItems = {{ItemName::Clothes_Shirt, 50, 0, 0}, {ItemName::Clothes_Jacket, 50, 0, 100}};
        one.HeadItems = {{ItemName::Clothes_Hat, 50, 0, -1}}; // never
        one.LegsItems = {{ItemName::Clothes_Jeans, 50, 0, 0},
                         {ItemName::Clothes_PantsWithPockets, 50, 0, 100}};
        one.BootsItems = {{ItemName::Clothes_Sneakers, 0, 30, 100}};
        // Row 0 is the jeans, which a new draw would refuse at 0 in favour of the trousers at 100;
        // jeans at the end show that the stored choice was kept.
        one.drawn.legs = 0; // from an earlier visit
        Play(kFrame);
        EXPECT_EQ(one.BodyID, ItemName::Clothes_Jacket);
        EXPECT_EQ(one.HeadID, kNoItem);
        EXPECT_EQ(one.LegsID, ItemName::Clothes_Jeans);
        EXPECT_EQ(one.currentWeaponDamage, 9) << "bare hands";
        const auto& worn = one.LootContainer->Get<ItemContainer>()->items();
        ASSERT_EQ(worn.size(), 3u);
        for (const ItemPtr& item : worn)
            EXPECT_GT(item->DurabilityPercentage(), 0) << item->name();
        // The 50 in a row's second column comes out as half the durability, with 0.02 to spare.
        EXPECT_NEAR(worn[0]->DurabilityPercentage(), 0.5f, 0.02f);
        Destroy(one.object);
    }
}

TEST_F(Survivors, AGunIsRaisedHalfASecondBeforeItFiresAndCoverHelps) {
    for (const bool covered : {false, true}) {
        SCOPED_TRACE(covered);
        hero->blows.clear();
        auto& one = Put({0, 0, 4}, ItemName::Weapons_Glock);
        auto& mover = static_cast<ZozezuriMovementController&>(Mover(one));
        // Steps single frames to catch the moment he raises the gun, since the half second below
        // is counted from there.
        for (int i = 0; i < 100 && !mover.aimed; ++i)
            world.Frame(kFrame);
        ASSERT_TRUE(mover.aimed);
        Play(0.5f);
        EXPECT_TRUE(hero->blows.empty());
        // Made in both passes, so it can be destroyed in both, but without a collider it stops
        // nothing.
        rt::Object& crate = rt::Create("Crate");
        if (covered) {
            crate.transform.SetPosition({0, 1, 2});
            crate.Add<rt::BoxCollider>().size = {2, 2, 0.5f};
        }
        Play(6);
        // Uncovered the hero must be hit more than twice in six seconds; behind the crate two hits
        // at most are tolerated and the gunman ends up idle.
        EXPECT_EQ(hero->blows.size() > 2, !covered) << hero->blows.size();
        EXPECT_EQ(mover.State == CharacterState::Idle, covered);
        MoveHero({0, 0, -12}); // after him, also when he was last shot at
        Destroy(&crate);
        Play(3);
        EXPECT_LT(one.object->transform.Position().z, 0);
        MoveHero({0, 0, 0});
        Destroy(one.object);
        Play(kFrame);
    }
}

TEST_F(Survivors, WhoHidesBehindABoxIsSoughtThere) {
    rt::Object& box = rt::Create("Box");
    box.transform.SetPosition({0, 1, 0.7f});
    box.Add<rt::BoxCollider>().size = {1.5f, 2, 0.3f};
    // Paths have to lead round the box as well; it has the size of the collider, so what stops a
    // shot also bars the way.
    box.Add<rt::NavObstacle>().size = {1.5f, 2, 0.3f};
    // For the first soon seconds he stays within half a unit of his place and hits nobody; in the
    // six after that he must have found a way to the hero.
    for (const auto& [weapon, away, soon] :
         {std::tuple(ItemName::Weapons_Glock, 5.f, 7.f), {ItemName::Weapons_Bat, 1.4f, 0.5f}}) {
        SCOPED_TRACE(rt::EnumName(weapon));
        hero->blows.clear();
        auto& one = Put({0, 0, away}, weapon);
        Play(soon);
        EXPECT_TRUE(hero->blows.empty());
        EXPECT_LT(glm::distance(one.object->transform.Position(), {0, 0, away}), 0.5f);
        Play(6);
        EXPECT_FALSE(hero->blows.empty());
        rt::DestroyNow(one.object);
    }
}

TEST_F(Survivors, StrikeUntilHeIsDeadAndGoBack) {
    auto& one = Put({0, 0, 9}, ItemName::Weapons_Bat);
    Play(9);
    EXPECT_GT(hero->blows.size(), 2u);
    // Read from the database, so the test still holds when the bat's attack is changed there.
    const int bat = ItemManager::database()[ItemName::Weapons_Bat].FindStat(StatNames::Attack)->intValue();
    for (const DamageInfo& blow : hero->blows)
        EXPECT_EQ(blow.damage, bat);
    EXPECT_EQ(hero->HuntingEnemiesCount, 1);
    auto& late = Put({6, 0, 9}, ItemName::Weapons_Bat);
    Play(1);
    SetDead();
    Play(9);
    for (const auto* each : {&one, &late}) { // also who was still on his way
        EXPECT_NEAR(each->object->transform.Position().z, 9, 0.5f);
        EXPECT_EQ(Mover(*each).State, CharacterState::Idle);
    }
}

TEST_F(Survivors, ComeBackAsTheyWereAliveAndDead) {
    // Makes a second Marauder elsewhere and loads the first one's saved data into it before any
    // frame is played. For a corpse SaverOfBody runs before saving and ActivateHowLootContainer
    // after loading.
    const auto again = [&](ZozezuriCharacterController& one, bool dead) -> ZozezuriCharacterController& {
        auto& saver = *one.object->Get<SaverLoaderZozezuri>();
        if (dead)
            one.SaverOfBody();
        const std::string kept = saver.SavedDataJson();
        rt::Object& made = Instantiate(*rt::LoadTemplate("Enemy/Marauder"), {12, 0, 12}, rt::FromYaw(0));
        made.Get<SaverLoaderZozezuri>()->LoadData(kept);
        if (dead)
            made.Get<ZozezuriCharacterController>()->ActivateHowLootContainer();
        return *made.Get<ZozezuriCharacterController>();
    };
    for (int i = 0; i < 10; ++i) {
        // Taken straight from the template and not through Put, so that its own rows choose the
        // clothes; ten rounds give chance some room.
        rt::Object& object = Instantiate(*rt::LoadTemplate("Enemy/Marauder"), {20, 0, 20}, rt::FromYaw(0));
        auto& one = *object.Get<ZozezuriCharacterController>();
        Play(kFrame);
        // Alive comes first, because the dead pass calls SaverOfBody on this same original.
        for (const bool dead : {false, true}) {
            SCOPED_TRACE(dead);
            auto& same = again(one, dead);
            Play(2 * kFrame);
            EXPECT_EQ(same.object->Get<WornClothes>()->wears, object.Get<WornClothes>()->wears);
            EXPECT_EQ(same.object->Get<rt::SkinnedRenderer>()->mesh.name,
                      object.Get<rt::SkinnedRenderer>()->mesh.name);
            if (!dead) {
                EXPECT_EQ(same.WeaponID, one.WeaponID);
                EXPECT_EQ(same.Health, one.Health);
            }
            Destroy(same.object);
        }
        Destroy(&object);
    }
}

// Where somebody keeps watch the hero sees them first.
TEST_F(Survivors, OnWatchTheyFightOnlyWhoComesCloseHurtsThemOrIsLoud) {
    rt::Create("Watch").Add(*rt::ComponentType::Find("Lookouts"));
    auto& noise = rt::Create("Noise").Add<NoiseController>();
    struct Case {
        const char* what;
        Vec3 at;
        bool hurt;
        int waves; // that noise has called
        bool fights;
    };
    for (const Case& c :
         {Case{"far and quiet", {0, 0, 12}, false, 0, false}, Case{"close", {0, 0, 7}, false, 0, true},
          Case{"shot at", {0, 0, 12}, true, 0, true}, Case{"loud", {0, 0, 12}, false, 1, false},
          Case{"too loud", {0, 0, 12}, false, 2, true}}) {
        SCOPED_TRACE(c.what);
        auto& one = Put(c.at, kNoItem);
        // At yaw 60 his forward has z = cos 60 = 0.5, while the hero lies towards negative z.
        one.object->transform.SetRotation(rt::FromYaw(60)); // away from him
        Play(0.2f);
        if (c.hurt)
            one.TakeDamage({10, DamageType::Hit, "Player", hero->object});
        noise.activatedWaves = c.waves;
        NoiseController::Heard(); // a wall has fallen
        Play(0.5f);
        // Whoever does not fight must still turn: from 0.5 the z of his forward has to fall below
        // -0.5.
        EXPECT_TRUE(c.fights || one.object->transform.Forward().z < -0.5f) << "he sees that they are awake";
        EXPECT_EQ(glm::distance(one.object->transform.Position(), c.at) > 0.2f, c.fights);
        rt::DestroyNow(one.object);
    }
}
