// The bunkers as they ship can be played through, by each of their ways.
#include "app/in_place.hpp"
#include "characters/damage_info.hpp"
#include "core/device.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "hero/hero_fight.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/card_access_ui.hpp"
#include "inventory/dropped_item.hpp"
#include "inventory/info_box.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "locations/doors/card_access_object.hpp"
#include "locations/doors/generators.hpp"
#include "locations/doors/shut_between.hpp"
#include "locations/i_mechanism.hpp"
#include "locations/location_settings.hpp"
#include "locations/puzzles/code_lock.hpp"
#include "locations/puzzles/pc_lock_controller.hpp"
#include "locations/town/shift_hero_position.hpp"
#include "locations/traps/electric_trap.hpp"
#include "locations/traps/lazers.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/mesh.hpp"
#include "runtime/render/render.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/value_store.hpp"
#include "runtime/text/locale.hpp"

using namespace game;

namespace {

// Starts a shipped place with its infected and dangers switched off, lets the hero walk and work
// in it by the same calls the game uses, and asks the walkable ground what he can reach. Most
// tests enter, check that something is out of reach, work a gate or a machine, and check again.
// Time passes only while Play runs, so whatever is set going needs a Play after it before its
// result can be read. Tests about beams switch the dangers on again themselves.
struct BunkerTest : testing::Test {
    Device device;
    rt::World world;

    // Runs whole frames of a thirtieth of a second and rounds up: 0.05 seconds takes two frames,
    // 0.03 takes one and 0 takes none.
    void Play(float seconds) {
        for (float t = 0; t < seconds; t += 1.0f / 30)
            world.Frame(1.0f / 30);
    }
    // Nobody and nothing disturbs him.
    void Enter(const char* place) {
        UseSceneFiles(world);
        app::StartIn(place);
        // The scene needs some frames before its groups can be looked up. Not every place has both
        // groups, hence the check for null in the loop.
        Play(0.2f);
        for (const char* danger : {"Infected", "Dangers"})
            if (rt::Object* group = rt::FindObject(danger))
                group->SetActive(false);
        Play(0.3f);
    }
    static PlayerMainCharacterController& Hero() { return *PlayerMainCharacterController::Instance; }
    // Takes the walkable spot nearest to the thing, within 1.5 metres, and wants a complete path
    // to it from where he stands now. A thing with no such spot counts as out of reach. The thing
    // itself must exist and be active, as nothing checks for null.
    static bool Reaches(const char* thing) {
        const auto near = rt::NearestWalkable(rt::FindObject(thing)->transform.Position(), 1.5f);
        return near &&
               rt::FindPath(Hero().object->transform.Position(), *near).status == rt::PathStatus::Complete;
    }
    // Walks there and works it.
    void Use(const char* thing) {
        // Use only gives the order; the 12 seconds are for walking there and finishing the work.
        Hero().Work().Use(*rt::FindObject(thing)->Get<IInteractable>());
        Play(12);
    }
    static bool Open(const char* thing) { return rt::FindObject(thing)->Get<IMechanism>()->IsOpen(); }
    static void Give(ItemName item, std::uint32_t amount) {
        // The amount is set before the item is handed over, so the inventory takes the whole stack
        // at once.
        ItemPtr given = NewItem(item);
        given->currentStackSize = amount;
        ASSERT_TRUE(InventoryManager::AddItem(given));
    }
    // Several windows may have a button of this name, so only the one on a panel that is shown now
    // gets clicked.
    static void ClickRepair() {
        for (rt::Button* button : rt::FindAll<rt::Button>())
            if (button->object->Name() == "Repair" && button->object->GetInParents<rt::Panel>()->shown)
                button->Click();
    }
};

} // namespace

TEST_F(BunkerTest, TheTerminalLetsHimDown) {
    Enter("bunker_01");
    EXPECT_FALSE(Reaches("Hatch"));
    Use("Gate");
    auto* terminal = rt::FindFirst<PCLockController>();
    ASSERT_TRUE(terminal);
    // He is hurt while the terminal's window covers him, and the window itself must warn him.
    Hero().TakeDamage({3, DamageType::Hit, "Infected"});
    Play(0.1f);
    EXPECT_TRUE(terminal->object->FindPath("Danger")->Get<rt::Panel>()->shown) << "it covers him";
    terminal->ShowNextWindow();
    Play(2);
    const auto& words = terminal->wordsForSelection;
    // Takes the word after the right one and wraps round at the end: with five words and the right
    // one at 4, (4 + 1) % 5 gives 0.
    const auto wrong = static_cast<std::size_t>(terminal->rightWorldIndex + 1) % words.size();
    // Two full taps on the same wrong word, 0.05 seconds apart, must cost him one attempt and not
    // two.
    for (const auto phase : {rt::Input::Phase::Began, rt::Input::Phase::Ended, rt::Input::Phase::Began,
                             rt::Input::Phase::Ended}) {
        rt::Input::FeedTouch(0, phase, words[wrong]->object->Get<rt::UiRect>()->OnScreen().Centre());
        Play(0.05f);
    }
    EXPECT_EQ(terminal->attemptCount, 2) << "a double tap is one try";
    // The right answer is handed in directly, so it doesn't depend on where the word stands on the
    // screen.
    terminal->CheckAnswer(
        *terminal->wordsForSelection[static_cast<std::size_t>(terminal->rightWorldIndex)]->object);
    Play(3);
    EXPECT_TRUE(Reaches("Hatch"));
}

