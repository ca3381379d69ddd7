// Nobody leaves a place by accident.
#include "app/in_place.hpp"
#include "building/building_assistant.hpp"
#include "characters/base_character_controller.hpp"
#include "core/difficulty_type.hpp"
#include "core/game_scenes.hpp"
#include "core/item_names.hpp"
#include "core/the_hero.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/hero_fight.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_movement_controller.hpp"
#include "hero/tap_to_walk.hpp"
#include "hud/building/ui_controller.hpp"
#include "hud/hud_windows.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/dropped_item.hpp"
#include "inventory/ui_window.hpp"
#include "items/inventory_manager.hpp"
#include "locations/container_object.hpp"
#include "locations/i_interactable.hpp"
#include "locations/location_settings.hpp"
#include "quests/errands/quest.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/scene_change.hpp"
#include "worldmap/location_exit.hpp"
#include "worldmap/off_screen_indicator.hpp"

using namespace game;

namespace {

// Tries out when a hero near an exit leaves the place and when he must stay: walking past,
// waiting, working, fighting, building or tapping. Stand() puts him at a spot measured from the
// exit, Steer() or a tap moves him, and Left() tells by the scene's name whether he has gone. The
// last tests check what is shown and what a tap means near an exit. The member exit points into
// the loaded scene, so it must be found again after each change of scene; SetUp() does so, and
// tests call it again for a fresh place.
struct WaysOut : InPlace {
    LocationExit* exit = nullptr;
    void SetUp() override {
        device.TellStory(false);
        Load("Level02");
        SetOutFor("Level02");
        SetDifficulty(DifficultyType::Medium);
        Play(0.5f);
        exit = rt::FindFirst<LocationExit>();
    }
    // Metres to the right of the exit, and beyond it.
    rt::Vec3 Spot(float right, float beyond) const {
        // In the exit's own frame, so the same numbers fit however it is turned. A negative second
        // value is a spot still inside the place.
        return exit->object->transform.ToWorld({right, 0, beyond});
    }
    // Sets him down without walking, at the nearest walkable ground within 2 m, which must exist.
    // Only those present and windows open at this moment are put away, so a test that needs
    // enemies or an open window brings them in afterwards.
    void Stand(float right, float beyond) {
        for (const auto* one : rt::FindAll<BaseCharacterController>()) // no boar or dog stops him
            if (one->object != TheHero::object.Get())
                one->object->SetActive(false);
        for (UIWindow* window : rt::FindAll<UIWindow>()) // nor does the list of tasks
            window->Hide();
        TheHero::object->Get<rt::NavAgent>()->Warp(*rt::NearestWalkable(Spot(right, beyond), 2));
        Play(0.1f);
    }
    // The key is held for the whole time. The short play after letting go gives the release a
    // chance to be noticed before the next step.
    void Steer(const char* key, float seconds) {
        rt::Input::FeedKey(key, true);
        Play(seconds);
        rt::Input::FeedKey(key, false);
        Play(0.1f);
    }
    // Knows only Level02. In a test that starts elsewhere it would be true from the beginning, so
    // those compare the scene's name themselves.
    static bool Left() { return rt::ActiveSceneName() != "Level02"; }
};

} // namespace

TEST_F(WaysOut, WhoWalksPastStaysAndWhoWalksOutLeaves) {
    // From 6 m left to 6 m right at 1.5 m beyond the exit, he crosses the whole width of the way
    // out. Once he is sent there and once steered, and neither may take him away.
    Stand(-6, 1.5f);
    TheHero::object->Get<PlayerMovementController>()->MoveTo(*rt::NearestWalkable(Spot(6, 1.5f), 2), 0.1f);
    Play(5);
    EXPECT_FALSE(Left());
    Stand(-6, 1.5f);
    Steer("D", 3.5f);
    EXPECT_FALSE(Left());
    // Starts 2 m inside and heads straight out, which must count as leaving.
    Stand(0, -2);
    Steer("W", 2.2f);
    EXPECT_TRUE(Left());
}

TEST_F(WaysOut, WhoWaitsThereLeavesUnlessHeIsCalledBack) {
    // Together with the 0.1 s in Stand() he has waited 1.3 s, which is too short, while the 2.1 s
    // at the end are enough. Being steered back in between must drop the wait altogether, or the 2
    // s after it would finish it.
    Stand(0, 1);
    Play(1.2f);
    EXPECT_FALSE(Left()) << "the player sees it coming";
    Steer("S", 1.5f);
    Play(2);
    EXPECT_FALSE(Left());
    Stand(0, 1);
    Play(2);
    EXPECT_TRUE(Left());
}

