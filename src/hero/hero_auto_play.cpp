/*
 * Lets the hero gather and fight by himself until the player steers, presses again or a reason to
 * stop comes up. Start makes a Run, which holds what belongs to this one outing, and a routine
 * calls Step in each frame. Step checks reasons to stop, then attacks, works or finds that nothing
 * is left. Endings go through DisableAuto, which drops the run and puts the search ranges back.
 * toldOfRest_ and toldNoRoom_ outlive the run, so that a second press can mean going on
 * regardless.
 */
#include "hero/hero_auto_play.hpp"

#include "core/hints.hpp"
#include "core/news.hpp"
#include "hero/hero_fight.hpp"
#include "hero/hero_weapon.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "hero/wear_down.hpp"
#include "items/bag_room.hpp"
#include "items/full_bag.hpp"
#include "items/inventory_manager.hpp"
#include "items/remedy.hpp"
#include "locations/doorway.hpp"
#include "locations/location_settings.hpp"
#include "locations/pick_up_object.hpp"
#include "locations/resource_node.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/text/locale.hpp"
#include "runtime/text/log.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(HeroAutoPlay)

namespace {

// kSearchAll replaces the two shorter ranges during a run. kEnemyRange also tells in MustFight
// which hunters are near.
constexpr float kSearchAll = 500, kEnemyRange = 7.5f, kResourceRange = 10; // metres
constexpr float kLongestWayToFight = 12;
constexpr float kBadlyHurt = 0.5f; // of his health
constexpr std::uint32_t kSlotsToSpare = 2;

// A shut door lies between him and the way into the place.
bool IsShutIn(Vec3 here) {
    // Needs a location. Without an entrance, or walkable ground within 1 m of it, he counts as not
    // shut in.
    const Object* entrance = LocationSettings::Instance->PlayerSpawnPosition.Get();
    const auto yard = entrance ? NearestWalkable(entrance->transform.Position(), 1) : std::nullopt;
    return yard && Doorway::Between(here, *yard);
}

// What it gives begins a stack of its own in the bag.
bool TakesASlot(const IInteractable& thing) {
    if (const auto* found = dynamic_cast<const PickUpObject*>(&thing))
        return !HasOpenStack(found->pickupItem);
    const auto* node = dynamic_cast<const ResourceNode*>(&thing);
    return node && !HasOpenStack(node->LootItem);
}

bool HoldsWeapon() {
    return InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon) != nullptr;
}

} // namespace

void HeroAutoPlay::OnCreate() {
    PlayerMovementController::Steered.Add(*this, [this] { DisableAuto(); });
    ToldThatItBroke.Add(*this, [this](const std::string& text) {
        if (!run_)
            return;
        run_->broke = text;
        // A weapon ID is still set while the slot is empty: taken as the sign that he has lost his
        // weapon. Step decides whether that ends the run.
        if (object->Get<HeroWeapon>()->currentWeaponID != kNoItem && !HoldsWeapon())
            run_->disarmed = text;
    });
}

bool HeroAutoPlay::IsSentFor(const IInteractable& thing) const {
    const HeroWork::Wish wished = AutoFlag() ? Wished() : HeroWork::Wish();
    return wished && wished(thing);
}

void HeroAutoPlay::Auto() {
    auto& movement = *object->Get<PlayerMovementController>();
    if (AutoFlag()) {
        DisableAuto();
        // Steering ends a run through DisableAuto alone; the button also halts the walk he is on.
        object->Get<HeroFight>()->StopMovingToEnemy();
        object->Get<HeroWork>()->StopMovingToInteractable();
        movement.Stop();
    } else if (!Visitor::IsArriving && (movement.State == CharacterState::Idle || WorksAlready())) {
        Start();
    } else if (!Visitor::IsArriving && !movement.IsDead()) {
        News::Urgent(Locale::TextOr("HUD/AutoStands", "I have to stand still before I work by myself"));
    }
    if (!Hints::Done(Hint::Auto))
        Hints::Follow(Hint::Auto);
}

// At a tree or rock, or on his way there: he goes on by himself.
bool HeroAutoPlay::WorksAlready() const {
    const auto& work = *object->Get<HeroWork>();
    const bool strikes = object->Get<PlayerMovementController>()->State == CharacterState::Interacting;
    return (strikes || work.IsMovingToInteract()) && work.interactionObject &&
           HeroWork::TakesBlows(work.interactionObject->GetInteractionType());
}

