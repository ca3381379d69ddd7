#pragma once

#include "hud/ui_armor_durability_controller.hpp"

namespace rt {
class Image;
class Object;
} // namespace rt

namespace game {

// Five icons for weapon and clothes. The row shows those of them that are nearly worn out, and hides while
// all is in good condition.
class WearWarnings {
public:
    using WeaponType = UIWeaponDurabilityController::WeaponType;
    rt::Ref<UIArmorDurabilityController> HeadArmor, BodyArmor, LegsArmor, BootsArmor;
    rt::Ref<UIWeaponDurabilityController> WeaponDurability;
    rt::Ref<rt::Object> WornOut;       // the frame around them
    rt::Ref<rt::Image> DurabilityIcon; // on the attack button

    // The part that is left, 1 for a new piece. With setNone there is none in that place.
    void UpdateWeaponDurability(float value, WeaponType wType, bool setNone);
    void UpdateHeadDurability(float value, bool setNone) { Update(HeadArmor, value, setNone); }
    void UpdateBodyDurability(float value, bool setNone) { Update(BodyArmor, value, setNone); }
    void UpdateLegsDurability(float value, bool setNone) { Update(LegsArmor, value, setNone); }
    void UpdateBootsDurability(float value, bool setNone) { Update(BootsArmor, value, setNone); }

    DESCRIBE(WearWarnings, (), HeadArmor, BodyArmor, LegsArmor, BootsArmor, WeaponDurability, WornOut,
             DurabilityIcon)

private:
    void Update(const rt::Ref<UIArmorDurabilityController>& piece, float value, bool setNone);
    void UpdateAllArmor();
};

} // namespace game
