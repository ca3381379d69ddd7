/*
 * Sets the hero up with his components, enters him in the static places where others look for him,
 * and passes each order on to the component that carries it out. A frame first follows his stats
 * and equipment and frees him from a stroke that got stuck. Only while he lives, doesn't play by
 * himself and isn't arriving does it then search for an enemy and a thing to use. A loaded scene
 * stops what he was doing and makes him stand upright. The accessors and most orders need OnCreate
 * to have run, since it adds the components they reach for.
 */
#include "hero/player_main_character_controller.hpp"

#include "characters/hunted.hpp"
#include "core/event_manager.hpp"
#include "core/game_scenes.hpp"
#include "core/hints.hpp"
#include "core/news.hpp"
#include "core/player_state.hpp"
#include "core/the_hero.hpp"
#include "hero/hero_armour.hpp"
#include "hero/hero_arrival.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/hero_fight.hpp"
#include "hero/hero_tools.hpp"
#include "hero/hero_weapon.hpp"
#include "hero/player_movement_controller.hpp"
#include "hero/tap_to_walk.hpp"
#include "locations/location_settings.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/locale.hpp"
#include "runtime/text/log.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(PlayerMainCharacterController)

void PlayerMainCharacterController::OnCreate() {
    // He is kept across scenes, so a second one made later meets the first here. It goes before it
    // can take over the static references, add components or subscribe to a signal.
    if (Instance) {
        Destroy(object);
        return;
    }
    Instance = this;
    Hunted::Instance = this;
    Visitor::Instance = this;
    TheHero::object = object;
    IsArriving = IsInvisibleGenomActive = false;
    KeepAcrossScenes(*object);
    object->GetOrAdd<Animator>();
    BaseCharacterController::OnCreate();
    object->GetOrAdd<PlayerMovementController>();
    object->GetOrAdd<HeroTools>();
    object->GetOrAdd<HeroWeapon>();
    object->GetOrAdd<HeroWork>();
    object->GetOrAdd<HeroFight>();
    object->GetOrAdd<HeroAutoPlay>();
    object->GetOrAdd<HeroArmour>();
    object->GetOrAdd<HeroArrival>();
    PlayerState::Suffers.Add(*this, [this](const Suffering& need) { Suffer(need); });
    HeroWeapon::WeaponChanged.Add(*this, [this] {
        if (IsInvisibleGenomActive)
            ShowVisibility();
    });
}

void PlayerMainCharacterController::OnStart() {
    BaseCharacterController::OnStart();
    World::Current().sceneLoaded.Add(*this, [this](Scene&, LoadMode) { OnNewSceneLoaded(); });
}

void PlayerMainCharacterController::TakeAllFromCarEvent() {
    Hints::Follow(Hint::TakeAll);
}

void PlayerMainCharacterController::OnEnable() {
    EventManager::StartListening<&PlayerMainCharacterController::TakeAllFromCarEvent>(
        Events::TakeAllFromCarEvent, *this);
}
// Event and handler have to be the same pair as in OnEnable, so that each enabling is undone by
// one disabling.
void PlayerMainCharacterController::OnDisable() {
    EventManager::StopListening<&PlayerMainCharacterController::TakeAllFromCarEvent>(
        Events::TakeAllFromCarEvent, *this);
}

// This and the accessors below dereference what Get returns without a test. That holds because
// OnCreate adds every one of these components.
PlayerMovementController& PlayerMainCharacterController::Movement() const {
    return *object->Get<PlayerMovementController>();
}
HeroArmour& PlayerMainCharacterController::Armour() const {
    return *object->Get<HeroArmour>();
}
HeroAutoPlay& PlayerMainCharacterController::AutoPlay() const {
    return *object->Get<HeroAutoPlay>();
}
HeroFight& PlayerMainCharacterController::Fight() const {
    return *object->Get<HeroFight>();
}
HeroTools& PlayerMainCharacterController::Tools() const {
    return *object->Get<HeroTools>();
}
HeroWeapon& PlayerMainCharacterController::Weapon() const {
    return *object->Get<HeroWeapon>();
}
HeroWork& PlayerMainCharacterController::Work() const {
    return *object->Get<HeroWork>();
}