TEST_F(BunkerTest, TheStoreOpensByCardOrByPower) {
    // Each way starts from a fresh entry, and the steps up to the store's gate are the same for
    // both.
    for (const bool byCard : {true, false}) {
        Enter("bunker_01_floor1");
        for (const char* behind : {"Engineer", "Armoury"})
            EXPECT_FALSE(Reaches(behind)) << behind;
        // The main gate can be worked but doesn't let him through, so the corridor's gate is the
        // way that counts.
        Use("MainGate");
        EXPECT_FALSE(Reaches("Engineer")) << "it has jammed";
        Use("CorridorGate");
        EXPECT_TRUE(Open("CorridorGate"));
        // Reaches measures from where he stands, so he is sent into the corridor before the
        // engineer is asked for.
        Hero().object->Get<PlayerMovementController>()->MoveTo({7, 0, 7}, 0.1f);
        Play(9);
        EXPECT_TRUE(Reaches("Engineer"));
        EXPECT_FALSE(Reaches("Armoury"));
        if (byCard) {
            Use("StoreGate");
            CardAccessUI& window = *CardAccessUI::Instance;
            ASSERT_TRUE(window.isVisible());
            // The card is laid into the window's first slot, as a player would drag it there, and
            // only Accept tries it.
            window.collection->SetItem(0, NewItem(ItemName::CardAccess_SkiptoBSector));
            window.Accept();
        } else {
            // Parts for the repair; ClickRepair then has to find the generator's window open.
            Give(ItemName::Resources_Wire, 5);
            Give(ItemName::Resources_Bolts, 5);
            Give(ItemName::Resources_Transistor, 5);
            Use("Generator");
            ClickRepair();
        }
        Play(1);
        EXPECT_TRUE(Reaches("Armoury"));
    }
}

TEST_F(BunkerTest, AGateWithoutPowerSaysSoAtEachTap) {
    Enter("bunker_01_floor1");
    const rt::Vec3 gate = rt::FindObject("PowerGate")->transform.Position();
    // He is placed one metre beside the gate, so the tap is answered from close by and not after a
    // long walk.
    Hero().object->Get<rt::NavAgent>()->Warp(*rt::NearestWalkable(gate + rt::Vec3(1, 0, 0), 1));
    Play(1);
    std::string told;
    // The listener writes into a local string, so it must be removed before the test ends.
    const int listening = News::Urgent.Add([&told](const std::string& news) { told = news; });
    // Aims one metre above the gate's origin, so that the tap lands on the gate and not on the
    // floor.
    const rt::Vec2 pixel(rt::Camera::Main()->WorldToScreen(gate + rt::kUp));
    rt::Input::FeedTouch(0, rt::Input::Phase::Began, pixel);
    Play(0.1f);
    rt::Input::FeedTouch(0, rt::Input::Phase::Ended, pixel);
    Play(0.1f);
    News::Urgent.Remove(listening);
    EXPECT_EQ(told, rt::Locale::TextOr(DoorPowerGenerator::kNoPower, "?"));
}

TEST_F(BunkerTest, CardAOpensTheOperatorsRoom) {
    Enter("bunker_01_floor1");
    for (const char* behind : {"OperatorsChest", "Specimens"})
        EXPECT_FALSE(Reaches(behind)) << behind;
    Use("OperatorsGate");
    CardAccessUI& window = *CardAccessUI::Instance;
    ASSERT_TRUE(window.isVisible());
    // Accepts with the slot still empty, which must open the box that tells what is lacking
    // instead of the door.
    window.Accept();
    const InfoBox& told = *InfoBox::For(*window.object);
    EXPECT_TRUE(told.window->shown);
    // The text must name this door's card, not the one shown for a door before it.
    EXPECT_NE(told.card->uiRows->text.find("Pinery"), std::string::npos) << "his last one stayed in the door";
    window.collection->SetItem(0, NewItem(ItemName::CardAccess_SkiptoASector));
    window.Accept();
    Play(1);
    EXPECT_TRUE(Reaches("OperatorsChest"));
}

TEST_F(BunkerTest, TntClearsARockfall) {
    Enter("bunker_03_floor1");
    EXPECT_FALSE(Reaches("GalleryChest"));
    Give(ItemName::Resources_Trotyl, 3);
    Use("Rockfall");
    ClickRepair();
    Play(1);
    EXPECT_TRUE(Reaches("GalleryChest"));
    // Of three, one is left, so clearing the rockfall takes exactly two.
    EXPECT_EQ(InventoryManager::GetItemCount(ItemName::Resources_Trotyl), 1u);
}

