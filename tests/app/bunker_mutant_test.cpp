// The mutant's room in the first bunker, as it ships: entered, left, died in, won.
#include "app/at_home.hpp"
#include "characters/damage_info.hpp"
#include "core/item_names.hpp"
#include "core/player_prefs_x.hpp"
#include "core/player_state.hpp"
#include "core/travel_state.hpp"
#include "enemies/boss_fight/mutant_bunker01_fight.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "hero/after_death.hpp"
#include "hero/hero_orders.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_storage.hpp"
#include "locations/container_object.hpp"
#include "locations/doors/door_object.hpp"
#include "locations/location_saver_loader.hpp"
#include "runtime/input/input.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/render.hpp"
#include "runtime/text/locale.hpp"

using namespace game;
using rt::Vec3;

namespace {

// Plays the mutant's room through the app itself: it loads the scene, lets frames run, puts the
// hero where a test needs him and reads the door, the boss and the barrier from the live objects.
// A test calls Come first, then mostly OpenFromOutside, which wakes the mutant, and then
// Walk(kStrip), which shuts the door behind the hero. ComeBack stands for a later visit, so what
// it finds is what was kept in between. Messages shown on the way gather in told, which a test
// must clear before it asks about new ones.
struct BunkerMutant : AtHome {
    void Come() {
        Enter("bunker_01_floor1");
        ComeBack();
    }
    // Saves before loading, so that the new visit starts from what the last one left. With alone
    // set, the other infected and the corridor's dangers are switched off, and any harm comes from
    // the room itself. After the 8 seconds the barrier stands still, which later comparisons of
    // its place rely on.
    void ComeBack(bool alone = true) { // as from another place
        Device::Save();
        TravelState::Instance->SetCurrentLocation("bunker_01_floor1");
        rt::LoadScene("bunker_01_floor1");
        Play(0.5f);
        for (const char* others : {"Infected", "Dangers"})
            rt::FindObject(others)->SetActive(!alone);
        Play(8); // the barrier rests
    }
    // Looked up anew at each call, so the helpers below also find the right room after ComeBack
    // has loaded the scene again. It needs a loaded scene, as nothing checks the result.
    static Mutant_Bunker01_Fight& Room() { return *rt::FindFirst<Mutant_Bunker01_Fight>(); }
    static DoorObject& Gate() { return *Room().object->Get<DoorObject>(); }
    static PlayerMainCharacterController& Hero() { return *PlayerMainCharacterController::Instance; }
    // The barrier moves along x, so this one number tells how far it has come between
    // LazerStartObject and LazerStopObject.
    static float Barrier() { return Room().LazersObject->transform.Position().x; }
    // Sets him down at once instead of letting him walk, so no shut door or path matters. His HP
    // is filled up first, so wounds from earlier steps don't add up; whoever measures damage must
    // read HP after this call. The short play lets the room notice where he stands.
    void Walk(Vec3 place) {
        PlayerState::Instance->SaveHP(100);
        Hero().object->Get<rt::NavAgent>()->Warp(place);
        Play(0.2f);
    }
    // A failed ASSERT here ends only this helper, and the calling test goes on.
    void OpenFromOutside() {
        Walk({7, 0, 5});
        ASSERT_TRUE(Gate().canInteract);
        Gate().OpenDoor();
        Play(0.2f);
    }
};

// The door shuts behind him when he reaches kStrip, while kOutside lies two metres farther out
// than the spot from which the helper opens it.
constexpr Vec3 kStrip{10, 0, -1.2f}, kOutside{7, 0, 7};

} // namespace

