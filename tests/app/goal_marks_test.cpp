// The star, the arrows and the line of the task, and taps on them.
#include "app/directions.hpp"
#include "characters/damage_info.hpp"
#include "characters/hunted.hpp"
#include "core/difficulty_type.hpp"
#include "core/first_steps.hpp"
#include "core/game_manager.hpp"
#include "core/item_names.hpp"
#include "core/move_hero.hpp"
#include "core/news.hpp"
#include "core/player_death.hpp"
#include "core/transport.hpp"
#include "core/travel_state.hpp"
#include "core/visited_place.hpp"
#include "hero/after_death.hpp"
#include "hero/hero_work.hpp"
#include "hero/mark_over.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/tap_to_walk.hpp"
#include "hud/menu_exit.hpp"
#include "inventory/box_trigger.hpp"
#include "items/inventory_manager.hpp"
#include "locations/location_settings.hpp"
#include "locations/pick_up_object.hpp"
#include "locations/resource_node.hpp"
#include "locations/visitor.hpp"
#include "quests/guide/next_goal.hpp"
#include "quests/raiders/raider_dialog.hpp"
#include "quests/windows/quest_texts.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/screen.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/help_arrow_find.hpp"
#include "worldmap/map_scroll.hpp"
#include "worldmap/off_screen_indicator.hpp"
#include "worldmap/place_card.hpp"
#include "worldmap/travel/traveller.hpp"

using namespace game;

// On his motorcycle he can't walk yet; and while the picture moves the star runs off from under the finger.
TEST_F(Directions, ATapOnTheStarOnHisWayInCounts) {
    // The ride takes control from him for a while and the walk doesn't, so one tap has to work
    // both during an arrival and outside one.
    for (const bool rides : {false, true}) {
        SCOPED_TRACE(rides ? "he rides in" : "he steps in");
        Told(24);
        TravelState::Instance->ChangeFuel(Transport::Moto, 60);
        TravelState::Instance->travelTransport = rides ? Transport::Moto : Transport::None;
        GameManager::Instance->LoadScene("PlaneCrash");
        rt::LoadScene("PlaneCrash");
        Play(1);
        // After one second only the ride is still going on. This makes sure that the first round
        // really taps a man on foot and the second one a rider.
        EXPECT_EQ(Visitor::IsArriving, rides);
        ASSERT_TRUE(Star()->Points());
        // The place of the star is kept from before the camera turns. The finger goes down and up
        // on this same spot, as a resting finger would.
        const rt::Vec2 star = Star()->object->Get<rt::UiRect>()->OnScreen().Centre();
        rt::Input::FeedTouch(0, rt::Input::Phase::Began, star);
        Play(0.05f);
        // A quarter turn between press and release carries the star away from the finger. A tap
        // judged by what lies under the finger at its end would miss.
        rt::Camera::Main()->object->transform.Turn(rt::kUp, 90);
        Play(0.05f);
        rt::Input::FeedTouch(0, rt::Input::Phase::Ended, star);
        // The ride moves him too, so the measuring starts only when it is over. What he covers
        // after that comes from the remembered tap.
        while (Visitor::IsArriving)
            Play(0.1f);
        const rt::Vec3 here = Hero().object->transform.Position();
        Play(2);
        EXPECT_GT(glm::distance(Hero().object->transform.Position(), here), 3);
    }
}

