// A location is left and found again as it was, whatever happened in between.
#include "characters/damage_info.hpp"
#include "core/difficulty_type.hpp"
#include "core/game_manager.hpp"
#include "core/item_names.hpp"
#include "core/location_name.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/resources_prefabs.hpp"
#include "core/the_hero.hpp"
#include "enemies/loot_character_controller.hpp"
#include "enemies/saver_loader_zombie.hpp"
#include "inventory/box_contents.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/household.hpp"
#include "items/inventory_manager.hpp"
#include "items/player.hpp"
#include "locations/container_object.hpp"
#include "locations/i_mechanism.hpp"
#include "locations/location_saver_loader.hpp"
#include "locations/pick_up_object.hpp"
#include "locations/resource_node.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/math/random.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/value_store.hpp"

#include <fmt/ranges.h>

#include <algorithm>

using namespace game;
using rt::Vec3;

namespace {

// A door whose whole state is two flags, both false when Fill makes it. If one is true after a
// later Enter, the value can only have come from the store through Restore.
struct TestDoor : InteractionObject, IMechanism {
    bool open = false, broken = false;
    std::string UniqueName() const override { return "BunkerDoor_7"; }
    bool IsOpen() const override { return open; }
    bool IsBroken() const override { return broken; }
    void Restore(bool o, bool b) override { open = o, broken = b; }
    DESCRIBE(TestDoor, (InteractionObject))
};

// Lives in the templates' place of a run.
struct Mourner : LootCharacterController {
    bool dead = false;
    // The tag is what changes hands here: the body drops out of a search for "Enemy", while its
    // loot object, inactive until now, becomes active. A copy that comes back with dead set must
    // have gone through this method, as nothing else sets the flag.
    void ActivateHowLootContainer() override {
        dead = true;
        object->SetTag("Untagged");
        LootContainer->SetActive(true);
    }
    DESCRIBE(Mourner, (LootCharacterController))
};

// Makes a copy of a template and cuts its name at the first bracket, so "Pine(Clone)" becomes
// "Pine" and FindObject can look it up by the plain name. A name without a bracket stays whole, as
// find then returns npos.
rt::Object& Put(const char* path, Vec3 at) {
    rt::Object& made = Instantiate(*rt::LoadTemplate(path), at, rt::FromYaw(0));
    made.SetName(made.Name().substr(0, made.Name().find('(')));
    return made;
}

// Each test enters a place, changes it, has it stored by Pause or SaveLocation, and enters again.
// Fill builds the same fresh place on every load, so whatever differs from it afterwards was
// brought back from the store.
struct SaverTest : testing::Test {
    Household home;
    // Fill hands this to the saver while the scene loads, so it has to be set before Enter; a
    // later change does not reach the saver that already stands.
    GenResources lasts = GenResources::Once;
    bool laterVersion = false; // with two more boxes

    // The filler, the place and the difficulty are all set before LoadScene, because the scene is
    // built during that call. The player and the hub are kept, or they would go with the old
    // scene. The closing 0.1 seconds are two frames, in which the saver can do its work before a
    // test looks.
    void Enter(const std::string& place, DifficultyType difficulty = DifficultyType::None) {
        KeepAcrossScenes(*home.player->object);
        KeepAcrossScenes(*home.hub().object);
        home.world->fillScene = [this](rt::Scene&) { Fill(); };
        home.hub().SetCurrentLocation(place);
        home.hub().difficulty = difficulty;
        rt::LoadScene(place);
        Play(0.1f);
    }
    void Fill() {
        rt::Create("Location").Add<LocationSaverLoader>().genResources = lasts;
        Put("Trees/Pine", {4, 0, 0}).transform.SetLocalScale(Vec3(1.2f));
        Put("Trees/Oak", {8, 0, 0});
        Put("Loot/Chest", {0, 0, 4});
        Put("Enemy/Zombie_new", {0, 0, 20});
        // The two added boxes get their first loot in different ways: Spares has a fixed list of
        // six wires, while the crate brings whatever its template gives it.
        if (laterVersion) {
            rt::Object& fixed = Put("Loot/Chest", {4, 0, 8});
            fixed.SetName("Spares");
            fixed.Add<BoxInit>().itemsArray = {{ItemName::Resources_Wire, 6}};
            Put("Loot/SupplyCrate", {0, 0, 8});
        }
        rt::Object& door = rt::Create("Door");
        door.SetTag("DoorOpen");
        door.Add<TestDoor>();
    }
    // Time goes in steps of 0.05 and is rounded up to a whole step: 0.1 gives two frames, and 0.12
    // would give three.
    void Play(float seconds) {
        for (float t = 0; t < seconds; t += 0.05f)
            home.world->Frame(0.05f);
    }
    // Needs a place that has been entered, as the instance is dereferenced unchecked. Ask again
    // after each Enter instead of keeping the reference, since every load builds a new saver.
    static LocationSaverLoader& Saver() { return *LocationSaverLoader::Instance; }
    static int Trees() { return static_cast<int>(rt::FindAll<ResourceNode>().size()); }
    // Counts by tag, so the door, tagged "DoorOpen", is not among them.
    static std::size_t Things() { return rt::FindTagged("Resource").size() + rt::FindTagged("Enemy").size(); }
    std::string Stored(const std::string& place) {
        return PlayerPrefsExtend::GetString("LocationSave" + place);
    }
};

} // namespace

