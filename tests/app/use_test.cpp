// What the hand offers it also does, wherever the hero stands.
#include "app/all_places.hpp"
#include "app/places.hpp"
#include "core/device.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "core/player_state.hpp"
#include "crafting/repair_kit.hpp"
#include "enemies/bot_spawn.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "hero/hero_weapon.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "hud/status.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/box_window.hpp"
#include "inventory/trigger_base.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "locations/broken_containers.hpp"
#include "locations/container_object.hpp"
#include "locations/i_interactable.hpp"
#include "locations/location_settings.hpp"
#include "locations/mining_object.hpp"
#include "quests/tutorial/tutorial_switcher_on_off.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/render/render.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/text/locale.hpp"

using namespace game;
using rt::Vec2, rt::Vec3;

namespace {

// Loads real locations, puts the hero beside the things in them and checks that whatever the hand
// offers can also be carried out. Enter() builds a fresh world for a scene, and StandAt() clears
// what he was doing, moves him and has his target chosen again. The tests then press the hand,
// touch the screen or order a use, and run frames of a thirtieth of a second until the result
// should be there. Hero and windows are reached through their instances, so Enter() has to come
// first.
struct InPlaces : testing::Test {
    QuietDevice device;
    std::optional<rt::World> world;

    void Enter(const std::string& scene) {
        rt::Input::Reset();
        // The old world goes before the new one is built, because much of the game is reached
        // through single instances that two worlds would share.
        world.reset();
        world.emplace();
        UseSceneFiles(*world);
        app::StartIn(scene);
        // Ten frames, a third of a second, so that the objects of the scene have started before a
        // test asks for them.
        for (int i = 0; i < 10; ++i)
            world->Frame(1.0f / 30);
    }
    static PlayerMainCharacterController& Hero() { return *PlayerMainCharacterController::Instance; }
    // False can mean two things: there is no walkable ground within 0.3 of the place, so he stays
    // where he was, or he stands there and the hand has found nothing. Callers that only want him
    // moved ignore the answer.
    static bool StandAt(Vec3 place) {
        auto& movement = *Hero().object->Get<PlayerMovementController>();
        // What he was doing at the last place is ended first; otherwise he would walk on from the
        // new one or be too busy to choose a target.
        Hero().Work().StopAll();
        movement.Stop();
        movement.ChangeState(CharacterState::Idle);
        const auto ground = rt::NearestWalkable(place, 0.3f);
        if (!ground || !Hero().object->Get<rt::NavAgent>()->Warp(*ground))
            return false;
        // Chosen at once, so no frame has to run before the target can be read.
        Hero().FindClosestTargets();
        return static_cast<bool>(Hero().Work().interactionTarget);
    }
};

} // namespace

TEST_F(InPlaces, WhoIsImpatientAtABoxDoesNotBeginAnew) {
    Enter("Level01");
    ContainerObject* car = nullptr;
    for (auto* one : rt::FindAll<ContainerObject>())
        if (const auto* box = one->object->Get<BoxTrigger>(); box && box->uniqueName() == kFirstCar)
            car = one;
    ASSERT_TRUE(car);
    ASSERT_GT(car->InteractionTime, 0);
    Hero().Work().Use(*car);
    // He has to walk there first; 300 frames are 10 s.
    for (int i = 0; i < 300 && !car->Searching(); ++i)
        world->Frame(1.0f / 30);
    ASSERT_TRUE(car->Searching());
    // The hand is pressed in each frame of the search, and the whole may take only 0.2 s longer
    // than one search. Had a single press begun it anew, the window would come too late.
    for (float t = 0; t < car->InteractionTime + 0.2f; t += 1.0f / 30) {
        if (car->Searching()) {
            Hero().Interact();
            Hero().StopInteract();
        }
        world->Frame(1.0f / 30);
    }
    EXPECT_TRUE(BoxWindow::Instance->isVisible());
}

