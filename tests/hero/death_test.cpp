// The hero is hurt, dies whatever he is doing, and comes back: nothing he carried is lost or doubled.
#include "characters/damage_info.hpp"
#include "characters/ground.hpp"
#include "core/game.hpp"
#include "core/game_manager.hpp"
#include "core/item_names.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "core/player_state.hpp"
#include "hero/after_death.hpp"
#include "hero/drone_controller.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "hud/menu_exit.hpp"
#include "hud/status.hpp"
#include "inventory/bag_window.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/card_access_ui.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/stat_definition.hpp"
#include "locations/location_saver_loader.hpp"
#include "locations/location_settings.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/value_store.hpp"

using namespace game;
using rt::Vec3;

namespace {

// Sets a hero down in a scene the test lays out itself, on top of the bag window, and counts his
// belongings on him and in corpses. The pointer to him belongs to the current start of the game,
// so after Restart it must not be used until Begin has run again.
class DeathTest : public BagWindow {
protected:
    PlayerMainCharacterController* hero = nullptr;

    void SetUp() override {
        BagWindow::SetUp();
        Begin();
    }
    // Follows Restart wherever a hero is needed: it lays the scene out and replaces the pointer to
    // him. The short run at the end gives the new objects their first frames.
    void Begin() {
        // Scenes loaded later come up empty too, so what stands in them is what LayOut creates.
        world->fillScene = [](rt::Scene&) {};
        LayOut();
        hero = rt::Instantiate(*rt::LoadTemplate("Characters/Hero")).Get<PlayerMainCharacterController>();
        Run(0.1f);
    }
    // Separate from Begin, because after a journey home the same hero is still there and only the
    // ground, the location and its saver have to be made again.
    void LayOut() {
        MakeGround(40);
        rt::Create("Location").Add<LocationSettings>();
        rt::Create("Saver").Add<LocationSaverLoader>();
        Run(0.1f);
    }
    PlayerMovementController& Legs() { return *hero->object->Get<PlayerMovementController>(); }
    // The default type passes armour by, so Hurt(300) kills him whatever clothes he wears.
    void Hurt(int damage, DamageType type = DamageType::EatWater) {
        hero->TakeDamage({damage, type, "Test"});
    }
    // What he has on him, and what lies in a corpse that can be searched.
    static std::uint32_t OnHim(ItemName item) {
        std::uint32_t all = Count(item); // in the quick slots too
        // Weapon and Body are the two places Equip fills by wearing something; clothes elsewhere
        // would not be counted.
        for (const EquipmentName slot : {EquipmentName::Weapon, EquipmentName::Body})
            if (const ItemPtr worn = InventoryManager::GetCurrentEquippableItem(slot);
                worn && worn->ID() == item)
                all += worn->currentStackSize;
        return all;
    }
    // Adds up the stacks in boxes whose name starts with Corpse, so a chest standing nearby is
    // left out. Slots may be empty, hence the test for null.
    static std::uint32_t InCorpse(ItemName item) {
        std::uint32_t all = 0;
        for (const BoxTrigger* box : rt::FindAll<BoxTrigger>())
            if (box->uniqueName().starts_with("Corpse"))
                for (const ItemPtr& held : box->items())
                    if (held && held->ID() == item)
                        all += held->currentStackSize;
        return all;
    }
    // Spreads goods over different places where something could be lost: the bag, the weapon in
    // his hand, the shirt on his body and two quick slots that are not neighbours. Axe and shirt
    // go into the bag before Use puts them on.
    void Equip() {
        Give(ItemName::Resources_PineLogs, 7);
        const ItemPtr axe = Some(ItemName::Weapons_StoneAxe), shirt = Some(ItemName::Clothes_Shirt);
        for (const ItemPtr& one : {axe, shirt}) {
            InventoryManager::AddItem(one);
            one->Use();
        }
        collection("Skillbar").SetItem(0, Some(ItemName::Food_Berries, 3));
        collection("Skillbar").SetItem(4, Some(ItemName::Food_Water, 2));
    }
    // Compares each of the goods from Equip with share times its amount: with share 1 there must
    // be 7 logs, with share 0 none. The amounts here must match those in Equip; in is OnHim or
    // InCorpse.
    void ExpectAll(std::uint32_t (*in)(ItemName), std::uint32_t share, const char* when) {
        const std::pair<ItemName, std::uint32_t> goods[]{{ItemName::Resources_PineLogs, 7},
                                                         {ItemName::Weapons_StoneAxe, 1},
                                                         {ItemName::Clothes_Shirt, 1},
                                                         {ItemName::Food_Berries, 3},
                                                         {ItemName::Food_Water, 2}};
        for (const auto& [item, amount] : goods)
            EXPECT_EQ(in(item), amount * share) << when << ", item " << NumberOf(item);
    }
};

struct Moment {
    const char* name;
    std::function<void()> begin;
};

} // namespace

