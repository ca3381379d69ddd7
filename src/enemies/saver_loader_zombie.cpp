/*
 * Writes an enemy's health, place and strength to JSON and puts them back into its components.
 * saveCurrentPosoion decides which of two position keys is written, and LoadData accepts either.
 * Parts the enemy lacks are skipped on both ways.
 */
#include "enemies/saver_loader_zombie.hpp"

#include "enemies/enemy_character_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "locations/saved_values.hpp"
#include "runtime/math/random.hpp"
#include "runtime/scene/object.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(SaverLoaderZombie)

std::string SaverLoaderZombie::SavedDataJson() {
    ValuesToSave values;
    if (const auto* character = object->Get<BaseCharacterController>()) {
        values.Add("HP", character->Health);
        // Just one of the two keys is written, and LoadData tells them apart by that.
        if (saveCurrentPosoion)
            values.Add("CurrPosstion", object->transform.Position());
        else
            values.Add("StartPosstion", character->StartPosition);
        values.Add("TakenDamageFromHit", character->TakenDamageFromHit);
    }
    if (const auto* movement = object->Get<EnemyMovementController>())
        values.Add("SearchRange", movement->SearchRange);
    if (const auto* teeth = object->Get<EnemyCharacterController>(); teeth && !saveCurrentPosoion)
        values.Add("HitDamage", teeth->HitDamage); // at home they are milder than their kind
    return values.ToJson();
}

void SaverLoaderZombie::LoadData(const std::string& data) {
    // Nothing was saved: the enemy keeps its own values and also its direction.
    if (data.empty() || data == "{}")
        return;
    const SavedValues values(data);
    if (auto* character = object->Get<BaseCharacterController>()) {
        // Health goes through SetHealth, and only if it was saved; otherwise the 0 here would be
        // set.
        if (int health = 0; values.Read("HP", health))
            character->SetHealth(health);
        // Either key ends in StartPosition, so an enemy saved where it stood belongs there from
        // now on. The transform is not moved here.
        if (!values.Read("StartPosstion", character->StartPosition))
            values.Read("CurrPosstion", character->StartPosition);
        values.Read("TakenDamageFromHit", character->TakenDamageFromHit);
    }
    if (auto* movement = object->Get<EnemyMovementController>())
        values.Read("SearchRange", movement->SearchRange);
    if (auto* teeth = object->Get<EnemyCharacterController>())
        values.Read("HitDamage", teeth->HitDamage);
    object->transform.SetRotation(FromYaw(Random::Float(0, 360)));
}

} // namespace game
