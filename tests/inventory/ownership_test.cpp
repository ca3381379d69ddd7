// Whatever a player does with his things, none is lost and none comes from nowhere.
#include "core/player_state.hpp"
#include "crafting/learning.hpp"
#include "crafting/repair_kit.hpp"
#include "crafting/workshop.hpp"
#include "inventory/loot_generator.hpp"

#include "core/item_names.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/box_window.hpp"
#include "items/character_ui.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_definition.hpp"
#include "items/mails.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/math/random.hpp"
#include "runtime/storage/value_store.hpp"
#include "trade/barter.hpp"
#include "trade/deal.hpp"
#include "trade/reputation_shop.hpp"

#include <map>
#include <set>

using namespace game;
using enum ItemName;

namespace {

using Belongings = std::map<ItemName, std::uint32_t>; // units by item

// Plays random moves against a real game and keeps a ledger beside it. Step makes one move and
// books in `expected` what that move should change; Held counts what the game objects really hold
// without looking at the ledger. The test compares the two after each step, so a move that loses
// or doubles something shows up at once.
class Life : public Workshop {
public:
    // The same seed gives the same dice, so a failing run can be repeated. Crafting is booked by a
    // handler and not by Craft, because a product may be finished long after the move that ordered
    // it.
    explicit Life(int seed) {
        rt::Random::Seed(static_cast<std::uint64_t>(seed));
        made_ = OnItemCrafted.Add([this](const ItemCrafted& crafted) {
            for (const ItemAmountRow& taken : crafted.blueprint.requiredItems)
                expected[taken.item] -= taken.amount;
            expected[crafted.item] += crafted.amount;
        });
        WatchTheBox();
    }
    // The handler holds `this`, so it has to go before the maps it writes to do.
    ~Life() { OnItemCrafted.Remove(made_); }
    Life(const Life&) = delete;
    Life& operator=(const Life&) = delete;
    // `expected` is what should be there now, `saved` what the disk should hold. Each move that
    // writes to the disk copies the first to the second, and a restart copies it back.
    Belongings expected, saved;
    std::string did;
    int trades = 0;

    void Step() {
        // The upper bound is not reached, so the dice show 0 to 123: 14 numbers find, 44 drag, 12
        // craft and 12 trade. The whole number is handed to Craft and Trade, which choose among
        // their own moves by it.
        const int dice = rt::Random::Int(0, 124);
        if (dice >= 112)
            Trade(dice);
        else if (dice >= 100)
            Craft(dice);
        else if (dice < 14)
            Find();
        else if (dice < 58)
            Drag();
        else if (dice < 60)
            Say("sort"), Any().SortCollection();
        else if (dice < 68)
            Say("split"), Any().UnstackSlot(slot_, static_cast<std::uint32_t>(rt::Random::Int(0, 8)));
        else if (dice < 78)
            UseOne();
        else if (dice < 83)
            ThrowAway();
        else if (dice < 88)
            Say("open"), boxes[rt::Random::Int(0, 2)]->Use();
        else if (dice < 91)
            Say("close"), BoxWindow::Instance->window->Hide();
        else if (dice < 94)
            Say("take all"), BoxWindow::Instance->TakeAll();
        else if (dice < 98)
            Say("save"), Device::Save(), saved = expected;
        else
            Say("restart"), Restart(), expected = saved, WatchTheBox();
        // Reads the flag and clears it, so one closing is booked once. The frame runs before the
        // ledger is copied.
        if (std::exchange(closed_, false)) { // which saves
            world->Frame(0.01f);
            saved = expected;
        }
    }

