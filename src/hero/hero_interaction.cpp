/*
 * Takes the hero to a thing he can use and carries out the use, from the press of the button to
 * the last stroke. Interact() is the hub: it lets a blow end first, checks the target, and then
 * either starts a walk, whose arrival calls Interact() again, or hands over to StartInteraction().
 * That chooses the animation by the kind of thing. Where the work goes stroke by stroke,
 * HitWithTool() applies a hit and wears the tool, and AttackCompleted() settles whether he goes
 * on. InteractionFlag holds the wish to continue and LockInteractionTarget the hold on the target;
 * both have to be released on the ways out.
 */
#include "core/game_scenes.hpp"
#include "core/hints.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "core/player_prefs_x.hpp"
#include "hero/hero_tools.hpp"
#include "hero/player_main_character_controller.hpp"
#include "items/full_bag.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "locations/container_object.hpp"
#include "locations/location_settings.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

namespace {

// Scheduling and cancelling go by this text, so both must use the same one; it is spelt like the
// method that ends the work.
constexpr const char* kCompleted = "PickUpOrInteractionCompleted";

// Gives the point that many metres from the first one, even if that lies beyond the second: from 0
// toward 10 by 3 gives 3, by 12 gives 12. Points within a millimetre of each other have no usable
// direction, so the first comes back unchanged.
Vec3 Toward(Vec3 from, Vec3 to, float metres) {
    const Vec3 way = to - from;
    const float length = glm::length(way);
    return length > 1e-3f ? from + way * (metres / length) : from;
}

// Nobody empties a cupboard from the street, however near it stands to the wall.
bool ThroughAWall(Vec3 feet, const IInteractable& thing) {
    const InteractionType type = thing.GetInteractionType();
    if (type != InteractionType::Chest && type != InteractionType::WreckingInterior)
        return false;
    constexpr float overTheTable = 1.3f; // metres
    const Vec3 eyes = feet + kUp * overTheTable, point = thing.GetObjectPoint().Position();
    // The ray runs level at 1.3 m above his feet, whatever the height of the thing, so low
    // furniture in between doesn't count as a wall. Under a centimetre no ray is cast, as the
    // division would have no sound direction.
    const Vec3 way{point.x - eyes.x, 0, point.z - eyes.z};
    const float length = glm::length(way);
    const auto hit = length > 0.01f ? CastRay(eyes, way / length, length) : std::nullopt;
    if (!hit)
        return false;
    const Object &its = ObjectOf(thing), &met = *hit->collider->object;
    // Looked up both ways, because the collider may sit on a child of the thing or on an object
    // that the thing itself belongs to. People standing in between don't count either.
    const auto isPartOf = [](const Object* part, const Object& whole) {
        while (part && part != &whole)
            part = part->Parent();
        return part != nullptr;
    };
    return !isPartOf(&met, its) && !isPartOf(&its, met) && !met.GetInParents<BaseCharacterController>();
}

void Tell(const char* term, const char* otherwise) {
    News::Urgent(Locale::TextOr(term, otherwise));
}

} // namespace

// --- getting there

bool PlayerMainCharacterController::StandsAt(const IInteractable& interactable, Object*& lookAt) const {
    // Two rules: a thing with spots wants him within 20 cm of one of them, measured flat, and then
    // gives what to look at. A thing without spots goes by distance alone, and lookAt stays null.
    // If there are spots and none fits, the last line yields false through spots.empty().
    const Vec3 here = object->transform.Position();
    lookAt = nullptr;
    const auto& spots = interactable.GetInteractionPositions();
    for (const InteractionPoint& spot : spots) {
        if (!spot.InteractionPosition)
            continue;
        const Vec3 off = spot.InteractionPosition->transform.Position() - here;
        if (std::hypot(off.x, off.z) <= 0.2f && std::abs(off.y) < 1) { // the ground may slope beside it
            lookAt = spot.LookAtPoint.Get();
            return true;
        }
    }
    constexpr float aStep = 0.1f; // where his way ends may lie at the edge: he doesn't stop to the centimetre
    const float distance = glm::distance(interactable.GetObjectPoint().Position(), here);
    return spots.empty() && distance >= interactable.GetMinimumInteractionDistance() - aStep &&
           distance <= interactable.GetMaximumInteractionDistance() + aStep &&
           !ThroughAWall(here, interactable);
}