void HeroAutoPlay::Start() {
    auto& hero = *object->Get<PlayerMainCharacterController>();
    auto& fight = *object->Get<HeroFight>();
    auto& work = *object->Get<HeroWork>();
    if (auto& movement = *object->Get<PlayerMovementController>(); movement.isSneaking)
        movement.Sneak();
    if (work.interactionObject)
        work.interactionObject->BrakeInteraction();
    const HeroWork::Wish wished = Wished();
    // His health now is the mark that TooHurtToGoOn compares with.
    run_ = Run{hero.Health, static_cast<bool>(wished)};
    // The last run ended with things left lying, and he was sent again: now he may use the spare
    // slots too. The exchange makes this hold for one start.
    run_->fillsBag = std::exchange(toldOfRest_, false) && FreeSlots() <= kSlotsToSpare;
    // Must come before FindClosestTargets, which would otherwise look no further than the short
    // ranges.
    fight.targetSearchRange = work.resourcesSearchRange = kSearchAll;
    hero.FindClosestTargets();
    if (wished && !(work.interactionTarget && wished(*work.interactionTarget->Get<IInteractable>())))
        if (const std::string lacks = work.LacksToolFor(wished); !lacks.empty()) {
            News::Urgent(lacks);
            run_->wished = false; // he gathers all the rest
        }
    // He was told before that there is no room for the wish, and there still is none: the second
    // press sends him for the rest.
    if (std::exchange(toldNoRoom_, false) && work.noRoomForWish)
        run_->wished = false; // so he does
    Screen::NeverSleep(true);
    // A routine left from an earlier run would see the new one and go on, giving two steps in each
    // frame.
    autoRoutine_.Stop();
    autoRoutine_ = StartRoutine(AutoRoutine());
}

void HeroAutoPlay::DisableAuto() {
    if (!run_)
        return;
    // Taken out before the reset, which destroys the run that owns the text.
    const std::string broke = std::move(run_->broke);
    run_.reset();
    Screen::NeverSleep(false);
    auto& fight = *object->Get<HeroFight>();
    auto& work = *object->Get<HeroWork>();
    fight.StopAttack();
    work.StopInteract();
    fight.targetSearchRange = kEnemyRange;
    work.resourcesSearchRange = kResourceRange;
    if (!broke.empty()) // the player may have been away then
        Stopped("Tool broken", broke);
}

// The words come as a copy because callers hand in run_->broke, which is cleared here before they
// are shown. An empty reason sends no AutoEnded.
void HeroAutoPlay::End(const std::string& why, std::string inWords) {
    if (!why.empty())
        AutoEnded(why);
    if (run_)
        run_->broke.clear(); // there is something else to say
    DisableAuto();
    Stopped(why, inWords);
}

// He doesn't fill the bag with other things instead.
void HeroAutoPlay::ToolBroke(bool wasSentForIt) {
    if (!run_)
        return;
    // Remembered for the message when nothing is left to do; a tool he wasn't sent with doesn't
    // end the run.
    run_->toolBroke = true;
    if (wasSentForIt)
        End("Tool broken", run_->broke);
}

void HeroAutoPlay::ReportFullBag() {
    // Reports once in a run, and doesn't end it.
    if (!run_ || std::exchange(run_->toldFull, true))
        return;
    Log::Info("Inventory is full");
    News::Urgent(Locale::TextOr("Inventory_Popup/IsFull_Inventories", "Your bag is full"));
    AutoEnded("Inventory full");
}

// Keeps the last two slots for what he is sent for. With 2 free, a thing that needs a new stack is
// left, while one that fits an open stack is taken; with 3 free, both are. Whatever is left is
// noted for the closing message.
bool HeroAutoPlay::LeavesInPlace(const IInteractable& thing) {
    if (!run_ || run_->fillsBag || FreeSlots() > kSlotsToSpare || !TakesASlot(thing) || IsSentFor(thing))
        return false;
    return run_->leftSome = true;
}

Routine HeroAutoPlay::AutoRoutine() {
    while (AutoFlag()) {
        Step();
        co_await NextFrame{};
    }
}

// Needs an enemy target; Step checks that first. A hunter 6 m off in a straight line but 15 by
// DistanceToPlayer is left alone unless he is in reach, so that work isn't dropped for a long way
// round.
bool HeroAutoPlay::MustFight() const {
    const auto& fight = *object->Get<HeroFight>();
    const float straight =
        glm::distance(fight.enemyTarget->transform.Position(), object->transform.Position());
    return object->Get<Hunted>()->HuntingEnemiesCount > 0 &&
           (straight < kEnemyRange || straight < object->Get<HeroWeapon>()->currentWeaponRange) &&
           (fight.EnemyInReach() ||
            fight.enemyTargetCharacterController->DistanceToPlayer < kLongestWayToFight);
}

