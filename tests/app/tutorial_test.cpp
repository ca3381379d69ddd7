// The first day can be played to its end by whoever taps, in whatever order, and whenever he quits.
#include "app/in_place.hpp"
#include "core/first_steps.hpp"
#include "core/hints.hpp"
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "hero/after_death.hpp"
#include "hero/hero_fight.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "hud/status.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/box_window.hpp"
#include "inventory/card_access_ui.hpp"
#include "inventory/inventory_window.hpp"
#include "items/inventory_manager.hpp"
#include "locations/doors/door_object.hpp"
#include "quests/tutorial/collider_trigger.hpp"
#include "quests/tutorial/tutorial4_bunker_starting.hpp"
#include "quests/tutorial/tutorial_progress.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/storage/value_store.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/off_screen_indicator.hpp"

#include <gtest/gtest.h>

using namespace game;

namespace {
// Plays the first day in the bunker by touches on the screen and orders to walk, and checks the
// doors, the pointer, the hints and what outlasts a restart. Tap() and Go() do the small
// movements, Use() joins them, and Loot(), Fight(), Heal(), Repair() and LayCard() build on these;
// Step() numbers them in the order the day expects. Answer() waits for the question after the
// opening scene and settles whether he is taught, and Leaves() checks that he gets out. Things are
// looked up by name in the present world, so after Again() they have to be looked up anew.
struct FirstDay : InPlace {
    void SetUp() override {
        // Set before Enter(), so that the bunker already finds it true. Leaves() later waits for
        // this same flag to become false.
        kFlagTutorial.Set(true); // a new game
        InventoryItemBase::ForgetUses();
        Enter();
    }
    void TearDown() override {
        world.reset();
        rt::Input::Reset();
    }
    void Enter() {
        // The size is fixed because places on the screen are compared with it: 640, half of this
        // width, is what a later test takes for the middle.
        rt::Screen::SetSize(1280, 720);
        Visit("bunker_starting");
    }
    // Once more from the start of the program, after he has quit or something has killed it.
    void Again(bool quit) {
        // Either way Enter() follows, so the next start has only what was saved to go by.
        quit ? Quit() : Kill();
        Enter();
    }

