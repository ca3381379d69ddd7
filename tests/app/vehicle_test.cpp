// The motorcycle from home to another place: its tank, its cargo, the ride.
#include "app/in_place.hpp"
#include "building/building_assistant.hpp"
#include "characters/base_character_controller.hpp"
#include "characters/damage_info.hpp"
#include "core/game_manager.hpp"
#include "core/item_names.hpp"
#include "core/the_hero.hpp"
#include "core/visited_place.hpp"
#include "crafting/transport_trigger.hpp"
#include "crafting/transport_ui.hpp"
#include "hero/vehicle_controller.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "locations/i_interactable.hpp"
#include "locations/visitor.hpp"
#include "quests/errands/quest.hpp"
#include "quests/guide/all_his.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "quests/windows/quest_texts.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/render.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/value_store.hpp"

using namespace game;
using enum ItemName;

namespace {

// Plays the motorcycle's whole use: filling and emptying its tank, riding off, arriving with its
// cargo, and dying beside it. SetUp() puts a finished one at home, Open() stands the hero next to
// it and opens its window, and the tests then press that window's buttons. The state they check
// lies in two places: the trigger holds the items, Results() at the tank and Materials() for the
// cargo, while TravelState holds the fuel and the transport of the journey. Open() must come
// before any button is pressed.
struct VehicleAtHome : InPlace {
    void SetUp() override {
        Device::TellStory(false);
        Start("Level01");
        auto& base = *BuildingAssistant::Instance;
        // The finished building goes straight into the list of what stands at home, so nothing has
        // to be crafted first. It is in the scene only after DrawBuildedItems(), and Moto() would
        // find nothing to dereference before that.
        base.model()->GetAllBuildingItems().emplace_back(
            "VehiclesCompleted_MotoCompleted",
            *InventoryManager::GetBuildingBlueprint("VehiclesCompleted_MotoCompleted"), Cell{}, 0.f);
        base.DrawBuildedItems();
        Play(0.2f);
    }
    // Looked up anew at each call, because the tests change scenes and a kept reference would
    // belong to the place left behind.
    static TransportTrigger& Moto() { return *rt::FindFirst<TransportTrigger>(); }
    static std::string Looks() { return Moto().object->GetInChildren<rt::MeshRenderer>()->mesh.name; }
    static TransportUI& Window() { return *TransportUI::Instance; }
    static TravelState& Hub() { return *TravelState::Instance; }
    // Returns void because ASSERT_TRUE needs that. A failure there ends only this helper, and the
    // test that called it goes on.
    void Open() {
        TheHero::object->Get<rt::NavAgent>()->Warp(Moto().object->transform.Position() +
                                                   rt::Vec3(1.6f, 0, 0));
        Play(0.1f);
        Moto().object->Get<IInteractable>()->ApplyIteraction();
        Play(0.1f);
        ASSERT_TRUE(Window().isVisible());
    }
    // Empties the tank's store first, so the stack always lands in slot 0, where AtTank() reads
    // it. The amount is set on the item itself before it is handed over.
    static void PutAtTank(ItemName item, std::uint32_t amount) {
        Moto().Results().Clear();
        const ItemPtr stack = NewItem(item);
        stack->currentStackSize = amount;
        ASSERT_TRUE(Moto().Results().AddItem(stack));
    }
    // An empty slot gives a null item and counts as 0, which is what a case with nothing left over
    // expects.
    static std::uint32_t AtTank() {
        const ItemPtr there = Moto().Results()[0];
        return there ? there->currentStackSize : 0;
    }
};

} // namespace

