// The hero fells, picks up and searches, told to or by himself.
#include "characters/damage_info.hpp"
#include "characters/ragdoll_die.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/hero_test.hpp"
#include "hero/hero_weapon.hpp"
#include "hero/hero_work.hpp"
#include "hero/tap_to_walk.hpp"
#include "hero/wear_down.hpp"
#include "inventory/box_trigger.hpp"
#include "items/bag_room.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "items/player.hpp"
#include "locations/container_object.hpp"
#include "locations/pick_up_object.hpp"
#include "runtime/render/screen.hpp"

using namespace game;

namespace {

// Takes four blows of an axe and gives three logs.
struct TestTree : InteractionObject {
    int hits = 0;
    TestTree() {
        interactionType = InteractionType::Felling;
        // Either axe will do. The tests use both, and one shows that a pickaxe is not enough.
        RequiredInstrument = {game::RequiredInstrument::StoneAxe, game::RequiredInstrument::IronAxe};
        MinimumInteractionDistance = 0.5f;
        MaximumInteractionDistance = 1.3f;
    }
    void ApplyIteraction() override {
        if (++hits < 4)
            return;
        InventoryManager::AddItem(Some(ItemName::Resources_PineLogs, 3));
        // Cleared before the object goes, so that a felled tree is no longer offered as work. The
        // fourth blow ends here; the three before it only count.
        canInteract = false;
        Destroy(object);
    }
    DESCRIBE(TestTree, (InteractionObject))
};

struct TestSafe : InteractionObject { // one blow is enough
    TestSafe() {
        interactionType = InteractionType::WreckingInterior;
        MaximumInteractionDistance = 1.3f;
    }
    void ApplyIteraction() override { canInteract = false; }
    DESCRIBE(TestSafe, (InteractionObject))
};

struct TestStick : InteractionObject {
    // Shared by all sticks, it stands for the room in the bag. A test may leave it false, so
    // HeroWorks::SetUp sets it back.
    static inline bool room = true;
    int taken = 0;
    TestStick() { MaximumInteractionDistance = 0.9f; }
    bool CheckInventory() override { return room; }
    void ApplyIteraction() override {
        ++taken;
        // The stick stays in the scene once it is taken, so tests can still read its count through
        // the reference they hold.
        canInteract = false;
    }
    DESCRIBE(TestStick, (InteractionObject))
};

// It counts blows but never falls and never stops being workable. When it is not offered, the
// reason lies with the hero and not with the wall.
struct TestWall : InteractionObject {
    int blows = 0;
    TestWall() {
        interactionType = InteractionType::WreckingWalls;
        MaximumInteractionDistance = 1.4f;
    }
    void ApplyIteraction() override { ++blows; }
    DESCRIBE(TestWall, (InteractionObject))
};

// It counts the moment of use, so that a test can tell use at the press from use later in the
// movement.
struct TestCardReader : InteractionObject {
    int used = 0;
    TestCardReader() {
        interactionType = InteractionType::InteractingELock;
        MaximumInteractionDistance = 0.9f;
    }
    void ApplyIteraction() override {
        ++used;
        canInteract = false;
    }
    DESCRIBE(TestCardReader, (InteractionObject))
};

struct HeroWorks : HeroTest {
    void SetUp() override {
        TestStick::room = true;
        HeroTest::SetUp();
    }
    // From the south, as the game shows the land.
    static void LookAt(Vec3 place) {
        // WorldToScreen depends on the size of the screen, so a fixed one keeps the taps of TapOn
        // on the same pixels.
        rt::Screen::SetSize(1280, 720);
        rt::Transform& camera = rt::Camera::Main()->object->transform;
        camera.SetPosition(place + Vec3(0, 12, -8));
        camera.LookAt(place);
    }
    // Finger down and finger up get a frame each, at the same pixel, so the game sees both and
    // takes them for a tap and not a drag. The place must be in the camera's view, which LookAt
    // can arrange.
    void TapOn(Vec3 place) {
        const rt::Vec2 at(rt::Camera::Main()->WorldToScreen(place));
        rt::Input::FeedTouch(0, rt::Input::Phase::Began, at);
        Play(kFrame);
        rt::Input::FeedTouch(0, rt::Input::Phase::Ended, at);
        Play(kFrame);
    }
};

} // namespace

TEST_F(HeroWorks, FellsATreeWithTheAxeInHisBag) {
    home.bag->AddItem(Some(ItemName::Weapons_StoneAxe));
    TestTree& tree = Put<TestTree>({4, 0, 0});
    // The tree destroys itself at the fourth blow, and the plain reference is dead from then on.
    // This one turns empty and can still be asked.
    const rt::Ref<TestTree> stands = tree;
    // The target is looked for while time runs, so a moment has to pass between laying things out
    // and asking for it or pressing the button.
    Play(0.1f);
    ASSERT_EQ(hero->Work().interactionTarget, tree.object);
    hero->Interact();
    EXPECT_TRUE(hero->Work().IsMovingToInteract());
    Play(12);
    EXPECT_FALSE(stands);
    EXPECT_EQ(home.bag->GetItemCount(ItemName::Resources_PineLogs), 3u);
    // Durability counts wear upwards: 0 is new, and the tool breaks at MaxDurability. Four blows
    // make 4.
    EXPECT_EQ(home.bag->Find(ItemName::Weapons_StoneAxe)->durability, 4) << "one a blow";
    hero->StopInteract();
    Play(1);
    EXPECT_EQ(Legs().State, CharacterState::Idle);
    EXPECT_FALSE(hero->Work().LockInteractionTarget());
}

TEST_F(HeroWorks, TheButtonShowsTheToolAlsoWhenATapHasSentHim) {
    home.bag->AddItem(Some(ItemName::Weapons_StoneAxe));
    TestTree& tree = Put<TestTree>({4, 0, 0});
    std::string button;
    // The listener writes to a local string, so it has to be removed before the test ends. The
    // same holds for the other listeners in these tests.
    const int seen = HeroWork::WorkSeen.Add([&button](const auto& icon) { button = icon.name; });
    Play(0.1f);
    hero->Work().Use(tree);
    // Waits at most five seconds and leaves at the first blow, when the button must already show
    // the axe.
    for (int i = 0; i < 50 && tree.hits == 0; ++i)
        Play(0.1f);
    EXPECT_EQ(button, ItemManager::database()[ItemName::Weapons_StoneAxe].icon.name);
    HeroWork::WorkSeen.Remove(seen);
}

