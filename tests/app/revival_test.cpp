// The drone costs a reanimator: whoever shot him must not do it again before he has looked around.
#include "app/at_home.hpp"
#include "building/building_assistant.hpp"
#include "characters/damage_info.hpp"
#include "core/difficulty_type.hpp"
#include "core/item_names.hpp"
#include "core/player_death.hpp"
#include "core/player_state.hpp"
#include "core/the_hero.hpp"
#include "core/transport.hpp"
#include "core/travel_state.hpp"
#include "core/visited_place.hpp"
#include "enemies/bot_spawn.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "enemies/enemy_special_character_controller.hpp"
#include "enemies/noise/noise_controller.hpp"
#include "enemies/survivors/zozezuri_movement_controller.hpp"
#include "hero/after_death.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hud/status.hpp"
#include "items/inventory_manager.hpp"
#include "locations/location_saver_loader.hpp"
#include "locations/location_settings.hpp"
#include "locations/visitor.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "worldmap/location_exit.hpp"

using namespace game;
using rt::Vec3;

using Revival = AtHome;

// The hero is killed and reanimated, and his health is compared across ten seconds of play. The
// gunman is posted about nine metres from the place of waking, not from where the hero fell, since
// the danger to be tested is the one he wakes up to.
TEST_F(Revival, LeavesTenSecondsUntilTheNextShot) {
    for (const char* place : {"Level02", "Level03"}) {
        SCOPED_TRACE(place);
        Visit(place);
        rt::Random::Seed(1); // which gun he has
        auto& hero = *PlayerMainCharacterController::Instance;
        const Vec3 spawn = LocationSettings::Instance->ReanimatePosition->transform.Position();
        const auto post = rt::NearestWalkable(spawn + Vec3(0, 0, 9), 6);
        ASSERT_TRUE(post);
        for (auto* infected : rt::FindAll<EnemyCharacterController>())
            Destroy(infected->object);
        Instantiate(*rt::LoadTemplate("Enemy/Marauder_gun"), *post, rt::FromYaw(0));
        Play(1);
        // The deadly blow is dealt by the test itself, so that the death doesn't hang on the
        // gunman's aim.
        hero.TakeDamage({1000, DamageType::Shoot, "Gunman"});
        Play(8);
        hero.Reanimate();
        const int health = hero.Health;
        Play(10);
        EXPECT_EQ(hero.Health, health);
    }
}

// The window promises that he is carried out of danger.
TEST_F(Revival, WhoeverWasAfterHimHasLostHimUntilHeComesNear) {
    // The first entry spells out std::pair and the braced ones take their type from it, since a
    // bare braced pair gives the compiler nothing to deduce. Whatever is put first has to be
    // spelled out likewise.
    for (const auto& [place, kind] : {std::pair("Level03", "Marauder_gun"),
                                      {"Taun_City", "Marauder_gun"},
                                      {"TipOffFromRaiders", "Marauder_gun"},
                                      {"Level02", "Zombie_new"}}) {
        SCOPED_TRACE(std::string(place) + " " + kind);
        Visit(place);
        auto& hero = *PlayerMainCharacterController::Instance;
        for (auto* infected : rt::FindAll<EnemyCharacterController>())
            Destroy(infected->object);
        for (auto* bots : rt::FindAll<BotSpawn>())
            bots->spawned = true;
        // Twelve metres along each of two axes put him about 17 metres off (the root of 144 +
        // 144), before the snap to walkable ground.
        const Vec3 post = *rt::NearestWalkable(hero.object->transform.ToWorld({12, 0, 12}), 8);
        rt::Object& killer =
            Instantiate(*rt::LoadTemplate(std::string("Enemy/") + kind), post, rt::FromYaw(0));
        Play(0.5f);
        // The blow names the hero as its source, which sets the enemy after him. The check a
        // second later matters: an enemy who had not been hunting would pass the long wait below
        // without proving anything.
        killer.Get<EnemyCharacterController>()->TakeDamage({10, DamageType::Hit, "Player", hero.object});
        const auto& legs = *killer.Get<EnemyMovementController>();
        Play(1);
        EXPECT_TRUE(legs.isHunting);
        hero.TakeDamage({1000, DamageType::Shoot, "Gunman"});
        Play(4);
        hero.Reanimate();
        const int health = hero.Health;
        for (int second = 0; second < 45; ++second) {
            Play(1);
            EXPECT_FALSE(legs.isHunting) << second;
        }
        EXPECT_GE(hero.Health, health - 1); // hunger
        // Four metres along the killer's own forward axis is right before his eyes. That he hunts
        // again shows that he had merely lost the hero and wasn't switched off for good.
        hero.object->Get<rt::NavAgent>()->Warp(*rt::NearestWalkable(killer.transform.ToWorld({0, 0, 4}), 3));
        Play(3);
        EXPECT_TRUE(legs.isHunting);
    }
}