    // Every stack that is there; each lies in one place only and knows it.
    Belongings Held() const {
        // Only filled stacks are entered, so the result has no entries of zero.
        Belongings held;
        std::set<const InventoryItemBase*> seen;
        const auto count = [&](const ItemPtr& item) {
            if (!item)
                return;
            // The set holds addresses, so a second visit to the same object fails here even if the
            // totals happen to agree.
            EXPECT_TRUE(seen.insert(item.get()).second) << item->name() << " lies in two places";
            EXPECT_GT(item->currentStackSize, 0u);
            held[item->ID()] += item->currentStackSize;
        };
        for (const ItemCollectionBase* collection :
             {bag, skillbar, static_cast<ItemCollectionBase*>(character)})
            for (std::uint32_t i = 0; i < collection->Size(); ++i) {
                count((*collection)[i]);
                const ItemPtr& item = (*collection)[i];
                // The stack's own note of its collection and index must match the slot it was read
                // from; an empty slot passes.
                EXPECT_TRUE(!item || (item->itemCollection == collection && item->index == i))
                    << item->name();
            }
        for (const BoxTrigger* box : boxes)
            for (const ItemPtr& item : box->items())
                count(item);
        for (const ItemCollectionBase* lying : {&station->Materials(), &station->Results()})
            for (const ItemPtr& item : lying->GetItems())
                count(item);
        // Parcels in the mail are no item objects, only a name and a number, so they are added
        // without the checks above.
        for (int i = 0; i < Mails::Count(); ++i) // what a bag had no room for after a restart
            held[Mails::At(i).item] += static_cast<std::uint32_t>(Mails::At(i).number);
        return held;
    }

private:
    void WatchTheBox() {
        // Step calls this again after a restart, when it fetches the window instances anew.
        // Clearing the flag keeps a closing during the restart from being booked as a save.
        closed_ = false;
        for (const auto& window : {BoxWindow::Instance->window, CraftingWindowLayout::Instance->window})
            window->hiddenEvent.Add([this] { closed_ = true; });
    }
    void Say(std::string what) { did = std::move(what); }

    // Chooses a collection and, through `slot_`, a slot in it. In `Any()[slot_]` and
    // `Any().UnstackSlot(slot_, ...)` the left side is evaluated first, so the slot belongs to the
    // collection just chosen.
    ItemCollectionBase& Any() {
        ItemCollectionBase *open = BoxWindow::Instance->collection.Get(), *beside = open;
        if (station->InUse())
            open = &station->Materials(), beside = &station->Results();
        // The bag stands here three times to be chosen more often. The last two entries count only
        // while a trigger is in use, since the range below otherwise ends at 5 and leaves them
        // out.
        ItemCollectionBase* all[]{bag, bag, bag, character, skillbar, open, beside};
        ItemCollectionBase* chosen = all[rt::Random::Int(0, TriggerBase::Used() ? 7 : 5)];
        slot_ = static_cast<std::uint32_t>(rt::Random::Int(0, static_cast<int>(chosen->Size())));
        return *chosen;
    }

    // At the station and by hand, also with windows open and changed, and with the clock set wrong.
    void Craft(int dice) {
        // Dice 100 to 102 open the station, 103 and 104 wait, 105 changes the clock, 106 and 107
        // speed up, 108 cancels work by hand and 109 to 111 start it. Nothing here touches
        // `expected`; the handler from the constructor does.
        if (dice < 103)
            return Say("open the station"), void(station->Use());
        if (dice < 105)
            return Say("wait"), Wait(rt::Random::Int(1, 40));
        if (dice < 106)
            return Say("change the clock"), rt::TrustedClock::Advance(rt::Random::Int(-5000, 5000));
        if (dice < 108) {
            Say("speed up");
            // A known sum makes the payment visible: less than 1000 afterwards means the button
            // took effect. With the sum untouched, `saved` stays as it was.
            PlayerState::Instance->SaveGold(1000);
            station->SpeedUpButton();
            if (PlayerState::Instance->gold < 1000) // then it is on the disk too
                saved = expected;
            return;
        }
        const auto recipes = ListedBlueprints(*HandCategories()[0]);
        // Takes one of the first three recipes, so the list must have at least that many.
        const auto& hand = *recipes[static_cast<std::size_t>(rt::Random::Int(0, 3))];
        Say("make " + hand.name());
        // Made at the first use and again whenever the reference has become empty.
        hands_ =
            hands_ ? hands_
                   : rt::Ref<CraftingProgressContainer>(rt::Create("Hands").Add<CraftingProgressContainer>());
        if (dice < 109)
            hands_->CancelActiveCraft();
        else
            hands_->CraftItem(hand, *HandCategories()[0], rt::Random::Int(1, 3));
        world->Frame(4);
    }

