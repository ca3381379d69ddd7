#include "hero/where_he_wakes.hpp"

#include "characters/base_character_controller.hpp"
#include "characters/base_movement_controller.hpp"
#include "characters/gunman.hpp"
#include "core/this_place.hpp"
#include "hero/dangers.hpp"
#include "locations/doorway.hpp"
#include "locations/location_settings.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"

#include <algorithm>
#include <glm/gtx/closest_point.hpp>

namespace game {
using namespace rt;

namespace {

struct Other {
    const BaseCharacterController& enemy;
    Vec3 here;
    Path wayBack; // to where it stands when nobody is about
};

// Metres. Who sees farther finds him anywhere.
float Sight(const BaseCharacterController& enemy) {
    constexpr float margin = 3, most = 20;
    const auto* mover = enemy.object->Get<BaseMovementController>();
    return std::min(most, mover ? mover->SightRange() : 0) + margin;
}

// 1: he who stands there doesn't notice him, and needs a few seconds to reach him; ten until the first shot
// of whoever has a gun.
float Respite(const BaseCharacterController& enemy, Vec3 from, Vec3 spot) {
    constexpr float few = 4, ten = 10, someSteps = 8; // seconds, and metres
    const auto* gunman = enemy.object->Get<Gunman>();
    const auto* mover = enemy.object->Get<BaseMovementController>();
    const float range = gunman ? gunman->ShotRange() : 0, speed = mover ? mover->MovingSpeed : 0,
                enough = range > 0 ? range + ten * speed : std::max({someSteps, few * speed, Sight(enemy)}),
                straight = glm::distance(from, spot);
    if (straight >= enough || speed <= 0)
        return std::min(1.f, straight / enough);
    const Path way = FindPath(from, spot);
    return way.status == PathStatus::Complete ? std::min(1.f, way.Length() / enough) : 1;
}

bool InSightOfAGun(const BaseCharacterController& enemy, Vec3 spot) {
    const auto* gunman = enemy.object->Get<Gunman>();
    const Vec3 chest = kUp * 1.25f, way = spot - enemy.StartPosition;
    return gunman && gunman->ShotRange() > 0 && glm::length(way) > 0.01f &&
           !CastRay(enemy.StartPosition + chest, glm::normalize(way), glm::length(way));
}

// 1: he who goes that way doesn't see him.
float Aside(const BaseCharacterController& enemy, const Path& way, Vec3 spot) {
    float nearest = Sight(enemy);
    const float enough = nearest;
    for (std::size_t i = 1; i < way.corners.size(); ++i)
        nearest = std::min(
            nearest, glm::distance(spot, glm::closestPointOnLine(spot, way.corners[i - 1], way.corners[i])));
    return nearest / enough;
}

struct Peace {
    float respite = 1;  // nobody notices or reaches him there
    bool unseen = true; // by guns
    float away = 1;     // another room than that in which he fell
    auto operator<=>(const Peace&) const = default;
};

Peace PeaceAt(Vec3 spot, const std::vector<Other>& others) {
    Peace least;
    for (const auto& [enemy, here, wayBack] : others) {
        least.respite = std::min({least.respite, Respite(enemy, here, spot),
                                  Respite(enemy, enemy.StartPosition, spot), Aside(enemy, wayBack, spot)});
        least.unseen = least.unseen && !InSightOfAGun(enemy, spot);
    }
    return least;
}

} // namespace

// Around the entrance, from which he can go on as he did before. Where the place names none for it and nobody
// is near, he stays.
Vec3 WhereHeWakes(const LocationSettings& place, Vec3 fell) {
    std::vector<Other> others;
    for (const auto& other : place.EnemyBaseControllers)
        if (other && !other->IsDead() && other->object->Tag() == "Enemy") { // not his own turret
            const Vec3 here = other->object->transform.Position();
            others.emplace_back(*other, here, FindPath(here, other->StartPosition));
        }
    const Object* entrance =
        place.ReanimatePosition ? place.ReanimatePosition.Get() : place.PlayerSpawnPosition.Get();
    if (!entrance || (!place.ReanimatePosition && !IsHurtAt(fell) && PeaceAt(fell, others) == Peace()))
        return fell;
    const auto peace = [&](Vec3 spot) {
        constexpr float aRoom = 9; // metres
        Peace there = PeaceAt(spot, others);
        there.away = std::min(1.f, glm::distance(fell, spot) / aRoom);
        return there;
    };
    const Vec3 middle = entrance->transform.Position();
    Vec3 best = middle;
    Peace most = peace(middle);
    for (float radius = 4; radius <= 56 && most != Peace(); radius += radius < 8 ? 2 : 6)
        for (float turn = 0; turn < 360 && most != Peace(); turn += 20) {
            const auto spot = NearestWalkable(middle + FromYaw(turn) * kForward * radius, 1);
            const Path way = spot ? FindPath(middle, *spot) : Path{};
            const bool leads = way.status == PathStatus::Complete
                                   ? way.Length() < 2 * radius // else behind a wall
                                   : spot && Doorway::Between(middle, *spot);
            if (!leads || ThisPlace::LeadsOut(*spot) || IsHurtAt(*spot))
                continue;
            if (const Peace there = peace(*spot); there > most) {
                most = there;
                best = *spot;
            }
        }
    return best;
}

} // namespace game
