// The house of the raiders' tip, with the gear that docs/balance.md advises: who listens wins it clearly, who
// cuts wherever he stands has the whole wood after him.
#include "app/whole_story.hpp"
#include "building/anothers_wall_object.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/loot_character_controller.hpp"
#include "enemies/noise/noise_controller.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "hero/tap_to_walk.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/box_window.hpp"
#include "items/inventory_manager.hpp"
#include "items/mails.hpp"
#include "locations/broken_containers.hpp"
#include "quests/guide/next_goal.hpp"
#include "quests/story/find.hpp"
#include "runtime/math/random.hpp"
#include "worldmap/location_exit.hpp"
#include "worldmap/off_screen_indicator.hpp"

#include <set>

using namespace game;

namespace {

// Plays the raid on one house from arrival to the way out, and checks where the mark leads, what a
// press of "Use" aims at and how the fighting ends. ComeTo, Arrive and ArriveAlone build on each
// other: the first seeds the random numbers and sets the house, the second adds armour, weapon and
// tools, the third switches the enemies off. WorkAt and FightAll move the game on through Step,
// which adds up lost health and played seconds; both loops stop by the same clock. Other tests
// skip the walking, put him somewhere by Warp and look at the interaction target.
struct TipHouse : StoryPlay {
    float lost = 0, seconds = 0; // health, and time played
    bool listens = true;         // lets go of the tool when somebody comes