    static PlayerMainCharacterController& Hero() { return *PlayerMainCharacterController::Instance; }
    // The part before the first slash is searched for by name, the rest is a path below that
    // object: "Hud/Actions/Use" finds Hud, then goes down to Actions/Use. The path needs a slash
    // and must name something that exists, for the result is dereferenced at once.
    static rt::Object& Thing(const std::string& path) {
        const auto root = path.find('/');
        return *rt::FindObject(path.substr(0, root))->FindPath(path.substr(root + 1));
    }
    // A name that no door bears is a failure of its own. Without that, a misspelt door would count
    // as shut and satisfy the tests that expect just this.
    static bool Open(const std::string& door) {
        for (const DoorObject* found : rt::FindAll<DoorObject>())
            if (found->_uniqueName == door)
                return found->IsOpen();
        ADD_FAILURE() << door;
        return false;
    }
    // Only a complete path counts; one that ends short of the place, before a shut door for
    // instance, does not.
    static bool Reaches(rt::Vec3 place) {
        return rt::FindPath(Hero().object->transform.Position(), place).status == rt::PathStatus::Complete;
    }
    // If the question is open and the widget belongs to another panel, the question is answered
    // first. That calls this method again, but only once, since the button lies in the question's
    // own panel. The widget needs a panel among its parents whenever the question is shown.
    void Tap(const rt::Object& widget, float rest = 0.4f) {
        const rt::Object& question = Thing("Screen/Question");
        if (question.Get<rt::Panel>()->shown && widget.GetInParents<rt::Panel>()->object != &question)
            Tap(*question.FindPath("Frame/Button")); // the program has forgotten his answer
        // Measured only after the question has been dealt with, so the finger goes to where the
        // widget is now.
        const rt::Vec2 at = widget.Get<rt::UiRect>()->OnScreen().Centre();
        rt::Input::FeedTouch(0, rt::Input::Phase::Began, at);
        Play(0.1f);
        rt::Input::FeedTouch(0, rt::Input::Phase::Ended, at);
        Play(rest);
    }
    // Looks every 0.2 s whether he is within 0.4 of the goal and gives up after 60 looks, about 12
    // s. Giving up is no failure here; whoever calls this must check what came of it.
    void Go(rt::Vec3 to) {
        Hero().object->Get<PlayerMovementController>()->MoveTo(to, 0.1f);
        for (int i = 0; i < 60 && glm::distance(Hero().object->transform.Position(), to) > 0.4f; ++i)
            Play(0.2f);
    }
    // Walks up to it and presses the hand. False: there is no way.
    bool Use(const char* thing) {
        // The thing itself may stand where nobody can walk, so four spots 0.9 from its middle are
        // tried, and the first with walkable ground near it and a complete way to it is taken.
        const rt::Vec3 place = Thing(thing).transform.Position();
        for (const rt::Vec3 side :
             {rt::Vec3(0.9f, 0, 0), rt::Vec3(-0.9f, 0, 0), rt::Vec3(0, 0, 0.9f), rt::Vec3(0, 0, -0.9f)}) {
            const auto spot = rt::NearestWalkable(place + side, 0.4f);
            if (!spot || !Reaches(*spot))
                continue;
            Go(*spot);
            // Which of the two ways is taken depends on what the hand has chosen by now, after the
            // walk. If the thing is neither the target nor usable, nothing is pressed.
            auto& wanted = *Thing(thing).Get<IInteractable>();
            if (Hero().Work().interactionTarget == &Thing(thing))
                Tap(Thing("Hud/Actions/Use"));
            else if (wanted.CanInteract()) // a body lies nearer: he points at what he means
                Hero().Work().Use(wanted);
            // Time for the interaction itself, and for a window to open at its end.
            Play(4);
            // True says only that he got there, not that anything happened. Loot() and LayCard()
            // therefore look for their window afterwards.
            return true;
        }
        return false;
    }
    // Does nothing if there is no way to the box or its window stays shut, so the steps can be
    // repeated or played in the wrong order without a failure here.
    void Loot(const char* box) {
        if (!Use(box) || !BoxWindow::Instance->isVisible())
            return;
        const rt::Object& window = *BoxWindow::Instance->object;
        Tap(*window.FindPath("Frame/TakeAll"));
        // Taking everything may have closed the window already; the other button is needed only if
        // it is still there.
        if (BoxWindow::Instance->isVisible())
            Tap(*window.FindPath("Frame/Close"));
    }
    // Each round picks a living enemy that has a way to the hero, walks up to it if it is more
    // than 3 away, and holds the attack button for 2 s. It is over when no such enemy is left, so
    // those behind shut doors do not count. Forty rounds without an end are a failure.
    void Fight() {
        for (int i = 0; i < 40; ++i) {
            const EnemyCharacterController* next = nullptr;
            // The last match in the list wins, not the nearest; the choice is made anew in each
            // round.
            for (const auto* enemy : rt::FindAll<EnemyCharacterController>())
                if (!enemy->IsDead() && enemy->isPathToPlayerAvailable())
                    next = enemy;
            if (!next)
                return;
            if (next->DistanceToPlayer > 3)
                Go(next->object->transform.Position());
            const rt::Vec2 at = Thing("Hud/Actions/Attack").Get<rt::UiRect>()->OnScreen().Centre();
            // The attack has finger 1, while Tap() uses finger 0.
            rt::Input::FeedTouch(1, rt::Input::Phase::Began, at);
            Play(2);
            rt::Input::FeedTouch(1, rt::Input::Phase::Ended, at);
            Play(0.2f);
        }
        ADD_FAILURE() << "a fight without end, health " << Hero().Health << " at "
                      << Hero().object->transform.Position().x << " " << Hero().object->transform.Position().z
                      << " kills " << kKilledZomby.Get();
    }
    // Taps the first slot in the window that holds this item; empty slots are passed over. A short
    // rest lets a second call follow quickly enough for a double tap.
    void Choose(const rt::Object& window, ItemName item, float rest = 0.4f) {
        for (const ItemCollectionSlot* slot : window.GetAllInChildren<ItemCollectionSlot>())
            if (const ItemPtr held = slot->item(); held && held->ID() == item)
                return Tap(*slot->object, rest);
        ADD_FAILURE() << "not there: " << rt::EnumName(item);
    }
    // Without a bandage he leaves the bag shut, so this step can be repeated after the bandage is
    // gone.
    void Heal() {
        if (InventoryManager::GetItemCount(ItemName::Heal_Bandage) == 0)
            return;
        const InventoryWindow& window = *InventoryWindow::Instance;
        Tap(Thing("Hud/Actions/OpenBag"));
        Choose(*window.object, ItemName::Heal_Bandage);
        Tap(*window.chooseButton->object);
        Tap(*window.object->FindPath("Frame/Close"));
    }
    // The window's buttons are pressed in turn, first the repair, then the close.
    void Repair() {
        if (!Use("Doors/Repair/Door_El_Pult_Repare"))
            return;
        for (const char* press : {"Repair", "Close"})
            for (rt::Button* button : rt::FindAll<rt::Button>())
                if (const auto* window = button->object->GetInParents<rt::Panel>();
                    button->object->Name() == press && window && window->shown &&
                    window->object->Name() == "Repair")
                    Tap(*button->object);
        Play(1);
    }
    // Without the card he still presses Open, as an impatient player would, and then closes the
    // window if that has not opened the door and shut it.
    void LayCard() {
        if (!Use("Doors/Card/Door_El_Pult_Card_Access") || !CardAccessUI::Instance->isVisible())
            return;
        const rt::Object& window = *CardAccessUI::Instance->object;
        if (InventoryManager::GetItemCount(ItemName::CardAccess_SkiptoCSector) > 0)
            Choose(window, ItemName::CardAccess_SkiptoCSector);
        Tap(*window.FindPath("Frame/Open"));
        if (CardAccessUI::Instance->isVisible())
            Tap(*window.FindPath("Frame/Close"));
    }
    // The question comes after the opening scene.
    void Answer(bool taught) {
        // The same 34 s are used wherever a test needs the question on the screen; one that looks
        // just before it waits 33.
        Play(34);
        const rt::Object& question = Thing("Screen/Question");
        // ASSERT_TRUE returns from this function only, not from the test that called it.
        ASSERT_TRUE(question.Get<rt::Panel>()->shown);
        // "Button" accepts the lessons, "No" declines them.
        Tap(*question.FindPath(taught ? "Frame/Button" : "Frame/No"));
    }

