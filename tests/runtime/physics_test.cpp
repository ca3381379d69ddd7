// What bodies, rays and trigger volumes do, as a player would notice it.
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/physics/shape.hpp"
#include "runtime/render/mesh.hpp"
#include "runtime/render/render.hpp"

#include <gtest/gtest.h>

using namespace rt;

namespace {

// Notes what enters, stays in and leaves its object's volumes.
struct Watcher : Component {
    // Entries stand in the order of the calls, marked + for enter, = for stay and - for exit, so a
    // test can compare a whole step with one string.
    std::vector<std::string> told;
    std::function<void(Collider&)> onEnter;
    void OnTriggerEnter(Collider& other) override {
        // Written down before onEnter runs, because that handler may destroy the other object or
        // throw.
        told.push_back("+" + other.object->Name());
        if (onEnter)
            onEnter(other);
    }
    void OnTriggerStay(Collider& other) override { told.push_back("=" + other.object->Name()); }
    void OnTriggerExit(Collider& other) override { told.push_back("-" + other.object->Name()); }
    std::string Told() {
        std::string all;
        // Exchanging the list with an empty one means that each call returns only what happened
        // since the last, so tests read it after the steps they care about.
        for (const auto& line : std::exchange(told, {}))
            all += line;
        return all;
    }
    DESCRIBE(Watcher, (Component))
};

// Put() places a collider together with a Watcher, Step() moves physics on, and Told() reads what
// the Watcher heard. Colliders without a Body are moved through their transforms.
struct PhysicsTest : testing::Test {
    World world;

