#include "items/stat_bridge.hpp"

#include "core/event_manager.hpp"
#include "core/game_manager.hpp"
#include "hero/player_main_character_controller.hpp"
#include "items/inventory_manager.hpp"
#include "items/player.hpp"

namespace game {
using namespace rt;

Stat* PlayersStat(const char* name) {
    InventoryPlayer* player = PlayerManager::currentInventory();
    return player ? player->stats.Get(name) : nullptr;
}

namespace {

void Hurt(int damage, DamageType type, const char* source) {
    if (PlayerMainCharacterController::Instance)
        PlayerMainCharacterController::Instance->TakeDamage({damage, type, source});
}

// These are those of the weapon or the boots alone, and the hero's own without them.
struct Mirrored {
    const char* stat;
    EquipmentName from;
};
constexpr Mirrored kMirrored[] = {{StatNames::Attack, EquipmentName::Weapon},
                                  {StatNames::AttackSpeed, EquipmentName::Weapon},
                                  {StatNames::Speed, EquipmentName::Boots}};

void Mirror(const Mirrored& mirrored) {
    Stat* stat = PlayersStat(mirrored.stat);
    if (!stat)
        return;
    float target = stat->definition.baseValue;
    if (const ItemPtr worn = InventoryManager::GetCurrentEquippableItem(mirrored.from)) {
        const StatDecorator* own = worn->definition.FindStat(mirrored.stat);
        target = own ? own->floatValue() : 0;
    }
    if (stat->currentValue() != target)
        stat->SetCurrentValueRaw(target);
}

} // namespace

void StatBridge::SetStat(PlayerStat which, float value, bool fireEvents) {
    static constexpr std::pair<PlayerStat, const char*> names[] = {
        {PlayerStat::HP, StatNames::HP},
        {PlayerStat::LVL, StatNames::Level},
        {PlayerStat::Experience, StatNames::Experience},
        {PlayerStat::Radiation, StatNames::Radiation},
        {PlayerStat::Hunger, StatNames::Hunger},
        {PlayerStat::Water, StatNames::Water},
    };
    for (const auto& [known, name] : names)
        if (Stat* stat = known == which ? PlayersStat(name) : nullptr)
            stat->SetCurrentValueRaw(value, fireEvents);
}

void StatBridge::SetRadiation(float radiation, bool fireEvents) {
    SetStat(PlayerStat::Radiation, radiation, fireEvents);
    ShowRadiation();
}

void StatBridge::ShowRadiation() {
    if (!sliderRadiation)
        if (const Object* found = FindObject("SliderRadiation"))
            sliderRadiation = found->Get<Slider>();
    const Stat* stat = PlayersStat(StatNames::Radiation);
    if (!sliderRadiation || !stat)
        return;
    sliderRadiation->Set(stat->currentValue() / stat->currentMaxValue());
    if (const Text* text = sliderRadiation->object->GetInChildren<Text>(true))
        text->object->SetActive(GameManager::Instance && GameManager::Instance->radiation > 0);
}

bool StatBridge::SetGold(float gold) {
    InventoryManager::RemoveCurrency(InventoryManager::GetCurrencyCount());
    return InventoryManager::AddCurrency(gold);
}

void StatBridge::Follow(PlayerStat stat, float value, bool fireEvents) {
    if (stat == PlayerStat::Gold)
        SetGold(value);
    else if (stat == PlayerStat::Radiation)
        SetRadiation(value, fireEvents);
    else
        SetStat(stat, value, fireEvents);
}

void StatBridge::ConnectStats(Component& owner) {
    const auto listen = [&](const char* name, auto handler) {
        if (Stat* stat = PlayersStat(name))
            stat->OnValueChanged.Add(owner, handler);
    };
    listen(StatNames::Radiation, [this](const Stat& stat) { StatRadiationChanged(stat); });
    listen(StatNames::Hunger, [this](const Stat& stat) { StatHungerChanged(stat); });
    listen(StatNames::Water, [this](const Stat& stat) { StatWaterChanged(stat); });
    listen(StatNames::HP, [](const Stat& stat) {
        if (GameManager::Instance)
            GameManager::Instance->SaveHP(stat.currentValue(), true);
    });
    for (const Mirrored& mirrored : kMirrored)
        listen(mirrored.stat, [&mirrored](const Stat&) { Mirror(mirrored); });
    // An item without such a stat changes none, yet the hero's own no longer counts.
    if (InventoryPlayer* player = PlayerManager::currentInventory(); player && player->characterUI) {
        const auto mirrorAll = [](auto&&...) {
            for (const Mirrored& mirrored : kMirrored)
                Mirror(mirrored);
        };
        player->characterUI->OnAddedItem.Add(owner, mirrorAll);
        player->characterUI->OnRemovedItem.Add(owner, mirrorAll);
        mirrorAll();
    }

    GameManager* hub = GameManager::Instance.Get();
    if (!hub)
        return;
    radiation_save = hub->radiation; // first, or loading would hurt
    SetGold(hub->gold);
    SetStat(PlayerStat::HP, hub->HP, true);
    SetStat(PlayerStat::LVL, static_cast<float>(hub->LVL), true);
    SetStat(PlayerStat::Experience, static_cast<float>(hub->Experience), true);
    SetRadiation(hub->radiation, false);
    SetStat(PlayerStat::Hunger, hub->hunger, true);
    SetStat(PlayerStat::Water, hub->water, true);
    hub->StatSaved.Add(
        owner, [this](PlayerStat stat, float value, bool fireEvents) { Follow(stat, value, fireEvents); });
}

void StatBridge::StatRadiationChanged(const Stat& stat) {
    GameManager* hub = GameManager::Instance.Get();
    if (!hub)
        return;
    const float radiation = stat.currentValue();
    if (radiation < 0) {
        hub->SaveRadiation(0, true);
        radiation_save = 0;
        return;
    }
    hub->SaveRadiation(radiation, false);
    const float rise = radiation - std::exchange(radiation_save, radiation);
    if (rise > 0)
        Hurt(static_cast<int>(rise), DamageType::Radiation, "Radiation");
}

// An empty stomach reports "Water" and thirst "Hunger": so they stand in the reports of deaths.
void StatBridge::StatHungerChanged(const Stat& stat) {
    GameManager* hub = GameManager::Instance.Get();
    if (!hub)
        return;
    if (stat.currentValue() >= 0)
        return hub->SaveHunger(stat.currentValue(), false);
    hub->SaveHunger(0, true);
    Hurt(hub->water <= 0 ? 2 : 1, DamageType::EatWater, "Water");
}

void StatBridge::StatWaterChanged(const Stat& stat) {
    GameManager* hub = GameManager::Instance.Get();
    if (!hub)
        return;
    if (stat.currentValue() >= 0)
        return hub->SaveWater(stat.currentValue(), false);
    hub->SaveWater(0, true);
    if (hub->hunger > 0) // else hunger alone hurts, for both
        Hurt(1, DamageType::EatWater, "Hunger");
}

} // namespace game