TEST_F(BunkerMutant, LocksInOnlyWhoWentIn) {
    Come();
    EXPECT_FALSE(Gate().IsOpen());
    EXPECT_TRUE(Room().PlaneTop->Active());
    OpenFromOutside();
    ASSERT_TRUE(Room().Boss());
    EXPECT_FALSE(Room().PlaneTop->Active());
    const float before = Barrier();
    Walk(kOutside);
    EXPECT_TRUE(Gate().IsOpen()) << "he thought better of it";
    EXPECT_GT(Barrier(), before);
    auto& legs = *Room().Boss()->object->Get<rt::NavAgent>();
    // Each of these places counts as outside the room. He goes back to the door before each try,
    // so that every step onto the strip is a new entry.
    for (const Vec3 place :
         {Vec3(6, 0, 7), Vec3(7, 0, -1), Vec3(6.4f, 0, -3.4f), Vec3(11.5f, 0, -4.7f)}) { // it came after him
        legs.Warp(place);
        Walk({7, 0, 5});
        Walk(kStrip);
        EXPECT_TRUE(Gate().IsOpen()) << "he would be shut in for good, with the mutant outside";
    }
    // With the mutant back in its room, the same two steps now do shut the door.
    legs.Warp({15.5f, 0, 3});
    Walk({7, 0, 5});
    Walk(kStrip);
    EXPECT_FALSE(Gate().IsOpen());
    EXPECT_FALSE(Gate().canInteract);
    Play(7);
    EXPECT_NEAR(Barrier(), Room().LazerStopObject->transform.Position().x, 0.1f);
    Walk({9, 0, 5}); // he has had enough
    // Z is pressed and then let go, as a real key would be; the message he gets must be the last
    // one told.
    for (const bool pressed : {true, false}) {
        rt::Input::FeedKey("Z", pressed);
        Play(0.2f);
    }
    EXPECT_EQ(told.back(), rt::Locale::TextOr("Bunker/ShutIn", "?"));

    ComeBack(); // he left in the middle of it
    EXPECT_FALSE(Gate().IsOpen());
    EXPECT_TRUE(Gate().canInteract);
    EXPECT_TRUE(Room().PlaneTop->Active());
    // Leaving in the middle of the fight puts the room back: there is no boss until the door is
    // opened again, and then exactly one.
    EXPECT_TRUE(rt::FindAll<BossCharacterController>().empty());
    OpenFromOutside();
    EXPECT_EQ(rt::FindAll<BossCharacterController>().size(), 1u);
}

// The star stands at the next door, which opens by itself: whoever pressed Use on his way there let it out.
TEST_F(BunkerMutant, OnlyWhoLooksAtItsDoorOpensIt) {
    Come();
    // Holds the direction key for 0.6 seconds, lets it go, taps Z and gives him three seconds to
    // do what Use has chosen. The case that must leave the door shut runs first, because nothing
    // shuts it again after the second.
    const auto runsAndUses = [this](Vec3 from, const char* key) {
        Walk(from);
        for (const auto& [pressed, seconds] : {std::pair(key, 0.6f), std::pair("Z", 0.2f)}) {
            rt::Input::FeedKey(pressed, true);
            Play(seconds);
            rt::Input::FeedKey(pressed, false);
            Play(0.2f);
        }
        Play(3);
        return Gate().IsOpen();
    };
    EXPECT_FALSE(runsAndUses({7, 0, 3}, "W")) << "past it";
    EXPECT_TRUE(runsAndUses({7, 0, 5}, "D")) << "up to it";
}

TEST_F(BunkerMutant, WhomTheDroneHasCarriedOutCanComeInAgain) {
    Come();
    OpenFromOutside();
    Walk(kStrip);
    ASSERT_FALSE(Gate().IsOpen());
    // Walk has just set his HP to 100, so 1000 surely kills. The two long plays give the death and
    // then the carrying out time to finish.
    Hero().TakeDamage({1000, DamageType::Hit, "Mutant"});
    Play(8);
    Hero().Reanimate();
    Play(20);
    EXPECT_EQ(Hero().Health, 100);
    // A count left above zero would mean that he is still taken for hunted after the fight is
    // over.
    EXPECT_EQ(Hero().HuntingEnemiesCount, 0);
    Walk(kOutside); // the other doors stand open when he has come by himself
    // Goes through the hero's own work, not OpenDoor, so the test also fails if he can't reach the
    // door or isn't allowed to use it.
    Hero().Work().Use(Gate());
    Play(6);
    EXPECT_TRUE(Gate().IsOpen());
}

