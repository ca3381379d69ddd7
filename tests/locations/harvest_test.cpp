// What the hero gathers: blow by blow, thing by thing, search by search.
#include "characters/resource_controller.hpp"
#include "core/hints.hpp"
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "effects/floating_text_controller.hpp"
#include "hud/status.hpp"
#include "inventory/bag_window.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/box_window.hpp"
#include "inventory/trigger_range_handler.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "locations/broken_containers.hpp"
#include "locations/bunker_glass_container_controller.hpp"
#include "locations/hinted_pick_up.hpp"
#include "locations/i_mechanism.hpp"
#include "locations/interaction_progress_ui.hpp"
#include "locations/location_settings.hpp"
#include "locations/mining_object.hpp"
#include "locations/pine_tree_object.hpp"
#include "locations/tree_felling.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/particles.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/format.hpp"

using namespace rt;
using namespace game;

// Adds to the bag fixture a location and a hero, and the helpers that place things, strike them
// and read what was gained. Loot goes into the real bag, so room in it decides many of the
// outcomes.
class HarvestTest : public BagWindow {
protected:
    Object* hero = nullptr;

    void SetUp() override {
        BagWindow::SetUp();
        // LocationSettings::Instance holds the lists of interactables and enemies that some tests
        // count, so it is made before anything is placed.
        Create("Location").Add<LocationSettings>();
        hero = &Create("Somebody");
        hero->SetTag("Player");
    }
    // Makes a bare object with the "Resource" tag and adds the component last, so tag and position
    // are already there when it arrives. Tests later read the tag to see whether a thing can still
    // be gathered.
    template<class T> T& Stand(const char* name, Vec3 at = Vec3(0)) {
        Object& thing = Create(name);
        thing.SetTag("Resource");
        thing.transform.SetPosition(at);
        return thing.Add<T>();
    }
    template<class T> T& Node(ItemName loot, std::uint32_t count, int hits) {
        T& node = Stand<T>("Node");
        node.LootItem = loot, node.LootCount = count, node.HitCount = hits;
        return node;
    }
    // As the hero's search does before he acts.
    static void Use(IInteractable& thing) {
        // The order matters. The reset drops an earlier answer about room, the check asks the bag
        // again, and the action then goes by that answer.
        thing.ResetInventoryCheck();
        thing.CheckInventory();
        thing.ApplyIteraction();
    }
    // Leaves room for that many of the item.
    void FillBagBut(ItemName item, std::uint32_t room) {
        // The quick slots are filled too, since loot could otherwise land there and the room would
        // be larger than asked for.
        ItemCollectionBase& quick = collection("Skillbar");
        for (std::uint32_t i = 0; i < quick.Size(); ++i)
            quick.SetItem(i, Some(ItemName::Weapons_Bat));
        bag().Clear();
        const std::uint32_t stack = Some(item)->maxStackSize;
        // Counting from 1 leaves one slot without a bat. That slot alone decides how much of the
        // item still fits.
        for (std::uint32_t i = 1; i < bag().AllItems().size(); ++i)
            Give(ItemName::Weapons_Bat);
        // Tops up the free slot to the wanted remainder: with a stack of 20 and room for 3 it gets
        // 17. When room equals a whole stack, the slot stays empty.
        if (room < stack)
            Give(item, stack - room);
        // Proves the setup from both sides: room fits and room + 1 does not. Zero is let off the
        // first check. A failed ASSERT leaves only this helper, and the calling test runs on.
        ASSERT_TRUE(InventoryManager::CanAddItem(ItemAmountRow{item, room}) || room == 0);
        ASSERT_FALSE(InventoryManager::CanAddItem(ItemAmountRow{item, room + 1}));
    }
    // Joins the feed's lines in order, each closed by a semicolon, so one comparison covers the
    // texts, their number and their order.
    std::string Gains() {
        std::string lines;
        for (const StatusFeed::Line& line : Status::Instance->ItemInfo.List)
            lines += line.text + ";";
        return lines;
    }
};