TEST_F(HeroWorks, AButtonLetGoOnTheWayStillGivesOneBlow) {
    home.bag->AddItem(Some(ItemName::Weapons_Axe));
    TestTree& tree = Put<TestTree>({4, 0, 0});
    Play(0.1f);
    std::vector<std::string> told;
    const int heard = News::Urgent.Add([&](const std::string& text) { told.push_back(text); });
    // Both presses go to the same tree, so its count rises to 1 and then to 2. Eight seconds would
    // be enough for more blows if he didn't stop after one. The hint to hold the button may come
    // only once over both presses.
    for (const int hits : {1, 2}) {
        hero->Interact();
        Play(0.2f);
        hero->StopInteract();
        Play(8);
        EXPECT_EQ(tree.hits, hits);
        EXPECT_EQ(Legs().State, CharacterState::Idle);
    }
    EXPECT_EQ(told, std::vector<std::string>{"Hold \"Use\" to finish the job"}) << "once";
    News::Urgent.Remove(heard);
}

TEST_F(HeroWorks, PressedAnewWhileHeWorksHeGoesOn) {
    home.bag->AddItem(Some(ItemName::Weapons_Axe));
    TestTree& tree = Put<TestTree>({1, 0, 0});
    const rt::Ref<TestTree> stands = tree;
    Play(0.1f);
    hero->Interact();
    Play(0.2f);
    // Let go, this press alone would end after one blow. The new press 0.2 seconds later has to
    // carry him on through all four.
    hero->StopInteract();
    Play(0.2f);
    hero->Interact();
    Play(8);
    EXPECT_FALSE(stands);
}

// The pose of his weapon, due in the very frame after a stroke, cut the next one off.
TEST_F(HeroWorks, PressedAnewInAnyFrameAfterAStrokeHeStrikesAtOnce) {
    home.bag->AddItem(Some(ItemName::Weapons_Axe));
    TestTree& tree = Put<TestTree>({1, 0, 0});
    Play(0.1f);
    // Thirty rounds, each letting one more frame pass between the first press and the second, so
    // that the second falls on each frame around the end of the stroke.
    for (int frames = 45; frames < 75; ++frames) {
        tree.hits = 0;
        hero->Interact();
        hero->StopInteract();
        Play(static_cast<float>(frames) * kFrame);
        // Only strokes of the second press may count below. Setting the count back also keeps the
        // tree standing, which would otherwise fall at the fourth hit.
        tree.hits = 0;
        hero->Interact();
        Play(1.5f);
        EXPECT_GE(tree.hits, 1) << frames;
        hero->StopInteract();
        Play(1.5f);
        EXPECT_EQ(Legs().State, CharacterState::Idle) << frames;
        // Each round costs wear, and a broken axe would end the rounds early.
        home.bag->Find(ItemName::Weapons_Axe)->durability = 0;
    }
}

TEST_F(HeroWorks, AStrokeOrBlowThatIsCutOffLeavesHimFree) {
    home.bag->AddItem(Some(ItemName::Weapons_Axe));
    Put<TestTree>({1, 0, 0});
    Play(0.1f);
    for (const bool works : {true, false})
        for (const bool sneaks : {true, false}) {
            works ? hero->Interact() : hero->Attack(true, true);
            Play(0.1f);
            // Without a stroke or blow under way there would be nothing to cut off, and the check
            // for Idle below would prove nothing.
            EXPECT_TRUE(Legs().IsBusy());
            if (sneaks)
                hero->Sneak();
            // Playing another state breaks off the running animation, so its end is never reached.
            // He has to come free without it, and within half a second.
            hero->object->Get<rt::Animator>()->Play(sneaks ? "Sneak" : "Idle");
            Play(0.5f);
            EXPECT_EQ(Legs().State, CharacterState::Idle) << works << sneaks;
            // Sneak toggles, so this second call makes him stand up again for the next round.
            if (sneaks)
                hero->Sneak();
            Play(0.1f);
        }
}

// Infected may come while he works by himself at what was tapped.
TEST_F(HeroWorks, StickSneakingAndABlowEndWhatATapHasBegunAfterTheStroke) {
    home.bag->AddItem(Some(ItemName::Weapons_StoneAxe));
    TestTree& tree = Put<TestTree>({1, 0, 0});
    // Puts him back beside the tree with its count at 0, sends him to work as a tap would and
    // returns in the frame of the first blow. Stepping by single frames matters: what follows has
    // to come right after that blow. The loop waits without limit.
    const auto begin = [&] {
        hero->object->Get<rt::NavAgent>()->Warp({0, 0, 0});
        tree.hits = 0;
        Play(0.1f);
        hero->Work().Use(tree);
        while (tree.hits == 0)
            Play(kFrame);
    };
    constexpr float stroke = 1.5f; // seconds at most
    // Holds the stick back for as long as a stroke can last. He may finish the stroke, but must
    // then have walked more than half a metre away, though the tap had told him to fell the whole
    // tree.
    const auto steerAway = [&] {
        rt::Input::SetAxis("Vertical", -1);
        Play(stroke);
        EXPECT_LT(Place().z, -0.5f);
        rt::Input::SetAxis("Vertical", 0);
        Play(0.2f);
    };
    begin();
    steerAway();
    hero->Attack(true, true); // the arrow to a tree is tapped in the middle of a blow
    hero->StopAttack();
    Play(0.1f);
    begin();
    steerAway();
    begin();
    hero->Sneak();
    Play(stroke);
    EXPECT_EQ(Legs().State, CharacterState::Idle);
    EXPECT_TRUE(Legs().isSneaking);
    // The enemy stands on the side away from the tree, so he has to turn from his work to hit it.
    EnemyCharacterController& enemy = Enemy({-0.9f, 0, 0});
    begin();
    hero->Attack(true, true);
    Play(stroke + 1);
    EXPECT_LT(enemy.Health, 100);
    // One hit is the blow that begin waited for. One more may have been under way when the attack
    // was ordered.
    EXPECT_LE(tree.hits, 2);
    hero->StopAttack();
}