TEST_F(Directions, ATapOnAMarkMeansWhatItStandsOver) {
    InventoryManager::AddItem(ItemName::Weapons_Axe);
    Device::Save();
    Told(12);
    ASSERT_TRUE(Star()->target);
    rt::Object& rock = *Star()->target;
    ASSERT_TRUE(rock.Get<PickUpObject>()) << "he has no pickaxe yet";
    // The spot lies 2.5 units off on both axes, about 3.5 in a straight line, so he stands near
    // the rock but not on it.
    const auto near = rt::NearestWalkable(rock.transform.Position() + rt::Vec3(2.5f, 0, 2.5f), 3);
    ASSERT_TRUE(near);
    Hero().object->Get<rt::NavAgent>()->Warp(*near);
    Play(1.2f);
    // The target is read again after the warp, because from the new spot another thing may be the
    // goal. The tap is checked against this one and not against the rock.
    rt::Object& next = *Star()->target;
    const rt::Object& mark = *rt::FindObject("GoalMark(Clone)");
    ASSERT_TRUE(mark.Active());
    // This mark stands in the world and not in the interface, so its position has to be projected
    // before it can be tapped.
    TapAt(rt::Vec2(rt::Camera::Main()->WorldToScreen(mark.transform.Position())));
    EXPECT_EQ(Hero().Work().interactionTarget.Get(), &next);

    Told(15); // the way out lies beyond the picture's edge
    ASSERT_TRUE(Star()->Points());
    const rt::Vec3 exit = Star()->target->transform.Position();
    // The distance is taken before the tap, since the check below asks only that he comes nearer.
    // From 30 units away, for instance, he would have to be within 26 after two seconds.
    const float before = glm::distance(exit, Hero().object->transform.Position());
    TapAt(Star()->object->Get<rt::UiRect>()->OnScreen().Centre());
    Play(2);
    EXPECT_LT(glm::distance(exit, Hero().object->transform.Position()), before - 4);
    Play(15);
    // Reaching the exit opens a menu here and doesn't change the scene at once. The next test
    // clears kNeverLeftHome and gets out with a single touch.
    EXPECT_TRUE(MenuExit::AnyOpen()) << "he is asked whether to leave so early";
}

// Beside its name, which the picture shows, and from afar.
TEST_F(Directions, OneTouchOfTheArrowToAWayOutLeadsOut) {
    for (const rt::Vec3 from : {rt::Vec3(0, 0, -7), rt::Vec3(-9, 0, -3), rt::Vec3(0, 0, -20)}) {
        // It is cleared in every round, as each one ends with him leaving, and it is done before
        // the step is set up.
        kNeverLeftHome.Set(false);
        Told(15);
        // The exit is looked up anew each time, because the round before ended in another scene
        // and its objects can't be relied on.
        const rt::Transform& exit = Star()->target->transform;
        // The offsets are in the exit's own space, so they keep their meaning however it is
        // turned: 7 and 20 units straight off it, and one spot 9 units to the side.
        Hero().object->Get<rt::NavAgent>()->Warp(*rt::NearestWalkable(exit.ToWorld(from), 1));
        Play(1.2f);
        ASSERT_TRUE(Star()->Points());
        TapAt(Star()->object->Get<rt::UiRect>()->OnScreen().Centre());
        Play(14);
        EXPECT_NE(rt::ActiveSceneName(), "Level01");
    }
}

// He hears whom he would meet below; the player says whether he goes on.
TEST_F(Directions, TheWayDownToTheButcherTakesASecondTap) {
    Told(61, "bunker_03_floor1");
    // Those whose names begin with Palach stay, for the warning is about him. The others go, so
    // that no other fight breaks into the walk.
    for (rt::Object* infected : rt::FindTagged("Enemy"))
        if (!infected->Name().starts_with("Palach"))
            infected->SetActive(false);
    rt::FindObjectAt("Reactor/Lazer")->SetActive(false);
    rt::Object& down = *rt::FindObjectAt("Reactor/Down");
    const rt::Vec3 below = rt::FindObjectAt("Vault/Arrival")->transform.Position();
    // Both floors belong to one scene, so its name can't tell them apart. Being within 10 units of
    // the arrival point below does.
    const auto isBelow = [&] { return glm::distance(Hero().object->transform.Position(), below) < 10; };
    Hero().object->Get<rt::NavAgent>()->Warp(rt::FindObjectAt("Reactor/Arrival")->transform.Position());
    Play(0.5f);
    ASSERT_FALSE(isBelow());
    // The first try has to leave him above even after ten seconds. The same call is then made
    // again, and only the repetition takes him down.
    GoTo(down);
    Play(10);
    EXPECT_FALSE(isBelow());
    GoTo(down);
    Play(10);
    EXPECT_TRUE(isBelow());
}

