/*
 * Counts noise up to a ceiling and turns it into waves of enemies, and wakes the enemies already
 * there one at a time. IncreasedNoiseLevel is the way in: it raises the level, lets TryCreateWave
 * start the next wave, and at the ceiling has ClearNoise set level and wave count back to zero
 * later. Begin picks up a saved countdown after loading, prepares the enemies it finds and starts
 * the first hunt; a revival starts another through Instance. Level, ceiling, wave count and the
 * end of the countdown are saved together, as each makes sense only with the others.
 */
#include "enemies/noise/noise_controller.hpp"

#include "characters/falling_object.hpp"
#include "core/game_dates.hpp"
#include "core/game_scenes.hpp"
#include "core/the_hero.hpp"
#include "core/this_place.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "enemies/enemy_special_character_controller.hpp"
#include "enemies/survivors/zozezuri_character_controller.hpp"
#include "hero/after_death.hpp"
#include "locations/saved_values.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(NoiseController)

namespace {

// Registered once while the program starts and not per scene, so it looks up Instance at each
// revival and does nothing where there is no controller.
const int revived = AfterDeath::Revived.Add([] {
    constexpr float toLookRound = 10; // seconds
    if (auto* noise = NoiseController::Instance.Get())
        noise->HuntAfter(toLookRound);
});

} // namespace

void NoiseController::OnCreate() {
    Instance = this;
    object->SetTag("Resource"); // else the place would not keep it
}

void NoiseController::OnStart() {
    StartRoutine(Begin());
}

// Enemies are gathered only once the place stands. A countdown that was still running when saved
// is resumed with what is left of it: an end at 1000 read at 950 leaves 50 seconds.
Routine NoiseController::Begin() {
    while (!ThisPlace::Stands())
        co_await NextFrame{};
    if (const int now = GameDates::CurrentDate(); timeClearNoiseLevel > now)
        ClearNoise(std::min(timeClearNoiseLevel - now, TIME_LOOP_WAVE)); // the clock may have been set back
    for (EnemyMovementController* enemy : Enemies())
        SetStartSettingsEnemy(*enemy);
    HuntAfter(0);
}

// Gathers afresh on each call and skips tagged objects without a movement controller. The pointers
// are plain, so whoever waits between frames must turn them into Ref first, as Hunt does.
std::vector<EnemyMovementController*> NoiseController::Enemies() {
    std::vector<EnemyMovementController*> all;
    for (const Object* one : FindTagged("Enemy"))
        if (auto* legs = one->Get<EnemyMovementController>())
            all.push_back(legs);
    return all;
}

// Whoever noise has called brings nothing: else it would pay to be loud. Armed people are there for the loot
// themselves: what they carry stays on them.
void NoiseController::SetStartSettingsEnemy(EnemyMovementController& enemy) {
    // Leaves before any of the steps below, so these get no healing, keep their container and gain
    // no FallingObject.
    if (enemy.object->Get<ZozezuriCharacterController>())
        return;
    if (auto* special = enemy.object->Get<EnemySpecialCharacterController>()) {
        special->StartPeriodicityHealing();
        // From now on SaverLoaderZombie writes where the enemy stands instead of its
        // StartPosition, and leaves out its HitDamage.
        if (special->saverLoaderZombie)
            special->saverLoaderZombie->saveCurrentPosoion = true;
    }
    if (auto* character = enemy.object->Get<EnemyCharacterController>();
        character && character->LootContainer)
        Destroy(character->LootContainer.Get());
    enemy.object->GetOrAdd<FallingObject>();
}

// --- the noise

void NoiseController::IncreasedNoiseLevel(int value) {
    // Finds a neighbour that is not strictly greater: 20, 50, 50 is refused as well as 50, 20. The
    // noise is then not counted at all, since TryCreateWave relies on the order.
    if (std::ranges::adjacent_find(defaultConfigurationWaves, std::greater_equal{},
                                   &WaveData::startOnNoise) != defaultConfigurationWaves.end())
        return Log::Error("Wave`s level noise must be increasing");
    if (noiseLevel < maxNoiseLevel) {
        // At a ceiling of 100, a level of 95 and a noise of 20 give 100. Once there, further noise
        // neither starts a wave nor raises Heard until ClearNoise has run.
        noiseLevel = std::clamp(noiseLevel + value, 0, maxNoiseLevel);
        TryCreateWave();
        Heard();
    }
    // isClearStart lets only the first noise at the ceiling start the countdown; without it each
    // later one would push timeClearNoiseLevel further off and add another timer.
    if (noiseLevel < maxNoiseLevel || isClearStart)
        return;
    // Waves at 20, 50 and 90 bring the ceiling down to 51: the second can still be reached in the
    // next round, the third no longer.
    if (defaultConfigurationWaves.size() > 1)
        maxNoiseLevel = defaultConfigurationWaves[1].startOnNoise + 1;
    timeClearNoiseLevel = GameDates::CurrentDate() + TIME_LOOP_WAVE;
    ClearNoise(TIME_LOOP_WAVE);
}

