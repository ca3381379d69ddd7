// How a weapon looks and is heard in anybody's hand.
#pragma once

#include "items/inventory_item_base.hpp"
#include "runtime/scene/object.hpp"

#include <vector>

namespace game {

// A weapon that is not held and heard like others of its sort.
struct WeaponModel {
    ItemName item{};
    rt::Ref<rt::Object> model;
    DESCRIBE(WeaponModel, (), item, model)
};

// Its model in the hand of that body, with the sounds and sparks of its sort.
rt::Object* HoldWeapon(rt::Object& body, const InventoryItemBase& weapon, bool shoots,
                       const std::vector<WeaponModel>& models);
// The streak of a shot, up to what stands in its way.
void FireTrail(const rt::Object* weapon, rt::Vec3 aim);
// At the hero, heard and with sparks.
void FireAtHero(rt::Object& shooter, const rt::Object* weapon);

} // namespace game