TEST_F(SaverTest, WhatTheHeroLeavesIsThereAfterAKill) {
    Enter("Wood");
    // From here on everything is set to a value that Fill never gives, so that none of the checks
    // below can pass on a fresh place.
    rt::DestroyNow(rt::FindObject("Oak"));
    rt::FindObject("Pine")->Get<ResourceNode>()->HitCount = 2;
    auto& chest = *rt::FindObject("Chest")->Get<BoxTrigger>();
    chest.firstCheck = false;
    // The empty first slot is there on purpose: it shows that items keep their slot in the box and
    // don't move up. Amounts writes such a list as "- 3", and only these three characters are
    // compared because the remaining slots follow.
    chest.SetItems({nullptr, Some(ItemName::Food_Soda, 3)});
    rt::FindObject("Zombie_new")->Get<BaseCharacterController>()->Health = 17;
    rt::FindFirst<TestDoor>()->open = true;
    // Nothing else in this test asks for storing, so the pause alone has to do it before the game
    // is gone.
    home.world->Pause(true);

    home.Restart();
    Enter("Wood");
    EXPECT_TRUE(Saver().Loaded);
    // Fill has just planted two trees again. One is left only if the load takes the fresh oak away
    // and does not add the stored pine to the fresh one.
    ASSERT_EQ(Trees(), 1);
    const rt::Object* pine = rt::FindFirst<ResourceNode>()->object;
    EXPECT_EQ(pine->Get<ResourceNode>()->HitCount, 2);
    EXPECT_EQ(pine->transform.Position(), Vec3(4, 0, 0));
    EXPECT_FLOAT_EQ(pine->transform.LocalScale().x, 1.2f);
    const auto& left = *rt::FindObject("Chest")->Get<BoxTrigger>();
    EXPECT_FALSE(left.firstCheck);
    EXPECT_EQ(Amounts(left.items()).substr(0, 3), "- 3");
    const auto enemies = rt::FindTagged("Enemy");
    ASSERT_EQ(enemies.size(), 1u);
    EXPECT_EQ(enemies[0]->Get<BaseCharacterController>()->Health, 17);
    EXPECT_TRUE(rt::FindFirst<TestDoor>()->open);
    EXPECT_FALSE(rt::FindFirst<TestDoor>()->broken);
}

TEST_F(SaverTest, ABoxOfALaterVersionHasItsFirstLoot) {
    const auto things = [](const char* box) {
        return Amounts(rt::FindObject(box)->Get<BoxTrigger>()->items());
    };
    Enter("Wood");
    rt::FindObject("Chest")->Get<BoxTrigger>()->SetItems({});
    // In the first round the stored text comes from a place without the two boxes, so they must
    // show their first loot. Both are then emptied and stored at the top of the second round. Now
    // the store knows them, and they must stay empty like the chest.
    for (const bool first : {true, false}) {
        home.world->Pause(true);
        home.Restart();
        laterVersion = true;
        Enter("Wood");
        EXPECT_TRUE(Saver().Loaded);
        EXPECT_EQ(things("Chest"), "") << "it was emptied before";
        EXPECT_EQ(things("Spares").starts_with("6 "), first);
        // What the crate holds is not fixed, so only whether it holds something is checked.
        EXPECT_EQ(things("SupplyCrate").empty(), !first);
        for (const char* box : {"Spares", "SupplyCrate"})
            rt::FindObject(box)->Get<BoxTrigger>()->SetItems({});
    }
}