// Whoever loses the card on his way out would else stand before that gate for good.
TEST_F(InPlace, TheEngineersCardLiesThereAgainOnTheNextVisitAndNothingElse) {
    // Gives both answers as a pair, so one comparison shows that the card came back and the tape
    // did not.
    const auto cardsAndTape = [] {
        const auto& chest = *rt::FindObject("Engineer")->Get<BoxTrigger>();
        return std::pair(chest.Holds(ItemName::CardAccess_SkiptoBSector),
                         chest.Holds(ItemName::Resources_InsulatingTape));
    };
    Visit("bunker_01_floor1");
    EXPECT_EQ(cardsAndTape(), std::pair(true, true));
    // Empties the chest by hand before quitting, so the next visit starts from a saved chest with
    // nothing in it.
    rt::FindObject("Engineer")->Get<BoxTrigger>()->SetItems({});
    Quit();
    Visit("bunker_01_floor1");
    EXPECT_EQ(cardsAndTape(), std::pair(true, false));
}

TEST_F(BunkerTest, WalkingByHimselfHeWaitsForTheBeamsToGoOut) {
    Enter("bunker_01_floor1");
    Use("CorridorGate");
    // Enter has switched the dangers off, so the beams are looked up among inactive objects too
    // and their parents are switched on again.
    for (LazerBarrier* beams : rt::FindAll<LazerBarrier>(true))
        beams->object->Parent()->SetActive(true);
    auto& movement = *Hero().object->Get<PlayerMovementController>();
    for (int walk = 0; walk < 8; ++walk) {
        // Even walks lead to z = 6 and odd ones back to -3.5, so he passes the beams on every
        // walk.
        const rt::Vec3 goal{7, 0, walk % 2 ? -3.5f : 6.f};
        ASSERT_TRUE(movement.MoveTo(goal, 0.1f));
        // The wait grows from 16 to 20.9 seconds over the eight walks, which moves each start to
        // another point of the beams' round.
        Play(16 + 0.7f * float(walk)); // each time at another moment of their round
        EXPECT_LT(glm::distance(Hero().object->transform.Position(), goal), 0.5f) << walk;
        ASSERT_EQ(Hero().Health, Hero().StartHealth) << walk;
    }
}

// Each tap on an arrow sets him going for one step before he looks.
TEST_F(BunkerTest, WhoIsSentOnAgainAndAgainStillWaitsForTheBeams) {
    Enter("bunker_01_floor1");
    Use("CorridorGate");
    rt::FindFirst<LazerHandler>(true)->object->Parent()->SetActive(true);
    const auto& beams = *rt::FindObject("Dangers")->FindPath("Lazer1")->Get<LazerBarrier>();
    const rt::Transform& gate = beams.object->transform;
    // The first pass waits till the beams are gone, the second till they show again. Together they
    // stop right at the moment the beams come back, wherever in their round the test began.
    for (const bool burn : {false, true}) // from the moment in which they come back
        for (int i = 0; i < 400 && beams.isShown != burn; ++i)
            Play(0.03f);
    // Stands him 0.55 metres before the gate, close enough for a single careless step to take him
    // into the beams.
    Hero().object->Get<rt::NavAgent>()->Warp(gate.Position() - gate.Forward() * 0.55f);
    // Orders him through anew every tenth of a second while they burn. The limit of 400 keeps a
    // gate that never goes out from hanging the test.
    for (int tap = 0; tap < 400 && !beams.IsOut(); ++tap) {
        Hero().object->Get<PlayerMovementController>()->MoveTo(gate.Position() + gate.Forward() * 2.f, 0.1f);
        Play(0.1f);
    }
    EXPECT_EQ(Hero().Health, Hero().StartHealth);
    Play(3);
    // The dot product is his distance beyond the gate along its forward direction: below zero is
    // before it, and he was sent to 2.
    EXPECT_GT(glm::dot(Hero().object->transform.Position() - gate.Position(), gate.Forward()), 1)
        << "he goes on";
}

TEST_F(BunkerTest, WhoIsSentToStrikeThroughALaserGateDoesntFightInItsBeams) {
    Enter("bunker_01_floor1");
    Use("CorridorGate");
    rt::FindFirst<LazerHandler>(true)->object->Parent()->SetActive(true);
    const rt::Vec3 gate = rt::FindObject("Dangers")->FindPath("Lazer1")->transform.Position();
    // At 0.8 metres the infected stands just behind the beams, at 1.4 a little farther on. He
    // starts 1.5 metres before them, so each time he has to pass the gate or strike through it.
    for (const float beyond : {0.8f, 1.4f}) {
        SCOPED_TRACE(beyond);
        ASSERT_TRUE(Hero().object->Get<rt::NavAgent>()->Warp(gate - rt::Vec3(0, 0, 1.5f)));
        rt::Object& infected =
            Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"), gate + rt::Vec3(0, 0, beyond), rt::FromYaw(0));
        infected.Get<EnemyMovementController>()->SetEnabled(false); // it neither comes nor bites
        Play(0.5f);
        Hero().Attack(true, true);
        // Long enough for him to wait for the beams, go through and finish the fight.
        Play(25);
        Hero().StopAttack();
        EXPECT_TRUE(infected.Get<BaseCharacterController>()->IsDead());
        EXPECT_EQ(Hero().Health, Hero().StartHealth);
    }
}