// With spots, the one with the shortest complete path wins; without them, a place in the ring
// between the least and the greatest distance is sought. An empty result means that no way was
// found.
std::optional<PlayerMainCharacterController::Way>
PlayerMainCharacterController::WayTo(const IInteractable& interactable) const {
    constexpr float exact = 0.05f;
    const Vec3 here = object->transform.Position();
    const auto& spots = interactable.GetInteractionPositions();
    if (!spots.empty()) {
        std::optional<Way> best;
        float shortest = kUnreachable;
        for (const InteractionPoint& spot : spots) {
            if (!spot.InteractionPosition)
                continue;
            const Vec3 point = spot.InteractionPosition->transform.Position();
            const auto ground = NearestWalkable(point, exact);
            const Path path = ground ? FindPath(here, *ground) : Path{};
            if (path.status == PathStatus::Complete && path.Length() < shortest) {
                shortest = path.Length();
                best = Way{point, exact};
            }
        }
        return best;
    }
    const float least = interactable.GetMinimumInteractionDistance(),
                most = interactable.GetMaximumInteractionDistance();
    const Vec3 point = interactable.GetObjectPoint().Position();
    // Ground is good enough if it is near enough to the thing, has no wall before it and can be
    // reached by a complete path; a partial path would leave him standing somewhere on the way.
    const auto leads = [&](const std::optional<Vec3>& ground) {
        return ground && glm::distance(*ground, point) <= most && !ThroughAWall(*ground, interactable) &&
               FindPath(here, *ground).status == PathStatus::Complete;
    };
    if (glm::distance(point, here) > most) {
        // The search starts 0.1 m from the thing on his side and reaches most - 0.1 m, so the two
        // together stay within most.
        const auto ground = NearestWalkable(Toward(point, here, 0.1f), most - 0.1f);
        // He may stop short by what is left of the range, less 0.1 m: with most at 2 and ground
        // 0.5 m from the thing, that is 1.4, which leaves him at most 1.9 m away. The inner max
        // keeps the upper bound of the clamp from falling below the lower one when most is tiny.
        if (leads(ground))
            return Way{*ground, std::clamp(most - glm::distance(point, *ground) - 0.1f, exact,
                                           std::max(exact, most - 0.2f))};
    }
    // He stands too near, or what is nearest to it is shut off: some other side of it will do.
    const Vec3 aside = Toward(point, here, (least + most) / 2) - point;
    // His own side is tried first, then the others by growing turns. With a range of 1 to 2 m each
    // try looks 1.5 m from the thing and 0.5 m around that.
    for (const float turn : {0.f, 45.f, -45.f, 90.f, -90.f, 135.f, -135.f, 180.f}) {
        const auto ground = NearestWalkable(point + FromYaw(turn) * aside, (most - least) / 2);
        if (leads(ground) && glm::distance(*ground, point) >= least)
            return Way{*ground, exact};
    }
    return {};
}

// Must come before a new walk and before the work begins, or the old listener would call
// Interact() again at some later arrival. The exchange leaves 0, so the same handle isn't handed
// over twice.
void PlayerMainCharacterController::ForgetArrival() {
    Movement().OnDestinationReached.Remove(std::exchange(walkEnd_, 0));
}

void PlayerMainCharacterController::WalkToInteract(Way way) {
    const Vec3 here = object->transform.Position();
    // A goal closer than the stopping distance would count as reached before he moves, so it is
    // pushed onward by that distance. With the goal 0.5 m off and a stop at 1.4 m it goes to 1.9
    // m, and he halts after 0.5 m, where the goal was at first.
    if (glm::distance(way.goal, here) < way.stoppingDistance)
        way.goal += Toward(here, way.goal, way.stoppingDistance) - here;
    DelayedDisableInteractFlag = false;
    IsMovingToInteract = Movement().MoveTo(way.goal, way.stoppingDistance);
    if (IsMovingToInteract) // there it begins
        walkEnd_ = Movement().OnDestinationReached.Add(*this, [this] { Interact(); });
}

