/*
 * Picks whom the hero would strike and what he would use, and keeps the chosen ones marked.
 * FindClosestTargets runs both searches, each shielded from the other's exceptions. Both clean the
 * lists of the current location, filter and rank what is left, move the mark from the old target
 * to the new one and report the outcome through EnemySeen or WorkSeen. While he is in the midst of
 * a blow or of work, a search may return early and leave its target as it was. AutoFlag changes
 * what counts as usable and in what order it is tried.
 */
#include "characters/resource_controller.hpp"
#include "core/news.hpp"
#include "core/player_death.hpp"
#include "hero/hero_tools.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "items/item_database.hpp"
#include "locations/i_interactable.hpp"
#include "locations/location_settings.hpp"
#include "runtime/text/locale.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game {
using namespace rt;

static void Mark(ResourceController* marker, bool state) {
    if (marker)
        marker->Marked(state);
}

void PlayerMainCharacterController::FindClosestTargets() {
    if (!LocationSettings::Instance)
        return;
    // A broken thing in the place must not keep the hero from all others, nor fill the log.
    const auto guarded = [this](const char* what, void (PlayerMainCharacterController::*search)()) {
        // An exception ends only the search it came from; the other still runs. A failure that
        // repeats with the same text is logged once, as the last text is remembered.
        try {
            (this->*search)();
        } catch (const std::exception& error) {
            if (searchFailure_ != error.what())
                Log::Error("{} cause {}", what, error.what());
            searchFailure_ = error.what();
        }
    };
    guarded("Attack", &PlayerMainCharacterController::FindEnemy);
    guarded("Interaction", &PlayerMainCharacterController::FindInteractable);
}

// --- enemies: who can be hit from here comes first, then the one with the shortest way to him

void PlayerMainCharacterController::DropEnemy() {
    // The mark has to go while the controller is still known; after the reset nobody could find it
    // to clear it.
    if (enemyTargetCharacterController)
        Mark(enemyTargetCharacterController->GetResourceController(), false);
    enemyTarget = nullptr;
    enemyTargetCharacterController = nullptr;
}

void PlayerMainCharacterController::FindEnemy() {
    // A blow under way without AttackFlag keeps its target, so he does not turn to another enemy
    // halfway.
    if (Movement().State == CharacterState::Attacking && !AttackFlag)
        return;
    auto& enemies = LocationSettings::Instance->EnemyBaseControllers;
    // Removes dead and vanished enemies from the location's own list, so the loop below may
    // dereference each entry and its movement controller.
    std::erase_if(enemies, [](auto& enemy) {
        return !enemy || !enemy->MovementController() ||
               enemy->MovementController()->State == CharacterState::Dead;
    });
    BaseCharacterController* closest = nullptr;
    // Pairs compare their first part first, and false comes before true: with a range of 10, an
    // enemy 8 away in a straight line but 20 by path beats one 11 away with a path of 12. Among
    // equals the shorter path decides.
    const auto rank = [this](const BaseCharacterController& enemy) {
        const float straight =
            glm::distance(enemy.object->transform.Position(), object->transform.Position());
        return std::pair(straight >= currentWeaponRange, enemy.DistanceToPlayer);
    };
    for (const auto& listed : enemies) {
        BaseCharacterController& enemy = *listed;
        // At exactly 0 its way is not known yet.
        if (enemy.DistanceToPlayer > targetSearchRange || enemy.DistanceToPlayer == 0 ||
            !enemy.isPathToPlayerAvailable() ||
            std::ranges::find(EnemyTag, enemy.object->Tag()) == EnemyTag.end())
            continue;
        if (!closest || rank(enemy) < rank(*closest))
            closest = &enemy;
    }
    // Also true when nobody is left, so the former enemy loses his mark before the return below.
    if (closest != enemyTargetCharacterController.Get())
        DropEnemy();
    // Measured along the path, and the larger of the two limits counts: a path of 9 is near with a
    // range of 10, but not with a range of 1.25.
    const bool near =
        closest && (closest->DistanceToPlayer < 7.5f || closest->DistanceToPlayer < currentWeaponRange);
    // Told before the return, so that listeners also hear that there is no enemy.
    EnemySeen({closest, near});
    if (!closest)
        return;
    enemyTarget = closest->object;
    enemyTargetCharacterController = closest;
    Mark(closest->GetResourceController(), true);
}

