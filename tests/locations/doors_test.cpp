// Every kind of door and whatever opens like one, from its template: what each way to use it makes of its
// tag, its way, its sound and what the location keeps of it.
#include "characters/base_character_controller.hpp"
#include "characters/damage_info.hpp"
#include "core/the_hero.hpp"
#include "core/travel_state.hpp"
#include "inventory/card_access_ui.hpp"
#include "inventory/household.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/player.hpp"
#include "locations/doors/bunker_door.hpp"
#include "locations/doors/card_access_object.hpp"
#include "locations/doors/door_pc_lock.hpp"
#include "locations/doors/generators.hpp"
#include "locations/doors/jammed_door.hpp"
#include "locations/doors/repair_trigger.hpp"
#include "locations/location_saver_loader.hpp"
#include "locations/puzzles/code_lock.hpp"
#include "locations/puzzles/locked_door_object.hpp"
#include "locations/puzzles/pc_lock_controller.hpp"
#include "locations/puzzles/radio_message.hpp"
#include "locations/town/roof.hpp"
#include "locations/town/shift_hero_position.hpp"
#include "locations/town/short_cut.hpp"
#include "locations/traps/electric_trap.hpp"
#include "locations/traps/lazers.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/storage/value_store.hpp"
#include "runtime/text/locale.hpp"

using namespace game;
using rt::Vec3;

namespace {

// Stands in for a character and writes down each blow as its source and damage, such as "Laser
// 25". It never dies, so a test can go on counting after heavy blows.
struct Victim : BaseCharacterController {
    std::vector<std::string> hits;
    int TakeDamage(const DamageInfo& damage) override {
        hits.push_back(damage.source + " " + std::to_string(damage.damage));
        return damage.damage;
    }
    bool IsDead() const override { return false; }
    DESCRIBE(Victim, (BaseCharacterController))
};

// Tests either put doors straight into the household's world or, where saving matters, give fill a
// builder and call Enter and then Leave. The builder has to be set before Enter, because loading
// the scene calls it.
struct DoorsTest : testing::Test {
    Household home;
    std::string place = "Bunker";
    std::function<void()> fill;

    // The player and the GameManager are marked to outlast the change of scene before it is
    // loaded. The location is set first as well, so that it is known while the new scene is being
    // filled.
    void Enter() {
        KeepAcrossScenes(*home.player->object);
        KeepAcrossScenes(*rt::FindObject("GameManager"));
        // The scene gets a saver and then whatever fill builds. Since fill is called at each load,
        // Leave brings back the same objects under the same names, for the saved state to be laid
        // upon.
        home.world->fillScene = [this](rt::Scene&) {
            rt::Create("Location").Add<LocationSaverLoader>();
            fill();
        };
        TravelState::Instance->SetCurrentLocation(place);
        rt::LoadScene(place);
        Play(0.1f);
    }
    // Pauses, restarts the household and builds the place anew. Nothing in the old scene outlives
    // this, so whatever is open afterwards must come from what was stored.
    void Leave() {
        home.world->Pause(true);
        home.Restart();
        Enter();
    }
    void Play(float seconds) {
        for (float t = 0; t < seconds; t += 0.05f)
            home.world->Frame(0.05f);
    }
    // Makes an object from its template, facing straight ahead, and renames it so that FindObject
    // can find it by the name a test chose.
    static rt::Object& Put(const char* path, const char* name, Vec3 at = Vec3(0)) {
        rt::Object& made = Instantiate(*rt::LoadTemplate(path), at, rt::FromYaw(0));
        made.SetName(name);
        return made;
    }
    // Somebody who walks through volumes.
    static Victim& Hero(Vec3 at) {
        rt::Object& hero = rt::Create("Hero");
        hero.transform.SetPosition(at);
        hero.SetTag("Player");
        hero.Add<rt::CapsuleCollider>().trigger = true;
        hero.Add<rt::Body>().kinematic = true;
        // Code that asks for the hero through TheHero has to find this one.
        TheHero::object = hero;
        return hero.Add<Victim>();
    }
};

// Puts all that matters about a door into one string, so a failure shows the whole state at once:
// its tag, whether its way is blocked, open or shut, broken, and usable. A fresh door gives
// "Resource blocked shut usable". The part about the way is left out if there is no Way below it.
// The object must have both an IMechanism and an InteractionObject.
std::string State(const rt::Object& door) {
    const auto* mechanism = door.Get<IMechanism>();
    const auto* way = door.FindPath("Way");
    const auto* thing = door.Get<InteractionObject>();
    std::string state = door.Tag();
    if (way)
        state += way->Get<rt::NavObstacle>()->Enabled() ? " blocked" : " free";
    state += mechanism->IsOpen() ? " open" : " shut";
    state += mechanism->IsBroken() ? " broken" : "";
    return state + (thing->canInteract ? " usable" : "");
}

} // namespace

