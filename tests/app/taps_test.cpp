// A tap does what the player means by it, wherever the hero stands.
#include "app/at_home.hpp"
#include "building/anothers_wall_object.hpp"
#include "building/building_assistant.hpp"
#include "building/building_controller.hpp"
#include "characters/base_character_controller.hpp"
#include "characters/damage_info.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/the_hero.hpp"
#include "enemies/bot_spawn.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "hero/dangers.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/hero_fight.hpp"
#include "hero/hero_work.hpp"
#include "hero/mark_over.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "hero/tap_to_walk.hpp"
#include "hero/under_finger.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/box_window.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "locations/doors/door_object.hpp"
#include "locations/hinted_pick_up.hpp"
#include "locations/location_settings.hpp"
#include "locations/pine_tree_object.hpp"
#include "locations/see_through.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/render.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/houses/neighbor_house.hpp"
#include "worldmap/location_exit.hpp"
#include "worldmap/off_screen_indicator.hpp"

#include <regex>

using namespace game;

namespace {

// Puts the hero into a real scene, taps a pixel as a player would, and reads back what he then
// sets out to do. A test usually calls Visit, then Stand, lets Play run while the picture settles,
// turns a place into a pixel with OnScreen and taps it. The outcome is read from his work
// (interactionTarget, IsMovingToInteract, iteractedObject), his fight, the last corner of his
// path, or where he ends up. Visit comes first, since the hero, the camera and the list of things
// belong to the scene it starts. Stand doubles as a filter: loops skip places where he can't be
// put.
struct Taps : InPlace {
    void Visit(const std::string& scene) {
        // Set before the scene starts, so that the pixels worked out later belong to one known
        // size of picture.
        rt::Screen::SetSize(1280, 720);
        device.TellStory(false);
        Start(scene);
        for (auto* visitor : rt::FindAll<BotSpawn>())
            visitor->spawned = true; // a gunman would hold him up
        // Switches off the characters found at this moment, except the hero. Whoever a test brings
        // in later with Instantiate is untouched, so a fight here is with a creature that the test
        // itself put there or switched on again.
        for (const auto* one : rt::FindAll<BaseCharacterController>())
            if (one->object != TheHero::object.Get())
                one->object->SetActive(false);
    }
    // Takes away the roofs that hang on walls, and the doors themselves, so that rays from the
    // camera reach the rooms. The doors still turn up in FindAll afterwards but are inactive, so
    // callers that loop over walls have to check Active.
    static void OpenAllRooms() { // of a house that isn't his
        for (const auto* wall : rt::FindAll<AnothersWallObject>()) {
            for (const auto& roof : wall->RoofObjects)
                roof->SetActive(false);
            if (wall->isDoor)
                wall->object->SetActive(false);
        }
    }
    // Uses the camera as it stands at the moment of the call. After the hero has been moved, let
    // Play run first, or the pixel belongs to the old picture; a pixel kept while he walks comes
    // to lie over another place.
    static rt::Vec2 OnScreen(rt::Vec3 place) { return rt::Vec2(rt::Camera::Main()->WorldToScreen(place)); }
    static HeroWork& Work() { return *TheHero::object->Get<HeroWork>(); }
    // Drops his work and his walk before moving him, so that an order from an earlier round can't
    // pass for the answer to the next tap. Returns false when there is no walkable ground near the
    // place or the warp fails; his former work is cancelled even then.
    bool Stand(rt::Vec3 place) {
        Work().StopAll();
        auto& movement = *TheHero::object->Get<PlayerMovementController>();
        movement.Stop();
        movement.ChangeState(CharacterState::Idle);
        // Half a metre keeps him close to the spot that was asked for: a place inside a rock or a
        // wall is refused and not swapped for one far off.
        const auto ground = rt::NearestWalkable(place, 0.5f);
        return ground && TheHero::object->Get<rt::NavAgent>()->Warp(*ground);
    }
};

} // namespace

// Whatever side he stands on, and whatever low wall or leaves lie before it.
TEST_F(Taps, OnTheMiddleOfAThingUseIt) {
    for (const char* scene : {"CKS_floor1", "GhostForest", "Graveyard"}) {
        SCOPED_TRACE(scene);
        Visit(scene);
        int tried = 0;
        // Walks over a copy, because the taps and the time that passes may change the list itself.
        // For the same reason the thing is tested again at each of the four turns and not just
        // once.
        for (const auto& thing : std::vector(LocationSettings::Instance->Interactables)) {
            const auto* look = thing ? ObjectOf(*thing).GetInChildren<rt::MeshRenderer>() : nullptr;
            for (int turn = 0; turn < 360 && look && thing; turn += 90) {
                const rt::Object& its = ObjectOf(*thing);
                // The order matters: Reaches is asked last, because the answer depends on where he
                // stands, and Stand has only just put him 3 m from the thing on the side given by
                // turn. The four turns, 0, 90, 180 and 270 degrees, try its four sides.
                if (!thing->CanInteract() || !its.Active() || !Work().CanInteract(*thing) ||
                    !Stand(its.transform.Position() + rt::FromYaw(float(turn)) * rt::Vec3(0, 0, 3)) ||
                    !Work().Reaches(*thing))
                    continue;
                Play(0.7f);
                // Aims at the middle of what is drawn, not at the transform, which other tests
                // here treat as the foot of a thing.
                const rt::Vec2 pixel = OnScreen(look->WorldBounds().Centre());
                // A button lying over the thing would take the tap, and the round would say
                // nothing about the thing.
                if (rt::PointerOverInterface(pixel))
                    continue;
                ++tried;
                Tap(pixel);
                // If he is near enough he may already be at work when this is read, so either
                // walking there or having it in hand will do. In both cases the target has to be
                // this very thing.
                EXPECT_TRUE(Work().interactionTarget == &its &&
                            (Work().IsMovingToInteract() || Work().iteractedObject))
                    << its.Name() << " from " << turn << " degrees";
            }
        }
        // Each scene has to yield at least 11 real taps, or a scene where every thing was skipped
        // would pass unnoticed.
        EXPECT_GT(tried, 10);
    }
}

// He sets out at the first, and the picture with him: at the next something else lies under the finger.
TEST_F(Taps, OneAfterAnotherMeanWhatLayThereAtTheFirst) {
    Visit("GhostForest");
    // Without the tool he wouldn't set out for a tree at all, as the test on missing tools further
    // down shows.
    InventoryManager::AddItem(NewItem(ItemName::Weapons_StoneAxe));
    // The pixel is worked out once and then tapped four times, 0.2 s apart. He starts walking at
    // the first tap and the camera goes with him, so the later taps fall on other places in the
    // world. Returns false, without a tap, if he can't stand 6 m before the thing.
    const auto tapOften = [&](const rt::Object& its, float height) {
        if (!Stand(its.transform.Position() - rt::Vec3(0, 0, 6)))
            return false;
        Play(0.7f);
        const rt::Vec2 pixel = OnScreen(its.transform.Position() + rt::kUp * height);
        for (int tap = 0; tap < 4; ++tap) {
            Tap(pixel);
            Play(0.2f);
        }
        return true;
    };
    int trees = 0;
    // The conditions run from left to right, so tapOften, which moves him and taps, is reached
    // just for trees, and no longer once eight have been tried.
    for (const auto& thing : std::vector(LocationSettings::Instance->Interactables))
        if (trees < 8 && thing && thing->GetInteractionType() == InteractionType::Felling &&
            tapOften(ObjectOf(*thing), 0.4f)) {
            ++trees;
            // After four taps he must still be on his way to the tree that lay under the first.
            EXPECT_TRUE(Work().IsMovingToInteract() && Work().interactionTarget == &ObjectOf(*thing));
        }
    EXPECT_EQ(trees, 8);
    int infected = 0;
    // Visit switched the scene's own creatures off. They are woken one at a time and put away
    // again before the next, so that no other creature can be what the tap meant.
    for (const auto& enemy : std::vector(LocationSettings::Instance->EnemyBaseControllers)) {
        enemy->object->SetActive(true);
        if (infected < 3 && tapOften(*enemy->object, 1)) {
            ++infected;
            // Either he is still on his way with the order to attack, or he has arrived and is
            // striking; both mean that the later taps didn't turn the fight into a walk.
            EXPECT_TRUE(TheHero::object->Get<HeroFight>()->AttackFlag() ||
                        TheHero::object->Get<PlayerMovementController>()->State == CharacterState::Attacking);
        }
        enemy->object->SetActive(false);
    }
    EXPECT_EQ(infected, 3);
}

// Whoever runs by the keys and clicks on a thing lets go of them a moment later: by then it was forgotten.
TEST_F(Taps, CountWhileTheKeyByWhichHeCameIsStillDown) {
    Visit("GhostForest");
    InventoryManager::AddItem(NewItem(ItemName::Weapons_StoneAxe));
    int trees = 0;
    for (const auto& thing : std::vector(LocationSettings::Instance->Interactables)) {
        // The count is looked at first, so once eight trees are done he is no longer moved about
        // for the rest of the list.
        if (trees == 8 || !thing || thing->GetInteractionType() != InteractionType::Felling ||
            !Stand(ObjectOf(*thing).transform.Position() - rt::Vec3(0, 0, 6)))
            continue;
        ++trees;
        Play(0.7f);
        // W goes down before the tap and comes up 0.2 s after it, so the order is given while he
        // runs by the key. Letting go must not wipe it out.
        rt::Input::FeedKey("W", true);
        Play(0.3f);
        // Projected now and not before the run, because 0.3 s with the key down has moved both him
        // and the camera.
        Tap(OnScreen(ObjectOf(*thing).transform.Position() + rt::kUp * 0.4f));
        Play(0.2f);
        rt::Input::FeedKey("W", false);
        Play(0.1f);
        // Read 0.1 s after the key came up, which is the moment at which the order could get lost.
        EXPECT_TRUE(Work().IsMovingToInteract() && Work().interactionTarget == &ObjectOf(*thing));
    }
    EXPECT_EQ(trees, 8);
}