    // All that there is to do, in its order.
    static constexpr int steps = 9;
    void Step(int step) {
        switch (step) {
        case 0:
            return void(Use("Doors/Cell/Door_El_Pult_01"));
        case 1:
            return Loot("Finds/Machete");
        case 2:
            return Fight();
        case 3:
            return Loot("Finds/Medecine");
        case 4:
            return Heal();
        case 5:
            return Loot("Finds/Repare");
        case 6:
            return Repair();
        case 7:
            return Loot("Finds/ColliderTriggerExitRoom");
        default:
            return LayCard();
        }
    }
    // First asks whether there is a way out at all, and if not names the doors that are shut. Then
    // he walks there and has up to 30 s, 300 times 0.1, until the flag of the tutorial falls.
    // Reaching the place is not enough: only the fallen flag gives true.
    bool Leaves() {
        const rt::Vec3 way{-12, 0, 5.7f};
        if (!Reaches(way)) {
            for (const DoorObject* door : rt::FindAll<DoorObject>())
                if (!door->IsOpen())
                    ADD_FAILURE() << "shut: " << door->_uniqueName;
            return false;
        }
        Hero().object->Get<PlayerMovementController>()->MoveTo(way, 0.1f);
        for (int i = 0; i < 300 && kFlagTutorial.Get(); ++i)
            Play(0.1f);
        return !kFlagTutorial.Get();
    }
};

} // namespace

TEST_F(FirstDay, AsksNothingWhileTheSettingsAreOpen) {
    const rt::Panel &question = *Thing("Screen/Question").Get<rt::Panel>(),
                    &settings = *Status::Instance->SettingsPanel;
    Status::Instance->OpenSettingsWnd();
    // Longer than the 34 s after which the question is otherwise there, so it has been held back
    // and not merely been slow.
    Play(40);
    EXPECT_TRUE(settings.shown);
    EXPECT_FALSE(question.shown);
    // The longer rest gives the question time to appear once the settings are gone.
    Tap(*settings.object->FindPath("Frame/Close"), 2);
    EXPECT_FALSE(settings.shown);
    EXPECT_TRUE(question.shown);
}

TEST_F(FirstDay, MayBeLeftAtTheQuestionToo) {
    Play(34);
    rt::Input::FeedKey("Escape", true);
    Play(0.5f);
    const rt::Object& leave = *rt::FindObject("Quit");
    ASSERT_TRUE(leave.Get<rt::Panel>()->shown);
    const rt::Vec2 stay = leave.FindPath("Frame/Button")->Get<rt::UiRect>()->OnScreen().Centre();
    // Touches the bare point on the screen. The fixture's own Tap() would answer the open question
    // first, and then nothing would show which of the two windows lies on top.
    InPlace::Tap(stay);
    Play(0.5f);
    EXPECT_FALSE(leave.Get<rt::Panel>()->shown) << "it lies below the question";
    EXPECT_TRUE(Thing("Screen/Question").Get<rt::Panel>()->shown);
    // Two spans of 120 s are compared: with the question open the water must not change at all,
    // after the answer it must fall.
    const float water = PlayerState::Instance->water;
    Play(120);
    EXPECT_EQ(PlayerState::Instance->water, water) << "who leaves it open for an hour finds himself dead";
    Tap(Thing("Screen/Question/Frame/Button"));
    Play(120);
    EXPECT_LT(PlayerState::Instance->water, water);
}