TEST_F(DeathTest, ArmourAndResistanceTakeTheirPart) {
    // Armour lowers Hit and Shoot alone of the types tried, a negative value counts as none, and
    // at 64 as at 900 a blow of 10 still leaves 2. Resistance also halves the 10 of EatWater to 5.
    struct {
        DamageType type;
        int armour, damage;
        float resistance;
        int through;
    } cases[] = {
        {DamageType::Hit, 0, 10, 0, 10},        {DamageType::Hit, -4, 10, 0, 10},
        {DamageType::Hit, 1, 10, 0, 10},        {DamageType::Hit, 10, 10, 0, 6},
        {DamageType::Shoot, 64, 10, 0, 2},      {DamageType::Hit, 900, 10, 0, 2},
        {DamageType::Hit, 10, 5, 0.5f, 2}, // 3 past the armour, and 1.5 of them
        {DamageType::Radiation, 64, 10, 0, 10}, {DamageType::EatWater, 64, 10, 0.5f, 5},
    };
    for (const auto& c : cases) {
        PlayerState::Instance->SaveHP(100, true);
        hero->Armour().currentArmorValue = c.armour;
        hero->extraResistance = c.resistance;
        EXPECT_EQ(hero->TakeDamage({c.damage, c.type, "Test"}), c.through) << c.armour << " " << c.damage;
        EXPECT_EQ(PlayerState::Instance->HP, static_cast<float>(100 - c.through));
        EXPECT_EQ(hero->Health, 100 - c.through);
    }
}

TEST_F(DeathTest, OneBlowIsStoredOnceAndAllAgree) {
    int stored = 0;
    PlayerState::Instance->StatSaved.Add(
        [&](PlayerStat stat, float, bool) { stored += stat == PlayerStat::HP; });
    // The second blow takes 300 from the remaining 70 and must end at 0, not at -230.
    for (const auto& [damage, left] : {std::pair{30, 70}, {300, 0}}) {
        stored = 0;
        Hurt(damage, DamageType::Hit);
        EXPECT_EQ(stored, 1);
        EXPECT_EQ(hero->Health, left);
        EXPECT_EQ(PlayerState::Instance->HP, static_cast<float>(left));
        EXPECT_EQ(stat(StatNames::HP).currentValue(), static_cast<float>(left));
        // The default of -1 tells a missing entry from a stored 0.
        EXPECT_EQ(PlayerPrefsExtend::GetFloat("HP", -1), static_cast<float>(left));
    }
}

TEST_F(DeathTest, ClothesWearUntilTheyAreGone) {
    const ItemPtr shirt = Some(ItemName::Clothes_Shirt);
    InventoryManager::AddItem(shirt);
    shirt->Use();
    const ItemPtr boots = Some(ItemName::Clothes_Sneakers);
    InventoryManager::AddItem(boots);
    boots->Use();
    // Two blows from the end: the radiation leaves it at that, the first hit turns the icon red
    // and the second removes the shirt.
    shirt->durability = shirt->MaxDurability() - 2;
    const auto* icon = Status::Instance->BodyArmor.Get();
    Hurt(1, DamageType::Radiation);
    EXPECT_EQ(shirt->durability, shirt->MaxDurability() - 2);
    Hurt(1, DamageType::Hit);
    EXPECT_EQ(icon->state, UIArmorDurabilityController::State::Red);
    EXPECT_EQ(Status::Instance->BootsArmor->state, UIArmorDurabilityController::State::Normal);
    EXPECT_EQ(Status::Instance->LegsArmor->state, UIArmorDurabilityController::State::None) << "bare legs";
    Hurt(1, DamageType::Hit);
    EXPECT_FALSE(InventoryManager::GetCurrentEquippableItem(EquipmentName::Body));
    EXPECT_EQ(icon->state, UIArmorDurabilityController::State::None);
}

