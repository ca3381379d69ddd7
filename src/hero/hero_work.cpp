/*
 * Turns a press of the button into work: the hero walks to his target if he must, a clip for that
 * kind of work starts, and the clips report back through Hit, AttackCompleted and
 * PickUpOrInteractionCompleted. InteractWith is the way in for Interact and Use; it either gives
 * up, starts a walk, or ends in Begin. What the button asks for is kept in state_, which decides
 * after each stroke whether he goes on. The tool in interactionCheckInstrument is whatever the
 * latest test found, so it has to be tested again before it is relied upon.
 */
#include "hero/hero_work.hpp"

#include "characters/hunted.hpp"
#include "core/game_scenes.hpp"
#include "core/hints.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "core/stored_value.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/hero_fight.hpp"
#include "hero/hero_tools.hpp"
#include "hero/hero_weapon.hpp"
#include "hero/player_movement_controller.hpp"
#include "items/full_bag.hpp"
#include "items/inventory_manager.hpp"
#include "locations/container_object.hpp"
#include "locations/visitor.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(HeroWork)

static constexpr const char* kCompleted = "PickUpOrInteractionCompleted";

// Stored once the hint in AttackCompleted has been given, so that it isn't given again.
static constexpr StoredValue<bool> kKnowsToHold{"KnowsToHold"};

static void Tell(const char* term, const char* otherwise) {
    News::Urgent(Locale::TextOr(term, otherwise));
}

void HeroWork::OnCreate() {
    PlayerMovementController::Steered.Add(*this, [this] {
        StopMovingToInteractable();
        if (tapped_)
            SetInteractionFlag(false);
    });
    PlayerMovementController::Stirred.Add(*this, [this] {
        // Work begun by a tap has no button whose release could end it, so moving does. Working
        // becomes LetGo here and Rests in LeaveTarget; with a held button it goes straight to
        // Held.
        if (tapped_)
            SetInteractionFlag(false);
        LeaveTarget();
        hasJustUsed_ = false;
        if (interactionObject)
            interactionObject->BrakeInteraction();
    });
}

bool HeroWork::ByHimself() const {
    return object->Get<HeroAutoPlay>()->AutoFlag();
}

// --- the button

void HeroWork::SetInteractionFlag(bool value) {
    // Letting go of Working gives LetGo, which keeps the target until the stroke ends; letting go
    // of Held gives Rests. A walk is left as it is, whichever value comes in.
    if (!value && InteractionFlag())
        state_ = LockInteractionTarget() ? State::LetGo : State::Rests;
    else if (value && !IsMovingToInteract())
        state_ = LockInteractionTarget() ? State::Working : State::Held;
}

void HeroWork::LeaveTarget() {
    // Frees the target but remembers the button: Working becomes Held, LetGo becomes Rests, and
    // the other states stay.
    if (LockInteractionTarget())
        state_ = InteractionFlag() ? State::Held : State::Rests;
}

void HeroWork::Interact() {
    InteractWith({});
}