// He has killed somebody there while the beams were out, and stands in them.
TEST_F(BunkerTest, ABodyInALaserGateIsSearchedFromWhereNoBeamReaches) {
    Enter("bunker_01_floor1");
    Use("CorridorGate");
    rt::FindFirst<LazerHandler>(true)->object->Parent()->SetActive(true);
    for (const char* name : {"Lazer1", "Lazer2"}) {
        SCOPED_TRACE(name);
        const auto& beams = *rt::FindObject("Dangers")->FindPath(name)->Get<LazerBarrier>();
        const rt::Vec3 gate = beams.object->transform.Position();
        // It is killed on the very spot of the gate, so its body lies where the beams burn.
        auto& infected = Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"), gate, rt::FromYaw(0));
        infected.Get<BaseCharacterController>()->TakeDamage(
            {100000, DamageType::Hit, "Player", Hero().object});
        Play(4);
        // Lets at least 100 steps go by and then stops when the beams burn; the next loop waits
        // till they go out. So he is put among them at the start of a pause and not near its end.
        for (int i = 0; i < 200 && (i < 100 || beams.IsOut()); ++i) // till they burn
            Play(0.05f);
        for (int i = 0; i < 200 && !beams.IsOut(); ++i)
            Play(0.05f);
        Play(0.5f);
        ASSERT_TRUE(Hero().object->Get<rt::NavAgent>()->Warp(gate));
        BoxTrigger& body = *infected.GetInChildren<BoxTrigger>(true);
        Hero().Work().Use(*body.object->Get<IInteractable>());
        Play(12);
        EXPECT_TRUE(body.InUse());
        // The beams come back during those 12 seconds, so he stays unhurt only if he searches it
        // from beside the gate.
        EXPECT_EQ(Hero().Health, Hero().StartHealth);
        // Lets go of this body before the round at the next gate begins.
        body.UnUse();
    }
}

TEST_F(BunkerTest, WalkingByHimselfHeKeepsOutOfFireAndCurrent) {
    // Sends him from one point to another, checks each time that he was not hurt, and returns
    // whether he came within a metre of the goal. A walk that is expected to fail must therefore
    // still leave him whole.
    const auto walk = [&](rt::Vec3 from, rt::Vec3 to) {
        Hero().object->Get<rt::NavAgent>()->Warp(*rt::NearestWalkable(from, 1));
        Play(0.2f);
        Hero().Health = Hero().StartHealth;
        Hero().object->Get<PlayerMovementController>()->MoveTo(*rt::NearestWalkable(to, 1), 0.1f);
        Play(8);
        EXPECT_EQ(Hero().Health, Hero().StartHealth);
        return glm::distance(Hero().object->transform.Position(), to) < 1;
    };
    Enter("PlaneCrash");
    // Each fire lies in the middle between start and goal, 2.5 metres from both, so the straight
    // line would lead right through it, once along x and once along z.
    for (const rt::Vec3 fire :
         {rt::Vec3(-12.6f, 0, -9.2f), rt::Vec3(5.6f, 0, -0.4f), rt::Vec3(9.4f, 0, -3.4f)})
        for (const rt::Vec3 side : {rt::Vec3(2.5f, 0, 0), rt::Vec3(0, 0, 2.5f)})
            EXPECT_TRUE(walk(fire - side, fire + side)) << "around it";
    Enter("HumanitarianAid");
    EXPECT_TRUE(walk({-9, 0, 12.8f}, {-10.2f, 0.6f, 20})) << "around the wreck and what lies there too";
    Enter("bunker_03");
    std::string told;
    const int listening = News::Urgent.Add([&told](const std::string& news) { told = news; });
    // Here no way leads round the current, so he must stop and say why instead of going through
    // it.
    EXPECT_FALSE(walk({-2, 0, 0}, {-2, 0, 4.8f})) << "no way leads past it to the gate";
    News::Urgent.Remove(listening);
    EXPECT_EQ(told, rt::Locale::TextOr("HUD/HurtsThere", "?"));
    // He has already been warned and stands where he stopped. A tap on the gate now counts as his
    // own choice, and he goes through to the next scene.
    const rt::Vec2 gate(rt::Camera::Main()->WorldToScreen({-2, 0, 4.8f}));
    for (const auto phase : {rt::Input::Phase::Began, rt::Input::Phase::Ended}) {
        rt::Input::FeedTouch(0, phase, gate);
        Play(0.03f);
    }
    Play(5);
    EXPECT_EQ(rt::ActiveSceneName(), "bunker_03_floor1") << "sent on from there, he goes";
}