// He can't answer at once, and by then it stands elsewhere: he walked to where it had been.
TEST_F(Taps, OnAnInfectedMeanItWhereverItIsByThen) {
    Visit("Level01");
    // Puts a creature at the given offset from where he stands now, turned by 180 degrees, and
    // marks it as hurt by hand, without dealing it any damage.
    const auto meet = [](rt::Vec3 away) -> rt::Object& {
        rt::Object& met = Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"),
                                      TheHero::object->transform.Position() + away, rt::FromYaw(180));
        met.Get<EnemyMovementController>()->HasTakenDamage = true;
        return met;
    };
    const auto tap = [this](const rt::Object& its) { Tap(OnScreen(its.transform.Position() + rt::kUp)); };
    const auto& fight = *TheHero::object->Get<HeroFight>();
    const auto& movement = *TheHero::object->Get<PlayerMovementController>();

    rt::Object& first = meet({0, 0, 5});
    Play(0.3f);
    rt::Input::FeedKey("A", true);
    Play(0.2f);
    // The key stays down for another 0.6 s after this, so the creature has time to leave the
    // tapped spot before he is free to obey. The check therefore asks for the creature as target
    // and not for a place.
    tap(first);
    Play(0.6f);
    rt::Input::FeedKey("A", false);
    Play(0.1f);
    EXPECT_TRUE(fight.AttackFlag() && fight.enemyTarget == &first);

    // Waits at most 100 steps of 0.03 s, that is 3 s, for his first blow. If the time runs out,
    // the ASSERT below stops the test, because a second tap would then no longer fall into a
    // fight.
    for (int i = 0; i < 100 && movement.State != CharacterState::Attacking; ++i)
        Play(0.03f);
    // Comes in from the side while he is busy with the first, so this tap has to change the target
    // of a fight already going on.
    const rt::Object& next = meet({4, 0, 0});
    Play(0.1f);
    ASSERT_EQ(movement.State, CharacterState::Attacking);
    tap(next);
    // He may finish the blow he has begun, so the change of target gets up to 3 s.
    for (int i = 0; i < 100 && fight.enemyTarget != &next; ++i)
        Play(0.03f);
    EXPECT_TRUE(fight.AttackFlag() && fight.enemyTarget == &next);
}

// Unless it was the nearest he only walked up to it, and stood there while they bit him.
TEST_F(Taps, OnTheStarOverWhoIsAfterHimMeanAFight) {
    Visit("Level01");
    std::vector<rt::Object*> met;
    // The first is 4 m away and the second about 5.8 m (the root of 9 + 25), so left to himself he
    // picks the first.
    for (const rt::Vec3 away : {rt::Vec3(0, 0, 4), rt::Vec3(3, 0, 5)}) {
        met.push_back(&Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"),
                                   TheHero::object->transform.Position() + away, rt::FromYaw(180)));
        met.back()->Get<EnemyMovementController>()->HasTakenDamage = true;
    }
    Play(0.3f);
    const auto& fight = *TheHero::object->Get<HeroFight>();
    // The starting point of the test: he is already set on the nearer one. Without this, the last
    // check could pass though GoTo had changed nothing.
    ASSERT_EQ(fight.enemyTarget, met.front());
    // Hands over the creature itself, not a pixel, as a press on the star does.
    GoTo(*met.back());
    Play(0.1f);
    EXPECT_TRUE(fight.AttackFlag() && fight.enemyTarget == met.back());
}

// It comes nearer while he strikes: the next tap there sent him to the ground behind it.
TEST_F(Taps, OneAfterAnotherOnAnInfectedAreOneFight) {
    Visit("Level01");
    const auto& hero = *TheHero::object;
    // From so near, the creature walks in on him during the taps, so that the fixed pixel soon
    // shows the ground behind it.
    for (const float far : {2.5f, 3.f, 3.5f}) {
        rt::Object& met = Instantiate(*rt::LoadTemplate("Enemy/Zombie_heavy"),
                                      hero.transform.Position() + rt::Vec3(0, 0, far), rt::FromYaw(180));
        met.Get<EnemyMovementController>()->HasTakenDamage = true;
        Play(0.1f);
        // Worked out once for all seven taps, which take 0.7 s together. Projecting again before
        // each tap would follow the creature and test something else.
        const rt::Vec2 pixel = OnScreen(met.transform.Position() + rt::kUp);
        for (int tap = 0; tap < 7; ++tap) {
            Tap(pixel);
            Play(0.1f);
        }
        Play(2);
        // Two seconds after the last tap he must still be striking. A hero who is Attacking but
        // for whom OnlyStrikesBack holds doesn't count, since the order to fight would then have
        // been lost.
        EXPECT_TRUE(hero.Get<PlayerMovementController>()->State == CharacterState::Attacking &&
                    !hero.Get<HeroFight>()->OnlyStrikesBack())
            << far;
        // The second of play that follows lets him come to rest before the next creature is put at
        // another distance.
        Destroy(&met);
        Play(1);
    }
}

// Pressed for a moment on his way there, it was one blow, after which he stood there.
TEST_F(Taps, OnAnInfectedStillCountAfterAPressOfTheButton) {
    Visit("Level01");
    const auto& movement = *TheHero::object->Get<PlayerMovementController>();
    // Kept from before the first round, so that each of the three fights starts from the same
    // place although he has walked in between.
    const rt::Vec3 here = TheHero::object->transform.Position();
    for (const float presses : {0.f, 0.2f, 0.5f}) { // seconds after the tap
        Stand(here);
        rt::Object& met =
            Instantiate(*rt::LoadTemplate("Enemy/Zombie_heavy"), here + rt::Vec3(0, 0, 5), rt::FromYaw(180));
        met.Get<EnemyMovementController>()->HasTakenDamage = true;
        Play(0.3f);
        Tap(OnScreen(met.transform.Position() + rt::kUp));
        Play(presses);
        // One short press: Space goes down for 0.1 s, comes up, and another 0.1 s passes before
        // the counting starts.
        for (const bool down : {true, false}) {
            rt::Input::FeedKey("Space", down);
            Play(0.1f);
        }
        // Counts the samples in which he stands idle, out of 60 taken over 6 s. At most 4 are let
        // through, about 0.4 s in all, which leaves room for a pause between blows but not for a
        // hero who has given up.
        int stands = 0; // tenths of a second
        for (int i = 0; i < 60; ++i) {
            Play(0.1f);
            stands += movement.State == CharacterState::Idle;
        }
        EXPECT_LT(stands, 5) << presses;
        Destroy(&met);
        Play(1);
    }
}

// Out of a red ring, say.
TEST_F(Taps, OnTheGroundEndAFightAfterOneBlow) {
    Visit("Level01");
    rt::Object& met =
        Instantiate(*rt::LoadTemplate("Enemy/Zombie_heavy"),
                    TheHero::object->transform.Position() + rt::Vec3(0, 0, 5), rt::FromYaw(180));
    met.Get<EnemyMovementController>()->HasTakenDamage = true;
    Play(0.3f);
    const auto& movement = *TheHero::object->Get<PlayerMovementController>();
    // All five fights are with the same creature. The ground is tapped 1.5, 1.7, 1.9, 2.1 and 2.3
    // s after the creature, so that the tap falls into different parts of a blow.
    for (int fights = 0; fights < 5; ++fights) {
        Tap(OnScreen(met.transform.Position() + rt::kUp));
        Play(1.5f + 0.2f * static_cast<float>(fights));
        const rt::Vec3 here = TheHero::object->transform.Position();
        // A point 2.5 m from him, straight away from the creature. With him at z = 0 and the
        // creature at z = 1.5 the direction is -1, and the tap lands on z = -2.5.
        Tap(OnScreen(here + glm::normalize(here - met.transform.Position()) * 2.5f));
        float waits = 0;
        // Measures how long it takes until he walks, in steps of 0.1 s. If he doesn't within 3 s
        // the loop ends and the check below fails; under a second means that he finished one blow
        // at most.
        for (; waits < 3 && movement.State != CharacterState::Moving; waits += 0.1f)
            Play(0.1f);
        EXPECT_LT(waits, 1);
        Play(1);
    }
}

