// The town as it ships: its ways, and that all of it comes back as it was left.
#include "app/in_place.hpp"
#include "building/anothers_wall_object.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "core/player_death.hpp"
#include "core/the_hero.hpp"
#include "crafting/repair_ui.hpp"
#include "enemies/bot_spawn.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "enemies/spawn_controller.hpp"
#include "hero/dangers.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "hero/tap_to_walk.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/generator_selection.hpp"
#include "items/inventory_manager.hpp"
#include "locations/broken_containers.hpp"
#include "locations/doors/card_access_object.hpp"
#include "locations/location_saver_loader.hpp"
#include "locations/pick_up_object.hpp"
#include "locations/town/roof.hpp"
#include "locations/town/short_cut.hpp"
#include "locations/traps/electric_trap_object.hpp"
#include "locations/traps/explosive_trap_controller.hpp"
#include "locations/traps/fan_generator.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/guide/nearby.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/render.hpp"
#include "worldmap/arrow_to.hpp"

using namespace game;
using namespace rt;

namespace {

// Every test here starts from a fresh entry into the town, and the helpers find things in the
// scene by path. They look up anew on each call, so a test can use them again after a return, when
// the old references no longer count.
struct Town : InPlace {
    void SetUp() override { Enter(); }
    void Enter() {
        Visit("Taun_City", 0.3f);
        ASSERT_TRUE(TheHero::object);
    }
    void QuitAndReturn() {
        Quit();
        Enter();
    }
    // A path that ends short of its goal does not count, so a shut door gives false even where he
    // could walk part of the way.
    static bool Leads(Vec3 from, Vec3 to) { return FindPath(from, to).status == PathStatus::Complete; }
    // Cars are told apart by the unique name of the box above the rig, not by pointer, and sorted.
    // Lists taken on different visits can therefore be compared whatever order FindAll gives.
    static std::vector<std::string> Rigged(bool destroyed) {
        std::vector<std::string> cars;
        for (const auto* rig : FindAll<ExplosiveContainer>())
            if (rig->IsDestroyed == destroyed)
                cars.push_back(rig->object->GetInParents<BoxTrigger>()->uniqueName());
        std::ranges::sort(cars);
        return cars;
    }
    // The part before the first slash names a root and the rest is a path below it:
    // "Inside/Safe/Open" looks up "Inside", then "Safe/Open". The path must exist, since what is
    // found is dereferenced at once.
    static Object& At(const std::string& path) { // inactive ones too
        Object* root = FindObject(path.substr(0, path.find('/')));
        return path.find('/') == path.npos ? *root : *root->FindPath(path.substr(path.find('/') + 1));
    }
    // The component may sit on the named object or below it, and an inactive one is found as well.
    // Checks that something is hidden depend on that.
    template<class T> static T& The(const char* path) { return *At(path).GetInChildren<T>(true); }
};

// Pairs of points on both sides of an obstacle, with one point in the bank. The planks' pair lies
// 3.4 units apart, the bus's pair 6.
constexpr Vec3 kBeforePlanks{-14, 0, -8.6f}, kBehindPlanks{-14, 0, -5.2f}, kBeforeBus{0, 0, -10},
    kBehindBus{0, 0, -4}, kBank{13.5f, 0, 9};

} // namespace