// The most telling reason goes first: a full bag, then a missing tool, and the general answer
// last.
std::string PlayerMainCharacterController::WhyNothingToUse() const {
    if (noRoomForIt_)
        return FullBagText();
    const std::string lacks = LacksToolFor([this](const IInteractable& thing) { return IsAtHand(thing); });
    return lacks.empty() ? Locale::TextOr("HUD/NothingNear", "Nothing to use here") : lacks;
}

std::string PlayerMainCharacterController::LacksToolFor(const Wish& among) const {
    IInteractable* nearest = nullptr;
    float distance = kUnreachable;
    // What passes this filter is active, usable, offered and wished for by the caller, yet refused
    // by CanInteract(). Of these the nearest counts.
    for (const auto& thing : LocationSettings::Instance->Interactables) {
        RequiredInstrument carried{};
        if (!thing || !ObjectOf(*thing).Active() || !thing->CanInteract() || !thing->Offered() ||
            !among(*thing) || CanInteract(*thing, carried))
            continue;
        const float away = glm::distance(thing->GetObjectPoint().Position(), object->transform.Position());
        if (away < distance) {
            distance = away;
            nearest = thing.Get();
        }
    }
    // Its list begins with the simplest tool that will do.
    const Instrument* tool = nearest ? Tools().Find(nearest->GetRequiredInstruments().front()) : nullptr;
    // Without such a thing, or with a tool that isn't known, the text is empty, which callers read
    // as no tool lacking.
    if (!tool)
        return {};
    return Locale::Fill(Locale::TextOr("HUD/NeedsTool", "You need a tool for this: {[tool]}"), "tool",
                        ItemManager::database()[tool->InstrumentBase].nameLocalize());
}

void PlayerMainCharacterController::Interact() {
    PlayerMovementController& movement = Movement();
    // Has to stand before the return below: a press in mid-stroke starts nothing new, but it does
    // keep AttackCompleted() from ending the work.
    if (movement.State == CharacterState::Interacting)
        InteractionFlag = true; // pressed anew in the middle of a stroke: goes on
    if (IsArriving || movement.State == CharacterState::Interacting || IsDead())
        return;
    if (!interactionTarget) {
        ForgetArrival();
        InteractionFlag = IsMovingToInteract = false;
        return News::Urgent(WhyNothingToUse());
    }
    if (movement.isSneaking)
        movement.Sneak();
    if (movement.State == CharacterState::Attacking) { // first he ends the blow
        constexpr float soon = 0.1f;                   // seconds
        AttackFlag = false;
        // StopInteract() clears this, so if the button is let go before the time is up, the
        // delayed call does nothing. If he is still in the blow by then, Interact() simply puts it
        // off again.
        usesAfterBlow_ = true;
        return CallLater(
            [this] {
                if (std::exchange(usesAfterBlow_, false))
                    Interact();
            },
            soon);
    }
    interactionObject = interactionTarget->Get<IInteractable>();
    if (!interactionObject || !interactionObject->CanInteract()) {
        ForgetArrival();
        IsMovingToInteract = false;
        return;
    }
    IInteractable& thing = *interactionObject;
    Object* lookAt = nullptr;
    if (!StandsAt(thing, lookAt)) {
        // Pressing again on the way must not start the walk afresh. If he has come to a halt
        // without standing right, the old arrival is dropped and a new way is sought.
        const bool walks = IsMovingToInteract && movement.State == CharacterState::Moving;
        if (walks && glm::length(navAgent->Velocity()) > 0)
            return;
        ForgetArrival();
        InteractionFlag = IsMovingToInteract = false;
        if (const auto way = WayTo(thing))
            WalkToInteract(*way);
        if (!IsMovingToInteract)
            Tell("HUD/NoWayThere", "I can't get there");
        return;
    }
    ForgetArrival();
    movement.Stop();
    // Let go on the way, the button still earns one stroke: StopInteract() has set
    // DelayedDisableInteractFlag, so with no auto mode the flag becomes false here, and
    // AttackCompleted() stops after the first. If he was there from the start, or the button is
    // still held, it becomes true.
    InteractionFlag = AutoFlag || !IsMovingToInteract || !DelayedDisableInteractFlag;
    IsMovingToInteract = DelayedDisableInteractFlag = false;
    LockInteractionTarget = true;
    iteractedObject = thing;
    StartInteraction(thing, lookAt);
}