TEST_F(FirstDay, IsPlayedThroughAndEachStepOpensADoor) {
    std::vector<BunkerSteps> passed;
    // The callback writes into a local vector, so it has to be removed before the test ends. It
    // stays until after Leaves(), because the exit is reported too.
    const int id = Tutorial4BunkerStarting::Passed.Add([&](BunkerSteps step) { passed.push_back(step); });
    Answer(true);
    // One entry for each step, with the door that this step must open; an empty one means that no
    // door is expected. Finding the medicine (3) opens nothing, for instance, while healing (4)
    // opens door_5.
    static constexpr const char* opened[steps] = {"cell_door", "door_1",      "door_4", "",         "door_5",
                                                  "",          "repair_door", "",       "card_door"};
    for (int step = 0; step < steps; ++step) {
        const std::string door = opened[step];
        // Shut before the step and open after it: only both together show that this step opened
        // the door and not an earlier one.
        EXPECT_FALSE(!door.empty() && Open(door)) << door;
        Step(step);
        EXPECT_TRUE(door.empty() || Open(door)) << door;
    }
    EXPECT_TRUE(Leaves());
    Tutorial4BunkerStarting::Passed.Remove(id);
    using enum BunkerSteps;
    EXPECT_EQ(passed, (std::vector{StartTutorial, TakeTutorial, FightTutorial, SnakeTutorial, HealingTutorial,
                                   DoorOpenTutorial, AccessCardTutorial, ExitBunkerTutorial}));
}

TEST_F(FirstDay, WhoIsNotHurtKeepsHisMedicine) {
    Answer(true);
    for (int step = 0; step < 3; ++step)
        Step(step);
    // Set after the fight, whose damage varies. With 96 left there is nothing to heal, so step 3
    // alone must open the door that otherwise waits for step 4.
    PlayerState::Instance->SaveHP(96, false);
    Step(3);
    Play(0.5f);
    EXPECT_TRUE(Open("door_5"));
    EXPECT_FALSE(Tutorial4BunkerStarting::Instance->pointer->At());
    EXPECT_EQ(InventoryManager::GetItemCount(ItemName::Heal_FirstAid), 1u);
}

TEST_F(FirstDay, WhoIsBadlyHurtIsShownTheBandageThatHeIsToldToUse) {
    Answer(true);
    Step(0);
    Step(1);
    Tap(Thing("Hud/Goal")); // takes the knife in hand
    Step(2);
    PlayerState::Instance->SaveHP(40, false); // the first aid kit would heal more
    Step(3);
    Tap(Thing("Hud/Actions/OpenBag"));
    const TutorialPointer& pointer = *Tutorial4BunkerStarting::Instance->pointer;
    // He has more than one remedy in the bag, so it is not enough that the pointer stands at some
    // slot; the item in it is compared too.
    ASSERT_TRUE(pointer.At() && pointer.At()->object->Get<ItemCollectionSlot>());
    EXPECT_EQ(pointer.At()->object->Get<ItemCollectionSlot>()->item()->ID(), ItemName::Heal_Bandage);
    Choose(*InventoryWindow::Instance->object, ItemName::Heal_Bandage);
    // Once the bandage is chosen, the pointer must move on from the slot to the button that uses
    // it.
    EXPECT_EQ(pointer.At(), InventoryWindow::Instance->chooseButton->object->Get<rt::UiRect>());
    Tap(*InventoryWindow::Instance->chooseButton->object);
    Tap(*InventoryWindow::Instance->object->FindPath("Frame/Close"));
    EXPECT_FALSE(pointer.At()) << "the first aid kit is kept";
    Again(true);
    // Asked through Instance once more, since the reference above was taken before the restart.
    EXPECT_FALSE(Tutorial4BunkerStarting::Instance->pointer->At()) << "after a restart too";
}

TEST_F(FirstDay, ThePointerLeavesWithTheButtonWhenADoubleTapTakesTheKnife) {
    Answer(true);
    Step(0);
    Step(1);
    Tap(Thing("Hud/Actions/OpenBag"));
    const InventoryWindow& bag = *InventoryWindow::Instance;
    const TutorialPointer& pointer = *Tutorial4BunkerStarting::Instance->pointer;
    // A rest of only 0.1 s, so that the next tap on the same slot still makes a double tap. In
    // between the pointer has moved to the button.
    Choose(*bag.object, ItemName::Weapons_BigKnife, 0.1f);
    ASSERT_EQ(pointer.At(), bag.chooseButton->object->Get<rt::UiRect>());
    // The second tap equips the knife without the button, and a pointer that waits for the button
    // would stay behind.
    Choose(*bag.object, ItemName::Weapons_BigKnife);
    ASSERT_TRUE(InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon));
    EXPECT_FALSE(pointer.At());
}

TEST_F(FirstDay, OneTapOnTheTaskTakesTheKnifeInHand) {
    Answer(true);
    Step(0);
    Step(1);
    const rt::Object& task = Thing("Hud/Goal");
    EXPECT_EQ(task.FindPath("Text")->Get<rt::LocalisedText>()->term, "Tutorial/Step_Hold");
    EXPECT_EQ(Tutorial4BunkerStarting::Instance->pointer->At(), task.Get<rt::UiRect>());
    // Walks up to each infected he can reach, so that at least one hunts him when the task is
    // tapped.
    for (const auto* enemy : rt::FindAll<EnemyCharacterController>())
        if (enemy->isPathToPlayerAvailable())
            Go(enemy->object->transform.Position());
    EXPECT_GT(Hero().HuntingEnemiesCount, 0); // also in the middle of a fight
    Tap(task);
    EXPECT_TRUE(InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon));
    EXPECT_EQ(task.FindPath("Text")->Get<rt::LocalisedText>()->term, "Tutorial/Step_Fight");
}

