// Scenes and templates written by hand, as the game sees them.
#include "runtime/content_faults.hpp"
#include "runtime/scene/binding.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/files.hpp"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>

using namespace rt;

namespace {

// Holds a field of each kind the tests write in JSON: a number, references to an object and to a
// component, a list and an action. Fill is there for bindings to call.
struct Chest : Component {
    int gold = 1;
    Ref<Object> lid;
    Ref<Chest> next;
    std::vector<Ref<Object>> guards;
    Action opened;
    void Fill(int amount) { gold = amount; }
    DESCRIBE(Chest, (Component), gold, lid, next, guards, opened, Fill)
};
REGISTER_COMPONENT(Chest)

struct WakesInOrder : Component {
    static inline std::vector<std::string> woken;
    Ref<Object> other;
    // Names the other object only if the reference is already set when OnCreate runs, so the text
    // records the order of the two.
    void OnCreate() override { woken.push_back(object->Name() + (other ? " sees " + other->Name() : "")); }
    DESCRIBE(WakesInOrder, (Component), other)
};
REGISTER_COMPONENT(WakesInOrder)

class ContentTest : public testing::Test {
protected:
    ContentTest() {
        std::filesystem::create_directories(folder_);
        Content::Mount(folder_);
        UseSceneFiles(world);
    }
    // Runs while world still lives, since members go after this body. The folder is unmounted
    // before its files are removed, and the ground, a global that tests replace, goes back to what
    // it was when the fixture was made.
    ~ContentTest() override {
        groundHeight = land_;
        Content::Unmount(folder_);
        std::filesystem::remove_all(folder_);
    }
    void Write(const std::string& file, const std::string& text) {
        const std::filesystem::path path = folder_ + "/" + file;
        std::filesystem::create_directories(path.parent_path());
        std::ofstream(path) << text;
    }
    // The line break before the closing bracket matters: a text may end in a // comment, which
    // would otherwise swallow it. A frame is run before the active scene is asked for. A throw
    // ends the whole test, while an ASSERT here would only leave this function.
    void Load(const std::string& objects) {
        Write("scenes/Here.json", "{\"objects\": [" + objects + "\n]}");
        LoadScene("Here");
        world.Frame(0.02f);
        if (ActiveSceneName() != "Here")
            throw std::runtime_error("the scene did not load");
    }
    World world;

private:
    std::string folder_ = Files::DataDirectory() + "/content";
    std::function<float(float, float)> land_ = groundHeight;
};

// References are looked for from the object that holds them: "Lid" is its child, ":Chest" a
// component on itself and "." the object itself.
const char* const kChest = R"({
    "tag": "Box",
    "components": {"Chest": {"lid": "Lid", "next": ":Chest", "gold": 5}},
    "children": [{"name": "Lid", "at": [0, 1, 0], "components": {"Chest": {"lid": "."}}}]
})";

} // namespace

TEST_F(ContentTest, ObjectsStandAsWritten) {
    Load(R"({"name": "Hut", "at": [1, 2, 3], "yaw": 90, "scale": 2, "tag": "Home", "layer": 4, "children": [
                {"name": "Door", "at": [0, 0, 1], "active": false,
                 "components": {"Chest": [{"gold": 7, "lid": "Key"}, {"enabled": false}]}}]},
            {"name": "Key"} // references look ahead)");
    Object& hut = *FindObject("Hut");
    EXPECT_EQ(hut.Tag(), "Home");
    EXPECT_EQ(hut.layer, 4);
    Object& door = *hut.FindPath("Door");
    EXPECT_FALSE(door.ActiveSelf());
    // The offset (0, 0, 1) is doubled by the scale, turned by the yaw to (2, 0, 0) and added to
    // (1, 2, 3).
    EXPECT_LT(glm::distance(door.transform.Position(), Vec3(3, 2, 3)), 1e-5f);
    auto chests = door.GetAll<Chest>();
    ASSERT_EQ(chests.size(), 2u);
    EXPECT_EQ(chests[0]->gold, 7);
    EXPECT_EQ(chests[0]->lid, FindObject("Key"));
    EXPECT_TRUE(chests[0]->Enabled());
    EXPECT_FALSE(chests[1]->Enabled());
}