void PlayerMainCharacterController::Use(IInteractable& interactable) {
    if (AutoFlag)
        DisableAuto();
    DeselectAllObjects();
    interactionTarget = ObjectOf(interactable);
    // Otherwise a walk to some earlier thing would pass in Interact() for the walk to this one,
    // and he would just keep going.
    IsMovingToInteract = false;
    Interact();
    const InteractionType type = interactable.GetInteractionType();
    // These kinds keep InteractionFlag, so that the strokes follow one another until nothing is
    // left to do. For the others the button counts as let go at once, which on the way there still
    // leaves one use.
    const bool takesBlows = type == InteractionType::Felling || type == InteractionType::Mining ||
                            type == InteractionType::WreckingInterior;
    if (!takesBlows)
        StopInteract();
}

void PlayerMainCharacterController::StopInteract() {
    usesAfterBlow_ = false;
    // Read before anything else changes it: on the way the release is only remembered, and
    // Interact() weighs it on arrival.
    DelayedDisableInteractFlag = IsMovingToInteract;
    if (AutoFlag)
        DisableAuto();
    else
        InteractionFlag = false;
}

// --- doing it

void PlayerMainCharacterController::Work(IInteractable& interactable, Object* lookAt, const char* trigger) {
    Movement().Interact(&ObjectOf(interactable), trigger, true, lookAt);
}