    static PlayerMainCharacterController& Hero() { return *PlayerMainCharacterController::Instance; }
    static float Away(const rt::Component& one) {
        return glm::distance(one.object->transform.Position(), Hero().object->transform.Position());
    }
    // Goes by the tag as well as the type, so a loot character with another tag is passed over.
    // Gives null when nobody is left alive, which a caller has to check as Fight does.
    static LootCharacterController* Nearest() {
        LootCharacterController* nearest = nullptr;
        for (auto* one : rt::FindAll<LootCharacterController>())
            if (one->object->Tag() == "Enemy" && !one->IsDead() && (!nearest || Away(*one) < Away(*nearest)))
                nearest = one;
        return nearest;
    }
    // Seeds first, so that whatever is drawn later comes out alike in each run. At the end it taps
    // until she is silent, so a test starts with no talk open.
    void ComeTo(int house) {
        rt::Random::Seed(1);
        PlayerPrefsExtend::SetInt("BuildingNumberRaiders", house);
        Stored(58, "", kTipOff);
        AwaitHer();
        while (Speaks())
            Tap();
    }
    void Arrive(int house) {
        ComeTo(house);
        using enum ItemName;
        for (const ItemName one :
             {Weapons_Katana, Clothes_KevlarBodyArmor, Clothes_KevlarPants, Clothes_KevlarBoots,
              Clothes_KevlarHelmet, Resources_AngleGrinder, Resources_GasCutting}) {
            const ItemPtr item = NewItem(one);
            InventoryManager::AddItem(item);
            // The tools are only carried, while the weapon and the clothes are also used, on the
            // same item that has just gone into the bag.
            if (one != Resources_AngleGrinder && one != Resources_GasCutting)
                item->Use();
        }
        Play(0.5f);
    }
    // Switches off only those who are there at this moment. Whoever is created later still comes
    // for him.
    void ArriveAlone(int house) {
        Arrive(house);
        for (rt::Object* infected : rt::FindTagged("Enemy"))
            infected->SetActive(false);
    }
    // Health is compared over one step of 0.1 s, and only a drop counts: from 80 to 65 adds 15 to
    // `lost`, from 65 to 70 adds nothing. The kit is given after measuring, so it never hides a
    // loss.
    void Step() {
        const float before = PlayerState::Instance->HP;
        Play(0.1f);
        seconds += 0.1f;
        lost += std::max(0.f, before - PlayerState::Instance->HP);
        // Below 40, another 60 can't reach past 100. The number of kits has no limit here, so a
        // test that cares has to look at `lost`.
        if (listens && PlayerState::Instance->HP < 40 && !Hero().IsDead())
            PlayerState::Instance->SaveHP(PlayerState::Instance->HP + 60, false); // a first aid kit
    }
    // Strikes whoever is near, if he minds; true while there is somebody.
    bool Fight(float near) {
        const auto* enemy = Nearest();
        if (!enemy || Away(*enemy) > near)
            return false;
        // Lets go of "Use" before striking, since WorkAt may still be holding it from the step
        // before.
        Hero().StopInteract();
        Hero().Attack(true, true);
        return true;
    }
    void FightAll() { // until it has been quiet for a while
        // Three seconds without an enemy within 7 m end it, and each sighting starts the count
        // again. So it waits that long even if nobody is near at first, for those still on their
        // way. The 400 seconds are those of the whole test, work included, and keep a fight that
        // can't be won from running on.
        for (float calm = 0; calm < 3 && !Hero().IsDead() && seconds < 400; calm += 0.1f) {
            if (Fight(7))
                calm = 0;
            Step();
        }
        Hero().StopAttack();
    }
    // Holds "Use" before it until `done`.
    template<class Done> void WorkAt(InteractionObject& thing, Done done) {
        // Asks `done` before it touches `thing`, so a finished piece costs no time and may even be
        // gone by then. The loop also ends with his death or at 400 seconds, so returning doesn't
        // mean that the work is done; callers check that themselves.
        while (!done() && !Hero().IsDead() && seconds < 400) {
            // A fighting step moves the clock too and then begins anew with `done`. With `listens`
            // off, Fight isn't called at all and he works on under the blows.
            if (listens && Fight(3.5f)) {
                Step();
                continue;
            }
            Hero().StopAttack();
            // Set before each press, so that it goes to this thing, whatever was aimed at after a
            // fight or a move.
            Hero().Work().interactionTarget = thing.object;
            Hero().Interact();
            Step();
        }
        Hero().StopInteract();
    }
    // One side is enough: 0.75 m before or behind the wall there must be ground within 0.3 m, and
    // a complete path to it from where he stands now. A wall at (10, 0, 5) that isn't turned is
    // tried at z 5.75 and 4.25. A path that gets only part of the way counts as none.
    static bool Reaches(const AnothersWallObject& wall) {
        const rt::Transform& place = wall.object->transform;
        return std::ranges::any_of(std::array{0.75f, -0.75f}, [&](float side) {
            const auto ground =
                rt::NearestWalkable(place.Position() + place.Rotation() * rt::Vec3(0, 0, side), 0.3f);
            return ground && rt::FindPath(Hero().object->transform.Position(), *ground).status ==
                                 rt::PathStatus::Complete;
        });
    }
    // Compares only the start of the name, so an ending after it doesn't matter. Throws instead of
    // giving null, so callers use the result unchecked and a house without such a door fails its
    // test.
    static AnothersWallObject& Door() {
        for (auto* wall : rt::FindAll<AnothersWallObject>())
            if (wall->object->Name().starts_with("Steel_door"))
                return *wall;
        throw std::runtime_error("no steel door");
    }
};

} // namespace

TEST_F(TipHouse, WhoListensWinsItAndFindsTheNotebook) {
    Arrive(12);
    const OffScreenIndicator* star = Star();
    AnothersWallObject& door = Door();
    EXPECT_EQ(star->target.Get(), door.object);
    WorkAt(door, [&] { return door.IsBroken(); });
    // Counted as soon as the door has given way, before he fights or touches the safe, so the one
    // wave belongs to the door.
    EXPECT_EQ(rt::FindFirst<NoiseController>()->activatedWaves, 1);
    FightAll();
    rt::Object& safe = *StillToFind(58);
    EXPECT_EQ(star->target.Get(), &safe);
    // The work is done when the component has left the safe; the object stays and is used below.
    // It is looked up anew each time, as a kept pointer would outlive what it points to.
    WorkAt(*safe.Get<BreakableContainerObject>(), [&] { return !safe.Get<BreakableContainerObject>(); });
    FightAll();
    EXPECT_FALSE(Hero().IsDead());
    EXPECT_LT(lost, 100) << "a full bar and a first aid kit are plenty";

    const rt::Object& notebook = *safe.FindPath("Open/Notebook");
    EXPECT_TRUE(notebook.Active());
    // Kept from before he looks inside, to show further down that the talk about the notebook has
    // changed the goal.
    const std::string goal = NextGoal::Now().text;
    ASSERT_TRUE(safe.Get<BoxTrigger>()->Use());
    safe.Get<BoxTrigger>()->UnUse();
    // Put two metres from him right after he has looked in, so that her call has to wait. It then
    // dies by Die and not by blows, which leaves its death as the one thing between silence and
    // speech.
    const rt::Object& late =
        Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"),
                    Hero().object->transform.Position() + rt::Vec3(0, 0, -2), rt::FromYaw(0));
    Play(2);
    EXPECT_FALSE(Speaks()) << "he is busy";
    late.Get<EnemyCharacterController>()->Die();
    Play(2);
    EXPECT_TRUE(Speaks()) << "she hears of the notebook";
    while (Speaks())
        Tap();
    EXPECT_NE(NextGoal::Now().text, goal);
    EXPECT_FALSE(notebook.Active());
    Play(1.2f);
    ASSERT_TRUE(star->target);
    EXPECT_TRUE(star->target->Get<LocationExit>());
}

