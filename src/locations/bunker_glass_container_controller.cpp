/*
 * Runs a glass that is damaged like a creature and holds a herb. On start the saved flags decide
 * which model stands and whether a herb is put in. Damage leads through LoseHealth, and the break
 * in Die shows the breaking model, sets off two delayed calls and frees the herb. The herb's tag
 * and marker tell whether it can be taken, and its PickedUp signal marks the glass as empty for
 * the next visit. The turn of herbs is shared by all glasses.
 */
#include "locations/bunker_glass_container_controller.hpp"

#include "characters/creature_name.hpp"
#include "characters/lose_health.hpp"
#include "characters/resource_controller.hpp"
#include "locations/location_settings.hpp"
#include "locations/pick_up_object.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/scene/optional_part.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(BunkerGlassContainerController)

std::string BunkerGlassContainerController::Name() const {
    return CreatureName(LocalizationNameKey);
}

void BunkerGlassContainerController::OnStart() {
    BaseCharacterController::OnStart();
    if (MovementController()) // without one nobody aims at it
        StartRoutine(StationaryCalculateDistanceToPlayer());
    ContainerInstantiate();
    if (isEmptyContainer || herbTag == "Resource") // a herb that can be taken is saved by itself
        return;
    if (const Object* prefab = ChosingHerb())
        HerbInstantiate(*prefab);
    animator = BreakingState;
}

void BunkerGlassContainerController::ContainerInstantiate() {
    Show(SolidState, !isBroken);
    Show(BrokenState, isBroken);
    // A glass restored as broken never passes through Die, so it has to leave the targets here.
    if (isBroken)
        LeaveTargets();
}

void BunkerGlassContainerController::LeaveTargets() {
    if (LocationSettings::Instance)
        std::erase(LocationSettings::Instance->EnemyBaseControllers, Ref<BaseCharacterController>(this));
    if (ResourceController* marker = GetResourceController())
        marker->SetOff();
}

// A saved name is looked for first, so a restored glass keeps its herb and does not use up a turn.
const Object* BunkerGlassContainerController::ChosingHerb() {
    for (const Ref<Object>& herb : herbPrefabs)
        if (herb && herb->Name() == herbNameChosenPrefab)
            return herb.Get();
    if (herbPrefabs.empty())
        return nullptr;
    // With three prefabs a count of 4 picks index 1, and the count then stands at 5. An empty
    // entry gives no herb and leaves the name empty.
    const Ref<Object>& next = herbPrefabs[count++ % herbPrefabs.size()];
    herbNameChosenPrefab = next ? next->Name() : "";
    return next.Get();
}

void BunkerGlassContainerController::HerbInstantiate(const Object& prefab) {
    Object& herb = Instantiate(prefab, object);
    herb.transform.SetLocal({0, 1.14f, 0}, Quat(1, 0, 0, 0), Vec3(0.4f));
    // The tag is kept in herbTag as well, because that is the field that is saved.
    herb.SetTag(herbTag = "Untagged");
    herbInstantiated = herb;
    // A herb has one component or the other, and both report to the same handler.
    if (auto* leaf = herb.Get<BloodLeadObject>())
        leaf->PickedUp.Add(*this, [this] { HerbIsPickedUp(); });
    if (auto* bush = herb.Get<BushObject>())
        bush->PickedUp.Add(*this, [this] { HerbIsPickedUp(); });
    // A broken glass offers its herb at once; in a whole one the marker stays off until Die.
    if (isBroken)
        EnableHerbToPickUp();
    else if (auto* marker = herb.Get<ResourceController>())
        marker->SetOff();
}

void BunkerGlassContainerController::EnableHerbToPickUp() {
    if (!herbInstantiated)
        return;
    herbInstantiated->SetTag(herbTag = "Resource");
    if (auto* marker = herbInstantiated->Get<ResourceController>()) {
        marker->off = false;
        marker->Marked(true);
    }
}

// From now on OnStart returns before it puts in a herb, so the glass stays empty.
void BunkerGlassContainerController::HerbIsPickedUp() {
    isEmptyContainer = true;
    herbTag = "Untagged";
}

int BunkerGlassContainerController::TakeDamage(const DamageInfo& damageInfo) {
    // A broken glass takes nothing more, so Die is not reached again through damage.
    return isBroken ? 0 : LoseHealth(*this, damageInfo.damage);
}

void BunkerGlassContainerController::Die() {
    // Set before anything else, since IsDead and TakeDamage answer from this flag.
    isBroken = true;
    LeaveTargets();
    if (BreakingState) {
        BreakingState->object->SetActive(true);
        BreakingState->SetTrigger("Dead");
    }
    Show(SolidState, false);
    // The breaking model plays for 1.5 seconds before the broken one replaces it. With the usual
    // delay of 0.6 the sound starts 0.9 seconds before that. Both methods are called by name, so
    // renaming one means changing its string too.
    CallLater("SwapContainer", 1.5f);
    CallLater("BreakSoundStart", soundDelay);
    StopDead();
    EnableHerbToPickUp();
}

void BunkerGlassContainerController::SwapContainer() {
    if (BreakingState)
        BreakingState->object->SetActive(false);
    Show(BrokenState, true);
}

void BunkerGlassContainerController::BreakSoundStart() {
    if (auto* sound = object->GetInChildren<AudioSource>())
        sound->Play();
}

} // namespace game