// The Butcher reaches farther than a katana: he stood there and took its blows.
TEST_F(BunkerTest, WhoIsToldToStrikeSomebodyOnTheCurrentComesUpToItsEdge) {
    Enter("bunker_03_floor1");
    Play(3); // he has arrived
    Give(ItemName::Weapons_Katana, 1);
    InventoryManager::FindItemInventory(ItemName::Weapons_Katana)->Use();
    // The Butcher stands 2.2 metres from him and can't move, so he is the one who has to come
    // nearer, but no farther than the edge of the current.
    auto& butcher = Instantiate(*rt::LoadTemplate("Enemy/Palach_new"), {59.4f, 0, 0}, rt::FromYaw(0));
    butcher.Get<EnemyMovementController>()->SetEnabled(false); // it has him in reach
    const auto& its = *butcher.Get<BaseCharacterController>();
    Hero().object->Get<rt::NavAgent>()->Warp({57.2f, 0, 0.2f});
    Play(0.2f);
    const float health = Hero().Health;
    Hero().Attack(true, true);
    Play(3);
    EXPECT_LT(its.Health, its.StartHealth);
    // His health must not have changed at all, neither by the current nor by its blows.
    EXPECT_EQ(Hero().Health, health);
}

TEST_F(BunkerTest, WhoHasTriedTheJammedGateStepsOffItsCurrent) {
    Enter("bunker_01_floor1");
    Hero().Work().Use(*rt::FindObject("MainGate")->Get<IInteractable>());
    Play(8);
    // The gate counts as open once he has tried it, though the way through stays shut; ShutBetween
    // therefore looks at two points on either side of it.
    ASSERT_TRUE(Open("MainGate")) << "tried";
    EXPECT_TRUE(ShutBetween({1, 0, -3}, {1, 0, -1})) << "nobody strikes or shoots through it";
    // Read after the first stroke. Fifteen seconds later it must still be the same, which shows
    // that he no longer stands on the current.
    const float health = Hero().Health;
    EXPECT_GT(health, Hero().StartHealth - 10) << "one stroke at most";
    Play(15);
    EXPECT_EQ(Hero().Health, health);
    EXPECT_FALSE(rt::FindObjectAt("Doors/Sparks")->Get<IInteractable>()->CanInteract())
        << "it has no fuse box, and his parts would be gone for nothing";
}

TEST_F(BunkerTest, BesideAShutGateUseDoesNotLeadOut) {
    Enter("bunker_03_floor1");
    auto& way = *rt::FindObjectAt("Vault/WayOut");
    // The current is mended first, so that only his place beside the gate decides what Use offers
    // him.
    rt::FindObjectAt("Vault/Current")->Get<ElectricTrap>()->Repaired();
    Play(0.5f);
    HeroWork& work = *Hero().object->Get<HeroWork>();
    // Stands him at an offset from the way out and tells whether Use would now work it. On one
    // side it is offered; on the other, nearer to the gate, it must not be.
    const auto offered = [&](rt::Vec3 from) {
        Hero().object->Get<rt::NavAgent>()->Warp(*rt::NearestWalkable(way.transform.Position() + from, 1));
        Play(0.5f);
        return work.interactionTarget.Get() == &way;
    };
    EXPECT_TRUE(offered({-0.9f, 0, -0.9f}));
    EXPECT_FALSE(offered({1.5f, 0, -0.9f})) << "he means the gate, which has no power";
}

// A chest stands right behind it.
TEST_F(BunkerTest, ATapOnADoorThatWaitsForHimLeadsBeforeIt) {
    Enter("CKS_floor1");
    Hero().object->Get<rt::NavAgent>()->Warp({3.4f, 0, -1.4f});
    Play(2);
    const rt::Object& gate = *rt::FindObject("EngineGate");
    // Aims at the door's leaf, 1.2 metres up and a little to the side, and not at the floor before
    // it.
    const rt::Vec2 pixel(
        rt::Camera::Main()->WorldToScreen(gate.transform.Position() + rt::Vec3(0.3f, 1.2f, 0)));
    for (const auto phase : {rt::Input::Phase::Began, rt::Input::Phase::Ended}) {
        rt::Input::FeedTouch(0, phase, pixel);
        Play(0.1f);
    }
    Play(4);
    EXPECT_LT(glm::distance(Hero().object->transform.Position(), gate.transform.Position()), 1.5f);
    // Coming up to it has unlocked it, so the tap has led him to the side where this door waits.
    EXPECT_TRUE(gate.Get<IInteractable>()->CanInteract());
}

