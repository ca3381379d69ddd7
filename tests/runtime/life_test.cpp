// How objects come alive, step and go.
#include "runtime/scene/world.hpp"
#include "runtime/text/log.hpp"

#include <gtest/gtest.h>

using namespace rt;

namespace {

std::vector<std::string> told; // what the components below went through, in order

// Taking the list out with exchange empties it, so each expectation covers only what happened
// since the last call. A bare call throws the lines so far away.
std::string Told() {
    std::string all;
    for (auto& line : std::exchange(told, {}))
        all += (all.empty() ? "" : " ") + line;
    return all;
}

struct Teller : Component {
    std::string label;
    // While label is empty the object's name stands in, so the same component can speak as "a"
    // first and as "A" once its label is set.
    void Tell(const char* what) { told.push_back((label.empty() ? object->Name() : label) + "." + what); }
    void OnCreate() override { Tell("create"); }
    void OnEnable() override { Tell("enable"); }
    void OnStart() override { Tell("start"); }
    void OnUpdate() override { Tell("update"); }
    void OnLateUpdate() override { Tell("late"); }
    void OnDisable() override { Tell("disable"); }
    void OnDestroy() override { Tell("destroy"); }
    void Shout(int times) { told.push_back(label + "!" + std::to_string(times)); }
    DESCRIBE(Teller, (Component), label, Shout)
};

struct Early : Teller {
    // A lower number goes first: in the scene test below "two" carries this component and runs
    // before "one", though it was created later.
    static constexpr int order = -5;
    DESCRIBE(Early, (Teller))
};

// Holds a reference to an object, one to a component and a list of them, all described, so that
// the copying test can see each kind followed.
struct Linked : Component {
    Ref<Object> target;
    Ref<Teller> teller;
    std::vector<Ref<Object>> more;
    DESCRIBE(Linked, (Component), target, teller, more)
};

struct Thrower : Component {
    void OnUpdate() override { throw std::runtime_error("broken lamp"); }
    DESCRIBE(Thrower, (Component))
};

struct Counted : Component {
    static inline int alive = 0;
    Counted() { ++alive; }
    ~Counted() override { --alive; }
    DESCRIBE(Counted, (Component))
};

struct Life : testing::Test {
    World world;
    // The list is global and outlives each test's world, so lines left by an earlier test must go
    // before the next one begins.
    void SetUp() override { told.clear(); }
};

} // namespace

TEST_F(Life, CallbacksComeInTheirOrder) {
    Object& a = Create("a");
    Teller& teller = a.Add<Teller>();
    EXPECT_EQ(Told(), "a.create a.enable");
    // Create and enable already ran inside Add and used the object's name; start waits for the
    // next frame and so finds the label.
    teller.label = "A"; // set by the creator, seen by the start
    world.Frame(0.01f);
    EXPECT_EQ(Told(), "A.start A.update A.late");
    a.SetActive(false);
    world.Frame(0.01f);
    EXPECT_EQ(Told(), "A.disable");
    a.SetActive(true);
    world.Frame(0.01f);
    // Start does not come a second time: enabling again goes straight on to the updates.
    EXPECT_EQ(Told(), "A.enable A.update A.late");
    Destroy(&a);
    // Destroy only marks the object. It still gets a whole frame of update and late before disable
    // and destroy close that frame.
    EXPECT_EQ(Told(), "");
    world.Frame(0.01f);
    EXPECT_EQ(Told(), "A.update A.late A.disable A.destroy");
}

TEST_F(Life, InactiveObjectsAreCreatedAtTheirFirstActivation) {
    Object& parent = Create("parent");
    parent.SetActive(false);
    Object& child = Create("child", &parent);
    child.Add<Teller>();
    world.Frame(0.01f);
    EXPECT_EQ(Told(), "");
    parent.SetActive(true);
    // The callbacks run inside SetActive itself, with no frame in between.
    EXPECT_EQ(Told(), "child.create child.enable");
    DestroyNow(&parent);
    EXPECT_EQ(Told(), "child.disable child.destroy");
    EXPECT_EQ(FindObject("child"), nullptr);
}