TEST_F(Town, ThreeWaysLeadInAndTwoHaveToBeOpened) {
    const Vec3 start = TheHero::object->transform.Position();
    EXPECT_TRUE(Leads(start, kBank)) << "past the live wire";
    // Straight through, the pairs are 3.4 and 6 units apart, so a path of more than 15 means that
    // he has to go round by another way.
    const auto round = [](Vec3 from, Vec3 to) { return FindPath(from, to).Length() > 15; };
    EXPECT_TRUE(round(kBeforePlanks, kBehindPlanks));
    EXPECT_TRUE(round(kBeforeBus, kBehindBus));
    // The chest has to hold the very card that the door asks for, and be reachable while that door
    // is shut, or nobody could get to the cabinets.
    EXPECT_TRUE(
        The<BoxTrigger>("Inside/ShopChest").Holds(The<BunkerCardAccessDoor>("PharmacyDoor").AccessCard));
    const Vec3 shop = At("Inside/ShopChest").transform.Position(), cabinets{-14, 0, 12};
    EXPECT_TRUE(Leads(start, shop + Vec3(0, 0, -0.9f)));
    EXPECT_FALSE(Leads(start, cabinets)) << "the card's door is shut";
    The<BunkerCardAccessDoor>("PharmacyDoor").OpenDoor();
    Play(0.3f);
    EXPECT_TRUE(Leads(start, cabinets));
    auto& planks = The<AnothersWallObject>("WestWay/Planks");
    // The count is copied before the first blow, so the loop strikes as often as was needed at the
    // start, even if the blows change HitCount.
    for (int hits = planks.HitCount; hits > 0; --hits)
        planks.ApplyIteraction();
    // Nothing opens the short cut by a call here: that he stands at the bus for a second has to be
    // enough to clear the way.
    TheHero::object->Get<NavAgent>()->Warp({0, 0, -9});
    Play(1);
    EXPECT_FALSE(round(kBeforePlanks, kBehindPlanks));
    EXPECT_FALSE(round(kBeforeBus, kBehindBus));
}

TEST_F(Town, ALockerThatSticksOutOfTheWallIsNotSearchedFromTheStreet) {
    for (const auto* enemy : FindAll<EnemyCharacterController>())
        enemy->object->SetActive(false);
    Object& locker = *FindObject("PoliceStation")->FindPath("Locker");
    auto& hero = *TheHero::object;
    // The spot is moved to walkable ground within 1 unit. There has to be some, as the result is
    // dereferenced.
    hero.Get<NavAgent>()->Warp(*NearestWalkable(locker.transform.Position() + Vec3(1.2f, 0, 0.2f), 1));
    Play(0.5f);
    const Vec3 off = hero.transform.Position() - locker.transform.Position();
    // The move to walkable ground may have shifted him, so this makes sure he is still on the
    // street side and close. The wanted offset is about 1.22 long, just under the limit of 1.3;
    // from farther off the next check would prove nothing.
    ASSERT_TRUE(off.x > 0.7f && glm::length(off) < 1.3f) << off.x << ", " << off.z;
    EXPECT_NE(hero.Get<HeroWork>()->interactionTarget.Get(), &locker);
    // The counterpart: from the other side the same locker does become his target, so it was the
    // place that ruled it out before.
    hero.Get<NavAgent>()->Warp(locker.transform.Position() + Vec3(0, 0, 0.9f));
    Play(0.5f);
    EXPECT_EQ(hero.Get<HeroWork>()->interactionTarget.Get(), &locker) << "inside he gets at it";
}

TEST_F(Town, WhatTheBarsGuardIsNotTakenThroughTheWall) {
    for (const auto* enemy : FindAll<EnemyCharacterController>())
        enemy->object->SetActive(false);
    const Vec3 table = At("PoliceStation/Table").transform.Position();
    // Puts him on walkable ground near the point, gives him half a second to choose a target, and
    // tells whether that is a blueprint. No target at all counts as no.
    const auto meansIt = [&](Vec3 from) {
        TheHero::object->Get<NavAgent>()->Warp(*NearestWalkable(from, 1));
        Play(0.5f);
        const Object* target = TheHero::object->Get<HeroWork>()->interactionTarget.Get();
        return target && target->Name().starts_with("Blueprint");
    };
    EXPECT_FALSE(meansIt(table + Vec3(0, 0, 1))) << "right behind the house";
    EXPECT_FALSE(meansIt(table + Vec3(1.2f, 0, -0.25f))) << "right beside it";
    // As far from the table as the first spot, but on the opposite side. That he means it from
    // here shows that distance was not what stopped him there.
    EXPECT_TRUE(meansIt(table - Vec3(0, 0, 1)));
}

