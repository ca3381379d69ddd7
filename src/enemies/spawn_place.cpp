/*
 * Finds free ground for a new object, builds it from a template and gives it direction, size and,
 * for a box, a name. The steps are there for derived classes to chain: FillTags before FreePoint,
 * since the distance check reads tags, then Make, whose result may be null, and Turn, Face or
 * Finish on what it made.
 */
#include "enemies/spawn_place.hpp"

#include "characters/base_character_controller.hpp"
#include "core/game_scenes.hpp"
#include "core/player_state.hpp"
#include "core/resources_prefabs.hpp"
#include "inventory/box_trigger.hpp"
#include "locations/location_saver_loader.hpp"
#include "runtime/math/random.hpp"
#include "runtime/physics/physics.hpp"

#include <algorithm>

namespace game {
using namespace rt;

void SpawnPlace::FillTags() {
    if (!PlayerState::Instance)
        return;
    tags = GameScenes::tags;
    tags.push_back("Decorations");
}

// A thing that hangs below a character doesn't block a place, but the character's own object does.
static bool LiesOnABody(const Object& thing) { // over which one can step
    const auto* body = thing.GetInParents<BaseCharacterController>();
    return body && body->object != &thing;
}

// No collider tagged NotForSpawn may touch a sphere of radius 1, and nothing with a listed tag may
// be too near. The limits are compared with squared distances: 3 keeps about 1.73 m free, and 9 by
// decorations keeps 3 m.
bool SpawnPlace::CheckEmptySpawnPoint(Vec3 point) const {
    for (const Collider* near : OverlapSphere(point, 1))
        if (near->object->Tag() == "NotForSpawn")
            return false;
    return std::ranges::none_of(tags, [&](const std::string& tag) {
        const float room = tag == "Decorations" ? spawnDistance * 3 : spawnDistance;
        return std::ranges::any_of(FindTagged(tag), [&](const Object* other) {
            const Vec3 way = other->transform.Position() - point;
            return glm::dot(way, way) < room && !LiesOnABody(*other);
        });
    });
}

Vec3 SpawnPlace::Candidate(const SpawnSettings& settings) const {
    const float r = settings.radius, x = Random::Float(-r, r), z = Random::Float(-r, r);
    const Vec3 own = object->transform.Position();
    return own + Vec3(x, own.y, z);
}

std::optional<Vec3> SpawnPlace::FreePoint(const SpawnSettings& settings) const {
    Vec3 point = settings.radius == 0 ? object->transform.Position() : Candidate(settings);
    // At most 101 points are tested, the first and 100 replacements, so a crowded place gives
    // nullopt instead of an endless search.
    for (int tries = 0; !CheckEmptySpawnPoint(point); ++tries) {
        if (tries == kTries)
            return std::nullopt;
        point = Candidate(settings);
    }
    return point;
}

std::string SpawnPlace::TemplatePath(const SpawnSettings& settings) {
    // The path wins over the template's name: Type "Enemy" with path "Wolf" gives "Enemy\Wolf".
    const std::string name = !settings.path.empty() ? settings.path
                             : settings.Object      ? settings.Object->Name()
                                                    : "";
    return settings.Type + "\\" + name;
}

Object* SpawnPlace::Make(const SpawnSettings& settings, Vec3 point) {
    const Object* prefab = ResourcesPrefabs::GetPrefabEnemyByName(TemplatePath(settings));
    return prefab ? &Instantiate(*prefab, point, Quat(1, 0, 0, 0), GameScenes::GetParentOfTag(settings.Type))
                  : nullptr;
}

void SpawnPlace::Face(Object& who, const Object& goal) {
    const Vec3 way = goal.transform.Position() - who.transform.Position();
    // A goal straight above or below leaves no level direction to turn to, so the old one stays.
    if (way.x != 0 || way.z != 0)
        who.transform.SetForward({way.x, 0, way.z});
}

void SpawnPlace::Turn(const SpawnSettings& settings, Object& made) {
    if (settings.randomRotate)
        made.transform.Turn(kUp, Random::Float(0, 360));
}

void SpawnPlace::Finish(const SpawnSettings& settings, Object& made) {
    // A coeffScale of 0.5 multiplies the size by 1 to 1.5, and 0 leaves it alone.
    if (settings.coeffScale > 0)
        made.transform.SetLocalScale(made.transform.LocalScale() * Random::Float(1, settings.coeffScale + 1));
    auto* box = made.Get<BoxTrigger>();
    if (box && LocationSaverLoader::Instance) {
        box->isGenDynamic = true;
        box->SetUniqueName("BoxDyn" + std::to_string(LocationSaverLoader::Instance->numBoxDyn()));
    }
}

} // namespace game