// The button stayed lit in the next place, where he stood and didn't strike back.
TEST_F(WaysOut, WorkingByHimselfEndsWithThePlace) {
    Stand(0, -6);
    auto& hero = *TheHero::Get<HeroAutoPlay>();
    hero.Auto(); // while a portal takes him away
    // Without this the last check would hold even if he had never begun to work by himself.
    ASSERT_TRUE(hero.AutoFlag());
    // Called directly from 6 m away, so that no walking to the exit can switch his work off first.
    exit->ExitFromLocation();
    Play(1);
    EXPECT_TRUE(Left());
    EXPECT_FALSE(hero.AutoFlag());
}

TEST_F(WaysOut, AThingUnderTheirNameIsWhatATapMeans) {
    Stand(0, -6);
    Play(1);
    const auto& letters = *exit->object->FindPath("Name/Text")->Get<rt::UiRect>();
    const rt::Vec2 name = letters.OnScreen().Centre();
    const auto ray = rt::Camera::Main()->ScreenRay(name);
    // Follows the ray to height 0. From a height of 10 with a slope of -0.5 the quotient is -20,
    // so the point lies 20 along the ray, where 10 - 10 gives 0. The ray must not be level.
    const rt::Vec3 ground = ray.from - ray.direction * (ray.from.y / ray.direction.y);
    // Laid exactly where the name appears to be, so one tap hits both the stones and the letters.
    rt::Object& stones =
        rt::Instantiate(*rt::LoadTemplate("Rocks/LooseStones"), ground, rt::Quat(1, 0, 0, 0));
    Play(0.1f);
    auto& work = *TheHero::object->Get<HeroWork>();
    auto& feet = *TheHero::object->Get<PlayerMovementController>();
    Tap(name);
    EXPECT_EQ(work.interactionTarget.Get(), &stones);
    // Both are stopped, or the walk begun by the first tap could pass for an answer to the next.
    work.StopAll();
    feet.Stop();
    // Adds axes until the bag refuses one. With no room for stones, the same tap must now mean the
    // exit.
    while (InventoryManager::AddItem(ItemName::Weapons_Axe)) {
    }
    Play(0.5f);
    Tap(letters.OnScreen().Centre());
    Play(0.1f);
    EXPECT_EQ(feet.State, CharacterState::Moving) << "out: his bag is full";
    // Now only the name is left under the finger, and he must really get out.
    rt::Destroy(&stones);
    feet.Stop();
    Play(0.5f);
    Tap(letters.OnScreen().Centre());
    Play(0.1f);
    EXPECT_EQ(TheHero::object->Get<PlayerMovementController>()->State, CharacterState::Moving);
    Play(8);
    EXPECT_TRUE(Left());
}

TEST_F(WaysOut, WhoIsSentToSomethingThereStays) {
    // At -4 he has to walk to the exit first; at 1 he is already where waiting would take him
    // away.
    for (const float from : {-4.f, 1.f}) { // he may stand there already
        SCOPED_TRACE(from);
        // The round before ended with him gone, so the place is loaded anew and exit is found
        // again.
        SetUp();
        Stand(0, from);
        rt::Object& stones = rt::Instantiate(*rt::LoadTemplate("Rocks/LooseStones"),
                                             *rt::NearestWalkable(Spot(0, 1.5f), 2), rt::Quat(1, 0, 0, 0));
        Play(0.1f);
        GoTo(stones);
        // Much longer than the 2 s that suffice for one who merely waits, so the order to go to
        // the stones must be what keeps him.
        Play(8);
        EXPECT_FALSE(Left());
        // Being sent there holds him only until he is steered out.
        Steer("W", 2.2f);
        EXPECT_TRUE(Left());
    }
}