TEST_F(SaverTest, WhatIsInTheBagNoLongerLiesThere) {
    Enter("Wood");
    InventoryManager::AddInventoryCollection(*home.bag, 1);
    rt::Object& logs = Put("Plants/LooseLogs", {3, 0, 3});
    Put("Plants/LooseLogs", {5, 0, 3});
    logs.Get<InteractionObject>()->ResetInventoryCheck();
    // No frame follows before the pause, so the place is stored in the middle of the picking up.
    logs.Get<InteractionObject>()->ApplyIteraction(); // he still bends down for it
    home.world->Pause(true);
    home.Restart();
    Enter("Wood");
    // Fill lays no logs, so the pile found here was made anew from the store. It is one of two:
    // the untouched pile came back and the taken one did not.
    EXPECT_EQ(rt::FindAll<PickUpObject>().size(), 1u);
}

TEST_F(SaverTest, OnlyTheLocationThatStandsCompleteIsStored) {
    Enter("Wood");
    Saver().SaveLocation("");
    const std::string wood = Stored("Wood");
    home.hub().SetCurrentLocation("Town"); // on his way, while the wood still stands
    // Without the oak the standing place no longer matches the stored text, so any writing from
    // here on would show, be it under the name of Town or of Wood.
    rt::DestroyNow(rt::FindObject("Oak"));
    home.world->Pause(true);
    EXPECT_EQ(Stored("Town"), "");
    EXPECT_EQ(Stored("Wood"), wood);
    home.hub().SetCurrentLocation("Wood");
    // The name of the place is right again, but a saver that has not finished loading now stands
    // beside the first. Storing must leave the old text alone, although the oak is still missing.
    rt::Create("Next").Add<LocationSaverLoader>(); // has not brought anything back yet
    Saver().SaveLocation("");
    EXPECT_EQ(Stored("Wood"), wood);
}

TEST_F(SaverTest, AnotherStrewnPlaceMakesThisOneNew) {
    using enum DifficultyType;
    lasts = GenResources::AfterMoving;
    const auto leaveWithoutOak = [&] {
        rt::DestroyNow(rt::FindObject("Oak"));
        Saver().SaveLocation("");
    };
    // Wood is always left without its oak at Easy and entered again at Easy; only the stop between
    // differs. Passing through Home, which is of the kind Once, keeps it. Hills, strewn anew after
    // moving, makes Wood new, and so does Wood itself at another difficulty.
    struct {
        const char* next;
        DifficultyType difficulty;
        GenResources kind;
        bool kept;
    } cases[] = {{"Wood", Easy, GenResources::AfterMoving, true},
                 {"Home", None, GenResources::Once, true},
                 {"Hills", Easy, GenResources::AfterMoving, false},
                 {"Wood", Hard, GenResources::AfterMoving, false}};
    for (const auto& c : cases) {
        lasts = GenResources::AfterMoving;
        // Clears what the case before has stored, which would otherwise decide what this one
        // finds.
        PlayerPrefsExtend::DeleteAll();
        Enter("Wood", Easy);
        leaveWithoutOak();
        lasts = c.kind;
        Enter(c.next, c.difficulty);
        Saver().SaveLocation("");
        // The place between may have been of another kind, and Fill reads this anew, so it is set
        // back before Wood is built.
        lasts = GenResources::AfterMoving;
        Enter("Wood", Easy);
        // One tree means that the felled oak stayed away, two that the place was strewn afresh.
        EXPECT_EQ(Trees(), c.kept ? 1 : 2) << c.next << " " << rt::EnumName(c.difficulty);
    }
}