    // Each of these is on the disk at once, and no gold comes of it.
    void Trade(int dice) {
        // Dice 112 to 114 trade, 115 to 118 barter, 119 and 120 buy, 121 to 123 repair. The gold
        // is noted first and compared after whichever branch ran.
        const float gold = PlayerState::Instance->gold;
        // Gives a reference into the ledger, so the arithmetic below changes it directly; an item
        // not yet listed starts at 0.
        const auto count = [&](ItemName item) -> std::uint32_t& { return expected[item]; };
        bool done = false;
        if (dice < 115) {
            Say("trade");
            CraftingBlueprint asked;
            asked.requiredItems = {{Resources_PineLogs, 7}, {Food_Water, 2}};
            done = Deal{"Trader", &asked}.Trade();
            if (done)
                count(Resources_PineLogs) -= 7, count(Food_Water) -= 2, ++count(Resources_WeaponsBox);
        } else if (dice < 119) {
            Say("barter");
            // Odd dice offer from the bag, even ones from the skillbar, at most the first three
            // stacks.
            ItemList offer = (dice % 2 ? bag : skillbar)->GetItems();
            offer.resize(std::min<std::size_t>(offer.size(), 3));
            const ItemPtr wanted = Some(Resources_Nails, static_cast<std::uint32_t>(rt::Random::Int(1, 20)));
            // Amount, names and payment are all noted before the exchange, which may change or
            // merge the very stacks they are read from.
            const std::uint32_t amount = wanted->currentStackSize;
            std::vector<ItemName> ids;
            for (const ItemPtr& item : offer)
                ids.push_back(item->ID());
            const auto paid = Barter::Payment(offer, Barter::WorthOf({wanted}));
            done = Barter::Exchange(offer, {wanted});
            // One offered stack pays `paid[i]` units. Two stacks of the same item are booked one
            // after the other, and a refused barter books nothing.
            for (std::size_t i = 0; done && i < ids.size(); ++i)
                expected[ids[i]] -= paid[i];
            if (done)
                count(Resources_Nails) += amount;
        } else if (dice < 121) {
            Say("buy with reputation");
            // The kit costs 4: from 75 a purchase must leave 71, a refusal 75.
            PlayerState::Instance->SetReputation(75);
            ItemCollectionBase& cart = rt::Create("Cart").Add<ItemCollectionBase>();
            cart.SetItems({Some(Resources_WeaponRepairKit)});
            ReputationShop::Buy(cart);
            done = cart.isEmpty();
            EXPECT_EQ(PlayerState::Instance->Reputation(), done ? 71 : 75);
            if (done)
                ++count(Resources_WeaponRepairKit);
            saved = expected; // also when the bag was full
        } else {
            Say("repair");
            const ItemPtr kit = InventoryManager::FindItemInventory(Resources_WeaponRepairKit);
            // Without a kit the list is empty. Once a repair succeeds, `done ||` skips the
            // remaining calls, so one kit at most is used up.
            for (const ItemPtr& item : kit ? RepairKit::Candidates(*kit) : ItemList())
                done = done || RepairKit::Repair(item, kit);
            if (done)
                --count(Resources_WeaponRepairKit);
        }
        EXPECT_EQ(PlayerState::Instance->gold, gold);
        if (done)
            saved = expected;
        trades += done;
    }

    void Find() {
        constexpr ItemName things[]{Resources_PineLogs, Resources_PineLogs, Resources_Nails,
                                    Food_Water,         Weapons_Bat,        Clothes_Hat,
                                    Clothes_GasMask,    Clothes_BagNormal,  Clothes_BagTactical};
        const ItemPtr found =
            Some(things[rt::Random::Int(0, 9)], static_cast<std::uint32_t>(rt::Random::Int(1, 70)));
        // What does not stack comes singly, whatever amount was rolled.
        if (found->maxStackSize == 1)
            found->currentStackSize = 1;
        const std::uint32_t amount = found->currentStackSize;
        // Asked before the add, because the answer must foretell what AddItem then does.
        const bool fits = InventoryManager::CanAddItem(*found);
        Say("find " + found->name() + " " + std::to_string(amount));
        const bool added = InventoryManager::AddItem(found);
        EXPECT_EQ(added, fits) << did;
        if (added)
            expected[found->ID()] += amount;
    }