// --- a frame

void PlayerMainCharacterController::OnUpdate() {
    // These three calls stand before the return below because they count for a dead, arriving or
    // self-playing hero too.
    FollowPlayer();
    Weapon().FollowEquipment();
    EndWhatIsLost();
    if (IsDead() || AutoPlay().AutoFlag() || IsArriving)
        return;
    FindClosestTargets();
    Fight().Follow();
    // Sneak() is a switch: called while he sneaks, it makes him stand up. In the next frame
    // isSneaking is false, so the message comes once and not in each frame of the hunt.
    if (Movement().isSneaking && HuntingEnemiesCount > 0) {
        Movement().Sneak();
        ShowSpotted();
    }
}

void PlayerMainCharacterController::FindClosestTargets() {
    if (!LocationSettings::Instance)
        return;
    // A broken thing in the place must not keep the hero from all others, nor fill the log.
    const auto guarded = [this](const char* what, auto& part, auto search) {
        // Each search has its own try, so when the one for enemies throws, the one for things to
        // use still runs in the same frame.
        try {
            (part.*search)();
        } catch (const std::exception& error) {
            // Both searches share the one remembered text. A failure that repeats it stays silent,
            // a different text is logged and takes its place.
            if (searchFailure_ != error.what())
                Log::Error("{} cause {}", what, error.what());
            searchFailure_ = error.what();
        }
    };
    guarded("Attack", Fight(), &HeroFight::FindEnemy);
    guarded("Interaction", Work(), &HeroWork::FindInteractable);
}

// --- orders

void PlayerMainCharacterController::Attack(bool attackFlag, bool disableAuto) {
    Fight().Attack(attackFlag, disableAuto);
}
void PlayerMainCharacterController::StopAttack() {
    Fight().StopAttack();
}
void PlayerMainCharacterController::Interact() {
    if (AutoPlay().AutoFlag()) { // he has eyes for other things, and would turn to them in the next frame
        AutoPlay().Auto();
        // OnUpdate makes no search while he plays by himself, so what was found last may be old.
        // The search has to come before the order goes on to Work().
        FindClosestTargets();
    }
    Work().Interact();
}
void PlayerMainCharacterController::StopInteract() {
    Work().StopInteract();
    AutoPlay().DisableAuto();
}
void PlayerMainCharacterController::Auto() {
    AutoPlay().Auto();
}

void PlayerMainCharacterController::Sneak() {
    if (IsArriving)
        return;
    // Standing up is allowed at any time, but he can begin to sneak only while nobody hunts him:
    // with a count of 2 and upright he gets the message instead.
    if (Movement().isSneaking || HuntingEnemiesCount == 0)
        Movement().Sneak();
    else
        ShowSpotted();
}

void PlayerMainCharacterController::ShowSpotted() {
    News::Urgent(Locale::TextOr("EventShowMessage/Message_Spotte", "I'm spotted!"));
}

// --- places

void PlayerMainCharacterController::PlaceAt(Vec3 position, const Object* lookAt) {
    auto* agent = object->Get<NavAgent>();
    // The agent is off while he is moved, so that it doesn't hold him to the place it knows. At
    // the end it is on, whatever it was before.
    if (agent)
        agent->SetEnabled(false);
    // Looks for walkable ground within 2 of the wanted spot; if there is none, he is put exactly
    // where he was asked to be.
    const Vec3 place = NearestWalkable(position, 2).value_or(position);
    object->transform.SetPosition(place);
    if (lookAt) {
        const Vec3 way = lookAt->transform.Position() - place;
        // Only the level part of the way counts, so he never tilts. When the thing is right above,
        // below or at his place there is no heading to take, and he keeps his own.
        if (glm::length(Vec2(way.x, way.z)) > 0.01f)
            object->transform.SetForward({way.x, 0, way.z});
    }
    if (agent)
        agent->SetEnabled(true);
}