// Else he would have to fetch his things with bare hands from an armed man who comes for him at once.
TEST_F(Revival, WhoHasGoneHomeInsteadFindsHisKillerJustAsCalm) {
    Visit("Level03");
    auto& hero = *PlayerMainCharacterController::Instance;
    const Vec3 post = *rt::NearestWalkable(hero.object->transform.ToWorld({12, 0, 12}), 8);
    Instantiate(*rt::LoadTemplate("Enemy/Marauder"), post, rt::FromYaw(0));
    Play(0.5f);
    hero.TakeDamage({1000, DamageType::Hit, "Marauder"});
    Play(4);
    AfterDeath::GoHome();
    Play(1);
    Device::Save();
    Visit("Level03", 12);
    // The second visit builds the scene anew, so the man is looked for again instead of being kept
    // from his creation. There must be exactly one: he has come back, and no other of his kind has
    // joined him.
    const auto men = rt::FindAll<ZozezuriMovementController>();
    ASSERT_EQ(men.size(), 1u);
    EXPECT_FALSE(men[0]->isHunting);
    // A single point of damage is enough to set him off, so he was calm before and not disabled.
    // The hero is taken from TheHero, since the reference above belongs to the first visit.
    men[0]->object->Get<EnemyCharacterController>()->TakeDamage(
        {1, DamageType::Hit, "Player", TheHero::object.Get()});
    Play(0.5f);
    EXPECT_TRUE(men[0]->isHunting);
}

// They set out for him as soon as he has searched the first car: he may run from them, or fall to them.
TEST_F(Revival, WhoWakesAtHomeWithBareHandsIsNotHuntedByThoseWhomTheStorySentThere) {
    // He falls once at home, among the very walkers who hunt him, and once elsewhere, so that home
    // and its walkers have to be brought back from what was saved.
    for (const char* fell : {"Level01", "Level03"}) {
        SCOPED_TRACE(fell);
        Visit("Level01");
        for (auto* infected : rt::FindAll<EnemyCharacterController>())
            Destroy(infected->object);
        Play(7); // nobody notices him in the first seconds
        SpawnWalkers();
        Play(1);
        for (const auto* walker : rt::FindAll<EnemyMovementController>())
            EXPECT_TRUE(walker->isHunting);
        Device::Save();
        // The place is a bare character pointer, so it is compared with a std::string; two
        // pointers would be compared by address instead of by letters.
        if (fell != std::string("Level01"))
            Visit(fell);
        PlayerMainCharacterController::Instance->TakeDamage({1000, DamageType::Hit, "Infected"});
        Play(4);
        AfterDeath::GoHome();
        // Twelve seconds outlast the seven waited for above, so the calm found below isn't just
        // that of the first seconds.
        Play(12);
        ASSERT_EQ(rt::ActiveSceneName(), "Level01");
        const auto walkers = rt::FindAll<EnemyMovementController>();
        EXPECT_EQ(walkers.size(), 3u);
        for (const auto* walker : walkers)
            EXPECT_FALSE(walker->isHunting);
    }
}

// He comes back on the next evening, with bare hands: others have come there meanwhile.
TEST_F(Revival, WhoFetchesHisThingsFromARenewedPlaceFindsNobodyBesideThem) {
    Visit("Graveyard");
    auto& hero = *PlayerMainCharacterController::Instance;
    // Kept as a plain point, because the scene is built anew before the distances are measured. He
    // is warped to it before he dies, so it is also where his things lie.
    const Vec3 fell = *rt::NearestWalkable({-1, 0, 14}, 1);
    InventoryManager::AddItem(NewItem(ItemName::Weapons_Axe));
    hero.object->Get<rt::NavAgent>()->Warp(fell);
    Play(0.2f);
    hero.TakeDamage({1000, DamageType::Hit, "Infected"});
    Play(4);
    AfterDeath::GoHome();
    Play(1);
    Device::Save();
    LocationSaverLoader::Renew("LocationSaveGraveyard");
    Visit("Graveyard");
    const auto infected = rt::FindAll<EnemyMovementController>();
    EXPECT_GT(infected.size(), 3u);
    // Each enemy is held against its own SearchRange, since one fixed distance could be too strict
    // for one kind and too lax for another.
    for (const auto* one : infected)
        EXPECT_GT(glm::distance(one->object->transform.Position(), fell), one->SearchRange)
            << one->object->Name();
}