TEST_F(DoorsTest, EachKindOpensJamsAndComesBackInItsOwnWay) {
    const char *shut = "Resource blocked shut usable", *open = "DoorOpen free open",
               *mended = "DoorOpen free open broken";
    // Each row holds a kind of door and its state after use, whether it is heard then, its state
    // after a repair, and its state when restored as open. A jammed door shows why the way is told
    // apart from the rest: it counts as open while its way stays blocked, until it is repaired.
    struct {
        const char *kind, *used; // a second after its use
        bool heard;
        const char *repaired, *restored;
    } cases[] = {
        {"Doors/Gate", open, true, mended, open},
        {"Doors/Falling", open, true, mended, open},
        {"Doors/ByItself", open, true, mended, open},
        {"Doors/Jammed", "DoorOpen blocked open", false, mended, "DoorOpen blocked open"},
        {"Doors/Card", shut, false, mended, open},
        {"Doors/Terminal", shut, false, shut, open}, // its repair only forgets the fault
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.kind);
        // Use, repair and restoring each get a fresh door, so none starts from what another left.
        // The return type is written out because a lambda would otherwise return the door by
        // value.
        const auto make = [&]() -> DoorObject& {
            DoorObject& made = *Put(c.kind, "Door").Get<DoorObject>();
            Play(0.1f);
            made.canInteract = true; // the one that opens by itself is never offered
            EXPECT_EQ(State(*made.object), shut);
            return made;
        };
        const auto sounds = [](const DoorObject& door) {
            return door.object->Get<rt::AudioSource>()->Playing();
        };
        DoorObject& used = make();
        used.ApplyIteraction();
        // At 0.8 seconds the door must still be silent; at 1.2 the kinds that open by use must be
        // heard.
        Play(0.8f);
        EXPECT_FALSE(sounds(used));
        Play(0.4f);
        EXPECT_EQ(State(*used.object), c.used);
        EXPECT_EQ(sounds(used), c.heard);

        DoorObject& broken = make();
        // The fault is set by hand before the repair. Most kinds open through it and still count
        // as broken, while the terminal stays shut and usable.
        broken.isBroken = true;
        broken.Repaired();
        EXPECT_EQ(State(*broken.object), c.repaired);

        DoorObject& restored = make();
        // A door brought back from a saved state takes its final form at once and makes no sound.
        restored.Restore(true, false);
        EXPECT_EQ(State(*restored.object), c.restored);
        EXPECT_FALSE(sounds(restored));
        // Closing restores tag, way and use together, and closing a shut door must change nothing.
        for (int twice = 0; twice < 2; ++twice) {
            restored.CloseTheDoor();
            EXPECT_EQ(State(*restored.object), shut);
        }
    }
}