TEST_F(InPlaces, WhatAKitMendsLooksMendedAtOnce) {
    Enter("Level01");
    InventoryManager::AddItem(ItemName::Weapons_Bat);
    InventoryManager::AddItem(ItemName::Resources_WeaponRepairKit);
    const ItemList carried = InventoryManager::GetItemInventory();
    // The item must be in the bag, for the result of the search is dereferenced without a look at
    // the end.
    const auto find = [&](ItemName item) {
        return *std::ranges::find(carried, item, [](const ItemPtr& one) { return one->ID(); });
    };
    const ItemPtr bat = find(ItemName::Weapons_Bat), kit = find(ItemName::Resources_WeaponRepairKit);
    bat->Use();
    // Takes nine tenths of the full durability away: of 100 it would be 90, which is enough for
    // the sign of wear to appear.
    bat->ChangeDurability(-bat->MaxDurability() * 9 / 10);
    Hero().Weapon().UpdateWeaponUI();
    const Status& hud = *Status::Instance;
    ASSERT_TRUE(hud.WornOut->ActiveSelf());
    // Unlike after the wear above, nobody asks the display to refresh here; the repair has to do
    // that itself.
    ASSERT_TRUE(RepairKit::Repair(bat, kit));
    EXPECT_FALSE(hud.WornOut->ActiveSelf());
    EXPECT_FLOAT_EQ(hud.DurabilityIcon->filled, bat->DurabilityPercentage());
}

TEST_F(InPlaces, TheHandIsNeverPressedForNothing) {
    for (const char* scene : {"Adventurer", "Level01"}) {
        SCOPED_TRACE(scene);
        Enter(scene);
        int tried = 0;
        // Goes through a copy, because a use may change the list while it is being read.
        for (const auto& thing : std::vector(LocationSettings::Instance->Interactables)) {
            // What is merely picked up is left out; only things that are worked on or opened are
            // tried.
            if (!thing || thing->GetInteractionType() == InteractionType::PickUp)
                continue;
            const Vec3 place = ObjectOf(*thing).transform.Position();
            // Three distances and six directions make 18 places round each thing; those where he
            // cannot stand or the hand offers nothing are left out.
            for (const float away : {0.3f, 0.8f, 2.2f})
                for (int turn = 0; turn < 360; turn += 60) {
                    if (!StandAt(place + rt::FromYaw(float(turn)) * Vec3(0, 0, away)))
                        continue;
                    ++tried;
                    // Kept before the press, since the press may change the target, and the
                    // message should name what was offered.
                    const rt::Ref<rt::Object> target = Hero().Work().interactionTarget;
                    Hero().Interact();
                    // Either he sets out towards it or he is at work already. Neither would mean
                    // that the hand was shown and did nothing.
                    EXPECT_TRUE(Hero().Work().IsMovingToInteract() || Hero().Work().iteractedObject)
                        << target->Name() << " from " << away << " m at " << turn << " degrees";
                }
        }
        // Guards against passing with almost all the places left out.
        EXPECT_GT(tried, 30);
    }
}

TEST_F(InPlaces, EachPressOfTheHandStrikesASafeOnce) {
    Enter("PlaneCrash");
    PlayerMainCharacterController::IsInvisibleGenomActive = true;
    InventoryManager::AddItem(NewItem(ItemName::Weapons_StonePickaxe));
    const auto& safe = *rt::FindFirst<BreakableContainerObject>();
    ASSERT_TRUE(StandAt(safe.object->transform.Position() + Vec3(0, 0, 1.6f)));
    ASSERT_EQ(Hero().Work().interactionTarget.Get(), safe.object);
    for (int press = 0; press < 3; ++press) {
        // The count goes down with each blow and has no sign, so the safe must have at least three
        // blows left for the three presses.
        const std::uint32_t before = safe.HitCount;
        Hero().Interact();
        for (int i = 0; i < 90; ++i) {
            world->Frame(1.0f / 30);
            // The button is released after the fourth of 90 frames. The blow already begun must
            // still land, and in the remaining time no second one may follow.
            if (i == 3)
                Hero().Work().StopInteract();
        }
        EXPECT_EQ(safe.HitCount, before - 1) << press;
    }
}

// 0 where the place is a house without any land round it.
static float HeightOfLand(Vec3 place) {
    for (const auto* ground : rt::FindAll<rt::WalkableMesh>())
        if (const auto* land = ground->object->Get<rt::MeshRenderer>();
            land && land->mesh.name.starts_with("ground"))
            return rt::GroundHeight(place.x, place.z, land->mesh.name);
    return 0;
}

