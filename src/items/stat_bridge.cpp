/*
 * Ties some of the player's stats to values that are decided elsewhere. For those the hub keeps, a
 * change goes from the stat through its keeper to the hub, whose StatSaved signal brings the
 * result back by Show. The mirrored ones are worked out again from the worn item whenever the stat
 * or the equipment changes.
 */
#include "items/stat_bridge.hpp"

#include "core/player_state.hpp"
#include "items/character_ui.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_definition.hpp"
#include "items/player.hpp"
#include "items/stat_definition.hpp"

namespace game {
using namespace rt;

Stat* PlayersStat(const char* name) {
    InventoryPlayer* player = PlayerManager::currentInventory();
    return player ? player->stats.Get(name) : nullptr;
}

namespace {

struct Kept {
    PlayerStat which;
    const char* stat;
    void (PlayerState::*save)(float, bool);
    float (*value)(const PlayerState&);
};
// Each row serves both directions: `save` carries a change to the hub, `which` finds the stat when
// the hub reports, and `value` reads the state at the start.
constexpr Kept kKept[] = {
    {PlayerStat::HP, StatNames::HP, &PlayerState::SaveHP, [](const PlayerState& s) { return s.HP; }},
    {PlayerStat::LVL, StatNames::Level, &PlayerState::SaveLVL,
     [](const PlayerState& s) { return static_cast<float>(s.LVL); }},
    {PlayerStat::Experience, StatNames::Experience, &PlayerState::SaveExperience,
     [](const PlayerState& s) { return static_cast<float>(s.Experience); }},
    {PlayerStat::Radiation, StatNames::Radiation, &PlayerState::SaveRadiation,
     [](const PlayerState& s) { return s.radiation; }},
    {PlayerStat::Hunger, StatNames::Hunger, &PlayerState::SaveHunger,
     [](const PlayerState& s) { return s.hunger; }},
    {PlayerStat::Water, StatNames::Water, &PlayerState::SaveWater,
     [](const PlayerState& s) { return s.water; }},
};

struct Mirrored {
    const char* stat;
    EquipmentName from;
};
constexpr Mirrored kMirrored[] = {{StatNames::Attack, EquipmentName::Weapon},
                                  {StatNames::AttackSpeed, EquipmentName::Weapon},
                                  {StatNames::Speed, EquipmentName::Boots}};

// With nothing worn the base value counts, otherwise the item's own. A base of 5 and a weapon of
// 30 give 30, not 35; a weapon without that stat gives 0.
void Mirror(Stat& stat, EquipmentName from) {
    float target = stat.definition.baseValue;
    if (const ItemPtr worn = InventoryManager::GetCurrentEquippableItem(from)) {
        const StatDecorator* own = worn->definition.FindStat(stat.definition.statName);
        target = own ? own->floatValue() : 0;
    }
    // Setting the value raises OnValueChanged, which leads back here through mirrorAll. This
    // comparison ends the circle once the target is reached.
    if (stat.currentValue() != target)
        stat.SetCurrentValueRaw(target);
}

} // namespace

void LetTheHubKeep(InventoryPlayer& player) {
    PlayerState* hub = PlayerState::Instance.Get();
    if (!hub)
        return;
    for (const Kept& kept : kKept)
        if (Stat* stat = player.stats.Get(kept.stat)) {
            // Capturing the row by reference holds, since kKept lasts as long as the program. The
            // hub is looked up at every call; while there is none, the change is dropped.
            stat->keeper = [&kept](float value, bool fireEvents) {
                if (PlayerState* keeper = PlayerState::Instance.Get())
                    (keeper->*kept.save)(value, fireEvents);
            };
            // By Show, because the keeper is already set and SetCurrentValueRaw would send the hub
            // its own value back.
            stat->Show(kept.value(*hub), true);
        }
    hub->StatSaved.Add(player, [&player](PlayerStat saved, float value, bool fireEvents) {
        for (const Kept& kept : kKept)
            if (Stat* stat = kept.which == saved ? player.stats.Get(kept.stat) : nullptr)
                stat->Show(value, fireEvents);
    });
}

void LetWornThingsSet(InventoryPlayer& player) {
    // Takes any arguments, because the signals it listens to pass different ones.
    const auto mirrorAll = [&player](auto&&...) {
        for (const Mirrored& mirrored : kMirrored)
            if (Stat* stat = player.stats.Get(mirrored.stat))
                Mirror(*stat, mirrored.from);
    };
    // Whatever else changes such a stat is overruled at once, including the item's own effect
    // applied by InventoryPlayer.
    for (const Mirrored& mirrored : kMirrored)
        if (Stat* stat = player.stats.Get(mirrored.stat))
            stat->OnValueChanged.Add(player, mirrorAll);
    // An item without such a stat changes none, yet the player's own no longer counts.
    if (player.characterUI) {
        player.characterUI->OnAddedItem.Add(player, mirrorAll);
        player.characterUI->OnRemovedItem.Add(player, mirrorAll);
    }
    // Things may be worn already, and no signal will come for them.
    mirrorAll();
}

} // namespace game