TEST_F(SaverTest, ADamagedTextNeverEmptiesThePlace) {
    Enter("Wood");
    Saver().SaveLocation("");
    const std::string good = Stored("Wood");
    const std::size_t all = Things();
    std::vector<std::string> damaged;
    // Begins at 1, so that at least one character is left of the text.
    for (std::size_t cut = 1; cut < good.size(); cut += 7)
        damaged.push_back(good.substr(0, cut));
    // Some of these change nothing, as when a '0' is put where a '0' already stood. Such a text is
    // whole and may load as usual.
    for (std::size_t at = 0; at < good.size(); at += 11)
        for (const char other : {'0', '"', 'x', '-', '\0'}) {
            damaged.push_back(good);
            damaged.back()[at] = other;
        }
    damaged.insert(damaged.end(), {"{}", "[]", "{\"Items\":null}", "{\"Items\":[{}]}", "\xff\xfe"});
    std::size_t refused = 0;
    for (const std::string& text : damaged) {
        PlayerPrefsExtend::SetString("LocationSaveWood", text);
        Enter("Wood");
        // isLoaded has to be true even when the text was refused, since the place must be ready
        // for play either way. Loaded tells whether the text was used, and is what refused counts.
        ASSERT_TRUE(Saver().isLoaded);
        // A refused text leaves the place as Fill made it, with all its things; one that is read
        // may lack a single thing.
        ASSERT_GE(Things(), all - 1) << text; // one thing may be lost
        ASSERT_EQ(home.world->time.scale, 1);
        refused += !Saver().Loaded;
    }
    // For a text of 1100 bytes there are 157 cut ones, 500 with a changed byte and 5 written by
    // hand, 662 in all. A fifth is 132, so the cut ones alone are enough to pass it. The check
    // below wants some damaged texts to be read all the same.
    EXPECT_GT(refused, damaged.size() / 5); // those that were cut off
    EXPECT_LT(refused, damaged.size());
}

TEST_F(SaverTest, AWrongByteCostsOneThingAtMost) {
    std::vector<SaveObject> all;
    std::size_t stacks = 0;
    // Things 0, 4 and 8 are boxes with ten stacks each, 30 stacks in all; the other nine are trees
    // without items.
    for (int i = 0; i < 12; ++i) {
        SaveObject& thing = all.emplace_back();
        thing.name = i % 4 ? "Pine" : "EnemyLoot\\Hero_v2";
        thing.tag = "Resource";
        thing.position = {1.25f * static_cast<float>(i), 0, -7.5f};
        thing.typeObject = i % 4 ? SaveObject::Resource : SaveObject::Loot;
        thing.paramsJson = R"({"items":[{"key":"HitCount","value":"2"}]})";
        if (i % 4)
            continue;
        ItemList items(10);
        for (std::size_t place = 0; place < items.size(); ++place, ++stacks)
            items[place] = Some(ItemName::Food_Soda, 1 + static_cast<int>(place) % 3);
        thing.itemsJson = WriteItems(items);
    }
    const std::string good = WriteLocation(all);
    std::size_t dear = 0; // wrong bytes that cost more than a stack
    for (std::size_t at = 0; at < good.size(); ++at) {
        std::string text = good;
        // Flips one of the lower seven bits, chosen by the position: the shift binds tighter than
        // the xor, and the remainder tighter than the shift. So the byte really changes each time,
        // and plain ASCII stays ASCII.
        text[at] = static_cast<char>(text[at] ^ 1 << at % 7);
        const auto left = ReadLocation(text);
        ASSERT_TRUE(left) << text.substr(at, 60);
        // At least 11 of the 12 things must be left, wherever the wrong byte is.
        ASSERT_GE(left->size() + 1, all.size()) << text.substr(at, 60);
        std::size_t found = 0;
        for (const SaveObject& thing : *left)
            if (!thing.itemsJson.empty())
                found +=
                    std::ranges::count_if(ReadItems(thing.itemsJson, 0), [](const auto& i) { return !!i; });
        // The worst that may be lost is one whole box, so at least 20 of the 30 stacks remain.
        ASSERT_GE(found + 10, stacks) << text.substr(at, 60);
        // Counts a position once two or more stacks are gone, that is, when 28 or fewer are found.
        // This may happen for fewer than one in twenty positions.
        dear += found + 1 < stacks;
    }
    EXPECT_LT(dear, good.size() / 20);
}