TEST_F(InPlaces, EveryWalkToAThingEndsWhereItCanBeUsed) {
    for (const std::string& scene : AllPlaces()) {
        SCOPED_TRACE(scene);
        Enter(scene);
        // The question of the tutorial is declined, for as long as it is open the hero does not
        // walk.
        if (auto* asks = rt::FindFirst<TutorialSwitcherOnOff>()) // else he stands still
            asks->Deny();
        for (const auto* legs : rt::FindAll<EnemyMovementController>())
            EXPECT_TRUE(legs->object->Get<rt::NavAgent>()->OnMesh())
                << legs->object->Name() << " stands where nobody can walk";
        // Nobody may attack him on the way, or a walk would end for another reason than the one
        // tested.
        PlayerMainCharacterController::IsInvisibleGenomActive = true;
        for (auto* visitor : rt::FindAll<BotSpawn>())
            visitor->spawned = true; // a gunman would hold him up
        for (const ItemName tool : {ItemName::Weapons_StoneAxe, ItemName::Weapons_StonePickaxe})
            InventoryManager::AddItem(NewItem(tool));
        auto& agent = *Hero().object->Get<rt::NavAgent>();
        auto& movement = *Hero().object->Get<PlayerMovementController>();
        // A copy again, and its entries are looked at for null, since using one thing can remove
        // it or another from the location.
        for (const auto& thing : std::vector(LocationSettings::Instance->Interactables)) {
            if (!thing)
                continue;
            if (const Vec3 place = thing->GetObjectPoint().Position(); ObjectOf(*thing).Active()) {
                // Example: land at 1.0 and a thing at 0.6 give 0.4, so it is buried; up to 0.3 it
                // may sink in.
                EXPECT_LT(HeightOfLand(place) - place.y, 0.3f) << ObjectOf(*thing).Name() << " is buried";
            }
            // Asked again before each of the four sides, because the use from the side before may
            // have destroyed the thing or used it up.
            for (int turn = 0; turn < 360 && thing && thing->CanInteract(); turn += 90) {
                const rt::Object& its = ObjectOf(*thing);
                if (!its.Active() || thing->GetInteractionType() == InteractionType::PickUp ||
                    !Hero().CanInteract(*thing))
                    break;
                PlayerState::Instance->SaveHP(100, true);
                // The answer is ignored: the thing need not be the target of the hand here, as the
                // next line orders its use directly.
                StandAt(its.transform.Position() + rt::FromYaw(float(turn)) * Vec3(0, 0, 1.6f));
                Hero().Work().Use(*thing);
                // He still waits as long as he is on his way to a usable thing and has not halted.
                // If this is true after 900 frames, 30 s, he is walking on the spot or in circles.
                const auto waits = [&] {
                    return Hero().Work().IsMovingToInteract() && thing && thing->CanInteract() &&
                           !agent.Stopped();
                };
                for (int frame = 0; frame < 900 && waits(); ++frame)
                    world->Frame(1.0f / 30);
                EXPECT_FALSE(waits()) << its.Name() << " from " << turn << " degrees";
                movement.ChangeState(CharacterState::Idle);
                // Closes what he has opened, so that the next side begins without it.
                if (TriggerBase::Used())
                    TriggerBase::Used()->UnUse();
            }
        }
    }
    PlayerMainCharacterController::IsInvisibleGenomActive = false;
}

// There the walkable ground is put together from two tiles, and a corner of a wall lies exactly on their
// seam.
TEST_F(InPlaces, ASeamInTheGroundHoldsNobodyUp) {
    const struct {
        const char* scene;
        // Thirty starts, each shifted a little: with 0.03 the last lies 0.87 from the first. Where
        // exactly a step ends decides whether he gets caught, so one start would prove little.
        Vec3 from, apart; // each time another step ends at the corner
        Vec3 goal;
    } walks[] = {{"bunker_01_floor1", {-0.4f, 0, 1.5f}, {0, 0, 0.03f}, {-1.45f, 0, 0.85f}},
                 {"RaiderCamp", {22.55f, 0, -16.9f}, {0, 0, 0.03f}, {22.03f, 0, -18.4f}},
                 {"Level03", {-18.1f, 0, -18.4f}, {0, 0, 0.01f}, {-5, 0, -17.2f}},
                 {"PlaneCrash", {22.4f, 0, -18.4f}, {0.005f, 0, 0}, {29.6f, 0, -16.47f}}};
    for (const auto& walk : walks) {
        SCOPED_TRACE(walk.scene);
        Enter(walk.scene);
        PlayerMainCharacterController::IsInvisibleGenomActive = true;
        // Removed at once and not at the end of a frame, so nothing is left to hunt him or block
        // the way.
        for (rt::Object* infected : rt::FindTagged("Enemy"))
            rt::DestroyNow(infected);
        const Vec3 goal = *rt::NearestWalkable(walk.goal, 2);
        auto& movement = *Hero().object->Get<PlayerMovementController>();
        for (int i = 0; i < 30; ++i) {
            const Vec3 from = walk.from + float(i) * walk.apart;
            PlayerState::Instance->SaveHP(100, true); // he grows hungry meanwhile
            StandAt(*rt::NearestWalkable(from, 2));
            const float length = rt::FindPath(Hero().object->transform.Position(), goal).Length();
            movement.MoveTo(goal, 0.05f);
            // The time is what the path needs at his speed, and one second more: 6 long at speed 3
            // would give 3 s. Being held up at the corner uses up that second and he does not
            // arrive.
            for (float t = 0; t < length / movement.MovingSpeed + 1; t += 1.0f / 30)
                world->Frame(1.0f / 30);
            EXPECT_LT(glm::distance(Hero().object->transform.Position(), goal), 0.1f) << i;
        }
    }
    PlayerMainCharacterController::IsInvisibleGenomActive = false;
}