TEST_F(Town, WalkingByHimselfHeKeepsClearOfTheWiredBus) {
    for (auto* visitor : FindAll<BotSpawn>())
        visitor->spawned = true; // a gunman would hold him up
    for (const auto* enemy : FindAll<EnemyCharacterController>())
        enemy->object->SetActive(false);
    auto& bus = *FindFirst<ShortCut_TaunCity>();
    auto& hero = *TheHero::object;
    // Each walk sets out from the same spot west of the bus and has 8 seconds. It counts as done
    // if he ends within 1 unit of the goal.
    const auto walk = [&](Vec3 to) {
        hero.Get<NavAgent>()->Warp({-4.5f, 0, -9});
        Play(0.2f);
        hero.Get<PlayerMovementController>()->MoveTo(to, 0.1f);
        Play(8);
        return glm::distance(hero.transform.Position(), to) < 1;
    };
    // The straight line to this goal runs through {0, 0, -9}, the very spot he must not walk to in
    // the next check.
    EXPECT_TRUE(walk({4.5f, 0, -9})) << "around it";
    EXPECT_FALSE(walk({0, 0, -9}));
    // Asked after both walks: neither the way round nor the refused goal may have set the bus off.
    EXPECT_FALSE(bus.IsOpen());
    bus.OpenShortCut();
    // Same start and same goal as the walk that failed, so only the bus can have kept him away.
    EXPECT_TRUE(walk({0, 0, -9})) << "it has blown up";
}

TEST_F(Town, WalkingByHimselfHeGoesRoundTheStakes) { // three stood on his way to the pharmacy
    // With these out of the way, a loss of health can be put down to the stakes.
    for (const char* harm : {"Infected", "WestWay/Pipes"})
        At(harm).SetActive(false);
    for (auto* visitor : FindAll<BotSpawn>())
        visitor->spawned = true;
    auto& hero = *TheHero::object->Get<PlayerMainCharacterController>();
    const int health = hero.Health;
    const Vec3 within{-14, 0, -5.5f}, pharmacy{-14, 0, 6};
    // Both directions are walked, since a path that is clear one way says nothing about the one
    // planned from the other end.
    for (const auto& [from, to] : {std::pair(within, pharmacy), {pharmacy, within}}) {
        hero.object->Get<NavAgent>()->Warp(from);
        Play(0.2f);
        hero.object->Get<PlayerMovementController>()->MoveTo(to, 0.1f);
        Play(8);
        EXPECT_LT(glm::distance(hero.object->transform.Position(), to), 0.5f);
        EXPECT_EQ(hero.Health, health);
    }
}

TEST_F(Town, FromEachSideHeIsLedRoundTheLiveWiresPuddleAndToTheWire) {
    // The other dangers near this way are switched off, so that the health check speaks for the
    // wire and its puddle.
    for (const char* harm : {"Infected", "Checkpoint", "EastWay/Sewer"})
        At(harm).SetActive(false);
    for (auto* visitor : FindAll<BotSpawn>())
        visitor->spawned = true;
    auto& hero = *TheHero::object->Get<PlayerMainCharacterController>();
    Object& wire = At("EastWay/Wire");
    const Vec3 west{8, 0, -9}, besideIt{10.85f, 0, -9}, south{12.5f, 0, -10.5f}, east{16, 0, -9},
        inside{12.5f, 0, -6};
    const int health = hero.Health;
    const auto setOut = [&](Vec3 from) {
        hero.object->Get<NavAgent>()->Warp(from);
        Play(0.4f);
    };
    // Each pair is used twice: first he walks past the wire to the goal, then he sets out again
    // from the same place for the wire itself.
    for (const auto& [from, to] : {std::pair(west, inside),
                                   {besideIt, inside},
                                   {besideIt, east},
                                   {south, inside},
                                   {east, west},
                                   {inside, west}}) {
        SCOPED_TRACE(testing::Message() << from.x << ", " << from.z << " to " << to.x << ", " << to.z);
        setOut(from);
        hero.object->Get<PlayerMovementController>()->MoveTo(to, 0.1f);
        Play(8);
        EXPECT_LT(glm::distance(hero.object->transform.Position(), to), 0.5f);
        setOut(from);
        GoTo(wire);
        Play(8);
        // The window shows only once he has got to the wire. It is hidden again at once, or the
        // next round would find it open and pass without his arriving.
        EXPECT_TRUE(RepairUI::Instance->window->shown);
        RepairUI::Instance->window->Hide();
        EXPECT_EQ(hero.Health, health);
    }
    OffScreenIndicator& arrow = *FindFirst<ArrowTo>()->arrow;
    // The target is set before he is put down, so the time played in setOut is there for the arrow
    // to work out its way.
    arrow.target = At("Inside/BankTable");
    setOut({5, 0, -9});
    ASSERT_TRUE(arrow.along);
    EXPECT_TRUE(IsSafe(*arrow.along)) << "the arrow leads round it too";
}