TEST_F(FirstDay, WhoKnowsItAllTakesTheKnifeWithOneTapToo) {
    Answer(false);
    Step(0);
    Step(1);
    const rt::Object& task = Thing("Hud/Goal");
    EXPECT_EQ(task.FindPath("Text")->Get<rt::LocalisedText>()->term, "Tutorial/Step_Hold");
    Tap(task);
    EXPECT_TRUE(InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon));
    // The tap works as it does for one who is taught, but the text goes on to the next door
    // instead of to the fight.
    EXPECT_EQ(task.FindPath("Text")->Get<rt::LocalisedText>()->term, "Tutorial/Step_NextDoor");
}

TEST_F(FirstDay, TheHandGoesToWhatIsMarkedBeforeWhatIsBesideIt) {
    Answer(true);
    // The doors are opened directly and not by playing the steps; the jammed door and the one with
    // the card stay shut.
    for (const char* door : {"Cell/Door_El_Pult_01", "Gate1/Door_El_Pult_Auto", "Gate2/Door_El_Pult_Auto",
                             "Gate3/Door_El_Pult_Auto", "Gate4/Door_El_Pult_Auto", "Gate5/Door_El_Pult_Auto"})
        Thing(std::string("Doors/") + door).Get<DoorObject>()->OpenDoor();
    Hero().object->Get<rt::NavAgent>()->Warp({5.2f, 0, 3.4f}); // nearer to the door
    Play(0.2f);
    const rt::Object &chest = Thing("Finds/Repare"), &door = Thing("Doors/Repair/Door_El_Pult_Repare");
    EXPECT_EQ(Hero().Work().interactionTarget.Get(), &chest);
    // The chest is reported as used without a search. From then on it is no longer the marked one,
    // and the nearer door must win from the very same spot.
    chest.Get<ColliderTrigger>()->Used();
    Play(0.2f);
    EXPECT_EQ(Hero().Work().interactionTarget.Get(), &door);
}

TEST_F(FirstDay, TheHandGoesBackToTheMarkedChestWhileItStillHoldsSomething) {
    Answer(true);
    for (const char* door : {"Cell/Door_El_Pult_01", "Gate1/Door_El_Pult_Auto", "Gate2/Door_El_Pult_Auto",
                             "Gate3/Door_El_Pult_Auto", "Gate4/Door_El_Pult_Auto"})
        Thing(std::string("Doors/") + door).Get<DoorObject>()->OpenDoor();
    const rt::Object& marked = Thing("Finds/Medecine");
    for (const bool searched : {false, true}) {
        // The flag is set by hand, so the same four spots are tried with a chest that was never
        // opened and with one that was searched but not emptied.
        marked.Get<BoxTrigger>()->firstCheck = !searched;
        for (const float x : {10.5f, 11.5f, 12.5f, 13.5f}) {
            Hero().object->Get<rt::NavAgent>()->Warp({x, 0, 4.2f});
            Play(0.2f);
            EXPECT_EQ(Hero().Work().interactionTarget.Get(), &marked) << x << " " << searched;
        }
    }
}

TEST_F(FirstDay, TheTaskNeverCoversItsArrow) {
    Answer(false);
    const auto area = [](const char* widget) { return Thing(widget).Get<rt::UiRect>()->OnScreen(); };
    int seen = 0;
    for (const char* opened :
         {"Cell/Door_El_Pult_01", "Gate1/Door_El_Pult_Auto", "Gate2/Door_El_Pult_Auto",
          "Gate3/Door_El_Pult_Auto", "Gate4/Door_El_Pult_Auto", "Gate5/Door_El_Pult_Auto",
          "Repair/Door_El_Pult_Repare", "Card/Door_El_Pult_Card_Access"}) {
        // Opening one door after another sends the mark on to its next place, so it has to be read
        // again in each round.
        Thing(std::string("Doors/") + opened).Get<DoorObject>()->OpenDoor();
        Play(0.1f);
        const rt::Vec3 mark = Thing("Tutorial/Mark").transform.Position();
        // Three places across and five distances, 1 to 5, make 15 views for each mark; those
        // without walkable ground are left out.
        for (const float x : {-3.f, 0.f, 3.f})
            for (float away = 1; away < 6; ++away) {
                if (!Hero().object->Get<rt::NavAgent>()->Warp({mark.x + x, 0, mark.z - away}))
                    continue;
                Play(0.4f);
                const rt::Area line = area("Hud/Goal"), arrow = area("Tutorial/Mark/Icon");
                EXPECT_FALSE(arrow.Meets(line)) << opened << " from " << x << " " << away;
                ++seen;
            }
    }
    // If nearly all the places were left out, the test would pass without having looked at
    // anything.
    EXPECT_GT(seen, 30);
}