// In the house of the raiders' tip two called ones still stood there, and killed him again.
TEST_F(Revival, WhoFellToThoseWhomHisNoiseCalledFindsNobodyBesideHisThings) {
    Visit("TipOffFromRaiders");
    auto& hero = *PlayerMainCharacterController::Instance;
    InventoryManager::AddItem(NewItem(ItemName::Weapons_Axe));
    // The noise takes the place of a loud hero. After it he merely waits, up to two minutes, for
    // somebody to kill him, and the assertion below ends the test if nobody has.
    NoiseController::Instance->IncreasedNoiseLevel(30);
    for (int second = 0; second < 120 && !hero.IsDead(); ++second)
        Play(1);
    ASSERT_TRUE(hero.IsDead());
    // Read at once, because a dead hero can be carried off within the next four seconds, as
    // LeavesWhoeverKilledHimBehind checks; after them the point might no longer be where he fell.
    const Vec3 fell = hero.object->transform.Position();
    Play(4);
    AfterDeath::GoHome();
    Play(1);
    Device::Save();
    Visit("TipOffFromRaiders");
    // The called ones are told by their special controller and counted, because without them the
    // distances would hold and prove nothing.
    int called = 0;
    for (const auto* one : rt::FindAll<EnemySpecialCharacterController>()) {
        ++called;
        EXPECT_GT(glm::distance(one->object->transform.Position(), fell),
                  one->object->Get<EnemyMovementController>()->SearchRange);
    }
    EXPECT_GT(called, 0);
}

// Two more came out at each visit, beside his things if he had fallen at the mouth, and killed him again.
TEST_F(Revival, TheMineLetsNobodyOutWhileHisThingsLieThere) {
    // Makes one visit and returns how many enemies are there seven seconds after he has been set
    // near the mouth. The residents are destroyed first, so whoever is counted has come since. The
    // first visit has to give two, or the zero of the second would say nothing about his things.
    const auto come = [this] {
        Load("Level03");
        SetDifficulty(DifficultyType::Hard);
        SetOutFor("Level03");
        Play(0.5f);
        for (auto* infected : rt::FindAll<EnemyCharacterController>())
            Destroy(infected->object);
        TheHero::object->Get<rt::NavAgent>()->Warp(*rt::NearestWalkable({-15.5f, 0, 15.5f}, 2));
        Play(7);
        return rt::FindAll<EnemyCharacterController>().size();
    };
    EXPECT_EQ(come(), 2u);
    InventoryManager::AddItem(NewItem(ItemName::Weapons_Axe));
    PlayerMainCharacterController::Instance->TakeDamage({1000, DamageType::Hit, "Infected"});
    Play(4);
    AfterDeath::GoHome();
    Play(1);
    Device::Save();
    EXPECT_EQ(come(), 0u);
}

// Else he would be on the map two seconds later, and the drone spent.
TEST_F(Revival, KeepsHimInThePlace) {
    // The enemy stands three, seven or eleven metres ahead of the place of waking, each snapped to
    // walkable ground, so that he is in the way at different distances. Each time the hero has to
    // be in the same scene still, five seconds after he is reanimated.
    for (const float ahead : {3.f, 7.f, 11.f}) {
        SCOPED_TRACE(ahead);
        Visit("Taun_City");
        auto& hero = *PlayerMainCharacterController::Instance;
        const Vec3 spawn = LocationSettings::Instance->ReanimatePosition->transform.Position();
        Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"), *rt::NearestWalkable(spawn + Vec3(0, 0, ahead), 6),
                    rt::FromYaw(0));
        Play(0.5f);
        hero.TakeDamage({1000, DamageType::Hit, "Infected"});
        Play(4);
        hero.Reanimate();
        Play(5);
        EXPECT_EQ(rt::ActiveSceneName(), "Taun_City");
    }
    for (const char* place : {"Adventurer", "bunker_01"}) { // there he wakes where he fell
        SCOPED_TRACE(place);
        Visit(place);
        for (auto* infected : rt::FindAll<EnemyCharacterController>())
            Destroy(infected->object);
        auto& hero = *PlayerMainCharacterController::Instance;
        const auto* out = rt::FindFirst<LocationExit>();
        // He dies at the exit itself, since waking there could send him straight out. The warp is
        // asserted: had it failed, he would die elsewhere and the rest would pass without testing
        // the exit.
        ASSERT_TRUE(hero.object->Get<rt::NavAgent>()->Warp(out->object->transform.Position()));
        Play(0.2f);
        hero.TakeDamage({1000, DamageType::Hit, "Hunger"});
        Play(4);
        hero.Reanimate();
        Play(5);
        EXPECT_EQ(rt::ActiveSceneName(), place);
    }
}

