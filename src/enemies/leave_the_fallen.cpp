// Where the hero fell nothing holds the infected any longer: they drift off, so that he can fetch his things
// with bare hands. Who keeps a post behind a door, or is kept by nobody, stays.
#include "core/game.hpp"
#include "core/game_manager.hpp"
#include "core/player_death.hpp"
#include "core/this_place.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "enemies/saver_loader_zombie.hpp"
#include "enemies/turret_defense_controller.hpp"
#include "hero/dangers.hpp"
#include "inventory/box_trigger.hpp"
#include "locations/location_settings.hpp"
#include "locations/traps/stakes_damage.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>
#include <limits>

namespace game {
using namespace rt;

namespace {

// The way to his body, and his other bodies, in points a metre or two apart.
std::vector<Vec3> WhereHeWillWalk(Vec3 body, const LocationSettings& place) {
    std::vector<Vec3> points{body};
    for (const BoxTrigger* box : FindAll<BoxTrigger>())
        if (box->IsHisBody())
            points.push_back(box->object->transform.Position());
    if (!place.PlayerSpawnPosition)
        return points;
    const Path way = WayPastDangers(place.PlayerSpawnPosition->transform.Position(), body);
    for (std::size_t i = 1; way.status == PathStatus::Complete && i < way.corners.size(); ++i) {
        const Vec3 from = way.corners[i - 1], to = way.corners[i];
        const int steps = 1 + static_cast<int>(glm::distance(from, to) / 2);
        for (int step = 0; step < steps; ++step)
            points.push_back(glm::mix(from, to, static_cast<float>(step) / static_cast<float>(steps)));
    }
    return points;
}

float Nearest(const std::vector<Vec3>& points, Vec3 spot) {
    float nearest = std::numeric_limits<float>::max();
    for (const Vec3 point : points)
        nearest = std::min(nearest, glm::distance(point, spot));
    return nearest;
}

// Whoever is wounded comes for the hero, from wherever he stands.
bool IsWoundedAt(Vec3 spot) {
    constexpr float body = 1; // metres, with some room
    return std::ranges::any_of(OverlapSphere(spot, body),
                               [](const Collider* one) { return one->object->Get<StakesDamage>(); }) ||
           std::ranges::any_of(FindAll<TurretDefenseController>(),
                               [spot](const auto* turret) { return turret->Covers(spot); });
}

// The nearest spot that is far enough from all points; else the farthest from them.
Vec3 NewPost(const std::vector<Vec3>& points, Vec3 post, float enough) {
    Vec3 best = post;
    float room = Nearest(points, post);
    for (float radius = 4; radius <= 32 && room < enough; radius += 4)
        for (float turn = 0; turn < 360 && room < enough; turn += 30) {
            const auto spot = NearestWalkable(post + FromYaw(turn + radius * 7) * kForward * radius, 1);
            if (!spot || Nearest(points, *spot) <= room)
                continue;
            if (const Path way = FindPath(post, *spot);
                way.status != PathStatus::Complete || way.Length() > 2 * radius + 4 || IsWoundedAt(*spot))
                continue;
            best = *spot;
            room = Nearest(points, best);
        }
    return best;
}

void DriftOff(Vec3 body) {
    constexpr float margin = 3; // metres beyond those from which they notice him
    const LocationSettings* place = LocationSettings::Instance.Get();
    if (!place)
        return;
    const std::vector<Vec3> points = WhereHeWillWalk(body, *place);
    for (const auto& one : place->EnemyBaseControllers) {
        const auto* enemy = dynamic_cast<const EnemyCharacterController*>(one.Get());
        const auto* mover = enemy ? enemy->object->Get<EnemyMovementController>() : nullptr;
        const auto* saver = enemy ? enemy->object->Get<SaverLoaderObjectBase>() : nullptr;
        if (!mover || !mover->shouldReturnToStart || !saver || saver->notSave || enemy->IsDead())
            continue;
        if (auto* called = enemy->object->Get<SaverLoaderZombie>())
            called->saveCurrentPosoion = false; // else who came for noise is kept where it stands: beside him
        const float enough = mover->SearchRange + margin;
        if (Nearest(points, one->StartPosition) < enough)
            one->StartPosition = NewPost(points, one->StartPosition, enough);
    }
}

const int drifts = HeroFell.Add(DriftOff);

// Since he fell the place was renewed, and others have come. They don't stand in his way either.
Routine GiveWayToHisThings() {
    for (int frame = 0; frame < 2; ++frame) // until all have come
        co_await NextFrame{};
    const LocationSettings* place = LocationSettings::Instance.Get();
    if (!place || !ThisPlace::Keeps() || ThisPlace::ComesBack())
        co_return;
    for (const BoxTrigger* box : FindAll<BoxTrigger>()) {
        if (!box->IsHisBody())
            continue;
        DriftOff(box->object->transform.Position());
        for (const auto& one : place->EnemyBaseControllers)
            if (auto* legs = one && one->ActiveAndEnabled() ? one->object->Get<NavAgent>() : nullptr;
                legs && glm::distance(one->object->transform.Position(), one->StartPosition) > 1)
                legs->Warp(one->StartPosition);
    }
}

const int renewed = Game::SceneEntered.Add([](const std::string&) {
    if (GameManager::Instance)
        GameManager::Instance->StartRoutine(GiveWayToHisThings());
});

} // namespace

} // namespace game