TEST_F(DoorsTest, ABrokenOneAsksForItsRepair) {
    int recipe = 0;
    // Takes the place of the repair window: it notes which recipe was asked for and repairs the
    // thing on the spot.
    const int listening = RepairTrigger::Asked.Add([&](IInteractable& thing, int asked) {
        recipe = asked;
        thing.Repaired();
    });
    for (const char* kind : {"Doors/PowerGenerator", "Doors/LightGenerator", "Traps/Electric"}) {
        SCOPED_TRACE(kind);
        rt::Object& thing = Put(kind, "Thing");
        rt::Object& blocked = Put("Doors/Gate", "Blocked");
        // Only the power generator has a door to free. For the other kinds the gate stands by
        // unconnected and must stay shut.
        if (auto* power = thing.Get<DoorPowerGenerator>())
            power->BlockedDoor = {blocked};
        Play(0.1f);
        EXPECT_EQ(thing.Tag(), std::string(kind) == "Traps/Electric" ? "Trap" : "Resource");
        thing.Get<IInteractable>()->ApplyIteraction();
        // Reading the recipe also sets it back to 0, so each kind has to ask for itself and can't
        // pass on the answer of the one before.
        EXPECT_GT(std::exchange(recipe, 0), 0);
        EXPECT_TRUE(thing.Get<IMechanism>()->IsOpen());
        EXPECT_EQ(thing.Tag(), "DoorOpen");
        EXPECT_EQ(blocked.Tag(), thing.Get<DoorPowerGenerator>() ? "DoorOpen" : "Resource");
    }
    RepairTrigger::Asked.Remove(listening);
}

TEST_F(DoorsTest, ACardOpensOnlyItsDoorAndIsNeverLost) {
    auto& window = *CardAccessUI::Instance;
    // The green of the open button is taken from the template, as the colour that means ready; the
    // live window changes its own.
    const float ready = rt::LoadTemplate("Interface/CardAccess")->Get<CardAccessUI>()->open->colour.g;
    InventoryManager::AddInventoryCollection(*home.bag, 1);
    rt::Object& door = Put("Doors/Card", "Door");
    door.Get<CardAccessObject>()->AccessCard = ItemName::CardAccess_SkiptoBSector;
    Play(0.1f);
    // Uses the door, lays two of a card into the window and accepts. The button may take the ready
    // colour only for the card this door asks for.
    const auto give = [&](ItemName card) {
        door.Get<IInteractable>()->ApplyIteraction();
        EXPECT_TRUE(window.isVisible());
        EXPECT_NE(window.open->colour.g, ready) << "there is no card in it yet";
        window.collection->SetItem(0, Some(card, 2));
        EXPECT_EQ(window.open->colour.g == ready, card == ItemName::CardAccess_SkiptoBSector);
        window.Accept();
    };
    give(ItemName::CardAccess_SkiptoASector);
    EXPECT_EQ(door.Tag(), "Resource");
    // Closing the window must hand back what lay in it, so both wrong cards are his again.
    window.window->Hide();
    EXPECT_EQ(InventoryManager::GetItemCount(ItemName::CardAccess_SkiptoASector), 2u);
    give(ItemName::CardAccess_SkiptoBSector);
    EXPECT_EQ(door.Tag(), "DoorOpen");
    EXPECT_FALSE(window.isVisible());
    // Two were laid in; the door keeps one and the other comes back.
    EXPECT_EQ(InventoryManager::GetItemCount(ItemName::CardAccess_SkiptoBSector), 1u);

    // The door is shut for just a second, and the window is opened within that time. When the door
    // opens by itself the window must close and return the card, which makes 1 + 1 = 2.
    door.Get<DoorObject>()->ShutFor(1); // behind him, as where there is gas
    door.Get<IInteractable>()->ApplyIteraction();
    window.collection->SetItem(0, Some(ItemName::CardAccess_SkiptoBSector));
    Play(1.2f);
    EXPECT_FALSE(window.isVisible()) << "it would take a card for an open door";
    EXPECT_EQ(InventoryManager::GetItemCount(ItemName::CardAccess_SkiptoBSector), 2u);
}