// He walked up to the tree, stood there and said nothing.
TEST_F(Taps, OnWhatTakesAToolThatHeLacksNameIt) {
    Visit("Level01");
    std::string told;
    // Keeps the latest urgent news in told, which the loop below empties before each tap.
    const int listening = News::Urgent.Add([&told](const std::string& news) { told = news; });
    for (const auto& [type, tool] : {std::pair(InteractionType::Mining, ItemName::Weapons_StonePickaxe),
                                     {InteractionType::Felling, ItemName::Weapons_StoneAxe}}) {
        // A test with a side effect: asking it moves him to a spot 3 m before the thing. The
        // search therefore stops at the first thing of this kind before which he can stand, and
        // passes over those he couldn't be put near.
        const auto standsBefore = [&, type = type](const auto& thing) {
            return thing && thing->GetInteractionType() == type &&
                   Stand(ObjectOf(*thing).transform.Position() - rt::Vec3(0, 0, 3));
        };
        const auto thing = std::ranges::find_if(LocationSettings::Instance->Interactables, standsBefore);
        ASSERT_NE(thing, LocationSettings::Instance->Interactables.end());
        const rt::Vec3 foot = ObjectOf(**thing).transform.Position() + rt::kUp * 0.4f;
        // Without the tool first: once it has been added it stays in his bag, so the other order
        // would leave nothing to test.
        for (const bool has : {false, true}) {
            SCOPED_TRACE(ObjectOf(**thing).Name() + (has ? ", with the tool" : ""));
            if (has)
                InventoryManager::AddItem(NewItem(tool));
            Stand(foot - rt::Vec3(0, 0, 3));
            Play(1.5f);
            // Whatever was said while he was being placed must not be taken for the answer to the
            // tap.
            told.clear();
            Tap(OnScreen(foot));
            // Both checks turn on has: lacking the tool he names it and stays, having it he goes
            // and doesn't name it. The name is looked up in the player's language, so the check
            // holds whatever language the game runs in.
            EXPECT_EQ(told.find(ItemManager::database()[tool].nameLocalize()) != told.npos, !has) << told;
            EXPECT_EQ(Work().IsMovingToInteract(), has);
        }
    }
    // The listener writes into a local string, so it has to go before that string does.
    News::Urgent.Remove(listening);
}

TEST_F(Taps, OnTheWreckedBusBehindWhichHeIsSeenSearchIt) {
    Visit("СarAccident");
    const auto boxes = rt::FindAll<BoxTrigger>();
    // The result of the search is used straight away, so the scene must hold a box with exactly
    // this title.
    const rt::Object& bus = *(*std::ranges::find(boxes, "Box/Bus", &BoxTrigger::title))->object;
    for (const float along : {-2.5f, 0.f, 2.5f}) { // metres from its middle
        // The camera looks along +z, so 2 m further along z puts the bus between it and him.
        ASSERT_TRUE(Stand(bus.transform.Position() + rt::Vec3(0, 0, 2)));
        Play(0.7f);
        // Makes sure that the bus really has turned thin before it is tapped; a solid bus would be
        // the easy case.
        EXPECT_TRUE(bus.Get<SeeThrough>()->IsThin());
        // Given in the bus's own axes, so the three points lie along its length at 1.9 m height,
        // however it is turned in the scene.
        Tap(OnScreen(bus.transform.ToWorld({0, 1.9f, along})));
        EXPECT_TRUE(Work().interactionTarget == &bus &&
                    (Work().IsMovingToInteract() || Work().iteractedObject))
            << along;
    }
}

// It floats over whatever lies at the picture's edge: who ran for his life was sent to a live wire, and who
// left because his bag was full to more stones.
TEST_F(Taps, OnTheFlagMeanTheWayOutWhateverLiesUnderIt) {
    Visit("Level02");
    const rt::Object& flag = *rt::FindObject("Hud")->FindPath("WayOut/Way");
    // Far enough from the way out that the flag shows at the edge of the picture; the ASSERT on
    // flag.Active() holds the test to that.
    const rt::Vec3 inside = TheHero::object->transform.ToWorld({0, 0, 25});
    for (const char* under : {"Loot/Crate", "Rocks/LooseStones"}) {
        SCOPED_TRACE(under);
        ASSERT_TRUE(Stand(inside));
        Play(1.5f);
        ASSERT_TRUE(flag.Active());
        const rt::Vec2 pixel = flag.Get<rt::UiRect>()->OnScreen().Centre();
        const auto [from, direction] = rt::Camera::Main()->ScreenRay(pixel);
        // Follows the ray through the flag's pixel down to the height at which he stands. With the
        // camera 10 m above him and direction.y = -0.5 that is -10 / -0.5 = 20 m along the ray.
        // The crate or the stones put there lie exactly under the flag.
        const rt::Vec3 here = TheHero::object->transform.Position(),
                       ground = from + direction * ((here.y - from.y) / direction.y);
        rt::Object& thing = Instantiate(*rt::LoadTemplate(under), ground, rt::FromYaw(0));
        Play(0.1f);
        Tap(pixel);
        EXPECT_FALSE(Work().IsMovingToInteract());
        // Where he is heading is read from the last corner of his path, which must be within 1 m
        // of what the flag points at. The path is checked for being empty first, because back() of
        // an empty list is undefined.
        const auto& way = TheHero::object->Get<rt::NavAgent>()->CurrentPath().corners;
        ASSERT_FALSE(way.empty());
        EXPECT_LT(glm::distance(way.back(), flag.Get<OffScreenIndicator>()->target->transform.Position()), 1);
        // Gone at once, so that the crate doesn't lie under the finger in the round with the
        // stones.
        rt::DestroyNow(&thing);
    }
}

// He struck whoever stood under it, each time anew, until they had killed him in the way out.
TEST_F(Taps, OnTheNameOfTheWayOutOnceMoreStillLeadThere) {
    Visit("Level02");
    const auto& exit = *rt::FindFirst<LocationExit>();
    const rt::Object& name = *exit.object->FindPath("Name");
    // A function and not a value, because the name moves over the picture while he walks towards
    // it.
    const auto pixel = [&] { return name.Get<rt::UiRect>()->OnScreen().Centre(); };
    ASSERT_TRUE(Stand(exit.object->transform.ToWorld({0, 0, -5})));
    Play(1.5f);
    Tap(pixel());
    Play(1.5f);
    const float tall = 1.2f; // metres
    const auto [from, direction] = rt::Camera::Main()->ScreenRay(pixel());
    // Finds where the ray through the name is 1.2 m above his ground, then goes down by the same
    // 1.2 m. The creature's foot is put there, so its chest, and not its feet, lies under the
    // name.
    const rt::Vec3 here = TheHero::object->transform.Position(),
                   under = from + direction * ((here.y + tall - from.y) / direction.y) - rt::kUp * tall;
    rt::Object& infected = Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"), under, rt::FromYaw(0));
    infected.Get<EnemyMovementController>()->isHunting = true;
    bool left = false;
    const int listening = LocationExit::Left.Add([&left](const LocationExit&) { left = true; });
    // Up to four taps, each with at most 14 steps of 0.05 s, or 0.7 s, to get on. The loops stop
    // as soon as he is out, since there is then no name left to tap.
    for (int times = 0; times < 4 && !left; ++times) {
        Tap(pixel());
        for (int i = 0; i < 14 && !left; ++i)
            Play(0.05f);
    }
    // As with the news, the listener refers to a local variable and must not outlive it.
    LocationExit::Left.Remove(listening);
    EXPECT_TRUE(left);
}

// The ground seen behind it belongs to something else.
TEST_F(Taps, OnASignOverAThingMeanTheThing) {
    Visit("Level02");
    const rt::Vec3 start = TheHero::object->transform.Position();
    for (const auto& [kind, sign] : {std::pair("Built/Radio", "News"), {"Loot/Chest", "Wanted"}}) {
        SCOPED_TRACE(kind);
        ASSERT_TRUE(Stand(start));
        rt::Object& thing = Instantiate(*rt::LoadTemplate(kind), start + rt::Vec3(2, 0, 1), rt::FromYaw(0));
        Play(1);
        // Switched on by hand and only now, after the second of play, so that it is showing when
        // the tap comes whether or not the game itself has a reason to show it.
        thing.FindPath(sign)->SetActive(true);
        const rt::Vec2 pixel = OnScreen(thing.FindPath(sign)->transform.Position());
        const auto [from, direction] = rt::Camera::Main()->ScreenRay(pixel);
        // The crate goes where the ray through the sign meets the ground, so the same pixel shows
        // both the sign and, behind it, something else to use.
        rt::Object& behind =
            Instantiate(*rt::LoadTemplate("Loot/Crate"),
                        from + direction * ((start.y - from.y) / direction.y), rt::FromYaw(0));
        Tap(pixel);
        // He must take the thing that carries the sign. The crate could be used too, so merely
        // setting out for something isn't enough.
        EXPECT_EQ(Work().interactionTarget.Get(), &thing);
        rt::DestroyNow(&thing);
        rt::DestroyNow(&behind);
    }
}

// Its wall may hide the ground in it.
TEST_F(Taps, OnAnOpenDoorwayOutLeadThroughIt) {
    // 24 rounds: three scenes, two places to start from, and four parts of the doorway, namely
    // low, high, left and right.
    for (const char* scene : {"CKS_floor1", "bunker_01_floor1", "bunker_03_floor1"})
        for (const rt::Vec3 from : {rt::Vec3(0, 0, -2.5f), rt::Vec3(2, 0, -1)})
            for (const rt::Vec3 part :
                 {rt::Vec3(0, 0.4f, 0), rt::Vec3(0, 1.8f, 0), rt::Vec3(-0.6f, 1, 0), rt::Vec3(0.6f, 1, 0)}) {
                SCOPED_TRACE(fmt::format("{} from {}, {} {}", scene, from.x, part.x, part.y));
                // Loaded anew for each part, since a round that goes well ends in another scene.
                Visit(scene);
                const rt::Object& door = *rt::FindObject("Exit");
                ASSERT_TRUE(Stand(door.transform.ToWorld(from)));
                Play(1);
                Tap(OnScreen(door.transform.ToWorld(part)));
                // Time enough for the walk and for the change of scene; that another scene is now
                // active is the whole proof that he went through.
                Play(6);
                EXPECT_NE(rt::ActiveSceneName(), scene);
            }
}

