// Walking over a yard of 40 x 40 m with things standing on it.
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/mesh.hpp"
#include "runtime/render/render.hpp"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

using namespace rt;

namespace {

// Time passes in these tests only through world.Frame() with this step, so a walk does not depend
// on how fast the machine is.
constexpr float kFrame = 1 / 60.0f;

// Leaves height out, so a target given at y 0 still matches an agent whose feet settle slightly
// above or below it.
float Flat(Vec3 a, Vec3 b) {
    return glm::length(Vec2(a.x - b.x, a.z - b.z));
}

// GoogleTest builds a new Yard for each test, so nothing placed in one test stands in the next.
// The world is a member and therefore exists before the constructor's body puts the ground into
// it. Tests add their boxes first, then call Open(), then ask for paths.
struct Yard : testing::Test {
    World world;

    // Centred half a metre down with a height of 1, the slab has its top at y 0 and reaches from
    // -20 to 20 along x and z.
    Yard() { Box({0, -0.5f, 0}, {40, 1, 40}); }

    // Yaw is in degrees. The object is returned rather than the collider, so that a caller can
    // still turn it, as the ramp test does.
    Object& Box(Vec3 centre, Vec3 size, float yaw = 0) {
        Object& box = Create("box");
        box.transform.SetPosition(centre);
        box.transform.SetRotation(FromYaw(yaw));
        box.Add<BoxCollider>().size = size;
        return box;
    }
    // Has no collider: it blocks walkers by cutting the walkable ground, unlike Box(), which is
    // solid scenery. It may be added before or after Open(), and the tests do both.
    NavObstacle& Obstacle(Vec3 centre, Vec3 size, float yaw = 0) {
        Object& object = Create("obstacle");
        object.transform.SetPosition(centre);
        object.transform.SetRotation(FromYaw(yaw));
        NavObstacle& obstacle = object.Add<NavObstacle>();
        obstacle.size = size;
        return obstacle;
    }
    NavAgent& Agent(Vec3 position) {
        Object& object = Create("agent");
        object.transform.SetPosition(position);
        return object.Add<NavAgent>();
    }
    // Call this after the boxes are in place. The single frame is enough to make the surface
    // usable, which is why tests ask for paths straight after it.
    NavSurface& Open() {
        NavSurface& surface = Create("ground").Add<NavSurface>();
        world.Frame(kFrame);
        return surface;
    }
    // Runs whole frames, at least one for any time above zero. Adding up floats may cost one frame
    // more than the plain division gives, so checks after it should not hang on an exact frame
    // count.
    void Run(float seconds) {
        for (float t = 0; t < seconds; t += kFrame)
            world.Frame(kFrame);
    }
    // A room of 6 x 6 m round the middle, with a doorway of 1.6 m in the side toward -z.
    NavObstacle& Room() {
        // The extra 0.2 m of width closes the corners: the side walls stand at x 3 and -3 and are
        // 0.2 m thick, so their outer faces are at 3.1, just where this wall ends.
        Box({0, 1, 3}, {6.2f, 2, 0.2f});
        Box({3, 1, 0}, {0.2f, 2, 6});
        Box({-3, 1, 0}, {0.2f, 2, 6});
        // Covers x from 0.8 to 3, and its twin -3 to -0.8, which leaves the doorway from -0.8 to
        // 0.8 that the returned obstacle fills exactly. A walker of radius 0.3 can have its middle
        // only between -0.5 and 0.5 there.
        Box({1.9f, 1, -3}, {2.2f, 2, 0.2f});
        Box({-1.9f, 1, -3}, {2.2f, 2, 0.2f});
        return Obstacle({0, 1, -3}, {1.6f, 2, 0.2f});
    }
};

// Covers one walk from request to rest: the length of the path found, the frame in which it is
// still pending, the walk itself, the exact stop, and a second walk that ends early by the
// stopping distance.
TEST_F(Yard, WalksRoundAWallAndStopsExactly) {
    Box({0, 1, 0}, {10, 2, 0.4f});
    NavAgent& agent = Agent({1, 0, -4});
    Open();
    ASSERT_TRUE(agent.OnMesh());
    const Vec3 goal{1, 0, 4};
    const Path path = FindPath(agent.object->transform.Position(), goal);
    ASSERT_EQ(path.status, PathStatus::Complete);
    // The wall ends at x 5 and the agent keeps 0.3 m off, so from x 1 it goes 4.3 m sideways and
    // 3.5 m forward to the corner at z -0.5, then 1 m past the wall's end, then the same slant
    // again: about 12.1 m.
    EXPECT_NEAR(path.Length(), 2 * std::hypot(4.3f, 3.5f) + 1, 0.35f);

    agent.SetDestination(goal);
    // The request is answered in the next frame. Until then the remaining distance reads as the
    // greatest float, so a caller that compares it with a small number cannot mistake a waiting
    // agent for one that has arrived.
    EXPECT_TRUE(agent.PathPending());
    EXPECT_EQ(agent.RemainingDistance(), std::numeric_limits<float>::max());
    world.Frame(kFrame);
    EXPECT_FALSE(agent.PathPending());
    EXPECT_NEAR(agent.RemainingDistance(), path.Length(), 0.1f);
    float walked = 0, seconds = 0;
    // The loop relies on the distance becoming exactly 0 on arrival. The limit of 10 s ends it if
    // the agent gets stuck.
    for (; seconds < 10 && agent.RemainingDistance() > 0; seconds += kFrame) {
        const Vec3 before = agent.object->transform.Position();
        world.Frame(kFrame);
        const Vec3 now = agent.object->transform.Position();
        walked += glm::distance(before, now);
        // The wall reaches 5 m and 0.2 m from its middle, so this allows the agent's middle no
        // closer than 0.1 m to it, which is less strict than the radius and tolerates a slightly
        // cut corner.
        ASSERT_FALSE(std::abs(now.x) < 5.1f && std::abs(now.z) < 0.3f) << "in the wall";
    }
    EXPECT_NEAR(walked, path.Length(), 0.1f);
    EXPECT_NEAR(seconds, path.Length() / agent.speed, 0.4f);
    EXPECT_LT(glm::distance(agent.object->transform.Position(), goal), 0.01f);
    // Arriving does not drop the path: it stays until it is replaced or cleared, while the
    // velocity is exactly zero.
    EXPECT_TRUE(agent.HasPath());
    EXPECT_EQ(agent.Velocity(), Vec3(0));

    const Vec3 end = agent.object->transform.Position();
    Run(0.5f);
    // Compared exactly, because an agent at rest must not creep or tremble by even a fraction.
    EXPECT_EQ(agent.object->transform.Position(), end);

    // From z 4 toward z 10 with 1.5 m to spare, the agent has to halt at 8.5, facing the way it
    // walked.
    agent.stoppingDistance = 1.5f;
    agent.SetDestination({1, 0, 10});
    Run(3);
    EXPECT_NEAR(agent.object->transform.Position().z, 8.5f, 0.01f);
    EXPECT_LE(agent.RemainingDistance(), agent.stoppingDistance);
    EXPECT_NEAR(agent.object->transform.Forward().z, 1, 0.01f);
}

// No frame runs in the whole loop, so a change of the door has to reach the very next question.
// Three rounds show that cutting and restoring the ground leaves nothing behind.
TEST_F(Yard, ADoorShutsAndOpensForThePathAskedNext) {
    NavObstacle& door = Room();
    Open();
    const Vec3 outside{0.5f, 0, -8}, inside{1, 0, 1};
    for (int round = 0; round < 3; ++round) {
        door.SetEnabled(true);
        const Path shut = FindPath(outside, inside);
        EXPECT_EQ(shut.status, PathStatus::Partial);
        // Reading back() of an empty vector is undefined, so the test has to stop here if there
        // are no corners. The expected end follows from the side wall's outer face at 3.1 plus the
        // radius of 0.3.
        ASSERT_FALSE(shut.corners.empty());
        // The nearest spot outside is behind the side wall, not where the search happened to end.
        EXPECT_LT(Flat(shut.corners.back(), {3.45f, 0, 1}), 0.3f);
        EXPECT_FALSE(WalkableLine(outside, inside));

        door.SetEnabled(false);
        EXPECT_EQ(FindPath(outside, inside).status, PathStatus::Complete);
        // Taken down the middle, since the line from outside to inside crosses the doorway at x
        // 0.78, beyond the 0.5 that a walker's middle may reach, and is blocked even with the door
        // open.
        EXPECT_TRUE(WalkableLine({0, 0, -8}, {0, 0, 1}));
    }
    // A start far off the yard gives no path at all, as opposed to a partial one, and its length
    // reads as the greatest float.
    EXPECT_EQ(FindPath({100, 0, 0}, inside).status, PathStatus::Invalid);
    EXPECT_EQ(FindPath({100, 0, 0}, inside).Length(), std::numeric_limits<float>::max());
}

TEST_F(Yard, WaitsAtAShutDoorAndGoesOnWhenItOpens) {
    NavObstacle& door = Room();
    NavAgent& agent = Agent({0, 0, -8});
    Open();
    agent.SetDestination({0, 0, -1});
    Run(4);
    // The door's outer face is at -3.1, and a radius of 0.3 in front of it makes -3.4.
    EXPECT_NEAR(agent.object->transform.Position().z, -3.4f, 0.25f);
    EXPECT_EQ(agent.CurrentPath().status, PathStatus::Partial);
    // Switching off the whole object opens the door just as disabling the component does. No new
    // destination is set, so the agent must still remember its goal and find the rest of the way
    // itself.
    door.object->SetActive(false);
    Run(3);
    EXPECT_LT(Flat(agent.object->transform.Position(), {0, 0, -1}), 0.01f);
}

// All 225 obstacles are added between two frames and must be cut out before the first question is
// answered, then all given back after one frame.
TEST_F(Yard, ManyObstaclesInOneFrame) {
    Open();
    std::vector<NavObstacle*> all;
    for (int x = 0; x < 15; ++x)
        for (int z = 0; z < 15; ++z)
            all.push_back(&Obstacle({x * 2.5f - 17.5f, 0.5f, z * 2.5f - 17.5f}, {0.6f, 1, 0.6f}));
    for (NavObstacle* o : all) {
        const Vec3 at = o->object->transform.Position();
        // Half the obstacle's width plus the walker's radius blocks 0.6 m to each side of the
        // middle, so a search of 0.3 m finds nothing, while a point 0.8 m off is free.
        ASSERT_FALSE(NearestWalkable({at.x, 0, at.z}, 0.3f)) << at.x << " " << at.z;
        ASSERT_TRUE(NearestWalkable({at.x + 0.8f, 0, at.z}, 0.1f)) << at.x << " " << at.z;
    }
    for (NavObstacle* o : all)
        Destroy(o->object);
    // Destroy() is carried out in the frame. The spots are then worked out from the grid again,
    // because the pointers no longer lead anywhere.
    world.Frame(kFrame);
    for (int x = 0; x < 15; ++x)
        for (int z = 0; z < 15; ++z)
            ASSERT_TRUE(NearestWalkable({x * 2.5f - 17.5f, 0, z * 2.5f - 17.5f}, 0.05f)) << x << " " << z;
}

TEST_F(Yard, ALongSlantingWallCutsAllItsLengthAndMovesAlong) {
    Open();
    NavObstacle& wall = Obstacle({0, 1, 0}, {36, 2, 0.3f}, 30);
    const Vec3 along = FromYaw(30) * kRight, across = FromYaw(30) * kForward;
    // Probes stay within the wall's half length of 18 m. Each crossing must be blocked and each
    // point 0.75 m beside the wall free, since the cut reaches only 0.15 + 0.3 = 0.45 m. Cutting
    // the upright bounds of the turned wall would pass the first check and fail the second.
    for (float d = -17.5f; d <= 17.5f; d += 0.5f) {
        EXPECT_FALSE(WalkableLine(along * d - across * 1.5f, along * d + across * 1.5f)) << d;
        EXPECT_TRUE(NearestWalkable(along * d + across * 0.75f, 0.1f)) << d;
    }
    // Moving the obstacle must close the old cut as well as open a new one, so the line through
    // the middle becomes free.
    wall.object->transform.SetPosition({0, 1, 10});
    world.Frame(kFrame);
    EXPECT_TRUE(WalkableLine(-across, across));
}

TEST_F(Yard, NearestPointKeepsToATrueRadiusAndOffRoofs) {
    Box({5, 1, 5}, {4, 2, 4}); // its edge with the walker's radius: 2.7 to 7.3
    Open();
    // The closest edge is 2.3 m from the middle of the box, beyond the radius asked for.
    EXPECT_FALSE(NearestWalkable({5, 0, 5}, 2));
    auto beside = NearestWalkable({5, 0, 3.2f}, 0.8f);
    ASSERT_TRUE(beside);
    EXPECT_LT(beside->z, 2.85f);
    EXPECT_FALSE(NearestWalkable({5, 2, 5}, 1)) << "on the roof";
    // Out past a corner of the yard: 1.3 m off along each side is 1.8 m away.
    EXPECT_FALSE(NearestWalkable({20.8f, 0, 20.8f}, 1.5f));
    // The distance is measured in a straight line: 1.3 m along both sides gives 1.84 m, inside 2
    // but outside 1.5. A square search would have accepted the shorter radius.
    EXPECT_TRUE(NearestWalkable({20.8f, 0, 20.8f}, 2));
}

TEST_F(Yard, PlacingByHand) {
    Box({0, 1, 0}, {4, 2, 4});
    NavAgent& agent = Agent({-10, 0, 0});
    Open();
    Transform& at = agent.object->transform;

    agent.SetEnabled(false); // free placement
    at.SetPosition({0, 5, 0});
    Run(0.1f);
    EXPECT_EQ(at.Position(), Vec3(0, 5, 0));
    agent.SetEnabled(true);
    // Five metres up there is no walkable ground near, so the enabled agent stays off the mesh,
    // refuses a destination and is not dragged down.
    EXPECT_FALSE(agent.OnMesh());
    EXPECT_FALSE(agent.SetDestination({5, 0, 5}));
    EXPECT_EQ(at.Position(), Vec3(0, 5, 0));

    // The place asked for lies on the face of the box, so the agent is set beside it, about a
    // radius away. A place far outside the yard makes Warp() fail.
    EXPECT_TRUE(agent.Warp({2, 0, 0}));
    EXPECT_GT(at.Position().x, 2.2f);
    EXPECT_FALSE(agent.Warp({60, 0, 0}));

    at.SetPosition({8, 0, 8}); // moved by code: the agent follows and walks on from there
    agent.SetDestination({8, 0, 10});
    Run(2);
    EXPECT_LT(Flat(at.Position(), {8, 0, 10}), 0.01f);

    // Without this the old path would compete with the moves made by hand below.
    agent.ClearPath();
    at.SetPosition({4, 0, 0});
    for (int i = 0; i < 60; ++i) {
        // Only the part along the wall may get through. Sixty moves of 0.02 add up to 1.2 m in z,
        // short of the box's corner, while x stops near 2 + 0.3.
        agent.Move({-0.1f, 0, 0.02f}); // slides along the box
        world.Frame(kFrame);
    }
    EXPECT_NEAR(at.Position().x, 2.35f, 0.25f);
    EXPECT_GT(at.Position().z, 0.8f);
}

TEST_F(Yard, StopsResumesAndFollowsAGivenPath) {
    NavAgent& agent = Agent({0, 0, 0});
    Open();
    agent.SetPath(FindPath({0, 0, 0}, {6, 0, 0}));
    Run(0.5f);
    agent.SetStopped(true);
    const Vec3 held = agent.object->transform.Position();
    Run(0.5f);
    // Stopping holds the agent in place and keeps its path, so it can go on without being asked
    // again.
    EXPECT_EQ(agent.object->transform.Position(), held);
    EXPECT_TRUE(agent.HasPath());
    agent.SetStopped(false);
    Run(2);
    EXPECT_LT(Flat(agent.object->transform.Position(), {6, 0, 0}), 0.01f);
}

TEST_F(Yard, AnExactPathKeepsItsDetourWhateverChangesOnTheWay) {
    NavAgent& agent = Agent({-6, 0, 0});
    Open();
    // The last value marks the path as exact, so the agent must not swap it for the much shorter
    // straight way when the ground changes.
    const Path detour{PathStatus::Complete, {{-6, 0, 0}, {-3, 0, 5}, {3, 0, 5}, {6, 0, 0}}, true};
    agent.SetPath(detour);
    Run(0.2f);
    Obstacle({0, 1, -10}, {1, 2, 1}); // far off
    Obstacle({-2, 1, 5}, {1, 2, 1});  // on its way
    for (int i = 0; i < 360; ++i) {
        world.Frame(kFrame);
        const Vec3 at = agent.object->transform.Position();
        // A short cut would run along z 0 between the two outer corners. Going round the new
        // obstacle takes the agent only to about z 4.2, which this limit allows.
        ASSERT_FALSE(std::abs(at.x) < 3 && at.z < 3.5f) << at.x << " " << at.z;
    }
    EXPECT_LT(Flat(agent.object->transform.Position(), {6, 0, 0}), 0.01f);
}

TEST_F(Yard, AnAgentChangesPlacesWithItsOwnObstacle) {
    Open();
    NavAgent& agent = Agent({0, 0, 0});
    NavObstacle& own = agent.object->Add<NavObstacle>();
    for (int i = 0; i < 3; ++i) {
        // The two must take turns: the agent goes off before the obstacle comes on, and the
        // obstacle goes off before the agent returns. Otherwise the agent would find the ground
        // under it cut away.
        agent.SetEnabled(false);
        own.SetEnabled(true);
        world.Frame(kFrame);
        EXPECT_FALSE(NearestWalkable({0, 0, 0}, 0.3f));
        own.SetEnabled(false);
        agent.SetEnabled(true);
        // No frame lies between, so the ground must already be whole again when the agent is
        // enabled, and it must not be shifted to the rim of the old hole.
        EXPECT_TRUE(agent.OnMesh());
        EXPECT_LT(glm::length(agent.object->transform.Position()), 0.01f);
    }
}

TEST_F(Yard, FeetStayOnTheGround) {
    Object& ramp = Box({0, 0, 0}, {6, 0.4f, 12});
    ramp.transform.SetEuler({-20, 0, 0}); // rises toward +z
    NavAgent& agent = Agent({0, 0, -9});
    Open();
    agent.SetDestination({0, 1.9f, 4});
    // The slab's top is 0.2 m from its middle plane at a right angle, which makes 0.2 / cos 20° =
    // 0.213 m straight up.
    const float slope = std::tan(glm::radians(20.0f)), thickness = 0.2f / std::cos(glm::radians(20.0f));
    for (int i = 0; i < 300; ++i) {
        world.Frame(kFrame);
        const Vec3 at = agent.object->transform.Position();
        // Up to about z -0.58 the slope is below the yard and the feet stay at 0. After that they
        // follow the ramp, up to about 1.67 at z 4.
        EXPECT_NEAR(at.y, std::max(0.0f, at.z * slope + thickness), 0.05f) << at.z;
    }
    EXPECT_NEAR(agent.object->transform.Position().z, 4, 0.01f);
}

// The flat yard lies buried under the hills, as in the woods.
TEST_F(Yard, AShownMeshCarriesWalkersOverItsHills) {
    Object& land = Create("land");
    land.Add<MeshRenderer>().mesh = "ground_wild";
    land.Add<WalkableMesh>();
    const MeshData* mesh = land.Get<MeshRenderer>()->mesh.Get();
    ASSERT_TRUE(mesh);
    Open();
    int hills = 0;
    for (const Vertex& v : mesh->vertices) {
        // Points below 0.6 m are left out so that the buried yard at y 0 cannot be taken for the
        // hill, and those near the rim because walkable ground ends short of it.
        if (v.position.y < 0.6f || std::abs(v.position.x) > 19 || std::abs(v.position.z) > 19)
            continue;
        ++hills;
        const auto place = NearestWalkable(v.position, 0.05f);
        ASSERT_TRUE(place) << v.position.x << " " << v.position.z;
        EXPECT_NEAR(place->y, v.position.y, 0.05f);
    }
    // Without this the test would pass on a mesh that has no hills.
    EXPECT_GT(hills, 0);
}

TEST_F(Yard, NobodySinksIntoTheHillsAtTheEdgeOfASurface) {
    Object& land = Create("land");
    land.Add<MeshRenderer>().mesh = "ground_wild";
    land.Add<WalkableMesh>();
    // Set up by hand instead of through Open(), because the size has to be in place before the
    // first frame. It reaches 13 m from the middle.
    Create("ground").Add<NavSurface>().size = {26, 8, 26};
    world.Frame(kFrame);
    int beyond = 0;
    for (const Vertex& v : land.Get<MeshRenderer>()->mesh->vertices) {
        const auto place = NearestWalkable(v.position, 2);
        // Only points with walkable ground directly above or below them count, as others would be
        // compared with the height of a different spot.
        if (v.position.y < 0.3f || !place || Flat(*place, v.position) > 0.01f)
            continue;
        // Counts points past the surface's own size, which are the ones this test is about.
        beyond += v.position.x > 13 || v.position.z > 13;
        EXPECT_NEAR(place->y, v.position.y, 0.05f) << v.position.x << " " << v.position.z;
    }
    EXPECT_GT(beyond, 0);
}

TEST_F(Yard, ACrowdStaysApartAndComesToRest) {
    std::vector<NavAgent*> crowd;
    for (int i = 0; i < 60; ++i)
        crowd.push_back(&Agent({(i % 10) * 0.7f - 15, 0, (i / 10) * 0.7f - 15}));
    Open();
    for (NavAgent* agent : crowd)
        agent->SetDestination({5, 0, 5});
    // Starts above any distance between neighbours, then keeps the smallest one seen in any frame,
    // with each pair looked at once.
    float closest = 9;
    auto look = [&] {
        for (std::size_t a = 0; a < crowd.size(); ++a)
            for (std::size_t b = 0; b < a; ++b)
                closest = std::min(closest, Flat(crowd[a]->object->transform.Position(),
                                                 crowd[b]->object->transform.Position()));
    };
    for (int i = 0; i < 720; ++i) {
        world.Frame(kFrame);
        look();
    }
    EXPECT_GT(closest, 0.45f); // two radii are 0.6
    float farthest = 0;
    for (NavAgent* agent : crowd)
        farthest = std::max(farthest, Flat(agent->object->transform.Position(), {5, 0, 5}));
    // All 60 want the same spot and cannot have it. Packed tightly they would fill a circle of
    // about 2.4 m, so 5 leaves them room to settle loosely.
    EXPECT_LT(farthest, 5);
}

TEST_F(Yard, TheImportantAreNotPushed) {
    NavAgent& important = Agent({0, 0, 0});
    important.priority = 0;
    NavAgent& other = Agent({0, 0, -5});
    other.avoidance = Avoidance::Low;
    Open();
    for (int i = 0; i < 240; ++i) {
        // Asked anew before each frame, so the other keeps pressing on instead of settling. It has
        // to come to rest at two radii, 0.6 m, while the agent with priority 0 does not give way.
        other.SetDestination({0, 0, 0});
        world.Frame(kFrame);
    }
    EXPECT_LT(glm::length(important.object->transform.Position()), 0.001f);
    EXPECT_NEAR(Flat(other.object->transform.Position(), {0, 0, 0}), 0.6f, 0.1f);
}

TEST_F(Yard, WhoStandsInADoorwayIsShovedOutOfIt) {
    Room().SetEnabled(false);
    NavAgent &idler = Agent({0.1f, 0, -3}), &walker = Agent({0, 0, -8});
    // The idler does not steer aside by itself, and beside it the doorway has no room to spare, so
    // the walker gets in only by pushing it.
    idler.avoidance = Avoidance::None;
    Open();
    walker.SetDestination({1, 0, 1});
    Run(8);
    EXPECT_LT(Flat(walker.object->transform.Position(), {1, 0, 1}), 0.1f);
}

TEST_F(Yard, BetweenATreeAndWhoStandsBesideItHeSlipsPastOnTheOtherSide) {
    Box({0.4f, 1, 0.7f}, {0.4f, 2, 0.4f});
    // The straight line to the goal passes almost through the idler, at z 0.03. Between idler and
    // tree only about 0.12 m is free, so the way past is on the side away from the tree.
    NavAgent &idler = Agent({0, 0, 0}), &walker = Agent({-7.4f, 0, 1.5f});
    idler.radius = walker.radius = 0.42f;
    Open();
    const Vec3 goal(4.2f, 0, -0.8f);
    walker.SetDestination(goal);
    for (int i = 0; i < 100; ++i, Run(0.1f))
        idler.SetDestination({0, 0, 0}); // pushed aside it comes back
    EXPECT_LT(Flat(walker.object->transform.Position(), goal), 0.5f);
}

// It stood there for good, and whoever came behind it too.
TEST_F(Yard, PressedAgainstWhatEndsOnASeamOfTheGroundItSlidesAlong) {
    constexpr float edge = -1.8f; // so far from the seam as a walker is from a wall
    Obstacle({0, 1, edge - 2}, {8, 2, 4});
    NavAgent& agent = Agent({-2, 0, edge + 0.6f});
    Open();
    // Brings the agent into touch with the obstacle first, so that the distance measured
    // afterwards is pure sliding. Move() acts at once, and no frame is needed to read the new
    // position.
    agent.Move({0, 0, -1});
    const float from = agent.object->transform.Position().x;
    for (int i = 0; i < 50; ++i)
        agent.Move({0.03f, 0, -0.03f});
    // Fifty moves of 0.03 along x must all count, although each also presses into the obstacle.
    EXPECT_NEAR(agent.object->transform.Position().x, from + 1.5f, 0.05f);
}

TEST_F(Yard, WithoutGroundAgentsStayPut) {
    NavAgent& agent = Agent({1, 0, 1});
    Run(0.1f);
    EXPECT_FALSE(agent.SetDestination({5, 0, 5}));
    NavSurface& surface = Open();
    // The agent was there before the surface and has to find its place on it once it opens.
    EXPECT_TRUE(agent.SetDestination({5, 0, 5}));
    // The ground goes while the agent is walking. It must drop off the mesh and stay where it is,
    // and paths become invalid.
    Destroy(surface.object);
    Run(0.5f);
    EXPECT_FALSE(agent.OnMesh());
    EXPECT_EQ(FindPath({0, 0, 0}, {1, 0, 1}).status, PathStatus::Invalid);
    const Vec3 left = agent.object->transform.Position();
    Run(0.5f);
    EXPECT_EQ(agent.object->transform.Position(), left);
}

} // namespace