void HeroWork::InteractWith(Ref<Object> sentTo) {
    if (sentTo)
        interactionTarget = sentTo; // the search has gone on since
    auto& movement = *object->Get<PlayerMovementController>();
    auto& fight = *object->Get<HeroFight>();
    tapped_ = tapped_ && IsMovingToInteract(); // else it is the button
    movement.EndStroke();
    // LetGo becomes Working again, so AttackCompleted lets the clip run on. The return below keeps
    // a second clip from being started over the first.
    if (movement.State == CharacterState::Interacting)
        SetInteractionFlag(true); // pressed anew in the middle of a stroke: goes on
    if (Visitor::IsArriving || movement.State == CharacterState::Interacting || movement.IsDead())
        return;
    if (!interactionTarget) {
        StopMovingToInteractable();
        state_ = State::Rests;
        return News::Urgent(WhyNothingToUse());
    }
    if (movement.isSneaking)
        movement.Sneak();
    // The order is tried again after 0.1 seconds, and again after that for as long as the blow
    // lasts. Clearing usesAfterBlow_ in the meantime drops it.
    if (movement.State == CharacterState::Attacking) { // first he ends the blow
        constexpr float soon = 0.1f;                   // seconds
        fight.StopAttack();
        fight.StopMovingToEnemy();
        usesAfterBlow_ = true;
        pressedBriefly_ = false;
        return CallLater(
            [this, sentTo] {
                // Both are read before InteractWith, which may overwrite them: it drops tapped_
                // unless he is walking, and clears pressedBriefly_ if the blow still isn't over.
                // StopInteract then notes the release again for the next try.
                const bool once = std::exchange(pressedBriefly_, false), tapped = tapped_;
                if (std::exchange(usesAfterBlow_, false)) {
                    InteractWith(sentTo);
                    tapped_ = tapped;
                }
                if (once)
                    StopInteract();
            },
            soon);
    }
    if (auto* searched = dynamic_cast<ContainerObject*>(interactionObject.Get());
        searched && searched->Searching()) {
        if (searched->object == interactionTarget.Get())
            return; // pressed anew meanwhile: it wouldn't end sooner
        // He turns to something else, so the search is ended while interactionObject still points
        // to it.
        searched->BrakeInteraction();
    }
    fight.StopMovingToEnemy();
    interactionObject = interactionTarget->Get<IInteractable>();
    if (!interactionObject || !interactionObject->CanInteract())
        return StopMovingToInteractable();
    IInteractable& thing = *interactionObject;
    thing.ResetInventoryCheck();
    if (!thing.CheckInventory()) { // told before he walks there in vain
        StopMovingToInteractable();
        state_ = State::Rests;
        return News::Urgent(FullBagText());
    }
    Object* lookAt = nullptr;
    if (!StandsAt(thing, lookAt) || HasASaferPlace(thing)) {
        // A press while he is already on his way doesn't start the walk anew. If he has come to a
        // standstill, a new way is looked for.
        const bool walks = IsMovingToInteract() && movement.State == CharacterState::Moving;
        if (walks && glm::length(object->Get<NavAgent>()->Velocity()) > 0)
            return;
        StopMovingToInteractable();
        state_ = State::Rests;
        if (const auto way = WayTo(thing))
            Walk(*way);
        // Covers both failures, no way found and a walk that didn't begin: the state was set to
        // Rests above, and only Walk can have changed it since.
        if (!IsMovingToInteract())
            Tell("HUD/NoWayThere", "I can't get there");
        return;
    }
    // Read before the state is overwritten. A press let go on the way arrives as ComingForOne and
    // becomes LetGo, so AttackCompleted ends the work after one stroke; by himself he works on.
    const bool once = state_ == State::ComingForOne && !ByHimself();
    StopMovingToInteractable();
    movement.Stop();
    state_ = once ? State::LetGo : State::Working;
    iteractedObject = thing;
    Begin(thing, lookAt);
}

bool HeroWork::TakesBlows(InteractionType type) {
    return type == InteractionType::Felling || type == InteractionType::Mining ||
           type == InteractionType::WreckingInterior || type == InteractionType::WreckingWalls;
}

void HeroWork::Use(IInteractable& interactable) {
    object->Get<HeroAutoPlay>()->DisableAuto();
    DeselectAllObjects();
    StopMovingToInteractable();
    InteractWith(ObjectOf(interactable));
    // Set after InteractWith, which clears it unless he is walking. A tree stays Coming or Working
    // without a button; for a bench the release follows at once, so Coming becomes ComingForOne
    // and he uses it once.
    tapped_ = TakesBlows(interactable.GetInteractionType());
    if (!tapped_)
        StopInteract();
}

void HeroWork::StopInteract() {
    // A release during a blow comes before the work has begun, so it is kept for the delayed call.
    pressedBriefly_ = usesAfterBlow_;
    if (IsMovingToInteract())
        state_ = State::ComingForOne;
    SetInteractionFlag(false);
}

// A cupboard that is forced open is then searched, by the same press, unless its noise has called somebody.
void HeroWork::SearchWhatHeBroke() {
    if (ByHimself() || object->Get<Hunted>()->HuntingEnemiesCount > 0)
        return;
    // Needs the state that AttackCompleted left at Rests, as a locked target would stop the search
    // from choosing anew. Inviting favours what lies within kWithin of begun_.
    FindInteractable();
    const auto* within = interactionTarget ? interactionTarget->Get<ContainerObject>() : nullptr;
    if (!within || !begun_ ||
        glm::distance(begun_->transform.Position(), interactionTarget->transform.Position()) > kWithin)
        return;
    // A press and its release: one use, even if he has to walk there first.
    Interact();
    StopInteract();
}

void HeroWork::StopAll() {
    // Has to come before the references are cleared below.
    if (interactionObject)
        interactionObject->BrakeInteraction();
    CancelCalls();
    StopMovingToInteractable();
    state_ = State::Rests;
    DeselectAllObjects();
    interactionTarget = nullptr;
    interactionObject = iteractedObject = nullptr;
    object->Get<HeroTools>()->HideInteractionItems();
    object->Get<HeroWeapon>()->Show(true);
    if (auto* animator = object->Get<Animator>())
        animator->SetBool("Interacting", false);
}

void HeroWork::BreakOff() {
    // LetGo isn't listed, as such work ends with its stroke anyway. Blows are let go and finish
    // their stroke, while a search stops at once.
    if ((IsMovingToInteract() || InteractionFlag()) && interactionObject &&
        TakesBlows(interactionObject->GetInteractionType())) {
        StopMovingToInteractable(); // he goes there all the same
        return StopInteract();
    }
    if (StopSearching())
        Tell("HUD/SearchBroken", "I can't search while I'm being hurt!");
}