// The task names the second place where it lies, and so do its marks: he would go round in a circle.
TEST_F(Directions, OnTheMapTheStarLeavesAPlaceThatHeHasEmptied) {
    kLocName.Set("Pinery");
    Told(56, "Level02");
    Start("Level02", DifficultyType::Easy);
    Play(1.2f);
    for (rt::Object* infected : rt::FindTagged("Enemy"))
        DestroyNow(infected);
    // Enemies, boxes and things to gather are all cleared, since any one of them left over could
    // still give him a reason to stay here.
    for (BoxTrigger* box : rt::FindAll<BoxTrigger>()) {
        box->SetItems({});
        box->firstCheck = false;
    }
    // The loop runs over a copy, because destroying a thing may change the list it stands in. Each
    // entry is tested for null before its object is asked for.
    for (const auto& thing : std::vector(LocationSettings::Instance->Interactables))
        if (thing && (ObjectOf(*thing).Get<PickUpObject>() || ObjectOf(*thing).Get<ResourceNode>()))
            DestroyNow(&ObjectOf(*thing));
    Play(1.2f);
    // The goal has to move on while he still stands in the emptied place. The same check after
    // saving and opening the map shows that the emptiness is remembered.
    EXPECT_EQ(NextGoal::Now().place.title, "Destinations_Name/ForestFar") << NextGoal::Now().text;
    Device::Save();
    Start("Locations");
    Play(1.2f);
    EXPECT_EQ(NextGoal::Now().place.title, "Destinations_Name/ForestFar") << NextGoal::Now().text;
    // A place without a card gives false as well, so the checks for true also prove that the card
    // is there.
    const auto marked = [](const char* place) {
        for (const auto* card : rt::FindAll<LocationNameTransformUI>())
            if (card->place && card->place->nameID == place)
                return card->object->FindBelow("Quest")->Active();
        return false;
    };
    EXPECT_TRUE(marked("ForestFar"));
    EXPECT_FALSE(marked("Pinery"));
    ASSERT_EQ(Traveller::Instance->Go(*FindWayToLocation::Find("FarCliffs"), Travel::Walk),
              Traveller::Answer::Goes);
    // The clock jumps by 4 * 3600 = 14400 seconds while the world is paused, as if he had put the
    // game away. After the resume a tenth of a second is enough for the journey to end.
    world->Pause(true);
    rt::TrustedClock::Advance(4 * 3600);
    world->Pause(false);
    Play(0.1f);
    ASSERT_EQ(kLocName.Get(), "FarCliffs");
    Told(28); // for what lies there, or in the Pinery
    // The place is set after the step and saved before the map starts, so that the map opens with
    // him at FarCliffs but not inside it.
    kLocName.Set("FarCliffs");
    Device::Save();
    Start("Locations");
    Play(1.2f);
    EXPECT_TRUE(marked("FarCliffs")) << "he has yet to enter it";
}

// With the place at the edge its star lay beyond, and no arrow told where to go.
TEST_F(Directions, OnTheMapHeSeesTheStarOrAnArrowToIt) {
    Told(20);
    Start("Locations");
    Play(1.2f);
    const rt::Object& place = *FindWayToLocation::Find("Pinery")->card->object;
    const auto& star = *place.FindPath("Quest")->Get<rt::UiRect>();
    const auto& arrow = *rt::FindFirst<HelpArrowFind>()->object->FindPath("Story")->Get<OffScreenIndicator>();
    const rt::Area screen{rt::Vec2(0), rt::Vec2(rt::Screen::Width(), rt::Screen::Height())};
    int seen = 0;
    // From -900 to 600 in steps of 30 the map is tried at 51 positions, so the star passes through
    // the picture and out of it.
    for (float x = -900; x <= 600; x += 30) {
        MapScroll::Instance->JumpTo({x, 0, 0});
        Play(0.1f);
        // Only the centre of the star counts. Once that has left the screen the arrow must point,
        // even if a rim of the star still shows.
        const bool isSeen = screen.Contains(star.OnScreen().Centre());
        seen += isSeen;
        EXPECT_TRUE(isSeen || arrow.Points()) << x;
    }
    // Without this the test would also pass if the star never showed and the arrow pointed all the
    // time.
    EXPECT_GT(seen, 10);
}