TEST_F(DeathTest, TheFirstStepsCanNotKill) {
    PlayerPrefsX::SetBool("FlagTutorial", true);
    PlayerState::Instance->SaveHP(30, true);
    Run(0.1f);
    // The first 10 takes him from 30 to 20, the second must take nothing.
    Hurt(10);
    Hurt(10);
    EXPECT_EQ(PlayerState::Instance->HP, 20);
    EXPECT_FALSE(hero->IsDead());
}

TEST_F(DeathTest, WhateverHeIsDoingNothingIsLostOrDoubled) {
    // Looks the chest up at each call, because every pass makes a new one.
    const auto chest = [] { return rt::FindObject("Chest(Clone)")->Get<BoxTrigger>(); };
    // The lambdas read hero through the test at the moment they run, so they reach the one Begin
    // has just made.
    const Moment moments[]{
        {"standing", [] {}},
        {"walking",
         [&] {
             Legs().MoveTo({5, 0, 0}, 0.1f);
         }},
        {"searching", [&] { hero->Interact(); }},
        {"with a chest open", [&] { chest()->Use(); }},
        {"with the bag open", [&] { OpenBag(); }},
        {"by himself", [&] { hero->Auto(); }},
    };
    for (const bool home : {false, true})
        for (const Moment& moment : moments) {
            SCOPED_TRACE(std::string(moment.name) + (home ? ", then home" : ", then the drone"));
            Restart();
            Begin();
            rt::Instantiate(*rt::LoadTemplate("Loot/Chest"), {0.8f, 0, 0}, rt::FromYaw(0));
            Run(0.1f);
            // Goods survive the restart after a pass that ended with the drone, so he is equipped
            // only when he has none; otherwise the amounts would be doubled. After a journey home
            // he comes back bare.
            if (OnHim(ItemName::Resources_PineLogs) == 0)
                Equip();
            moment.begin();
            Run(0.3f);
            Hurt(300);
            ASSERT_TRUE(hero->IsDead());
            Hurt(300); // a corpse can be hit too
            ExpectAll(InCorpse, 1, "dead");
            EXPECT_FALSE(hero->AutoPlay().AutoFlag());
            Run(3);
            EXPECT_TRUE(hero->IsDead()) << "nothing he had begun may wake him";
            if (home) {
                Tap(*hud->FindPath("Death/Frame/Home/Go"));
                EXPECT_EQ(rt::ActiveSceneName(), "Level01");
                LayOut();
            } else {
                PlayerState::Instance->SaveReanimator(1);
                Tap(*hud->FindPath("Death/Frame/Here/Go"));
                // At 3.5 seconds the reanimator must still be unpaid and he still dead; one second
                // later both have changed.
                Run(3.5f);
                EXPECT_TRUE(hero->IsDead());
                EXPECT_EQ(PlayerState::Reanimator(), 1) << "a game killed now has paid for nothing";
                Run(1);
                EXPECT_EQ(PlayerState::Reanimator(), 0);
            }
            EXPECT_FALSE(hero->IsDead());
            EXPECT_EQ(PlayerState::Instance->HP, 100);
            // By the drone he gets his things back; at home he wakes without them. No corpse in
            // the scene holds them in either case.
            ExpectAll(OnHim, home ? 0 : 1, "alive");
            ExpectAll(InCorpse, 0, "alive");
            Run(4);
            EXPECT_FALSE(rt::FindFirst<DroneController>());
            EXPECT_EQ(Legs().State, CharacterState::Idle);
            Restart(); // killed now
            ExpectAll(OnHim, home ? 0 : 1, "started again");
        }
}

TEST_F(DeathTest, KilledWhileDeadThePlayerWakesWithAnEmptyBag) {
    Equip();
    Hurt(300);
    Device::Save();
    Restart();
    ExpectAll(OnHim, 0, "started again");
    EXPECT_TRUE(PlayerPrefsX::GetBool("Die"));
}