TEST_F(DoorsTest, TheKeypadTakesOnlyItsCode) {
    rt::Object& door = Put("Doors/Keypad", "Door");
    auto& lock = *door.Get<LockedDoorObject>();
    lock.Password = "31#7";
    Play(0.1f);
    lock.ApplyIteraction();
    // A second use while the keypad is up must not put another one over it.
    lock.ApplyIteraction(); // one panel is enough
    Play(0.1f);
    ASSERT_EQ(rt::FindAll<CodeLock>().size(), 1u);
    CodeLock& keypad = *rt::FindFirst<CodeLock>();
    // Keys are counted from 1 while allButtons starts at 0, hence the subtraction.
    const auto press = [&](std::initializer_list<int> keys) {
        for (const int key : keys)
            keypad.allButtons[static_cast<std::size_t>(key - 1)]->Click();
    };
    // Key 12 types the #, and the fifth key is ignored because the code is already four characters
    // long.
    press({3, 1, 12, 8, 8});
    EXPECT_EQ(keypad._InputField->Value(), "31#8");
    // Key 14 hands the code in. A wrong one leaves the error where the placeholder stands, and the
    // door stays shut.
    press({14});
    EXPECT_EQ(keypad._InputField->placeholder->text, keypad.error);
    EXPECT_EQ(door.Tag(), "Resource");
    // Key 13 takes away the 9 typed before it, so what is handed in is 31#7.
    press({9, 13, 3, 1, 12, 7, 14});
    EXPECT_TRUE(keypad.unlock);
    Play(0.1f);
    EXPECT_EQ(State(door), "DoorOpen free open usable") << "its tag keeps the hero off";
    Play(1.3f);
    EXPECT_TRUE(rt::FindAll<CodeLock>().empty());
}