TEST_F(FirstDay, ATapOnTheMarkMeansWhatLiesBelowIt) {
    Answer(true);
    // Takes the mark's place in the world, turns it into a point on the screen and touches that.
    // It is read at each call, because the mark has moved on to the box by the second tap. The 6 s
    // cover the walk and the use.
    const auto tapMark = [this] {
        const rt::Vec3 mark = Thing("Tutorial/Mark").transform.Position();
        InPlace::Tap(rt::Vec2(rt::Camera::Main()->WorldToScreen(mark)));
        Play(6);
    };
    tapMark();
    EXPECT_TRUE(Open("cell_door"));
    tapMark();
    EXPECT_TRUE(BoxWindow::Instance->isVisible());
}

// The mark over it bobs.
TEST_F(FirstDay, TheArrowAtTheEdgeDoesNotFlicker) {
    Answer(false);
    Thing("Doors/Cell/Door_El_Pult_01").Get<DoorObject>()->OpenDoor();
    Thing("Doors/Gate1/Door_El_Pult_Auto").Get<DoorObject>()->OpenDoor();
    Play(0.1f);
    const rt::Vec3 mark = Thing("Tutorial/Mark").transform.Position();
    const auto& way = *Thing("Hud/GoalWay/Clear/Way").Get<OffScreenIndicator>();
    int tried = 0;
    // From 14 to the left to 14 to the right in steps of half a unit the mark passes from inside
    // the view to outside it, and the flicker would show where it crosses the edge.
    for (float x = -14; x <= 14; x += 0.5f) {
        if (!Hero().object->Get<rt::NavAgent>()->Warp({mark.x + x, 0, mark.z - 2}))
            continue;
        ++tried;
        Play(1.5f);
        int changes = 0; // in one of its rounds
        // 32 times 0.05 s, so 1.6 s. One change is allowed, two mean that the arrow went and came
        // back while he stood still.
        for (int i = 0; i < 32; ++i) {
            const bool before = way.Points();
            Play(0.05f);
            changes += way.Points() != before;
        }
        EXPECT_LT(changes, 2) << x;
    }
    EXPECT_GT(tried, 10);
}

TEST_F(FirstDay, WhatIsNextIsPointedAtAlsoFromAnotherRoom) {
    Answer(true);
    for (const char* door : {"Cell/Door_El_Pult_01", "Gate1/Door_El_Pult_Auto", "Gate2/Door_El_Pult_Auto",
                             "Gate3/Door_El_Pult_Auto", "Gate4/Door_El_Pult_Auto"})
        Thing(std::string("Doors/") + door).Get<DoorObject>()->OpenDoor();
    const rt::Object& way = Thing("Hud/GoalWay/Clear/Way");
    for (const rt::Vec3 from : {rt::Vec3(12, 0, -3), rt::Vec3(6, 0, -3), rt::Vec3(0, 0, -3)}) {
        Hero().object->Get<rt::NavAgent>()->Warp(from);
        Play(1);
        EXPECT_TRUE(way.Active() && way.Get<OffScreenIndicator>()->Points()) << from.x;
    }
    const rt::Vec2 at = way.Get<rt::UiRect>()->OnScreen().Centre();
    // Half of the 1280 that the screen is wide.
    EXPECT_GT(at.x, 640) << "the way there leads to the right";
    Hero().object->Get<rt::NavAgent>()->Warp({12, 0, 3});
    Play(1);
    EXPECT_FALSE(way.Get<OffScreenIndicator>()->Points()) << "it is marked itself, in view";
}

TEST_F(FirstDay, GoesOnWhereHeQuit) {
    Answer(true);
    for (int step = 0; step < steps; ++step) {
        Step(step);
        // He quits after the last step as well, so even the opened card door must be found open
        // again.
        Again(true);
    }
    EXPECT_TRUE(Leaves());
}

TEST_F(FirstDay, EndsWellAlsoWhenTheProgramIsKilledAfterEveryStep) {
    Answer(true);
    for (int step = 0; step < steps; ++step) {
        Step(step);
        // After steps 1, 3, 5 and 7 something is saved before the end, after the others nothing is
        // added, so the day is taken up again from both kinds of saved state.
        if (step % 2)
            Device::Save(); // without the place and the bag
        Again(false);
    }
    // What was lost with the program may have to be done once more, so all the steps are gone
    // through again; those already done do no harm.
    for (int step = 0; step < steps; ++step)
        Step(step);
    EXPECT_TRUE(Leaves());
}