TEST_F(HeroWorks, WithoutTheToolThereIsNothingToDoAndABrokenOneEndsTheWork) {
    TestTree& tree = Put<TestTree>({3, 0, 0});
    home.bag->AddItem(Some(ItemName::Weapons_Pickaxe));
    Play(0.1f);
    EXPECT_FALSE(hero->Work().interactionTarget);
    const ItemPtr axe = Some(ItemName::Weapons_StoneAxe);
    // Two blows are left and the tree takes four, so the axe breaks with the tree still standing.
    // The button stays held, and yet he must end up Idle with nothing locked.
    axe->durability = axe->MaxDurability() - 2;
    home.skillbar->AddItem(axe); // the pocket counts too
    Play(0.1f);
    ASSERT_TRUE(hero->Work().interactionTarget);
    hero->Interact();
    Play(10);
    EXPECT_EQ(tree.hits, 2);
    EXPECT_FALSE(home.skillbar->operator[](0));
    EXPECT_FALSE(hero->Work().InteractionFlag());
    EXPECT_EQ(Legs().State, CharacterState::Idle);
}

TEST_F(HeroWorks, ASceneLeftInTheMiddleOfTheWorkLeavesHimFree) {
    // The player and his bag have to outlive LoadScene, or there would be no hero left to look at
    // afterwards.
    KeepAcrossScenes(*home.player->object);
    home.bag->AddItem(Some(ItemName::Weapons_Axe));
    for (const float seconds : {0.3f, 3.f}) { // on the way, and at work
        // Placed from where he stands, so he has the same 4 m to walk in either round.
        Put<TestTree>(Place() + Vec3(4, 0, 0));
        Play(0.1f);
        hero->Interact();
        Play(seconds);
        ASSERT_NE(Legs().State, CharacterState::Idle);
        hero->object->transform.SetPosition(Vec3(0));
        rt::LoadScene("Elsewhere");
        Play(0.1f);
        EXPECT_EQ(Legs().State, CharacterState::Idle);
        EXPECT_FALSE(hero->Work().InteractionFlag() || hero->Work().IsMovingToInteract() ||
                     hero->Work().LockInteractionTarget());
        LayOut();
    }
    // The change of scene came once with the axe waiting for use and once at work. It must be
    // neither lost nor doubled.
    EXPECT_EQ(home.bag->GetItemCount(ItemName::Weapons_Axe), 1u);
}

TEST_F(HeroWorks, PicksUpWhatHasRoom) {
    TestStick::room = false;
    // About 0.7 m away and so within its reach of 0.9. He needn't walk, and the press can take it
    // at once.
    TestStick& stick = Put<TestStick>({0.5f, 0, 0.5f});
    Play(0.1f);
    EXPECT_FALSE(hero->Work().interactionTarget);
    TestStick::room = true;
    Play(0.1f);
    ASSERT_TRUE(hero->Work().interactionTarget);
    hero->Interact();
    // No frame has been played since the press, so the stick is taken within Interact itself. The
    // electronic lock in the next test has to wait for the hand.
    EXPECT_EQ(stick.taken, 1) << "at once";
    Play(1.5f);
    hero->StopInteract();
    Play(0.1f);
    EXPECT_EQ(Legs().State, CharacterState::Idle);
}

TEST_F(HeroWorks, AnElectronicLockIsUsedOnceHisHandIsThere) {
    const TestCardReader& reader = Put<TestCardReader>({0.5f, 0, 0.5f});
    Play(0.1f);
    hero->Interact();
    // The press only starts the movement; the lock is used during the time played next, and
    // exactly once.
    EXPECT_EQ(reader.used, 0);
    Play(1.5f);
    EXPECT_EQ(reader.used, 1);
    EXPECT_EQ(Legs().State, CharacterState::Idle);
}

TEST_F(HeroWorks, ByHimselfHeGathersWhatHeCanGetToAndEnds) {
    Put<TestStick>({1, 1.1f, 0}); // on a shelf
    // He can get to none of these eight. They must not use up his tries before he turns to the far
    // stick, nor keep him from ending.
    for (int i = 0; i < 8; ++i)   // off the edge of the world, each a little farther
        Put<TestStick>({30 + 0.1f * static_cast<float>(i), 0, 3.f * static_cast<float>(i)});
    // The far one lies about 19 m away, well beyond the usual search range of 10, so he has to
    // look farther than that to find it. The last check wants the range back at 10 when he has
    // ended.
    const TestStick &near = Put<TestStick>({2, 0, 1}), &far = Put<TestStick>({-15, 0, 12});
    hero->Auto();
    ASSERT_TRUE(hero->AutoPlay().AutoFlag());
    Play(60);
    EXPECT_EQ(near.taken, 1);
    EXPECT_EQ(far.taken, 1);
    EXPECT_FALSE(hero->AutoPlay().AutoFlag()) << "stands at " << Place().x << " " << Place().z;
    EXPECT_EQ(hero->Work().resourcesSearchRange, 10);
}

TEST_F(HeroWorks, ToldInTheMiddleOfHisWorkOrOnHisWayToItHeGoesOnByHimself) {
    home.bag->AddItem(Some(ItemName::Weapons_Axe));
    // After 0.2 seconds he is still on his way to the tree, after 2.5 he is at work on it. In both
    // cases he must finish the tree and then fetch the stick on the other side.
    for (const float meanwhile : {0.2f, 2.5f}) {
        const rt::Ref<TestTree> tree = Put<TestTree>(Place() + Vec3(4, 0, 0));
        const TestStick& stick = Put<TestStick>(Place() + Vec3(-5, 0, 0));
        hero->Work().Use(*tree);
        Play(meanwhile);
        // If the tree had fallen already, the order below would not reach him in the middle of
        // anything.
        ASSERT_TRUE(tree);
        ASSERT_NE(Legs().State, CharacterState::Idle);
        hero->Auto();
        EXPECT_TRUE(hero->AutoPlay().AutoFlag());
        Play(20);
        EXPECT_FALSE(tree);
        EXPECT_EQ(stick.taken, 1);
    }
}

