/*
 * Hands new wear to the icon of one piece, then judges the row afresh as a whole. A single red
 * piece brings up the frame, and with none red every icon is hidden.
 */
#include "hud/wear_warnings.hpp"

#include "runtime/interface/graphic.hpp"

#include <algorithm>

namespace game {

using State = UIArmorDurabilityController::State;

void WearWarnings::UpdateWeaponDurability(float value, WeaponType wType, bool setNone) {
    if (DurabilityIcon)
        DurabilityIcon->filled = value;
    if (!WeaponDurability)
        return;
    WeaponDurability->SetWeaponState(value, wType, setNone);
    UpdateAllArmor();
}

void WearWarnings::Update(const rt::Ref<UIArmorDurabilityController>& piece, float value, bool setNone) {
    if (piece)
        piece->SetArmorState(value, setNone);
    UpdateAllArmor();
}

void WearWarnings::UpdateAllArmor() {
    // Any of the five may be unset, hence the null checks below.
    UIArmorDurabilityController* all[] = {WeaponDurability.Get(), HeadArmor.Get(), BodyArmor.Get(),
                                          LegsArmor.Get(), BootsArmor.Get()};
    // Settled before the loop, because ShowArmorState and Hide rewrite the states it reads. With
    // the head at 0.2 it is true; once that is back at 1 and no other is red, all go to None.
    const bool warns = std::ranges::any_of(all, [](auto* one) { return one && one->state == State::Red; });
    if (WornOut)
        WornOut->SetActive(warns);
    for (auto* one : all) {
        if (!one)
            continue;
        if (warns)
            one->ShowArmorState();
        else
            one->Hide();
    }
}

} // namespace game