// --- things to use: the nearest that he can reach, has the tool for, and room for what it gives

// A bench or a terminal serves again and again; a plant or a body only once.
static bool Serves(const IInteractable& thing) {
    const InteractionType type = thing.GetInteractionType();
    return type == InteractionType::Interacting || type == InteractionType::InteractingELock ||
           ObjectOf(thing).Tag() == "Bench";
}

// How much lies in a body of his own; 0 in all else.
static std::ptrdiff_t LeftOnHisBody(const Object& thing) {
    const auto* box = thing.Get<BoxTrigger>();
    if (!box || !box->_uniqueName.starts_with(kHisBody))
        return 0;
    const auto& items = box->items();
    // Empty places in the box are null entries and do not count: ten places with seven nulls give
    // 3.
    return std::ssize(items) - std::ranges::count(items, nullptr);
}

void PlayerMainCharacterController::FindInteractable() {
    // The target stays put while he works on it, or is locked or being walked to; otherwise a
    // nearer thing could take its place on the way. Auto play lifts the second rule, not this
    // first one.
    if (Movement().State == CharacterState::Interacting && InteractionFlag)
        return;
    if ((LockInteractionTarget || IsMovingToInteract) && !AutoFlag)
        return;
    // The pointers are good for one search only, so the static list is emptied before it is filled
    // again.
    struct Candidate {
        float distance;
        IInteractable* thing;
        Object* object;
    };
    static std::vector<Candidate> candidates; // kept for its memory
    candidates.clear();
    auto& all = LocationSettings::Instance->Interactables;
    std::erase_if(all, [](auto& thing) { return !thing; });
    const Vec3 here = object->transform.Position();
    for (const auto& listed : all) {
        IInteractable& thing = *listed;
        Object& its = ObjectOf(thing);
        const float distance = glm::distance(here, its.transform.Position());
        if (distance < resourcesSearchRange && its.Active() && MayUse(thing) &&
            std::ranges::find(InteractionTag, its.Tag()) != InteractionTag.end())
            candidates.push_back({distance, &thing, &its});
    }
    // Nearest first is the base order. The regroupings that follow are all stable, so within each
    // group the nearer thing still comes first.
    std::ranges::sort(candidates, {}, &Candidate::distance);
    // Auto play puts what it wishes for in front; with no wish the order by distance stands.
    if (const Wish wished = AutoFlag ? Wished() : Wish())
        std::ranges::stable_partition(candidates, [&](const Candidate& one) { return wished(*one.thing); });
    else if (!AutoFlag) { // of what lies at hand, what he is breaking open, and what can be used for more
        // The later call ends up further forward. With a plant, a bench and the thing begun in
        // that order, all at hand, the first call gives bench, plant, begun, the second begun,
        // bench, plant.
        const auto bringForward = [this](const auto& which) {
            std::ranges::stable_partition(
                candidates, [&](const Candidate& one) { return which(one) && IsAtHand(*one.thing); });
        };
        bringForward([](const Candidate& one) { return Serves(*one.thing); });
        bringForward([this](const Candidate& one) { return one.object == begun_.Get(); });
    }

    if (!candidates.empty() && LeftOnHisBody(*candidates.front().object) > 0) { // of a heap, the fullest
        constexpr float heap = 3;                                               // metres from the nearest
        // With the nearest body at 2 the reach is 5: a body at 4 holding 8 items goes before the
        // nearest with 3, while one at 6 holding 20 counts as 0 and stays behind. All that count 0
        // keep their order.
        const float reach = candidates.front().distance + heap;
        std::ranges::stable_sort(candidates, std::greater(), [reach](const Candidate& one) {
            return one.distance < reach ? LeftOnHisBody(*one.object) : 0;
        });
    }

    // Kept so that the mark can be taken off it below, once it is known whether the target has
    // changed.
    const Ref<Object> former = interactionTarget;
    interactionTarget = nullptr;
    noRoomForIt_ = false;
    if (!candidates.empty())
        candidates.front().thing->ResetInventoryCheck();
    // The first that suits wins, so the order above decides, and the search for a way is spared
    // for everything behind it.
    for (const Candidate& candidate : candidates) {
        if (!Suits(*candidate.thing))
            continue;
        interactionTarget = candidate.object;
        break;
    }
    // The former target may be gone by now, hence the test of the reference before it is touched.
    if (former && former != interactionTarget)
        if (auto* thing = former->Get<IInteractable>())
            Mark(thing->GetResourceController(), false);
    if (interactionTarget)
        Mark(interactionTarget->Get<IInteractable>()->GetResourceController(), true);
    ShowInteractionIcon();
}