// In a fight too: half his health is left for the player to win it, or to run. Who began hurt has chosen so.
bool HeroAutoPlay::TooHurtToGoOn() const {
    // With 100 at full health, a run begun at 80 ends at 49, and one begun at 40 ends at 39.
    return object->Get<Hunted>()->Health < run_->health && IsBadlyHurt();
}

bool HeroAutoPlay::IsBadlyHurt() const {
    const auto& hero = *object->Get<Hunted>();
    return static_cast<float>(hero.Health) < kBadlyHurt * static_cast<float>(hero.StartHealth);
}

void HeroAutoPlay::Step() {
    auto& fight = *object->Get<HeroFight>();
    auto& work = *object->Get<HeroWork>();
    // The run ends first, then the walk; the callers return at once, since run_ is gone after
    // this.
    const auto stop = [&](const char* why, const std::string& inWords) {
        End(why, inWords);
        work.StopMovingToInteractable();
        object->Get<PlayerMovementController>()->Stop();
    };
    if (TooHurtToGoOn()) {
        stop("Badly hurt", Locale::TextOr(OnlyRadiationAils() ? "Inventory_Popup/Radiation"
                                                              : "EventShowMessage/Message_TooHurt",
                                          "I'm too badly hurt to go on by myself"));
        // The run is over, so this looks within the short range again.
        fight.FindEnemy();
        if (const auto enemy = fight.enemyTargetCharacterController; enemy && enemy->hunter.Hunts())
            fight.StrikeAt(*enemy); // rather than stand there until the player has read that
        return;
    }
    // The order matters: TakeAnother is tried when the weapon is gone, and if it finds one he goes
    // on. Without another he stops if he is hunted, and otherwise works on unarmed.
    if (!run_->disarmed.empty() && !HoldsWeapon() && !object->Get<HeroWeapon>()->TakeAnother() &&
        object->Get<Hunted>()->HuntingEnemiesCount > 0)
        return stop("Tool broken", run_->disarmed);
    // Pressed again, he goes on with all the rest.
    if (run_->wished && !Wished())
        return stop("Goal gathered", Locale::TextOr("HUD/GoalGathered", "That is all I need for now"));
    object->Get<PlayerMainCharacterController>()->FindClosestTargets();
    // What he takes just now may have been the last of its kind that was lacking.
    if (const HeroWork::Wish wished = run_->wished && !work.InAStroke() ? Wished() : HeroWork::Wish();
        wished && !(work.interactionTarget && wished(*work.interactionTarget->Get<IInteractable>()))) {
        // The nearest target isn't what he is sent for. A missing tool or a full bag explains that
        // and ends the run; otherwise he takes what there is.
        if (const std::string lacks = work.LacksToolFor(wished); !lacks.empty())
            return stop("Tool missing", lacks);
        if (work.noRoomForWish) {
            // Remembered for the next Start, which then drops the wish.
            toldNoRoom_ = true;
            return stop("", FullBagText()); // reported already
        }
    }
    const bool enemy = fight.enemyTarget && fight.enemyTargetCharacterController;
    if (enemy && (!work.interactionTarget || MustFight())) {
        // The false keeps this attack from ending auto play, as one by the player may.
        fight.Attack(true, false);
    } else if (work.interactionTarget) {
        // While a weapon is raised he begins no work.
        if (!object->Get<HeroWeapon>()->attackPrepare)
            work.Interact();
    } else if (!work.InteractionFlag() && !fight.AttackFlag()) {
        // Nothing to fight or gather, and no stroke under way: the run ends, and what follows
        // finds the words for it.
        const HeroWork::Wish wished = Wished();
        const auto standsHere = [&work](const IInteractable& thing) {
            const InteractionType type = thing.GetInteractionType();
            return (type == InteractionType::Felling || type == InteractionType::Mining) &&
                   work.Reaches(thing);
        };
        const std::string lacks = wished ? work.LacksToolFor(wished) : "",
                          rest = work.LacksToolFor(standsHere);
        // Saved before End drops the run.
        toldOfRest_ = run_->leftSome;
        // The first reason that holds is told, so the order ranks them: a tool lacking for the
        // wish comes before a broken one, then the full bag, and the plain farewell comes last.
        End("Location empty",
            !lacks.empty()    ? lacks
            : run_->toolBroke ? run_->broke
            : run_->toldFull  ? FullBagText()
            : run_->leftSome  ? Locale::TextOr("HUD/LeavesRest", "My bag is nearly full: I leave the rest")
            : !run_->broke.empty() ? run_->broke // he had another
            : !rest.empty()        ? rest
            : IsShutIn(object->transform.Position())
                ? Locale::TextOr("HUD/GatherOutside", "Nothing to gather in here: step outside first")
                : Locale::TextOr("EventShowMessage/Message_ThatIsForNow", "That's all for now"));
    }
}

} // namespace game