TEST_F(Directions, WhatDoesNotGrowInAPlaceDoesNotLeadHimBackThere) {
    for (const auto& [step, leadsTo] : {std::pair(8, "Level01"), {10, "Level03"}}) { // fibre; his mail
        Told(step);
        // He is put at FarCliffs in both rounds, so that the goal has to follow from the step and
        // not from where he happens to be.
        kLocName.Set("FarCliffs");
        Device::Save();
        Start("Locations");
        Play(1.2f);
        EXPECT_EQ(NextGoal::Now().place.scene, leadsTo) << NextGoal::Now().text;
    }
}

TEST_F(Directions, OnTheMapHeLooksWhereHeGoes) {
    for (const auto& [place, looks] : {std::pair{"Pinery", 1.f}, {"FarCliffs", -1.f}}) {
        // The first round leaves him on the road. That journey is dropped and he is put back home,
        // so that the second one can set out from the same place.
        Journey::Forget();
        kLocName.Set("Home");
        Device::Save();
        Start("Locations");
        ASSERT_EQ(Traveller::Instance->Go(*FindWayToLocation::Find(place), Travel::Walk),
                  Traveller::Answer::Goes);
        Play(0.2f);
        // The picture is mirrored by the sign of its x scale: 1 on the way to the Pinery, -1 on
        // the way to FarCliffs.
        EXPECT_EQ(rt::FindObjectAt("Travel/Hero/Disc/Icon")->transform.LocalScale().x, looks) << place;
    }
}

TEST_F(Directions, TheStarIsSeenOrTheArrowPointsAtIt) {
    Told(15);
    const rt::Object& exit = *Star()->target;
    const rt::Object& hud = *rt::FindObject("Hud");
    const rt::Area screen{{0, 0}, {1280, 720}};
    int seen = 0, pointed = 0;
    // Nine steps sideways and nine in depth make 81 spots around the exit. Those without walkable
    // ground within 0.3 units are left out, so that the others stay close to the grid.
    for (float right = -12; right <= 12; right += 3)
        for (float back = -2; back <= 14; back += 2) {
            // The offset is subtracted, so a positive value puts him on the low side of the exit
            // on that axis: right = 3 means an x three units smaller.
            const auto spot = rt::NearestWalkable(exit.transform.Position() - rt::Vec3(right, 0, back), 0.3f);
            if (!spot)
                continue;
            Hero().object->Get<rt::NavAgent>()->Warp(*spot);
            // The camera and the arrows need time to settle after the warp before anything is
            // measured on the screen.
            Play(1);
            const rt::Vec2 star(
                rt::Camera::Main()->WorldToScreen(rt::FindObject("GoalMark(Clone)")->transform.Position()));
            // A panel faded to alpha 0 hides nothing. One without a CanvasGroup is counted as
            // covering wherever its rectangle lies.
            const auto covers = [&](const char* panel) {
                const rt::Object& one = *hud.FindPath(panel);
                const auto* look = one.Get<rt::CanvasGroup>();
                return (!look || look->alpha > 0) && one.Get<rt::UiRect>()->OnScreen().Contains(star);
            };
            const bool hidden = !screen.Contains(star) || covers("Status") || covers("Goal") ||
                                covers("Message") || covers("Map");
            // This demands the arrow when the star is hidden, but doesn't forbid it when the star
            // is in view. The two counters below are split by the arrow alone.
            EXPECT_TRUE(!hidden || Star()->Points()) << right << " " << back;
            ++(Star()->Points() ? pointed : seen);
            // The star's own arrow heads the list, so it is held to the same rules as the four
            // others.
            std::vector<const OffScreenIndicator*> arrows{Star()};
            for (const char* path :
                 {"WayOut/Way", "Quests/Clear/Way", "Shooters/2", "Attacks/HordeWay/Arrow"}) {
                auto& arrow = *hud.FindPath(path)->Get<OffScreenIndicator>();
                // One shared target is the hardest case for keeping them apart, as all five want
                // the same spot at the edge.
                arrow.target = Star()->target; // it lies in the same direction
                arrow.along = Star()->along;
                arrow.object->SetActive(true);
                // It is called by hand so that the arrow finds its place now, for this target,
                // without a further frame in which its owner could set another one.
                arrow.OnLateUpdate();
                arrows.push_back(&arrow);
            }
            const auto middle = [](const rt::Component& one) {
                return one.object->Get<rt::UiRect>()->OnScreen().Centre();
            };
            // The whole rectangle has to fit into the picture, not just its centre. Arrows that
            // don't point are let off.
            for (const auto* one : arrows)
                EXPECT_TRUE(!one->Points() || screen.Contains(one->object->Get<rt::UiRect>()->OnScreen()))
                    << one->object->Name() << " " << right << " " << back;
            // Every pair of pointing arrows needs more than 40 pixels between the centres, so that
            // a finger can tell them apart. An arrow isn't compared with itself.
            for (const auto* one : arrows)
                for (const auto* other : arrows)
                    EXPECT_TRUE(one == other || !one->Points() || !other->Points() ||
                                glm::distance(middle(*one), middle(*other)) > 40)
                        << one->object->Name() << " " << right << " " << back;
        }
    // Both outcomes must occur more than five times, or the walk over the grid would have tried
    // only one of them.
    EXPECT_GT(seen, 5);
    EXPECT_GT(pointed, 5);
}

