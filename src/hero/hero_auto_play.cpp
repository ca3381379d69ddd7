// He works a place by himself: fights who comes close, gathers all he can reach and carry.
#include "core/hints.hpp"
#include "core/news.hpp"
#include "hero/player_main_character_controller.hpp"
#include "locations/i_interactable.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

namespace {

constexpr float kSearchAll = 500, kEnemyRange = 7.5f, kResourceRange = 10; // metres
constexpr float kLongestWayToFight = 12;
constexpr float kBadlyHurt = 0.5f; // of his health

} // namespace

void PlayerMainCharacterController::Auto() {
    PlayerMovementController& movement = Movement();
    inventoryIsFull = false;
    if (AutoFlag) {
        DisableAuto();
        movement.Stop();
        IsMovingToInteract = IsMovingToAttack = false;
    } else if (!IsArriving && movement.State == CharacterState::Idle) {
        StartAuto();
    }
    if (!AutoHintDone && AutoHintShown) {
        Hints::Followed(Hint::Auto);
        AutoHintDone = true;
    }
}

void PlayerMainCharacterController::StartAuto() {
    if (Movement().isSneaking)
        Movement().Sneak();
    if (interactionObject)
        interactionObject->BrakeInteraction();
    AutoFlag = true;
    autoHealth_ = Health;
    const Wish wished = Wished();
    autoWished_ = static_cast<bool>(wished);
    targetSearchRange = resourcesSearchRange = kSearchAll;
    FindClosestTargets();
    if (wished && !(interactionTarget && wished(*interactionTarget->Get<IInteractable>())))
        if (const std::string lacks = LacksToolFor(wished); !lacks.empty()) {
            News::Urgent(lacks);
            autoWished_ = false; // he gathers all the rest
        }
    autoRoutine_.Stop();
    autoRoutine_ = StartRoutine(AutoRoutine());
    Screen::NeverSleep(true);
}

void PlayerMainCharacterController::DisableAuto() {
    if (std::exchange(AutoFlag, false))
        Screen::NeverSleep(false);
    AttackFlag = InteractionFlag = false;
    targetSearchRange = kEnemyRange;
    resourcesSearchRange = kResourceRange;
}

Routine PlayerMainCharacterController::AutoRoutine() {
    while (AutoFlag) {
        AutoStep();
        co_await NextFrame{};
    }
}

bool PlayerMainCharacterController::MustFight() const {
    const float straight = glm::distance(enemyTarget->transform.Position(), object->transform.Position());
    return HuntingEnemiesCount > 0 && (straight < kEnemyRange || straight < currentWeaponRange) &&
           enemyTargetCharacterController->DistanceToPlayer < kLongestWayToFight;
}

// He defends himself, but doesn't walk on into the next fight. Who began hurt has chosen so.
bool PlayerMainCharacterController::TooHurtToGoOn() const {
    return HuntingEnemiesCount == 0 && Health < autoHealth_ &&
           static_cast<float>(Health) < kBadlyHurt * static_cast<float>(StartHealth);
}

void PlayerMainCharacterController::AutoStep() {
    if (TooHurtToGoOn()) {
        News::Urgent(
            Locale::TextOr("EventShowMessage/Message_TooHurt", "I'm too badly hurt to go on by myself"));
        AutoEnded("Badly hurt");
        DisableAuto();
        return Movement().Stop();
    }
    if (autoWished_ && !Wished()) { // pressed again, he goes on with all the rest
        News::Urgent(Locale::TextOr("HUD/GoalGathered", "That is all I need for now"));
        AutoEnded("Goal gathered");
        DisableAuto();
        return;
    }
    FindClosestTargets();
    if (const Wish wished = autoWished_ && interactionTarget ? Wished() : Wish();
        wished && !wished(*interactionTarget->Get<IInteractable>()))
        if (const std::string lacks = LacksToolFor(wished); !lacks.empty()) {
            News::Urgent(lacks); // pressed again, he goes on with all the rest
            AutoEnded("Tool missing");
            DisableAuto();
            return Movement().Stop();
        }
    const bool enemy = enemyTarget && enemyTargetCharacterController;
    if (enemy && (!interactionTarget || MustFight())) {
        Attack(true, false);
    } else if (interactionTarget) {
        if (!attackPrepare_)
            Interact();
    } else if (!InteractionFlag && !AttackFlag) {
        const Wish wished = Wished();
        const std::string lacks = wished ? LacksToolFor(wished) : "";
        News::Urgent(lacks.empty()
                         ? Locale::TextOr("EventShowMessage/Message_ThatIsForNow", "That's all for now")
                         : lacks);
        AutoEnded("Location empty");
        DisableAuto();
    }
}

} // namespace game