TEST_F(BunkerTest, TheArchiveOrTheGeneratorTellsTheCode) {
    // Both ways end with the same code and the same gate, so the second half of the loop is
    // shared.
    for (const bool byPower : {true, false}) {
        Enter("CKS_floor1");
        EXPECT_FALSE(rt::FindObject("Code")) << "nobody reads it through a wall";
        EXPECT_FALSE(Reaches("Safe"));
        if (byPower) {
            Give(ItemName::Resources_Wire, 5);
            Give(ItemName::Resources_Bolts, 5);
            Give(ItemName::Resources_Transistor, 5);
            const auto& gate = *rt::FindObject("EngineGate")->Get<IInteractable>();
            EXPECT_FALSE(gate.CanInteract()) << "locked until he comes";
            // The gate stays locked till he comes near, so he is sent there before Use can work
            // it.
            Hero().object->Get<PlayerMovementController>()->MoveTo({7, 0, -1.6f}, 0.1f);
            Play(6);
            EXPECT_TRUE(gate.CanInteract());
            Use("EngineGate");
            Use("Generator");
            ClickRepair();
            Play(2);
            EXPECT_FALSE(rt::FindAll<EnemyMovementController>().empty()) << "something has heard it";
        } else {
            Use("ArchiveGate");
            // Walking into the archive is enough to bring the code into sight.
            Hero().object->Get<PlayerMovementController>()->MoveTo({-5, 0, 3}, 0.1f);
            Play(3);
        }
        // FindObject gave nothing at the start of the round, so finding it now means that it has
        // been switched on.
        const rt::Object* code = rt::FindObject("Code");
        ASSERT_TRUE(code);
        Hero().object->Get<rt::NavAgent>()->Warp({1, 0, -1.5f});
        Play(0.2f);
        Hero().Work().Use(*rt::FindObject("CommandGate")->Get<IInteractable>());
        Play(2);
        auto* keypad = rt::FindFirst<CodeLock>();
        ASSERT_TRUE(keypad);
        // The buttons begin with 1, so '4' presses the button at index 3. The code must hold only
        // the digits 1 to 9, as a '0' would point before the first button.
        for (const char digit : code->GetInChildren<rt::Text>(true)->text)
            keypad->allButtons[static_cast<std::size_t>(digit - '1')]->Click();
        keypad->EnterPass();
        Play(1);
        EXPECT_TRUE(Reaches("Safe"));
    }
}

// On a later visit the generator is broken anew, and the turret above it awake or dead.
TEST_F(BunkerTest, TheTurretIsSaidToWakeOnce) {
    std::string told;
    const int listening = News::Urgent.Add([&told](const std::string& news) { told = news; });
    for (const bool first : {true, false}) {
        Enter("CKS_floor1");
        // Cleared after the entry, so that nothing told on arrival is taken for the generator's
        // message.
        told.clear();
        // Calls the end of the repair directly; neither parts nor a window are needed for what is
        // tested here.
        rt::FindObject("Generator")->Get<IInteractable>()->Repaired();
        EXPECT_EQ(told == rt::Locale::TextOr("CKS/SomethingWoke", "?"), first);
    }
    News::Urgent.Remove(listening);
}

TEST_F(BunkerTest, TheCryptOpensByHand) {
    Enter("Graveyard");
    for (const char* open : {"Altar", "Register", "OpenGrave"})
        EXPECT_TRUE(Reaches(open)) << open;
    EXPECT_FALSE(Reaches("Tomb2"));
    // With 0 the W key is fed as not pressed and no time passes, so he taps Z from where he stands
    // and nothing opens. With 1 he first runs for a second. The failing case has to come first,
    // since the gate stays open.
    for (const float runs : {0.f, 1.f}) { // up to it: somebody scratches behind it
        Hero().object->Get<rt::NavAgent>()->Warp({-8.4f, 0, 5});
        for (const auto& [key, seconds] : {std::pair("W", runs), std::pair("Z", 0.2f)}) {
            rt::Input::FeedKey(key, seconds > 0);
            Play(seconds);
            rt::Input::FeedKey(key, false);
            Play(0.2f);
        }
        Play(4);
        EXPECT_EQ(Reaches("Tomb2"), runs > 0);
    }
}

TEST_F(BunkerTest, BehindTheOpenCryptsGateNothingIsHeard) {
    std::string told;
    const int listening = News::Urgent.Add([&told](const std::string& news) { told = news; });
    for (const bool open : {false, true}) {
        Enter("Graveyard");
        if (open)
            rt::FindObject("CryptGate")->Get<IMechanism>()->Restore(true, false); // as on a later visit
        Play(1.5f);
        // Messages from the entry are dropped before he is put at the crypt, so told holds only
        // what he hears there.
        told.clear();
        Hero().object->Get<rt::NavAgent>()->Warp({-8.4f, 0, 6.5f});
        Play(0.3f);
        // Both sides are truth values: the sound is expected while the gate is shut, and its
        // absence once it is open.
        EXPECT_EQ(told == rt::Locale::TextOr("Graveyard/Crypt", "?"), !open) << told;
    }
    News::Urgent.Remove(listening);
}