TEST_F(Directions, ThePointerCoversNoPictureAndNoWordOfAButton) {
    Told(15);
    const rt::Object& hud = *rt::FindObject("Hud");
    auto& pointer = *hud.FindPath("GoalWay/Press")->Get<TutorialPointer>();
    for (const char* path : {"Actions/Craft", "Actions/Build", "Actions/OpenBag", "Actions/Attack",
                             "Actions/Use", "OpenStore"}) {
        pointer.PointAt(hud.FindPath(path)->Get<rt::UiRect>());
        Play(0.1f);
        const rt::Area disc = pointer.object->FindPath("Disc")->Get<rt::UiRect>()->OnScreen();
        // The disc is held against all buttons of the hud and not only the one it points at, for
        // it may well land on a neighbour.
        for (const rt::Button* button : hud.GetAllInChildren<rt::Button>())
            for (const char* part : {"Icon", "Caption"})
                if (const rt::Object* shown = button->object->FindPath(part)) {
                    // For a text the area of its letters is taken, because its rectangle can be
                    // much larger than the words in it. A picture is measured by its rectangle.
                    const auto* words = shown->Get<rt::Text>();
                    const rt::Area area =
                        words ? LettersOnScreen(*words) : shown->Get<rt::UiRect>()->OnScreen();
                    // Clamping the centre to the area gives the area's nearest point. With x from
                    // 100 to 140 and a centre at x = 160 on the same height, that is x = 140, a
                    // distance of 20. A centre inside the area gives 0 and fails.
                    const rt::Vec2 nearest = glm::clamp(disc.Centre(), area.min, area.max);
                    // The radius is half the width, and one pixel of overlap is allowed.
                    EXPECT_GT(glm::distance(disc.Centre(), nearest), disc.Size().x / 2 - 1)
                        << path << ": " << button->object->Name();
                }
    }
}