TEST_F(Taps, InThePortalsRingMeanIt) { // though the ground behind is seen there
    Visit("Taun_City");
    rt::Object& portal = *rt::FindObjectAt("Portal");
    // The same place and the same pixel both times, so that the state of the portal is all that
    // differs between the two taps.
    const auto tap = [&] {
        ASSERT_TRUE(Stand({18.4f, 0, -2.2f}));
        Play(1);
        Tap(OnScreen(portal.transform.ToWorld({0, 1.6f, 0})));
    };
    tap();
    EXPECT_TRUE(Work().IsMovingToInteract());
    // Before this the portal is something to work on, and the tap sends him to it. From here on
    // the same tap has to take him out of the city.
    portal.Get<IInteractable>()->Repaired();
    tap();
    Play(6);
    EXPECT_NE(rt::ActiveSceneName(), "Taun_City");
}

TEST_F(Taps, OnGroundInALaserGateLeadPastOrBeforeIt) {
    Visit("bunker_01_floor1");
    rt::FindObjectAt("Covers/Corridor")->SetActive(false);
    const rt::Vec3 gate = rt::FindObject("Lazer1")->transform.Position();
    // Eight rounds: from either side of the gate to points 0.1 and 0.3 m before and behind it, all
    // so close to the beams that he has to end a little off the point that was tapped.
    for (const float from : {-1.5f, 1.5f})
        for (const float meant : {-0.3f, -0.1f, 0.1f, 0.3f}) {
            SCOPED_TRACE(fmt::format("from {} to {}", from, meant));
            ASSERT_TRUE(Stand(gate + rt::Vec3(0, 0, from)));
            Play(1.5f);
            Tap(OnScreen(gate + rt::Vec3(0, 0, meant)));
            Play(8);
            const rt::Vec3 here = TheHero::object->transform.Position();
            EXPECT_TRUE(IsSafe(here));
            // Positive just when he ends on the side that was meant. Tapped at 0.1 and standing
            // 0.6 m behind the gate gives 0.06; standing 0.6 m before it gives -0.06 and fails.
            EXPECT_GT((here.z - gate.z) * meant, 0);
            // He starts about 1.5 m from the gate, so staying where he is doesn't pass: he has to
            // have come closer.
            EXPECT_LT(std::abs(here.z - gate.z), 1.2f);
        }
}

TEST_F(Taps, OnAJammedGateLeadNobodyOntoItsCurrent) {
    Visit("bunker_01_floor1");
    rt::Object& gate = *rt::FindObject("MainGate");
    const rt::Vec3 before = gate.transform.Position() + rt::Vec3(0, 0, -4);
    ASSERT_TRUE(Stand(before));
    Play(1);
    gate.Get<DoorObject>()->OpenDoorNoSound(); // as he finds it on his next visit
    // Taken before the first tap and compared for equality after both, so that even the smallest
    // loss of health on the way fails the test.
    const float health = PlayerMainCharacterController::Instance->Health;
    for (const float height : {0.f, 1.f}) { // the floor before it, and its leaves
        SCOPED_TRACE(height);
        ASSERT_TRUE(Stand(before));
        Play(1);
        // Half a metre before the gate, at floor height and at 1 m, so that the finger means the
        // floor in one round and the leaves in the other.
        Tap(OnScreen(gate.transform.Position() + rt::Vec3(0, height, -0.5f)));
        Play(12);
        EXPECT_EQ(PlayerMainCharacterController::Instance->Health, health);
        // He starts about 4 m from it, so a hero who refuses to move at all fails here, while one
        // who walks up and stops short of it passes.
        EXPECT_LT(glm::distance(TheHero::object->transform.Position(), gate.transform.Position()), 3.5f);
    }
}

// In a fight they fall anywhere, and axes call more of them.
TEST_F(Taps, OnABodyBesideATreeSearchIt) {
    Visit("Level02");
    InventoryManager::AddItem(ItemName::Weapons_Axe);
    const rt::Vec3 place = *rt::NearestWalkable(TheHero::object->transform.ToWorld({0, 0, 4}), 2);
    auto& infected = *Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"), place, rt::FromYaw(0))
                          .Get<BaseCharacterController>();
    // A single blow with the hero named as the one who dealt it; the 4 s that follow give it time
    // to fall and become a body that can be searched.
    infected.TakeDamage({100000, DamageType::Hit, "Player", TheHero::object.Get()});
    Play(4);
    // One tree at a time, between 1 and 1.5 m from the body and on different sides of it. He
    // carries an axe, so each of them is something he could do instead.
    for (const rt::Vec3 aside : {rt::Vec3(-1.3f, 0, 0.6f), {-1, 0, -0.6f}, {0, 0, -1.2f}, {1, 0, 0}}) {
        rt::Object& tree = Instantiate(*rt::LoadTemplate("Trees/DeadTree"),
                                       infected.object->transform.Position() + aside, rt::FromYaw(0));
        Play(0.2f);
        Tap(OnScreen(infected.object->transform.Position() + 0.2f * rt::kUp));
        // Stops the test if nothing was chosen, because the next line reads the target.
        ASSERT_TRUE(Work().interactionTarget);
        // The body can be searched and so carries a BoxTrigger; that tells it from the tree.
        EXPECT_TRUE(Work().interactionTarget->Get<BoxTrigger>()) << aside.x << " " << aside.z;
        // Clears the target and halts him, so that the next round neither inherits this answer nor
        // starts with him at the body.
        Work().StopAll();
        DestroyNow(&tree);
    }
}

TEST_F(Taps, OnAnInfectedStrikeThatOneAndNotTheNearest) {
    Visit("Level02");
    const auto put = [](rt::Vec3 aside) {
        const auto place = rt::NearestWalkable(TheHero::object->transform.ToWorld(aside), 1);
        rt::Object& one = Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"), *place, rt::FromYaw(0));
        auto& legs = *one.Get<EnemyMovementController>();
        // With no range to notice him and no speed, the creature stays where it was put, and who
        // is nearest doesn't change during the test.
        legs.SearchRange = legs.MovingSpeed = 0;
        return one.Get<BaseCharacterController>();
    };
    // About 2.2 m away and there for both rounds. The ones that are tapped stand 5 m and about 8.9
    // m away, so it is the nearest in each.
    const auto* near = put({-2, 0, 1});
    for (const rt::Vec3 there : {rt::Vec3(4, 0, 3), {4, 0, 8}}) { // beside the arrow to the way out
        const auto* meant = put(there);
        Play(1);
        // Both come from the same template and so start with equal health, which lets one number
        // serve for the two.
        const int full = near->Health;
        Tap(OnScreen(meant->object->transform.Position() + rt::kUp * 1.2f));
        // Waits up to 8 s for the first wound, whichever of them gets it: their health together is
        // 2 * full until then. The checks after it say which one it was.
        for (int i = 0; i < 80 && near->Health + meant->Health == 2 * full; ++i)
            Play(0.1f);
        EXPECT_LT(meant->Health, full);
        EXPECT_EQ(near->Health, full);
        Destroy(meant->object);
    }
}

// A hand is slower than it: he walked to where it had been, and was bitten on the way.
TEST_F(Taps, WhereARunningInfectedWasAMomentAgoMeanItButBesideItTheGround) {
    Visit("Level01");
    const auto& fight = *TheHero::object->Get<HeroFight>();
    for (const rt::Vec3 from : {rt::Vec3(0, 0, 7), rt::Vec3(7, 0, 0)})
        for (const bool beside : {false, true}) {
            const rt::Vec3 here = TheHero::object->transform.Position();
            rt::Object& met =
                Instantiate(*rt::LoadTemplate("Enemy/Fierce_infected"), here + from, rt::FromYaw(180));
            met.Get<EnemyMovementController>()->HasTakenDamage = true;
            Play(0.6f);
            // Turns the direction from him to the creature by 90 degrees, so that beside means
            // across its run and not further along it. When beside is false the offset is zero.
            const rt::Vec3 aside = rt::FromYaw(90) * glm::normalize(from) * (beside ? 2.f : 0.f);
            // On the creature the finger aims 1 m up, at its body; beside it, at the ground
            // itself.
            const rt::Vec2 seen = OnScreen(met.transform.Position() + aside + rt::kUp * (beside ? 0.f : 1.f));
            // The pixel is fixed first and tapped 0.15 s later, in place of the player's slow
            // hand. The creature has run on by then.
            Play(0.15f);
            Tap(seen);
            EXPECT_EQ(fight.AttackFlag(), !beside);
            Destroy(&met);
            Play(0.1f);
            // Back to the start, since here is read anew at the top of each round and he may have
            // walked.
            Stand(here);
        }
}

