// He takes mail, alive and dead, moves furniture, puts radios together, feeds the fire and fills the
// motorcycle up. Whenever the program is killed meanwhile, he has all of it afterwards, and nothing twice.
#include "app/at_home.hpp"
#include "app/disk_copy.hpp"
#include "building/building_assistant.hpp"
#include "building/building_controller.hpp"
#include "building/mechanism.hpp"
#include "building/placement.hpp"
#include "characters/damage_info.hpp"
#include "core/item_names.hpp"
#include "core/player_death.hpp"
#include "core/player_state.hpp"
#include "core/saving.hpp"
#include "core/travel_state.hpp"
#include "core/ui_assistant.hpp"
#include "crafting/crafting_layout.hpp"
#include "crafting/transport_trigger.hpp"
#include "crafting/transport_ui.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/item_collection_slot.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/mails.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/math/random.hpp"
#include "store/store.hpp"
#include "store/store_mail_box.hpp"

#include <map>

using namespace game;
using enum ItemName;

namespace {

// Sets what he ought to have, in owned, against what Has counts up. While he acts, copies of the
// disk are gathered in kills, and at the end a world is started from each copy and counted again.
// This works because every act only moves things about or changes their form, so that owned stays
// the same from the end of SetUp on.
struct KilledWithHisHandsFull : AtHome, testing::WithParamInterface<int> {
    static constexpr std::size_t kKills = 50;
    static constexpr int kRadios = 3, kBoxes = 2;
    static constexpr const char* kRadio = "FurnitureCompleted_RadioCompleted";
    std::vector<DiskCopy> kills;
    // Only the kinds listed here are compared; Has drops all others. Limestone begins at 0 and
    // grows as the boxes are filled.
    std::map<ItemName, int> owned{{Resources_PineLogs, 20},
                                  {Resources_BottleWithGasoline, 6},
                                  {Resources_Limestone, 0},
                                  {Furniture_Radio, kRadios},
                                  {Furniture_Box, kBoxes}};
    int saving = 0, moves = 0;

    // A failed assertion leaves the test early, with a listener that still points to this object;
    // it is taken off here in that case.
    ~KilledWithHisHandsFull() override { PlayerPrefsExtend::Saving.Remove(saving); }
    // The upper bound is not drawn, as the indexing in Any relies on, so this is true half the
    // time.
    static bool Chance() { return rt::Random::Int(0, 2) == 0; }
    // The list must not be empty; callers check that first.
    static auto& Any(auto& list) {
        return list[static_cast<std::size_t>(rt::Random::Int(0, int(list.size())))];
    }
    static const CraftingBlueprint& Radio() { return *InventoryManager::GetBuildingBlueprint(kRadio); }
    static BuildingAssistant& Base() { return *BuildingAssistant::Instance; }

    void Begin() { // nobody sees him
        PlayerMainCharacterController::IsInvisibleGenomActive = true;
        Visit("Level01", 0.1f);
    }
    void SetUp() override {
        Begin();
        // The radios are built as bare frames, so he is owed the parts for all three. A part
        // needed twice per radio is entered as 6.
        for (const ItemAmountRow& part : Radio().requiredItems)
            owned[part.item] = static_cast<int>(part.amount) * kRadios;
        // Everything but the furniture reaches him by mail. Limestone is still at 0 here and is
        // skipped; it goes into the boxes below.
        for (const auto& [item, number] : owned)
            if (item != Furniture_Radio && item != Furniture_Box && number > 0)
                Mails::AddMailItem(item, number, 0);
        // Every full bottle counts as a bottle too, so six full ones mean six bottles. This is set
        // after the loop above, or six empty ones would be mailed as well.
        owned[Resources_EmptyBottle] = owned[Resources_BottleWithGasoline];
        // The tank has to start below 16, or Has would find a bottle of fuel that he was never
        // given.
        TravelState::Instance->ChangeFuel(Transport::Moto, -100);
        for (int row = 10; row <= 12; ++row)
            for (int i = 0; i < kRadios; ++i)
                Build(Building_Floor1, 4 + i, row, Cell::Positions::Left);
        for (int i = 0; i < kRadios; ++i)
            Build(Furniture_Radio, 4 + i, 11, Cell::Positions::Left, "Radio " + std::to_string(i + 1));
        for (int i = 0; i < kBoxes; ++i)
            Build(Furniture_Box, 4 + i, 10, Cell::Positions::Left, "Box " + std::to_string(i + 1));
        Build(VehiclesCompleted_MotoCompleted, 4, 11, Cell::Positions::Left, "Moto 1");
        Model().SaveCollection();
        Redraw();
        // Done after Redraw, because the contents are put into the boxes in the scene and not into
        // the model. Two boxes with 5 each make 10 limestone.
        for (const BuildingItemGameObject& built : Base().GetBuildedItemsGO())
            if (auto* box = built.buildingItemGO->Get<BoxTrigger>()) {
                box->SetItems({NewItem(Resources_Limestone, 5)});
                owned[Resources_Limestone] += 5;
            }
        Device::Save();
    }