TEST_F(SaverTest, ItemsThatCantBeAreLeftOut) {
    // An amount of 0 is raised to 1, at slot 2. The slots -1 and 2000000000 and the id 4000000000
    // are dropped, which leaves slot 0 empty. Slot 11 lies past the nine asked for, so the list
    // grows to twelve.
    const auto items = ReadItems(R"({"Items":[{"id":1,"amount":0,"index":2},{"id":1,"amount":5,"index":-1},
        {"id":1,"amount":5,"index":2000000000},{"id":4000000000,"amount":5,"index":0},{"id":2,"amount":4,"index":11}]})",
                                 9);
    EXPECT_EQ(Amounts(items), "- - 1 - - - - - - - - 4");
    // A text that breaks off still gives a list of the size asked for.
    EXPECT_EQ(ReadItems("{\"Items\":[{\"id\"", 2).size(), 2u);
}

TEST_F(SaverTest, ADeadBodyComesBackDeadWithWhatIsLeftInIt) {
    rt::Object& shelf = rt::Create("Prefabs");
    shelf.SetActive(false);
    auto& prefabs = shelf.Add<ResourcesPrefabs>();
    ResourcesPrefabs::Instance = prefabs;
    // The template must outlive both calls of Enter, as the second one makes the body from it.
    KeepAcrossScenes(shelf);
    rt::Object& living = rt::Create("Mourner", &shelf);
    living.SetTag("Enemy");
    auto& character = living.Add<Mourner>();
    living.Add<SaverLoaderZombie>();
    rt::Object& loot = rt::Create("Loot", &living);
    loot.SetTag("Resource");
    loot.SetActive(false);
    loot.Add<BoxTrigger>().isLoot = true;
    loot.Add<ContainerObject>();
    character.LootContainer = loot;
    prefabs.Enemies.push_back(living);

    Enter("Wood");
    // Two die: the one at 1 keeps an empty box, the one at 2 gets two waters. Only the second may
    // come back, so both its position and its amount are checked as 2.
    for (const float x : {1.f, 2.f}) {
        rt::Object& killed = Instantiate(living, Vec3(x, 0, 0), rt::FromYaw(0), nullptr);
        killed.Get<Mourner>()->ActivateHowLootContainer();
        if (x == 2)
            killed.Get<Mourner>()->LootContainer->Get<BoxTrigger>()->SetItems(
                {Some(ItemName::Food_Water, 2)});
    }
    Saver().SaveLocation("");
    // JSON doubles the backslash, hence four in this literal. The closing quote makes sure that
    // the name ends there, without the ending of a copy.
    EXPECT_NE(Stored("Wood").find("EnemyLoot\\\\Mourner\""), std::string::npos);
    EXPECT_NE(Stored("Wood").find("CurrPosstion_x"), std::string::npos) << "where it lies";
    Enter("Wood");
    const auto bodies = rt::FindAll<Mourner>();
    ASSERT_EQ(bodies.size(), 1u); // nobody misses an empty one
    EXPECT_TRUE(bodies[0]->dead);
    EXPECT_EQ(bodies[0]->object->transform.Position().x, 2);
    EXPECT_EQ(Amounts(bodies[0]->LootContainer->Get<BoxTrigger>()->items()).substr(0, 1), "2");
}

// Whatever a location stores has a template to come back from.
TEST_F(SaverTest, EveryThingOfThePlacesCanComeBack) {
    for (const std::string& scene : GameManager::archivedScenes) {
        KeepAcrossScenes(*home.player->object);
        KeepAcrossScenes(*home.hub().object);
        // Enter is not used here because it would fill the scene with Fill; this test needs the
        // real scene files.
        UseSceneFiles(*home.world);
        home.hub().SetCurrentLocation(scene);
        rt::LoadScene(scene);
        Play(0.1f);
        for (const std::string& tag : GameManager::tags)
            for (const rt::Object* thing : rt::FindTagged(tag)) {
                const std::string name = thing->Name().substr(0, thing->Name().find("(Clone)"));
                // Boxes and mechanisms pass without a template. Anything else must have one under
                // its tag and its bare name, such as "Enemy/Zombie_new".
                EXPECT_TRUE(thing->Get<BoxTrigger>() || thing->Get<IMechanism>() ||
                            rt::TemplateExists(tag + "/" + name))
                    << scene << ": " << tag << "/" << name;
            }
    }
}