TEST_F(Town, TheStoryLeadsToNoWiredCar) {
    BoxTrigger& car = *FindFirst<ExplosiveContainer>()->object->GetInParents<BoxTrigger>();
    // Now the car surely holds what is asked for, so if it is not named, that is because it is
    // wired and not because it is empty. Another box or none at all are both fine as answers.
    car.AddItem(ItemName::Weapons_Axe);
    EXPECT_NE(Nearby::Holding({{ItemName::Weapons_Axe, 1}}), car.object);
    // With all other boxes off, the wired car is the only one left to suggest, and the answer has
    // to be none.
    for (const auto* box : FindAll<BoxTrigger>())
        if (box != &car)
            box->object->SetActive(false);
    EXPECT_EQ(Nearby::Unsearched(), nullptr);
}

TEST_F(Town, NothingThatATaskAsksForLiesInAWiredCar) {
    const std::vector<BoxTrigger*> boxes = Boxes();
    // Without a fair number of boxes the counts below would be zero for an empty list too, and
    // prove nothing.
    EXPECT_GT(boxes.size(), 5u);
    for (const auto* rig : FindAll<ExplosiveContainer>())
        EXPECT_EQ(std::ranges::count(boxes, rig->object->GetInParents<BoxTrigger>()), 0);
}

