/*
 * Carries out the use of a consumable, from the refusal to what it leaves behind. Use asks Refuses
 * first, then sets the booster times, lowers the stack and lets NotifyItemUsed raise the stats.
 * Only after that is the quick slot refilled and are the remaining scroll pieces, the parcel's
 * contents and the empty container dealt with. This order matters, because the later steps count
 * on the stack having already shrunk.
 */
#include "inventory/consumable_inventory_item.hpp"

#include "core/boosters_state.hpp"
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "core/skills_state.hpp"
#include "inventory/inventory_window.hpp"
#include "inventory/loot_generator.hpp"
#include "items/gained.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_kinds.hpp"
#include "items/player.hpp"
#include "items/reward.hpp"
#include "items/room_plan.hpp"
#include "items/stat_definition.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"
#include "sound/audio_manager.hpp"

#include <algorithm>
#include <fmt/format.h>

namespace game {

namespace {

const bool known = RegisterItemKind<ConsumableInventoryItem>(ItemKind::Consumable);

constexpr std::uint32_t kPiecesOfScroll = 4; // make one recipe

// {0} becomes 4 and {1} the number of pieces still missing: held 1 gives 3. The min keeps the
// unsigned difference from wrapping when more than 4 are held.
void Tell(const InventoryItemBase& item, const char* term, std::uint32_t held = 0) {
    std::string text = rt::Locale::TextOr(term, " ");
    text = rt::Replace(std::move(text), "{0}", std::to_string(kPiecesOfScroll));
    text = rt::Replace(std::move(text), "{1}",
                       std::to_string(kPiecesOfScroll - std::min(kPiecesOfScroll, held)));
    InventoryManager::langDatabase().collectionFull.Show({item.nameLocalize(), item.description(), text});
}

std::optional<ItemName> EmptyContainer(ItemName of) {
    switch (of) {
    case ItemName::Food_Water:
    case ItemName::Food_Soda:
        return ItemName::Resources_EmptyBottle;
    case ItemName::Food_Conserved:
    case ItemName::Food_Spinach:
    case ItemName::Food_Beans:
    case ItemName::Food_MeatPreserve:
        return ItemName::Resources_EmptyBank;
    default:
        return std::nullopt;
    }
}

// Once it is used up: what lies in it takes its place in the bag.
void Unpack(const ItemDefinition& item) {
    const LootGeneratorSettings* parcel = ParcelOf(item);
    if (!parcel)
        return;
    Reward content;
    std::string told; // in the bag nobody sees what flies up on the HUD
    for (const ItemPtr& one : DrawLoot(*parcel, DrawCells(*parcel))) {
        content.items.push_back({one->ID(), one->currentStackSize});
        told += fmt::format("{}+{} {}", told.empty() ? "" : ", ", one->currentStackSize,
                            NameOf(one->ID(), one->currentStackSize));
    }
    content.Give();
    static InventoryNoticeMessage notice("{0}", "{1}");
    notice.duration = 5;
    notice.Show({item.nameLocalize(), told});
}

// A quick slot whose stack was used up takes the next one from the bag.
void Refill(ItemCollectionBase* from, std::uint32_t slot, ItemName item) {
    // Acts only on the quick slots, and only if the slot is empty now, so it has to run after the
    // used-up stack has left. A stack that fell from 3 to 2 still stands there and nothing is
    // swapped.
    const InventoryPlayer* player = PlayerManager::currentInventory();
    if (!from || !player || from != player->skillbarCollection.Get() || (*from)[slot])
        return;
    if (const ItemPtr next = InventoryManager::FindItemInventory(item); next && next->itemCollection)
        next->itemCollection->SwapSlots(next->index, *from, slot);
}

// Whether he is any better for it: thirst, which some food brings along, doesn't count.
bool Helps(const StatDecorator& effect) {
    using enum ActionEffect;
    // Instance is read without a test, so the caller must have checked it, as Refuses does.
    const PlayerState& hub = *PlayerState::Instance;
    constexpr float full = 100;
    // room is how far a stat can still move. Radiation lowers the ceiling of HP: HP 70 with
    // radiation 20 leaves 10, HP 80 with radiation 20 leaves 0, and healing is then no help.
    const struct {
        const char* stat;
        ActionEffect change;
        float room;
    } needs[] = {{StatNames::HP, Restore, full - hub.HP - hub.radiation},
                 {StatNames::Hunger, Restore, full - hub.hunger},
                 {StatNames::Water, Restore, full - hub.water},
                 {StatNames::Radiation, Decrease, hub.radiation}};
    // The first match decides, so an effect in the wrong direction, such as one that decreases
    // hunger, returns false here and never reaches the last line.
    for (const auto& [stat, change, room] : needs)
        if (effect.stat->statName == stat)
            return effect.actionEffect == change && room >= 1; // he reads whole points
    return effect.actionEffect == Restore;                     // what a stimulant does
}

} // namespace

bool ConsumableInventoryItem::Refuses() const {
    const BoostersState* boosters = BoostersState::Instance.Get();
    // One running booster among those the item would raise is enough to refuse it.
    for (Booster booster : kBoosters)
        if (boosters && definition.FindStat(StatOf(booster)) && boosters->Get(booster).value > 0) {
            Tell(*this, "Inventory_Popup/StimulantInAction");
            return true;
        }
    // A single helpful effect is enough to let the item through, even if its others would be
    // wasted. An item without stats has none, so it is refused if it is ready to hand.
    if (PlayerState::Instance && (ReadyToHand(definition) || definition.FindStat(StatNames::HP)) &&
        std::ranges::none_of(definition.stats, Helps)) {
        // No effect helps at this point, so for a healing item radiation of 1 or more is named as
        // the reason. HP 80 with radiation 20 gets that text, HP 100 with radiation 0 gets
        // NotNeeded.
        const bool heals = definition.FindStat(StatNames::HP) && PlayerState::Instance->radiation >= 1;
        Tell(*this, heals ? "Inventory_Popup/Radiation" : "Inventory_Popup/NotNeeded");
        return true;
    }
    // A negative learnsBlueprint means that the item teaches nothing.
    if (definition.learnsBlueprint < 0)
        return false;
    if (SkillsState::Instance &&
        SkillsState::Instance->WasLearnedFoundingBlueprint(definition.learnsBlueprint)) {
        Tell(*this, "Inventory_Popup/BlueprintHasBeenLearned_Label");
        return true;
    }
    // The count covers the bag, not just this stack: three pieces are refused with one missing,
    // four are accepted.
    const std::uint32_t held = InventoryManager::GetItemCount(ID());
    if (held < kPiecesOfScroll)
        Tell(*this, "Inventory_Popup/BlueprintRemainLearn_Label", held);
    return held < kPiecesOfScroll;
}

// The stats rise in a moment; how long for must be known by then.
void ConsumableInventoryItem::StartBoosters() const {
    // The item's Invulnerability stat serves as the duration in seconds for each booster it
    // raises. Without it the former TotalTime stays.
    const StatDecorator* duration = definition.FindStat(StatNames::Invulnerability);
    for (Booster booster : kBoosters) {
        if (!definition.FindStat(StatOf(booster)))
            continue;
        if (BoostersState::Instance)
            BoostersState::Instance->SaveIcon(booster, ID());
        if (InventoryWindow::Instance && duration)
            InventoryWindow::Instance->TotalTime(booster) = duration->floatValue();
    }
}

int ConsumableInventoryItem::Use() {
    const ItemPtr self = shared_from_this(); // a used-up stack leaves its slot
    // An experience booster is used as a whole stack: five of them prolong the time by 5 in one
    // go. Anything else is used singly.
    const std::uint32_t amount = definition.givesXpBooster ? currentStackSize : 1;
    // The empty stack is tested first, so it brings no message, and the base Use runs only if
    // nothing refuses.
    if (currentStackSize == 0 || Refuses() || InventoryItemBase::Use() < 0)
        return -2;

    StartBoosters();
    const bool teaches = definition.learnsBlueprint >= 0;
    if (teaches) {
        if (SkillsState::Instance)
            SkillsState::Instance->AddSpecialBlueprint(definition.learnsBlueprint);
        Tell(*this, "Inventory_Popup/BlueprintLearned_Label");
    }
    if (definition.givesXpBooster)
        PlayerState::ProlongExperienceTime(static_cast<int>(amount));

    // Kept before the stack shrinks, as the item may have lost its slot by the time Refill needs
    // it.
    const auto item = ID();
    const rt::Ref<ItemCollectionBase> from = itemCollection;
    const std::uint32_t slot = index;
    currentStackSize -= amount;
    NotifyItemUsed(1, true);
    Refill(from.Get(), slot, item);
    // One piece went with the stack above, so three more make up the four of a recipe. They may
    // lie in other stacks.
    if (teaches)
        InventoryManager::RemoveItem(item, kPiecesOfScroll - 1);
    // By now a used-up stack has left its slot, which the contents can take.
    Unpack(definition);
    AudioManager::AudioPlayOneShot({definition.sound});
    if (const auto empty = EmptyContainer(item))
        GiveOrMail({{*empty, 1}});
    Consumed(*this);
    return static_cast<int>(amount);
}

// The stats rise here, after the base class has reported the use; StartBoosters must have run
// before.
void ConsumableInventoryItem::NotifyItemUsed(std::uint32_t amount, bool alsoNotifyCollection) {
    InventoryItemBase::NotifyItemUsed(amount, alsoNotifyCollection);
    if (InventoryPlayer* player = PlayerManager::currentInventory())
        player->stats.SetAll(definition.stats, 1);
}

} // namespace game
