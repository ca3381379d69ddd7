/*
 * Answers what quests ask about the active scene, and brings enemies into it. The answers are
 * worked out from the scene's objects and settings at each call and nothing is kept, so they hold
 * only for that moment. The count of living enemies is the base for both the test of a cleared
 * place and the bringing of more.
 */
#include "quests/around_the_hero.hpp"

#include "characters/base_character_controller.hpp"
#include "characters/hunted.hpp"
#include "core/location_name.hpp"
#include "core/travel_state.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/location_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "locations/container_object.hpp"
#include "locations/location_settings.hpp"
#include "locations/traps/explosive_container.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>

namespace game {

bool IsHere(const QuestLocation& place) {
    // Only some places have a difficulty; in the others it is still that of the place before.
    return place.scene == rt::ActiveSceneName() &&
           (place.difficulty == DifficultyType::None ||
            (TravelState::Instance && place.difficulty == TravelState::Instance->difficulty));
}

bool IsHunted() {
    return Hunted::Instance && Hunted::Instance->HuntingEnemiesCount > 0;
}

// The cast drops empty references and controllers of other types. Without settings the answer is 0
// as well, which is why IsCleared asks for them itself: else an unknown place would pass as
// cleared.
int LivingEnemies(std::string_view kind) {
    const auto* place = LocationSettings::Instance.Get();
    return !place
               ? 0
               : static_cast<int>(std::ranges::count_if(place->EnemyBaseControllers, [&](const auto& one) {
                     const auto* enemy = dynamic_cast<const EnemyCharacterController*>(one.Get());
                     return enemy && !enemy->IsDead() && (kind.empty() || enemy->LocalizationNameKey == kind);
                 }));
}

bool IsCleared(const QuestLocation& place) {
    return LocationSettings::Instance && IsHere(place) && LivingEnemies() == 0;
}

// Those alive count towards the number: of 5 wanted with 2 alive, 3 are still to come, and each
// controller lowers that by what its Bring returns.
void BringEnough(const std::string& kind, int count) {
    count -= LivingEnemies(kind);
    for (LocationController* crowd : rt::FindAll<LocationController>())
        if (count > 0)
            count -= crowd->Bring(kind, count);
}

// The pointers don't own the boxes, so the list is for use at once.
std::vector<BoxTrigger*> Boxes() {
    std::vector<BoxTrigger*> boxes;
    for (const ContainerObject* container : rt::FindAll<ContainerObject>()) {
        auto* box = container->object->Get<BoxTrigger>();
        const bool wired = container->object->GetInChildren<ExplosiveContainer>(); // it can't be searched
        if (box && !wired && !box->isLoot && !box->object->GetInParents<BaseCharacterController>())
            boxes.push_back(box);
    }
    return boxes;
}

} // namespace game