TEST_F(WaysOut, WhoIsBusyThereStays) {
    rt::Object& sack = *LeaveSack({NewItem(ItemName::Food_Berries, 1)}, *rt::NearestWalkable(Spot(0, 1), 2));
    sack.Get<BoxTrigger>()->firstCheck = true;
    // Makes the search outlast the wait at the exit. The 8 s played below also cover the time
    // after the search has ended.
    sack.Get<ContainerObject>()->InteractionTime = 4;
    const std::pair<const char*, std::function<void()>> deeds[]{
        {"searches", [&] { TheHero::object->Get<HeroWork>()->Use(*sack.Get<ContainerObject>()); }},
        {"his bag", [] { HudWindows::Bag(); }},
        {"the list", [] { Quest::OpenListWnd(ToggleType::Task); }},
    };
    for (const auto& [name, begin] : deeds) {
        // Also closes the window that the deed before has opened, so each one must hold him by its
        // own means.
        Stand(0, 1);
        begin();
        Play(8);
        EXPECT_FALSE(Left()) << name;
    }
    // He goes away and comes back with nothing to do. That he leaves now shows the spot itself is
    // a way out and only the deeds had kept him.
    Stand(0, -9);
    Stand(0, 1);
    Play(2);
    EXPECT_TRUE(Left());

    Start("Level01");
    // The old pointer belongs to the place just left.
    exit = rt::FindFirst<LocationExit>();
    Stand(0, 1); // who has built nothing is held back at first
    Stand(0, -9);
    // Begun while he is away from the exit, so that no wait is under way yet when he is put there.
    rt::FindFirst<UIController>()->EnterBuildingMode();
    Stand(0, 1);
    Play(4);
    EXPECT_EQ(rt::ActiveSceneName(), "Level01") << "he builds";
    BuildingAssistant::Instance->HideBuildingMode();
    // He hasn't moved since, so ending the building must be enough for the wait to begin.
    Play(3);
    EXPECT_NE(rt::ActiveSceneName(), "Level01");
}

TEST_F(WaysOut, WhoRunsThereGetsAwayThoughHeStrikesBack) {
    for (const bool attacks : {false, true}) { // as the player asks him to
        SCOPED_TRACE(attacks);
        SetUp();
        Stand(0, 1);
        // One at each side, 1.3 m off, within the way out. They are made after Stand(), which
        // would have switched them off.
        for (const float aside : {-1.3f, 1.3f})
            Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"), *rt::NearestWalkable(Spot(aside, 1), 1),
                        rt::FromYaw(0))
                .Get<EnemyMovementController>()
                ->isHunting = true;
        auto& fight = *TheHero::object->Get<HeroFight>();
        // Attacks are asked for every 0.1 s, as if the button were held. A single blow would leave
        // him time to get away afterwards.
        for (float t = 0; t < 5 && !Left(); t += 0.1f) {
            if (attacks)
                fight.Attack(true, true);
            Play(0.1f);
        }
        // Striking back by himself doesn't hold him, but the player's own attack does.
        EXPECT_EQ(Left(), !attacks);
    }
}

TEST_F(WaysOut, WhoIsHuntedFromAfarStopsForNobodyOnHisWayThere) {
    Stand(0, -12);
    // Near the exit but 6 m aside, so about 12.5 m from him: the root of 36 + 121.
    auto& hunter = *Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"), *rt::NearestWalkable(Spot(-6, -1), 2),
                                rt::FromYaw(0))
                        .Get<EnemyMovementController>();
    hunter.isHunting = true;
    Play(0.5f);
    // Makes sure the hunter is still far off; close by, he might have reason to stop and fight.
    ASSERT_GT(hunter.object->Get<BaseCharacterController>()->DistanceToPlayer, 10);
    GoTo(*exit->object);
    Play(8);
    EXPECT_TRUE(Left());
}

TEST_F(WaysOut, WhoIsInAHurryAndTapsThereAgainAndAgainLeavesToo) { // each tap began his leaving anew
    // Shorter pauses than the wait itself, so a wait begun anew with each tap would never end.
    for (const float pause : {0.1f, 0.4f, 1.4f}) {
        SCOPED_TRACE(pause);
        SetUp();
        Stand(0, -3);
        Play(1);
        // With a pause of 0.1 s this makes 36 taps in the 6 s, with 1.4 s only 5. The name's
        // position is read for each tap, as he moves in between.
        for (float t = 0; t < 6 && !Left(); t += pause + 0.07f) {
            Tap(exit->object->FindPath("Name/Text")->Get<rt::UiRect>()->OnScreen().Centre());
            Play(pause);
        }
        EXPECT_TRUE(Left());
    }
}

TEST_F(WaysOut, WhoLacksTheToolForWhatHeTapsThereStays) { // he only walks up to it
    const auto* way = exit->object->Get<rt::Collider>();
    int tapped = 0;
    // Picks what has to be struck, lies at least 1 m beyond the exit and is no more than 1.3 m
    // from its collider. To reach such a thing he has to stop where waiting would take him out.
    for (const auto& thing : LocationSettings::Instance->Interactables) {
        const rt::Vec3 place = ObjectOf(*thing).transform.Position();
        const rt::Vec3 there = exit->object->transform.ToLocal(place);
        if (!HeroWork::TakesBlows(thing->GetInteractionType()) || there.z < 1 ||
            glm::distance(way->ClosestPoint(place), place) > 1.3f)
            continue;
        SCOPED_TRACE(ObjectOf(*thing).Name());
        // Straight in front of the thing and 2 m inside, so the way to it leads through the exit.
        Stand(there.x, -2);
        Play(1);
        Tap(rt::Vec2(rt::Camera::Main()->WorldToScreen(place + 0.3f * rt::kUp)));
        Play(5);
        // Stops the test at once, as the list being walked through belongs to the place he would
        // have left.
        ASSERT_FALSE(Left());
        ++tapped;
    }
    // If nothing fitted the choice above, the loop would have checked nothing.
    EXPECT_GT(tapped, 0);
    Steer("W", 2.2f);
    EXPECT_TRUE(Left());
}