TEST_F(HeroWorks, ToldOnHisWaySomewhereElseHeSaysWhyHeDoesNotWorkByHimself) {
    Put<TestStick>({-15, 0, 12});
    int told = 0;
    const int heard = News::Urgent.Add([&](const std::string&) { ++told; });
    // In the first round he is walking and the order is refused with a message. In the second he
    // stands and it is taken, so the count of messages stays at 1.
    for (const bool walks : {true, false}) {
        if (walks)
            Legs().MoveTo(Place() + Vec3(3, 0, 0), 0.1f);
        Play(0.3f);
        hero->Auto();
        EXPECT_EQ(hero->AutoPlay().AutoFlag(), !walks);
        EXPECT_EQ(told, 1);
        // Long enough for him to finish the walk, so that the second round finds him standing.
        Play(5);
    }
    News::Urgent.Remove(heard);
}

TEST_F(HeroWorks, ByHimselfHeEndsWhenTheToolBreaksThatTheGoalTakes) {
    // Wished is shared by the whole program, so the former answer is kept and put back at the end.
    // Otherwise later tests would run with this goal.
    const auto former = HeroAutoPlay::Wished;
    HeroAutoPlay::Wished.Answer([]() -> HeroWork::Wish {
        return
            [](const IInteractable& thing) { return thing.GetInteractionType() == InteractionType::Felling; };
    });
    Put<TestTree>({3, 0, 0});
    const TestStick& stick = Put<TestStick>({-5, 0, 0});
    const ItemPtr axe = Some(ItemName::Weapons_StoneAxe);
    // Two blows are left for a tree that takes four, so the goal can't be reached with this axe.
    // He must end there and not turn to the stick, which the goal doesn't take.
    axe->durability = axe->MaxDurability() - 2;
    home.skillbar->AddItem(axe);
    hero->Auto();
    Play(20);
    EXPECT_FALSE(hero->AutoPlay().AutoFlag());
    EXPECT_EQ(stick.taken, 0) << "something else";
    hero->Auto(); // told to go on, he takes what he can
    Play(20);
    EXPECT_EQ(stick.taken, 1);
    HeroAutoPlay::Wished = former;
}

// Stones and logs were asked for, and the last stone is in his hand: the log lies there yet, the axe for more
// of them doesn't matter.
TEST_F(HeroWorks, ByHimselfHeGoesOnToTheOtherThingThatTheGoalTakes) {
    const auto former = HeroAutoPlay::Wished;
    // Static, so that the answers can read them without capturing anything. Both must point at
    // sticks before he is told to work, since the answer looks through them at once.
    static const TestStick *stone, *log;
    HeroAutoPlay::Wished.Answer([]() -> HeroWork::Wish {
        // With both taken the goal wants nothing more, and the answer is an empty wish.
        if (stone->taken + log->taken == 2)
            return {};
        return [](const IInteractable& thing) {
            const auto* stick = dynamic_cast<const TestStick*>(&thing);
            // A stick is wanted until it is taken, and so is anything to fell. There is no axe in
            // the bag, and the tree he can't work at must not end his work while the log still
            // lies there.
            return stick ? stick->taken == 0 : thing.GetInteractionType() == InteractionType::Felling;
        };
    });
    stone = &Put<TestStick>({1, 0, 0});
    log = &Put<TestStick>({6, 0, 0});
    Put<TestTree>({3, 0, 3});
    hero->Auto();
    Play(12);
    EXPECT_EQ(stone->taken, 1);
    EXPECT_EQ(log->taken, 1);
    HeroAutoPlay::Wished = former;
}

TEST_F(HeroWorks, ByHimselfHeFellsNothingWhileWhatTheGoalTakesDoesNotFit) {
    const auto former = HeroAutoPlay::Wished;
    HeroAutoPlay::Wished.Answer([]() -> HeroWork::Wish {
        // The goal takes only what is picked up. The stick doesn't fit, and the tree is nearer and
        // he has an axe for it, but felling it would not help the goal, so he stops and gives a
        // reason.
        return
            [](const IInteractable& thing) { return thing.GetInteractionType() == InteractionType::PickUp; };
    });
    std::string why;
    const int id = HeroAutoPlay::Stopped.Add([&](const auto&, const std::string& text) { why = text; });
    home.bag->AddItem(Some(ItemName::Weapons_Axe));
    const TestTree& tree = Put<TestTree>({2, 0, 0});
    Put<TestStick>({6, 0, 0});
    TestStick::room = false;
    hero->Auto();
    Play(3);
    EXPECT_FALSE(hero->AutoPlay().AutoFlag());
    EXPECT_EQ(tree.hits, 0);
    EXPECT_FALSE(why.empty());
    // Told a second time, he is no longer held to the goal, and the tree counts as work.
    hero->Auto(); // told to go on, he takes what he can
    Play(3);
    EXPECT_GT(tree.hits, 0);
    HeroAutoPlay::Stopped.Remove(id);
    HeroAutoPlay::Wished = former;
}

TEST_F(HeroWorks, ByHimselfHeStopsOnceBadlyHurtInAFightTooButGoesOnWhenToldTo) {
    Put<TestStick>({-15, 0, 12});
    hero->Auto();
    Play(0.2f);
    // Set by hand to put him in a fight without an enemy in the scene. The fight must not keep him
    // from stopping.
    hero->HuntingEnemiesCount = 1;
    // Two fifths of full health, so 40 of 100. The second order comes at the same health and must
    // hold all the same.
    hero->SetHealth(hero->StartHealth * 2 / 5);
    Play(0.2f);
    EXPECT_FALSE(hero->AutoPlay().AutoFlag());
    Play(1);
    hero->Auto();
    Play(0.2f);
    EXPECT_TRUE(hero->AutoPlay().AutoFlag());
}