// He comes along walls which an axe would open, and stands between one of them and the door.
TEST_F(TipHouse, AtTheSteelDoorHeReadsOnlyOfTheToolThatOpensIt) {
    std::set<std::string> told;
    // Keeps only news that comes while he is within 3.5 m of the steel door; what he reads on the
    // way there doesn't count. The set takes a repeated line once.
    const int listening = News::Urgent.Add([&told](const std::string& news) {
        if (Away(Door()) < 3.5f)
            told.insert(news);
    });
    for (const int house : {12, 16, 18, 21, 24, 26, 28}) {
        SCOPED_TRACE(house);
        ComeTo(house);
        // Emptied after ComeTo, so that neither the last house nor this arrival leaves anything in
        // it.
        told.clear();
        for (rt::Object* infected : rt::FindTagged("Enemy")) // he would be killed on his way
            infected->SetActive(false);
        const rt::Transform& door = Door().object->transform;
        // Stands him 1.05 m along from the middle of the door and 0.9 m off it, on one side and
        // then the other, so that the neighbouring wall is close too. He walks there instead of
        // being warped, and a side without a complete path is left out.
        for (const float side : {0.9f, -0.9f}) {
            const auto ground =
                rt::NearestWalkable(door.Position() + door.Rotation() * rt::Vec3(1.05f, 0, side), 0.3f);
            if (ground && rt::FindPath(Hero().object->transform.Position(), *ground).status ==
                              rt::PathStatus::Complete) {
                Hero().object->Get<rt::NavAgent>()->SetDestination(*ground);
                Play(12);
            }
        }
        if (Away(Door()) < 1.5f) // within reach
            Hero().Interact();
        Play(0.5f);
        EXPECT_TRUE(told.contains("Steel. Only an angle grinder gets through"));
        // Searched without its first letter, so that both "Angle grinder" and "angle grinder"
        // match.
        for (const std::string& news : told)
            EXPECT_NE(news.find("ngle grinder"), std::string::npos) << news;
    }
    // The listener holds a reference to `told`, so it has to go before the set does.
    News::Urgent.Remove(listening);
}

// He may have died there.
TEST_F(TipHouse, WhoLacksTheToolsIsLedToWhereTheyLieAndNotToTheDoor) {
    ComeTo(12);
    Play(1.2f);
    // Found at 0 means that the text begins with it; mentioned further on, it would not do.
    EXPECT_EQ(NextGoal::Now().text.find("Make an angle grinder"), 0u) << NextGoal::Now().text;
    BoxTrigger& box = *rt::FindFirst<BoxTrigger>();
    // Moves the box next to him, to ground within reach, so that the goal can lead there.
    // `value()` throws if there is no such ground.
    const auto ground = rt::NearestWalkable(Hero().object->transform.Position() + rt::Vec3(1, 0, 0), 2);
    box.object->transform.SetPosition(ground.value());
    // SetItems replaces what was in the box, so it holds just the one tool that is asked for. He
    // is given that tool after the check, and the next round has to ask for the other. With both
    // in his bag the goal turns to a wall.
    for (const ItemName tool : {ItemName::Resources_AngleGrinder, ItemName::Resources_GasCutting}) {
        box.SetItems({NewItem(tool, 1)});
        Play(1.2f);
        EXPECT_EQ(NextGoal::Now().thing.Get(), box.object) << NextGoal::Now().text;
        InventoryManager::AddItem(tool);
    }
    Play(1.2f);
    ASSERT_TRUE(NextGoal::Now().thing);
    EXPECT_TRUE(NextGoal::Now().thing->Get<AnothersWallObject>()) << NextGoal::Now().thing->Name();
}

