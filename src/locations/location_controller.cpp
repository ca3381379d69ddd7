/*
 * Places the hero, then fills the location by the rules for the current difficulty. For each
 * wanted object SpawnSome draws a point, CheckEmptySpawnPoint tests it against colliders and
 * tagged objects, and Spawn makes the object on walkable ground. A location restored from a save
 * is left alone unless SpawnFromTimeline is set. Objects already made count in later checks if
 * they carry one of the tags.
 */
#include "locations/location_controller.hpp"

#include "core/game_manager.hpp"
#include "core/resources_prefabs.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "locations/location_saver_loader.hpp"
#include "locations/location_settings.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/render.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(LocationController)

namespace {

// Further draws after the first point fails, so one object gets up to 101 tests.
constexpr int kRetries = 100;

Object* Hero() {
    const auto players = FindTagged("Player");
    return players.empty() ? nullptr : players.front();
}

} // namespace

void LocationController::OnCreate() {
    if (!GameManager::Instance)
        return;
    for (const SpawnSettingsDifficulty& rules : spawnSettingsDifficultyArray) {
        if (rules.difficulty != GameManager::Instance->difficulty || !rules.PointSpawnHero)
            continue;
        LocationSettings* location = LocationSettings::Instance.Get();
        // When this holds, the location object itself moves 14 along x and the hero is not placed
        // by the rule.
        if (location && location->Arrival(GameManager::Instance->travelTransport))
            location->object->transform.SetPosition(location->object->transform.Position() +
                                                    Vec3(14, 0, 0)); // room for the vehicle
        else if (Object* hero = Hero())
            hero->transform.SetPosition(rules.PointSpawnHero->transform.Position());
    }
}

void LocationController::OnStart() {
    if (GameManager::Instance) {
        // Replaces whatever the list held. Decorations are added because CheckEmptySpawnPoint
        // gives that tag a wider berth.
        tags = GameManager::tags;
        tags.push_back("Decorations");
    }
    if (!Enabled)
        return;
    Screen::SetFrameCap(30);
    // A loaded place already has its contents; spawning again would add to them.
    if (LocationSaverLoader::Instance && LocationSaverLoader::Instance->Loaded && !SpawnFromTimeline)
        return;
    const DifficultyType difficulty =
        GameManager::Instance ? GameManager::Instance->difficulty : DifficultyType::Easy;
    for (const SpawnSettingsDifficulty& rules : spawnSettingsDifficultyArray)
        if (rules.difficulty == difficulty)
            for (const SpawnSettings& settings : rules.spawnSettingsArray)
                SpawnSome(settings);
}

void LocationController::SpawnSome(const SpawnSettings& settings) {
    const Vec3 centre = object->transform.Position();
    const auto nearby = [&] {
        const float r = settings.radius;
        // The two axes are drawn separately, so the area is a square: with radius 10 a corner lies
        // about 14.1 from the centre. Height stays that of the centre.
        const float x = Random::Float(-r, r), z = Random::Float(-r, r);
        return centre + Vec3(x, 0, z);
    };
    // The added 1 lets the maximum itself come up: 2 and 4 give 2, 3 or 4.
    for (int left = Random::Int(settings.enemyCountMin, settings.enemyCountMax + 1); left > 0; --left) {
        Vec3 point = settings.radius == 0 ? centre : nearby();
        bool free = CheckEmptySpawnPoint(point);
        for (int i = 0; i < kRetries && !free; ++i) {
            point = nearby();
            free = CheckEmptySpawnPoint(point);
        }
        // If no draw was free, this object is dropped, so fewer than the drawn count may appear.
        if (free)
            Spawn(settings, point);
    }
}

bool LocationController::CheckEmptySpawnPoint(Vec3 point) const {
    // A collider tagged NotForSpawn within 1 of the point rules it out, whatever the distances
    // below say.
    for (const Collider* near : OverlapSphere(point, 1))
        if (near->object->Tag() == "NotForSpawn")
            return false;
    return std::ranges::none_of(tags, [&](const std::string& tag) {
        // Compared with a squared length, so no root is taken: 3 means about 1.73 metres, and the
        // 9 for decorations means 3 metres.
        const float room = tag == "Decorations" ? spawnDistance * 3 : spawnDistance;
        return std::ranges::any_of(FindTagged(tag), [&](const Object* other) {
            const Vec3 way = other->transform.Position() - point;
            return glm::dot(way, way) < room;
        });
    });
}

void LocationController::Spawn(const SpawnSettings& settings, Vec3 point) {
    Object* parent = nullptr;
    if (!settings.Type.empty()) {
        // Objects of one Type are gathered under a parent of that name, made here if it isn't
        // found.
        parent = FindObject(settings.Type);
        if (!parent)
            parent = &Create(settings.Type);
    }
    // A path wins over the name of the referenced object. Type "A" with path "B" asks for the
    // prefab "A\B".
    const std::string name = !settings.path.empty() ? settings.path
                             : settings.Object      ? settings.Object->Name()
                                                    : "";
    const Object* prefab = ResourcesPrefabs::GetPrefabEnemyByName(settings.Type + "\\" + name);
    // The point may shift slightly to reach walkable ground. With none within reach, or no prefab,
    // nothing is made.
    const std::optional<Vec3> ground = NearestWalkable(point, 0.3f);
    if (!prefab || !ground)
        return;
    Object& made = Instantiate(*prefab, *ground, Quat(1, 0, 0, 0), parent);
    if (auto* enemy = made.Get<EnemyCharacterController>())
        if (auto* movement = dynamic_cast<EnemyMovementController*>(enemy->MovementController()))
            movement->SearchRange = settings.SearchRange;
    if (settings.randomRotate)
        made.transform.SetRotation(FromYaw(Random::Float(0, 360)));
    // Comes after the random turn and so overrides it. Height is left out to keep the object
    // upright, and a hero straight above or below gives no direction to face.
    if (const Object* hero = lookToPlayer ? Hero() : nullptr) {
        const Vec3 way = hero->transform.Position() - *ground;
        if (way.x != 0 || way.z != 0)
            made.transform.SetForward({way.x, 0, way.z});
    }
    // Multiplies the prefab's own scale: a coeffScale of 0.5 gives a factor between 1 and 1.5.
    // Zero leaves the size alone.
    if (settings.coeffScale > 0)
        made.transform.SetLocalScale(made.transform.LocalScale() * Random::Float(1, settings.coeffScale + 1));
    auto* box = made.Get<BoxTrigger>();
    if (box && LocationSaverLoader::Instance) {
        // Marks the box as made at run time and names it by the saver's number, as in "BoxDyn7".
        box->isGenDynamic = true;
        box->SetUniqueName("BoxDyn" + std::to_string(LocationSaverLoader::Instance->numBoxDyn()));
    }
}

} // namespace game