TEST_F(HeroWorks, SteeredStraightAgainstAStoneHeSlipsPast) {
    rt::Object& stone = rt::Create("Stone");
    // The camera's right turned by -90 degrees is the way up the screen, laid flat on the ground.
    // Taken from the camera, it is where W leads however the camera is turned.
    const Vec3 ahead = rt::FromYaw(-90) * rt::Camera::Main()->object->transform.Right();
    // The stone is 1.2 m wide and 2 m ahead, so it fills the way from 1.4 to 2.6. Getting beyond 4
    // in that direction means that he is past it and not merely sliding along its side.
    stone.transform.SetPosition(Place() + ahead * 2.f);
    stone.Add<rt::NavObstacle>().size = {1.2f, 2, 1.2f};
    Play(0.1f);
    rt::Input::FeedKey("W", true);
    Play(3);
    rt::Input::FeedKey("W", false);
    EXPECT_GT(glm::dot(Place(), ahead), 4);
}

TEST_F(HeroWorks, GoesForWhatHeFacesAndForWhatIsNearByTheWayThere) {
    hero->object->transform.SetRotation(rt::FromYaw(90));
    // It is nearer than the other, 0.4 against 0.7 m, but at his back. Facing +x, he has to choose
    // the one ahead.
    TestStick& behind = Put<TestStick>({-0.4f, 0, 0});
    TestStick& ahead = Put<TestStick>({0.7f, 0, 0});
    Play(0.1f);
    EXPECT_EQ(hero->Work().interactionTarget, ahead.object);
    // The chest is farther than either stick and beside him, yet comes first while it is full and
    // unsearched.
    rt::Object& chest = Instantiate(*rt::LoadTemplate("Loot/Chest"), {0, 0, -1}, rt::FromYaw(0));
    chest.Get<BoxTrigger>()->SetItems({Some(ItemName::Food_Meat)});
    Play(0.1f);
    EXPECT_EQ(hero->Work().interactionTarget, &chest) << "nobody has searched it";
    Destroy(&chest);
    Destroy(behind.object);
    Destroy(ahead.object);

    // Past the fence, the stick at 3 m is nearer in a straight line, but the way round to it is
    // longer than the 4 m to the free one.
    Fence(1.5f, 12);
    Put<TestStick>({3, 0, 0});
    const TestStick& free = Put<TestStick>({-4, 0, 0});
    Play(0.2f);
    EXPECT_EQ(hero->Work().interactionTarget, free.object);
}

// Each wall that falls calls the infected.
TEST_F(HeroWorks, OnlyWhoStandsBeforeAWallAndLooksAtItBeginsToBreakIt) {
    TestWall& wall = Put<TestWall>({0, 0, 4});
    wall.object->Add<rt::BoxCollider>().size = {2, 4, 0.2f};
    auto& work = *hero->object->Get<HeroWork>();
    // Puts him at a place with a given look and tells whether the button would now offer the wall.
    const auto offered = [&](Vec3 place, float yaw) {
        hero->object->Get<rt::NavAgent>()->Warp(place);
        hero->object->transform.SetRotation(rt::FromYaw(yaw));
        Play(0.1f);
        return work.interactionTarget.Get() == wall.object;
    };
    // The face of the wall is at z 3.9, so he stands 0.6 m before it. From z 1 he would have to
    // walk first, and at yaw 90 he looks along it.
    const Vec3 before{0.5f, 0, 3.3f};
    EXPECT_FALSE(offered({0, 0, 1}, 0)) << "he would walk there";
    EXPECT_FALSE(offered(before, 90));
    EXPECT_TRUE(offered(before, 0));
    rt::Object& limb = rt::Create("Limb"); // of somebody who came because of the noise, and leans there
    limb.layer = kLayerLimp;
    // The limb is at z 3.7, between him and the wall. Something limp must not hide the wall from
    // him.
    limb.transform.SetPosition(before + Vec3(0, 0.5f, 0.4f));
    limb.Add<rt::BoxCollider>().size = Vec3(0.3f);
    EXPECT_TRUE(offered(before, 0)) << "over a dead body";

    // The first press takes this stick and is held on for two seconds. That must not run on into
    // breaking the wall behind it, and neither must the next press.
    Put<TestStick>(before + Vec3(0, 0, 0.3f));
    Play(0.1f);
    hero->Interact();
    Play(2);
    hero->StopInteract();
    EXPECT_FALSE(offered(before, 0)) << "a press too many";
    hero->Interact();
    Play(1);
    EXPECT_EQ(wall.blows, 0);
    // The wall is offered again only after he has walked. The warp within offered is not enough,
    // as the check before has shown.
    hero->object->Get<PlayerMovementController>()->MoveTo(before + Vec3(-0.5f, 0, 0), 0.1f);
    Play(1);
    EXPECT_TRUE(offered(before, 0));
}

TEST_F(HeroWorks, TheCrownOfATreeIsTheTree) {
    home.bag->AddItem(Some(ItemName::Weapons_Axe));
    LookAt({3, 0, 0});
    const rt::Object& pine = Instantiate(*rt::LoadTemplate("Trees/Pine"), {3, 0, 0}, rt::FromYaw(0));
    const Vec3 crown = pine.transform.Position() + Vec3(0.3f, 3, 0);
    const Vec3 way = crown - rt::Camera::Main()->object->transform.Position();
    // Follows the line of sight through the crown down to the ground. With the camera at height 12
    // and the crown at 3, way.y is -9 and the factor -1/3, so a third of the way is added: 3 - 3 =
    // 0. The stick lands about 2.7 m behind the trunk, under the same pixel, and the tap must
    // still mean the tree.
    const TestStick& stick = Put<TestStick>(crown - way * (crown.y / way.y)); // on the ground behind it
    TapOn(crown);
    Play(kFrame);
    EXPECT_EQ(hero->Work().interactionTarget, &pine);
    EXPECT_EQ(stick.taken, 0);
}

TEST_F(HeroWorks, OfATreeThatHeIsSeenThroughOnlyTheFootIsTheTree) {
    home.bag->AddItem(Some(ItemName::Weapons_Axe));
    LookAt({3, 0, 0});
    Instantiate(*rt::LoadTemplate("Trees/Pine"), {3, 0, 0}, rt::FromYaw(0));
    // The camera looks from the south, so from here he is behind the tree.
    hero->object->Get<rt::NavAgent>()->Warp({3, 0, 2});
    Play(1);
    // Both taps would mean the tree if he stood elsewhere. Here they must only send him walking.
    for (const Vec3 place : {Vec3(3, 1.6f, -0.3f), Vec3(3.9f, 0, 0)}) { // the trunk, and the ground beside it
        TapOn(place);
        EXPECT_EQ(Legs().State, CharacterState::Moving);
        EXPECT_FALSE(hero->Work().IsMovingToInteract()) << place.y;
        // Brought back and stopped, so the next tap starts from the same place and its Moving is
        // its own.
        hero->object->Get<rt::NavAgent>()->Warp({3, 0, 2});
        Legs().Stop();
        Play(0.2f);
    }
    TapOn({3, 0.4f, -0.3f});
    EXPECT_TRUE(hero->Work().IsMovingToInteract());
}