// All that he lost came by mail, and he has taken it row by row until his bag was full.
TEST_F(TipHouse, WhoseToolsCameByMailIsNotSentOutForOthersWhileHisBagIsFull) {
    ComeTo(12);
    Mails::AddMailItem(ItemName::Resources_AngleGrinder, 1, 0);
    // Fills the bag with clubs until not even one more fits. The grinder was mailed before and
    // stays in the mail.
    while (InventoryManager::CanAddItem({ItemName::Weapons_Club, 1}))
        InventoryManager::AddItem(ItemName::Weapons_Club);
    Play(1.2f);
    // Has to be an ASSERT, since the comparison after it needs a text and not a null pointer.
    ASSERT_TRUE(NextGoal::Now().button) << NextGoal::Now().text;
    EXPECT_STREQ(NextGoal::Now().button, "OpenStore");
}

TEST_F(TipHouse, UseBesideADoorMeansTheDoorAndNotTheWallThatHeLooksAt) {
    int tried = 0;
    for (const int house : {11, 16, 19}) {
        SCOPED_TRACE(house);
        Arrive(house);
        HeroWork& work = Hero().Work();
        // The three places are in the door's own axes, half a metre aside and half a metre before
        // or behind it, so they fit a door turned any way.
        for (const auto* door : rt::FindAll<AnothersWallObject>())
            for (const rt::Vec3 beside : {rt::Vec3(0.5f, 0, 0.5f), {-0.5f, 0, 0.5f}, {0.5f, 0, -0.5f}}) {
                if (!door->isDoor ||
                    !Hero().object->Get<rt::NavAgent>()->Warp(door->object->transform.ToWorld(beside)))
                    continue;
                for (int turn = 0; turn < 360; turn += 90) {
                    // Drops the former target before he turns, so that each direction is judged by
                    // a fresh search.
                    work.StopAll();
                    Hero().object->transform.SetRotation(rt::FromYaw(float(turn)));
                    Hero().FindClosestTargets();
                    const rt::Object* target = work.interactionTarget.Get();
                    const auto* taken = target ? target->Get<AnothersWallObject>() : nullptr;
                    // Counts the turns in which this very door was chosen. No target, or one that
                    // isn't a wall, is allowed below, so without the count at the end the test
                    // would also pass if he never aimed at a door.
                    tried += taken == door;
                    EXPECT_TRUE(!taken || taken->isDoor ||
                                taken->GetInteractionType() != InteractionType::WreckingWalls)
                        << door->object->Name() << turn;
                }
            }
    }
    EXPECT_GT(tried, 20);
}

TEST_F(TipHouse, UseDoesNotLeadHimOutToWhatLiesBehindAWall) {
    Arrive(12);
    for (const auto* wall : rt::FindAll<AnothersWallObject>())
        if (wall->isDoor) // all rooms are open
            wall->object->SetActive(false);
    int tried = 0;
    for (const auto* wall : rt::FindAll<AnothersWallObject>()) {
        const rt::Transform& place = wall->object->transform;
        if (!wall->object->Active() || wall->GetInteractionType() != InteractionType::WreckingWalls)
            continue;
        for (const float side : {1.f, -1.f}) {
            const rt::Vec3 behind = place.ToWorld({0, 0, -side});
            Hero().Work().StopAll();
            // The order matters: ground behind the wall is checked first because the path below
            // takes it unchecked, and the warp comes before the path because that starts where he
            // stands. Walls with a way round of less than 8 m are skipped, as walking there would
            // be no detour.
            if (!rt::NearestWalkable(behind, 0.2f) ||
                !Hero().object->Get<rt::NavAgent>()->Warp(place.ToWorld({0, 0, side})) ||
                rt::FindPath(Hero().object->transform.Position(), *rt::NearestWalkable(behind, 0.2f))
                        .Length() < 8)
                continue;
            auto& fallen = *Instantiate(*rt::LoadTemplate("Enemy/Marauder"), behind, rt::FromYaw(0))
                                .Get<LootCharacterController>();
            fallen.Die();
            Play(2);
            Hero().FindClosestTargets();
            ++tried;
            const rt::Object* target = Hero().Work().interactionTarget.Get();
            // Passes with no target, with one that holds no loot, or with a box more than a metre
            // from the spot, which can't be the body behind the wall.
            EXPECT_TRUE(!target || !target->Get<BoxTrigger>() ||
                        glm::distance(target->transform.Position(), behind) > 1);
            // Removed at once, so that this body is no target when the next wall is tried.
            DestroyNow(fallen.object);
        }
    }
    EXPECT_GT(tried, 3);
}

