/*
 * Sends creatures out of a portal when the hero steps into its volume. OnTriggerEnter decides
 * whether it may begin and starts SpawningByTrigger, which goes through the rules and, for a
 * teleport, plays TeleporEffect before each creature. The length of the sound sets the pace: the
 * wait, the smoke and the light all go by SoundSeconds. A stored flag remembers that something
 * came out, until ClearKey.
 */
#include "enemies/spawn_enemy_portal.hpp"

#include "core/player_prefs_x.hpp"
#include "core/player_state.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/math/random.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(SpawnEnemyPortal)

std::string SpawnEnemyPortal::Key() const {
    // Built from the object's name alone, so portals of the same name share one flag.
    return object->Name() + "_spawnTrigger";
}

void SpawnEnemyPortal::ClearKey() {
    PlayerPrefsX::SetBool(Key(), false);
}

float SpawnEnemyPortal::SoundSeconds() const {
    // Without a sound it is 0, so the waits and timers built on it take no time.
    return sound ? SoundLength(sound->sound.Get()) : 0;
}

void SpawnEnemyPortal::OnCreate() {
    if (!PlayerState::Instance || !isTeleportSpawn)
        return;
    // Adds to the effects already listed, including those on inactive children.
    if (parentTeleportSmokeEffect)
        for (Particles* smoke : parentTeleportSmokeEffect->GetAllInChildren<Particles>(true))
            teleportSmokeEffect.emplace_back(smoke);
    if (teleportSmokeEffect.empty())
        Log::Error("No ParticleSystem found");
}

void SpawnEnemyPortal::OnStart() {
    FillTags();
    cap_.emplace(30);
}

// Nobody new comes out at a hero who fetches them with bare hands.
static bool HisThingsWait() {
    return std::ranges::any_of(FindAll<BoxTrigger>(),
                               [](const BoxTrigger* box) { return box->IsHisBody() && box->firstCheck; });
}

void SpawnEnemyPortal::OnTriggerEnter(Collider& other) {
    const auto now = static_cast<float>(Time().now);
    // A time of 0 means it has not run yet. After that, more than rangeTriggerActivate seconds
    // must have passed since the last start.
    if (other.object->Tag() == "Player" && (rodaSponTime == 0 || now - rodaSponTime > rangeTriggerActivate) &&
        !HisThingsWait())
        StartRoutine(SpawningByTrigger());
}

Routine SpawnEnemyPortal::SpawningByTrigger() {
    // Noted before the first wait, so that stepping out and in again during the delay does not
    // start a second run.
    rodaSponTime = static_cast<float>(Time().now);
    co_await Seconds{spawnDelay};
    for (std::size_t entry = 0; entry < spawnSettingsDifficultyArray.size(); ++entry) {
        // No more creatures than the entry has rules: 5 wanted and 3 rules give 3. An empty entry
        // gives 0, so the draw below never meets an empty list. The member itself is lowered and
        // keeps the smaller number.
        spawnEnemySum = std::min(
            spawnEnemySum, static_cast<int>(spawnSettingsDifficultyArray[entry].spawnSettingsArray.size()));
        for (int i = 0; i < spawnEnemySum; ++i) {
            const auto& choice = spawnSettingsDifficultyArray[entry].spawnSettingsArray;
            // Held as a copy, because the routine sleeps between the draw and its use.
            const SpawnSettings settings =
                choice[static_cast<std::size_t>(Random::Int(0, static_cast<int>(choice.size())))];
            Vec3 spawnPosition = object->transform.Position();
            if (isTeleportSpawn) {
                TeleporEffect();
                // The creature appears only when the sound has had its length.
                co_await Seconds{SoundSeconds()};
            }
            // With radius 0 it stands in the portal itself. Otherwise a free point is needed;
            // without one this creature is left out, but the pause still follows.
            if (settings.radius == 0 || WhenRadiusNotZero(settings, spawnPosition))
                Spawn(settings, spawnPosition);
            if (portalRing)
                portalRing->Stop();
            co_await Seconds{spawnDelay};
        }
    }
}

// Leaves spawnPosition untouched when there is no room, and says so by returning false.
bool SpawnEnemyPortal::WhenRadiusNotZero(const SpawnSettings& settings, Vec3& spawnPosition) const {
    const auto found = FreePoint(settings);
    if (found)
        spawnPosition = *found;
    return found.has_value();
}

void SpawnEnemyPortal::Spawn(const SpawnSettings& settings, Vec3 point) {
    Object* made = Make(settings, point);
    if (!made) {
        Log::Error("Resource {} not exitst", TemplatePath(settings));
        return;
    }
    const auto players = FindTagged("Player");
    // LookAt goes before the hero; with neither, the creature is not faced anywhere.
    if (const Object* goal = LookAt ? LookAt.Get() : players.empty() ? nullptr : players.front())
        Face(*made, *goal);
    Turn(settings, *made);
    if (auto* movement = made->Get<EnemyMovementController>())
        movement->SearchRange = settings.SearchRange;
    Finish(settings, *made);
    // Reached only when a creature was really made, as a failed one returns above.
    PlayerPrefsX::SetBool(Key(), true);
}

void SpawnEnemyPortal::TeleporEffect() {
    // Without a sound there is no length to time the rest by, so ring, smoke and light are left
    // out too.
    if (!sound) {
        Log::Error("No Audiosourse found");
        return;
    }
    if (portalRing)
        portalRing->Play();
    for (const auto& smoke : teleportSmokeEffect)
        if (smoke)
            smoke->Play();
    CallLater([this] { StopSmoke(); }, SoundSeconds());
    if (ActiveSceneName() == "bunker_03_floor1") // the hero has just come out of it there
        CallLater(
            [this] {
                // Asked again because the source may be gone after the half second.
                if (sound)
                    sound->Play();
            },
            0.5f);
    else
        sound->Play();
    StartRoutine(Shine());
}

void SpawnEnemyPortal::StopSmoke() {
    if (portalRing)
        portalRing->Stop();
    for (const auto& smoke : teleportSmokeEffect)
        if (smoke)
            smoke->Stop();
}

// Brightens during the first half of the sound and dims during the second: 4 seconds give 2 up and
// 2 down. Each half begins at the intensity found then, so there is no jump. With a length of 0
// the inner loop is never entered, and so nothing is divided by 0.
Routine SpawnEnemyPortal::Shine() {
    const float half = SoundSeconds() / 2;
    for (const float goal : {maxIntensity, minIntensity}) {
        const float from = lightEffect ? lightEffect->intensity : 0;
        for (float passed = 0; passed < half && lightEffect;) {
            passed += Time().delta;
            lightEffect->intensity = glm::mix(from, goal, std::min(passed / half, 1.f));
            co_await NextFrame{};
        }
    }
}

} // namespace game