TEST_F(HarvestTest, ARockGivesExperienceABlowAndItsLootWithTheLast) {
    auto& rubble = Create("Rubble");
    auto& rock = Node<MiningObject>(ItemName::Resources_Limestone, 5, 5);
    rock.ObjectReplace = rubble;
    // A Ref turns false once its object is destroyed, so it can be tested after the rock is gone,
    // where the plain reference could not.
    const Ref<Object> there = rock.object;
    for (int blow = 1; blow <= 5; ++blow) {
        // Checked before each blow, so the bag is seen empty up to and including the moment before
        // the fifth.
        EXPECT_EQ(Count(ItemName::Resources_Limestone), 0u);
        Use(rock);
        EXPECT_EQ(PlayerState::Instance->Experience, blow * 10);
    }
    Use(rock); // an animation that still runs
    EXPECT_EQ(PlayerState::Instance->Experience, 50);
    EXPECT_EQ(Count(ItemName::Resources_Limestone), 5u);
    EXPECT_EQ(Gains(), "+5 " + Some(ItemName::Resources_Limestone)->nameLocalize() + ";");
    // The "(Clone)" ending shows that a copy of the replacement was placed, not the original
    // moved.
    EXPECT_TRUE(FindObject("Rubble(Clone)"));
    Run(0.1f);
    EXPECT_FALSE(there);
}

TEST_F(HarvestTest, OnlyWhatHasRoomIsTaken) {
    FillBagBut(ItemName::Resources_PineLogs, 3);
    // Five logs meet room for three: the blow counts, three are taken and the feed names the
    // three, not the five.
    Use(Node<PineTreeObject>(ItemName::Resources_PineLogs, 5, 1));
    const std::string name = Some(ItemName::Resources_PineLogs)->nameLocalize();
    EXPECT_EQ(Gains(), "+3 " + name + ";");
    auto& next = Node<PineTreeObject>(ItemName::Resources_PineLogs, 5, 1);
    Use(next);
    EXPECT_EQ(next.HitCount, 1); // refused
    EXPECT_EQ(PlayerState::Instance->Experience, 10);
    // The bag is now full. Unlike the pine before it, this kind does not refuse the blow: it gives
    // its 10 experience and reports a gain of 0.
    Use(Node<CuttingObject>(ItemName::Resources_PineLogs, 5, 1)); // falls all the same
    EXPECT_EQ(PlayerState::Instance->Experience, 20);
    EXPECT_EQ(Gains(), "+3 " + name + ";+0 " + name + ";");
}

TEST_F(HarvestTest, ATreeFallsAwayFromTheHero) {
    // Three sides, the first with the hero 2 units higher. Height must not tilt the fall, so from
    // (-3, 2, 0) the tree goes towards (1, 0, 0).
    for (const Vec3 from : {Vec3(-3, 2, 0), Vec3(1, 0, 1), Vec3(0, 0, -2)}) {
        hero->transform.SetPosition(from);
        auto& tree = Node<PineTreeObject>(ItemName::Resources_PineLogs, 1, 1);
        tree.object->Add<ResourceController>();
        Object& model = Create("Model", tree.object);
        // The model starts beside "Fall", not under the pivot. Felling has to hang it on the
        // pivot, which is what the parent check below looks for.
        Object& pivot = Create("Pivot", &Create("Fall", tree.object));
        auto& felling = model.Add<TreeFelling>();
        felling.dirPointTransform = pivot;
        tree.ObjectDestroy = model;
        tree.TimeObjectDestroy = 2;
        const Ref<Object> standing = model;
        Use(tree);
        Run(0.1f);
        const Vec3 away = glm::normalize(Vec3(-from.x, 0, -from.z));
        // Both vectors have length 1, so a dot product above 0.999 means they differ by less than
        // about 2.6 degrees.
        EXPECT_GT(glm::dot(pivot.transform.Forward(), away), 0.999f);
        EXPECT_EQ(model.Parent(), &pivot);
        // Tag, CanInteract and the controller change at once, while the model is still falling, so
        // nobody can strike the tree again in the meantime.
        EXPECT_EQ(tree.object->Tag(), "Untagged");
        EXPECT_FALSE(tree.CanInteract());
        EXPECT_TRUE(tree.GetResourceController()->off);
        // With the 0.1 before, 2.1 seconds have passed, just beyond TimeObjectDestroy.
        Run(2);
        EXPECT_FALSE(standing);
    }
}