TEST_F(BunkerMutant, WhoFellToItFetchesHisThingsWithoutMeetingItAgain) {
    Come();
    OpenFromOutside();
    Walk(kStrip);
    ASSERT_FALSE(Gate().IsOpen());
    // Gives him something to leave behind when he falls.
    InventoryManager::AddItem(NewItem(ItemName::Resources_PineLogs, 3));
    Hero().TakeDamage({1000, DamageType::Hit, "Mutant"});
    Play(8);
    AfterDeath::GoHome();
    Play(1);
    ComeBack();
    ASSERT_FALSE(Gate().IsOpen());
    Walk(kOutside); // the other doors stand open when he has come by himself
    const auto boxes = rt::FindAll<BoxTrigger>();
    const auto his = std::ranges::find_if(
        boxes, [](const auto* box) { return box->object->Name().starts_with("Hero_v2"); });
    ASSERT_NE(his, boxes.end());
    const auto beside = rt::NearestWalkable((*his)->object->transform.Position(), 1);
    ASSERT_TRUE(beside);
    // The gate is shut at this point, so a complete path from outside proves that his box lies
    // where he needn't open it.
    EXPECT_EQ(rt::FindPath(kOutside, *beside).status, rt::PathStatus::Complete);

    // The three waits differ by 0.6 seconds, so he meets the beams at different moments of their
    // round. Only the infected are switched off here; the dangers stay on, and he may lose two
    // points at most.
    for (const float later : {2.4f, 3.f, 3.6f}) { // through the corridor, whose beams burn right before them
        SCOPED_TRACE(later);
        ComeBack(false);
        rt::FindObject("Infected")->SetActive(false);
        Play(later);
        Walk({6.9f, 0, -0.4f});
        for (auto* box : rt::FindAll<ContainerObject>())
            if (box->object->Name().starts_with("Hero_v2"))
                Hero().Work().Use(*box);
        Play(10);
        EXPECT_GE(Hero().Health, 98) << "he stood in them";
    }
}

TEST_F(BunkerMutant, DiesOnceAndItsDeathOpensTheDoor) {
    // Searches everything told so far, so it answers for the later visit only because told is
    // cleared before it.
    const auto isHeard = [this] {
        return std::ranges::find(told, rt::Locale::TextOr("Bunker/Breathing", "?")) != told.end();
    };
    Come();
    OpenFromOutside();
    EXPECT_TRUE(isHeard());
    Walk(kStrip);
    Play(1.5f);
    Room().Boss()->TakeDamage({100000, DamageType::Hit, "Player", Hero().object});
    // Read before another frame runs: the death must be noted at the blow itself, not when the
    // body has come to rest.
    EXPECT_TRUE(PlayerPrefsX::GetBool("BossIsDead")) << "at once";
    // Counts only filled slots, since the container also lists empty ones.
    const auto things = [](const EnemyCharacterController& body) {
        const auto& left = body.LootContainer->Get<ItemContainer>()->items();
        return std::ranges::count_if(left, [](const ItemPtr& item) { return bool(item); });
    };
    EXPECT_GT(things(*Room().Boss()), 4);
    Play(0.1f);
    EXPECT_TRUE(Gate().IsOpen());
    Play(8);
    EXPECT_NEAR(Barrier(), Room().LazerStartObject->transform.Position().x, 0.1f);
    Walk(kOutside);
    Walk({7, 0, 5});
    Walk(kStrip);
    EXPECT_TRUE(Gate().IsOpen()) << "nobody is shut in with nobody";

    told.clear();
    ComeBack();
    EXPECT_TRUE(Gate().IsOpen());
    SetOutFor("Locations");
    // Even when the location's save is renewed, the death must still be known: one body lies
    // there, switched off, with its loot.
    LocationSaverLoader::Renew("LocationSavebunker_01_floor1");
    ComeBack();
    const auto dead = rt::FindAll<BossCharacterController>();
    ASSERT_EQ(dead.size(), 1u) << "the beams killed him before he could search it";
    EXPECT_FALSE(dead[0]->Enabled()) << "it lies there";
    EXPECT_GT(things(*dead[0]), 4);
    // The door stands open after the death, so it has to be shut before it can be opened once
    // more, which is what would wake a living boss.
    Gate().CloseDoor();
    OpenFromOutside();
    Play(1);
    EXPECT_FALSE(isHeard());
    EXPECT_FALSE(Room().Boss()) << "it doesn't rise again";
}

