/*
 * Puts a weapon's model into a body's hand and shows and sounds the shots made with it. HoldWeapon
 * returns the object that the two firing functions take later; both also accept null in its place.
 * FireAtHero draws its streak through FireTrail.
 */
#include "hero/held_weapon.hpp"

#include "characters/hunted.hpp"
#include "characters/ragdoll_die.hpp"
#include "hero/i_weapon.hpp"
#include "hero/shot_trail.hpp"
#include "items/item_definition.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/render.hpp"
#include "runtime/scene/content.hpp"

#include <algorithm>

namespace game {
using namespace rt;

Object* HoldWeapon(Object& body, const InventoryItemBase& weapon, bool shoots,
                   const std::vector<WeaponModel>& models) {
    // An entry without a model counts as no entry: the template of the sort is used, and the
    // weapon's own mesh is put on it below.
    const auto own = std::ranges::find(models, weapon.ID(), [](auto& one) { return one.item; });
    const Object* model = own != models.end() && own->model
                              ? own->model.Get()
                              : LoadTemplate(shoots ? "Weapons/Ranged" : "Weapons/Melee");
    if (!model)
        return nullptr;
    Object& held = Instantiate(*model, &body);
    auto& shape = *held.Get<MeshRenderer>();
    shape.mesh = weapon.definition.mesh;
    // Must follow the change of mesh: the muzzle goes to the front end of the new bounds.
    if (Object* muzzle = held.FindBelow("Muzzle")) {
        Vec3 place = muzzle->transform.LocalPosition();
        place.z = shape.LocalBounds().max.z;
        muzzle->transform.SetLocalPosition(place);
    }
    return &held;
}

void FireTrail(const Object* weapon, Vec3 aim) {
    auto* trail = weapon ? weapon->GetInChildren<ShotTrail>() : nullptr;
    if (!trail)
        return;
    const Vec3 from = trail->object->transform.Position();
    // The ray ends at the aim, so a wall behind it doesn't matter.
    const auto wall = CastRay(from, glm::normalize(aim - from), glm::distance(aim, from), kGivesCover);
    trail->Fire(wall ? wall->point : aim);
}

void FireAtHero(Object& shooter, const Object* weapon) {
    constexpr float chest = 1.2f; // metres
    if (const Hunted* hero = Hunted::Instance.Get())
        FireTrail(weapon, hero->object->transform.Position() + kUp * chest);
    if (auto* held = weapon ? weapon->Get<IWeapon>() : nullptr)
        held->OnHit(false);
    // Comes without a weapon too.
    Hunted::ShotAt(shooter);
}

} // namespace game
