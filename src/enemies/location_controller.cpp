#include "enemies/location_controller.hpp"

#include "core/location_name.hpp"
#include "core/travel_state.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "locations/location_saver_loader.hpp"
#include "locations/location_settings.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/screen.hpp"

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
    Screen::SetFrameCap(30);
    if (LocationSaverLoader::Instance && LocationSaverLoader::Instance->Loaded && !SpawnFromTimeline)
        return;
    const DifficultyType difficulty =
        TravelState::Instance ? TravelState::Instance->difficulty : DifficultyType::Easy;
    for (const SpawnSettingsDifficulty& rules : spawnSettingsDifficultyArray)
        if (rules.difficulty == difficulty)
            for (const SpawnSettings& settings : rules.spawnSettingsArray)
                for (int left = Random::Int(settings.enemyCountMin, settings.enemyCountMax + 1); left > 0;
                     --left)
                    if (const auto point = FreePoint(settings))
                        Spawn(settings, *point);
}

Vec3 LocationController::Candidate(const SpawnSettings& settings) const {
    const float r = settings.radius, x = Random::Float(-r, r), z = Random::Float(-r, r);
    return object->transform.Position() + Vec3(x, 0, z);
}

void LocationController::Spawn(const SpawnSettings& settings, Vec3 point) {
    const std::optional<Vec3> ground = NearestWalkable(point, 0.3f);
    Object* made = ground ? Make(settings, *ground) : nullptr;
    if (!made)
        return;
    if (made->Get<EnemyCharacterController>())
        if (auto* movement = made->Get<EnemyMovementController>())
            movement->SearchRange = settings.SearchRange;
    Turn(settings, *made);
    if (const Object* hero = lookToPlayer ? Hero() : nullptr)
        Face(*made, *hero);
    Finish(settings, *made);
}

} // namespace game