TEST_F(HarvestTest, RoomIsAskedForByItem) {
    FillBagBut(ItemName::Food_Berries, 1);
    auto& berries = Stand<PickUpObject>("Berries");
    auto& stone = Stand<PickUpObject>("Stone");
    berries.pickupItem = ItemName::Food_Berries, stone.pickupItem = ItemName::Resources_Limestone;
    berries.ResetInventoryCheck();
    EXPECT_TRUE(berries.CheckInventory());
    // No reset lies between the two checks, so the answer found for the berries must not be handed
    // on to the stone.
    EXPECT_FALSE(stone.CheckInventory()) << "the berries have room, it has none";
    // Acting after a refused check changes nothing: no line in the feed, and the stone can still
    // be picked up later.
    stone.ApplyIteraction();
    EXPECT_EQ(Gains(), "");
    EXPECT_TRUE(stone.CanInteract());
    berries.ApplyIteraction();
    // The object lingers for a moment after it is taken, so a second action in that time must not
    // pay out again.
    berries.ApplyIteraction();
    EXPECT_EQ(Gains(), "+1 Berry;");
    const Ref<Object> taken = berries.object;
    Run(1.1f);
    EXPECT_FALSE(taken);
}

TEST_F(HarvestTest, ABushKeepsStandingWithoutItsBerries) {
    auto& bush = Stand<BushObject>("Bush");
    bush.pickupItem = ItemName::Food_Berries;
    bush.BerryObject = Create("Berries", bush.object);
    int heard = 0;
    bush.PickedUp.Add([&] { ++heard; });
    Use(bush);
    // The second use finds the bush already picked. Berries, feed line and PickedUp each have to
    // come once.
    Use(bush);
    EXPECT_EQ(Count(ItemName::Food_Berries), 3u);
    EXPECT_EQ(Gains(), "+3 Berries;");
    EXPECT_EQ(heard, 1);
    // Only the berries' object goes. The bush itself is still read on the lines below, now without
    // its tag.
    Run(1.1f);
    EXPECT_FALSE(bush.BerryObject);
    EXPECT_EQ(bush.object->Tag(), "Untagged");
}

TEST_F(HarvestTest, SeedsComeFourTimesInTen) {
    // A fixed seed makes the draws the same on each run.
    Random::Seed(3);
    for (int i = 0; i < 200; ++i) {
        auto& wheat = Stand<WheatObject>("Wheat");
        wheat.pickupItem = ItemName::Resources_Wheat;
        // Without pickupSeeds the wheat stays where it is, so the same object can be used again
        // once the seeds are set.
        Use(wheat);
        EXPECT_TRUE(wheat.CanInteract()); // without seeds it is no plant
        wheat.pickupSeeds = ItemName::Resources_WheatGrains;
        Use(wheat);
        // Emptied each round, because 200 harvests could fill the bag and then seeds would be
        // missing for want of room, not by chance.
        bag().Clear();
    }
    const std::string gains = Gains(), seeds = "+1 Wheat grain;";
    int found = 0;
    for (auto at = gains.find(seeds); at != gains.npos; at = gains.find(seeds, at + 1))
        ++found;
    // 200 harvests at 0.4 make 80 on average with a spread of about 7, so 25 either way is over
    // three times the spread.
    EXPECT_NEAR(found, 80, 25);
}

TEST_F(HarvestTest, TheFirstLogEndsTheHintForGood) {
    Hints::Ask(Hint::WoodAndStone);
    auto& log = Stand<PineLogPickUpObject>("Log");
    log.pickupItem = ItemName::Resources_PineLogs;
    log.MaximumInteractionDistance = 2;
    auto& nearby = log.object->Add<SphereCollider>();
    nearby.trigger = true;
    Object& arrow = Create("Arrow", log.object);
    log.hintArrow = arrow;
    arrow.SetActive(false);
    hero->transform.SetPosition({5, 0, 0});
    hero->Add<SphereCollider>().trigger = true;
    Run(0.1f);
    // The trigger's radius is taken from MaximumInteractionDistance. At 5 the hero is outside it
    // and the arrow stays hidden, at 1.5 he is inside.
    EXPECT_EQ(nearby.radius, 2);
    EXPECT_FALSE(arrow.ActiveSelf());
    hero->transform.SetPosition({1.5f, 0, 0});
    Run(0.1f);
    EXPECT_TRUE(arrow.ActiveSelf());
    Use(log);
    Run(0.1f);
    EXPECT_FALSE(arrow.ActiveSelf());
    // The hint has to be remembered beyond this run, not just in the current world.
    Restart();
    EXPECT_TRUE(Hints::Done(Hint::WoodAndStone));
}