TEST_F(Directions, ThePanelOfTheTaskOpensTheTasksAndNoTapGoesThroughAPanel) {
    Told(2);
    const rt::Object& hud = *rt::FindObject("Hud");
    const rt::Object& task = *hud.FindPath("Goal");
    ASSERT_TRUE(task.Active());
    // The probe lies 5 pixels inside the right edge at half height, and asks whether the interface
    // would catch a tap there or let it through to the world.
    const auto isTapped = [&hud](const char* panel) {
        const rt::Area area = hud.FindPath(panel)->Get<rt::UiRect>()->OnScreen();
        return rt::PointerOverInterface({area.max.x - 5, area.Centre().y});
    };
    EXPECT_TRUE(isTapped("Goal"));
    // It is switched on by hand, so that the check speaks of a panel that is shown and still lets
    // taps through.
    hud.FindPath("Enemy")->SetActive(true);
    EXPECT_FALSE(isTapped("Enemy"));
    const auto place = [&hud](const char* panel) {
        return hud.FindPath(panel)->Get<rt::UiRect>()->OnScreen();
    };
    // The place is noted before the message comes, since the message must not push the panel of
    // the task from under a finger.
    const rt::Area before = place("Goal");
    News::Urgent("Something is told");
    Play(1);
    EXPECT_TRUE(isTapped("Message"));
    EXPECT_EQ(place("Goal").max, before.max) << "a tap on its way there hits it";
    // Together these two lines keep the panels apart in height, with Enemy, Message and Goal
    // following one another as y grows.
    EXPECT_LT(place("Message").max.y, before.min.y);
    EXPECT_LT(place("Enemy").max.y, place("Message").min.y);
    Hunted::Instance->HuntingEnemiesCount = 1;
    Play(0.1f);
    EXPECT_FALSE(isTapped("Goal")) << "he runs for his life";
    EXPECT_FALSE(isTapped("Message"));
    // The hunt has to end before the taps below, because the panel takes none while it lasts.
    Hunted::Instance->HuntingEnemiesCount = 0;
    Play(0.1f);
    TapAt(task.Get<rt::UiRect>()->OnScreen().Centre());
    EXPECT_TRUE(MenuExit::AnyOpen());
    // The menu is closed again, or the second check would be met by the window that the first tap
    // opened.
    MenuExit::CloseTopmost();
    Play(1);
    // The icon is an object of its own on the panel, and a tap on it has to reach the panel all
    // the same.
    TapAt(task.FindPath("Icon")->Get<rt::UiRect>()->OnScreen().Centre());
    EXPECT_TRUE(MenuExit::AnyOpen());
}

TEST_F(Directions, ATapOnTheArrowToHisThingsBringsHimThere) {
    Told(15);
    const auto boxes = rt::FindAll<BoxTrigger>();
    // The box is picked by its unique name. The check that follows must stay ahead of the first
    // use of the iterator, which would otherwise point past the end.
    const auto car =
        std::ranges::find(boxes, "box_car", [](const BoxTrigger* box) { return box->_uniqueName; });
    ASSERT_NE(car, boxes.end());
    (*car)->SetUniqueName(std::string(kHisBody));
    (*car)->AddItem(ItemName::Weapons_Axe);
    // The box now bears the name kept for his body and holds an axe. The arrow gets a moment to
    // take it as its target.
    Play(0.7f);
    const auto& arrow = *rt::FindObject("Hud")->FindPath("Quests/Clear/Way")->Get<OffScreenIndicator>();
    ASSERT_EQ(arrow.target.Get(), (*car)->object);
    ASSERT_TRUE(arrow.Points());
    TapAt(arrow.object->Get<rt::UiRect>()->OnScreen().Centre());
    // No time is played after the tap, so the box must become his target at once and not only on
    // arrival.
    EXPECT_EQ(Hero().Work().interactionTarget.Get(), (*car)->object);
}

// The first name is the place where he falls, the second the place where he stands when the arrow
// has to lead him back.
struct FloorsOfABunker : Directions, testing::WithParamInterface<std::pair<const char*, const char*>> {};