TEST_F(Life, SceneCreatesAllBeforeAnyStartAndByOrderNumber) {
    world.fillScene = [](Scene& scene) {
        if (scene.Name() == "broken")
            throw std::runtime_error("cut file");
        Create("one").Add<Teller>();
        Create("two").Add<Early>();
        EXPECT_EQ(Told(), ""); // not yet part of the play
    };
    // The scene's name lands in the same list as the callbacks, which shows that listeners are
    // called after every enable and before the first start.
    world.sceneLoaded.Add([](Scene& scene, LoadMode) { told.push_back(scene.Name()); });
    LoadScene("first");
    world.Frame(0.01f);
    EXPECT_EQ(Told(),
              "two.create two.enable one.create one.enable first two.start one.start two.update one.update "
              "two.late one.late");
    KeepAcrossScenes(*FindObject("one"));
    // The fill throws for this name, so the load fails and "first" stays the active scene.
    LoadScene("broken"); // leaves the player where he is
    world.Frame(0.01f);
    EXPECT_EQ(ActiveSceneName(), "first");
    // Drops the updates of the frame with the failed load, so that the last expectation begins at
    // the change of scene.
    Told();
    LoadScene("second");
    world.Frame(0.01f);
    EXPECT_EQ(ActiveSceneName(), "second");
    // Two objects called "one" are alive now: the kept one, which started long ago, and the new
    // one. Hence a single "one.start" but two of "one.update" and "one.late".
    EXPECT_EQ(
        Told(),
        "two.disable two.destroy two.create two.enable one.create one.enable second two.start one.start "
        "two.update one.update one.update two.late one.late one.late");
}

TEST_F(Life, HeldSceneWaitsAtNineTenths) {
    world.fillScene = [](Scene&) { Create("there").Add<Teller>(); };
    auto load = LoadSceneAsync("next");
    load->allowActivation = false;
    world.Frame(0.01f);
    world.Frame(0.01f);
    EXPECT_FLOAT_EQ(load->progress, 0.9f);
    // Even with inactive objects included, nothing of the waiting scene can be found.
    EXPECT_EQ(FindFirst<Teller>(true), nullptr);
    load->allowActivation = true;
    world.Frame(0.01f);
    EXPECT_TRUE(load->done);
    EXPECT_NE(FindFirst<Teller>(), nullptr);
}

TEST(WorldsEnd, TakesAlongASceneThatStillWaits) {
    {
        // The world lives in an inner block, not in the fixture, because the count has to be read
        // after its end.
        World world;
        world.fillScene = [](Scene&) { Create("one").Add<Counted>(); };
        LoadSceneAsync("next")->allowActivation = false;
        world.Frame(0.01f);
        // The object exists although the scene is held back, so the zero below shows that it was
        // destroyed and not that it was never made.
        ASSERT_EQ(Counted::alive, 1);
    }
    EXPECT_EQ(Counted::alive, 0);
}

TEST_F(Life, DestroyedStaysUntilTheFrameEndsThenReadsAsNone) {
    Object& list = Create("list");
    Ref<Object> row = Create("row", &list);
    Ref<Teller> teller = row->Add<Teller>();
    Destroy(row.Get());
    // Until the frame ends the reference, the parent's list and the search by name all still know
    // the row.
    EXPECT_TRUE(row);
    EXPECT_EQ(list.Children().size(), 1u);
    EXPECT_EQ(FindObject("row"), row.Get());
    world.Frame(0.01f);
    EXPECT_FALSE(row);
    EXPECT_FALSE(teller);
    EXPECT_TRUE(list.Children().empty());
    EXPECT_THROW(teller->Tell("x"), MissingReference);

    Ref<Object> other = Create("other");
    EXPECT_FALSE(row); // although the place in the table is used again
    Destroy(other.Get(), 0.5f);
    // The delay is counted in frame time: 0.4 of 0.5 seconds leaves the object alive, and 0.2 more
    // makes 0.6 and ends it.
    world.Frame(0.4f);
    EXPECT_TRUE(other);
    world.Frame(0.2f);
    EXPECT_FALSE(other);
}