TEST_F(ContentTest, NothingWakesBeforeTheSceneIsWhole) {
    WakesInOrder::woken.clear();
    Load(R"({"name": "A", "components": {"WakesInOrder": {"other": "B"}}},
            {"name": "B", "components": {"WakesInOrder": {"other": "A"}}})");
    // A sees B although B is written after it: both objects and their references must be in place
    // before the first OnCreate.
    EXPECT_EQ(WakesInOrder::woken, (std::vector<std::string>{"A sees B", "B sees A"}));
}

TEST_F(ContentTest, PlacedTemplatesPointIntoThemselvesAndTakeSettings) {
    Write("templates/Boxes/Chest.json", kChest);
    Write("templates/Boxes/Big.json",
          R"({"template": "Boxes\\Chest", "scale": 3, "set": {":Chest.gold": 50}})");
    // Settings build up from the inside out: Chest gives gold 5, Big makes it 50, and the scene's
    // own set reaches the Lid with 9.
    Load(
        R"({"template": "Boxes/Big", "name": "First", "set": {"Lid:Chest.gold": 9, "Lid": {"active": false}}},
            {"template": "Boxes/Big", "components": {"Chest": {"next": "First:Chest"}}})");
    const auto* first = FindObject("First")->Get<Chest>();
    // An object without a name takes the last part of its template's path.
    const auto* second = FindObject("Big")->Get<Chest>();
    EXPECT_EQ(first->gold, 50);
    EXPECT_EQ(first->next, first);
    EXPECT_EQ(first->lid, first->object->FindPath("Lid"));
    EXPECT_EQ(first->lid->Get<Chest>()->gold, 9);
    EXPECT_FALSE(first->lid->ActiveSelf());
    EXPECT_EQ(first->object->Tag(), "Box");
    EXPECT_EQ(first->object->transform.Scale(), Vec3(3));
    EXPECT_EQ(second->next, first);
    EXPECT_EQ(second->lid, second->object->FindPath("Lid"));
    // The first copy's settings must not reach the second, nor the template they share, whose gold
    // is still 5 below.
    EXPECT_TRUE(second->lid->ActiveSelf());

    Object* original = LoadTemplate("Boxes\\Chest");
    EXPECT_EQ(original, LoadTemplate("Boxes/Chest"));
    EXPECT_EQ(original->Get<Chest>()->gold, 5);
    // A loaded template is kept apart from the scene: a search by name does not find it.
    EXPECT_EQ(FindObject("Chest"), nullptr);
    EXPECT_TRUE(TemplateExists("Boxes\\Big"));
    EXPECT_FALSE(TemplateExists("Boxes/Small"));
}

TEST_F(ContentTest, ScatteredCopiesStayWhereTheyWere) {
    Write("templates/Pine.json", R"({"components": {"Chest": {}}})");
    Write("templates/Dead/Tree.json", "{}");
    // A slope that ties height to x, so the check of p.y below shows that each tree was set on the
    // ground at its own place.
    groundHeight = [](float x, float) { return x * 10; };
    // The text stops before the count, so that the two loads differ in nothing else. The avoid
    // entry is a circle: x 10, z 0, radius 4.
    const std::string wood =
        R"({"scatter": ["Pine", "Dead/Tree"], "seed": 7, "within": [5, 20], "spacing": 1.5,
        "avoid": [[10, 0, 4]], "scale": [0.5, 2], "onGround": true, "tag": "Tree", "count": )";
    Load(wood + "40}");
    std::map<std::string, Vec3> before;
    std::set<float> sizes;
    for (Object* tree : FindTagged("Tree")) {
        const Vec3 p = tree->transform.Position();
        EXPECT_EQ(p.y, p.x * 10);
        const float distance = glm::length(Vec2(p.x, p.z));
        EXPECT_TRUE(distance >= 4.999f && distance <= 20.001f) << distance;
        EXPECT_GE(glm::distance(Vec2(p.x, p.z), Vec2(10, 0)), 4);
        for (auto& [name, other] : before)
            EXPECT_GE(glm::distance(Vec2(p.x, p.z), Vec2(other.x, other.z)), 1.5f);
        // Names are the keys, so 40 entries at the end also prove that no two trees share a name.
        before[tree->Name()] = p;
        sizes.insert(tree->transform.Scale().x);
    }
    EXPECT_EQ(before.size(), 40u);
    EXPECT_GT(sizes.size(), 30u);
    EXPECT_GE(*sizes.begin(), 0.5f);
    EXPECT_LE(*sizes.rbegin(), 2);

    Load(wood + "50}"); // a denser wood keeps the trees that stood
    EXPECT_EQ(FindTagged("Tree").size(), 50u);
    // With the same seed the first 40 must come out as before, in name and place, and the ten new
    // ones are added to them.
    for (auto& [name, place] : before) {
        Object* tree = FindObject(name);
        ASSERT_TRUE(tree) << name;
        EXPECT_EQ(tree->transform.Position(), place);
    }
}