    // All of these things that he has, wherever they are; a radio is its frame and parts, and a full bottle a
    // bottle and its fuel.
    std::map<ItemName, int> Has() const {
        // Adds up pack, mail, crafting stations, his bodies and the boxes of the base, then the
        // furniture itself. A thing lying in two of these places at once is counted twice, and one
        // in none of them is missing, which is just what the test looks for.
        std::map<ItemName, int> has;
        const auto count = [&](const ItemList& items) {
            for (const ItemPtr& item : items)
                if (item)
                    has[item->ID()] += static_cast<int>(item->currentStackSize);
        };
        count(InventoryManager::GetItemInventory());
        for (int i = 0; i < Mails::Count(); ++i)
            has[Mails::At(i).item] += Mails::At(i).number;
        for (const auto* station : rt::FindAll<CraftingLayoutTrigger>())
            count(station->Materials().GetItems()), count(station->Results().GetItems());
        for (const auto* box : rt::FindAll<BoxTrigger>())
            if (box->uniqueName().starts_with(kHisBody))
                count(box->items());
        for (const BuildingItemGameObject& built : Base().GetBuildedItemsGO())
            if (const auto* box = built.buildingItemGO->Get<BoxTrigger>())
                count(box->items());
        for (const BuildingItem& built : Model().GetAllBuildingItems()) {
            // A finished radio has swallowed its parts, so it counts as one frame and all that
            // went into it.
            const bool whole = built.blueprintName == kRadio;
            has[Furniture_Radio] += whole || built.blueprintName == "Furniture_Radio";
            has[Furniture_Box] += built.blueprintName == "Furniture_Box";
            if (whole)
                for (const ItemAmountRow& part : Radio().requiredItems)
                    has[part.item] += static_cast<int>(part.amount);
        }
        // Has to come before the fuel is added, or fuel in the tank would count as bottles. With 2
        // full bottles, 4 empty ones and 64 in the tank, there are 4 + 2 = 6 bottles and 2 + 64 /
        // 16 = 6 fillings.
        has[Resources_EmptyBottle] += has[Resources_BottleWithGasoline];
        has[Resources_BottleWithGasoline] +=
            static_cast<int>(TravelState::Instance->GetFuel(Transport::Moto)) / 16;
        std::erase_if(has, [this](const auto& held) { return !owned.contains(held.first); });
        return has;
    }

    // Compared as text, one kind to a line, so that a failure shows at once which number is off.
    static std::string Told(const std::map<ItemName, int>& things) {
        std::string text;
        for (const auto& [item, number] : things)
            text += std::string(rt::EnumName(item)) + " " + std::to_string(number) + "\n";
        return text;
    }

    // --- kills
    void Keep() { // not each time: he should get round to more
        // True one time in five.
        if (rt::Random::Int(0, 5) == 0)
            KeepThis();
    }
    void KeepThis() {
        // A copy equal to the last one is dropped, so kKills counts changes of the disk and not
        // mere calls.
        if (DiskCopy now(device); kills.empty() || now != kills.back())
            kills.push_back(std::move(now));
    }
    void StartAfter(const DiskCopy& kill) {
        // The old world must be gone before the disk is put back, so that nothing it writes at its
        // end lands on the copy under test.
        world.reset();
        kill.StartFrom(device);
        Begin();
    }