TEST_F(HarvestTest, TheFirstSearchTakesItsTimeAndMayBeBrokenOff) {
    auto& box = Stand<BoxTrigger>("Box");
    box.content = {{ItemName::Food_Water}};
    auto& chest = box.object->Add<ContainerObject>();
    chest.interactionType = InteractionType::Chest;
    chest.InteractionTime = 2;
    Run(0.1f);
    const auto bar = [] { return InteractionProgressUI::Instance->object->ActiveSelf(); };
    Use(chest);
    Run(1.5f);
    EXPECT_TRUE(bar());
    chest.BrakeInteraction();
    EXPECT_FALSE(bar());
    // 2.5 seconds after the first start. Had the broken-off search gone on counting, the box would
    // have opened at 2.
    Run(1);
    EXPECT_FALSE(box.InUse());
    EXPECT_FALSE(chest.IsCheked);
    Use(chest);
    // The new search begins from zero: still shut after 1.9 seconds, open after 2.1. The 1.5
    // seconds of the first try earn nothing.
    Run(1.9f);
    EXPECT_FALSE(box.InUse());
    Run(0.2f);
    EXPECT_TRUE(box.InUse());
    EXPECT_FALSE(box.firstCheck);
    EXPECT_FALSE(bar());
    box.UnUse();
    // No time runs between this use and the check, because a box searched once opens without the
    // wait.
    Use(chest);
    EXPECT_TRUE(box.InUse()); // at once
}

TEST_F(HarvestTest, ABoxClosesWhenTheHeroLeavesIt) {
    auto& box = Stand<BoxTrigger>("Box");
    auto& chest = box.object->Add<ContainerObject>();
    // The box stands at 0, so 1.2 is within the 1.45 and 1.6 is beyond it.
    box.object->Get<TriggerRangeHandler>()->useRange = 1.45f;
    // The shipped hero walks here in place of the fixture's bare object, which has nothing but a
    // name and a tag.
    Object& walker = Instantiate(*LoadTemplate("Characters/Hero"), Vec3(1.2f, 0, 0), Quat(1, 0, 0, 0));
    Use(chest);
    Run(0.1f);
    EXPECT_TRUE(box.InUse());
    walker.transform.SetPosition({1.6f, 0, 0});
    Run(0.1f);
    EXPECT_FALSE(box.InUse());
}

TEST_F(HarvestTest, ABreakableChestOpensWithTheThirdBlow) {
    // The second round takes a box that was searched before. Its shell has to vanish by itself,
    // without a single blow.
    for (const bool brokenBefore : {false, true}) {
        auto& box = Stand<BoxTrigger>("Box");
        box.firstCheck = !brokenBefore;
        auto& chest = box.object->Add<ContainerObject>();
        chest.InteractionTime = 2;
        auto& shell = box.object->Add<BreakableContainerObject>();
        const Ref<BreakableContainerObject> shut = shell;
        Run(0.04f);
        for (int blow = 0; blow < 3 && !brokenBefore; ++blow) {
            // While the shell is there the chest behind it cannot be used, although both sit on
            // one object.
            EXPECT_FALSE(chest.CanInteract());
            Use(shell);
        }
        Run(0.04f);
        // Only the shell component is gone. The object stays, since the chest on it is used next.
        EXPECT_FALSE(shut);
        EXPECT_TRUE(chest.CanInteract());
        Use(chest);
        // Open with no time run in between, even though InteractionTime is 2.
        EXPECT_TRUE(box.InUse());
        box.UnUse();
    }
}

TEST_F(HarvestTest, EachBlowOnASafeIsSeenAndTellsWhatIsLeft) {
    auto& texts = Create("Texts");
    texts.Add<UiRect>();
    texts.Add<FloatingTextController>();
    // An object tagged as the main camera looks on from 8 units away, for the floating texts that
    // are shown over the scene.
    Object& eye = Create("Eye");
    eye.SetTag("MainCamera");
    eye.transform.SetPosition({0, 1, -8});
    eye.Add<Camera>();
    Object& safe = Instantiate(*LoadTemplate("Loot/Safe"), Vec3(0), Quat(1, 0, 0, 0));
    const Ref<BreakableContainerObject> shut = safe.Get<BreakableContainerObject>();
    Run(0.04f);
    // Runs over the blows that leave something: a HitCount of 5 gives 4, 3, 2 and 1. The last blow
    // comes after the loop, as the shell does not outlive it.
    for (int left = static_cast<int>(shut->HitCount) - 1; left > 0; --left) {
        const std::size_t chips = FindAll<Particles>().size();
        Use(*shut);
        EXPECT_GT(FindAll<Particles>().size(), chips);
        EXPECT_TRUE(safe.Get<ClipPlayer>()->Playing());
        // The space before the number matters: without it, a text ending in 12 would pass for 2.
        EXPECT_TRUE(std::ranges::any_of(texts.GetAllInChildren<Text>(), [left](const Text* one) {
            return one->text.ends_with(" " + std::to_string(left));
        })) << left;
    }
    Use(*shut);
    Run(0.04f);
    EXPECT_FALSE(shut);
    EXPECT_TRUE(safe.Get<ContainerObject>()->CanInteract());
}

