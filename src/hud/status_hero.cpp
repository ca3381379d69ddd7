// What the HUD hears from the hero.
#include "hero/hero_armour.hpp"
#include "hud/status.hpp"

namespace game {

void Status::FollowHero() {
    HeroArmour::GarmentChanged.Add(*this, [this](const HeroArmour::Garment& garment) {
        switch (garment.slot) {
        case EquipmentName::Head:
            return UpdateHeadDurability(garment.left, garment.none);
        case EquipmentName::Body:
            return UpdateBodyDurability(garment.left, garment.none);
        case EquipmentName::Legs:
            return UpdateLegsDurability(garment.left, garment.none);
        case EquipmentName::Boots:
            return UpdateBootsDurability(garment.left, garment.none);
        default:
            return;
        }
    });
}

} // namespace game