TEST_F(HeroWorks, WhoeverIsHuntedWalksPastWhatHeCouldWorkAt) {
    home.bag->AddItem(Some(ItemName::Weapons_Axe));
    // With both tools in the bag, want of one can't be the reason that he passes a thing by.
    home.bag->AddItem(Some(ItemName::Weapons_Pickaxe));
    LookAt({3, 0, 0});
    const Vec3 near{-6, 0, 0}, beyondTheLand{45, 0, 0};
    for (const char* thing : {"Trees/Pine", "Rocks/Rock", "Plants/Wheat"})
        for (const Vec3 hunter : {near, beyondTheLand}) {
            rt::Object& there = Instantiate(*rt::LoadTemplate(thing), {3, 0, 0}, rt::FromYaw(0));
            rt::Object& enemy = *Enemy(hunter).object;
            Play(0.5f);
            // The count is 1 in either case, so it can't decide alone. With the hunter 6 m away he
            // only walks to the place; with the hunter at 45, beyond the land, he goes to work as
            // usual.
            hero->HuntingEnemiesCount = 1;
            TapOn({3, 0.3f, 0});
            EXPECT_EQ(hero->Work().IsMovingToInteract(), hunter != near) << thing;
            EXPECT_EQ(Legs().State, CharacterState::Moving) << thing;
            // Work, walk, thing and enemy all have to be gone before the next of the six rounds,
            // or one would answer for another.
            hero->Work().StopAll();
            Legs().Stop();
            DestroyNow(&there);
            DestroyNow(&enemy);
            hero->object->Get<rt::NavAgent>()->Warp({0, 0, 0});
            Play(0.2f);
        }
}

TEST_F(HeroWorks, ABiteEndsHisWork) {
    home.bag->AddItem(Some(ItemName::Weapons_Axe));
    TestTree& tree = Put<TestTree>({2, 0, 0});
    // Begun as by a tap, the work would go on by itself to the fourth blow. The bite after the
    // first has to end it.
    hero->Work().Use(tree);
    for (int i = 0; i < 500 && tree.hits == 0; ++i)
        Play(kFrame);
    ASSERT_EQ(tree.hits, 1);
    hero->TakeDamage({1, DamageType::Hit, "Infected"});
    Play(4);
    EXPECT_EQ(tree.hits, 1);
    EXPECT_EQ(Legs().State, CharacterState::Idle);
}

TEST_F(HeroWorks, AfterAFightTheDeadComeBeforeTheTreeBesideHim) {
    home.bag->AddItem(Some(ItemName::Weapons_Axe));
    const TestTree& tree = Put<TestTree>({1, 0, 0});
    rt::Object& dead = Instantiate(*rt::LoadTemplate("Loot/Chest"), {0, 0, -4.5f}, rt::FromYaw(0));
    auto& pockets = *dead.Get<BoxTrigger>();
    Play(0.1f);
    pockets.SetItems({Some(ItemName::Food_Meat)});
    Play(0.2f);
    // The chest is full, but 4.5 m away against 1 m to the tree, so as an ordinary chest it loses.
    EXPECT_EQ(hero->Work().interactionTarget, tree.object);
    // As loot the same chest at the same distance comes first, and only until it has been
    // searched.
    pockets.isLoot = true;
    Play(0.2f);
    EXPECT_EQ(hero->Work().interactionTarget, &dead);
    pockets.firstCheck = false;
    Play(0.2f);
    EXPECT_EQ(hero->Work().interactionTarget, tree.object);
}

TEST_F(HeroWorks, WhatHeHasBrokenOpenIsSearchedNext) {
    Put<TestSafe>({0, 0, 1.2f});
    const auto chest = [](Vec3 place) {
        rt::Object& made = Instantiate(*rt::LoadTemplate("Loot/Chest"), place, rt::FromYaw(0));
        return &made;
    };
    Play(0.2f);
    hero->Interact();
    Play(3);
    hero->StopInteract();
    // One chest stands 0.2 m from where the safe was broken open. The other is nearer to him, and
    // he is turned towards it below. Neither nearness nor his look may win over what the safe
    // held.
    rt::Object *inside = chest({0, 0, 1.4f}), *beside = chest({0.9f, 0, 0});
    Play(0.1f);
    for (const rt::Object* one : {inside, beside})
        one->Get<BoxTrigger>()->SetItems({Some(ItemName::Food_Meat)});
    hero->object->transform.SetRotation(rt::FromYaw(90)); // towards the other
    Play(0.2f);
    EXPECT_EQ(hero->Work().interactionTarget, inside);
}

TEST_F(HeroWorks, UseLeadsNobodyBackToWhatHeHasLeftInABox) {
    rt::Object& chest = Instantiate(*rt::LoadTemplate("Loot/Chest"), {4, 0, 0}, rt::FromYaw(0));
    auto& box = *chest.Get<BoxTrigger>();
    Play(0.1f);
    box.SetItems({Some(ItemName::Food_Meat)});
    Play(0.2f);
    EXPECT_EQ(hero->Work().interactionTarget, &chest);
    // The box still holds the meat but counts as searched, and so it is no longer offered. A body
    // at his feet, in the next test, is offered until it is empty.
    box.firstCheck = false;
    Play(0.2f);
    EXPECT_FALSE(hero->Work().interactionTarget);
}

