// Which clear circles the clouds over the map leave open.
#include "core/hub.hpp"
#include "runtime/render/screen.hpp"
#include "worldmap/fog_of_war.hpp"

using namespace game;

namespace {

// Gives each test a map and an eye with the fog on it. The map must exist before the fog is
// pointed at it.
struct FogTest : WithHub {
    rt::Object* map = nullptr;
    FogOfWarPE2D* fog = nullptr;

    void SetUp() override {
        WithHub::SetUp();
        // The view depends on the screen's size, which outlives the test, so TearDown sets another
        // one again.
        rt::Screen::SetSize(960, 540);
        map = &rt::Create("Map");
        fog = &rt::Create("Eye").Add<FogOfWarPE2D>();
        fog->locationParentsWrapper = map;
        world->Frame(0);
    }
    void TearDown() override { rt::Screen::SetSize(1280, 720); }
    Spot& Clear(float x, float radius) {
        rt::Object& object = rt::Create("Spot", map);
        object.SetTag("FogSpot");
        auto& spot = object.Add<Spot>();
        spot.ChangeState(radius, {x, 0, 0});
        return spot;
    }
};

} // namespace

TEST_F(FogTest, CirclesWithinLargerOnesAreLeftOut) {
    Clear(0, 50);
    // 30 + 10 = 40 lies within the radius of 50, so this circle adds nothing.
    Spot& other = Clear(30, 10);
    EXPECT_EQ(fog->Points().size(), 1u);
    // 41 + 10 = 51 reaches one past the large circle, so both count.
    other.ChangeState(10, {41, 0, 0});
    EXPECT_EQ(fog->Points().size(), 2u);
    other.ChangeState(50, {0, 0, 0}); // the same once more
    EXPECT_EQ(fog->Points().size(), 1u);
}

TEST_F(FogTest, OnlyCirclesInViewAreDrawnOnceTheMapHasMoved) {
    Clear(136, 5);
    EXPECT_EQ(fog->Shown().size(), 0u);
    EXPECT_TRUE(fog->IsPointOnScreen({130, 0, 0}, 5));
    // The spot moves with the map: 136 + 1 = 137 stays out of view, 136 - 1 = 135 comes in.
    map->transform.SetPosition({1, 0, 0});
    world->Frame(0.1f);
    EXPECT_EQ(fog->Shown().size(), 0u);
    map->transform.SetPosition({-1, 0, 0});
    world->Frame(0.1f);
    EXPECT_EQ(fog->Shown().size(), 1u);
}