// Where no place is set for it, too: the drone promises to carry him out of danger.
TEST_F(Revival, LeavesWhoeverKilledHimBehind) {
    for (const char* place : {"Adventurer", "TipOffFromRaiders"}) {
        SCOPED_TRACE(place);
        Visit(place);
        for (auto* infected : rt::FindAll<EnemyCharacterController>())
            Destroy(infected->object);
        auto& hero = *PlayerMainCharacterController::Instance;
        const rt::Object& killer =
            Instantiate(*rt::LoadTemplate("Enemy/Marauder"),
                        *rt::NearestWalkable(hero.object->transform.ToWorld({0, 0, 2}), 3), rt::FromYaw(0));
        Play(0.1f);
        hero.TakeDamage({1000, DamageType::Hit, "Marauder"});
        Play(4);
        // Reanimate hasn't been called here: he is carried off in the seconds after his death,
        // before he wakes. From about two metres the distance has to have grown to more than
        // eight.
        EXPECT_GT(glm::distance(hero.object->transform.Position(), killer.transform.Position()), 8);
    }
}

// An enemy stands at the usual place of waking, four metres beside it, or about nine metres off (4
// and 8 along the axes). Even so the hero mustn't be left in the shop where he fell.
TEST_F(Revival, CarriesHimOutOfTheRoomInWhichHeFell) {
    for (const Vec3 beside :
         {Vec3(0, 0, 0), Vec3(0, 0, 4), Vec3(-4, 0, 8)}) { // the place where he would wake
        Visit("Taun_City");
        auto& hero = *PlayerMainCharacterController::Instance;
        for (auto* infected : rt::FindAll<EnemyCharacterController>())
            Destroy(infected->object);
        const Vec3 spawn = LocationSettings::Instance->ReanimatePosition->transform.Position();
        Instantiate(*rt::LoadTemplate("Enemy/Fierce_infected"), *rt::NearestWalkable(spawn + beside, 2),
                    rt::FromYaw(0));
        const Vec3 shop{11, 0, -15};
        hero.object->Get<rt::NavAgent>()->Warp(shop);
        Play(0.2f);
        hero.TakeDamage({1000, DamageType::Hit, "Infected"});
        Play(4);
        EXPECT_GT(glm::distance(hero.object->transform.Position(), shop), 8);
    }
}

// In small rooms too, of which each has its infected.
TEST_F(Revival, NobodyComesForHimInABunker) {
    for (const char* place : {"CKS_floor1", "bunker_01_floor1"})
        for (std::size_t i = 0, enemies = 1; i < enemies; ++i) {
            Visit(place);
            auto& hero = *PlayerMainCharacterController::Instance;
            const auto& all = LocationSettings::Instance->EnemyBaseControllers;
            enemies = all.size();
            SCOPED_TRACE(std::string(place) + " " + all[i]->object->Name());
            hero.object->Get<rt::NavAgent>()->Warp(all[i]->object->transform.Position());
            Play(0.5f);
            hero.TakeDamage({1000, DamageType::Hit, "Infected"});
            Play(7);
            hero.Reanimate();
            const int health = hero.Health;
            Play(20);
            EXPECT_GE(hero.Health, health - 1); // hunger
            EXPECT_EQ(hero.HuntingEnemiesCount, 0);
        }
}

// There the infected seek him one by one, whether or not they know of him.
TEST_F(Revival, LeavesTenSecondsInSomebodysHouseToo) {
    for (const char* place : {"Neighbor1", "TipOffFromRaiders"}) {
        SCOPED_TRACE(place);
        Visit(place);
        auto& hero = *PlayerMainCharacterController::Instance;
        hero.TakeDamage({1000, DamageType::Hit, "Infected"});
        Play(7);
        hero.Reanimate();
        // Nine looks, a second apart, stop just short of the tenth second, so that whoever sets
        // out then is no failure.
        for (int second = 0; second < 9; ++second) {
            Play(1);
            EXPECT_EQ(hero.HuntingEnemiesCount, 0) << second;
        }
    }
}