// The disk is copied whenever his death tells somebody something, and the game started from every copy.
TEST_F(DeathTest, KilledAtAnyMomentOfDyingHisThingsAreThereOnce) {
    // The location is named before its saver is made, and in the same way on every start, so that
    // a corpse stored by one start is looked for by the next.
    const auto arrive = [this] {
        TravelState::Instance->SetCurrentLocation("Here");
        rt::Create("Saver").Add<LocationSaverLoader>();
        Run(0.1f);
    };
    arrive();
    Equip();
    Device::Save();
    OpenBag(); // which is stored when it closes

    std::vector<std::string> copies;
    // Takes arguments of any number and type, since the signals it listens to pass different ones.
    // Each call adds a full copy of the folder under the next number.
    const auto copy = [&](auto&&...) {
        copies.push_back(device.folder + "-" + std::to_string(copies.size()));
        std::filesystem::remove_all(copies.back());
        std::filesystem::copy(device.folder, copies.back());
    };
    PlayerState::Instance->StatSaved.Add(hub(), copy);
    for (rt::Signal<>* told : {&Game::HidingInventoryWindows, &Game::SavingPlace, &Game::SavingBag,
                               &PlayerMainCharacterController::OnDamageTaken, &hero->OnDeath})
        told->Add(hub(), copy);
    AfterDeath::Saved.Add(hub(), copy);
    Hurt(300, DamageType::Hit);
    ASSERT_TRUE(hero->IsDead());
    ASSERT_GE(copies.size(), 8u);

    int dead = 0;
    for (const std::string& copied : copies) {
        SCOPED_TRACE(copied);
        // The world and the store are closed before the folder is replaced; otherwise what they
        // still hold could be written over the copy.
        world.reset();
        rt::ValueStore::Close();
        std::filesystem::remove_all(device.folder);
        std::filesystem::rename(copied, device.folder);
        device.Restart();
        Start();
        Begin();
        arrive();
        EXPECT_FALSE(hero->IsDead());
        EXPECT_EQ(PlayerState::Instance->HP, 100);
        // The logs tell on which side of his death the copy was taken; the other goods and the
        // counter must agree with them.
        const bool died = InCorpse(ItemName::Resources_PineLogs) > 0;
        dead += died;
        EXPECT_EQ(PlayerPrefsExtend::GetInt("DieCounts"), died) << "all of it is stored, or nothing";
        ExpectAll(InCorpse, died ? 1 : 0, "in the corpse");
        ExpectAll(OnHim, died ? 0 : 1, "on him");
    }
    // At least one copy must fall on each side, else half of the expectations was not tried.
    EXPECT_GE(dead, 1);
    EXPECT_LT(dead, static_cast<int>(copies.size()));
}

TEST_F(DeathTest, NobodyBeginsDead) {
    Equip();
    Device::Save();
    // Zero health without a death: nothing has gone into a corpse, so he must start whole and with
    // everything.
    PlayerPrefsExtend::SetFloat("HP", 0);
    Device::Save();
    Restart();
    Begin();
    EXPECT_EQ(PlayerState::Instance->HP, 100);
    EXPECT_EQ(hero->Health, 100);
    ExpectAll(OnHim, 1, "started");
    Hurt(300);
    EXPECT_TRUE(hero->IsDead());
}

