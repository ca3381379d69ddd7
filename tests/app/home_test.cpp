// Plays the home scene as it ships.
#include "app/in_place.hpp"
#include "characters/base_movement_controller.hpp"
#include "characters/damage_info.hpp"
#include "core/first_steps.hpp"
#include "core/news.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/inventory_window.hpp"
#include "locations/container_object.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/render/render.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/location_exit.hpp"

#include <gtest/gtest.h>

using namespace rt;

namespace {

// Runs the home scene, Level01, frame by frame and checks what the hero, the interface and the
// surroundings do. Touches are fed through Input at pixels that the main camera finds for points
// on the ground, and Play then gives the world time to answer. Input is shared between tests, so
// SetUp resets it before the scene is loaded. The last two fixtures start the game through InPlace
// instead, as they need the story state of the device or a second start.
struct Home : testing::Test {
    World world;
    void SetUp() override {
        Input::Reset();
        UseSceneFiles(world);
        LoadScene("Level01");
        Play(0.5f);
    }
    // Time goes in whole frames, so anything above zero runs at least one.
    void Play(float seconds) {
        for (float t = 0; t < seconds; t += 1.0f / 30)
            world.Frame(1.0f / 30);
    }
    void Tap(Vec2 pixel) {
        Input::FeedTouch(0, Input::Phase::Began, pixel);
        // A frame passes between the finger's coming and going, so the world sees it down before
        // it sees it lifted.
        world.Frame(1.0f / 30);
        Input::FeedTouch(0, Input::Phase::Ended, pixel);
        world.Frame(1.0f / 30);
    }
};

} // namespace

TEST_F(Home, TheHeroWalksWhereTheGroundIsTapped) {
    Object* hero = FindObject("Hero");
    ASSERT_TRUE(hero);
    const Vec3 goal = hero->transform.Position() + Vec3(-2.5f, 0, -1);
    Tap(Vec2(Camera::Main()->WorldToScreen(goal)));
    Play(3);
    EXPECT_LT(glm::distance(hero->transform.Position(), goal), 0.4f);
}

TEST_F(Home, AHeldFingerLeadsHimOn) {
    const Object* hero = FindObject("Hero");
    const Vec3 start = hero->transform.Position(), way(-2.5f, 0, -1);
    const Vec2 there(Camera::Main()->WorldToScreen(start + way)),
        slot = FindObject("Hud")->FindPath("Quick/Slot_2")->Get<UiRect>()->OnScreen().Centre();
    // The finger must really cross the interface on its way, or the test would not show that this
    // leaves the walk unbroken.
    ASSERT_TRUE(PointerOverInterface(slot));
    Input::FeedTouch(0, Input::Phase::Began, there);
    for (const Vec2 passes : {there, slot, there}) {
        Input::FeedTouch(0, Input::Phase::Moved, passes);
        Play(0.1f);
    }
    Play(5);
    // The point pressed is about 2.7 away, so he must get beyond 4: the finger leads him on, and
    // does not just name one goal.
    EXPECT_GT(glm::distance(hero->transform.Position(), start), 1.5f * glm::length(way));
    Input::FeedTouch(0, Input::Phase::Ended, Input::Pointer());
    Play(3);
    const Vec3 end = hero->transform.Position();
    Play(1);
    // Once the finger is lifted he has to come to rest, so a further second moves him hardly at
    // all.
    EXPECT_LT(glm::distance(hero->transform.Position(), end), 0.1f);
}

// The land goes on behind his gate.
TEST_F(Home, AHeldFingerLeadsHimOutAsTheKeysDo) {
    game::kNeverLeftHome.Set(false);
    const Transform& exit = FindFirst<game::LocationExit>()->object->transform;
    const Object* hero = FindObject("Hero");
    // Six units before the exit, in the exit's own space, so it holds however the gate is turned.
    hero->Get<NavAgent>()->Warp(*NearestWalkable(exit.ToWorld({0, 0, -6}), 1));
    Play(2);
    const Vec3 ahead = hero->transform.Position() + 5.0f * exit.Forward();
    Input::FeedTouch(0, Input::Phase::Began, Vec2(Camera::Main()->WorldToScreen(ahead)));
    // Played in short pieces, so the loop stops as soon as another scene is active.
    for (float t = 0; t < 4 && ActiveSceneName() == "Level01"; t += 0.1f)
        Play(0.1f);
    EXPECT_NE(ActiveSceneName(), "Level01");
}