TEST_F(Town, AllIsAsItWasLeftAlsoAfterAKill) {
    ASSERT_EQ(Rigged(false).size(), 3u);
    // One of the three cars goes off and two stay rigged, so the return has to keep both states
    // apart.
    FindFirst<ExplosiveContainer>()->StartCountdown();
    Play(2);
    const auto gone = Rigged(true), ticking = Rigged(false);
    ASSERT_EQ(gone.size(), 1u);

    auto& planks = The<AnothersWallObject>("WestWay/Planks");
    for (int hits = planks.HitCount; hits > 0; --hits)
        planks.ApplyIteraction();
    // Cabinet1 is smashed and Cabinet2 left whole: after the return the loot box of the first must
    // be showing and that of the second still hidden.
    auto& smashed = The<DestructibleContainerObject>("Inside/Cabinet1");
    for (int hits = smashed.HitCount; hits > 0; --hits)
        smashed.ApplyIteraction();
    // Empty cells are null entries in items(), so only the filled ones are counted.
    const auto things = [] {
        return std::ranges::count_if(The<BoxTrigger>("Inside/Cabinet2").items(),
                                     [](const ItemPtr& item) { return item != nullptr; });
    };
    const auto loot = things();
    EXPECT_GT(loot, 0);
    // Looked up on each call, because the object found before leaving is not the one that stands
    // there after the return.
    const auto hidden = [] { return The<GeneratorSelection>("Niche").CurrentLoot->object; };
    const std::string kind = hidden()->Name();
    EXPECT_FALSE(hidden()->Active());
    The<ElectricTrapObject>("EastWay/Wire").Repaired();
    The<FanGenerator>("Ventilation").Repaired();
    FindFirst<TaunCity_RoofHide>()->HideRoof();
    FindFirst<ShortCut_TaunCity>()->OpenShortCut();

    // The second round changes nothing in between, so it shows that what was loaded is also saved
    // again and not lost on the next leaving.
    for (int visit = 0; visit < 2; ++visit) {
        SCOPED_TRACE(visit);
        QuitAndReturn();
        EXPECT_TRUE(LocationSaverLoader::Instance->Loaded);
        EXPECT_EQ(Rigged(true), gone);
        EXPECT_EQ(Rigged(false), ticking);
        EXPECT_TRUE(The<AnothersWallObject>("WestWay/Planks").IsBroken());
        EXPECT_FALSE(The<MeshRenderer>("WestWay/Planks/Models/Whole").object->Active());
        EXPECT_TRUE(The<BoxTrigger>("Inside/Cabinet1").object->Active());
        EXPECT_FALSE(The<BoxTrigger>("Inside/Cabinet2").object->Active());
        EXPECT_EQ(things(), loot);
        EXPECT_EQ(hidden()->Name(), kind);
        EXPECT_FALSE(hidden()->Active());
        // The tag is how a repaired wire is known: it reads the same after a repair by hand in
        // TheHeroBreaksRepairsAndSetsOff.
        EXPECT_EQ(The<ElectricTrapObject>("EastWay/Wire").object->Tag(), "Untagged");
        EXPECT_TRUE(The<FanGenerator>("Ventilation").isOpen);
        EXPECT_EQ(FindAll<TaunCity_RoofHide>().size(), 5u);
        // One roof was hidden before leaving, so exactly one of the five may come back open.
        EXPECT_EQ(
            std::ranges::count_if(FindAll<TaunCity_RoofHide>(), [](auto* roof) { return roof->IsOpen; }), 1);
        EXPECT_FALSE(At("Roofs/Flat").Active());
        EXPECT_TRUE(FindFirst<ShortCut_TaunCity>()->IsOpen());
        EXPECT_FALSE(At("Shortcut/Bus").Active());
    }
}

TEST_F(Town, WhoIsShutInWithTheGasFindsTheCardsDoorOpenAgain) {
    const auto open = [] { return The<BunkerCardAccessDoor>("PharmacyDoor").IsOpen(); };
    // Being near the room is not enough: four seconds outside its wall must leave the door shut.
    TheHero::object->Get<NavAgent>()->Warp(*NearestWalkable({-9.2f, 0, 12}, 1)); // outside, along its wall
    Play(4);
    EXPECT_FALSE(open());
    The<BunkerCardAccessDoor>("PharmacyDoor").OpenDoor();
    const Vec3 fan = At("Ventilation").transform.Position();
    // The door was opened just above; going in to the fan has to shut it within half a second.
    TheHero::object->Get<NavAgent>()->Warp(*NearestWalkable(fan, 2));
    Play(0.5f);
    EXPECT_FALSE(open());
    QuitAndReturn();
    EXPECT_TRUE(open());

    std::string told;
    // Only the latest message is kept, so each round below compares the last thing said. The
    // listener writes to a local variable and therefore has to be removed before the test ends.
    const int listens = News::Urgent.Add([&](const std::string& text) { told = text; });
    for (const char* hears : {"Gas! I have to get the fans going. The door has shut behind me",
                              "Gas! I have to get the fans going"}) { // it has opened: he comes once more
        TheHero::object->Get<NavAgent>()->Warp(*NearestWalkable(fan, 2));
        Play(2.5f);
        EXPECT_EQ(told, hears);
        // He has to leave before the second round, as the message comes when he enters. By then
        // the door no longer shuts behind him, and the words about it fall away.
        TheHero::object->Get<NavAgent>()->Warp(*NearestWalkable({-9.2f, 0, 12}, 1));
        Play(2);
    }
    News::Urgent.Remove(listens);
}

// The seed is set before the town is entered, because the loot behind the wall is drawn while it
// loads. After Town::SetUp it would come too late.
struct TownByChance : Town, testing::WithParamInterface<std::uint64_t> {
    void SetUp() override {
        Random::Seed(GetParam());
        Town::SetUp();
    }
};
INSTANTIATE_TEST_SUITE_P(ChestOrSupplies, TownByChance, testing::Values(1, 4));