TEST_F(BunkerTest, PortalsLeadThroughThreeFloorsAndOut) {
    Enter("bunker_03_floor1");
    // Sets him into a portal and looks ten times a second for three seconds whether the portal's
    // sound plays. The result is kept once true, because the sound may be over by the last look.
    const auto walkInto = [&](rt::Vec3 portal) {
        Hero().object->Get<rt::NavAgent>()->Warp(portal);
        bool roars = false;
        for (float t = 0; t < 3; t += 0.1f) {
            Play(0.1f);
            roars |= std::ranges::any_of(rt::FindAll<rt::AudioSource>(), [](const auto* source) {
                return source->sound.name == "portal_pass" && source->Playing();
            });
        }
        EXPECT_TRUE(roars);
    };
    walkInto({4.4f, 0, 2.4f});
    EXPECT_NEAR(Hero().object->transform.Position().x, 25.6f, 1);
    EXPECT_EQ(ShiftHeroPosition::floor, 2);
    EXPECT_TRUE(Reaches("Parts"));
    // Covers both repairs, the engine on this floor and the current on the next.
    Give(ItemName::Resources_Wire, 6);
    Give(ItemName::Resources_Bolts, 5);
    Give(ItemName::Resources_Transistor, 7);
    Give(ItemName::Resources_InsulatingTape, 1);
    Use("ReactorEngine");
    ClickRepair();
    walkInto({34.6f, 0, 2.5f});
    EXPECT_EQ(ShiftHeroPosition::floor, 3);
    // The place where he is revived must move along with him, or dying on the third floor would
    // put him back on an earlier one.
    EXPECT_NEAR(LocationSettings::Instance->ReanimatePosition->transform.Position().x, 55.6f, 1);
    EXPECT_TRUE(Reaches("Chest"));
    // The way out is refused until the current before it has been mended, so the same question is
    // asked on both sides of the repair.
    EXPECT_FALSE(rt::FindObject("WayOut")->Get<IInteractable>()->CanInteract());
    Use("Current");
    ClickRepair();
    EXPECT_TRUE(rt::FindObject("WayOut")->Get<IInteractable>()->CanInteract());
    Hero().Work().Use(*rt::FindObject("WayOut")->Get<IInteractable>());
    // Waits up to 30 seconds but stops as soon as the scene has changed, so the portal's sound is
    // still playing when it is checked below.
    for (int i = 0; i < 300 && rt::ActiveSceneName() != "bunker_03"; ++i)
        Play(0.1f);
    ASSERT_EQ(rt::ActiveSceneName(), "bunker_03");
    Play(0.1f);
    const rt::Object& out = *rt::FindObject("PortalOut");
    EXPECT_LT(glm::distance(Hero().object->transform.Position(), out.transform.Position()), 1);
    EXPECT_TRUE(out.Get<rt::AudioSource>()->Playing());
}

TEST_F(BunkerTest, WhoDiesAsHeTakesThePortalOutStaysWhereHeFell) {
    Enter("bunker_03_floor1");
    Use("Current");
    ClickRepair();
    rt::FindObject("WayOut")->Get<IInteractable>()->ApplyIteraction();
    // Half a second after he has set off the scene has not changed yet, so the blow falls in the
    // middle of his leaving.
    Play(0.5f);
    Hero().TakeDamage({100000, DamageType::Hit, "Player"});
    ASSERT_TRUE(Hero().IsDead());
    Play(2);
    EXPECT_EQ(rt::ActiveSceneName(), "bunker_03_floor1");
}

TEST_F(BunkerTest, HeArrivesOnTheOtherFloorAlsoWhileSomebodySpeaks) {
    Enter("bunker_03_floor1");
    Hero().object->Get<rt::NavAgent>()->Warp({4.4f, 0, 2.4f});
    Play(0.1f);
    EXPECT_NEAR(Hero().object->transform.Position().x, 25.6f, 1); // out of reach of whoever is after him
    // At this scale 2.5 seconds bring almost no game time. The portal's picture must go away all
    // the same, and it is checked without another frame after the scale is set back.
    rt::Time().scale = 0.001f;
    Play(2.5f);
    rt::Time().scale = 1;
    EXPECT_NEAR(Hero().object->transform.Position().x, 25.6f, 1);
    for (const auto* portal : rt::FindAll<ShiftHeroPosition>())
        EXPECT_FALSE(portal->picture->Active());
}

// He has fled from it by that portal, say, and comes back.
TEST_F(BunkerTest, NobodyStrikesBehindThePictureOfAPortal) {
    Enter("bunker_03_floor1");
    // It stands 0.8 metres from where the portal sets him down, near enough to strike him at once.
    const rt::Object& waits =
        Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"), {26.4f, 0, 0.2f}, rt::FromYaw(-90));
    Play(0.2f);
    const int unhurt = waits.Get<EnemyCharacterController>()->Health;
    waits.Get<EnemyMovementController>()->isHunting = true;
    Hero().object->Get<rt::NavAgent>()->Warp({4.4f, 0, 2.4f});
    Play(0.1f);
    const rt::Object& picture = *rt::FindFirst<ShiftHeroPosition>()->picture;
    ASSERT_TRUE(picture.Active());
    // Presses and lets go of Space in turn while the picture is up, for four seconds at most, so
    // he too tries to strike.
    for (int i = 0; i < 40 && picture.Active(); ++i) {
        rt::Input::FeedKey("Space", i % 2 == 0);
        Play(0.1f);
    }
    EXPECT_EQ(Hero().Health, Hero().StartHealth);
    EXPECT_EQ(waits.Get<EnemyCharacterController>()->Health, unhurt);
    // Once the picture is gone the same enemy does hurt him, which proves that only the picture
    // had held it back.
    Play(4);
    EXPECT_LT(Hero().Health, Hero().StartHealth);
}