bool HeroWork::StopSearching() {
    const auto* searched = dynamic_cast<ContainerObject*>(interactionObject.Get());
    if (!searched || !searched->Searching())
        return false;
    interactionObject->BrakeInteraction();
    // Tidies up as after a finished use, so the state and the animator don't stay in the search.
    PickUpOrInteractionCompleted();
    return true;
}

// --- doing it

const char* HeroWork::WreckingTrigger(bool interior) const {
    // Goes by the latest test, so CanInteract must have run for this very thing. Null means that
    // there is no clip: a wall without a tool, whereas an interior can do without one.
    switch (interactionCheckInstrument) {
    case RequiredInstrument::CircularSaw:
        return interior ? "CircularSawWreckingInteriorTrigger" : "CircularSawWreckingTrigger";
    case RequiredInstrument::FlameCutter:
        return interior ? "FlameCutterWreckingInteriorTrigger" : "FlameCutterWreckingTrigger";
    case RequiredInstrument::StonePickaxe:
    case RequiredInstrument::IronPickaxe:
        return interior ? "InteriorWreckingTrigger" : "PickAxeWreckingTrigger";
    case RequiredInstrument::StoneAxe:
    case RequiredInstrument::IronAxe:
        return interior ? "InteriorWreckingTrigger" : "AxeWreckingTrigger";
    case RequiredInstrument::None:
        break;
    }
    return interior ? "InteriorWreckingTrigger" : nullptr;
}

void HeroWork::Begin(IInteractable& thing, Object* lookAt) {
    auto& movement = *object->Get<PlayerMovementController>();
    auto& animator = *object->Get<Animator>();
    const auto work = [&](const char* trigger) {
        movement.Interact(&ObjectOf(thing), trigger, true, lookAt);
    };
    // Left pending, it would set the state to Rests in the middle of the new work: begun 1 second
    // after a use of 1.75 seconds, it would be cut short 0.75 seconds in.
    CancelCalls(kCompleted); // the end of the work before
    const InteractionType type = thing.GetInteractionType();
    begun_ = nullptr;
    // MeansWall reads this: after using anything else he must move before a wall that he hasn't
    // begun can become his target.
    hasJustUsed_ = type != InteractionType::WreckingWalls;
    switch (type) {
    case InteractionType::PickUp:
        work("PickupTrigger");
        thing.ApplyIteraction();
        return CheckCraftHints();
    case InteractionType::Interacting:
        work("ActivateTrigger");
        thing.ApplyIteraction();
        // The end is timed here and doesn't wait for a report from the clip.
        return CallLater(kCompleted, 1.75f);
    case InteractionType::InteractingELock:
        return work("ActivatePult");
    case InteractionType::None:
        // No clip starts, so no stroke would ever end and release the target.
        LeaveTarget();
        return thing.ApplyIteraction();
    case InteractionType::Chest: {
        const auto* container = dynamic_cast<ContainerObject*>(&thing);
        // Applied first, because only then does Searching tell whether it takes time or is open at
        // once.
        thing.ApplyIteraction();
        if (!container || !container->Searching()) { // it stands open
            animator.SetBool("Interacting", true);
            return CallLater(kCompleted, 0.25f);
        }
        LeaveTarget();
        // The clip is stretched to the length of the search: 2 seconds give a speed of 0.5. The
        // lower bound of 0.1 caps the speed at 10 and keeps a time of zero from dividing by zero.
        animator.SetFloat("InteractionSpeed", 1 / std::max(0.1f, thing.GetInteractionTime()));
        return movement.Interact(&ObjectOf(thing), "SurveyTrigger", false, lookAt);
    }
    case InteractionType::Mining:
    case InteractionType::Felling:
    case InteractionType::WreckingWalls:
    case InteractionType::WreckingInterior:
        break;
    }
    // Also fills in interactionCheckInstrument, on which the trigger, the weapon and the tool
    // shown below depend.
    if (!CanInteract(thing)) {
        state_ = State::Rests;
        return;
    }
    const bool interior = type == InteractionType::WreckingInterior;
    if (interior || type == InteractionType::WreckingWalls)
        begun_ = ObjectOf(thing);
    const char* trigger = type == InteractionType::Mining    ? "MiningTrigger"
                          : type == InteractionType::Felling ? "FellingTrigger"
                                                             : WreckingTrigger(interior);
    animator.SetBool("Interacting", trigger != nullptr);
    if (interactionCheckInstrument != RequiredInstrument::None)
        object->Get<HeroWeapon>()->Show(false);
    object->Get<HeroTools>()->Show(interactionCheckInstrument, interior);
    if (trigger)
        work(trigger);
    else
        LeaveTarget();
}