TEST_F(HarvestTest, ASmashedCrateShowsWhatItHid) {
    Object& inside = Create("Inside");
    inside.Add<BoxTrigger>();
    auto& crate = Stand<DestructibleContainerObject>("Crate");
    crate.BrokenObject = inside;
    crate.HitCount = 2;
    Run(0.04f);
    // The crate hides its content when it starts. Only the crate itself is then listed as an
    // interactable, and after it breaks the list is empty.
    EXPECT_FALSE(inside.ActiveSelf());
    EXPECT_EQ(LocationSettings::Instance->Interactables.size(), 1u);
    Use(crate);
    Use(crate);
    EXPECT_TRUE(inside.ActiveSelf());
    EXPECT_TRUE(LocationSettings::Instance->Interactables.empty());
}

// The templates as they ship: struck until they give way.
TEST_F(HarvestTest, WhatStandsInThePlacesGivesWhatItShows) {
    struct {
        const char* path;
        ItemName loot;
    } cases[] = {{"Trees/Pine", ItemName::Resources_PineLogs},
                 {"Trees/Oak", ItemName::Resources_OakLogs},
                 {"Trees/Birch", ItemName::Resources_AshenLog},
                 {"Trees/DeadTree", ItemName::Resources_PineLogs},
                 {"Rocks/RockTall", ItemName::Resources_Limestone},
                 {"Rocks/IronOre", ItemName::Resources_IronOre},
                 {"Rocks/CopperOre", ItemName::Resources_CopperOre},
                 {"Plants/BerryBush", ItemName::Food_Berries},
                 {"Plants/LooseLogs", ItemName::Resources_PineLogs},
                 {"Rocks/LooseStones", ItemName::Resources_Limestone}};
    Ref<Object> pine;
    for (const auto& [path, loot] : cases) {
        Object& thing = Instantiate(*LoadTemplate(path), Vec3(3, 0, 0), Quat(1, 0, 0, 0));
        if (!pine)
            pine = thing;
        Run(0.04f);
        // Ten blows are the limit, so a thing that never gives way fails the loot check instead of
        // hanging the test. Blows stop once it is being destroyed.
        for (int blow = 0; blow < 10 && !thing.Dying(); ++blow)
            if (auto* use = thing.Get<IInteractable>(); use->CanInteract())
                Use(*use);
        EXPECT_GT(Count(loot), 0u) << path;
        // Several cases give the same item, so what one left in the bag must not count for the
        // next.
        bag().Clear();
    }
    Run(1.9f);
    EXPECT_TRUE(pine->FindPath("Fall/Stump")->ActiveSelf());
    const Vec3 top = pine->FindPath("Fall/Pivot")->transform.Up();
    // The pivot's up vector shows the lean: y below 0.2 is more than 78 degrees from upright. A
    // large x means it fell away from the hero, as the tree stands at x = 3.
    EXPECT_LT(top.y, 0.2f);
    EXPECT_GT(top.x, 0.9f); // the hero stands at 0
    // Later the fallen part is cleared away, and the pivot is left without children.
    Run(4);
    EXPECT_TRUE(pine->FindPath("Fall/Pivot")->Children().empty());
}