    // --- what he does
    static void Tap(const ItemPtr& item) {
        // Callers pass on whatever a search has found, and that may be nothing.
        if (!item)
            return;
        // Makes a slot for just this item and uses it, so the item goes wherever the window now
        // open sends it, as under a finger.
        auto& slot = rt::Create("Slot").Add<ItemCollectionSlot>();
        slot.itemCollection = item->itemCollection;
        slot.index = item->index;
        slot.TriggerUse();
        rt::Destroy(slot.object);
    }
    static void TakeMail() {
        Store::Prepare();
        // With no mail the range is still one wide and the first place is tried.
        StoreMailBox::Instance->takeItem(rt::Random::Int(0, std::max(1, Mails::Count())));
    }
    static void PostSome() { // so that there is mail again
        // Held to the end of the function, so that the new mail and the emptied pack reach the
        // disk as one. A kill between the two would otherwise leave a thing in both.
        const PlayerPrefsExtend::OneCommit together;
        for (const ItemPtr& item : InventoryManager::GetItemInventory())
            if (Chance()) {
                Mails::AddMailItem(item->ID(), static_cast<int>(item->currentStackSize), 0);
                item->itemCollection->RemoveItem(item);
            }
        Device::Save();
    }
    static void PutTogether() {
        auto* machine = rt::FindFirst<MechanismTrigger>();
        if (!machine || !machine->Use())
            return;
        MechanismUI& window = *MechanismUI::Instance;
        // Goes through a copy, since each tap can change the list in the window.
        for (const CurrentBlueprintItems& part : std::vector(window.currentBlueprintItems()))
            if (!Chance())
                Tap(InventoryManager::FindItemInventory(part.ID));
        window.CanCraft() ? window.OnCraftButtonClicked() : window.window->Hide();
    }
    void MoveFurniture() {
        UIAssistant::OpenBuildingWnd(false, int(BuildingAssistant::Types::Furniture));
        const char* kind = Chance() ? "Furniture_Radio" : "Furniture_Box";
        std::vector<BuildingController*> all;
        for (const BuildingItemGameObject& built : Base().GetBuildedItemsGO())
            if (built.buildingItem->blueprintName == kind)
                all.push_back(built.buildingItemGO->GetInChildren<BuildingController>());
        if (!all.empty())
            Any(all)->SelectObject();
        // Nothing is in hand if no piece of that kind was there to select.
        if (Base().currentBuildingItemGameObject()) {
            Base().MoveCurrentBuildingItemGameObject();
            // Saved while the piece is lifted: a kill now must still find it in the base, or it
            // would be lost.
            Device::Save();
            Keep();                                      // nowhere in the base, at this moment
            std::vector<Cell> free = Model().grid.cells; // none for a radio: there are too many
            std::erase_if(free, [rules = Placement(Model(), *Base().currentBlueprint)](const Cell& cell) {
                return !rules.IsBuildingPermitted(cell, true);
            });
            if (!free.empty()) {
                // Only a move that ends on a permitted cell is counted, and the test wants at
                // least one.
                Base().InitCell(Any(free), false, false);
                Base().PlaceBuildingItem();
                ++moves;
            }
        }
        Base().HideBuildingMode(); // what he has not placed stands where it stood
    }
    static void FeedTheFire() {
        for (auto* station : rt::FindAll<CraftingLayout>())
            if (station->uniqueName() == "Home bonfire 1" && station->Use()) {
                const ItemCollectionBase& cells = station->Materials();
                // Half the time he takes back the first thing in the fire, if there is one;
                // otherwise he adds pine logs from the pack.
                Tap(Chance() && !cells.isEmpty() ? cells.GetItems().front()
                                                 : InventoryManager::FindItemInventory(Resources_PineLogs));
                station->window()->Hide();
            }
    }
    static void FillUp() {
        auto* moto = rt::FindFirst<TransportTrigger>();
        // Room for all six bottles is needed beforehand: the loop below taps until the first
        // result cell is empty, and with a full pack it might never be.
        if (!InventoryManager::CanAddItem({Resources_EmptyBottle, 6}) || !moto->Use())
            return;
        const auto empty = [&] {
            while (moto->Results()[0])
                Tap(moto->Results()[0]);
        };
        empty();
        Tap(InventoryManager::FindItemInventory(Chance() ? Resources_EmptyBottle
                                                         : Resources_BottleWithGasoline));
        // Both buttons are pressed whichever bottles he put in, so one call covers filling the
        // tank and emptying it.
        TransportUI::Instance->OnFillUpButtonClicked();
        TransportUI::Instance->OnPourOutButtonClicked();
        empty();
        moto->window()->Hide();
    }
    // Takes mail three times while he lies dead, then brings him back so that the next act finds
    // him alive.
    void DieAndTakeMail() {
        auto& hero = *PlayerMainCharacterController::Instance;
        PlayerState::Instance->SaveHP(100, true);
        hero.TakeDamage({900, DamageType::EatWater, "Test"});
        for (int i = 0; i < 3; ++i) {
            TakeMail();
            Play(0.05f);
        }
        hero.Reanimate();
    }
};

} // namespace