TEST_F(FirstDay, TheWrongOrderLocksNobodyIn) {
    Answer(true);
    // Backwards, a round may bring him only one step further, so there are as many rounds as
    // steps. It stops as soon as there is a way out, at the same place that Leaves() walks to.
    for (int round = 0; round < steps && !Reaches({-12, 0, 5.7f}); ++round) {
        for (int step = steps - 1; step >= 0; --step)
            Step(step);
        // and he throws away whatever he has found
        for (const ItemName lost : {ItemName::CardAccess_SkiptoCSector, ItemName::Resources_Wire})
            if (round % 2 == 0)
                InventoryManager::RemoveItem(lost, 9);
    }
    EXPECT_TRUE(Leaves());
}

// The parameter is the name of the button in the question that he answers with.
struct Answers : FirstDay, testing::WithParamInterface<const char*> {};

TEST_P(Answers, HeIsToldHowToWalkUntilHeDoes) {
    const auto told = [] { return Thing("Hud/Hints/Joystick").Active(); };
    Play(33);
    EXPECT_FALSE(told()) << "an arrow points at the stick";
    Tap(Thing(std::string("Screen/Question/Frame/") + GetParam()));
    EXPECT_TRUE(told());
    Again(true);
    EXPECT_TRUE(told());
    // From here on the hint counts as followed, and the restart after it shows that this is
    // remembered.
    Hints::Follow(Hint::Joystick);
    Again(true);
    EXPECT_FALSE(told());
}
INSTANTIATE_TEST_SUITE_P(FirstDay, Answers, testing::Values("Button", "No"));

TEST_F(FirstDay, TheUnseenBlowIsTaughtBeforeTheFirstFight) {
    Answer(false);
    const rt::Object& hint = Thing("Hud/Hints/Sneak");
    EXPECT_FALSE(hint.Active());
    Hero().object->Get<rt::NavAgent>()->Warp({-3.7f, 0, -3}); // before the door of the first infected
    // Near enough to the door for the hint to appear, though the door has not been opened.
    Play(0.3f);
    EXPECT_TRUE(hint.Active());
    Tap(Thing("Hud/Actions/Hide"));
    EXPECT_FALSE(hint.Active());
}

TEST_F(FirstDay, NoArrowStaysAtTheButtonsOnceAllAreDead) {
    Answer(true);
    Hero().Health = 100;
    while (!Open("door_4")) {
        // Any living infected will do, even behind a shut door, since he is put beside it and does
        // not walk. If none is left and the door is still shut, the assertion ends the loop.
        EnemyCharacterController* next = nullptr;
        for (auto* enemy : rt::FindAll<EnemyCharacterController>())
            if (!enemy->IsDead())
                next = enemy;
        ASSERT_TRUE(next);
        Hero().object->Get<rt::NavAgent>()->Warp(next->object->transform.Position() + rt::Vec3(-1, 0, 0));
        // One blow is then enough, so each round of 3 s should end with a dead one.
        next->Health = 1;
        Play(0.3f);
        Hero().Fight().StrikeAt(*next); // by a tap on it
        Play(3);
    }
    const rt::UiRect* at = Tutorial4BunkerStarting::Instance->pointer->At();
    // The name is read only if the check fails, and then there is a widget to ask.
    EXPECT_FALSE(at) << at->object->Name();
}

// Behind the jammed one a chest stands in the dark.
TEST_F(FirstDay, ATapOnAShutDoorMeansNothingBehindIt) {
    Answer(true);
    // Steps 0 to 5 stop just before the repair, so the jammed door is still shut.
    for (int step = 0; step < 6; ++step)
        Step(step);
    Play(3);
    const rt::Object& door = Thing("Doors/Repair/Door_El_Pult_Repare");
    const rt::Vec3 here = Hero().object->transform.Position();
    // Six points on the door, by height and by shift along z. The upper ones are where a tap could
    // be taken for something that lies behind it.
    for (const auto& [height, aside] :
         {std::pair(1.f, 0.5f), {1.7f, 0.f}, {1.7f, 0.5f}, {2.2f, -0.5f}, {2.2f, 0.f}, {2.2f, 0.5f}}) {
        InPlace::Tap(rt::Vec2(
            rt::Camera::Main()->WorldToScreen(door.transform.Position() + rt::Vec3(0, height, aside))));
        EXPECT_TRUE(Hero().Work().IsMovingToInteract()) << height << " " << aside;
        // The order is taken back and he returns to the same spot, so each point is tapped from
        // the same view.
        Hero().Work().StopMovingToInteractable();
        Hero().object->Get<PlayerMovementController>()->Stop();
        Hero().object->Get<rt::NavAgent>()->Warp(here);
        Play(1);
    }
}

