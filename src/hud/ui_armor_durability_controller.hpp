#pragma once

#include "runtime/render/assets.hpp"
#include "runtime/scene/component.hpp"

namespace rt {
class Image;
}

namespace game {

// The icon of one piece of clothing: red once a quarter of it or less is left.
class UIArmorDurabilityController : public rt::Component {
public:
    enum class State { None, Normal, Red }; // None: hidden
    std::vector<rt::Ref<rt::Image>> ArmorImage;
    rt::Asset<rt::Sprite> NormalState, RedState;
    rt::Colour RedColour;
    State state = State::None;

    void SetArmorState(float value, bool setNone);
    void ShowArmorState(); // also in good condition; an empty place stays hidden
    void Hide() { Change(State::None); }
    DESCRIBE(UIArmorDurabilityController, (rt::Component), ArmorImage, NormalState, RedState, RedColour)

protected:
    void Change(State to);
    bool worn = false; // something is in that place
    virtual rt::Asset<rt::Sprite> Look(State of) const { return of == State::Red ? RedState : NormalState; }
};

// The same for the weapon, with a picture for each kind.
class UIWeaponDurabilityController : public UIArmorDurabilityController {
public:
    enum class WeaponType { Unarmed, Melee, Range };
    rt::Asset<rt::Sprite> UnarmedSprite; // bare hands don't wear
    rt::Asset<rt::Sprite> MeleeNormalState, MeleeRedState, RangeNormalState, RangeRedState;
    WeaponType type = WeaponType::Unarmed;

    void SetWeaponState(float value, WeaponType of, bool setNone);
    DESCRIBE(UIWeaponDurabilityController, (UIArmorDurabilityController), UnarmedSprite, MeleeNormalState,
             MeleeRedState, RangeNormalState, RangeRedState)

protected:
    rt::Asset<rt::Sprite> Look(State of) const override;
};

} // namespace game