TEST_F(ContentTest, NothingScatteredGrowsThroughEarlierGroups) {
    Write("templates/Rock.json", R"({"tag": "Rock"})");
    Write("templates/Pine.json", R"({"tag": "Tree"})");
    Load(R"({"row": "Rock", "from": [-6, 0, 0], "to": [6, 0, 0], "spacing": 3},
            {"scatter": ["Pine"], "count": 60, "within": [0, 9], "spacing": 1})");
    EXPECT_EQ(FindTagged("Tree").size(), 60u);
    // Half of 3 and half of 1 make the 2 units asked for.
    for (const Object* tree : FindTagged("Tree"))
        for (const Object* rock : FindTagged("Rock")) // half of either's spacing
            EXPECT_GE(glm::distance(tree->transform.Position(), rock->transform.Position()), 2);
}

TEST_F(ContentTest, FencesRunInRowsAndRingsWithGaps) {
    Write("templates/Panel.json", R"({"components": {"Chest": {}}})");
    Load(
        R"({"row": "Panel", "name": "North", "from": [0, 0, 10], "to": [8, 0, 10], "spacing": 2, "gaps": [2, 3]},
            {"ring": "Panel", "radius": 3, "count": 4, "at": [0, 1, 0], "vary": {":Chest.gold": [20, 30]}})");
    // The row has places at x 0, 2, 4, 6 and 8, counted from 1. Gaps leave out a piece but keep
    // its number, so North_4 still stands at 6, and there is no North_6.
    EXPECT_FALSE(FindObject("North_2") || FindObject("North_3") || FindObject("North_6"));
    EXPECT_EQ(FindObject("North_4")->transform.Position(), Vec3(6, 0, 10));
    EXPECT_NEAR(FindObject("North_4")->transform.Right().x, 1, 1e-5);
    // The second of four, at radius 3 from (0, 1, 0), stands on the x axis and faces outward.
    const Transform& east = FindObject("Panel_2")->transform;
    EXPECT_LT(glm::distance(east.Position(), Vec3(3, 1, 0)), 1e-5f);
    EXPECT_NEAR(east.Forward().x, 1, 1e-5);
    EXPECT_GE(FindObject("Panel_1")->Get<Chest>()->gold, 20);
}

TEST_F(ContentTest, BindingsCallWithTheirArgument) {
    Load(R"({"name": "Button", "components": {"Chest": {"opened": {"calls": [
                {"target": "Safe:Chest", "method": "Fill", "argument": 12}]}}}},
            {"name": "Safe", "components": {"Chest": {}}})");
    FindObject("Button")->Get<Chest>()->opened.Invoke();
    EXPECT_EQ(FindObject("Safe")->Get<Chest>()->gold, 12);
}