TEST_F(FirstDay, WhoKnowsItAllFindsEveryDoorWilling) {
    Answer(false);
    for (const bool again : {false, true}) {
        if (again)
            Again(true);
        // Nobody teaches him, so this object must be missing, right after the answer and again
        // after a restart.
        EXPECT_FALSE(Tutorial4BunkerStarting::Instance);
        for (const DoorObject* door : rt::FindAll<DoorObject>())
            EXPECT_TRUE(door->IsOpen() || door->CanInteract()) << door->_uniqueName;
    }
    Hero().Health = 100;
    for (const char* door :
         {"Cell/Door_El_Pult_01", "Gate1/Door_El_Pult_Auto", "Gate2/Door_El_Pult_Auto",
          "Gate3/Door_El_Pult_Auto", "Gate4/Door_El_Pult_Auto", "Gate5/Door_El_Pult_Auto"}) {
        // The joined name is a temporary, but it lives until the call returns, so the pointer into
        // it stays valid that long.
        Use((std::string("Doors/") + door).c_str());
        Fight();
    }
    // The jammed door and the one with the card were not used, and he must get out all the same.
    EXPECT_TRUE(Leaves());
}

TEST_F(FirstDay, HeStrikesBackWithLittleHealthLeftToo) {
    Answer(false);
    for (const char* door : {"Cell/Door_El_Pult_01", "Gate1/Door_El_Pult_Auto", "Gate2/Door_El_Pult_Auto"})
        Thing(std::string("Doors/") + door).Get<DoorObject>()->OpenDoor();
    Go({6, 0, -3}); // and stands there, bare-handed
    Play(60);
    // Both belong together: he has been beaten down to little, and still nobody hunts him at the
    // end, though no button was pressed.
    EXPECT_LT(Hero().Health, 26);
    EXPECT_EQ(Hero().HuntingEnemiesCount, 0) << "nothing can kill him yet, and he let them beat him for ever";
}

TEST_F(FirstDay, NobodySpeaksOfAnInfectedThatIsDead) {
    Answer(true);
    const rt::Vec3 sleeps = Thing("Tutorial/Sleeper").transform.Position();
    EnemyCharacterController* sleeper = nullptr;
    for (auto* enemy : rt::FindAll<EnemyCharacterController>())
        if (glm::distance(enemy->object->transform.Position(), sleeps) < 2)
            sleeper = enemy;
        else
            Destroy(enemy->object);
    ASSERT_TRUE(sleeper);
    const std::string told = rt::Locale::TextOr("Tutorial/Sleeper", "");
    // Goes to x = 0 first and then to x = 10, so each call is a new approach, and tells whether
    // the message on the screen is the one about the sleeper.
    const auto comes = [&] {
        for (const float x : {0.f, 10.f}) {
            Hero().object->Get<rt::NavAgent>()->Warp({x, 0, -3});
            Play(0.5f);
        }
        return Status::Instance->QuestMessageText->text == told;
    };
    EXPECT_TRUE(comes());
    // Long enough for the first showing to be over. On the second approach the stick must stay, so
    // he is not held up again.
    Play(11);
    comes();
    EXPECT_TRUE(Thing("Hud/Stick").Active()) << "he has seen that already";
    sleeper->Die();
    Play(0.2f);
    // The text must go soon after the death, not only when its time is up.
    EXPECT_NE(Status::Instance->QuestMessageText->text, told);
    Play(11);
    EXPECT_FALSE(comes());
}

TEST_F(FirstDay, TheNextRoomIsShownBeforeHeFightsThere) {
    Play(3);
    Again(true); // he has seen the beginning of the opening twice
    Answer(true);
    Step(0);
    Step(1);
    // Looked up after the restart, and used as the sign of whether the player has control: it is
    // hidden while the room is shown.
    const rt::Object& stick = Thing("Hud/Stick");
    while (!Open("door_2")) {
        const EnemyCharacterController* next = nullptr;
        for (const auto* enemy : rt::FindAll<EnemyCharacterController>())
            if (!enemy->IsDead() && enemy->isPathToPlayerAvailable())
                next = enemy;
        ASSERT_TRUE(next);
        Go(next->object->transform.Position());
        const rt::Vec2 at = Thing("Hud/Actions/Attack").Get<rt::UiRect>()->OnScreen().Centre();
        rt::Input::FeedTouch(1, rt::Input::Phase::Began, at);
        // Keeps the button down until the door opens, or for 6 s at most; then the next infected
        // is sought.
        for (int i = 0; i < 60 && !Open("door_2"); ++i)
            Play(0.1f);
        // The fight is already won here. If the held button still made him seek enemies, he would
        // run through the open door before the room was shown.
        Play(2); // the button stays down
        rt::Input::FeedTouch(1, rt::Input::Phase::Ended, at);
        Play(0.3f);
    }
    EXPECT_LT(Hero().object->transform.Position().x, 3) << "a held button carries him on";
    Hero().object->Get<PlayerMovementController>()->MoveTo({4, 0, -3}, 0.1f);
    // Up to 8 s to reach the next room, ended early by the stick vanishing; 11 s later it must be
    // back.
    for (int i = 0; i < 80 && stick.Active(); ++i)
        Play(0.1f);
    EXPECT_FALSE(stick.Active());
    Play(11);
    EXPECT_TRUE(stick.Active());
}