TEST_F(BunkerMutant, HidesNobodyOnTheYellowStripBehindTheShutRoomBeforeIt) {
    Come();
    OpenFromOutside();
    const rt::MeshRenderer& dark = *rt::FindObject("Operators")->Get<rt::MeshRenderer>();
    ASSERT_EQ(dark.tint.a, 1);
    Walk(kStrip);
    Play(0.5f);
    EXPECT_LT(dark.tint.a, 0.5f);
}

TEST_F(BunkerMutant, MissesWhoSteppedOutOfItsReach) {
    Come();
    OpenFromOutside();
    Walk(kStrip);
    auto& boss = *Room().Boss();
    // Held still and struck by hand, so that only distance decides: 16 - 12 = 4 metres is a miss,
    // 16 - 14.4 = 1.6 metres is a hit.
    boss.object->Get<EnemyMovementController>()->SetEnabled(false);
    boss.object->Get<rt::NavAgent>()->Warp({16, 0, -1.2f});
    Walk({12, 0, -1.2f});
    const float health = PlayerState::Instance->HP;
    boss.Hit();
    EXPECT_EQ(PlayerState::Instance->HP, health);
    Walk({14.4f, 0, -1.2f});
    boss.Hit();
    EXPECT_LT(PlayerState::Instance->HP, health);
}

// Who strikes and steps back from its slam needs a katana, armour and a first aid kit.
TEST_F(BunkerMutant, IsBeatenWithAKatanaInArmour) {
    Come();
    // A fixed seed makes the fight run the same way each time.
    rt::Random::Seed(4);
    using enum ItemName;
    for (const ItemName one : {Weapons_Katana, Clothes_KevlarBodyArmor, Clothes_KevlarPants,
                               Clothes_KevlarBoots, Clothes_KevlarHelmet}) {
        const ItemPtr item = NewItem(one);
        InventoryManager::AddItem(item);
        item->Use();
    }
    OpenFromOutside();
    Walk(kStrip);
    auto* orders = Hero().object->Get<HeroOrders>();
    const rt::Ref<EnemyCharacterController> boss = Room().Boss();
    const rt::Object& mark = *boss->object->FindBelow("SlamMark");
    float seconds = 0, healed = 0;
    // Plays the fight in steps of a tenth of a second and gives up after 120 seconds, in which
    // case the boss is alive and the test fails.
    for (; seconds < 120 && !boss->IsDead() && !Hero().IsDead(); seconds += 0.1f) {
        const Vec3 here = Hero().object->transform.Position(), there = boss->object->transform.Position();
        // While the mark shows, he runs three metres straight away along x. With him at 12 and the
        // boss at 14 he heads for about 9. The 0.01 in z keeps normalize from dividing by zero
        // when both have the same x.
        if (mark.Active()) {
            orders->StopAttack();
            Hero().object->Get<PlayerMovementController>()->MoveTo(
                here + glm::normalize(Vec3(here.x - there.x, 0, 0.01f)) * 3.f, 0.2f);
        } else if (seconds > 7) { // the barrier has passed
            orders->Attack(true, true);
        }
        // Adds 60 whenever he falls below 40, so he stays below 100. The limit of 180 at the end
        // allows this three times.
        if (PlayerState::Instance->HP < 40) {
            healed += 60;
            PlayerState::Instance->SaveHP(PlayerState::Instance->HP + 60);
        }
        Play(0.1f);
    }
    EXPECT_TRUE(boss->IsDead());
    EXPECT_GT(seconds, 15);
    EXPECT_LE(healed, 180);
}

TEST_F(BunkerMutant, WhoLayInWaitIsKeptLikeAnyOther) {
    Enter("bunker_01_floor1");
    ComeBack(false);
    // Counts the sleeping ones too, while awake finds her only when she is active. So one woman
    // who isn't awake means that she lies in wait.
    const auto women = [] {
        int count = 0;
        for (const auto* one : rt::FindAll<EnemyCharacterController>(true))
            count += one->object->Name().starts_with("Zombie_woman");
        return count;
    };
    const auto awake = [] { return rt::FindObject("Zombie_woman") != nullptr; };
    EXPECT_EQ(women(), 1);
    EXPECT_FALSE(awake());
    Walk({6.6f, 0, 7});
    Play(0.5f);
    EXPECT_TRUE(awake());
    // She has been woken by now, and a second visit must neither lose her nor put another beside
    // her.
    ComeBack(false);
    EXPECT_EQ(women(), 1);
}