// They are one scene, and no path joins them.
TEST_P(FloorsOfABunker, TheArrowToHisThingsLeadsFromOneToTheOther) {
    const auto& [fell, from] = GetParam();
    // Used for both visits. The scene is loaded afresh each time, so the infected and the lazer
    // have to be switched off again as well.
    const auto come = [this] {
        MoveHero(SceneToEnter{"bunker_03_floor1"});
        rt::LoadScene("bunker_03_floor1");
        Play(1);
        for (const char* others : {"Infected", "Reactor/Lazer"})
            rt::FindObjectAt(others)->SetActive(false);
    };
    // It returns the walkable point he was put on, not the position of the named object, which may
    // be up to 3 units away.
    const auto stand = [this](const char* where) {
        const rt::Vec3 there = *rt::NearestWalkable(rt::FindObjectAt(where)->transform.Position(), 3);
        Hero().object->Get<rt::NavAgent>()->Warp(there);
        Play(1);
        return there;
    };
    Told(15); // nobody speaks of the floors
    come();
    // He carries something when he falls, so that there are things for the arrow to lead to.
    InventoryManager::AddItem(NewItem(ItemName::Heal_Bandage, 2));
    // This point is kept over his death and the reload, and the last check measures against it.
    const rt::Vec3 there = stand(fell);
    Hero().TakeDamage({1000, DamageType::Hit, "Infected"});
    Play(6);
    AfterDeath::GoHome();
    Play(1);
    come();
    stand(from);
    const auto& arrow = *rt::FindObject("Hud")->FindPath("Quests/Clear/Way")->Get<OffScreenIndicator>();
    // The target is read anew before every tap, as it moves on from one portal to the next and
    // then to his things.
    for (int tap = 0; tap < 3; ++tap) { // two portals, then he is on that floor
        ASSERT_TRUE(arrow.target);
        GoTo(*arrow.target);
        Play(10);
    }
    EXPECT_LT(glm::distance(Hero().object->transform.Position(), there), 2);
}
// The pairs lead across floors in different directions: to the vault from where he enters, and
// from the vault to the quarters.
INSTANTIATE_TEST_SUITE_P(DownAndUp, FloorsOfABunker,
                         testing::Values(std::pair("Vault/Coat", "Location/Spawn"),
                                         std::pair("Quarters/Table", "Vault/Arrival")));

TEST_F(Directions, ATapOnTheHeadOfTheRaidersBossTalksToHim) {
    // The status is set before the camp is loaded, so that the scene comes up with the raid
    // already proposed.
    kRaiderStatus.Set(RaiderStatus::RaidProposed);
    Stored(55, "", "RaiderCamp");
    // The talk has to be tapped away first, or it would swallow the later tap on the boss.
    while (Speaks())
        Tap();
    Play(6);
    rt::Object& boss = *rt::FindObject("LivingRoom")->FindPath("Boss");
    const OffScreenIndicator* arrow = Star();
    EXPECT_TRUE(NextGoal::Now().text.starts_with("Make an angle grinder")) << "the house won't wait for it";
    // Both tools are handed over together, since the goal turns to the boss only when nothing is
    // left to make.
    for (const ItemName tool : {ItemName::Resources_AngleGrinder, ItemName::Resources_GasCutting})
        InventoryManager::AddItem(NewItem(tool));
    Play(2);
    EXPECT_EQ(arrow->target.Get(), &boss) << "he alone knows where the house stands";
    EXPECT_EQ(NextGoal::Now().text, "Ask the raiders' boss where the house is");
    // From 4 units off he still has to walk up to the boss, so the tap is tested together with the
    // way there.
    PlayerMainCharacterController::Instance->object->Get<rt::NavAgent>()->Warp(boss.transform.Position() +
                                                                               rt::Vec3(0, 0, -4));
    Play(2);
    // The point is 1.6 units above his feet, so the tap must count for his body and not only for
    // the ground he stands on.
    const rt::Vec3 head = boss.transform.Position() + rt::Vec3(0, 1.6f, 0);
    rt::Input::FeedTouch(0, rt::Input::Phase::Began, rt::Vec2(rt::Camera::Main()->WorldToScreen(head)));
    Play(0.1f);
    // The head is projected again for the release, because the camera may have moved since the
    // press.
    rt::Input::FeedTouch(0, rt::Input::Phase::Ended, rt::Vec2(rt::Camera::Main()->WorldToScreen(head)));
    Play(4);
    EXPECT_TRUE(RaiderDialog::Instance->window->shown);
}