TEST_F(DeathTest, WhoeverHasNothingLeftIsDeadAndStaysSo) {
    // One beer costs a point of health here: 1 becomes 0 and kills, 2 becomes 1. Whoever is
    // leaving keeps 1 instead of dying.
    struct {
        ItemName eaten;
        float health;
        bool leaving, dies;
    } cases[] = {
        {ItemName::Food_Beer, 1, false, true},
        {ItemName::Food_Beer, 1, true, false}, // nobody could show it
        {ItemName::Food_Beer, 2, false, false},
        {ItemName::Food_Mutafrukt4, 3, false, true}, // its radiation, before it heals
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(static_cast<int>(c.health));
        Restart();
        Begin();
        PlayerState::Instance->SaveHP(c.health, true);
        PlayerState::Instance->SaveHunger(50, true);
        // Two, so that after eating one there is another to find in the corpse.
        Give(c.eaten, 2);
        if (c.leaving)
            rt::LoadScene("Elsewhere");
        EXPECT_EQ(InventoryManager::FindItemInventory(c.eaten)->Use(), 1);
        EXPECT_EQ(hero->IsDead(), c.dies);
        EXPECT_EQ(PlayerState::Instance->HP, c.dies ? 0 : 1);
        EXPECT_EQ(InCorpse(c.eaten), c.dies ? 1u : 0u);
        PlayerState::Instance->SaveExperience(5000, true); // his turret kills somebody: a level heals
        EXPECT_EQ(PlayerState::Instance->HP, c.dies ? 0 : 100);
        Run(3);
        if (c.dies)
            hero->Reanimate();
        EXPECT_EQ(PlayerState::Instance->HP, 100);
        EXPECT_FALSE(hero->IsDead());
    }
}

TEST_F(DeathTest, NothingLiesOverTheDeathScreenAndTheCardIsInHisBody) {
    Equip();
    Give(ItemName::CardAccess_SkiptoASector);
    CardAccessUI& reader = *CardAccessUI::Instance;
    reader.SetAccessCardID(ItemName::CardAccess_SkiptoASector, *hero->object);
    // The card is put into the reader's own collection, from where it has to reach the corpse as
    // well.
    reader.collection->AddItem(InventoryManager::FindItemInventory(ItemName::CardAccess_SkiptoASector));
    rt::Object& keypad = rt::Instantiate(*rt::LoadTemplate("Interface/Keypad"));
    keypad.Get<rt::Panel>()->Show();
    Run(0.5f);
    Hurt(300);
    EXPECT_EQ(InCorpse(ItemName::CardAccess_SkiptoASector), 1u);
    OpenBag();
    EXPECT_FALSE(window().window->shown) << "his things lie in his body";
    Run(3);
    EXPECT_TRUE(Status::Instance->deathPopUp->shown);
    EXPECT_FALSE(MenuExit::AnyOpen());
}

TEST_F(DeathTest, TheDeadFeelNothing) {
    Hurt(300);
    ASSERT_TRUE(hero->IsDead());
    int felt = 0;
    // Listens only from here on, so the deadly blow itself is not counted.
    PlayerMainCharacterController::OnDamageTaken.Add(*hero, [&](auto&&...) { ++felt; });
    Hurt(5); // he starves
    Hurt(5, DamageType::Hit);
    EXPECT_EQ(felt, 0);
}

TEST_F(DeathTest, TheOneWhoIsLeavingLivesOn) {
    Equip();
    // Once the next scene is asked for, a blow of 300 leaves him 1 point and his goods.
    rt::LoadScene("Elsewhere");
    Hurt(300);
    EXPECT_FALSE(hero->IsDead());
    EXPECT_EQ(PlayerState::Instance->HP, 1);
    ExpectAll(OnHim, 1, "leaving");
}

TEST_F(DeathTest, AnEmptyHandedCorpseHoldsNothingOfAnEarlierDeath) {
    Equip();
    Hurt(300);
    hero->Reanimate();
    // Worn things are removed separately from those in the bag; with both gone a second corpse
    // must show nothing of the first.
    InventoryManager::RemoveAllItemsInventory();
    InventoryManager::RemoveAllCurrentEquippableItems();
    Hurt(300);
    ASSERT_TRUE(hero->IsDead());
    ExpectAll(InCorpse, 0, "dead again");
}

TEST_F(DeathTest, NobodyStandsWhereHeIsWoken) {
    LocationSettings::Instance->ReanimatePosition = rt::Create("Spawn");
    LocationSettings::Instance->ReanimatePosition->transform.SetPosition({12, 0, 0});
    const Vec3 fell = hero->object->transform.Position();
    const rt::Object& killer = Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"), {1, 0, 1}, rt::FromYaw(0));
    Run(0.1f);
    Hurt(300);
    Run(3);
    EXPECT_GT(glm::distance(killer.transform.Position(), hero->object->transform.Position()), 6);
    const rt::Object& corpse = *hero->object->GetInChildren<BoxTrigger>(true)->object;
    EXPECT_LT(glm::distance(corpse.transform.Position(), fell), 1) << "his things lie where he fell";
    hero->Reanimate();
    Run(0.5f);
    EXPECT_EQ(hero->Health, 100);
}

