// The small map.
#include "effects/map_canvas_controller.hpp"

#include "core/device.hpp"
#include "core/make_hub.hpp"
#include "core/travel_state.hpp"
#include "inventory/box_trigger.hpp"
#include "quests/errands/quest.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/scene/world.hpp"

#include <optional>

using namespace rt;
using game::MapMarker;

// Puts a hero and marked things into a small world, runs frames by hand and reads where their
// icons stand on the map, how they are turned and what colour they have. The hero starts at (5, 0,
// 5), and one unit of the world is 8.5 on the map, with height left out. An icon's place is
// counted from that start, while the canvas under the icons moves against the hero; the sum of
// both is where an icon appears beside him. Icons are read after a frame has run.
class SmallMap : public testing::Test {
protected:
    Device device;
    std::optional<World> world;
    Object* hero = nullptr;
    game::MapCanvasController* map = nullptr;

    void Begin(const char* location) {
        world.emplace();
        MakeHub();
        game::TravelState::Instance->SetCurrentLocation(location);
        hero = &Create("Hero");
        hero->SetTag("Player");
        hero->transform.SetPosition({5, 0, 5});
        Object& canvas = Create("Canvas");
        canvas.Add<Canvas>();
        map = Instantiate(*LoadTemplate("Interface/Map"), &canvas).Get<game::MapCanvasController>();
        // Set by hand, after the map is made and before its first frame, so that the angles
        // expected below do not depend on the template.
        map->arrowOffset = -45;
        map->bunkerArrowOffset = 45;
        map->bunkerIconTurn = 270;
    }
    MapMarker& Mark(Vec3 at, MapMarker::CategoryOfMarkers category = MapMarker::CategoryOfMarkers::zombie) {
        Object& thing = Create("Thing");
        thing.transform.SetPosition(at);
        auto& marker = thing.Add<MapMarker>();
        // Sprite and category are set right after Add, in time for the marker's first frame.
        marker.markerSprite = {"icon:dot"};
        marker.markerCategory = category;
        return marker;
    }
    static Vec2 Place(const MapMarker& marker) {
        return marker.MarkerImage()->object->Get<UiRect>()->position;
    }
    // On the screen, from -180 to 180 degrees to the left.
    static float Turn(const Component& widget) {
        // The angle is brought into one range, so that 225 degrees compare as -135 and 315 as -45.
        return std::remainder(widget.object->transform.Euler().z, 360.f);
    }
};

TEST_F(SmallMap, WhatComesIntoSightLaterStandsWhereItIsThen) {
    Begin("Level02");
    MapMarker& loot = Mark({7, 0, 6}, MapMarker::CategoryOfMarkers::loot); // in the pockets of the living
    world->Frame(0.02f);
    loot.hide();
    loot.object->transform.SetPosition({9, 0, 6});
    loot.show();
    // The loot moved while it was hidden, and show takes its place anew: (9 - 5) * 8.5 = 34 and (6
    // - 5) * 8.5 = 8.5. The place at its first frame would have been 17.
    EXPECT_EQ(Place(loot), Vec2(34, 8.5f));
}

TEST_F(SmallMap, IconsKeepTheirPlaceBesideTheHeroWhoeverWalks) {
    Begin("Level02");
    MapMarker &still = Mark({7, 3, 6}), &walker = Mark({6, 0, 5});
    // Only a marker with UpgratePosition follows its thing from frame to frame.
    walker.UpgratePosition = true;
    world->Frame(0.02f);
    EXPECT_EQ(Place(still), Vec2(17, 8.5f));
    hero->transform.SetPosition({6, 0, 5});
    walker.object->transform.SetPosition({7, 0, 5});
    world->Frame(0.02f);
    // The hero went 1 to the right, so the canvas goes 8.5 to the left. The walker's icon is at 17
    // on it, which leaves 8.5 beside the hero, as before.
    EXPECT_EQ(map->RectCanvas->position, Vec2(-8.5f, 0));
    EXPECT_EQ(Place(walker) + map->RectCanvas->position, Vec2(8.5f, 0));
    EXPECT_EQ(Place(still), Vec2(17, 8.5f));

    const Ref<Image> icon = still.MarkerImage();
    // The icon is an object of its own and goes in the frame after its thing was destroyed.
    DestroyNow(still.object);
    world->Frame(0.02f);
    EXPECT_FALSE(icon);
}

TEST_F(SmallMap, WhoIsPutElsewhereAsHeAppearsIsShownThere) { // as whoever hunted him when he left the place
    Begin("Level02");
    MapMarker& infected = Mark({6, 0, 5});
    infected.UpgratePosition = true;
    // The delay of zero moves it within the very first frame, after the marker was added. The icon
    // must be at (7 - 5) * 8.5 = 17, not at the 8.5 of its first position.
    infected.CallLater([&] { infected.object->transform.SetPosition({7, 0, 5}); }, 0);
    world->Frame(0.02f);
    EXPECT_EQ(Place(infected), Vec2(17, 0));
}