TEST_F(InPlaces, AWayRoundADangerIsKeptToItsEnd) {
    const struct {
        const char* scene;
        Vec3 from, to;
    } walks[] = {{"Taun_City", {6.5f, 0, -4.55f}, {25.35f, 0, -13.62f}},
                 {"PlaneCrash", {22.74f, 0.63f, -4.9f}, {-25.88f, 1.57f, 6.67f}}}; // over hills
    for (const auto& walk : walks) {
        SCOPED_TRACE(walk.scene);
        Enter(walk.scene);
        // Marked as having come already, so no visitor appears and disturbs the walk.
        for (auto* visitor : rt::FindAll<BotSpawn>())
            visitor->spawned = true;
        for (rt::Object* infected : rt::FindTagged("Enemy"))
            rt::DestroyNow(infected);
        StandAt(walk.from);
        Hero().object->Get<PlayerMovementController>()->MoveTo(walk.to, 0.1f);
        // 25 s for the whole way. If he turned back or halted halfway at the danger, he would be
        // further than 0.5 from its end.
        for (int frame = 0; frame < 750; ++frame)
            world->Frame(1.0f / 30);
        EXPECT_LT(glm::distance(Hero().object->transform.Position(), walk.to), 0.5f);
    }
}

TEST_F(InPlaces, WhoHaltsBeforeADangerStrikesBack) {
    Enter("bunker_01");
    for (rt::Object* infected : rt::FindTagged("Enemy"))
        rt::DestroyNow(infected);
    StandAt({-2, 0, -3.4f});
    // The goal lies such that the wired car is in between, and he has to halt before it although
    // the order to walk has not been fulfilled.
    Hero().object->Get<PlayerMovementController>()->MoveTo({1.8f, 0, 1.4f}, 0.1f);
    const auto play = [this](int frames) {
        for (int frame = 0; frame < frames; ++frame)
            world->Frame(1.0f / 30);
    };
    play(90);
    ASSERT_TRUE(Hero().object->Get<rt::NavAgent>()->Stopped()) << "a wired car stands there";
    // Placed about 1.1 from him, within reach of a blow, after all the others have been removed.
    // So the health that is lost can only tell of this fight.
    const auto& enemy =
        *Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"),
                     Hero().object->transform.Position() + Vec3(-1, 0, -0.5f), rt::FromYaw(60))
             .Get<EnemyCharacterController>();
    // No button is pressed in these 8 s; he must strike of his own accord.
    play(240);
    EXPECT_LT(enemy.Health, enemy.StartHealth);
}

TEST_F(InPlaces, ACabinetIsSmashedByATap) {
    Enter("Level01");
    InventoryManager::AddItem(NewItem(ItemName::Weapons_StoneAxe));
    const Vec3 place = Hero().object->transform.Position() + Vec3(-1.5f, 0, -1.5f);
    rt::Object& cabinet = Instantiate(*rt::LoadTemplate("Loot/Cabinet"), place, rt::FromYaw(180));
    const rt::Object& inside = *cabinet.FindBelow("Inside");
    const auto play = [&](int frames) {
        while (frames-- > 0)
            world->Frame(1.0f / 30);
    };
    play(5);
    // Hidden until the cabinet is smashed, so its appearing is the sign that this has happened.
    ASSERT_FALSE(inside.Active());
    // The tap is aimed above the floor, at the body of the cabinet; at floor level it could be
    // taken for an order to walk.
    const rt::Vec2 pixel(rt::Camera::Main()->WorldToScreen(place + rt::kUp));
    rt::Input::FeedTouch(0, rt::Input::Phase::Began, pixel);
    play(1);
    rt::Input::FeedTouch(0, rt::Input::Phase::Ended, pixel);
    // 20 s, for the walk and for as many blows as the cabinet needs, all from one short touch.
    play(600);
    EXPECT_TRUE(inside.Active());
}