TEST_F(HarvestTest, ASmashedGlassGivesItsHerb) {
    Object& first = Create("Herb 1");
    first.Add<BloodLeadObject>().pickupItem = ItemName::Resources_Bloodbloom;
    Object& second = Create("Herb 2");
    second.Add<BushObject>().pickupItem = ItemName::Resources_Fireleaf;
    // The count is shared by all glasses and outlives a test. From zero, the first glass takes the
    // first herb and the second takes the next.
    BunkerGlassContainerController::count = 0;
    std::vector<BunkerGlassContainerController*> glasses;
    for (int i = 0; i < 3; ++i) {
        auto& glass = Create("Glass").Add<BunkerGlassContainerController>();
        glass.herbPrefabs = {first, second};
        glass.StartHealth = 25;
        glasses.push_back(&glass);
    }
    // A stored name that matches none of the prefabs must be replaced by a herb that exists, not
    // leave the glass empty.
    glasses[2]->herbNameChosenPrefab = "gone from the game";
    Run(0.04f);
    EXPECT_EQ(glasses[0]->herbNameChosenPrefab, "Herb 1");
    EXPECT_EQ(glasses[1]->herbNameChosenPrefab, "Herb 2");
    EXPECT_EQ(glasses[2]->herbNameChosenPrefab, "Herb 1");
    EXPECT_EQ(LocationSettings::Instance->EnemyBaseControllers.size(), 3u);
    Object& herb = *glasses[0]->object->Children().at(0);
    // Health goes 25, 15, 5 and then below zero, so the third blow breaks it. The tag is read
    // before each blow: the herb stays out of reach until then.
    for (int blow = 0; blow < 3; ++blow) {
        EXPECT_EQ(herb.Tag(), "Untagged");
        glasses[0]->TakeDamage({10, DamageType::Hit, "Player"});
    }
    EXPECT_EQ(herb.Tag(), "Resource");
    EXPECT_EQ(LocationSettings::Instance->EnemyBaseControllers.size(), 2u);
    // Picking the herb also tells the glass that it is empty.
    Use(*herb.Get<IInteractable>());
    EXPECT_TRUE(glasses[0]->isEmptyContainer);
    EXPECT_EQ(Count(ItemName::Resources_Bloodbloom), 1u);
}

TEST_F(HarvestTest, HerbsOfTheBunkersGlassesCanBeReachedAndSaved) {
    for (int i = 0; i < 2; ++i) {
        Object& glass =
            Instantiate(*LoadTemplate("Enemy/GlassContainer"), Vec3(i * 3, 0, 0), Quat(1, 0, 0, 0));
        Run(0.04f);
        // Nothing may be free before the blow, so the one thing found afterwards must come from
        // this glass.
        ASSERT_TRUE(FindTagged("Resource").empty());
        glass.Get<BaseCharacterController>()->TakeDamage({25, DamageType::Hit, "Player"});
        const auto free = FindTagged("Resource");
        ASSERT_EQ(free.size(), 1u);
        EXPECT_TRUE(TemplateExists("Resource\\" + Replace(free[0]->Name(), "(Clone)", "")))
            << free[0]->Name();
        auto& herb = *free[0]->Get<IInteractable>();
        const float height = free[0]->transform.Position().y, beside = 0.9f;
        // The reach is measured on the slant from a hero 0.9 to the side: a herb at height 1.2
        // needs more than 1.5.
        EXPECT_GT(herb.GetMaximumInteractionDistance(), std::hypot(height, beside));
        Use(herb);
        // Time for the picked herb to disappear, which the next round's first check relies on.
        Run(2);
        EXPECT_TRUE(FindTagged("Resource").empty());
        EXPECT_TRUE(glass.FindPath("Broken")->Active());
    }
    EXPECT_EQ(Count(ItemName::Resources_Bloodbloom), 1u);
    EXPECT_EQ(Count(ItemName::Resources_Fireleaf), 1u);
}

// A saved place is built up again from templates that bear the names of its things. Boxes and mechanisms
// stay.
TEST_F(HarvestTest, WhatCanBeGatheredHasATemplateOfItsName) {
    for (const char* scene : {"Level01", "Level02"}) {
        // Each scene gets a new world, so things of the first are not counted with the second. The
        // scene files have to be set up again for it.
        world.emplace();
        UseSceneFiles(*world);
        LoadScene(scene);
        Run(0.02f);
        const auto things = FindTagged("Resource");
        // Keeps the loop below from passing on an empty or nearly empty list.
        EXPECT_GT(things.size(), 100u);
        // A thing called "Pine(Clone)" is looked up as "Pine" in the Resource folder, since the
        // ending added to copies is no part of the template's name.
        for (const Object* thing : things)
            EXPECT_TRUE(thing->Get<IMechanism>() || thing->Get<BoxTrigger>() ||
                        TemplateExists("Resource\\" + rt::Replace(thing->Name(), "(Clone)", "")))
                << scene << " " << thing->Name();
    }
}