// Also who looks at the wall beside it; and the press that forces it open looks into it.
TEST_F(TipHouse, UseBesideAWardrobeMeansTheWardrobe) {
    int opened = 0;
    for (const int house : {10, 12, 21}) {
        SCOPED_TRACE(house);
        ArriveAlone(house);
        HeroWork& work = Hero().Work();
        for (auto* wardrobe : rt::FindAll<AnothersWallObject>()) {
            const rt::Transform& its = wardrobe->object->transform;
            // Takes wardrobes and the like whose front, 0.7 m before them, can be stood on.
            // Reaches is asked last, when he is already there.
            if (wardrobe->GetInteractionType() != InteractionType::WreckingInterior ||
                !Hero().object->Get<rt::NavAgent>()->Warp(its.ToWorld({0, 0, 0.7f})) ||
                !work.Reaches(*wardrobe))
                continue;
            for (int turn = 0; turn < 360; turn += 90) {
                work.StopAll();
                Hero().object->transform.SetRotation(rt::FromYaw(float(turn)));
                Hero().FindClosestTargets();
                EXPECT_NE(work.interactionTarget->Get<IInteractable>()->GetInteractionType(),
                          InteractionType::WreckingWalls)
                    << turn;
            }
            // Looks at the target left by the last turn, at 270 degrees.
            if (work.interactionTarget.Get() != wardrobe->object)
                continue; // a chest stands nearer
            // Three short presses with two seconds after each. The window must still be closed
            // before each of them, so it may open only after the third.
            for (int press = 0; press < 3; ++press) {
                EXPECT_FALSE(BoxWindow::Instance->isVisible());
                Hero().Interact();
                Play(0.1f);
                Hero().StopInteract();
                Play(2);
            }
            Play(1);
            EXPECT_TRUE(BoxWindow::Instance->isVisible());
            // Closed again, since the next wardrobe starts by expecting no window.
            BoxWindow::Instance->window->Hide();
            Play(0.5f);
            ++opened;
        }
    }
    EXPECT_GT(opened, 2);
}

TEST_F(TipHouse, ItsMarkLeadsToTheSteelDoorFromWithinToo) {
    int tried = 0;
    for (const int house : {11, 12, 16, 19}) {
        SCOPED_TRACE(house);
        ArriveAlone(house);
        // With the other doors gone he can be put into the rooms behind them, while the steel door
        // still stands.
        for (const auto* wall : rt::FindAll<AnothersWallObject>())
            if (wall->isDoor && wall != &Door())
                wall->object->SetActive(false);
        Play(0.5f);
        const rt::Transform& door = Door().object->transform;
        for (const rt::Vec3 from :
             {rt::Vec3(0, 0, 5), {0, 0, -5}, {4, 0, 4}, {-4, 0, -4}, {4, 0, -4}, {-4, 0, 4}}) {
            const auto ground = rt::NearestWalkable(door.ToWorld(from), 1);
            // Reaches judges from where he stands, so it is asked before the warp and again after
            // it. Only a spot from which the door can be reached as well is counted.
            if (!ground || !Reaches(Door()) || !Hero().object->Get<rt::NavAgent>()->Warp(*ground) ||
                !Reaches(Door()))
                continue;
            ++tried;
            GoTo(*Door().object);
            Play(0.3f);
            EXPECT_EQ(Hero().object->Get<rt::NavAgent>()->CurrentPath().status, rt::PathStatus::Complete)
                << from.x << " " << from.z;
            Hero().Work().StopAll();
        }
    }
    EXPECT_GT(tried, 4);
}