// Beside a man's width he was sent past them, into their arms.
TEST_F(Taps, OnTheArmsOfAGreatCreatureOrTheHeadOfABeastMeanIt) {
    Visit("Level02");
    const auto place = rt::NearestWalkable(TheHero::object->transform.ToWorld({0, 0, 4}), 1);
    // The yaw brings the part that is tapped to where the camera can see it apart from the trunk.
    struct Part {
        const char* creature;
        rt::Bone bone;
        float yaw; // from the side a beast is long
    };
    for (const auto& [creature, bone, yaw] : {Part{"Palach_new", rt::ForearmL, 0},
                                              {"Bunker_mutant", rt::ForearmR, 180},
                                              {"Deer", rt::Head, 90}}) {
        rt::Object& it =
            Instantiate(*rt::LoadTemplate(std::string("Enemy/") + creature), *place, rt::FromYaw(yaw));
        // The creature may lack this component; if so there is nothing to hold back.
        if (auto* legs = it.Get<EnemyMovementController>())
            legs->SearchRange = legs->MovingSpeed = 0;
        Play(0.3f);
        // The last column of a bone's matrix is its place in the world, so the finger lands on the
        // limb itself as it is posed in this frame.
        const rt::Vec2 part = OnScreen(rt::Vec3(it.Get<rt::SkinnedRenderer>()->BoneMatrix(bone)[3]));
        // Asks what lies under the ray and doesn't tap, so nothing is set going that would disturb
        // the second question of the round.
        EXPECT_EQ(EnemyUnder(rt::Camera::Main()->ScreenRay(part)), it.Get<BaseCharacterController>())
            << creature;
        // The other half of the rule: what is granted to the arms of the great one must not
        // swallow a man-sized one about 1 m beside it. Tapped on the chest, that one is meant.
        rt::Object& beside = Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"),
                                         *place + rt::Vec3(-0.7f, 0, 0.7f), rt::FromYaw(180));
        Play(0.05f);
        const rt::Vec2 chest = OnScreen(beside.transform.Position() + 1.1f * rt::kUp);
        EXPECT_EQ(EnemyUnder(rt::Camera::Main()->ScreenRay(chest)), beside.Get<BaseCharacterController>())
            << "beside " << creature;
        DestroyNow(&beside);
        DestroyNow(&it);
    }
}

TEST_F(Taps, OnTheChestOfAGreatDeadCreatureSearchIt) { // its middle lies farther off
    rt::Random::Seed(1);                               // where they fall is drawn
    Visit("Level02");
    const auto place = rt::NearestWalkable(TheHero::object->transform.ToWorld({0, 0, 4}), 1);
    for (const char* creature : {"Big_Mostr_new", "Bunker_mutant"}) {
        rt::Object& it =
            Instantiate(*rt::LoadTemplate(std::string("Enemy/") + creature), *place, rt::FromYaw(0));
        // Lets it take up its pose before the blow that kills it; the 6 s after the blow leave
        // time for the fall.
        Play(0.3f);
        it.Get<BaseCharacterController>()->TakeDamage(
            {100000, DamageType::Hit, "Player", TheHero::object.Get()});
        Play(6);
        // Read after the fall: the body lies stretched out, and its chest is not where the object
        // itself has its place.
        Tap(OnScreen(rt::Vec3(it.Get<rt::SkinnedRenderer>()->BoneMatrix(rt::Chest)[3])));
        for (int i = 0; i < 50 && !BoxWindow::Instance->isVisible(); ++i)
            Play(0.1f);
        EXPECT_TRUE(BoxWindow::Instance->isVisible()) << creature;
        // Closed again, or the wait in the next round would end at once on the window of the first
        // body.
        BoxWindow::Instance->window->Hide();
        Play(0.3f);
        DestroyNow(&it);
    }
}

TEST_F(Taps, OnAPlantUnderItsArrowDontMeanThePineBesideIt) {
    Visit("Level01");
    auto& yucca = *rt::FindFirst<YuccaObject>();
    const rt::Vec3 place = yucca.object->transform.Position();
    // 0.9 m to the side and 0.6 m towards the camera, so the pine stands before the plant in the
    // picture and near the finger.
    const rt::Object& pine =
        Instantiate(*rt::LoadTemplate("Trees/Pine"), place + rt::Vec3(0.9f, 0, -0.6f), rt::FromYaw(0));
    InventoryManager::AddItem(ItemName::Weapons_Axe);
    // The same tap twice. Without the arrow the pine takes it, and that round also proves that the
    // pine is in the way; with the arrow it has to go to the plant.
    for (const bool marked : {false, true}) {
        SCOPED_TRACE(marked);
        ASSERT_TRUE(Stand(place + rt::Vec3(-2, 0, -2)));
        Play(1);
        // Set right before the tap, after the second of play, so that nothing has time to change
        // it back.
        yucca.hintArrow->SetActive(marked);
        Tap(OnScreen(place + rt::kUp * 0.5f));
        EXPECT_EQ(Work().interactionTarget, marked ? yucca.object : &pine);
    }
}

TEST_F(Taps, OpenTheDoorThatFellShutBehindHim) {
    const rt::Vec3 hall{-5, 0, -2.5f};
    for (const bool onTheDoor : {true, false}) {
        Visit("CKS_floor1");
        auto& gate = *rt::FindObject("ArchiveGate")->Get<DoorObject>();
        // Opens the gate by his own work and then walks him through, so that it falls shut behind
        // him as in play and isn't merely shut from the start.
        Work().Use(gate);
        Play(4);
        TheHero::object->Get<PlayerMovementController>()->MoveTo({-5, 0, 3}, 0.1f);
        Play(4);
        // The ground for both rounds: if the gate were still open, a tap on the hall would prove
        // nothing.
        ASSERT_FALSE(gate.IsOpen());
        Tap(OnScreen(onTheDoor ? gate.object->transform.Position() + rt::kUp : hall));
        Play(5);
        // Asked only of the tap on the door. When the hall was tapped the gate may have fallen
        // shut again behind him by now, so either state will do.
        EXPECT_TRUE(gate.IsOpen() || !onTheDoor);
        Play(3);
        // He stands in the hall exactly when the hall was tapped. A tap on the door opens it and
        // leaves him on his side of it.
        EXPECT_EQ(glm::distance(TheHero::object->transform.Position(), hall) < 0.5f, !onTheDoor);
    }
}

// He only walked up to them, and there Use meant nothing unless he happened to look at them.
TEST_F(Taps, OnPlanksThatBarAWayBreakThem) {
    struct Case {
        const char* name;
        float side, height; // metres
    };
    for (const auto& [name, side, height] : {Case{"Planks", -2.2f, 0.3f},
                                             {"Planks", -2.2f, 1.2f},
                                             {"Planks", 2.2f, 0.3f}, // seen through, down to their foot
                                             {"Niche", -1.5f, 1.2f}}) {
        SCOPED_TRACE(fmt::format("{} at {} m, from {} m", name, height, side));
        // Loaded anew for each case, because a case that goes well leaves the planks broken.
        Visit("Taun_City");
        InventoryManager::AddItem(NewItem(ItemName::Weapons_Axe));
        auto& planks = *rt::FindObject(name)->Get<AnothersWallObject>();
        // The sign of side chooses the side of the planks he starts from, in their own axes; 0.6 m
        // along them keeps him from standing straight before the middle.
        ASSERT_TRUE(Stand(planks.object->transform.ToWorld({0.6f, 0, side})));
        Play(1.5f);
        Tap(OnScreen(planks.object->transform.Position() + rt::kUp * height));
        // One tap has to cover everything: the walk there and all the blows until they break.
        Play(20);
        EXPECT_TRUE(planks.IsBroken());
    }
}

// Its star hangs over both sides, and the nearest ground lies on the other one.
TEST_F(Taps, OnAMarkedWallBreakItFromWhereHeStands) {
    Visit("Taun_City");
    InventoryManager::AddItem(NewItem(ItemName::Weapons_Axe));
    auto& wall = *rt::FindObject("Niche")->Get<AnothersWallObject>();
    ASSERT_TRUE(Stand(wall.object->transform.ToWorld({0, 0, 1.7f})));
    // Kept so that the first order can be shown to have struck no blow at all.
    const int blows = wall.HitCount;
    // The first order takes him to the wall and no further; the second, given when he is there,
    // makes him break it.
    GoTo(*wall.object);
    Play(5);
    EXPECT_EQ(wall.HitCount, blows) << "its noise is another tap's";
    GoTo(*wall.object);
    Play(12);
    EXPECT_TRUE(wall.IsBroken());
}

TEST_F(Taps, LeadThroughTwoDoorsOfHisHouse) {
    using enum Cell::Positions;
    using enum ItemName;
    constexpr int j = 12, i = 10; // two rooms of two floors in the middle of the yard
    Visit("Level01");
    for (const int next : {0, 1}) {
        AtHome::Build(Building_Wall1, j + next, i, Left);
        // Each pass lays one row across both rooms. In row 12 the right sides of the two cells are
        // walls, in row 13 they are doors: one between the rooms, one to the yard. The way to the
        // inner room therefore leads through both doors.
        for (const int column : {0, 1}) {
            AtHome::Build(next ? Building_Door1 : Building_Wall1, j + next, i + column, Right);
            AtHome::Build(Building_Wall1, next ? j + 1 : j, i + column, next ? Top : Bottom);
        }
    }
    // Build has put the pieces into the model; the old objects are cleared and drawn anew from it,
    // in this order and after the last piece, before he can meet the walls.
    BuildingAssistant::Instance->ResetBuildingContainer();
    BuildingAssistant::Instance->DrawBuildedItems();
    Play(0.5f);
    const rt::Vec3 innermost{-1, 0, -1};
    ASSERT_TRUE(Stand({3.5f, 0, 2.5f}));
    Play(2); // the doors have fallen shut
    // GoTo wants an object, so an empty one stands in for the spot on the floor of the inner room.
    rt::Object& mark = rt::Create("Mark");
    mark.transform.SetPosition(innermost);
    GoTo(mark);
    Play(12);
    // The only openings are the two doors, and both had fallen shut, so being this near to the
    // spot means that he opened and passed them.
    EXPECT_LT(glm::distance(TheHero::object->transform.Position(), innermost), 0.7f);
}