TEST_F(Home, ATapInTheMiddleOfABlowCountsAfterIt) {
    auto& hero = *game::PlayerMainCharacterController::Instance;
    const Vec3 goal = hero.object->transform.Position() + Vec3(-2.5f, 0, -1);
    hero.Attack(false, false);
    Play(0.1f);
    // The tap has to fall within the blow, or this would be the plain walking test again.
    ASSERT_EQ(hero.MovementController()->State, game::CharacterState::Attacking);
    Tap(Vec2(Camera::Main()->WorldToScreen(goal)));
    Play(4);
    EXPECT_LT(glm::distance(hero.object->transform.Position(), goal), 0.4f);
}

TEST_F(Home, NoCountdownToAnAttackStandsBeforeAWindow) {
    const Object& hud = *FindObject("Hud");
    hud.FindPath("Settings")->Get<Panel>()->Show();
    Play(0.5f);
    for (const char* sign : {"Attacks/HordeSign", "Attacks/RaidSign"}) {
        // Switched on by hand, so the test need not wait for an attack to be announced.
        hud.FindPath(sign)->FindPath("Panel")->SetActive(true);
        const auto under = WidgetsUnder(hud.FindPath(sign)->Get<UiRect>()->OnScreen().Centre());
        // Stops here if nothing is hit, since front() of an empty list is undefined.
        ASSERT_FALSE(under.empty());
        // The first widget has to be the window's dimmer, which means that the sign lies behind
        // it.
        EXPECT_EQ(under.front()->Name(), "Dim") << sign;
    }
}

TEST_F(Home, TimePasses) {
    const float day = FindFirst<Environment>()->day;
    Play(25);
    EXPECT_GT(FindFirst<Environment>()->day, day);
}

TEST_F(Home, TheShackTheGateAndTheGapInTheFenceLetOneThrough) {
    const Vec3 fire(0, 0, -0.3f);
    for (const Vec3 goal : {Vec3(-3.7f, 0, 4), Vec3(6.2f, 0, 13), Vec3(-9.6f, 0, -9)})
        EXPECT_EQ(FindPath(fire, goal).status, PathStatus::Complete) << goal.x << " " << goal.z;
}

TEST_F(Home, NobodyTroublesHimInTheYardAtTheFirstTreesOrOnTheWayOut) {
    // Besides the exit, 24 points at steps of 15 degrees make a full circle of radius 13 around
    // the origin.
    std::vector<Vec3> places{FindObject("Exit")->transform.Position()};
    for (int i = 0; i < 24; ++i)
        places.push_back(FromYaw(static_cast<float>(i) * 15) * Vec3(0, 0, 13));
    const auto infected = FindTagged("Enemy");
    // Without some infected in the scene the loops below would check nothing.
    EXPECT_GE(infected.size(), 5u);
    for (const Object* one : infected)
        for (const Vec3 place : places)
            EXPECT_GT(glm::distance(one->transform.Position(), place), 8) << one->Name();
}

TEST_F(Home, ATreeDoesNotHideHimWhileHeFellsIt) {
    const Object* tree = FindObject("Pine");
    ASSERT_TRUE(tree);
    const auto& leaves = *tree->FindPath("Model")->Get<MeshRenderer>();
    EXPECT_EQ(leaves.tint.a, 1);
    auto& hero = *FindObject("Hero")->Get<NavAgent>();
    const Vec3 home = hero.object->transform.Position();
    ASSERT_TRUE(hero.Warp(tree->transform.Position() + Vec3(0, 0, 1)));
    Play(1);
    // The leaves must have thinned below half while he stands a unit away, and be solid again once
    // he is back where he began.
    EXPECT_LT(leaves.tint.a, 0.5f);
    ASSERT_TRUE(hero.Warp(home));
    Play(1);
    EXPECT_EQ(leaves.tint.a, 1);
}