TEST_F(VehicleAtHome, IsFilledByCanisterAndBottleAndEmptiedByBottle) {
    Open();
    // No fuel has been put in yet, so the ride can't be chosen. Line by line below it can, even
    // with the 8 that pouring out leaves.
    EXPECT_FALSE(Window().blueprintCraftButton->interactable);
    EXPECT_FALSE(Moto().Results().AddItem(NewItem(Resources_PineLogs)));
    // The numbers follow from a tank of 64, 16 to a bottle and 64 to a canister. Two bottles on
    // top of 40 make 72, so 8 spill and the third bottle stays. Three empty bottles at 40 take 16
    // twice; the 8 that remain don't fill another, so one is left.
    struct Case {
        const char* name;
        ItemName item;
        std::uint32_t amount;
        float fuel;
        float fuelAfter;
        std::uint32_t left, empty, full; // at the tank; bottles in the bag
        std::string spilt = "";          // as the button warns
    };
    // A canister leaves no empty bottle behind, and a full tank takes nothing and so warns of
    // nothing. With 15 in the tank a bottle can't be filled, and the fuel stays as it was.
    for (const Case& c :
         {Case{"filled up", Resources_BottleWithGasoline, 3, 0, 48, 0, 3, 0},
          Case{"one more than it takes", Resources_BottleWithGasoline, 3, 40, 64, 1, 2, 0, "8"},
          Case{"full already", Resources_BottleWithGasoline, 1, 64, 64, 1, 0, 0},
          Case{"a canister each", Resources_CanisterWithGasoline, 2, 0, 64, 1, 0, 0},
          Case{"for the last drop", Resources_CanisterWithGasoline, 1, 52, 64, 0, 0, 0, "52"},
          Case{"poured out", Resources_EmptyBottle, 3, 40, 8, 1, 0, 2},
          Case{"too little in it", Resources_EmptyBottle, 1, 15, 15, 1, 0, 0}}) {
        SCOPED_TRACE(c.name);
        // The bottle counts below are totals for the bag, so those of the case before must go.
        InventoryManager::RemoveAllItemsInventory();
        // ChangeFuel() takes a difference, not a level. After the first case the tank holds 48 and
        // the second wants 40, so -8 is passed.
        Hub().ChangeFuel(Transport::Moto, c.fuel - Hub().GetFuel(Transport::Moto));
        PutAtTank(c.item, c.amount);
        Play(0.1f);
        // The item at the tank decides which of the two buttons is shown; they are never both
        // there.
        const bool pours = c.item != Resources_EmptyBottle;
        EXPECT_EQ(Window().fillUpButton->object->Active(), pours);
        EXPECT_EQ(Window().pourOutButton->object->Active(), !pours);
        // Read before the click, since the warning is about what pressing the button would do.
        const std::string& says = Window().fillUpText->object->Get<rt::Text>()->text;
        EXPECT_EQ(says, c.spilt.empty() ? "Fill up" : "Fill up: " + c.spilt + " will spill");
        (pours ? Window().fillUpButton : Window().pourOutButton)->Click();
        EXPECT_EQ(Hub().GetFuel(Transport::Moto), c.fuelAfter);
        EXPECT_EQ(AtTank(), c.left);
        EXPECT_EQ(InventoryManager::GetItemCount(Resources_EmptyBottle), c.empty);
        EXPECT_EQ(InventoryManager::GetItemCount(Resources_BottleWithGasoline), c.full);
        EXPECT_TRUE(Window().blueprintCraftButton->interactable);
    }
}

TEST_F(VehicleAtHome, WhoeverIsKilledBesideItStays) {
    // Fuel is needed here, or the button would be out of reach and he would stay for the wrong
    // reason.
    Hub().ChangeFuel(Transport::Moto, 30);
    Open();
    Window().blueprintCraftButton->Click();
    Play(0.2f);
    // Struck 0.2 s after setting off, with far more damage than he can bear. The 4 s that follow
    // are much longer than the 0.7 s in which the next test sees a ride under way, so a departure
    // that went on regardless would show.
    TheHero::Get<BaseCharacterController>()->TakeDamage({1000, DamageType::Hit, "Infected"});
    Play(4);
    EXPECT_EQ(rt::ActiveSceneName(), "Level01");
    EXPECT_EQ(Hub().travelTransport, Transport::None);
    EXPECT_EQ(PlayerState::Instance->HP, 0);
}

