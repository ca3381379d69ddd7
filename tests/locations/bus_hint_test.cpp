// The first car: found, then searched, and never pointed at again.
#include "core/device.hpp"
#include "core/hints.hpp"
#include "locations/bus_hint.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/scene/content.hpp"

using namespace rt;
using namespace game;

// Members are initialised in the order they are declared, so device and world have to stand before
// car and hero, which are created in that world. The hero starts 20 away from the car; the tests
// bring him near by setting his position to 2.
struct BusHintTest : testing::Test {
    Device device;
    World world;
    Object& car = Instantiate(*LoadTemplate("Locations/SearchHint"));
    Object& hero = Create("Hero");

    void SetUp() override {
        hero.SetTag("Player");
        hero.Add<CapsuleCollider>();
        hero.Add<Body>().kinematic = true;
        hero.transform.SetPosition({20, 0, 0});
    }
    void Play(float seconds) {
        for (float t = 0; t < seconds; t += 0.05f)
            world.Frame(0.05f);
    }
    bool Shown(const char* arrow) const { return car.FindPath(arrow)->Active(); }
};

TEST_F(BusHintTest, ItsArrowStandsWhileHeIsThereAndHasNotSearchedIt) {
    Hints::Follow(Hint::Joystick);
    // The joystick hint has been followed, but FindCar was never asked for, so time alone must not
    // bring up the arrow.
    Play(3);
    EXPECT_FALSE(Shown("Find")) << "nobody has told him to look for it";
    hero.transform.SetPosition({2, 0, 0});
    Play(0.2f);
    EXPECT_TRUE(Shown("Search"));
    hero.transform.SetPosition({20, 0, 0});
    Play(0.2f);
    EXPECT_FALSE(Shown("Search"));
}

TEST_F(BusHintTest, TheWayIsShownForHalfAMinuteOnceHeWalks) {
    Hints::Ask(Hint::FindCar);
    Play(2);
    // The half minute runs from here and not from the asking: the arrow is still up after 25
    // seconds and gone after 33.
    Hints::Follow(Hint::Joystick);
    Play(25);
    EXPECT_TRUE(Shown("Find"));
    Play(8);
    EXPECT_FALSE(Shown("Find"));
    EXPECT_FALSE(Hints::Done(Hint::FindCar)) << "the next visit shows it again";
    // Only coming near the car completes the hint; its running out above did not.
    hero.transform.SetPosition({2, 0, 0});
    Play(0.2f);
    EXPECT_TRUE(Hints::Done(Hint::FindCar));
    EXPECT_TRUE(Shown("Search"));
}