TEST_F(DoorsTest, TheTerminalLocksAfterThreeWrongWords) {
    // The keyword is asked for before the place is entered, so it exists by the time the terminal
    // is built. The check on the right word below expects a later call to give the same one.
    place = RadioMessage::GenereteKeyword().empty() ? "" : "bunker_01";
    fill = [this] {
        rt::Object& screen = Put("Interface/Terminal", "Terminal");
        // The screen is put away until the door is used. Door and screen are then tied to each
        // other, since each has to reach the other.
        screen.SetActive(false);
        rt::Object& door = Put("Doors/Terminal", "Door");
        // The door needs a name of its own, for at the end of the test it must be recognised after
        // a restart.
        door.Get<DoorPCLock>()->_uniqueName = "Door 1";
        door.Get<DoorPCLock>()->PCLockWindow = screen;
        screen.Get<PCLockController>()->Door = door.Get<DoorPCLock>();
    };
    Enter();
    auto* door = rt::FindFirst<DoorPCLock>();
    door->ApplyIteraction();
    auto& terminal = *rt::FindFirst<PCLockController>();
    // Moves the trusted clock and the world on together, a second at a time, so that what counts
    // by either keeps in step.
    const auto wait = [&](int seconds) {
        for (int i = 0; i < seconds; ++i) {
            rt::TrustedClock::Advance(1);
            Play(1);
        }
    };
    // A wrong choice is the word after the right one. The remainder by 8 wraps it round: if the
    // right word is number 7, the wrong one is 0.
    const auto choose = [&](bool right) {
        const auto word = static_cast<std::size_t>(terminal.rightWorldIndex + (right ? 0 : 1)) % 8;
        terminal.CheckAnswer(*terminal.wordsForSelection[word]->object);
    };
    terminal.ShowNextWindow();
    wait(2);
    EXPECT_EQ(terminal.wordsForSelection[static_cast<std::size_t>(terminal.rightWorldIndex)]->text,
              RadioMessage::GenereteKeyword());
    // The third mistake leaves the count showing 1 and locks the terminal instead, so even the
    // right word is refused after it.
    for (const int left : {2, 1, 1}) {
        choose(false);
        EXPECT_EQ(terminal.attemptCount, left);
    }
    choose(true); // too late
    EXPECT_FALSE(door->IsOpen());
    // Twenty seconds pass with the terminal open and thirty with it hidden. About 70 must be left
    // after these 50, so the lock lasts about 120 seconds and runs on while nobody looks.
    wait(20);
    terminal.object->Get<rt::Panel>()->Hide();
    EXPECT_FALSE(terminal.object->Active());
    rt::TrustedClock::Advance(30);
    door->ApplyIteraction();
    EXPECT_NEAR(terminal.time, 70, 1) << "it went on counting";
    // Just over the 70 that were left, after which all three attempts are back.
    wait(72);
    EXPECT_EQ(terminal.attemptCount, 3);
    choose(true);
    // Chosen right after the correct word, while the terminal is still on its way to the next
    // window.
    choose(false); // neither counts nor closes the terminal
    wait(3);
    EXPECT_TRUE(door->IsOpen());
    EXPECT_EQ(terminal.currentWindow, 2);
    EXPECT_EQ(terminal.attemptCount, 3);
    EXPECT_TRUE(terminal.object->Active());
    wait(20); // until all is typed
    auto& control = *terminal.object->GetInChildren<WarningWindowView>();
    control.Reveal();
    // The label is held by reference, so reading it again later shows what has been typed since.
    const std::string& label = control.ToggleDoorText->object->Get<rt::Text>()->text;
    EXPECT_EQ(label, "");
    wait(2);
    EXPECT_EQ(label, rt::Locale::TextOr("Terminal_Popup/WarningWindow_ToggleDoor_CloseDoor", ""));
    const std::string& page = control.object->FindPath("Text")->Get<rt::Text>()->text;
    // The first click shuts the door and the second opens it again, so it is left open for the
    // check after the restart.
    for (const char* state : {"WarningWindow_TextClosed", "WarningWindow_Text"}) {
        terminal.ToggleDoorOnClick();
        wait(2);
        EXPECT_EQ(page, rt::Locale::TextOr(std::string("Terminal_Popup/") + state, ""));
    }
    Leave();
    EXPECT_TRUE(rt::FindFirst<DoorPCLock>()->IsOpen());
}

TEST_F(DoorsTest, LasersStrikeOnceWhoeverStandsInThemWhenTheyBurn) {
    auto& barrier = *Put("Traps/Lazer", "Lazer").Get<LazerHandler>();
    // He waits in front of the barrier and steps into it during a pause, so the first second there
    // must not hurt.
    Victim& hero = Hero({0, 0, -3});
    Play(6.5f);
    hero.object->transform.SetPosition(Vec3(0)); // in the pause
    Play(1);
    EXPECT_TRUE(hero.hits.empty());
    // He stands in the beams for nine seconds and is struck only once, for 25.
    Play(9);
    EXPECT_EQ(hero.hits, std::vector<std::string>{"Laser 25"}) << "the first one only teaches";
    // He has to step out and back in before he can be struck again, and then the blow is 100.
    hero.object->transform.SetPosition({0, 0, -3});
    Play(0.5f);
    hero.object->transform.SetPosition(Vec3(0));
    Play(9);
    EXPECT_EQ(hero.hits.back(), "Laser 100");
    EXPECT_EQ(hero.hits.size(), 2u);
    hero.object->transform.SetPosition({0, 0, -3});
    // Asking it to show itself while it runs must do no harm: it is still shown after 20 seconds.
    barrier.LazerShow();
    Play(20);
    EXPECT_TRUE(barrier.isShown);
    barrier.LazerReset();
    // The second reset must not undo the first; after 5.2 seconds the barrier is gone.
    barrier.LazerReset();
    Play(5.2f);
    EXPECT_FALSE(barrier.isShown);
}