TEST_F(Taps, HeldOnTheFloorOfHisShutHouseLeadInByTheDoor) {
    using enum Cell::Positions;
    using enum ItemName;
    Visit("Level01");
    // One room of two by two cells, with its single door in row 13 on the right side, towards the
    // yard where he starts.
    for (const int next : {0, 1}) {
        AtHome::Build(Building_Wall1, 12 + next, 10, Left);
        AtHome::Build(next ? Building_Door1 : Building_Wall1, 12 + next, 11, Right);
        for (const int column : {10, 11})
            AtHome::Build(Building_Wall1, 12 + next, column, next ? Top : Bottom);
    }
    BuildingAssistant::Instance->ResetBuildingContainer();
    BuildingAssistant::Instance->DrawBuildedItems();
    Play(0.5f);
    const rt::Vec3 floor{-0.9f, 0, 0.1f};
    ASSERT_TRUE(Stand({6, 0, 1}));
    Play(2);
    // The finger comes down on the ground of the yard and is drawn onto the floor of the house
    // afterwards, so this is a held finger that he follows and not a tap.
    rt::Input::FeedTouch(0, rt::Input::Phase::Began, OnScreen({4.6f, 0, 0.8f}));
    for (float held = 0; held < 5; held += 0.1f) {
        Play(0.1f);
        // Projected again at every step, because the camera follows him: the finger stays over the
        // same piece of floor and not over the same pixel.
        rt::Input::FeedTouch(0, rt::Input::Phase::Moved, OnScreen(floor));
    }
    EXPECT_LT(glm::distance(TheHero::object->transform.Position(), floor), 0.9f);
}

// Right behind it the box leaves no ground on which he could stand while the door is shut.
TEST_F(Taps, OnABoxInHisHutOpenItThroughTheShutDoor) {
    using enum Cell::Positions;
    using enum ItemName;
    constexpr int j = 4, i = 11;
    struct Case {
        const char* hut;
        int deep, boxAt; // cells
        bool closet = false;
    };
    for (const Case& c : {Case{"one cell", 1, 0},
                          {"two, the box in front", 2, 0},
                          {"two, the box at the back", 2, 1},
                          {"a closet at the back", 2, 1, true}}) {
        SCOPED_TRACE(c.hut);
        Visit("Level01");
        // One column of cells: each row gets a floor and its two side walls. The end walls and the
        // doors come after the loop.
        for (int row = 0; row < c.deep; ++row) {
            AtHome::Build(Building_Floor1, j + row, i, Left);
            AtHome::Build(Building_Wall1, j + row, i, Left);
            AtHome::Build(Building_Wall1, j + row, i, Right);
        }
        // A second door between the first cell and the one behind it, where the box of this case
        // stands, so that two shut doors lie before it.
        if (c.closet)
            AtHome::Build(Building_Door1, j, i, Top);
        AtHome::Build(Building_Wall1, j + c.deep - 1, i, Top);
        AtHome::Build(Building_Door1, j, i, Bottom);
        // In the third case boxAt is 1: the box stands in row 5, right against the back wall,
        // while the outer door is at the front of row 4.
        AtHome::Build(Furniture_Box, j + c.boxAt, i, Left);
        BuildingAssistant::Instance->ResetBuildingContainer();
        BuildingAssistant::Instance->DrawBuildedItems();
        Play(0.5f);
        const auto boxes = rt::FindAll<BoxTrigger>();
        // The scene may hold other boxes; the one that was built is known by its
        // BuildingController.
        const auto his = std::ranges::find_if(
            boxes, [](const BoxTrigger* box) { return box->object->Get<BuildingController>() != nullptr; });
        ASSERT_NE(his, boxes.end());
        // From before the door, from the side and from behind the hut. From the last two the box
        // is close through the wall, but the way to it leads round to the door.
        for (const rt::Vec3 from : {rt::Vec3(1, 0, -6), {4, 0, 0}, {1, 0, 4}}) {
            ASSERT_TRUE(Stand((*his)->object->transform.Position() + from));
            Play(2); // the door has fallen shut
            std::string told;
            const int news = News::Urgent.Add([&told](const std::string& text) { told = text; });
            GoTo(*(*his)->object);
            Play(10);
            News::Urgent.Remove(news);
            // Silence is part of the answer: he must not complain on the way, even if he does get
            // there in the end.
            EXPECT_EQ(told, "");
            EXPECT_TRUE((*his)->InUse());
            (*his)->UnUse();
        }
    }
}

// The ground nearest to it lies in the yard, behind the wall at which it stands.
TEST_F(Taps, OnAStationThatFillsHisHutLeadInByTheDoor) {
    using enum Cell::Positions;
    using enum ItemName;
    constexpr int j = 3, i = 10, deep = 3;
    struct Case {
        ItemName station;
        int at, doorAt; // rows
    };
    for (const Case& c : {Case{Furniture_MedicalTable, 1, 2}, {Furniture_Smithy, 2, 0}}) { // of 1 and 2 cells
        SCOPED_TRACE(rt::EnumName(c.station));
        Visit("Level01");
        // Removes what already stands in the yard, so that the hut and the station are the only
        // things built there.
        AtHome::Model().GetAllBuildingItems().clear();
        AtHome::Build(Building_Wall1, j, i, Bottom);
        AtHome::Build(Building_Wall1, j + deep - 1, i, Top);
        for (int row = 0; row < deep; ++row) {
            AtHome::Build(Building_Floor1, j + row, i, Left);
            // The left wall has the door in the row that the case names, which isn't the row of
            // the station: he has to go in there and along inside the hut.
            AtHome::Build(row == c.doorAt ? Building_Door1 : Building_Wall1, j + row, i, Left);
            AtHome::Build(Building_Wall1, j + row, i, Right);
        }
        // Build hands back the new item, so that it can be turned before it is drawn.
        AtHome::Build(c.station, j + c.at, i, Left).rotateAngle = 90;
        BuildingAssistant::Instance->ResetBuildingContainer();
        BuildingAssistant::Instance->DrawBuildedItems();
        Play(0.5f);
        // The station was built last and is taken from the end of the list of drawn objects; a
        // piece built after it would break this.
        rt::Object& station = *BuildingAssistant::Instance->GetBuildedItemsGO().back().buildingItemGO;
        for (const rt::Vec3 from : {rt::Vec3(0, 0, -7), {6, 0, 0}, {0, 0, 7}}) {
            ASSERT_TRUE(Stand(station.transform.Position() + from));
            Play(2); // the door has fallen shut
            // Forgets the station of the round before, which would otherwise still be there to
            // satisfy the check.
            Work().iteractedObject = nullptr;
            GoTo(station);
            Play(12);
            ASSERT_TRUE(Work().iteractedObject) << from.x << " " << from.z;
            EXPECT_EQ(&ObjectOf(*Work().iteractedObject), &station);
            station.Get<TriggerBase>()->UnUse();
        }
    }
}

TEST_F(Taps, OnATreeFellItButBetweenItsBranchesAndBesideItMeanTheGround) {
    Visit("Level02");
    InventoryManager::AddItem(ItemName::Weapons_Axe);
    // Clears the scene of its own things, so that the tree planted in each case is the only one a
    // tap could mean. It goes over a copy, as the things are destroyed on the way.
    for (const auto& thing : std::vector(LocationSettings::Instance->Interactables))
        rt::DestroyNow(&ObjectOf(*thing));
    const rt::Vec3 start = TheHero::object->transform.Position();
    struct Case {
        const char* tree;
        rt::Vec3 touched; // metres from its foot
        bool fells;
    };
    // The points with fells set lie on the trunk or, for the pine, within its boughs. The others
    // lie beside it or in the gaps, where the player sees ground through the tree.
    for (const Case& c : {Case{"DeadTree", {0, 1, 0}, true},
                          {"DeadTree", {0.9f, 1, 0}, false},
                          {"DeadTree", {-0.8f, 2, 0}, false},
                          {"Oak", {0, 3, 0}, true},
                          {"Oak", {1.7f, 5, 0}, false},
                          {"Pine", {0.5f, 2.5f, 0}, true},
                          {"Pine", {1.2f, 4, 0}, false}}) {
        SCOPED_TRACE(fmt::format("{} at {} {}", c.tree, c.touched.x, c.touched.y));
        ASSERT_TRUE(Stand(start));
        rt::Object& tree = Instantiate(*rt::LoadTemplate(std::string("Trees/") + c.tree),
                                       start + rt::Vec3(3, 0, 1), rt::FromYaw(0));
        Play(1);
        Tap(OnScreen(tree.transform.Position() + c.touched));
        // Compared with fells and not merely required, so a tap that wrongly takes the tree fails
        // as surely as one that misses it.
        EXPECT_EQ(Work().interactionTarget == &tree && Work().IsMovingToInteract(), c.fells);
        // Holds in either case: he is walking to the tree or to the ground, and a tap that does
        // nothing at all is caught here.
        EXPECT_EQ(TheHero::object->Get<PlayerMovementController>()->State, CharacterState::Moving);
        Work().StopAll();
        rt::DestroyNow(&tree);
    }
}