// Who ran from the infected was led past more of them, and down to the worst.
TEST_F(WaysOut, TheirFlagPointsIntoNoBunker) {
    Start("CKS");
    exit = rt::FindObject("Hatch")->Get<LocationExit>();
    // Stands 16 m to either side of the hatch, which is itself an exit. The flag must still choose
    // one that leads to the map.
    for (const float aside : {-16.f, 16.f}) {
        Stand(aside, 0);
        Play(1.5f);
        const rt::Object& flag = *rt::FindObject("Hud")->FindPath("WayOut/Way");
        ASSERT_TRUE(flag.Active());
        EXPECT_EQ(flag.Get<OffScreenIndicator>()->target->Get<LocationExit>()->SceneNameTo, GameScenes::map)
            << aside;
    }
}

// A few metres before it both were hidden: the name beneath his health, or beyond the picture's upper edge.
TEST_F(WaysOut, NearOneItsNameIsSeenOrTheFlag) {
    Start("PlaneCrash");
    exit = rt::FindFirst<LocationExit>();
    Stand(0, -12); // alone there
    Play(2);
    const rt::Object& flag = *rt::FindObject("Hud")->FindPath("WayOut/Way");
    const rt::Area screen{rt::Vec2(0), rt::Vec2(rt::Screen::Width(), rt::Screen::Height())};
    int places = 0;
    for (const auto* one : rt::FindAll<LocationExit>())
        for (float turn = 0; turn < 360; turn += 20)
            for (const float away : {9.f, 11.f, 12.3f}) {
                const rt::Vec3 aside = rt::FromYaw(turn) * rt::Vec3(0, 0, away);
                const auto ground = rt::NearestWalkable(one->object->transform.Position() + aside, 0.3f);
                // No ground within 0.3 m means he can't stand there. The count at the end sees to
                // it that more than 30 spots remain.
                if (!ground)
                    continue;
                TheHero::object->Get<rt::NavAgent>()->Warp(*ground);
                Play(1.3f);
                const rt::Object& name = *one->object->FindPath("Name");
                // The name counts as seen only if it isn't faded out and its centre lies within
                // the picture.
                const bool named = name.Get<rt::CanvasGroup>()->alpha > 0 &&
                                   screen.Contains(name.Get<rt::UiRect>()->OnScreen().Centre());
                EXPECT_TRUE(named || flag.Active()) << turn << " degrees, " << away << " m";
                ++places;
            }
    EXPECT_GT(places, 30);
}

TEST_F(WaysOut, ATapOnWhoWaitsAtTheGateTalksToHim) {
    Load("Level01");
    Play(0.5f);
    auto& work = *TheHero::object->Get<HeroWork>();
    for (const char* name : {"Peddler", "Scavenger"}) {
        const rt::Object* man = rt::FindObject(name);
        ASSERT_TRUE(man);
        // Four sides and three heights, from the shins to the head, make 12 taps for each man.
        for (const rt::Vec3 from :
             {rt::Vec3(0, 0, -6), rt::Vec3(0, 0, -3), rt::Vec3(3, 0, -4), rt::Vec3(-4, 0, 0)})
            for (const float height : {0.4f, 1.f, 1.6f}) {
                const rt::Vec3 place = man->transform.Position();
                work.StopAll();
                TheHero::object->Get<PlayerMovementController>()->Stop();
                TheHero::object->Get<rt::NavAgent>()->Warp(*rt::NearestWalkable(place + from, 2));
                Play(1.5f);
                // Again after the wait, so that anything he took up by himself meanwhile can't be
                // mistaken for the target of the tap.
                work.StopAll();
                Tap(rt::Vec2(rt::Camera::Main()->WorldToScreen(place + rt::kUp * height)));
                EXPECT_EQ(work.interactionTarget.Get(), man)
                    << name << " from " << from.x << ", " << from.z << " at " << height << ": "
                    << (work.interactionTarget ? work.interactionTarget->Name() : "nothing");
            }
    }
}