// Pressed two steps too early it sent him out, to the next tree.
TEST_F(TipHouse, UseNearTheMarkedSteelDoorMeansTheDoor) {
    int tried = 0;
    for (const int house : {11, 12, 16, 19}) {
        SCOPED_TRACE(house);
        ArriveAlone(house);
        const auto before = rt::NearestWalkable(Door().object->transform.ToWorld({0, 0, 2}), 0.2f);
        if (!before || !Hero().object->Get<rt::NavAgent>()->Warp(*before))
            continue;
        Play(0.5f);
        // Only houses where the goal is the door itself say anything here. The target is then read
        // as the game has set it, with no search called by the test.
        if (NextGoal::Now().thing.Get() != Door().object)
            continue;
        ++tried;
        EXPECT_EQ(Hero().Work().interactionTarget.Get(), Door().object);
    }
    EXPECT_GT(tried, 1);
}

// Who was disturbed at his work goes on with it, whoever lies between him and the wall.
TEST_F(TipHouse, ABodyDoesNotTakeThePressThatWasMeantForTheDoor) {
    Arrive(12);
    AnothersWallObject& door = Door();
    const int blows = door.HitCount;
    // HitCount goes down with the work, so this stops after the first blow that counts, with the
    // door still standing.
    WorkAt(door, [&] { return door.HitCount < blows; });
    const rt::Vec3 here = Hero().object->transform.Position();
    Instantiate(*rt::LoadTemplate("Enemy/Marauder"), here, rt::FromYaw(0))
        .Get<LootCharacterController>()
        ->Die();
    Play(2);
    EXPECT_EQ(Hero().Work().interactionTarget.Get(), door.object);

    const int left = door.HitCount; // a press in the middle of a blow counts too
    Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"), here + rt::Vec3(0, 0, -1), rt::FromYaw(0));
    const auto strikes = [] {
        return Hero().object->Get<PlayerMovementController>()->State == CharacterState::Attacking;
    };
    // Tries for up to three seconds to catch him in the middle of a blow, as the press below has
    // to fall into one.
    for (int i = 0; i < 30 && !strikes(); ++i) {
        Hero().Attack(true, true);
        Play(0.1f);
    }
    ASSERT_TRUE(strikes());
    Hero().Interact();
    Play(4);
    EXPECT_LT(door.HitCount, left);
}

TEST_F(TipHouse, WhoCutsOnWithoutLookingUpDiesThere) {
    // This turns off both the fighting during work and the first aid kits.
    listens = false;
    Arrive(12);
    for (AnothersWallObject* next = &Door(); next && !Hero().IsDead() && seconds < 300;) {
        WorkAt(*next, [next] { return next->IsBroken(); });
        next = nullptr;
        // Of the walls with roof objects that he can work on and reach, the last one found is
        // next. None left ends the loop, as do his death and 300 seconds.
        for (auto* wall : rt::FindAll<AnothersWallObject>())
            if (wall->CanInteract() && !wall->RoofObjects.empty() && Reaches(*wall))
                next = wall;
    }
    EXPECT_TRUE(Hero().IsDead());
}

// The raiders take any share, so nobody has to go in; Mia notices.
TEST_F(TipHouse, WhoSharesWithoutTheNotebookHearsSo) {
    std::set<std::string> thanks;
    // The same sharing is played twice, with and without the find on record. The set ends up with
    // two entries only if her words differ.
    for (const int found : {0, 58}) {
        PlayerPrefsExtend::SetInt("StoryFound", found);
        Stored(58, "", "RaiderCamp");
        while (Speaks())
            Tap();
        Story().CloseQuest("", MiaQuestType::RaidersShare);
        Play(1);
        ASSERT_TRUE(Speaks());
        Tap();
        thanks.insert(Message());
    }
    EXPECT_EQ(thanks.size(), 2u);
}