TEST_P(TownByChance, WhatAWallHidesIsThereWhenItFallsOnALaterVisit) {
    // Keeps the cells' order, so the comparison further down also notices things that have only
    // changed places.
    const auto things = [] {
        std::vector<ItemName> ids;
        for (const ItemPtr& item : The<GeneratorSelection>("Niche").CurrentLoot->items())
            if (item)
                ids.push_back(item->ID());
        return ids;
    };
    const auto loot = things();
    EXPECT_FALSE(loot.empty());
    // First visit: the wall stands. Second: it is broken and the box searched. Third: no blow
    // falls, so a broken wall and a searched box can only come from what was saved.
    for (const bool falls : {false, true, false}) { // at a visit, and stays down
        Random::Seed(falls ? 1 : 2);                // another choice, if there were one
        QuitAndReturn();
        auto& wall = The<AnothersWallObject>("Niche");
        for (int hits = falls ? wall.HitCount : 0; hits > 0; --hits)
            wall.ApplyIteraction();
        const auto& box = *The<GeneratorSelection>("Niche").CurrentLoot;
        // The box shows exactly when the wall is down, on all three visits.
        EXPECT_EQ(box.object->Active(), wall.IsBroken());
        if (falls) {
            box.object->Get<ContainerObject>()->ApplyIteraction();
            Play(4); // the slower of the two takes three seconds
        }
        // firstCheck stays true until the box is searched: true on the first visit, false on the
        // second, and still false on the third.
        EXPECT_EQ(box.firstCheck, !wall.IsBroken()) << "searched, he needn't come back to it";
        EXPECT_EQ(box.uniqueName(), "Taun_Niche");
        EXPECT_EQ(things(), loot);
    }
}

TEST_F(Town, TheHeroBreaksRepairsAndSetsOff) {
    At("Infected").SetActive(false);
    auto& hero = *TheHero::object->Get<PlayerMainCharacterController>();
    // Puts him beside the thing, waits for him to pick it as his target, then holds the action for
    // the given seconds. The pause after letting go lets the work finish before the result is
    // checked.
    const auto use = [&](const Object& thing, Vec3 from, float seconds) {
        hero.object->Get<NavAgent>()->Warp(thing.transform.Position() + from);
        Play(0.5f);
        EXPECT_EQ(hero.Work().interactionTarget, &thing) << thing.Name();
        hero.Interact();
        Play(seconds);
        hero.StopInteract();
        Play(1.5f);
    };
    // The tools are for the planks, the cabinet and the safe; the wire, tape and transistors are
    // what the repair of the live wire uses.
    for (const ItemName item : {ItemName::Weapons_Axe, ItemName::Weapons_Pickaxe})
        InventoryManager::AddItem(NewItem(item));
    InventoryManager::AddItem(NewItem(ItemName::Resources_Wire, 1));
    InventoryManager::AddItem(NewItem(ItemName::Resources_InsulatingTape, 1));
    InventoryManager::AddItem(NewItem(ItemName::Resources_Transistor, 2));

    use(At("WestWay/Planks"), {0, 0, -0.8f}, 12);
    EXPECT_TRUE(The<AnothersWallObject>("WestWay/Planks").IsBroken());
    use(At("Inside/BankCabinet"), {0, 0, -0.8f}, 12);
    EXPECT_TRUE(At("Inside/BankCabinet/Inside").Active());
    use(At("Inside/Safe"), {0, 0, -0.9f}, 14);
    EXPECT_TRUE(At("Inside/Safe/Open").Active());

    // One second is enough here, since the action only opens the repair window and the repair is
    // then made through it.
    use(At("EastWay/Wire"), {-0.8f, 0, 0}, 1);
    ASSERT_TRUE(RepairUI::Instance && RepairUI::Instance->CanRepair());
    RepairUI::Instance->Repair();
    EXPECT_EQ(At("EastWay/Wire").Tag(), "Untagged");

    auto& car = *FindFirst<ExplosiveContainer>();
    hero.object->Get<NavAgent>()->Warp(car.object->transform.Position() +
                                       car.object->transform.Right() * 1.4f);
    Play(0.5f);
    EXPECT_NE(hero.Work().interactionTarget, car.object) << "the hand leaves it alone";
    // He does not choose the car by himself, so the work is started on it directly.
    hero.Work().Use(car);
    Play(2);
    hero.object->Get<NavAgent>()->Warp({0, 0, -20});
    // Health is read once he is far away, so the check covers the blast and not what happened
    // beside the car.
    const int health = hero.Health;
    Play(8);
    EXPECT_TRUE(car.IsDestroyed) << "the fuse burns on";
    EXPECT_EQ(hero.Health, health);
}

