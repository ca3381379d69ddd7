/*
 * Decides when danger should interrupt the hero's way. SetOut belongs at the start of a way and
 * Halts in each frame of it. Halts remembers the place and the enemy, and the next SetOut compares
 * against them to tell being sent on from a fresh start.
 */
#include "hero/lookout.hpp"

#include "characters/base_movement_controller.hpp"
#include "characters/prey.hpp"
#include "core/news.hpp"
#include "hero/hero_fight.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "hero/under_finger.hpp"
#include "locations/location_settings.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {
using namespace rt;

static constexpr double kPast = 5; // seconds that he needs to be past somebody

static bool IsFollowed() {
    constexpr float near = 10; // metres of way: so that the player sees him
    return LocationSettings::Instance &&
           std::ranges::any_of(LocationSettings::Instance->EnemyBaseControllers, [](const auto& enemy) {
               // Empty entries and enemies without a movement controller are passed over before
               // anything is asked of them.
               return enemy && enemy->MovementController() && enemy->hunter.Hunts() &&
                      enemy->isPathToPlayerAvailable() && enemy->DistanceToPlayer < near;
           });
}

// The one whom the player sees marked, unless a wall lies between. Who is hunted stops for nobody.
static bool PassesSomebody(const PlayerMainCharacterController& hero) {
    constexpr float beside = 4, aStep = 0.5f; // metres
    const auto* enemy = hero.Fight().enemyTargetCharacterController.Get();
    if (!enemy || enemy->object->Get<Prey>() || hero.HuntingEnemiesCount > 0 ||
        hero.object->Get<PlayerMovementController>()->isSneaking)
        return false;
    const Vec3 there = enemy->object->transform.Position();
    const std::vector<Vec3> way = hero.object->Get<NavAgent>()->CurrentPath().corners;
    // Samples the path every half metre for the spot nearest to the enemy: a stretch of 1.2 m is
    // tried at 0, 0.5 and 1 m. With no path, his own position is all that counts.
    Vec3 nearest = hero.object->transform.Position();
    for (std::size_t i = 1; i < way.size(); ++i)
        for (float along = 0, length = glm::distance(way[i - 1], way[i]); along < length; along += aStep)
            if (const Vec3 spot = glm::mix(way[i - 1], way[i], along / length);
                glm::distance(spot, there) < glm::distance(nearest, there))
                nearest = spot;
    // The walk between them must be hardly longer than the straight line allows. Somebody 3 m off
    // behind a wall, but 9 m away on foot, doesn't stop him.
    return glm::distance(nearest, there) < beside && FindPath(there, nearest).Length() < beside + aStep;
}

void Lookout::SetOut(const PlayerMainCharacterController& hero) {
    constexpr float aStep = 1; // metres
    // Sent on means starting within a metre of the last halt while the enemy marked there lives.
    const bool sentOn =
        marked_ && !marked_->IsDead() && glm::distance(hero.object->transform.Position(), halted_) < aStep;
    // Whoever has him in sight by then is no news: he may be running from them.
    heedless_ = sentOn || HunterIsNear() ? Time().now + kPast : 0;
}

bool Lookout::Halts(const PlayerMainCharacterController& hero) {
    const bool followed = IsFollowed();
    // Each frame with a hunter near renews the five seconds, so they run from the last such frame.
    // Enemies merely standing by are ignored meanwhile.
    if (Time().now < heedless_) {
        if (followed)
            heedless_ = Time().now + kPast;
        return false;
    }
    // The path sampling is done only when nobody follows him.
    if (!followed && !PassesSomebody(hero))
        return false;
    halted_ = hero.object->transform.Position();
    marked_ = hero.Fight().enemyTargetCharacterController;
    News::Urgent(followed ? Locale::TextOr("EventShowMessage/Message_Spotte", "I'm spotted!")
                          : Locale::TextOr("HUD/SomebodyThere", "Somebody's there!"));
    return true;
}

} // namespace game