// Goes by interactionCheckInstrument, which must be settled beforehand. Null comes back for a wall
// without a tool, and StartInteraction() then plays no strokes; interiors have a trigger even for
// bare hands.
const char* PlayerMainCharacterController::WreckingTrigger(bool interior) const {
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

void PlayerMainCharacterController::StartInteraction(IInteractable& thing, Object* lookAt) {
    // A completion still pending from the last use would clear InteractionFlag and the lock in the
    // middle of this one.
    CancelCalls(kCompleted); // the end of the work before
    const InteractionType type = thing.GetInteractionType();
    begun_ = nullptr;
    switch (type) {
    case InteractionType::PickUp:
        // Asked before the animation, so that with a full bag he doesn't stoop for nothing; flag
        // and lock are let go, as no clip will do it.
        if (!thing.CheckInventory()) {
            InteractionFlag = LockInteractionTarget = false;
            return News::Urgent(FullBagText());
        }
        Work(thing, lookAt, "PickupTrigger");
        thing.ApplyIteraction();
        return CheckCraftHints();
    case InteractionType::Interacting:
        Work(thing, lookAt, "ActivateTrigger");
        thing.ApplyIteraction();
        return CallLater(kCompleted, 1.75f);
    case InteractionType::InteractingELock:
        return Work(thing, lookAt, "ActivatePult");
    case InteractionType::None:
        LockInteractionTarget = false;
        return thing.ApplyIteraction();
    case InteractionType::Chest: {
        const auto* container = dynamic_cast<ContainerObject*>(&thing);
        // Read before ApplyIteraction(), which may change whether the container counts as
        // searched. One already searched, or with no search time, is done after a quarter of a
        // second.
        const bool searched = !container || container->IsCheked || thing.GetInteractionTime() <= 0;
        thing.ApplyIteraction();
        if (searched) {
            animator->SetBool("Interacting", true);
            return CallLater(kCompleted, 0.25f);
        }
        LockInteractionTarget = false;
        // The time becomes a speed: 4 seconds give 0.25. The floor of 0.1 keeps it from going
        // above 10.
        animator->SetFloat("InteractionSpeed", 1 / std::max(0.1f, thing.GetInteractionTime()));
        return Movement().Interact(&ObjectOf(thing), "SurveyTrigger", false, lookAt);
    }
    case InteractionType::Mining:
    case InteractionType::Felling:
    case InteractionType::WreckingWalls:
    case InteractionType::WreckingInterior:
        break;
    }
    if (!CanInteract(thing)) {
        InteractionFlag = LockInteractionTarget = false;
        return;
    }
    const bool interior = type == InteractionType::WreckingInterior;
    // Remembered for wrecking alone; for other kinds it stays null from the top of the method.
    if (interior || type == InteractionType::WreckingWalls)
        begun_ = ObjectOf(thing);
    const char* trigger = type == InteractionType::Mining    ? "MiningTrigger"
                          : type == InteractionType::Felling ? "FellingTrigger"
                                                             : WreckingTrigger(interior);
    animator->SetBool("Interacting", trigger != nullptr);
    // His weapon makes room only if a tool takes its place; AttackCompleted() brings it back.
    if (interactionCheckInstrument != RequiredInstrument::None)
        ShowWeapon(false);
    Tools().Show(interactionCheckInstrument, interior);
    if (trigger)
        Work(thing, lookAt, trigger);
    else
        LockInteractionTarget = false;
}

void PlayerMainCharacterController::HitWithTool() {
    if (!iteractedObject)
        return;
    IInteractable& thing = *iteractedObject;
    // The last hit may take the thing away, but the tool wears all the same.
    const std::vector<RequiredInstrument> kinds = thing.GetRequiredInstruments();
    const int wear = thing.GetInstrumentDurabilityChange();
    // Reset first, because the check after it is skipped for things that need no tool, and the
    // tool of an earlier job would linger.
    interactionCheckInstrument = RequiredInstrument::None;
    const bool withTool =
        HeroTools::Needed(kinds) && CheckInteractionWithInstruments(kinds, interactionCheckInstrument);
    // The wish is put to the thing before the hit, as the thing may be gone or changed afterwards.
    // Without auto mode or a tool the wish is empty, and sentForIt is false.
    const Wish wished = AutoFlag && withTool ? Wished() : Wish();
    const bool sentForIt = wished && wished(thing);
    thing.ApplyIteraction();
    PauseAtHit();
    if (withTool) {
        Tools().PlayEffect(interactionCheckInstrument, true);
        if (WearTool(kinds, wear)) {
            Tell("EventShowMessage/Message_ToolWasBroken", "My tool has broken");
            InteractionFlag = false;
            // A second tool that would do lets auto mode carry on; it ends only if he was sent for
            // just this kind of thing and carries nothing else for it.
            if (sentForIt && Tools().Carried(kinds) == RequiredInstrument::None) {
                AutoEnded("Tool broken"); // he doesn't fill the bag with other things instead
                DisableAuto();
            }
        }
    }
    CheckCraftHints();
}

void PlayerMainCharacterController::AttackCompleted() {
    PlayerMovementController& movement = Movement();
    if (movement.State != CharacterState::Interacting)
        return;
    // The tool is checked along with the thing, so a broken one ends the work even while the
    // button is held.
    const bool more = iteractedObject && iteractedObject->CanInteract() && CanInteract(*iteractedObject);
    // Nothing is touched here: the Interacting bool stays set and the strokes go on.
    if (InteractionFlag && more)
        return;
    animator->SetBool("Interacting", false);
    movement.hitPerformed = true;
    InteractionFlag = false;
    movement.SetWeapon(movement.currentWeaponType.FirstType, movement.currentWeaponType.SecondType, false);
    HideInteractionItems();
    ShowWeapon(true);
    // If the thing has something left, it stays his target, so that the next press goes on with
    // the same one.
    LockInteractionTarget = more;
}

void PlayerMainCharacterController::PickUpOrInteractionCompleted() {
    // Should the end come by another road than the timer, the timer must not end the next use as
    // well.
    CancelCalls(kCompleted);
    InteractionFlag = LockInteractionTarget = false;
    animator->SetBool("Interacting", false);
    Movement().hitPerformed = true;
}

// --- hints for beginners

void PlayerMainCharacterController::CheckCraftHints() {
    // Once both are settled, the bag need not be counted at each pick-up and hit.
    if (hintFirstCraftDone_ && Hint_Building_done)
        return;
    const auto logs = InventoryManager::GetItemCount(ItemName::Resources_PineLogs),
               stones = InventoryManager::GetItemCount(ItemName::Resources_Limestone);
    if (logs >= 10 && ActiveSceneName() == GameScenes::home)
        Hint_Building_done = true;
    // The two conditions are independent: 3 logs and 3 stones bring the craft hint in whatever
    // scene, while 10 logs and 2 stones at home settle just the one for building.
    if (stones >= 3 && logs >= 3 && !hintFirstCraftDone_) {
        hintFirstCraftDone_ = true;
        Hints::Due(Hint::Craft);
    }
}

} // namespace game