// By himself he only gathers.
bool PlayerMainCharacterController::MayUse(IInteractable& interactable) const {
    const InteractionType type = interactable.GetInteractionType();
    if (!interactable.Offered())
        return false;
    return !AutoFlag || type == InteractionType::PickUp || type == InteractionType::Mining ||
           type == InteractionType::Felling;
}

void PlayerMainCharacterController::ReportFullBag() {
    // Only the first call speaks and ends auto play; while inventoryIsFull stands, the others
    // return here, or the message would come with every search.
    if (std::exchange(inventoryIsFull, true))
        return;
    Log::Info("Inventory is full");
    News::Urgent(Locale::TextOr("Inventory_Popup/IsFull_Inventories", "Your bag is full"));
    AutoEnded("Inventory full");
}

bool PlayerMainCharacterController::Suits(IInteractable& interactable) {
    // In auto play, room is asked before anything else, so one thing that does not fit ends it,
    // even if he could not have used that thing.
    if (AutoFlag && !interactable.CheckInventory()) {
        ReportFullBag();
        return false;
    }
    if (!interactable.CanInteract() || !CanInteract(interactable))
        return false;
    // Room comes before the way, so noRoomForIt_ also notes things whose way was not looked for.
    // It gathers over all candidates tried in one search, which resets it beforehand.
    const bool room = interactable.CheckInventory();
    noRoomForIt_ |= !room;
    return room && Reaches(interactable);
}

bool PlayerMainCharacterController::Reaches(const IInteractable& interactable) const {
    // Demanded by StandsAt but not used here. If he already stands at the thing, no way is looked
    // for.
    Object* lookAt = nullptr;
    return StandsAt(interactable, lookAt) || WayTo(interactable);
}

bool PlayerMainCharacterController::IsAtHand(const IInteractable& interactable) const {
    // Measured to the thing's object point, not to its origin as in the sorting by distance.
    // Exactly the maximum still counts as at hand.
    return glm::distance(interactable.GetObjectPoint().Position(), object->transform.Position()) <=
           interactable.GetMaximumInteractionDistance();
}

void PlayerMainCharacterController::ShowInteractionIcon() {
    // Stays empty without a target or with one too far off, and is passed on all the same, so that
    // an old icon disappears. At hand, the picture of the tool goes before that of the thing.
    Asset<Sprite> icon;
    if (interactionTarget) {
        auto& thing = *interactionTarget->Get<IInteractable>();
        if (IsAtHand(thing)) {
            const Instrument* tool = Tools().Find(interactionCheckInstrument);
            icon = tool ? ItemManager::database()[tool->InstrumentBase].icon : thing.GetInteractionIcon();
        }
    }
    WorkSeen(icon);
}

void PlayerMainCharacterController::DeselectAllObjects() {
    if (!LocationSettings::Instance)
        return;
    // Only the marks go; interactionTarget is kept, and the next full search marks its target
    // again.
    auto& all = LocationSettings::Instance->Interactables;
    std::erase_if(all, [](auto& thing) { return !thing; });
    for (const auto& thing : all)
        Mark(thing->GetResourceController(), false);
}

} // namespace game