TEST_F(DeathTest, HeWakesOutOfRangeOfAMansGun) {
    LocationSettings::Instance->ReanimatePosition = rt::Create("Spawn");
    // The gunman starts some 3.6 units from this spot (3 along x, 2 along z) and has to end more
    // than 15 away.
    LocationSettings::Instance->ReanimatePosition->transform.SetPosition({3, 0, 0});
    const rt::Object& killer =
        Instantiate(*rt::LoadTemplate("Enemy/Marauder_gun"), {6, 0, 2}, rt::FromYaw(0));
    Run(0.1f);
    Hurt(300);
    Run(3);
    const Vec3 wakes = hero->object->transform.Position(), post = killer.transform.Position();
    EXPECT_GT(glm::distance(post, wakes), 15);
}

TEST_F(DeathTest, WhoKilledHimDriftsOffSoThatHisThingsCanBeFetched) {
    LocationSettings::Instance->PlayerSpawnPosition = rt::Create("Spawn");
    LocationSettings::Instance->PlayerSpawnPosition->transform.SetPosition({0, 0, -12});
    Equip();
    std::vector<rt::Ref<rt::Object>> killers;
    // Two stand by him and the third near the line from the spawn at z = -12 to his body, so
    // clearing just the body's surroundings is not enough.
    for (const Vec3 place : {Vec3(1, 0, 1), Vec3(-2, 0, 1), Vec3(2, 0, -7)}) // the last one beside the way
        killers.emplace_back(Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"), place, rt::FromYaw(0)));
    Run(0.1f);
    Hurt(300);
    const Vec3 body = hero->object->transform.Position();
    Run(25);
    for (const auto& killer : killers)
        for (const Vec3 step : {body, body + Vec3(0, 0, -6), Vec3(0, 0, -12)})
            EXPECT_GT(glm::distance(killer->transform.Position(), step), 8) << "he would be noticed";
}

TEST_F(DeathTest, ThePopUpTellsHowLongHeLived) {
    // 26 h and 185 s is 93785 s: a day of 86400, 2 h, 3 m and 5 s. Hours are left out when they
    // are 0, minutes are not.
    struct {
        double seconds;
        const char* text;
    } cases[] = {{59, "0 m 59 s"}, {26 * 3600 + 185, "1 d 2 h 3 m 5 s"}, {86400, "1 d 0 m 0 s"}};
    for (const auto& c : cases) {
        GameDates::SetDateLiveInGame(rt::TrustedClock::LocalNow());
        rt::TrustedClock::Advance(c.seconds);
        Status::Instance->SaveAfterDeath();
        EXPECT_EQ(Status::Instance->deathPopUp->object->FindBelow("aliverecTextTime")->Get<rt::Text>()->text,
                  c.text);
    }
    GameDates::SetDateLiveInGame(rt::TrustedClock::LocalNow().Plus(86400)); // the clock was wrong then
    // Called for its effect alone: a start of life that lies a day ahead is set right on reading,
    // so 59 s later just 59 s are shown.
    GameDates::dateLiveInGame();                                            // the game begins
    rt::TrustedClock::Advance(59);
    Status::Instance->SaveAfterDeath();
    EXPECT_EQ(Status::Instance->deathPopUp->object->FindBelow("aliverecTextTime")->Get<rt::Text>()->text,
              "0 m 59 s");
    // Without a reanimator its number is hidden and the button for the drone fades below half.
    PlayerState::Instance->SaveReanimator(0);
    EXPECT_FALSE(Status::Instance->textReanimator->object->Active());
    EXPECT_LT(Status::Instance->callDrone->alpha, 0.5f);
    hero->TakeDamage({300, DamageType::EatWater, "Water"});
    Run(3);
    EXPECT_EQ(Status::Instance->deathPopUp->object->FindBelow("Alive")->Get<rt::Text>()->text,
              "Cause of death: hunger. You stayed alive for");
}
