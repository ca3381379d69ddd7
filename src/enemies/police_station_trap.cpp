/*
 * Springs a trap on the hero: cell doors close, enemies appear and gather at given points, and
 * after a wait the doors open again together with the armoury. OnTriggerEnter does the first part
 * at once and leaves the rest to two timers, MoveEnemies after 7 seconds and Release after
 * TrapWaitTime. enemyControllers carries the creatures from the first step to the second.
 */
#include "enemies/police_station_trap.hpp"

#include "characters/base_movement_controller.hpp"
#include "core/news.hpp"
#include "core/this_place.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/text/locale.hpp"
#include "runtime/text/log.hpp"
#include "sound/audio_settings.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(BarredDoor)
REGISTER_COMPONENT(PoliceStationTrap)

namespace {

// Gives null for an empty list, and also for an entry whose object is gone, so callers test the
// result.
Object* AnyOf(const std::vector<Ref<Object>>& choice) {
    return choice.empty()
               ? nullptr
               : choice[static_cast<std::size_t>(Random::Int(0, static_cast<int>(choice.size())))].Get();
}

} // namespace

void PoliceStationTrap::OnStart() {
    if (TrapLight)
        TrapLight->SetActive(false);
    if (TrapSound)
        AudioSettings::Instance().SetMixerSound(TrapSound.Get());
    // The reward is drawn here at the start, not when the trap opens, so it already lies behind
    // the armoury door.
    const Object* reward = ThisPlace::Keeps() && !ThisPlace::ComesBack() ? AnyOf(Blueprints) : nullptr;
    if (reward && SpawnBlueprintPosition)
        Instantiate(*reward, SpawnBlueprintPosition.Get());
}

void PoliceStationTrap::OnTriggerEnter(Collider& other) {
    // The tag is tested first: an enemy walking in leaves isTriggered alone. The exchange sets the
    // flag and tells its old value in one step, so only the hero's first entry goes on.
    if (other.object->Tag() != "Player" || std::exchange(isTriggered, true))
        return;
    for (const Ref<Animator>& door : CellDoors)
        if (door)
            door->SetTrigger("Close");
    for (const Ref<Object>& point : SpawnPoints)
        if (auto* spawner = point ? point->Get<SpawnController>() : nullptr)
            if (const Object* enemy = spawner->SpawnRandomMonster())
                enemyControllers.emplace_back(enemy->Get<BaseMovementController>());
    Alarm(true);
    News::Urgent(Locale::TextOr("Taun_City/BarsShut", "The bars are shut!"));
    // With the usual 20 seconds the enemies have 13 left to reach the bars before these open.
    CallLater([this] { MoveEnemies(); }, 7);
    CallLater([this] { Release(); }, static_cast<float>(TrapWaitTime));
}

void PoliceStationTrap::MoveEnemies() {
    // Each enemy draws its own goal, and several may draw the same. Those without a movement
    // controller, destroyed or killed in the meantime are passed over.
    for (const Ref<BaseMovementController>& enemy : enemyControllers) {
        const Object* goal = AnyOf(DestinationPoints);
        if (!enemy || !goal || enemy->State == CharacterState::Dead)
            continue;
        if (const auto point = NearestWalkable(goal->transform.Position(), 0.2f))
            enemy->MoveTo(*point, 0.3f);
        else
            Log::Error("Wrong destination point");
    }
}

void PoliceStationTrap::Release() {
    for (const Ref<Animator>& door : CellDoors)
        if (door)
            door->SetTrigger("Open");
    if (auto* door = ArmoryDoor ? ArmoryDoor->Get<Animator>() : nullptr)
        door->SetTrigger("Open");
    Alarm(false);
    News::Urgent(Locale::TextOr("Taun_City/BarsOpen", "The bars are open"));
}

void PoliceStationTrap::Alarm(bool on) {
    if (TrapLight)
        TrapLight->SetActive(on);
    if (TrapSound)
        on ? TrapSound->Play() : TrapSound->Stop();
}

} // namespace game