TEST_F(DoorsTest, WhatWasOpenedStaysOpenAfterAKill) {
    // Called once by Enter and again by Leave, so everything starts out shut both times. The trap,
    // the gate and the keypad get unique names, so that each can be told apart when its state is
    // brought back.
    fill = [] {
        rt::Object& trap = Put("Traps/Electric", "Trap", {6, 0, 0});
        trap.Get<ElectricTrap>()->_uniqueName = "Trap 1";
        rt::Object& gate = Put("Doors/Gate", "Gate", {0, 0, 6});
        gate.Get<DoorObject>()->_uniqueName = "Gate 1";
        rt::Object& cover = Put("Bunker/Cover", "Cover");
        // The cover is tied to the gate and must vanish when the gate is opened.
        gate.Get<DoorObject>()->hiddenRoomObjects = {cover};
        Put("Doors/Keypad", "Keypad", {0, 0, 12}).Get<BunkerDoor>()->_uniqueName = "Keypad 1";
        rt::Object& roof = rt::Create("Roof");
        rt::Create("Roofs").Add<SimpleRoofController>().RoofList = {roof};
        Put("DoorOpen/RoofVolume", "RoofVolume", {-6, 0, 0}).Get<TaunCity_RoofHide>()->Roof = roof;
        rt::Object& car = rt::Create("Car");
        auto& shortCuts = rt::Create("Shortcut").Add<ShortCutController_TaunCity>().ShortCutInfo;
        // This entry is number 0 in the list, which is the number the volume is given below.
        shortCuts.emplace_back().Unbrokencar = car;
        Put("DoorOpen/ShortCutVolume", "ShortCutVolume", {-12, 0, 0}).Get<ShortCut_TaunCity>()->ShortCutID =
            0;
    };
    Enter();
    Victim& hero = Hero({-6, 0, 0});
    Play(0.2f);
    EXPECT_FALSE(rt::FindObject("Roof"));
    hero.object->transform.SetPosition({-12, 0, 0});
    // The car is still there after 0.3 seconds and gone after 0.8, so the short cut takes a moment
    // to open.
    Play(0.3f);
    EXPECT_TRUE(rt::FindObject("Car"));
    Play(0.5f);
    EXPECT_FALSE(rt::FindObject("Car"));
    hero.object->transform.SetPosition({6 + 2, 0, 0}); // into the current
    // The current strikes at 0 and 1 seconds, which makes two blows in 1.5.
    Play(1.5f);
    EXPECT_EQ(hero.hits, (std::vector<std::string>{"Electric 6", "Electric 6"}));
    // The three are opened in different ways, by repair and by OpenDoor, and all must be kept. He
    // goes on standing by the trap, so the unchanged count below shows that its current is off.
    rt::FindFirst<ElectricTrap>()->Repaired();
    rt::FindFirst<BunkerDoor>()->OpenDoor();
    rt::FindObject("Gate")->Get<DoorObject>()->OpenDoor();
    Play(1.5f);
    EXPECT_EQ(hero.hits.size(), 2u);
    EXPECT_FALSE(rt::FindObject("Cover"));

    // No hero is made after the restart, so nobody walks into a volume. That the roof and the car
    // are gone can only come from what was saved.
    Leave();
    Play(1);
    EXPECT_FALSE(rt::FindObject("Roof"));
    EXPECT_FALSE(rt::FindObject("Car"));
    EXPECT_FALSE(rt::FindObject("Cover"));
    for (const char* opened : {"Trap", "Gate", "Keypad"})
        EXPECT_TRUE(rt::FindObject(opened)->Get<IMechanism>()->IsOpen()) << opened;
    EXPECT_EQ(rt::FindObject("Trap")->Tag(), "DoorOpen");
    // A restored trap must also have lost its current, not merely changed its tag.
    EXPECT_FALSE(rt::FindObject("Current"));
}