// Seen from afar the way out, its name and the star over it may lie exactly beside the camera.
TEST_F(Taps, AMarkBesideTheCameraTakesNone) {
    Visit("Level02");
    rt::Object& exit = *rt::FindFirst<LocationExit>()->object;
    rt::Object& star = rt::Instantiate(*rt::LoadTemplate("Locations/GoalMark"));
    star.Get<MarkOver>()->thing = &exit;
    const rt::Object& name = *exit.FindPath("Name");
    const rt::Vec3 start = TheHero::object->transform.Position();
    // Metres in front of the camera's plane. A projection divides by this depth, so the nearer it
    // is to zero, the further a mark's place on the screen is thrown out.
    for (const float before : {0.02f, 0.1f, 0.4f, 1.f}) {
        SCOPED_TRACE(before);
        Stand(start);
        Play(1);
        const rt::Vec3 beside = rt::Camera::Main()->object->transform.ToWorld({0, -8, before});
        star.transform.SetPosition(beside);
        // Shifts the whole exit so that its name, not its foot, ends at the chosen point. If the
        // name hangs 3 m above the exit, the exit ends 3 m below that point.
        exit.transform.SetPosition(exit.transform.Position() + beside - name.transform.Position());
        Tap(OnScreen(start + rt::Vec3(1.5f, 0, 1.5f)));
        const auto& way = TheHero::object->Get<rt::NavAgent>()->CurrentPath().corners;
        ASSERT_FALSE(way.empty());
        // The tapped ground is about 2.1 m from the start, so a path that ends within 3 m leads
        // there and not to the exit or its star.
        EXPECT_LT(glm::distance(way.back(), start), 3);
    }
}

TEST_F(Taps, TwiceOnHideOrAutoSwitchItOn) { // and not off again
    Visit("GhostForest");
    // Two taps 0.15 s apart, as an impatient player gives them. A plain switch would be off again
    // after the second, so the checks ask for on.
    const auto twice = [this](const char* button) {
        for (int tap = 0; tap < 2; ++tap) {
            Tap(rt::FindObjectAt(button)->Get<rt::UiRect>()->OnScreen().Centre());
            Play(0.15f);
        }
    };
    twice("Hud/Actions/Hide");
    EXPECT_TRUE(TheHero::object->Get<PlayerMovementController>()->isSneaking);
    twice("Hud/Actions/Auto");
    EXPECT_TRUE(PlayerMainCharacterController::Instance->AutoPlay().AutoFlag());
}

TEST_F(Taps, OnTheGroundEndWhatHeDoesByHimself) {
    Visit("Level02");
    InventoryManager::AddItem(NewItem(ItemName::Weapons_StoneAxe));
    for (const auto& thing : std::vector(LocationSettings::Instance->Interactables))
        rt::DestroyNow(&ObjectOf(*thing));
    auto& hero = *PlayerMainCharacterController::Instance;
    const rt::Vec3 start = hero.object->transform.Position();
    for (const bool byHimself : {true, false})
        for (const float wait : {0.5f, 2.f, 2.4f, 2.8f, 3.2f}) { // on his way, and at each part of a blow
            SCOPED_TRACE(fmt::format("{} after {} s", byHimself ? "Auto" : "a tapped tree", wait));
            Stand(start);
            rt::Object& tree =
                Instantiate(*rt::LoadTemplate("Trees/Pine"), start + rt::Vec3(3, 0, 0), rt::FromYaw(0));
            Play(0.5f);
            // Two ways into the same work: left to himself he finds the tree, or he is told to use
            // it. From then on both rounds are alike.
            byHimself ? hero.Auto() : Work().Use(*tree.Get<IInteractable>());
            Play(wait);
            // 2 m towards the camera, while the tree is 3 m to the side, so the walk to the goal
            // can't be mistaken for the walk to the tree.
            const rt::Vec3 goal = start + rt::Vec3(0, 0, -2);
            Tap(OnScreen(goal));
            Play(4);
            EXPECT_FALSE(hero.AutoPlay().AutoFlag());
            // He must be at the goal and not just have set out: a blow in progress or a return to
            // the tree within the 4 s would leave him elsewhere.
            EXPECT_LT(glm::distance(TheHero::object->transform.Position(), goal), 0.6f);
            rt::DestroyNow(&tree);
        }
}

TEST_F(Taps, OnAHillLeadToWhereItIsSeen) { // not to the level ground that it hides
    Visit("Trader");
    const auto middle = rt::NearestWalkable({-20.9f, 1, 25.5f}, 0.5f);
    // Makes sure that the ground found is the top of the hill. On level ground there would be
    // nothing hidden behind it and nothing to test.
    ASSERT_TRUE(middle && middle->y > 0.5f);
    for (const rt::Vec3 from : {rt::Vec3(-4, 0, 0), rt::Vec3(4, 0, -3)}) {
        ASSERT_TRUE(Stand(*middle + from));
        Play(1);
        // The ray through this pixel meets the hill first and would reach the level ground further
        // on; he has to stop at the first.
        Tap(OnScreen(*middle));
        Play(4);
        EXPECT_LT(glm::distance(TheHero::object->transform.Position(), *middle), 0.3f);
    }
}

// He went on felling, however often the player sent him away.
TEST_F(Taps, OnTheFlagEndWhatHeDoesByHimself) {
    Visit("Level02");
    InventoryManager::AddItem(NewItem(ItemName::Weapons_StoneAxe));
    auto& hero = *PlayerMainCharacterController::Instance;
    ASSERT_TRUE(Stand(hero.object->transform.ToWorld({0, 0, 25})));
    Play(1.5f);
    hero.Auto();
    Play(2);
    // The flag can only end what is really going on, so the test insists that he is busy by
    // himself before it is tapped.
    ASSERT_TRUE(hero.AutoPlay().AutoFlag());
    const rt::Object& flag = *rt::FindObject("Hud")->FindPath("WayOut/Way");
    // The distance still to go, measured anew at each call from where he is then.
    const auto left = [&] {
        const rt::Vec3 out = flag.Get<OffScreenIndicator>()->target->transform.Position();
        return glm::distance(hero.object->transform.Position(), out);
    };
    ASSERT_TRUE(flag.Active());
    const float before = left();
    Tap(flag.Get<rt::UiRect>()->OnScreen().Centre());
    Play(1.5f);
    // More than 3 m nearer after 1.5 s: he has truly left for the way out and hasn't gone back to
    // his tree.
    EXPECT_LT(left(), before - 3);
}

TEST_F(Taps, OnAShutDoorOfAHouseForceItOpenButOnItsWallsMeanTheGround) {
    // Chooses the house, and so has to be set before Visit loads the scene.
    PlayerPrefsExtend::SetInt("BuildingNumberRaiders", 19);
    Visit("TipOffFromRaiders");
    for (const ItemName tool : {ItemName::Resources_AngleGrinder, ItemName::Weapons_Axe})
        InventoryManager::AddItem(NewItem(tool));
    int doors = 0, walls = 0;
    for (const auto* wall : rt::FindAll<AnothersWallObject>()) {
        const rt::Transform& place = wall->object->transform;
        if (wall->GetInteractionType() != InteractionType::WreckingWalls || !wall->CanInteract() ||
            !Stand(place.Position() + rt::Vec3(0, 0, -2))) // as the camera looks
            continue;
        Play(1.2f);
        const rt::Vec2 pixel = OnScreen(place.Position() + rt::kUp * 1.2f);
        const auto [from, direction] = rt::Camera::Main()->ScreenRay(pixel);
        // Asks what the camera sees first at this pixel. Only if it is this very wall does the
        // round count; otherwise the tap would rightly mean whatever stands before it.
        const auto seen = rt::CastRay(from, direction, 200);
        if (rt::PointerOverInterface(pixel) || !seen ||
            seen->collider->object->GetInParents<AnothersWallObject>() != wall)
            continue;
        ++(wall->isDoor ? doors : walls);
        Tap(pixel);
        Play(0.3f);
        const bool begins = Work().interactionObject && &ObjectOf(*Work().interactionObject) == wall->object;
        // Doors he begins to force and walls he leaves alone, though both are of the same kind of
        // work and he carries the tools for it.
        EXPECT_EQ(begins, wall->isDoor) << wall->object->Name();
    }
    // Both kinds must have been met at least once, or half of the rule would go untested.
    EXPECT_GT(doors, 0);
    EXPECT_GT(walls, 0);
}

// The wall at its back hides it from the camera, until he stands in the room.
TEST_F(Taps, OnACupboardForceItOpenWhereverItStands) {
    int tried = 0;
    for (int house = 0; house < Neighbor::kBuildings; ++house) {
        SCOPED_TRACE(house);
        PlayerPrefsExtend::SetInt("NeighborBuildingNumber_", house);
        PlayerPrefsExtend::SetInt("NeighborStepNumber_", 2);
        Visit("Neighbor1");
        InventoryManager::AddItem(NewItem(ItemName::Weapons_Axe));
        // Strikes each door until it counts as broken, so that he can get into the rooms with the
        // cupboards.
        for (auto* wall : rt::FindAll<AnothersWallObject>())
            while (wall->isDoor && !wall->IsBroken())
                wall->ApplyIteraction();
        Play(1);
        // Done again after a second of play, because creatures may have come in since Visit put
        // the others away.
        for (rt::Object* infected : rt::FindTagged("Enemy"))
            infected->SetActive(false);
        for (auto* cupboard : rt::FindAll<AnothersWallObject>()) {
            // He is put 1.2 m before the front of the cupboard, inside the room. Reaches is asked
            // after that, as it goes by where he stands.
            if (cupboard->GetInteractionType() != InteractionType::WreckingInterior ||
                !Stand(cupboard->object->transform.ToWorld({0, 0, 1.2f})) || !Work().Reaches(*cupboard))
                continue;
            Play(1);
            const rt::Vec2 pixel = OnScreen(cupboard->object->transform.Position() + rt::kUp * 0.9f);
            if (rt::PointerOverInterface(pixel))
                continue;
            ++tried;
            Tap(pixel);
            EXPECT_TRUE(Work().interactionTarget == cupboard->object &&
                        (Work().IsMovingToInteract() || Work().iteractedObject))
                << cupboard->_uniqueName;
        }
    }
    EXPECT_GT(tried, 20);
}