TEST_P(KilledWithHisHandsFull, HeLosesNothingAndHasNothingTwice) {
    // The parameter shifts the seed, so the six runs differ from one another.
    rt::Random::Seed(static_cast<unsigned>(testing::UnitTest::GetInstance()->random_seed() + GetParam()));
    // Checks the sums of SetUp first; otherwise a wrong start would look like a loss in the first
    // act.
    ASSERT_EQ(Told(Has()), Told(owned));
    saving = PlayerPrefsExtend::Saving.Add([this] { Keep(); }); // what the write before this one has left
    const std::function<void()> acts[] = {
        [&] { MoveFurniture(); }, [&] { TakeMail(); },    [&] { PutTogether(); }, [&] { DieAndTakeMail(); },
        [&] { PutTogether(); },   [&] { FeedTheFire(); }, [&] { PutTogether(); }, [&] { TakeMail(); },
        [&] { PutTogether(); },   [&] { FillUp(); },      [&] { TakeMail(); },    [&] { PostSome(); }};
    // Fifty copies are not enough by themselves: furniture must also have been moved, and a
    // finished radio must be standing at that moment.
    const auto done = [&] {
        return kills.size() >= kKills && moves > 0 &&
               std::ranges::count(Model().GetAllBuildingItems(), kRadio, &BuildingItem::blueprintName) > 0;
    };
    for (std::size_t act = 0; !done() && act < 1000; ++act) {
        // Odd turns go through the list in order, even ones draw from it: turn 1 does act 0, turn
        // 3 act 1, turn 23 act 11, and turn 25 begins again. So every act has had its turn after
        // 24.
        const auto what = act % 2 ? act / 2 % std::size(acts)
                                  : static_cast<std::size_t>(rt::Random::Int(0, int(std::size(acts))));
        acts[what]();
        // Counts in the running game after each act, which tells a fault of the act itself from
        // one that shows only after a kill.
        ASSERT_EQ(Told(Has()), Told(owned)) << act << " did " << what << (kDie.Get() ? " dead" : "");
        Play(0.05f);
        if (Chance())
            Device::Save();
        Keep();
    }
    // Listening ends before the restarts, whose own writes would add to kills while the loop below
    // goes through it.
    PlayerPrefsExtend::Saving.Remove(std::exchange(saving, 0));
    ASSERT_TRUE(done()) << kills.size() << " kills, furniture moved " << moves << " times";
    for (std::size_t kill = 0; kill < kills.size(); ++kill) {
        StartAfter(kills[kill]);
        ASSERT_EQ(Told(Has()), Told(owned)) << kill;
    }
}

// Six runs of at least fifty kills each make the three hundred.
INSTANTIATE_TEST_SUITE_P(ThreeHundredTimes, KilledWithHisHandsFull, testing::Range(0, 6));