TEST_F(SmallMap, HisHouseStaysAtItsEdgeWhileHeIsFarAway) {
    Begin("Level01");
    MapMarker& house = Mark({25, 0, 5});
    house.UpgratePosition = house.staysInView = true;
    for (const float away : {20.f, 4.f}) {
        hero->transform.SetPosition({25 - away, 0, 5});
        world->Frame(0.02f);
        world->Frame(0.02f);
        const Vec2 place = Place(house) + map->RectCanvas->position;
        // At a distance of 20 the icon would be at 170, so the edge holds it: half of 132, less
        // half the icon's size. At 4 it is at 34, well inside, and stands where the house is.
        EXPECT_NEAR(place.x, std::min(away * 8.5f, (132 - house.markerSize) / 2), 0.1f);
        EXPECT_NEAR(place.y, 0, 0.1f);
    }
}

TEST_F(SmallMap, IsTurnedAsTheCameraLooks) {
    struct {
        const char* location;
        float arrow, icon, loot;
    } cases[] = {{"Level02", -135, -45, -45}, {"Graveyard", -45, 135, 0}};
    // A hero turned by 90 degrees has an arrow at -90 before the offset is added: -90 - 45 = -135
    // in Level02, and -90 + 45 = -45 in the Graveyard, where the bunker's offset counts.
    for (const auto& c : cases) {
        Begin(c.location);
        const MapMarker &other = Mark({0, 0, 0}), &loot = Mark({0, 0, 0}, MapMarker::CategoryOfMarkers::loot);
        hero->transform.SetEuler({0, 90, 0});
        world->Frame(0.02f);
        EXPECT_NEAR(Turn(*map->mapArrow), c.arrow, 0.01f) << c.location;
        EXPECT_NEAR(Turn(*other.MarkerImage()), c.icon, 0.01f) << c.location;
        EXPECT_NEAR(Turn(*loot.MarkerImage()), c.loot, 0.01f) << c.location;
    }
}

TEST_F(SmallMap, MarkersAreHiddenShownAndPaintedForAQuestAtAnyTime) {
    Begin("Level02");
    MapMarker &marker = Mark({1, 0, 1}), &early = Mark({2, 0, 2}),
              &loot = Mark({3, 0, 3}, MapMarker::CategoryOfMarkers::loot);
    // Both calls come before the first frame and must still hold after it: the icon is green, yet
    // hidden.
    early.hide();
    early.SetGreenColorMarkerToQuest();
    loot.SetGreenColorMarkerToQuest();
    world->Frame(0.02f);
    const Colour green(62 / 255.f, 227 / 255.f, 10 / 255.f, 1);
    EXPECT_FALSE(early.isVisible());
    EXPECT_EQ(early.MarkerImage()->colour, green);
    // Loot is not painted by this call and keeps its white; the next test shows its box doing
    // that.
    EXPECT_EQ(loot.MarkerImage()->colour, Colour(1, 1, 1, 1));
    EXPECT_TRUE(marker.isVisible());
    marker.SetEnabled(false);
    // Switching the marker off hides the icon but does not destroy it, so its size can still be
    // read.
    EXPECT_FALSE(marker.isVisible());
    EXPECT_EQ(marker.MarkerImage()->object->Get<UiRect>()->size, Vec2(6.5f, 6.5f));
}

TEST_F(SmallMap, ABoxWithAThingForTheQuestIsGreenUntilItIsTaken) {
    Begin("Level02");
    game::QuestBook& errands = Create("Quests").Add<game::Quest>().book;
    errands[0].item.index = static_cast<game::ItemName>(27);
    errands[0].location = {}; // here
    // The errand is accepted and wants item 27, which the box holds, so searching paints the
    // marker green. Once the status says that the item was taken, the next search gives back the
    // marker's own colour.
    errands.SetStatus(0, game::QuestStatus::Agree);
    MapMarker& marker = Mark({1, 0, 1}, MapMarker::CategoryOfMarkers::loot);
    marker.markerColour = {1, 0.5f, 0, 1};
    auto& box = marker.object->Add<game::BoxTrigger>();
    box.AddItem(game::ItemName{27});
    world->Frame(0.02f);
    box.SearchingForQuestItem();
    EXPECT_EQ(marker.MarkerImage()->colour, Colour(62 / 255.f, 227 / 255.f, 10 / 255.f, 1));
    errands.SetStatus(0, game::QuestStatus::TakeItem);
    box.SearchingForQuestItem();
    EXPECT_EQ(marker.MarkerImage()->colour, marker.markerColour);
}

TEST_F(SmallMap, WithoutOneOnlyTheMarkerGoes) {
    Begin("Level02");
    DestroyNow(map->object);
    const Ref<MapMarker> marker = Mark({1, 0, 1});
    const Ref<Object> thing = marker->object;
    world->Frame(0.02f);
    world->Frame(0.02f);
    // Without a map the marker removes itself, but must leave the thing it was on.
    EXPECT_FALSE(marker);
    EXPECT_TRUE(thing);
}