TEST_F(Town, TheRiftOpensOnceAlsoWhenTheProgramIsKilled) {
    const auto infected = [] { return FindAll<EnemyCharacterController>().size(); };
    const std::size_t before = infected();
    const auto comeBy = [this](Vec3 spot) {
        TheHero::object->Get<NavAgent>()->Warp(spot);
        Play(0.5f);
    };
    // Neither spot may call anyone. The second is only about 1.4 units from the one that does,
    // which pins down where the rift begins to answer.
    for (const Vec3 onHisWayOut : {Vec3(0, 0, 20), Vec3(-3.5f, 0, 17.5f)}) {
        comeBy(onHisWayOut);
        EXPECT_EQ(infected(), before);
    }
    const Vec3 near{-4.5f, 0, 18.5f};
    comeBy(near);
    EXPECT_EQ(infected(), before + 3);
    // Saved and then killed without a proper leaving: the three who came must be in that save, and
    // so must the fact that the rift has opened.
    Device::Save();
    Kill();
    Enter();
    EXPECT_EQ(infected(), before + 3);
    // The same spot again, after loading: the count must not grow to six.
    comeBy(near);
    EXPECT_EQ(infected(), before + 3);
}

// Those who drift off from where he fell stood in the stakes and before the turrets: wounded, they came for
// him from the other end of the town as soon as he was back for his things.
TEST_F(Town, NobodyIsWoundedWhereHeWaitsForTheFallen) {
    for (const Vec3 fell : {Vec3(0, 0, 8), Vec3(1, 0, 13), Vec3(6, 0, 8), Vec3(14, 0, 9), Vec3(18, 0, -2)}) {
        // The infected are then set straight on their StartPosition instead of being waited for,
        // so that a second is enough to show whether the place hurts them.
        HeroFell(*NearestWalkable(fell, 1));
        for (const auto* infected : FindAll<EnemyCharacterController>())
            infected->object->Get<NavAgent>()->Warp(infected->StartPosition);
        Play(1);
        for (const auto* infected : FindAll<EnemyCharacterController>())
            EXPECT_FALSE(infected->object->Get<EnemyMovementController>()->HasTakenDamage)
                << infected->object->Name() << " " << fell.x << " " << fell.z;
        // The next fall starts from a newly entered town, not from the places given out by this
        // one.
        QuitAndReturn();
    }
}

// He goes round what would hurt him: they had left only the straight way.
TEST_F(Town, NobodyIsNearWhoWalksBackToHisThings) {
    for (auto* visitor : FindAll<BotSpawn>())
        visitor->spawned = true;
    const Vec3 fell{-1, 0, 9}, besideTheDetour{26, 0, -15};
    const auto infected = FindAll<EnemyCharacterController>();
    // One is placed by hand beside the way round before the hero falls, so HeroFell has to deal
    // with somebody who waits there.
    infected.front()->StartPosition = besideTheDetour;
    HeroFell(fell);
    const Object& hero = *TheHero::object;
    ASSERT_TRUE(hero.Get<PlayerMovementController>()->MoveTo(fell, 0.1f));
    // The distance is taken every quarter of a second, 60 times in all, and to the places where
    // they wait, not to where they happen to be.
    for (float time = 0; time < 15; time += 0.25f) {
        Play(0.25f);
        for (const auto* one : infected)
            ASSERT_GT(glm::distance(one->StartPosition, hero.transform.Position()),
                      one->object->Get<EnemyMovementController>()->SearchRange + 2);
    }
    // Unless he arrives, the distances would have been measured on only a part of the way.
    EXPECT_LT(glm::distance(hero.transform.Position(), fell), 1);
}