TEST_F(ContentTest, EveryFaultIsToldWithItsPlace) {
    Write("templates/Loop.json", R"({"children": [{"template": "Loop"}]})");
    Write("templates/Cut.json", R"({"children": [)");
    Write("templates/Chest.json", kChest);
    // Most objects carry faults of their own, but one lies between two groups: the scatter at
    // objects[5] already makes Chest_1, so the row at objects[6] clashes with it. The unknown
    // colour is told once, though three copies are asked for.
    Write("scenes/Bad.json", R"({"objects": [
        {"name": "Fire", "yow": 3, "layer": 32, "children": [{"name": "Flame", "components": {
            "Chest": {"glod": 1, "gold": "many", "lid": "Nowhere", "next": "Fire", "guards": ["Fire", "Water"]},
            "Chset": {}}}]},
        {"template": "Chets", "name": "Lost"},
        {"template": "Chest", "set": {"Lid:Chest.glod": 1, "Hat:Chest": {}, "Hat": {}}},
        {"name": "Bell", "components": {"Chest": {"opened": {"calls": [{"target": "Fire/Flame:Chest", "method": "Flil"}]}}}},
        {"scatter": "Chest", "count": 3},
        {"scatter": "Chest", "count": 3, "within": [0, 9], "colour": 1},
        {"row": "Chest", "count": 3},
        {"at": [0, 0, 0]}
    ], "sky": 1})");
    const std::string all =
        FaultsIn({"templates/Loop.json", "templates/Cut.json", "templates/Chest.json", "scenes/Bad.json"});
    const char* const expected[] = {
        "templates/Cut.json: parse error at line 1, column 15",
        "templates/Loop.json: Loop/Loop: damaged, or holds itself: template Loop\n",
        "scenes/Bad.json: Fire.yow: no such field\n",
        "scenes/Bad.json: Fire.layer: not from 0 to 31\n",
        "scenes/Bad.json: Fire/Flame:Chest.glod: no such field\n",
        "scenes/Bad.json: Fire/Flame:Chest.gold: not a whole number\n",
        "scenes/Bad.json: Fire/Flame:Chest.lid: nothing fitting at Nowhere\n",
        "scenes/Bad.json: Fire/Flame:Chest.next: nothing fitting at Fire\n",
        "scenes/Bad.json: Fire/Flame:Chest.guards[1]: nothing fitting at Water\n",
        "scenes/Bad.json: Fire/Flame.components.Chset: no such component\n",
        "scenes/Bad.json: Lost: no template Chets\n",
        "scenes/Bad.json: Chest/Lid:Chest.glod: no such field\n",
        "scenes/Bad.json: Chest.Hat:Chest: no such object\n",
        "scenes/Bad.json: Chest.set.Hat: no such object\n",
        "scenes/Bad.json: Bell:Chest.opened.calls[0]: Chest has no method Flil\n",
        "scenes/Bad.json: objects[4]: needs \"within\"",
        "scenes/Bad.json: Chest_1.colour: no such field\n",
        "scenes/Bad.json: objects[6]: Chest_1 is also a copy of another group",
        "scenes/Bad.json: objects[7]: needs a name or a template\n",
        "scenes/Bad.json: sky: no such field\n",
    };
    for (const char* fault : expected)
        EXPECT_NE(all.find(fault), all.npos) << fault;
    // Each fault is one line, so equal counts mean that nothing was reported beyond the list.
    EXPECT_EQ(std::ranges::count(all, '\n'), std::ssize(expected)) << all;

    LoadScene("Bad"); // what is sound in it still comes
    world.Frame(0.02f);
    EXPECT_EQ(ActiveSceneName(), "Bad");
    // The second guard was not found, yet the first is kept in its place.
    EXPECT_EQ(FindObject("Flame")->Get<Chest>()->guards[0], FindObject("Fire"));
    EXPECT_TRUE(FindObject("Lost"));
}

TEST_F(ContentTest, DamagedOrMissingSceneLeavesThePlayerWhereHeIs) {
    Load(R"({"name": "Home"})");
    Write("scenes/Cut.json", R"({"objects": [{"name": "A)");
    for (const char* name : {"Cut", "Missing"}) {
        // Cut breaks off inside a string and Missing has no file. Either way the load has to fail
        // without giving up the scene that stands.
        auto load = LoadSceneAsync(name);
        world.Frame(0.02f);
        EXPECT_TRUE(load->failed);
        EXPECT_TRUE(FindObject("Home"));
    }
}

TEST(GameContent, HoldsNoFault) {
    std::string all;
    for (const std::string& fault : CheckContent())
        all += fault + "\n";
    // Comparing the joined text rather than a count prints the faults themselves when the test
    // fails.
    EXPECT_EQ(all, "");
}