TEST_F(Life, CopiesPointIntoThemselves) {
    Object& outside = Create("outside");
    Object& car = Create("car");
    Object& wheel = Create("wheel", &car);
    wheel.transform.SetLocalPosition({1, 0, 0});
    wheel.SetActive(false);
    auto& linked = car.Add<Linked>();
    linked.target = wheel;
    linked.teller = wheel.Add<Teller>();
    // One entry lies outside the copied tree and one is its root. The copy must keep the first and
    // turn the second to itself.
    linked.more = {&outside, &car};

    Object& copy = Instantiate(car, Vec3(5, 0, 0), FromYaw(90));
    EXPECT_EQ(copy.Name(), "car(Clone)");
    Object* copiedWheel = copy.FindPath("wheel");
    auto* copied = copy.Get<Linked>();
    EXPECT_EQ(copied->target.Get(), copiedWheel);
    EXPECT_EQ(copied->teller.Get(), copiedWheel->Get<Teller>());
    EXPECT_EQ(copied->more[0].Get(), &outside);
    EXPECT_EQ(copied->more[1].Get(), &copy);
    EXPECT_FALSE(copiedWheel->ActiveSelf());
    const Vec3 place = copiedWheel->transform.Position(); // yaw +90 turns right into back
    // The wheel's local (1, 0, 0) becomes (0, 0, -1) under the turn, and adding the copy's place
    // (5, 0, 0) gives (5, 0, -1).
    EXPECT_NEAR(glm::distance(place, Vec3(5, 0, -1)), 0, 1e-5);
}

TEST_F(Life, AFaultyCallbackEndsAloneAndIsNamed) {
    Object& lamp = Create("lamp");
    lamp.Add<Thrower>();
    Create("other").Add<Teller>();
    std::string log;
    int sink = Log::AddSink([&](Log::Level, const std::string& line) { log += line; });
    world.Frame(0.01f);
    // The sink writes into a local string by reference, so it must be gone before that string is.
    Log::RemoveSink(sink);
    EXPECT_NE(log.find("lamp:Thrower.OnUpdate"), std::string::npos) << log;
    EXPECT_NE(log.find("broken lamp"), std::string::npos) << log;
    // The other object reaching its late update proves that the exception did not cut the frame
    // short.
    EXPECT_NE(Told().find("other.late"), std::string::npos);
}

TEST_F(Life, LookUpsSeeActiveObjectsInCreationOrder) {
    Object& a = Create("same");
    Object& b = Create("same");
    a.SetTag("Enemy");
    b.SetTag("Enemy");
    EXPECT_EQ(FindObject("same"), &a);
    a.SetActive(false);
    EXPECT_EQ(FindObject("same"), &b);
    EXPECT_EQ(FindTagged("Enemy"), std::vector<Object*>{&b});
    a.SetActive(true);
    EXPECT_EQ(FindTagged("Enemy"), (std::vector<Object*>{&a, &b}));
    // The younger object takes the new name first, yet the older one is found: creation counts,
    // not the time of renaming.
    b.SetName("else");
    a.SetName("else");
    EXPECT_EQ(FindObject("else"), &a);
    EXPECT_EQ(FindObject("same"), nullptr);

    b.Add<Early>();
    a.Add<Teller>(); // found as the base too
    EXPECT_EQ(FindAll<Teller>().size(), 2u);
    EXPECT_EQ(FindFirst<Early>()->object, &b);
    a.SetActive(false);
    EXPECT_EQ(FindAll<Teller>().size(), 1u);
    EXPECT_EQ(FindAll<Teller>(true).size(), 2u);
}

TEST_F(Life, MovingBetweenParentsKeepsThePlace) {
    Object& turned = Create("turned");
    turned.transform.SetEuler({0, 90, 0});
    turned.transform.SetPosition({10, 0, 0});
    turned.transform.SetScale(Vec3(2));
    Object& thing = Create("thing");
    thing.transform.SetPosition({1, 2, 3});
    thing.SetParent(&turned);
    EXPECT_NEAR(glm::distance(thing.transform.Position(), Vec3(1, 2, 3)), 0, 1e-5);
    turned.transform.SetPosition({11, 0, 0});
    // The parent moved by 1 along x and took the child from 1 to 2.
    EXPECT_NEAR(thing.transform.Position().x, 2, 1e-5);
    thing.SetParent(nullptr, false);
    // Keeping the world size under a parent of scale 2 had made the local scale 0.5. Passing false
    // keeps the local values, so 0.5 is now the size in the world.
    EXPECT_NEAR(thing.transform.Scale().x, 0.5, 1e-5);
    // A parent cannot go below its own child, as that would close a ring.
    EXPECT_THROW(turned.SetParent(&Create("below", &turned)), std::logic_error);
}

TEST_F(Life, MethodsAreCalledByName) {
    Object& o = Create("o");
    o.Add<Teller>().label = "x";
    Told();
    o.SendMessage("Shout", 3);
    // Shout takes an int, so the text "4" has to be converted on the way.
    o.SendMessage("Shout", std::string("4"));
    EXPECT_EQ(Told(), "x!3 x!4");
}
