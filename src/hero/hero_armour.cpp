/*
 * Keeps the hero's armour points and gas mask in step with what he wears, and wears his clothes
 * down. A change of the armour stat leads to StatDefChanged, which reads both anew and sends
 * GarmentChanged for the four slots. Blows and bad air go through WearOne, which sends that signal
 * for one slot and then either GearWore or the news that the piece broke.
 */
#include "hero/hero_armour.hpp"

#include "core/item_names.hpp"
#include "hero/wear_down.hpp"
#include "items/inventory_manager.hpp"
#include "items/player.hpp"
#include "items/stat_definition.hpp"
#include "runtime/scene/world.hpp"

#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(HeroArmour)

namespace {

constexpr EquipmentName kClothes[] = {EquipmentName::Head, EquipmentName::Body, EquipmentName::Legs,
                                      EquipmentName::Boots};

HeroArmour::Garment Worn(EquipmentName slot) {
    const ItemPtr worn = InventoryManager::GetCurrentEquippableItem(slot);
    return {slot, worn ? worn->DurabilityPercentage() : 0, !worn};
}

void WearOne(EquipmentName slot, const std::string& source) {
    const ItemPtr worn = InventoryManager::GetCurrentEquippableItem(slot);
    if (!worn)
        return;
    worn->ChangeDurability(-1);
    // The slot is looked up again after the wear: if it is empty now, the piece broke, and worn
    // still holds it for the message.
    const HeroArmour::Garment now = Worn(slot);
    HeroArmour::GarmentChanged(now);
    if (now.none)
        return TellThatItBroke(*worn);
    HeroArmour::GearWore({slot, now.left, source});
}

} // namespace

void HeroArmour::OnStart() {
    World::Current().sceneLoaded.Add(*this, [this](Scene&, LoadMode) {
        if (followsPlayer_)
            StatDefChanged(); // there is a new HUD
    });
}

void HeroArmour::OnUpdate() {
    InventoryPlayer* player = PlayerManager::currentInventory();
    // The inventory may come later than this component, so each frame asks until it is there; then
    // the stat is followed once.
    if (followsPlayer_ || !player)
        return;
    followsPlayer_ = true;
    if (Stat* armour = player->stats.Get(StatNames::Armour))
        armour->OnValueChanged.Add(*this, [this](Stat&) { StatDefChanged(); });
    StatDefChanged();
}

void HeroArmour::StatDefChanged() {
    InventoryPlayer* player = PlayerManager::currentInventory();
    const Stat* armour = player ? player->stats.Get(StatNames::Armour) : nullptr;
    // Rounded to the nearest point: 12.6 becomes 13. Without the stat it is 0.
    currentArmorValue = armour ? static_cast<int>(std::lround(armour->currentValue())) : 0;
    const ItemPtr mask = InventoryManager::GetCurrentEquippableItem(EquipmentName::Head);
    isGasMaskEquiped = mask && mask->ID() == ItemName::Clothes_GasMask;
    UpdateArmorUI();
}

void HeroArmour::UpdateArmorUI() const {
    for (const EquipmentName slot : kClothes)
        GarmentChanged(Worn(slot));
}

void HeroArmour::Wear(const std::string& source) {
    for (const EquipmentName slot : kClothes)
        WearOne(slot, source);
}

// Doesn't ask whether it is a mask: other headgear wears too.
void HeroArmour::WearMask(const std::string& source) {
    WearOne(EquipmentName::Head, source);
}

} // namespace game