TEST_F(InPlaces, WhatThePlaneLostCanBeTaken) {
    Enter("PlaneCrash");
    PlayerMainCharacterController::IsInvisibleGenomActive = true;
    InventoryManager::AddItem(NewItem(ItemName::Weapons_StoneAxe));
    const struct {
        const char* thing;
        ItemName gives;
        std::uint32_t count;
    } finds[] = {{"ScrapMetal", ItemName::Resources_ScrapMetal, 1},
                 {"AluminiumSheet", ItemName::Resources_AluminumSheet, 1},
                 {"FelledTrunk", ItemName::Resources_PineLogs, 3}};
    for (const auto& find : finds) {
        // Held by a reference that can be asked whether the object still exists, since taking the
        // thing may destroy it.
        const rt::Ref<rt::Object> thing = rt::FindObject(find.thing);
        StandAt(thing->transform.Position() + Vec3(0, 0, 1.2f));
        Hero().Work().Use(*thing->Get<IInteractable>());
        for (int frame = 0; frame < 450; ++frame)
            world->Frame(1.0f / 30);
        // Exactly this many: the trunk gives three logs, and neither fewer nor a second helping
        // will do.
        EXPECT_EQ(InventoryManager::GetItemCount(find.gives), find.count) << find.thing;
        // Two endings are good: the object is gone, or it remains without its model, so that
        // nothing is seen there any more.
        EXPECT_TRUE(!thing || !thing->FindBelow("Model")) << find.thing << " still lies there";
    }
    PlayerMainCharacterController::IsInvisibleGenomActive = false;
}

TEST_F(InPlaces, TheCutterGlowsWhileItCuts) {
    Enter("Taun_City");
    PlayerMainCharacterController::IsInvisibleGenomActive = true;
    InventoryManager::AddItem(NewItem(ItemName::Resources_GasCutting));
    const rt::Object& planks = *rt::FindObject("Planks");
    rt::Object& cutter = *Hero().object->FindBelow("FlameCutter");
    const auto* glow = cutter.FindBelow("Glow")->Get<rt::Light>();
    StandAt(planks.transform.Position() + Vec3(0, 0, 1.2f));
    Hero().Work().Use(*planks.Get<IInteractable>());
    int lit = 0, dark = 0;
    for (int frame = 0; frame < 300; ++frame) {
        world->Frame(1.0f / 30);
        // Frames in which the cutter is not in his hand are not counted, so dark means in use but
        // not glowing.
        if (cutter.Active())
            ++(glow->intensity > 0.5f ? lit : dark);
    }
    // Of 300 frames more than 30 must be bright, over a second in all, and at least 4 dark, so a
    // lamp that burns without a pause fails too.
    EXPECT_GT(lit, 30);
    EXPECT_GT(dark, 3) << "between two strokes";
    PlayerMainCharacterController::IsInvisibleGenomActive = false;
}

TEST_F(InPlaces, NobodyOpensWhatStandsBehindAWall) {
    Enter("Taun_City");
    InventoryManager::AddItem(NewItem(ItemName::Weapons_StoneAxe));
    rt::Object* cabinet = rt::FindObject("Inside")->FindPath("Cabinet1");
    StandAt(cabinet->transform.Position() + Vec3(0, 0, 1.1f)); // in the street behind the pharmacy
    EXPECT_NE(Hero().Work().interactionTarget, cabinet);
    // Now from the other side and about as near, 0.9 instead of 1.1, without the wall between.
    // This shows that it is the wall that kept him from it and not the cabinet.
    StandAt(cabinet->transform.Position() - Vec3(0, 0, 0.9f));
    EXPECT_EQ(Hero().Work().interactionTarget, cabinet);
}

TEST_F(InPlaces, WhereARockStoodOneCanWalk) {
    Enter("Level01");
    int rocks = 0;
    for (auto* rock : rt::FindAll<MiningObject>()) {
        // Copied, because the rock is destroyed before the place is looked at again.
        const Vec3 place = rock->object->transform.Position();
        if (rt::NearestWalkable(place, 0.2f))
            continue; // it stands aside of its middle
        rt::Destroy(rock->object);
        // Within this one frame the rock must vanish and the ground below it become walkable.
        world->Frame(1.0f / 30);
        EXPECT_TRUE(rt::NearestWalkable(place, 0.2f)) << place.x << " " << place.z;
        if (++rocks == 3)
            break;
    }
    // Three rocks are enough, but there must be three; with none suitable the loop would have
    // checked nothing.
    EXPECT_EQ(rocks, 3);
}