TEST_F(Home, TheWreckOnUnevenGroundIsSearched) {
    const Object* wreck = FindObject("CarWreck");
    ASSERT_TRUE(wreck);
    auto& hero = *game::PlayerMainCharacterController::Instance;
    ASSERT_TRUE(hero.object->Get<NavAgent>()->Warp(wreck->transform.Position() + Vec3(-2.5f, 0, -1)));
    Play(0.5f);
    ASSERT_EQ(hero.Work().interactionTarget, wreck);
    hero.Interact();
    Play(1);
    ASSERT_TRUE(wreck->Get<game::ContainerObject>()->Searching());
    // The blow comes in the middle of the search. The six seconds after it would be enough to
    // finish, as the second try shows, so an unchecked wreck means that the search really broke
    // off.
    hero.TakeDamage({1, game::DamageType::Hit, "Infected"});
    Play(6);
    EXPECT_FALSE(wreck->Get<game::ContainerObject>()->IsCheked) << "a bite breaks the search off";
    hero.Interact();
    Play(6);
    EXPECT_TRUE(wreck->Get<game::ContainerObject>()->IsCheked);
}

using AtHisGate = InPlace;

TEST_F(AtHisGate, HeIsToldOnceThatTheyTrade) {
    Device::TellStory(false);
    int told = 0;
    // Counts the one message and passes over other news. The fallback keeps a missing text from
    // matching real news by accident.
    const int listening = game::News::Urgent.Add(
        [&told](const std::string& news) { told += news == Locale::TextOr("Home/Traders", "?"); });
    // The second visit is a new start after Quit, so one message in total means that the telling
    // was remembered.
    for (int visit = 0; visit < 2; ++visit) {
        Start("Level01", 1);
        const Vec3 goods = FindObjectAt("Outside/Finds")->transform.Position();
        game::PlayerMainCharacterController::Instance->object->Get<NavAgent>()->Warp(
            *NearestWalkable(goods, 2));
        Play(1);
        Quit();
    }
    // The listener refers to a local counter, so it has to go before the test ends.
    game::News::Urgent.Remove(listening);
    EXPECT_EQ(told, 1);
}

using LooksIntoHisBag = InPlace;

TEST_F(LooksIntoHisBag, AndIsWarnedBeforeTheFirstBite) {
    Device::TellStory(false);
    Start("Level01");
    auto& hero = *game::PlayerMainCharacterController::Instance;
    Panel& bag = *game::InventoryWindow::Instance->window;
    const Panel& warning = *bag.object->FindPath("Danger")->Get<Panel>();
    const auto& text = *warning.object->FindPath("Text")->Get<LocalisedText>();
    bag.Show();
    Play(0.2f);
    EXPECT_FALSE(warning.shown);
    hero.HuntingEnemiesCount = 1;
    Play(0.2f);
    EXPECT_TRUE(warning.shown);
    EXPECT_EQ(text.term, "Bag/Hunted");
    // The warning's lower edge lies at or above the upper edge of the window's frame.
    EXPECT_GE(warning.object->Get<UiRect>()->OnScreen().min.y,
              bag.object->FindPath("Frame")->Get<UiRect>()->OnScreen().max.y)
        << "it covers nothing of the window";
    hero.TakeDamage({1, game::DamageType::Hit, "Infected"});
    // Checked without a frame in between: the text must change with the bite itself.
    EXPECT_EQ(text.term, "Bag/Danger");
    Play(5);
    // The count of hunters is still 1 here, so the warning goes away by time and comes back when
    // the bag is opened anew.
    EXPECT_FALSE(warning.shown);
    bag.Hide();
    Play(0.2f);
    bag.Show();
    Play(0.2f);
    EXPECT_TRUE(warning.shown) << "they are still after him";
}