namespace {

// All that play in a place depends on, in words.
std::string State() {
    std::vector<std::string> lines;
    for (const std::string& tag : GameManager::tags)
        for (const rt::Object* thing : rt::FindTagged(tag)) {
            std::string line = thing->Name().substr(0, thing->Name().find("(Clone)"));
            const auto* character = thing->Get<BaseCharacterController>();
            // A character is described by where it started, so how far it has walked since does
            // not count as a difference.
            const Vec3 at = character ? character->StartPosition : thing->transform.Position();
            line += fmt::format(" {:.1f} {:.1f}", at.x, at.z);
            if (character)
                line += fmt::format(" health {}", character->Health);
            if (const auto* node = thing->Get<ResourceNode>())
                line += fmt::format(" blows {}", node->HitCount);
            if (const auto* box = thing->Get<BoxTrigger>()) {
                line += box->firstCheck ? " closed" : " searched";
                for (const ItemPtr& item : box->items())
                    if (item)
                        line +=
                            fmt::format(" {}x{}-{}", item->currentStackSize, item->name(), item->durability);
            }
            lines.push_back(line);
        }
    // The order in which things are found may change with a load, so the lines are sorted before
    // they are compared.
    std::ranges::sort(lines);
    return fmt::format("{}", fmt::join(lines, "\n"));
}

// Gives null when nothing is wanted, and the first one found when two are equally near. The
// condition is a plain function pointer, so a lambda passed here can't capture anything.
template<class T> T* Nearest(Vec3 to, bool (*wanted)(const T&)) {
    T* nearest = nullptr;
    for (T* one : rt::FindAll<T>())
        if (wanted(*one) && (!nearest || glm::distance(one->object->transform.Position(), to) <
                                             glm::distance(nearest->object->transform.Position(), to)))
            nearest = one;
    return nearest;
}

} // namespace

// One game is stored, plays on and is written down as first. The other starts from the store, must
// look like left, and after the same two acts must look like first. The random numbers are seeded
// only before the first game.
TEST_F(SaverTest, TwoGamesGoOnAlikeFromOneStoredPlace) {
    const auto enter = [&] {
        KeepAcrossScenes(*home.player->object);
        KeepAcrossScenes(*home.hub().object);
        UseSceneFiles(*home.world);
        home.hub().SetCurrentLocation("Level03");
        home.hub().difficulty = DifficultyType::Hard;
        rt::LoadScene("Level03");
        Play(0.5f);
        rt::DestroyNow(TheHero::object.Get()); // nobody is hunted meanwhile
    };
    // Works on whatever is nearest to the point: blows on a node, one item out of a closed box, a
    // shot at an enemy. The node and the box must exist, while a missing enemy is passed over. The
    // number of blows is an upper limit, as a node that is used up ends them early.
    const auto act = [&](Vec3 where, int blows) {
        auto* node = Nearest<ResourceNode>(where, [](const ResourceNode& n) { return n.CanInteract(); });
        for (int i = 0; i < blows && node->CanInteract(); ++i)
            node->ApplyIteraction();
        auto* box = Nearest<BoxTrigger>(where, [](const BoxTrigger& b) { return b.firstCheck && !b.isLoot; });
        // A searched box is no longer wanted by the search above, so a second act at the same
        // point opens another one.
        box->firstCheck = false;
        ItemList items = box->items();
        for (ItemPtr& item : items)
            if (item) {
                // Moves the first item to the bag and leaves its slot empty. The list is a copy,
                // so the box only changes with SetItems below.
                InventoryManager::AddItem(std::exchange(item, nullptr));
                break;
            }
        box->SetItems(items);
        if (auto* enemy = Nearest<BaseCharacterController>(
                where, [](const BaseCharacterController& c) { return c.object->Tag() == "Enemy"; }))
            enemy->TakeDamage({9, DamageType::Shoot, "Player"});
    };
    rt::Random::Seed(11);
    enter();
    act({-18, 0, -12}, 2);
    act({18, 0, -12}, 9);
    Play(120);
    Saver().SaveLocation("");
    Device::Save();
    const std::string left = State();
    act({-15, 0, 14}, 3);
    act({-18, 0, -12}, 9);
    const std::string first = State();

    home.Restart();
    enter();
    EXPECT_EQ(State(), left);
    act({-15, 0, 14}, 3);
    act({-18, 0, -12}, 9);
    EXPECT_EQ(State(), first);
}