TEST_F(VehicleAtHome, BringsTheHeroAndItsCargoToAnotherPlace) {
    Hub().ChangeFuel(Transport::Moto, 30);
    Open();
    PutAtTank(Resources_CanisterWithGasoline, 2);
    EXPECT_EQ(CountHis(Resources_CanisterWithGasoline), 2) << "or the guide sends him to find some";
    Moto().Materials().AddItem(NewItem(Heal_Bandage));
    // Remembered before the tuning goes on, to compare with once it has been taken off elsewhere.
    const std::string plain = Looks();
    // The second thing among the cargo, after the bandage, so it lies in slot 1. The look follows
    // from its mere presence there.
    Moto().Materials().AddItem(NewItem(Resources_TuningMotorcycleSafari));
    EXPECT_EQ(Looks(), "worn/tuning_safari");
    Window().blueprintCraftButton->Click();
    EXPECT_FALSE(Window().isVisible());
    Play(0.7f);
    EXPECT_EQ(kNameNextScene.Get(), "Locations");
    EXPECT_EQ(Hub().travelTransport, Transport::Moto);

    GameManager::Instance->LoadScene("GhostForest"); // the map has brought him there
    rt::LoadScene("GhostForest");
    Play(0.3f);
    ASSERT_TRUE(rt::FindFirst<VehicleController>());
    // Arriving takes time: it is still going on after 0.3 s and must be over 12 s later, with the
    // hero beside the motorcycle.
    EXPECT_TRUE(Visitor::IsArriving);
    EXPECT_EQ(Moto().Materials().GetItemCount(Heal_Bandage), 1u);
    EXPECT_EQ(Looks(), "worn/tuning_safari");
    EXPECT_EQ(CountHis(Resources_CanisterWithGasoline), 2);
    // One call checks two things: the tuning is replaced, so the plain look returns, and the first
    // aid becomes new cargo that must come home too.
    Moto().Materials().SetItem(1, NewItem(Heal_FirstAid));
    EXPECT_EQ(Looks(), plain);
    Play(12);
    EXPECT_FALSE(Visitor::IsArriving);
    EXPECT_LT(glm::distance(TheHero::object->transform.Position(), Moto().object->transform.Position()),
              2.5f);

    GameManager::Instance->LoadScene("Level01");
    rt::LoadScene("Level01");
    Play(0.5f);
    EXPECT_EQ(Moto().Materials().GetItemCount(Heal_Bandage), 1u);
    EXPECT_EQ(Moto().Materials().GetItemCount(Heal_FirstAid), 1u);
}

// On the map he was sent to find it once more.
TEST_F(VehicleAtHome, WhatHeIsAskedForAndRidesAlongLeadsToWhoWantsIt) {
    Hub().ChangeFuel(Transport::Moto, 30);
    Quest::Instance->ChekQuestTask();
    // value() throws when there is no current errand, so ChekQuestTask() has to come first.
    const int errand = Quest::Instance->Current().value();
    Quest::Instance->Accept(errand);
    QuestBook& raiders = RaiderQuests::Instance->book;
    // The result is dereferenced without a look at the end, so the raiders' book must hold a quest
    // to bring this canister.
    const int canister = *std::ranges::find_if(raiders.Numbers(), [&](int i) {
        return raiders[i].type == QuestType::TakeItem &&
               raiders[i].item.index == Resources_CanisterWithGasoline;
    });
    raiders.AgreeQuest(canister);
    Open();
    // Both wanted things go into the cargo and not into his bag, so the quests must count what
    // rides along.
    for (const ItemName wanted : {Resources_CanisterWithGasoline, Quest::Instance->book[errand].item.index})
        Moto().Materials().AddItem(NewItem(wanted));
    Window().blueprintCraftButton->Click();
    Play(0.7f);
    rt::LoadScene("Locations");
    Play(0.5f);
    // A set, as two quests may lead to one place. It must match exactly: a place where the things
    // could be found would be one too many.
    std::set<std::string> places;
    for (const QuestEntry& asked : RunningQuests())
        places.insert(asked.location.scene);
    EXPECT_EQ(places, (std::set<std::string>{"Adventurer", "RaiderCamp"}));
}

// Whoever has one since it could be made keeps it as a store room.
TEST_F(VehicleAtHome, ABuggyCarriesGoodsAndOffersNoRide) {
    Moto().transport = Transport::CrossCountryVehicle;
    // Fuelled, so that the missing button can't be put down to an empty tank.
    Hub().ChangeFuel(Transport::CrossCountryVehicle, 30);
    Open();
    EXPECT_TRUE(Moto().Materials().AddItem(NewItem(Heal_Bandage)));
    // Asks whether the button is shown at all, unlike the other tests, which ask whether it can be
    // pressed.
    EXPECT_FALSE(Window().blueprintCraftButton->object->Active());
}