// Makes the same test as TryCreateWave without changing anything, so it must be kept in step with
// it. The sum is cut at the ceiling just as the real level would be: level 30 and noise 20 call a
// wave that starts at 50.
bool NoiseController::WouldCall(int value) const {
    const auto next = static_cast<std::size_t>(activatedWaves);
    return noiseLevel < maxNoiseLevel && next < defaultConfigurationWaves.size() &&
           std::min(noiseLevel + value, maxNoiseLevel) >= defaultConfigurationWaves[next].startOnNoise;
}

// Level and wave count fall together when the time is up, so the first wave can come again. Until
// then isClearStart stays set; it is not saved, because Begin sets it anew from
// timeClearNoiseLevel.
void NoiseController::ClearNoise(int seconds) {
    isClearStart = true;
    CallLater(
        [this] {
            noiseLevel = activatedWaves = 0;
            isClearStart = false;
        },
        static_cast<float>(seconds));
}

// --- who comes

void NoiseController::TryCreateWave() {
    // The count of waves already started is also the index of the next one. One call starts one
    // wave at most: a leap from 0 to 60 with waves at 20 and 50 starts the first, and the second
    // waits for another noise.
    const auto next = static_cast<std::size_t>(activatedWaves);
    if (next >= defaultConfigurationWaves.size() || noiseLevel < defaultConfigurationWaves[next].startOnNoise)
        return;
    ++activatedWaves;
    RunWave(defaultConfigurationWaves[next]);
}

// Draws a point for each creature anew, so a wave is spread over the points far enough from the
// hero. With no such point, or no hero, nobody comes, yet TryCreateWave has already counted the
// wave.
void NoiseController::RunWave(const WaveData& wave) {
    constexpr float outOfSight = 7.5f; // metres
    std::vector<Vec3> points;
    for (const Ref<Object>& point : pointsSpawn)
        if (point && TheHero::object &&
            glm::distance(point->transform.Position(), TheHero::object->transform.Position()) > outOfSight)
            points.push_back(point->transform.Position());
    if (points.empty())
        return;
    for (const EnemyData& kind : wave.enemies)
        for (int i = 0; i < kind.amount && kind.enemy; ++i) {
            // The upper bound of Random::Int is left out, so the index stays inside the list and
            // the shift runs from -3 to 2 on both axes.
            const Vec3 point =
                points[static_cast<std::size_t>(Random::Int(0, static_cast<int>(points.size())))] +
                Vec3(Random::Int(-3, 3), 0, Random::Int(-3, 3));
            // Falls back to the shifted point itself if nothing walkable lies within 3 of it.
            Object& made = Instantiate(*kind.enemy, NearestWalkable(point, 3).value_or(point),
                                       Quat(1, 0, 0, 0), GameScenes::GetParentOfTag("Enemy"));
            if (auto* legs = made.Get<EnemyMovementController>()) {
                // Hunts from the first moment, so Hunt will pass it over as already awake.
                legs->isHunting = true;
                SetStartSettingsEnemy(*legs);
            }
        }
}

void NoiseController::HuntAfter(float seconds) {
    hunt_.Stop(); // else the hunt before his death would go on at once
    hunt_ = StartRoutine(Hunt(seconds));
}

// Wakes those who are there when the wait ends; who appears later is not in the list. Refs are
// held because enemies may be gone after any of the pauses.
Routine NoiseController::Hunt(float after) {
    co_await Seconds{after};
    const auto all = Enemies();
    std::vector<Ref<EnemyMovementController>> sleeping(all.begin(), all.end());
    std::erase_if(sleeping, [](const Ref<EnemyMovementController>& one) { // armed people go by their own eyes
        return one->object->Get<ZozezuriCharacterController>() != nullptr;
    });
    for (;;) {
        // Runs before each draw, so the one woken last, those roused by something else and those
        // destroyed drop out, and the index below never meets an empty list.
        std::erase_if(sleeping, [](const auto& one) { return !one || one->isHunting; });
        if (sleeping.empty())
            co_return;
        sleeping[static_cast<std::size_t>(Random::Int(0, static_cast<int>(sleeping.size())))]->isHunting =
            true;
        // Gives 5 to 14 seconds. Three sleepers are thus all awake after two pauses, 10 to 28
        // seconds after the first.
        const float pause = static_cast<float>(Random::Int(5, 15));
        co_await Seconds{pause};
    }
}

// --- kept with the place

std::string NoiseController::SavedDataJson() {
    ValuesToSave values;
    values.Add("maxNoiseLevel", maxNoiseLevel);
    values.Add("timeClearNoiseLevel", timeClearNoiseLevel);
    values.Add("noiseLevel", noiseLevel);
    values.Add("activatedWaves", activatedWaves);
    return values.ToJson();
}

void NoiseController::LoadData(const std::string& data) {
    const SavedValues values(data);
    values.Read("maxNoiseLevel", maxNoiseLevel);
    values.Read("timeClearNoiseLevel", timeClearNoiseLevel);
    values.Read("noiseLevel", noiseLevel);
    values.Read("activatedWaves", activatedWaves);
}

} // namespace game
