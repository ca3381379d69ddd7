/*
 * Turns the wear of one piece into hidden, normal or red and dresses its images to suit. The
 * setters bring a new value, while ShowArmorState and Hide alter what is seen without a new one.
 * All of them end in Change, which asks the virtual Look for the sprite.
 */
#include "hud/ui_armor_durability_controller.hpp"

#include "runtime/interface/graphic.hpp"

namespace game {

REGISTER_COMPONENT(UIArmorDurabilityController)
REGISTER_COMPONENT(UIWeaponDurabilityController)

void UIArmorDurabilityController::SetArmorState(float value, bool setNone) {
    worn = !setNone;
    // An empty place wins over any value; otherwise 0.26 is still Normal and 0.25 is already Red.
    Change(setNone ? State::None : value > 0.25f ? State::Normal : State::Red);
}

void UIArmorDurabilityController::ShowArmorState() {
    // Hide leaves worn as it was, which is how a hidden piece can be told from an empty place
    // here.
    if (worn && state == State::None)
        Change(State::Normal);
}

void UIArmorDurabilityController::Change(State to) {
    state = to;
    for (const auto& image : ArmorImage) {
        if (!image)
            continue;
        image->SetEnabled(to != State::None);
        image->object->SetActive(to == State::Red); // the row lists only what is nearly gone
        if (to == State::None)
            continue;
        image->sprite = Look(to);
        image->colour = to == State::Red ? RedColour : rt::Colour(1, 1, 1, 1);
    }
}

void UIWeaponDurabilityController::SetWeaponState(float value, WeaponType of, bool setNone) {
    // Has to be set before the state: Change calls Look at once, and Look picks the picture by
    // type.
    type = of;
    SetArmorState(value, setNone);
}

rt::Asset<rt::Sprite> UIWeaponDurabilityController::Look(State of) const {
    switch (type) {
    case WeaponType::Unarmed:
        return UnarmedSprite;
    case WeaponType::Melee:
        return of == State::Red ? MeleeRedState : MeleeNormalState;
    case WeaponType::Range:
        return of == State::Red ? RangeRedState : RangeNormalState;
    }
    return {};
}

} // namespace game