// The land behind the house is hidden by it, and may be full of armed people.
TEST_F(Taps, OnARoofLeadUpToItsRoomAndNotRoundTheHouse) {
    int tried = 0;
    for (const int house : {12, 19, 29}) {
        PlayerPrefsExtend::SetInt("BuildingNumberRaiders", house);
        Visit("TipOffFromRaiders");
        for (const auto* door : rt::FindAll<AnothersWallObject>()) { // he has opened one
            // He stands in the doorway itself, so the room behind it is open to him, and just
            // doors that carry roofs are of use.
            if (!door->isDoor || door->RoofObjects.empty() || !Stand(door->object->transform.Position()))
                continue;
            const rt::Vec3 here = TheHero::object->transform.Position();
            Play(1.2f);
            for (const auto* cover : rt::FindAll<SeeThrough>()) {
                const rt::Bounds tile = cover->object->GetInParents<rt::MeshRenderer>()->WorldBounds();
                // Lower than 2 m it isn't a roof, and a thin one already lets the room be seen, so
                // a tap there would mean what lies under it.
                if (tile.min.y < 2 || cover->IsThin())
                    continue;
                // A point on top of the tile, 0.1 m inside its far edge; the ray through it goes
                // on to the land behind the house if the roof doesn't stop it.
                const rt::Vec2 pixel = OnScreen({tile.Centre().x, tile.max.y, tile.max.z - 0.1f});
                if (rt::PointerOverInterface(pixel))
                    continue;
                Tap(pixel);
                Play(0.2f);
                const rt::Path way = TheHero::object->Get<rt::NavAgent>()->CurrentPath();
                if (way.status != rt::PathStatus::Complete)
                    continue; // he stands there already
                ++tried;
                const float straight = glm::distance(here, tile.Centre());
                // Compares his way with the straight line to the tile. At 5 m the path may be up
                // to 8.1 m long, which allows for turning into the room but not for a walk round
                // the house.
                EXPECT_LT(way.Length(), straight + 3.1f) << cover->object->Name() << ", house " << house;
                Stand(here);
            }
        }
    }
    EXPECT_GT(tried, 10);
}

TEST_F(Taps, OnHisHouseLeadIntoItAndInsideKeepHimThere) {
    Visit("Level01");
    const rt::Transform& house = rt::FindObject("Shack")->transform;
    // Both places are in the house's own axes. A pixel under a button counts as passed, because
    // nothing can be learnt there.
    const auto leadsIn = [&](rt::Vec3 from, rt::Vec3 to) {
        Stand(house.ToWorld(from));
        Play(1);
        const rt::Vec2 pixel = OnScreen(house.ToWorld(to));
        if (rt::PointerOverInterface(pixel))
            return true;
        Tap(pixel);
        Play(0.2f);
        const auto way = TheHero::object->Get<rt::NavAgent>()->CurrentPath().corners;
        // With no path he is taken to be staying, so the place he has is judged instead of the end
        // of a path. The bounds are the house's: an end at x = 3.4 lies outside it.
        const rt::Vec3 end = house.ToLocal(way.empty() ? TheHero::object->transform.Position() : way.back());
        return std::abs(end.x) < 3 && std::abs(end.z) < 2;
    };
    EXPECT_TRUE(leadsIn({7, 0, 1}, {0.5f, 2.5f, 0})) << "round the crates, by the door on the other side";
    for (const rt::Vec3 from : {rt::Vec3(0), rt::Vec3(-1, 0, 0.5f), rt::Vec3(1, 0, 0)})
        for (float x = -2.5f; x < 3; x += 0.5f)
            for (float z = -1; z < 2; z += 0.5f)
                EXPECT_TRUE(leadsIn(from, {x, 0, z})) << "from " << from.x << " on " << x << " " << z;
}

// Where he stands outside, its other side may be nearer; but the player sees this one.
TEST_F(Taps, OnTheInsideOfAWallDontLeadBehindIt) {
    int tried = 0;
    for (const int house : {11, 12, 19, 29}) {
        PlayerPrefsExtend::SetInt("BuildingNumberRaiders", house);
        Visit("TipOffFromRaiders");
        OpenAllRooms();
        for (const auto* wall : rt::FindAll<AnothersWallObject>()) {
            const rt::Vec3 place = wall->object->transform.Position();
            if (!wall->object->Active() || wall->GetInteractionType() != InteractionType::WreckingWalls)
                continue;
            for (const float aside : {-4.f, -2.f, 0.f, 2.f, 4.f})
                for (const float height : {0.3f, 1.2f}) {
                    // On the camera's side of the wall, so he and the player look at the same face
                    // of it. The steps aside bring him before its neighbours too, and past the
                    // corners of the room.
                    if (!Stand(place + rt::Vec3(aside, 0, -3.5f)))
                        continue;
                    const rt::Vec3 here = TheHero::object->transform.Position();
                    Play(1.2f);
                    const rt::Vec2 pixel = OnScreen(place + rt::kUp * height);
                    const auto [from, direction] = rt::Camera::Main()->ScreenRay(pixel);
                    const auto seen = rt::CastRay(from, direction, 200);
                    if (rt::PointerOverInterface(pixel) || !seen ||
                        seen->collider->object->GetInParents<AnothersWallObject>() != wall)
                        continue;
                    ++tried;
                    Tap(pixel);
                    Play(0.3f);
                    const rt::Path way = TheHero::object->Get<rt::NavAgent>()->CurrentPath();
                    // Judges just a finished path to the ground. If he means to work on the wall,
                    // where he ends is another matter.
                    if (way.status == rt::PathStatus::Complete && !Work().IsMovingToInteract()) {
                        // Larger z is further from the camera. With the wall at z = 5 a path may
                        // end up to z = 5.3; one that ends at z = 6 has led him behind it.
                        EXPECT_LT(way.corners.back().z, place.z + 0.3f)
                            << house << " " << wall->object->Name() << " " << aside << " " << height << " at "
                            << place.x << " " << place.z << " from " << here.x << " " << here.z;
                    }
                }
        }
    }
    EXPECT_GT(tried, 10);
}

// Neither onto it, nor out of the house and round to the wall behind it.
TEST_F(Taps, OnFurnitureLeadToItInItsRoom) {
    int tried = 0;
    for (const int house : {19, 29, 39}) {
        PlayerPrefsExtend::SetInt("BuildingNumberRaiders", house);
        Visit("TipOffFromRaiders");
        OpenAllRooms();
        std::string told;
        const int news = News::Urgent.Add([&told](const std::string& text) { told = text; });
        for (const auto* shape : rt::FindAll<rt::BoxCollider>()) {
            const rt::Object& thing = *shape->object;
            const rt::Vec3 place = thing.transform.Position();
            // The whole name has to match, including the ending that copies of a template carry,
            // so other things with such a word in their name are left out.
            if (!std::regex_match(thing.Name(), std::regex("(Workbench|Shelf|Bed)\\(Clone\\)")))
                continue;
            for (int turn = 0; turn < 360; turn += 90) {
                const rt::Vec3 aside = rt::FromYaw(float(turn)) * rt::kForward;
                // A side is tried only if nothing as high as 1.9 m stands within 1.4 m on it, he
                // can be put there, and a full path leads on from it to a fixed point, so that he
                // isn't walled in.
                if (rt::CastRay(place + rt::kUp * 1.9f, aside, 1.4f) || !Stand(place + aside * 1.4f) ||
                    rt::FindPath(TheHero::object->transform.Position(), {1.4f, 0, -12}).status !=
                        rt::PathStatus::Complete)
                    continue;
                const rt::Bounds box = thing.GetInChildren<rt::MeshRenderer>()->WorldBounds();
                // The middle of the thing, and its upper edge on the far side, where the finger is
                // nearest to what lies behind it.
                for (const rt::Vec3 touched : {box.Centre(), rt::Vec3(place.x, box.max.y, box.max.z)}) {
                    // Once more for each of the two points, because the tap on the first has made
                    // him walk.
                    Stand(place + aside * 1.4f);
                    Play(1.2f);
                    const rt::Vec2 pixel = OnScreen(touched);
                    const auto [from, direction] = rt::Camera::Main()->ScreenRay(pixel);
                    const auto seen = rt::CastRay(from, direction, 200);
                    const bool it = seen && seen->collider->object == &thing;
                    // If the camera meets something else first, the round still counts when that
                    // lies no nearer than the thing itself: the finger then just misses its edge.
                    if (rt::PointerOverInterface(pixel) || !seen || (!it && seen->point.z < place.z))
                        continue; // behind a wall
                    ++tried;
                    told.clear();
                    Tap(pixel);
                    Play(2);
                    // He started about 1.4 m from it, so after 2 s he must still be close by and
                    // not on his way round the house.
                    EXPECT_LT(glm::distance(TheHero::object->transform.Position(), place), 2.5f)
                        << thing.Name() << " from " << turn << " degrees, house " << house;
                    // Nor may he say that there is no way there: the thing itself can't be stood
                    // on, but the floor beside it can.
                    EXPECT_NE(told, rt::Locale::TextOr("HUD/NoWayThere", ""));
                }
            }
        }
        News::Urgent.Remove(news);
    }
    // Over the three houses together at least six taps must have been made, or the skips above
    // would have emptied the test.
    EXPECT_GT(tried, 5);
}