TEST_F(HeroWorks, ABodyAtHisFeetComesBeforeWhatStandsFartherOffUntilItIsEmpty) {
    home.bag->AddItem(Some(ItemName::Weapons_Axe));
    const TestTree& tree = Put<TestTree>({0, 0, 3});
    rt::Object& dead = Instantiate(*rt::LoadTemplate("Loot/Chest"), {0.8f, 0, 0}, rt::FromYaw(0));
    auto& pockets = *dead.Get<BoxTrigger>();
    Play(0.1f);
    pockets.isLoot = true;
    // Already searched and not empty: only what is left in it can still make it the target, and
    // emptying it hands the place to the tree.
    pockets.firstCheck = false;
    pockets.SetItems({Some(ItemName::Food_Meat)});
    Play(0.2f);
    EXPECT_EQ(hero->Work().interactionTarget, &dead);
    pockets.SetItems({});
    Play(0.2f);
    EXPECT_EQ(hero->Work().interactionTarget, tree.object);
}

TEST_F(HeroWorks, OpensTheChestThatIsTappedButOffersOnlyAFullOne) {
    LookAt({0, 0, 0});
    rt::Object& chest = Instantiate(*rt::LoadTemplate("Loot/Chest"), {3, 0, 0}, rt::FromYaw(0));
    auto& box = *chest.Get<BoxTrigger>();
    Play(0.1f);
    box.SetItems({Some(ItemName::Food_Meat)});
    const Vec3 lid = chest.transform.Position() + rt::kUp * 0.3f;
    TapOn(lid);
    EXPECT_EQ(Legs().State, CharacterState::Moving);
    Play(5); // the way and the first search
    EXPECT_TRUE(box.InUse());
    Play(0.5f);
    box.UnUse();
    EXPECT_EQ(hero->Work().interactionTarget, &chest);
    // An empty chest is no longer offered by the button. A tap names it directly and must open it
    // all the same.
    box.SetItems({});
    ASSERT_TRUE(Legs().MoveTo({0, 0, 0}, 0.1f));
    Play(2);
    EXPECT_FALSE(hero->Work().interactionTarget);
    TapOn(lid);
    Play(3);
    EXPECT_TRUE(box.InUse()) << "one may want to put something in";
}

TEST_F(HeroWorks, WithAFullBagHeSaysSoInsteadOfWalkingThereInVain) {
    Put<TestStick>({4, 0, 0});
    TestStick::room = false;
    std::vector<std::string> told;
    const int heard = News::Urgent.Add([&](const std::string& text) { told.push_back(text); });
    LookAt({4, 0, 0});
    TapOn({4, 0, 0});
    Play(2);
    ASSERT_EQ(told.size(), 1u);
    EXPECT_TRUE(told.front().starts_with("Your bag is full")) << told.front();
    // The refusal has to come before he sets off. In two seconds he would have got well beyond
    // half a metre.
    EXPECT_LT(hero->object->transform.Position().x, 0.5f);
    News::Urgent.Remove(heard);
}

TEST_F(HeroWorks, AShortPressInTheMiddleOfABlowSearchesOnceHeHasEndedItUnlessHeIsToFightOn) {
    rt::Object& chest = Instantiate(*rt::LoadTemplate("Loot/Chest"), {0, 0, 1.5f}, rt::FromYaw(180));
    chest.Get<BoxTrigger>()->SetItems({Some(ItemName::Food_Meat)});
    Play(0.2f);
    // A press and release within the blow is kept until the blow has ended. An attack ordered
    // after it takes its place. The fighting round comes first because the other leaves him
    // searching the chest.
    for (const bool fightsOn : {true, false}) {
        hero->Attack(true, true);
        hero->StopAttack();
        Play(0.1f);
        ASSERT_EQ(Legs().State, CharacterState::Attacking);
        hero->Interact();
        hero->StopInteract();
        if (fightsOn)
            hero->Attack(true, true);
        Play(2);
        EXPECT_EQ(chest.Get<ContainerObject>()->Searching(), !fightsOn);
        hero->StopAttack();
        Play(1.5f);
    }
}

// By himself he saw nothing to use there, or turned back to the infected in the next frame.
TEST_F(HeroWorks, UsePressedWhileHeFightsByHimselfIsThePlayers) {
    rt::Object& chest = Instantiate(*rt::LoadTemplate("Loot/Chest"), {0, 0, 1.5f}, rt::FromYaw(180));
    auto& box = *chest.Get<BoxTrigger>();
    box.SetItems({Some(ItemName::Food_Meat)});
    // At 1 m he is already striking, at 5 m he is walking up to the enemy. Either way a press of
    // the button has to win, and he must not turn back while the box is open.
    for (const float away : {1.f, 5.f}) { // in the middle of a blow, or on his way
        const EnemyCharacterController& enemy = Enemy({away, 0, 0});
        enemy.object->Get<EnemyMovementController>()->isHunting = true;
        Play(0.3f);
        hero->Auto();
        Play(0.2f);
        ASSERT_TRUE(hero->AutoPlay().AutoFlag());
        hero->Interact();
        Play(0.1f);
        hero->StopInteract();
        Play(1);
        EXPECT_TRUE(box.InUse()) << away;
        Destroy(enemy.object);
        // Ends the search, closes the box and marks it as unsearched, so that it can be offered
        // again in the second round.
        chest.Get<ContainerObject>()->BrakeInteraction();
        box.UnUse();
        box.firstCheck = true;
        Play(1);
    }
}

TEST_F(HeroWorks, SentSomewhereInTheMiddleOfABlowHeGoesThereAndNotToWhatIsNearest) {
    // It is much nearer than the goal and lies the other way. If the order were lost in the blow
    // and he then looked for work himself, he would take this one.
    const auto& near = Put<TestStick>({0, 0, 1.2f});
    const auto& far = Put<TestStick>({0, 0, -5});
    Play(0.2f);
    hero->Attack(true, true);
    hero->StopAttack();
    Play(0.1f);
    ASSERT_EQ(Legs().State, CharacterState::Attacking);
    GoTo(*far.object); // by a tap on its arrow
    Play(4);
    EXPECT_EQ(near.taken, 0);
    EXPECT_EQ(far.taken, 1);
}