void PlayerMainCharacterController::StopAll() {
    Fight().StopAll();
    Work().StopAll();
}

void PlayerMainCharacterController::OnNewSceneLoaded() {
    AutoPlay().DisableAuto(); // begun while a portal took him away
    StopAll();
    PlayerMovementController& movement = Movement();
    // While he is arriving his movement state is left alone: SetIdle would end it too early.
    if (!IsArriving) {
        movement.Stop();
        movement.SetIdle();
    }
    const bool map = ActiveSceneName() == GameScenes::map; // of the world
    if (InventorySpotlight)
        InventorySpotlight->SetEnabled(map);
    if (map)
        FlashlightState(false, false, 0);
    // He begins each scene upright. The test also makes a second call for the same scene harmless,
    // which would otherwise switch sneaking on again.
    if (movement.isSneaking)
        movement.Sneak();
    if (followsPlayer_)
        HeroWeapon::PocketChanged();
}

void PlayerMainCharacterController::CheckArrival() {
    object->Get<HeroArrival>()->CheckArrival();
}
bool PlayerMainCharacterController::ComesFromBunker() const {
    return object->Get<HeroArrival>()->isExitingBunker;
}
bool PlayerMainCharacterController::CanInteract(IInteractable& interactable) {
    return Work().CanInteract(interactable);
}
bool PlayerMainCharacterController::Reaches(const IInteractable& interactable) const {
    return object->Get<HeroWork>()->Reaches(interactable);
}
bool PlayerMainCharacterController::HasAnErrand() const {
    return AutoPlay().AutoFlag() || Fight().IsMovingToAttack() || IsSentToUse(*object);
}

// --- what clips report

void PlayerMainCharacterController::FootR() {
    auto* source = object->Get<AudioSource>();
    if (source && !FootStepsGround.empty())
        source->PlayOnce(FootStepsGround, 0.1f);
}

void PlayerMainCharacterController::IdleCompleted() {
    if (!animator || animator->InTransition())
        return;
    const auto rest = [this] {
        animator->SetInt("Idle", Random::Int(0, 5));
        animator->SetTrigger("IdleChangeTrigger");
    };
    // The end of an idle clip while he is idle just picks the next one at random.
    if (Movement().State == CharacterState::Idle && !IsArriving)
        return rest();
    // An idle clip has ended although his state says he strikes or works, so the clip of that
    // stroke isn't playing any more and he is freed below. In other states, such as walking,
    // nothing is done.
    if (!Movement().IsBusy())
        return;
    if (!AutoPlay().AutoFlag())
        rest();
    FreeHim();
}

// Something has cut the clip of his blow or work off, so that no event of it will end it.
void PlayerMainCharacterController::EndWhatIsLost() {
    constexpr float aMoment = 0.2f; // seconds: by then its clip has begun
    const PlayerMovementController& movement = Movement();
    const bool lost = movement.IsBusy() && !movement.hitPerformed && animator &&
                      !animator->StateTagIs("Attack") && !animator->StateTagIs("Work");
    // A single frame that isn't lost sets the time back to 0. With frames of 0.06 s it grows 0.06,
    // 0.12, 0.18, 0.24, and the fourth frame frees him.
    lostFor_ = lost ? lostFor_ + Time().delta : 0;
    if (lostFor_ > aMoment)
        FreeHim();
}

// Uses the animator without a test, so callers must have made sure of it, as both here do.
void PlayerMainCharacterController::FreeHim() {
    PlayerMovementController& movement = Movement();
    // A trigger that no transition has used yet stays set, and would start the work's clip after
    // he has been freed.
    animator->ResetTrigger("MiningTrigger");
    animator->ResetTrigger("FellingTrigger");
    movement.ChangeState(CharacterState::Idle);
    movement.hitPerformed = true;
    Fight().StopAttack();
    // Goes straight to the component: this class's own StopInteract would end his playing by
    // himself as well.
    Work().StopInteract();
    Tools().HideInteractionItems();
    Weapon().Show(true);
}

} // namespace game