    void Drag() {
        ItemCollectionBase& from = Any();
        // The second call of Any overwrites `slot_`, so the first slot is kept here.
        const std::uint32_t slot = slot_;
        ItemCollectionBase& to = Any();
        Say("drag " + from.collectionName + " " + std::to_string(slot) + " to " + to.collectionName + " " +
            std::to_string(slot_));
        // Merged, swapped or refused, a drag changes no totals, so the ledger is left alone.
        from.SwapOrMerge(slot, to, slot_);
    }

    void UseOne() {
        ItemCollectionBase& from = Any();
        const ItemPtr item = from[slot_];
        if (item && item->definition.kind == ItemKind::Consumable)
            return Consume(*item);
        if (!item || item->definition.kind != ItemKind::Equippable)
            return;
        Say("wear " + item->name());
        // Three times in four the thing is put to use, otherwise it is worn down by 40. A broken
        // thing has lost its collection, and by that the loss is noticed.
        if (rt::Random::Int(0, 4) > 0) {
            item->Use();
            world->Frame(2);
            return;
        }
        const ItemName id = item->ID();
        item->ChangeDurability(-40);
        if (!item->itemCollection)
            --expected[id]; // broken
    }

    // Water leaves its bottle; without room for it that comes by mail.
    void Consume(InventoryItemBase& item) {
        Say("use " + item.name());
        const ItemName id = item.ID();
        PlayerState::Instance->SaveWater(20); // he needs it
        const int used = item.Use();
        if (ParcelOf(item.definition)) {
            // What lies in a parcel is not known beforehand. So only the parcel itself is booked,
            // then everything else expected must still be there in at least that amount, and the
            // new count becomes the ledger.
            expected[id] -= used == 1;
            const auto held = Held();
            for (const auto& [kind, amount] : expected)
                EXPECT_GE(amount ? held.at(kind) : 0, amount);
            expected = held;
            if (used == 1)
                saved = expected; // what lay in it is on the disk at once
            world->Frame(2);
            return;
        }
        ASSERT_EQ(used, 1);
        --expected[id];
        ++expected[Resources_EmptyBottle];
        world->Frame(2); // the rest after a meal
    }

    void ThrowAway() {
        const ItemPtr item = Any()[slot_];
        if (!item)
            return;
        Say("throw away " + item->name());
        // Name and amount are read while the stack still lies in its slot.
        const ItemName id = item->ID();
        const std::uint32_t amount = item->currentStackSize;
        if (item->itemCollection->RemoveItem(item))
            expected[id] -= amount;
    }

    std::uint32_t slot_ = 0;
    int made_ = 0;
    rt::Ref<CraftingProgressContainer> hands_;
    bool closed_ = false;
};

TEST(Ownership, HoldsThroughALongLife) {
    for (int seed = 1; seed <= 5; ++seed) {
        // A new Life for each seed, so no things or ledger pass from one run to the next.
        Life life(seed);
        for (int step = 0; step < 1000; ++step) {
            life.Step();
            // Maps are equal only with equal keys, and Held lists nothing at zero.
            std::erase_if(life.expected, [](const auto& entry) { return entry.second == 0; });
            ASSERT_EQ(life.Held(), life.expected) << "seed " << seed << ", step " << step << ": " << life.did;
            // The EXPECT checks inside Step and Held do not stop the run, so this does, while
            // seed, step and move can still be named.
            ASSERT_FALSE(testing::Test::HasFailure())
                << "seed " << seed << ", step " << step << ": " << life.did;
        }
        // Refused trades would keep the ledger right too; this makes sure that enough went
        // through.
        EXPECT_GT(life.trades, 10);
    }
}

} // namespace