TEST_F(HeroWorks, SentSomewhereWhileHeFellsATreeHeGoesThereAfterTheBlow) { // he stayed at the tree
    home.bag->AddItem(Some(ItemName::Weapons_Axe));
    Put<TestTree>({1, 0, 0});
    const auto& far = Put<TestStick>({0, 0, -5});
    Play(0.2f);
    hero->Interact();
    // He has to be at the tree and striking before the order comes. The button is still held, and
    // the order must win over it.
    for (int i = 0; i < 30 && Legs().State != CharacterState::Interacting; ++i)
        Play(0.1f);
    ASSERT_EQ(Legs().State, CharacterState::Interacting);
    GoTo(*far.object); // by a tap on its arrow
    Play(5);
    EXPECT_EQ(far.taken, 1);
}

TEST_F(HeroWorks, OnceHeSaysThatAToolWillSoonBreakIfHeHasNoOtherAndThatItBroke) {
    int told = 0;
    std::string last;
    const int heard = News::Urgent.Add([&](const std::string& text) {
        ++told;
        last = text;
    });
    const ItemPtr axe = Some(ItemName::Weapons_StoneAxe);
    home.bag->AddItem(axe);
    // Worn one point at a time up to the last use, so a warning given at more than one step would
    // show as a second message.
    while (axe->durability < axe->MaxDurability() - 1)
        WearDown(*axe, 1);
    EXPECT_EQ(told, 1);
    const ItemPtr another = Some(ItemName::Weapons_StoneAxe);
    home.skillbar->AddItem(another);
    for (const bool inHand : {false, true}) {
        if (inHand)
            another->Use();
        // The axe is made new and worn down again, once with the other in the pocket and once with
        // it in use. Neither time may he warn, since he has a spare.
        for (axe->durability = 0; axe->durability < axe->MaxDurability() - 1;)
            WearDown(*axe, 1);
        EXPECT_EQ(told, 1) << inHand;
    }
    // The last point breaks it. This is told even though he has another, and the text has to name
    // the axe.
    WearDown(*axe, 1);
    EXPECT_EQ(told, 2);
    EXPECT_NE(last.find(axe->nameLocalize()), std::string::npos) << last;
    News::Urgent.Remove(heard);
}

// He stood there with bare fists, and fought the next infected with them.
TEST_F(HeroWorks, WhoseAxeBreaksInHisHandAtATreeDrawsTheWeaponThatLiesReady) {
    const ItemPtr axe = Some(ItemName::Weapons_StoneAxe);
    // One blow is left. It breaks the axe in his hand with the tree still standing and the button
    // held.
    axe->durability = axe->MaxDurability() - 1;
    home.bag->AddItem(axe);
    axe->Use();
    home.skillbar->AddItem(Some(ItemName::Weapons_Machete));
    const TestTree& tree = Put<TestTree>({1, 0, 0});
    Play(0.1f);
    hero->Interact();
    Play(4);
    EXPECT_EQ(tree.hits, 1);
    EXPECT_EQ(hero->Weapon().currentWeaponID, ItemName::Weapons_Machete);
    EXPECT_EQ(Legs().State, CharacterState::Idle);
}

TEST_F(HeroWorks, WhatBrokeWhileHeWorkedByHimselfIsToldWhenThePlayerIsBack) {
    std::string why;
    const int id = HeroAutoPlay::Stopped.Add([&](const auto&, const std::string& text) { why = text; });
    const ItemPtr axe = Some(ItemName::Weapons_StoneAxe);
    // The first tree takes two blows from this axe and two from the one in the pocket. The far
    // tree keeps him at work afterwards, so he is still by himself when the loss is checked.
    axe->durability = axe->MaxDurability() - 2;
    home.bag->AddItem(axe);
    home.skillbar->AddItem(Some(ItemName::Weapons_StoneAxe));
    Put<TestTree>({2, 0, 0});
    Put<TestTree>({-12, 0, 0});
    hero->Auto();
    // A broken tool leaves its collection, so this waits up to ten seconds for the axe to break.
    for (int i = 0; i < 100 && axe->itemCollection; ++i)
        Play(0.1f);
    ASSERT_FALSE(axe->itemCollection);
    ASSERT_TRUE(hero->AutoPlay().AutoFlag());
    // Nothing is told while he works alone. The news comes with Stopped once the player steers.
    EXPECT_EQ(why, "");
    PlayerMovementController::Steered();
    EXPECT_NE(why.find(axe->nameLocalize()), std::string::npos) << why;
    HeroAutoPlay::Stopped.Remove(id);
}

TEST_F(HeroWorks, ByHimselfAmongTreesWithoutAnAxeHeAsksForOne) {
    std::string why;
    const int id = HeroAutoPlay::Stopped.Add([&](const auto&, const std::string& text) { why = text; });
    Put<TestTree>({2, 0, 0});
    hero->Auto();
    Play(0.5f);
    HeroAutoPlay::Stopped.Remove(id);
    // Not just any reason will do: the text has to name a tool that would fell the tree.
    EXPECT_NE(why.find(Some(ItemName::Weapons_StoneAxe)->nameLocalize()), std::string::npos) << why;
}

// Three kinds lie about, three slots are free.
TEST_F(HeroWorks, ByHimselfHeLeavesTwoSlotsFreeUntilToldToGoOn) {
    using enum ItemName;
    // Each katana takes a slot of its own, so the loop leaves exactly three free or fewer, if
    // there were fewer at the start.
    while (FreeSlots() > 3)
        home.bag->AddItem(Some(Weapons_Katana));
    float x = 1;
    // The first logs take one of three slots and leave two. Limestone and berries would each need
    // another, so he leaves them, while the second logs join the stack: two free, two logs. Told
    // again, he takes both other kinds, and none is free.
    for (const ItemName item : {Resources_PineLogs, Resources_Limestone, Resources_PineLogs, Food_Berries}) {
        auto& found = Put<PickUpObject>({x++, 0, 0});
        found.pickupItem = item;
        found.MaximumInteractionDistance = 0.9f;
    }
    hero->Auto();
    Play(15);
    EXPECT_FALSE(hero->AutoPlay().AutoFlag());
    EXPECT_EQ(FreeSlots(), 2u);
    EXPECT_EQ(home.bag->GetItemCount(Resources_PineLogs), 2u) << "they join a stack";
    hero->Auto();
    Play(15);
    EXPECT_EQ(FreeSlots(), 0u);
}
