/*
 * Places the hero or the location on arrival and then populates the place by the rules for the
 * current difficulty. OnCreate does the placing; OnStart draws a number for each rule and passes
 * free points to Spawn. Bring uses the same rules and the same Spawn later, with stricter demands
 * on the point. Spawn ends each of these paths and returns null when nothing could be made.
 */
#include "enemies/location_controller.hpp"

#include "core/location_name.hpp"
#include "core/resources_prefabs.hpp"
#include "core/this_place.hpp"
#include "core/travel_state.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "locations/location_settings.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(LocationController)

namespace {

Object* Hero() {
    const auto players = FindTagged("Player");
    return players.empty() ? nullptr : players.front();
}

} // namespace

void LocationController::OnCreate() {
    if (!TravelState::Instance)
        return;
    for (const SpawnSettingsDifficulty& rules : spawnSettingsDifficultyArray) {
        if (rules.difficulty != TravelState::Instance->difficulty || !rules.PointSpawnHero)
            continue;
        LocationSettings* location = LocationSettings::Instance.Get();
        // With an arrival for this transport the location itself moves 14 along x and the hero is
        // left alone; otherwise the hero goes to the point of the rules.
        if (location && location->Arrival(TravelState::Instance->travelTransport))
            location->object->transform.SetPosition(location->object->transform.Position() +
                                                    Vec3(14, 0, 0)); // room for the vehicle
        else if (Object* hero = Hero())
            hero->transform.SetPosition(rules.PointSpawnHero->transform.Position());
    }
}

void LocationController::OnStart() {
    FillTags();
    if (!Enabled)
        return;
    cap_.emplace(30);
    // A place that comes back has its creatures already, and filling it again would add to them.
    if (ThisPlace::ComesBack() && !SpawnFromTimeline)
        return;
    // A draw that finds no free point is still used up, so fewer than enemyCountMin may come.
    for (const SpawnSettings* settings : Rules())
        for (int left = Random::Int(settings->enemyCountMin, settings->enemyCountMax + 1); left > 0; --left)
            if (const auto point = FreePoint(*settings))
                Spawn(*settings, *point);
}

// The pointers lead into spawnSettingsDifficultyArray and hold only while that array isn't
// changed. Without a TravelState the rules for Easy apply.
std::vector<const SpawnSettings*> LocationController::Rules() const {
    const DifficultyType difficulty =
        TravelState::Instance ? TravelState::Instance->difficulty : DifficultyType::Easy;
    std::vector<const SpawnSettings*> all;
    for (const SpawnSettingsDifficulty& rules : spawnSettingsDifficultyArray)
        if (rules.difficulty == difficulty)
            for (const SpawnSettings& settings : rules.spawnSettingsArray)
                all.push_back(&settings);
    return all;
}

int LocationController::Bring(const std::string& kind, int count) {
    constexpr float outOfSight = 15; // metres
    const Object* hero = Hero();
    if (!hero)
        return 0;
    const Vec3 from = hero->transform.Position();
    int came = 0;
    for (const SpawnSettings* settings : Rules()) {
        const Object* prefab = ResourcesPrefabs::GetPrefabEnemyByName(TemplatePath(*settings));
        // The kind is read from the prefab, so nothing is made for rules that don't match.
        const auto* creature = prefab ? prefab->Get<LootCharacterController>() : nullptr;
        if (!creature || creature->LocalizationNameKey != kind)
            continue;
        // The count is shared by all matching rules, the tries are not: if three are wanted and
        // the first rule brings two, the next has to bring one, with kTries of its own.
        for (int tries = 0; came < count && tries < kTries; ++tries) {
            const auto point = FreePoint(*settings);
            const auto ground = point ? NearestWalkable(*point, 0.3f) : std::nullopt;
            // The distance is tested before the path, so near points cost no path search.
            if (ground && glm::distance(*ground, from) > outOfSight &&
                FindPath(from, *ground).status == PathStatus::Complete)
                came += Spawn(*settings, *ground) != nullptr;
        }
    }
    return came;
}

Vec3 LocationController::Candidate(const SpawnSettings& settings) const {
    // This is a square, not a circle: with a radius of 10 a corner lies about 14 away.
    const float r = settings.radius, x = Random::Float(-r, r), z = Random::Float(-r, r);
    return object->transform.Position() + Vec3(x, 0, z);
}

Object* LocationController::Spawn(const SpawnSettings& settings, Vec3 point) {
    // OnStart passes points that were not yet put on walkable ground, so the search belongs here,
    // even though Bring has done it before.
    const std::optional<Vec3> ground = NearestWalkable(point, 0.3f);
    Object* made = ground ? Make(settings, *ground) : nullptr;
    if (!made)
        return nullptr;
    if (made->Get<EnemyCharacterController>())
        if (auto* movement = made->Get<EnemyMovementController>())
            movement->SearchRange = settings.SearchRange;
    Turn(settings, *made);
    // Facing the hero comes after Turn, so it has the last word on the direction.
    if (const Object* hero = lookToPlayer ? Hero() : nullptr)
        Face(*made, *hero);
    Finish(settings, *made);
    return made;
}

} // namespace game