TEST_F(InPlaces, AtAWallTheHandTellsWhichToolItTakes) {
    Enter("Neighbor1");
    std::vector<std::string> told;
    // With the list emptied nothing else can become the target, and the press can only concern the
    // wall.
    LocationSettings::Instance->Interactables.clear();
    const Vec3 here = Hero().object->transform.Position();
    Instantiate(*rt::LoadTemplate("NeighborPrefabs/Wall"), here + Vec3(0, 0, 1), rt::FromYaw(0));
    world->Frame(1.0f / 30);
    Hero().FindClosestTargets();
    ASSERT_FALSE(Hero().Work().interactionTarget);
    // Listens during the press alone, so that news from the start of the scene is not counted.
    const int heard = News::Urgent.Add([&](const std::string& text) { told.push_back(text); });
    Hero().Interact();
    News::Urgent.Remove(heard);
    ASSERT_EQ(told.size(), 1u);
    // The name is compared as the database gives it in the present language, not as a fixed text.
    EXPECT_NE(told[0].find(ItemManager::database()[ItemName::Weapons_StoneAxe].nameLocalize()),
              std::string::npos)
        << told[0];
}

TEST_F(InPlaces, WhatCanBeUsedForMoreComesFirst) {
    Enter("Level01");
    const rt::Object* bench = nullptr;
    for (const auto& thing : LocationSettings::Instance->Interactables)
        if (ObjectOf(*thing).Tag() == "Bench")
            bench = &ObjectOf(*thing);
    ASSERT_TRUE(bench);
    const Vec3 place = bench->transform.Position();
    for (int turn = 0; turn < 360; turn += 30) {
        const Vec3 beside = place + rt::FromYaw(float(turn)) * Vec3(0, 0, 1.2f);
        // Looks for a spot where the bench is the target to begin with; elsewhere the wheat would
        // have nothing to compete with.
        if (!StandAt(beside) || Hero().Work().interactionTarget != bench)
            continue;
        // Put right at his feet, so it is nearer than the bench. If distance alone decided, the
        // hand would go to the wheat.
        Instantiate(*rt::LoadTemplate("Resource/Wheat"), Hero().object->transform.Position(), rt::FromYaw(0));
        world->Frame(1.0f / 30);
        Hero().FindClosestTargets();
        EXPECT_EQ(Hero().Work().interactionTarget.Get(), bench);
        // One suitable spot is enough; only if none of the twelve directions offers one is the end
        // reached, and that is a failure.
        return;
    }
    FAIL() << "nobody can stand there";
}

TEST_F(InPlaces, TheWellIsDryForWhoWantsToUseItNotForWhoPasses) {
    Enter("Level01");
    const std::string dry = rt::Locale::TextOr("Home/Well", "");
    int told = 0;
    // Counts only this message, so other news that comes meanwhile does not matter.
    const int heard = News::Urgent.Add([&](const std::string& text) { told += text == dry; });
    const auto play = [this](float seconds) {
        for (float t = 0; t < seconds; t += 1.0f / 30)
            world->Frame(1.0f / 30);
    };
    const Vec3 well = rt::FindObject("Well")->transform.Position();
    StandAt(well + Vec3(1.3f, 0, 0));
    play(1);
    // A second beside the well without a press must say nothing.
    EXPECT_EQ(told, 0);
    Hero().Interact();
    Hero().StopInteract();
    play(1);
    EXPECT_EQ(told, 1);
    // Further off, at about 3.3, the hand must offer something, and that must not be the well.
    ASSERT_TRUE(StandAt(well + Vec3(2.6f, 0, 2)));
    EXPECT_NE(Hero().Work().interactionTarget, rt::FindObject("Well")) << "nobody is led there";
    // A point 0.7 above the foot of the well, so the tap meets the well itself and not the ground
    // before it.
    const Vec2 brink(rt::Camera::Main()->WorldToScreen(well + Vec3(0, 0.7f, 0)));
    rt::Input::FeedTouch(0, rt::Input::Phase::Began, brink);
    play(0.1f);
    rt::Input::FeedTouch(0, rt::Input::Phase::Ended, brink);
    // Time to walk over; the tap must then be answered by exactly one more message.
    play(4);
    EXPECT_EQ(told, 2);
    News::Urgent.Remove(heard);
}