TEST_F(BunkerTest, APortalOnTheWayToHisThingsLetsHimPassUntilHeWalksIntoIt) {
    Enter("bunker_03_floor1");
    const rt::Vec3 portal{34.6f, 0, 2.5f};
    // The portal at z = 2.5 lies between him at 0.2 and the sack at 3.5, so the way to the sack
    // leads past it.
    Hero().object->Get<rt::NavAgent>()->Warp({34.6f, 0, 0.2f});
    const rt::Object* sack = LeaveSack({NewItem(ItemName::Resources_Wire)}, {34.8f, 0, 3.5f});
    ASSERT_TRUE(sack);
    Play(0.3f);
    Hero().Work().Use(*sack->Get<IInteractable>());
    Play(3);
    EXPECT_TRUE(sack->Get<BoxTrigger>()->InUse());
    sack->Get<BoxTrigger>()->window()->Hide();
    // Now the portal itself is his goal, and this time it must take him to the third floor.
    Hero().object->Get<PlayerMovementController>()->MoveTo(portal, 0.1f);
    Play(3);
    EXPECT_EQ(ShiftHeroPosition::floor, 3);
}

// The Butcher waits there for who has died on his floor: the first blow took him up again.
TEST_F(BunkerTest, APortalLetsHimStrikeWhoStandsBehindIt) {
    Enter("bunker_03_floor1");
    Hero().object->Get<rt::NavAgent>()->Warp({55.2f, 0, 0.2f});
    auto& enemy = *Instantiate(*rt::LoadTemplate("Enemy/Palach_new"), {55.1f, 0, 3.4f}, rt::FromYaw(0))
                       .Get<EnemyCharacterController>();
    Play(0.2f);
    const int unhurt = enemy.Health;
    ASSERT_TRUE(Hero().Fight().StrikeAt(enemy));
    // Runs the frames directly, since Play always uses thirtieths; 40 frames of 0.05 make two
    // seconds.
    for (int frame = 0; frame < 40; ++frame) // twenty a second: his last step is a long one
        world.Frame(0.05f);
    EXPECT_LT(enemy.Health, unhurt);
    // Had the portal taken him, his x would be far from 55.2.
    EXPECT_NEAR(Hero().object->transform.Position().x, 55.2f, 1);
}

TEST_F(BunkerTest, WhoChangesFloorsStandsAtThePortalThatLeadsBack) {
    Enter("bunker_03_floor1");
    const auto portals = rt::FindAll<ShiftHeroPosition>();
    constexpr float beside = 3; // metres
    // Compares where one portal sets him down with where the other stands. Asked both ways round,
    // it makes the two a pair, and every portal on the list needs such a partner.
    const auto leadsTo = [&](const ShiftHeroPosition* from, const ShiftHeroPosition* to) {
        return glm::distance(from->appearPosition->transform.Position(), to->object->transform.Position()) <
               beside;
    };
    for (const auto* one : portals)
        EXPECT_TRUE(std::ranges::any_of(
            portals, [&](const auto* other) { return leadsTo(one, other) && leadsTo(other, one); }))
            << one->object->Parent()->Name() << "/" << one->object->Name();
}

TEST_F(InPlace, NoRockReachesIntoARoomOfABunker) {
    for (const char* place : {"bunker_starting", "bunker_01_floor1", "bunker_03_floor1", "CKS_floor1"}) {
        Start(place);
        // Collects the middle of every floor tile and every corner of the bedrock in world
        // coordinates, those of inactive objects too.
        std::vector<rt::Vec3> floors, rocks;
        for (const auto* one : rt::FindAll<rt::MeshRenderer>(true))
            if (one->mesh == "bunker_floor")
                floors.push_back(one->object->transform.Position());
            else if (one->mesh == "bunker_bedrock")
                for (const rt::Vertex& vertex : one->mesh->vertices)
                    rocks.push_back(one->object->transform.ToWorld(vertex.position));
        // Without floors or rocks the check below would hold for nothing at all, for instance
        // after a mesh has been renamed.
        ASSERT_FALSE(floors.empty() || rocks.empty());
        // A corner counts as inside when it lies above floor level and less than 0.95 metres from
        // a tile's middle in both x and z. With a tile at x = 4, a corner at 4.9 can be inside,
        // while one at 5 is not.
        const auto isInside = [&](rt::Vec3 rock) {
            return rock.y > 0 && std::ranges::any_of(floors, [&](rt::Vec3 floor) {
                       return std::abs(rock.x - floor.x) < 0.95f && std::abs(rock.z - floor.z) < 0.95f;
                   });
        };
        EXPECT_TRUE(std::ranges::none_of(rocks, isInside)) << place;
    }
}