// Three walls and a door are closed round the hero and his killer, and he has to wake outside
// them. The second pass puts the hut round the spot where he enters the place, so that this spot
// is shut in as well.
TEST_F(Revival, CarriesHimOutOfHisHutInWhichSomebodyStands) {
    using enum Cell::Positions;
    for (const bool aroundTheEntrance : {false, true}) {
        SCOPED_TRACE(aroundTheEntrance);
        Enter();
        int j = 4, i = 11;
        Build(ItemName::Building_Floor1, j, i, Left);
        Redraw();
        // The floor is built first to learn where its cell lies in the world: it is the last item
        // built, and the position of its object stands for the cell.
        const auto& stands = BuildingAssistant::Instance->GetBuildedItemsGO().back().buildingItemGO;
        Vec3 inside = stands->transform.Position();
        if (aroundTheEntrance) {
            constexpr float cell = 2; // metres
            const Vec3 way = LocationSettings::Instance->PlayerSpawnPosition->transform.Position() - inside;
            // The way in metres becomes whole cells, x for i and z for j. A way of 7 along x, for
            // example, is 3.5 cells, which lround takes to 4, so i would go from 11 to 15.
            i += static_cast<int>(std::lround(way.x / cell));
            j += static_cast<int>(std::lround(way.z / cell));
            inside += way;
        }
        for (const auto side : {Left, Right, Top})
            Build(ItemName::Building_Wall1, j, i, side);
        Build(ItemName::Building_Door1, j, i, Bottom);
        Redraw();
        auto& hero = *PlayerMainCharacterController::Instance;
        hero.object->Get<rt::NavAgent>()->Warp(inside);
        const rt::Object& killer = Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"), inside, rt::FromYaw(0));
        Play(0.5f);
        hero.TakeDamage({1000, DamageType::Hit, "Infected"});
        Play(7);
        hero.Reanimate();
        Play(20);
        EXPECT_EQ(hero.HuntingEnemiesCount, 0);
        EXPECT_NE(rt::FindPath(hero.object->transform.Position(), inside).status, rt::PathStatus::Complete)
            << "outside its walls";
        EXPECT_GT(glm::distance(hero.object->transform.Position(), killer.transform.Position()), 3);
    }
}

// Thirst took him before he had got off, and it stands where he lay.
TEST_F(Revival, WhoFellOnHisMotorcycleWalksAgain) {
    Load("CKS");
    SetOutFor("CKS");
    TravelState::Instance->SaveTravelTransport(Transport::Moto, "Moto");
    kWeDrive.Set(true);
    // Death has to fall into the arrival, so play stops after 1.9 seconds and the assertion checks
    // that he is still arriving; otherwise the motorcycle would no longer matter.
    Play(1.9f);
    ASSERT_TRUE(Visitor::IsArriving);
    auto& hero = *PlayerMainCharacterController::Instance;
    hero.TakeDamage({1000, DamageType::EatWater, "Thirst"});
    Play(4);
    hero.Reanimate();
    Play(3);
    const Vec3 woke = hero.object->transform.Position();
    rt::Input::FeedKey("W", true);
    Play(1);
    rt::Input::FeedKey("W", false);
    EXPECT_GT(glm::distance(hero.object->transform.Position(), woke), 1);
}

// After three deaths the map sends him an event sooner, and counts them anew.
TEST_F(Revival, HeSeesHowManyDronesHeHasFromHisFirstDeathOn) {
    const auto shows = [] {
        return Status::Instance->textReanimator->object->GetInParents<rt::CanvasGroup>()->alpha > 0;
    };
    Enter();
    PlayerState::Instance->SaveLVL(10, false);
    EXPECT_FALSE(shows());
    for (int death = 0; death < 3; ++death) {
        PlayerMainCharacterController::Instance->TakeDamage({1000, DamageType::EatWater, "Thirst"});
        Play(4);
        AfterDeath::GoHome();
        Play(1);
        EXPECT_TRUE(shows());
    }
    // The map may need several visits before it clears the count, so it is opened up to four
    // times, and no more once the count is zero.
    for (int looks = 0; looks < 4 && kDieCounts.Get() > 0; ++looks)
        Start("Locations");
    EXPECT_EQ(kDieCounts.Get(), 0);
    Enter();
    // The deaths are back at zero here and the drones are shown all the same, so the display
    // mustn't hang on that count.
    EXPECT_TRUE(shows());
}