    // Trigger and Watcher are set before any step runs, so the first step already sees the
    // finished object. Sizes are left at the collider's defaults for the test to change.
    template<class T> static T& Put(const char* name, Vec3 at, bool trigger = false) {
        Object& object = Create(name);
        object.transform.SetPosition(at);
        T& collider = object.Add<T>();
        collider.trigger = trigger;
        object.Add<Watcher>();
        return collider;
    }
    static BoxCollider& Ground() {
        // The top of the slab is at y 0, so heights in the tests are heights above the ground.
        auto& ground = Put<BoxCollider>("Ground", {0, -0.5f, 0});
        ground.size = {100, 1, 100};
        return ground;
    }
    // The object must carry a Watcher, as those from Put() do. There is no check for a missing
    // one.
    static std::string Told(const Component& on) { return on.object->Get<Watcher>()->Told(); }
    void Step(int times = 1) {
        // Steps physics alone, without a frame. Objects given to Destroy() therefore need a
        // world.Frame() as well, while DestroyNow() takes effect at once.
        for (int i = 0; i < times; ++i)
            world.StepPhysics(0.02f);
    }
};

// --- trigger volumes
// -------------------------------------------------------------------------------------------------

TEST_F(PhysicsTest, WalkerIsToldOnBothSidesWhenItEntersStaysAndLeaves) {
    // Run once with the hero as a trigger and once as a solid collider without a Body. One trigger
    // in the pair is enough for both sides to be told.
    for (bool walkerIsTrigger : {true, false}) {
        auto& zone = Put<SphereCollider>("Zone", {0, 0, 0}, true);
        zone.radius = 2;
        auto& hero = Put<CapsuleCollider>("Hero", {5, 0, 0}, walkerIsTrigger);
        Step();
        EXPECT_EQ(Told(zone) + Told(hero), "");
        hero.object->transform.SetPosition({1, 0, 0});
        Step();
        EXPECT_EQ(Told(zone), "+Hero");
        EXPECT_EQ(Told(hero), "+Zone");
        Step();
        EXPECT_EQ(Told(zone), "=Hero");
        EXPECT_EQ(Told(hero), "=Zone");
        hero.object->transform.SetPosition({5, 0, 0});
        Step();
        // The second step shows that leaving is reported once and then forgotten.
        Step();
        EXPECT_EQ(Told(zone), "-Hero");
        EXPECT_EQ(Told(hero), "-Zone");
        // Cleared at once, so that the second round does not meet the objects of the first.
        DestroyNow(zone.object);
        DestroyNow(hero.object);
    }
}

TEST_F(PhysicsTest, ZoneSwitchedOnAroundAStandingCharacterReportsItAndIsSilentWhenSwitchedOff) {
    auto& hero = Put<CapsuleCollider>("Hero", {0, 0, 0}, true);
    auto& zone = Put<BoxCollider>("Gas", {0, 0, 0}, true);
    zone.object->SetActive(false);
    Step(3);
    for (int round = 0; round < 2; ++round) {
        zone.object->SetActive(true);
        Step();
        // The hero never moves here, so the zone's appearance alone must count as entering. The
        // second round expects the same, which means the pair is forgotten while the zone is off.
        EXPECT_EQ(Told(zone) + Told(hero), "+Hero+Gas");
        zone.object->SetActive(false);
        Step(2);
        // Switching off gives no exit call, so code that relies on OnTriggerExit has to clean up
        // by itself when a zone is disabled.
        EXPECT_EQ(Told(zone) + Told(hero), "");
    }
    zone.object->SetActive(true);
    Step();
    // Throws away the entry, so that the last check sees only what destroying the zone causes,
    // which is nothing.
    Told(hero);
    Destroy(zone.object);
    world.Frame(0);
    Step(2);
    EXPECT_EQ(Told(hero), "");
}

TEST_F(PhysicsTest, OverlappingBoundsAloneAreNoContact) {
    auto& zone = Put<SphereCollider>("Zone", {0, 0, 0}, true);
    zone.radius = 1;
    auto& crate = Put<BoxCollider>("Crate", {9, 0, 0}, true);
    crate.size = {2, 2, 2};
    Step();
    // The bounds already overlap here, as the crate's corner is at 0.8 and the ball reaches 1 on
    // both axes. At 1.6 the corner comes to 0.6, which is 0.85 m from the middle and inside the
    // ball.
    crate.object->transform.SetPosition({1.8f, 1.8f, 0}); // corner 1.13 from the middle of the ball
    Step();
    EXPECT_EQ(Told(zone), "");
    crate.object->transform.SetPosition({1.6f, 1.6f, 0});
    Step();
    EXPECT_EQ(Told(zone), "+Crate");
}

TEST_F(PhysicsTest, EachColliderOfAnObjectReportsForItself) {
    auto& zone = Put<BoxCollider>("Zone", {0, 0, 0}, true);
    auto& hero = Put<SphereCollider>("Hero", {5, 0, 0}, true);
    hero.object->Add<CapsuleCollider>().trigger = true;
    Step();
    hero.object->transform.SetPosition({0, 0, 0});
    Step();
    // Contacts are kept per pair of colliders, not per object, so two colliders on the hero make
    // two entries on each side.
    EXPECT_EQ(Told(zone), "+Hero+Hero");
    EXPECT_EQ(Told(hero), "+Zone+Zone") << "and never its own other collider";
    // A disabled collider drops out silently, so only the capsule is left to report the exit.
    hero.SetEnabled(false);
    hero.object->transform.SetPosition({5, 0, 0});
    Step();
    EXPECT_EQ(Told(zone), "-Hero");
}

TEST_F(PhysicsTest, SceneryIsNotReportedUntilItMoves) {
    auto& zone = Put<BoxCollider>("Zone", {0, 0, 0}, true);
    auto& wall = Put<BoxCollider>("Wall", {0, 0, 0});
    Step(2);
    // Two colliders that have stood still from the start are not reported, though they overlap and
    // one is a trigger. Moving the wall makes it count from the next step on.
    EXPECT_EQ(Told(zone), "");
    wall.object->transform.SetPosition({0.1f, 0, 0});
    Step();
    EXPECT_EQ(Told(zone), "+Wall");
}

TEST_F(PhysicsTest, HandlersMayDestroyAndSwitchOffWhatIsBeingReported) {
    auto& zone = Put<BoxCollider>("Zone", {0, 0, 0}, true);
    std::vector<SphereCollider*> guests;
    for (const char* name : {"A", "B", "C"})
        guests.push_back(&Put<SphereCollider>(name, {0, 0, 0}, true));
    Object *b = guests[1]->object, *c = guests[2]->object;
    // The first handler call spoils the rest of the step on purpose: one guest is destroyed,
    // another switched off, and then it throws. Contacts already found for B and C must be
    // dropped, and the exception must not end the step.
    zone.object->Get<Watcher>()->onEnter = [&](Collider& other) {
        if (other.object->Name() == "A") {
            DestroyNow(b);
            c->Get<SphereCollider>()->SetEnabled(false);
            throw std::runtime_error("a handler fails");
        }
    };
    Step();
    EXPECT_EQ(Told(zone), "+A");
    // Searched for rather than compared, since A overlaps other triggers too and may have heard of
    // them.
    EXPECT_NE(Told(*guests[0]).find("+Zone"), std::string::npos) << "the other side still hears";
    // A is only staying by now, so this runs for C alone and destroys it in the middle of its own
    // report.
    zone.object->Get<Watcher>()->onEnter = [&](Collider& other) { DestroyNow(other.object); };
    c->Get<SphereCollider>()->SetEnabled(true);
    Step();
    // The name of C is still there because the Watcher noted it before calling the handler.
    EXPECT_EQ(Told(zone), "=A+C");
}

TEST_F(PhysicsTest, LimbsReportToTheBodyTheyBelongTo) {
    auto& cart = Put<BoxCollider>("Cart", {0, 0, 0});
    cart.object->Add<Body>().kinematic = true;
    // The wheel has a collider but no Body of its own, so it counts as a part of the cart's body.
    Object& wheel = Create("Wheel", cart.object);
    wheel.transform.SetLocalPosition({0, 0, 3});
    wheel.Add<SphereCollider>();
    wheel.Add<Watcher>();
    auto& mine = Put<SphereCollider>("Mine", {0, 0, 3}, true);
    Step();
    EXPECT_EQ(Told(mine), "+Wheel");
    EXPECT_EQ(wheel.Get<Watcher>()->Told(), "+Mine");
    // The cart's own box is far from the mine. It hears of the contact through its wheel, while
    // the mine is told of the wheel itself and only once.
    EXPECT_EQ(Told(cart), "+Mine");
}

// --- rays and other questions
// ----------------------------------------------------------------------------------------

TEST_F(PhysicsTest, RayHitsTheExactSurfaceOfEveryShape) {
    // The numbers below follow from the shapes. The box's edge is half a diagonal, 0.707, in front
    // of its middle. The ball has radius 0.5 times the scale of 2. The post has radius 0.3 and its
    // top at 1.8.
    auto& box = Put<BoxCollider>("Box", {0, 0, 10});
    box.object->transform.SetRotation(FromYaw(45));
    auto& ball = Put<SphereCollider>("Ball", {10, 0, 0});
    ball.object->transform.SetLocalScale({2, 2, 2});
    auto& post = Put<CapsuleCollider>("Post", {0, 0, -10});
    post.centre = {0, 0.9f, 0};
    // The first ray runs 0.001 beside the edge, so that it meets one face with a clear normal. Its
    // direction has length 5, which must not change the distance. At the shoulder the ray passes
    // 0.1 above the centre of the round end, so it enters sqrt(0.09 - 0.01) in front of it, with a
    // normal of 0.1 / 0.3 upward.
    const struct {
        const char* what;
        Vec3 from, way;
        Collider* hit;
        float distance;
        Vec3 normal;
    } cases[] = {
        {"edge of a turned box",
         {0.001f, 0, 0},
         {0, 0, 5},
         &box,
         10 - std::sqrt(0.5f),
         {0.7071f, 0, -0.7071f}},
        {"scaled ball", {0, 0, 0}, {1, 0, 0}, &ball, 9, {-1, 0, 0}},
        {"wall of a capsule", {0, 1, 0}, {0, 0, -1}, &post, 9.7f, {0, 0, 1}},
        {"top of a capsule", {0, 5, -10}, {0, -1, 0}, &post, 3.2f, {0, 1, 0}},
        {"rounded shoulder of a capsule",
         {0, 1.6f, 0},
         {0, 0, -1},
         &post,
         10 - std::sqrt(0.08f),
         {0, 0.3333f, 0.9428f}},
        {"past the ball's edge", {0, 1.01f, 0}, {1, 0, 0}, nullptr, 0, {}},
        {"away from it", {0, 0, 0}, {-1, 0, 0}, nullptr, 0, {}},
        {"no direction", {0, 0, 0}, {0, 0, 0}, nullptr, 0, {}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        const auto hit = CastRay(c.from, c.way, std::numeric_limits<float>::max());
        // Misses are compared as null, so rows with and without a hit share this line. It stops
        // the test before a wrong hit is examined.
        ASSERT_EQ(hit ? hit->collider : nullptr, c.hit);
        if (!hit)
            continue;
        EXPECT_NEAR(hit->distance, c.distance, 2e-3f);
        EXPECT_LT(glm::distance(hit->normal, c.normal), 2e-3f);
        EXPECT_LT(glm::distance(hit->point, c.from + glm::normalize(c.way) * hit->distance), 1e-3f);
        // The same ray cut 1 cm short must find nothing, which shows that the range is really
        // applied.
        EXPECT_FALSE(CastRay(c.from, c.way, c.distance - 0.01f)) << "too short";
    }
}

TEST_F(PhysicsTest, RayTakesTheNearestThatItsMaskAndTriggersAllow) {
    auto& guard = Put<CapsuleCollider>("Guard", {0, 0, 2}, true);
    auto& fence = Put<BoxCollider>("Fence", {0, 0, 4});
    fence.object->layer = 3;
    auto& wall = Put<BoxCollider>("Wall", {0, 0, 6});
    // All three stand in line on the ray, so each change of mask or trigger setting should uncover
    // the next one behind.
    const auto see = [](unsigned layers, bool ignoreTriggers) -> Collider* {
        auto hit = CastRay({0, 0, 0}, kForward, 50, layers, ignoreTriggers);
        return hit ? hit->collider : nullptr;
    };
    EXPECT_EQ(see(kAllLayers, false), &guard);
    EXPECT_EQ(see(kAllLayers, true), &fence);
    // Everything but the fence's layer is allowed, so the ray passes through it to the wall. A
    // mask with a layer that none of them has finds nothing.
    EXPECT_EQ(see(~LayerBit(3), true), &wall);
    EXPECT_EQ(see(LayerBit(9), false), nullptr);
    fence.SetEnabled(false);
    EXPECT_EQ(see(kAllLayers, true), &wall);
}

TEST_F(PhysicsTest, RayDoesNotReportWhatItStartsIn) {
    auto& wall = Put<BoxCollider>("Wall", {0, 0, 8});
    Put<BoxCollider>("Crate", {0, 0, 0});
    Put<SphereCollider>("Ball", {0, 0, 0});
    Put<CapsuleCollider>("Hero", {0, 0, 0}, true);
    // The start lies inside the crate, the ball and the hero at once. Triggers are not ignored, so
    // the hero is skipped for being around the start and not for being a trigger.
    const auto hit = CastRay({0.1f, 0.2f, 0}, kForward, 50, kAllLayers, false);
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->collider, &wall);
}

// No step or frame runs in this test. Each question has to take up the latest transforms itself,
// including that of a parent.
TEST_F(PhysicsTest, QuestionsSeeMovesOfTheSameFrame) {
    Object& cart = Create("Cart");
    Object& load = Create("Load", &cart);
    auto& box = load.Add<BoxCollider>();
    EXPECT_TRUE(CastRay({0, 5, 0}, -kUp, 9));
    for (float x : {3.f, 6.f, 9.f}) {
        cart.transform.SetPosition({x, 0, 0}); // the parent moves, the collider follows
        // The place left behind must be empty as well, or a stale copy of the collider would still
        // be found.
        EXPECT_FALSE(CastRay({x - 3, 5, 0}, -kUp, 9));
        EXPECT_TRUE(CastRay({x, 5, 0}, -kUp, 9));
        EXPECT_EQ(OverlapSphere({x, 0, 0}, 0.1f), std::vector<Collider*>{&box});
    }
    box.size = {20, 1, 1};
    // Size is a plain field, so physics learns of a change only through this call. The box then
    // reaches from -1 to 19 and covers x 0 again.
    box.ShapeChanged();
    EXPECT_TRUE(CastRay({0, 5, 0}, -kUp, 9));
    EXPECT_EQ(box.ClosestPoint({9, 3, 0}), Vec3(9, 0.5f, 0));
}

// Checked against the plain way to the distance of two convex shapes: nearest points in turns.
TEST(ShapeTest, OverlapIsExactForAnyPair) {
    Random::Seed(5);
    // Makes a box with three half sizes, a capsule with a radius and a half length along y, or a
    // ball, which is a capsule of no length. Centres stay within 2 m of the origin on each axis,
    // so that many pairs meet.
    const auto any = [] {
        Shape s;
        for (int i = 0; i < 3; ++i)
            s.centre[i] = Random::Float(-2, 2);
        s.rotation = FromEuler({Random::Float(0, 360), Random::Float(0, 360), 0});
        if (const int kind = Random::Int(0, 3); kind == 0)
            s.half = {Random::Float(0.01f, 2), Random::Float(0.1f, 2), Random::Float(0.1f, 2)};
        else
            s.radius = Random::Float(0.1f, 1), s.half.y = kind == 1 ? Random::Float(0.1f, 2) : 0;
        return s;
    };
    int touching = 0, apart = 0;
    for (int i = 0; i < 3000; ++i) {
        const Shape a = any(), b = any();
        Vec3 p = a.centre, q = b.centre;
        // Going to and fro between the nearest points of two convex shapes brings p and q ever
        // closer to the true shortest gap. If the shapes touch, the points meet. The limit on
        // turns is needed as the approach can be very slow.
        for (int turn = 0; turn < 3000 && p != q; ++turn) {
            q = b.ClosestPoint(p);
            p = a.ClosestPoint(q);
        }
        const float gap = glm::distance(p, q);
        // A small remaining gap may be a real one or an unfinished approach, so such pairs prove
        // nothing.
        if (gap > 1e-5f && gap < 2e-2f)
            continue; // too close to call
        (gap < 1e-5f ? touching : apart)++;
        ASSERT_EQ(Overlap(a, b), gap < 1e-5f) << "pair " << i << ", gap " << gap;
    }
    // Both outcomes must be common, or an Overlap() that always gives the same answer might go
    // unnoticed.
    EXPECT_GT(touching, 500);
    EXPECT_GT(apart, 500);
}

// --- bodies
// ----------------------------------------------------------------------------------------------------------

TEST_F(PhysicsTest, CrateFallsOntoTheGroundAndRestsAlsoWhenSteppedByHand) {
    Ground();
    auto& crate = Put<BoxCollider>("Crate", {0, 4, 0});
    crate.centre = {0, 0.5f, 0}; // stands on its origin
    crate.object->transform.SetEuler({20, 30, 0});
    auto& body = crate.object->Add<Body>();
    // With this off, a frame must leave the crate exactly where it is. Only StepPhysics() moves it
    // then, here for 134 steps of 0.03 s, about 4 s.
    world.time.autoPhysics = false;
    world.Frame(0.5f);
    EXPECT_EQ(crate.object->transform.Position().y, 4);
    for (int i = 0; i < 134; ++i)
        world.StepPhysics(0.03f);
    // It starts tilted, so bounds from 0 to 1 show that it has tipped over onto a flat side and
    // not come to rest on an edge.
    EXPECT_NEAR(crate.BoundsMin().y, 0, 0.02f);
    EXPECT_NEAR(crate.BoundsMax().y, 1, 0.03f);
    EXPECT_TRUE(body.Sleeping());

    // The body is asleep at this point, so setting the transform has to wake it.
    crate.object->transform.SetPosition({0, 3, 0}); // lifted by code, it falls again
    Step(150);
    EXPECT_NEAR(crate.BoundsMin().y, 0, 0.02f);
}

TEST_F(PhysicsTest, WhatFallsOnAHillLiesOnIt) {
    Object& land = Create("Land");
    land.Add<MeshRenderer>().mesh = "ground_wild";
    land.Add<WalkableMesh>();
    // Lies under the hills with its top at y 0. A coin that ignored the mesh would come to rest
    // here, too low wherever the land rises.
    auto& box = land.Add<BoxCollider>();
    box.centre = {0, -0.5f, 0};
    box.size = {82, 1, 82};
    std::vector<const Object*> coins;
    for (float away = 5; away < 29; away += 0.4f) {
        Object& coin = Create("Coin");
        // Spreads the coins along a spiral: each is 0.4 m farther out and turned 36 degrees on
        // from the last, so that they meet many different slopes.
        coin.transform.SetPosition(FromYaw(90 * away) * Vec3(0, 0, away) + kUp * 3.f);
        coin.Add<BoxCollider>().size = {0.25f, 0.2f, 0.25f};
        coin.Add<Body>();
        coins.push_back(&coin);
    }
    for (int i = 0; i < 250; ++i)
        world.Frame(0.02f);
    for (const Object* coin : coins) {
        const Vec3 place = coin->transform.Position();
        // A coin is 0.2 m high, so its middle lies 0.1 above the ground. The rest of the tolerance
        // allows for lying on a slope or a bend.
        EXPECT_NEAR(place.y, GroundHeight(place.x, place.z, "ground_wild") + 0.1f, 0.07f)
            << place.x << " " << place.z;
    }
}

TEST_F(PhysicsTest, SleeperWakesWhenItsSupportGoesOrMoves) {
    for (bool destroyed : {true, false}) {
        auto& shelf = Put<BoxCollider>("Shelf", {0, 0, 0});
        auto& jar = Put<SphereCollider>("Jar", {0, 1.1f, 0});
        auto& body = jar.object->Add<Body>();
        // The jar drops only 0.1 m, as it rests at y 1, and has 5 s to fall asleep.
        Step(250);
        ASSERT_TRUE(body.Sleeping());
        if (destroyed)
            DestroyNow(shelf.object);
        else
            shelf.object->transform.SetPosition({5, 0, 0});
        Step(50);
        // A second of free fall is nearly 5 m, so a jar that woke is far below -2, while one still
        // asleep would hang at 1.
        EXPECT_LT(jar.object->transform.Position().y, -2);
        DestroyNow(jar.object);
        if (!destroyed)
            DestroyNow(shelf.object);
    }
}

TEST_F(PhysicsTest, PushesChangeVelocityByMass) {
    auto& ball = Put<SphereCollider>("Ball", {0, 0, 0});
    auto& body = ball.object->Add<Body>();
    body.mass = 4;
    body.gravity = false;
    const auto near = [&](Vec3 expected) { return glm::distance(body.Velocity(), expected) < 1e-3f; };
    // Gives 400 * 0.02 / 4 = 2 m/s. The x speed stays 2 after the next step, so the force is spent
    // in one step.
    body.AddForce({400, 0, 0}); // for one step of 0.02 s
    Step();
    EXPECT_TRUE(near({2, 0, 0}));
    // An impulse needs no time: 4 / 4 = 1 m/s.
    body.AddImpulse({0, 4, 0});
    Step();
    EXPECT_TRUE(near({2, 1, 0}));
    body.SetVelocity({0, 0, 3});
    // Readable at once, before any step.
    EXPECT_TRUE(near({0, 0, 3}));
    Step(50);
    EXPECT_NEAR(ball.object->transform.Position().z, 3, 0.05f);
    body.SetVelocity({0, 0, 0});
    // The blast is 1 m to the left with a radius of 2, so half its force arrives: 500 * 0.02 / 4 =
    // 2.5 m/s to the right.
    body.AddExplosion(1000, ball.object->transform.Position() - kRight, 2);
    Step();
    EXPECT_TRUE(near({2.5f, 0, 0}));
    // Made kinematic, the body loses the speed it had and ignores forces, so its place is compared
    // exactly.
    body.SetKinematic(true);
    const Vec3 held = ball.object->transform.Position();
    body.AddForce({400, 0, 0});
    Step(5);
    EXPECT_EQ(ball.object->transform.Position(), held);
}

TEST_F(PhysicsTest, FastBodyDoesNotFallThroughAThinFloor) {
    auto& floor = Put<BoxCollider>("Floor", {0, 0, 0});
    floor.size = {20, 0.1f, 20};
    auto& stone = Put<SphereCollider>("Stone", {0, 3, 0});
    stone.radius = 0.1f;
    // At 60 m/s the stone covers 1.2 m in a step, twelve times the floor's thickness. Checked only
    // at the end of its steps, it would be above the floor in one and below it in the next.
    stone.object->Add<Body>().SetVelocity({0, -60, 0});
    Step(100);
    EXPECT_GT(stone.object->transform.Position().y, 0);
}

TEST_F(PhysicsTest, ObjectStaysWhereItLiesWhenItsBodyIsDestroyed) {
    auto& crate = Put<BoxCollider>("Crate", {0, 9, 0});
    auto& body = crate.object->Add<Body>();
    Step(10);
    // Only the Body goes. The object must keep the place it had fallen to, and its collider must
    // still be found by rays, now without a body.
    Destroy(&body);
    world.Frame(0);
    const Vec3 place = crate.object->transform.Position();
    Step(10);
    EXPECT_EQ(crate.object->transform.Position(), place);
    EXPECT_TRUE(CastRay(place + kUp * 5.f, -kUp, 9));
}

TEST_F(PhysicsTest, PartTakenOffABodyOutlivesIt) {
    auto& cart = Put<BoxCollider>("Cart", {0, 0, 0});
    cart.object->Add<Body>().kinematic = true;
    Object& wheel = Create("Wheel", cart.object);
    wheel.transform.SetLocalPosition({0, 0, 3});
    auto& round = wheel.Add<SphereCollider>();
    Step();
    // Taken off first, as a child would be destroyed with the cart. The wheel's collider belonged
    // to the cart's body and must not be left pointing at it.
    wheel.SetParent(nullptr);
    DestroyNow(cart.object);
    world.Frame(0.02f);
    wheel.transform.SetPosition({0, 0, 4});
    Step();
    EXPECT_EQ(OverlapSphere({0, 0, 4}, 0.1f), std::vector<Collider*>{&round});
}

// Builds a trunk with five limbs, each a child with its own body, joined to the trunk. It draws
// from Random, so the caller has to seed that for a repeatable fall.
Object& DropRagdoll(Vec3 at) {
    Object& trunk = Create("Trunk");
    trunk.transform.SetPosition(at + Vec3(0, 1.2f, 0));
    const auto limb = [&](Object& o, float mass, float radius, float height) -> Body& {
        auto& capsule = o.Add<CapsuleCollider>();
        capsule.radius = radius;
        capsule.height = height;
        auto& body = o.Add<Body>();
        body.mass = mass;
        body.drag = 0.05f;
        body.angularDrag = 0;
        return body;
    };
    Body& middle = limb(trunk, 20, 0.16f, 0.7f);
    const struct {
        Vec3 place, anchor;
        float mass, radius, height;
    } limbs[] = {{{0, 0.55f, 0}, {0, -0.15f, 0}, 4, 0.12f, 0.24f},
                 {{-0.25f, 0, 0}, {0, 0.25f, 0}, 4, 0.06f, 0.46f},
                 {{0.25f, 0, 0}, {0, 0.25f, 0}, 4, 0.06f, 0.46f},
                 {{-0.1f, -0.6f, 0}, {0, 0.25f, 0}, 6, 0.06f, 0.46f},
                 {{0.1f, -0.6f, 0}, {0, 0.25f, 0}, 6, 0.06f, 0.46f}};
    // The anchor is in the limb's own space and marks the end nearest the trunk. For the first
    // limb, place 0.55 and anchor -0.15 put the joint 0.4 above the trunk's middle.
    for (const auto& l : limbs) {
        Object& o = Create("Limb", &trunk);
        o.transform.SetLocalPosition(l.place);
        limb(o, l.mass, l.radius, l.height);
        auto& joint = o.Add<Joint>();
        joint.connected = middle;
        joint.anchor = l.anchor;
    }
    // Multiplying by the mass turns the random numbers into accelerations. They act for one step,
    // so at 0.02 s even 40 adds no more than 0.8 m/s along an axis.
    middle.AddForce(middle.mass * Vec3(Random::Float(-40, 40), Random::Float(0, 40), Random::Float(-40, 40)));
    middle.AddTorque(middle.mass *
                     Vec3(Random::Float(-40, 40), Random::Float(-40, 40), Random::Float(-40, 40)));
    return trunk;
}

TEST_F(PhysicsTest, RagdollsFallHoldTogetherAndSleepWithinFiveSeconds) {
    Random::Seed(3);
    Ground();
    std::vector<Object*> fallen;
    for (int i = 0; i < 10; ++i)
        fallen.push_back(&DropRagdoll({i * 1.5f, 0, 0}));
    // 250 steps of 0.02 s are the five seconds of the test's name. All must be asleep by then,
    // which fails if joints keep the limbs trembling.
    Step(250);
    for (Object* trunk : fallen) {
        EXPECT_LT(trunk->transform.Position().y, 0.6f) << "lies";
        for (Body* body : trunk->GetAllInChildren<Body>()) {
            EXPECT_TRUE(body->Sleeping());
            EXPECT_GT(body->object->transform.Position().y, 0);
            // Only the limbs carry a joint, so a body without one is passed over.
            if (auto* joint = body->object->Get<Joint>()) {
                const Vec3 shoulder = body->object->transform.ToWorld(joint->anchor);
                // Joints are built at most 0.4 m from the trunk's middle, so 0.6 allows some
                // stretch but not a limb that has come loose.
                EXPECT_LT(glm::distance(shoulder, trunk->transform.Position()), 0.6f) << "holds together";
            }
        }
    }
    // Joints first, then bodies, as the game takes the physics off a corpse.
    const Vec3 place = fallen[0]->transform.Position();
    for (Joint* joint : fallen[0]->GetAllInChildren<Joint>())
        Destroy(joint);
    for (Body* body : fallen[0]->GetAllInChildren<Body>())
        Destroy(body);
    world.Frame(0.02f);
    Step(20);
    // With joints and bodies gone nothing may move the corpse any more, so it has to lie exactly
    // where it fell asleep.
    EXPECT_EQ(fallen[0]->transform.Position(), place);
}

} // namespace
