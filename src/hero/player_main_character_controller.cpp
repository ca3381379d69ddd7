#include "hero/player_main_character_controller.hpp"

#include "core/event_manager.hpp"
#include "core/hints_done.hpp"
#include "core/player_state.hpp"
#include "core/the_hero.hpp"
#include "hero/hero_armour.hpp"
#include "hero/hero_arrival.hpp"
#include "hero/hero_tools.hpp"
#include "hero/i_weapon.hpp"
#include "locations/i_interactable.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/scene/world.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(PlayerMainCharacterController)

void PlayerMainCharacterController::OnCreate() {
    if (Instance) {
        Destroy(object);
        return;
    }
    Instance = this;
    Hunted::Instance = this;
    Visitor::Instance = this;
    TheHero::object = object;
    IsArriving = IsInvisibleGenomActive = false;
    currentTransport_ = Transport::None;
    KeepAcrossScenes(*object);
    object->GetOrAdd<Animator>();
    BaseCharacterController::OnCreate();
    movement_ = object->GetOrAdd<PlayerMovementController>();
    tools_ = object->GetOrAdd<HeroTools>();
    armour_ = object->GetOrAdd<HeroArmour>();
    arrival_ = object->GetOrAdd<HeroArrival>();
    PlayerState::Suffers.Add(*this, [this](const Suffering& need) { Suffer(need); });
    Hint_Building_done = kHintBuilding.Get();
    hintFirstCraftDone_ = kHintFirstCraft.Get();
}

void PlayerMainCharacterController::OnStart() {
    BaseCharacterController::OnStart();
    World::Current().sceneLoaded.Add(*this, [this](Scene&, LoadMode) { OnNewSceneLoaded(); });
    takeAllTutorialState = kHintTakeAll.Get();
    AutoHintDone = kHintAuto.Get();
}

void PlayerMainCharacterController::OnEnable() {
    EventManager::StartListening<&PlayerMainCharacterController::TakeAllFromCarEvent>("TakeAllFromCarEvent",
                                                                                      *this);
}
void PlayerMainCharacterController::OnDisable() {
    EventManager::StopListening<&PlayerMainCharacterController::TakeAllFromCarEvent>("TakeAllFromCarEvent",
                                                                                     *this);
}

void PlayerMainCharacterController::OnUpdate() {
    FollowPlayer();
    FollowEquipment();
    if (IsDead() || AutoFlag || IsArriving)
        return;
    FindClosestTargets();
    if (IsMovingToAttack) {
        if (enemyTarget) {
            Attack(AttackFlag, true);
        } else {
            StopMovingToEnemy();
            Movement().Stop();
        }
    }
    if (Movement().isSneaking && HuntingEnemiesCount > 0) {
        Movement().Sneak();
        ShowSpotted();
    }
}

void PlayerMainCharacterController::PlaceAt(Vec3 position, const Object* lookAt) {
    auto* agent = object->Get<NavAgent>();
    if (agent)
        agent->SetEnabled(false);
    const Vec3 place = NearestWalkable(position, 2).value_or(position);
    object->transform.SetPosition(place);
    if (lookAt) {
        const Vec3 way = lookAt->transform.Position() - place;
        if (glm::length(Vec2(way.x, way.z)) > 0.01f)
            object->transform.SetForward({way.x, 0, way.z});
    }
    if (agent)
        agent->SetEnabled(true);
}

void PlayerMainCharacterController::OnNewSceneLoaded() {
    interactionObject = iteractedObject = nullptr;
    interactionTarget = enemyTarget = nullptr;
    enemyTargetCharacterController = nullptr;
    PlayerMovementController& movement = Movement();
    if (!IsArriving) {
        movement.Stop();
        movement.SetIdle();
    }
    IsMovingToAttack = IsMovingToInteract = AttackFlag = InteractionFlag = LockInteractionTarget = false;
    const bool map = ActiveSceneName() == "Locations"; // of the world
    if (InventorySpotlight)
        InventorySpotlight->SetEnabled(map);
    if (map)
        FlashlightState(false, false, 0);
    ResetAttackTriggers();
    Relax();
    animator->SetBool("Attacking", false);
    animator->SetBool("Interacting", false);
    HideInteractionItems();
    HuntingEnemiesCount = 0;
    if (movement.isSneaking)
        movement.Sneak();
    weaponRead_ = false; // the new HUD has to be told all again
    if (followsPlayer_)
        PocketChange();
}

// --- tools

bool PlayerMainCharacterController::CanInteract(IInteractable& interactable,
                                                RequiredInstrument& usingInstrument) const {
    const auto& kinds = interactable.GetRequiredInstruments();
    return !HeroTools::Needed(kinds) || CheckInteractionWithInstruments(kinds, usingInstrument);
}

bool PlayerMainCharacterController::CanInteract(IInteractable& interactable) {
    interactionCheckInstrument = RequiredInstrument::None;
    return CanInteract(interactable, interactionCheckInstrument);
}

bool PlayerMainCharacterController::CheckInteractionWithInstruments(
    const std::vector<RequiredInstrument>& intruments, RequiredInstrument& usingInstrument) const {
    usingInstrument = Tools().Carried(intruments);
    return usingInstrument != RequiredInstrument::None;
}

bool PlayerMainCharacterController::LooseInteractionDurability(IInteractable& interactable) {
    return WearTool(interactable.GetRequiredInstruments(), interactable.GetInstrumentDurabilityChange());
}

bool PlayerMainCharacterController::WearTool(const HeroTools::Kinds& kinds, int amount) {
    const bool broken = Tools().Wear(kinds, amount);
    WeaponChanged(); // it may be the one in his hand
    return broken;
}

void PlayerMainCharacterController::PlayInstrumentEffect() {
    if (interactionObject && CanInteract(*interactionObject))
        Tools().PlayEffect(interactionCheckInstrument, false);
}

void PlayerMainCharacterController::ShowWeapon(bool shown) {
    if (currentWeaponGO)
        currentWeaponGO->SetActive(shown);
}

void PlayerMainCharacterController::CheckArrival() {
    arrival_->CheckArrival();
}
bool PlayerMainCharacterController::ComesFromBunker() const {
    return arrival_->isExitingBunker;
}
void PlayerMainCharacterController::StopArrivePush() {
    arrival_->StopArrivePush();
}
HeroTools& PlayerMainCharacterController::Tools() const {
    return *tools_;
}
void PlayerMainCharacterController::HideInteractionItems() {
    Tools().Hide();
}
HeroArmour& PlayerMainCharacterController::Armour() const {
    return *armour_;
}

} // namespace game