void HeroWork::Hit() {
    auto& movement = *object->Get<PlayerMovementController>();
    // A clip may still report a hit after the work was broken off; that one doesn't count.
    if (movement.State != CharacterState::Interacting || !iteractedObject)
        return;
    const auto& tools = *object->Get<HeroTools>();
    auto& byHimself = *object->Get<HeroAutoPlay>();
    IInteractable& thing = *iteractedObject;
    // The last hit may take the thing away, but the tool wears all the same.
    const HeroTools::Kinds kinds = thing.GetRequiredInstruments();
    const int wear = thing.GetInstrumentDurabilityChange();
    // Looked up at each hit, as the tool he carries may have changed since Begin.
    interactionCheckInstrument = HeroTools::Needed(kinds) ? tools.Carried(kinds) : RequiredInstrument::None;
    const bool withTool = interactionCheckInstrument != RequiredInstrument::None;
    // Asked before the hit is applied, since the thing may be gone afterwards.
    const bool sentForIt = withTool && byHimself.IsSentFor(thing);
    thing.ApplyIteraction();
    movement.PauseAtHit();
    if (withTool) {
        tools.PlayEffect(interactionCheckInstrument, true);
        // Taken before the wear, so that it can be told afterwards whether this very item has left
        // its collection.
        const ItemPtr held = InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon);
        const bool broke = tools.Wear(kinds, wear);
        if (held && !held->itemCollection) // it was the one in his hand
            object->Get<HeroWeapon>()->ReplaceFromPocket();
        HeroWeapon::WeaponChanged();
        if (broke) {
            // He stops after this stroke even if he carries another tool that fits; ToolBroke is
            // called only when none is left.
            SetInteractionFlag(false);
            if (tools.Carried(kinds) == RequiredInstrument::None)
                byHimself.ToolBroke(sentForIt);
        }
    }
    CheckCraftHints();
}

void HeroWork::PlayInstrumentEffect() {
    // Tested again because the search may have tried other things since and left their tool
    // behind.
    if (interactionObject && CanInteract(*interactionObject))
        object->Get<HeroTools>()->PlayEffect(interactionCheckInstrument, false);
}

void HeroWork::AttackCompleted() {
    auto& movement = *object->Get<PlayerMovementController>();
    if (movement.State != CharacterState::Interacting)
        return;
    // The first test asks the thing, the second whether he still has a tool for it.
    const bool more = iteractedObject && iteractedObject->CanInteract() && CanInteract(*iteractedObject);
    if (InteractionFlag() && more)
        return;
    // With work left he keeps his target, and another press goes on with it.
    state_ = more ? State::LetGo : State::Rests;
    if (more && !tapped_ && !kKnowsToHold.Get() &&
        object->Get<Hunted>()->HuntingEnemiesCount == 0) { // no bite ended it
        kKnowsToHold.Set(true);
        Tell("HUD/HoldToGoOn", "Hold \"Use\" to finish the job");
    }
    object->Get<Animator>()->SetBool("Interacting", false);
    movement.hitPerformed = true;
    movement.SetWeapon(movement.currentWeaponType.FirstType, movement.currentWeaponType.SecondType, false);
    object->Get<HeroTools>()->HideInteractionItems();
    object->Get<HeroWeapon>()->Show(true);
    // There may be something to search in what he broke open; SearchWhatHeBroke decides that.
    if (!more && begun_)
        CallLater([this] { SearchWhatHeBroke(); }, 0.1f);
}

void HeroWork::PickUpOrInteractionCompleted() {
    // Called by a clip, by the timer or by StopSearching; whichever comes first cancels the timer,
    // so it can't end later work.
    CancelCalls(kCompleted);
    state_ = State::Rests;
    object->Get<Animator>()->SetBool("Interacting", false);
    object->Get<PlayerMovementController>()->hitPerformed = true;
}

bool HeroWork::CanInteract(IInteractable& interactable) {
    // Starts from none, so that no tool from an earlier test is left over. Each call overwrites
    // the result of the one before.
    interactionCheckInstrument = RequiredInstrument::None;
    return object->Get<HeroTools>()->CanInteract(interactable, interactionCheckInstrument);
}

// --- hints for beginners

void HeroWork::CheckCraftHints() {
    // Both are needed: 3 logs with 2 limestone don't bring up the hint yet.
    if (!Hints::Done(Hint::Craft) && InventoryManager::GetItemCount(ItemName::Resources_PineLogs) >= 3 &&
        InventoryManager::GetItemCount(ItemName::Resources_Limestone) >= 3)
        Hints::Ask(Hint::Craft);
}

} // namespace game