// One on top of the garden bed could be neither reached nor struck, and the town would never be cleared.
TEST_F(Town, WhomThePoliceSirenCallsHeCanReach) {
    const Vec3 here = TheHero::object->transform.Position();
    // A fixed seed makes the 40 calls the same on each run, so a failure can be repeated.
    Random::Seed(1);
    for (int i = 0; i < 40; ++i) {
        Object* called = At("PoliceStation/Yard1").Get<SpawnController>()->SpawnRandomMonster();
        ASSERT_TRUE(called);
        // Walkable ground close by is not enough, as the top of an obstacle may be walkable too:
        // there must also be a whole path to it from where the hero starts.
        const auto ground = NearestWalkable(called->transform.Position(), 0.5f);
        EXPECT_TRUE(ground && Leads(here, *ground));
        // Removed at once, so that those called before do not pile up in the yard during the 40
        // rounds.
        DestroyNow(called);
    }
}

TEST_F(Town, ThePoliceStationShutsHimInAndPaysForIt) {
    const Vec3 start = TheHero::object->transform.Position(), hall{-22.6f, 0.07f, -14.4f},
               armoury{-18.4f, 0.07f, -15.5f};
    auto blueprints = [] { return FindAll<LootableObject>().size(); };
    ASSERT_EQ(blueprints(), 1u);
    ASSERT_TRUE(Leads(start, hall));
    EXPECT_FALSE(Leads(start, armoury));
    const std::size_t before = FindAll<EnemyCharacterController>().size();
    // Entering the hall is what sets off the alarm: the way out shuts, three enemies come and the
    // light goes on.
    TheHero::object->Get<NavAgent>()->Warp(hall);
    Play(1);
    EXPECT_FALSE(Leads(start, hall));
    EXPECT_EQ(FindAll<EnemyCharacterController>().size(), before + 3);
    EXPECT_TRUE(At("PoliceStation/AlarmLight").Active());
    // All six points must lie within 0.2 of walkable ground, or somebody placed there could not
    // walk.
    for (const char* point : {"Wait1", "Wait2", "Wait3", "Yard1", "Yard2", "Yard3"})
        EXPECT_TRUE(NearestWalkable(At(std::string("PoliceStation/") + point).transform.Position(), 0.2f))
            << point;
    // He leaves and comes in again while the alarm is on, which must not call three more. The 21
    // seconds then outlast it, and both the way out and the armoury open.
    TheHero::object->Get<NavAgent>()->Warp(start);
    Play(0.5f);
    TheHero::object->Get<NavAgent>()->Warp(hall);
    Play(21);
    EXPECT_EQ(FindAll<EnemyCharacterController>().size(), before + 3) << "once a visit";
    EXPECT_TRUE(Leads(start, hall));
    EXPECT_TRUE(Leads(start, armoury));
    EXPECT_FALSE(At("PoliceStation/AlarmLight").Active());
    QuitAndReturn();
    ASSERT_EQ(blueprints(), 1u);
    // The blueprint was not taken, so it is there again on this visit, and he has to sit out the
    // alarm once more to get at it.
    TheHero::object->Get<NavAgent>()->Warp(hall);
    Play(21);
    // The enemies are cleared away so that none can interrupt him while he fetches the blueprint.
    for (EnemyCharacterController* enemy : FindAll<EnemyCharacterController>())
        Destroy(enemy->object);
    Play(0.5f);
    TheHero::Get<HeroWork>()->Use(*FindAll<LootableObject>()[0]);
    Play(6);
    EXPECT_EQ(blueprints(), 0u) << "it lies on a table, within reach";
}
