// The hero: turns the player's buttons into actions. Made once, he goes along through all scenes; every
// location puts him on its spawn point. What stands where:
//   hero_actions.cpp      blows, sneaking, what clips report
//   hero_interaction.cpp  walking to a thing and using it
//   hero_targets.cpp      whom and what he would attack and use now
//   hero_states.cpp       lamps, sleep, building, healing, being unseen
//   hero_auto_play.cpp    playing by himself
//   hero_damage.cpp       what hurts him
//   hero_death.cpp        his death, and the ways back
//   hero_equipment.cpp    his weapon, and what boosters make of him
// Parts of him that stand on their own: PlayerMovementController (legs and arms), HeroTools, HeroArmour,
// HeroArrival.
#pragma once

#include "characters/hunted.hpp"
#include "core/hook.hpp"
#include "hero/held_weapon.hpp"
#include "hero/hero_orders.hpp"
#include "hero/player_movement_controller.hpp"
#include "items/inventory_item_base.hpp"
#include "locations/visitor.hpp"

namespace rt {
class Light;
}

namespace game {

class GameManager;
class HeroArmour;
class HeroArrival;
class HeroTools;
class IInteractable;
class IWeapon;
enum class DamageType;
enum class LocationName;
enum class RequiredInstrument;
enum class Transport;
struct DamageInfo;
struct Suffering;

// Whom he would strike at.
struct EnemySight {
    BaseCharacterController* enemy; // none: nobody
    bool near;                      // so that the player should know it
};

class Stat;

class PlayerMainCharacterController : public Hunted, public HeroOrders, public Visitor {
public:
    static inline rt::Ref<PlayerMainCharacterController> Instance;
    static inline rt::Signal<> OnDamageTaken, OnActiveWeaponBreak;
    static inline rt::Signal<const std::string&> Killed;   // by whom or what; he still stands where he was
    static inline rt::Signal<const EnemySight&> EnemySeen; // each frame, and after each blow of his
    static inline rt::Signal<const rt::Asset<rt::Sprite>&>
        WorkSeen; // each frame: what he would use now, or with
    static inline rt::Signal<const std::string&>
        AutoEnded; // why: "Death", "Badly hurt", "Inventory full", "Goal gathered", "Tool broken" or
                   // "Location empty"
    using Wish = std::function<bool(const IInteractable&)>;
    static inline Hook<Wish()>
        Wished; // what he should gather first by himself; an empty one: nothing special
    static inline rt::Signal<> WeaponChanged, PocketChanged; // another one, or the same has worn

    // --- set in the template
    std::vector<std::string> EnemyTag{"Enemy"}, InteractionTag{"Resource", "Bench", "Trap"};
    std::vector<WeaponModel> WeaponModels;
    std::string FootStepsGround, CharacterHit; // sounds
    rt::Ref<rt::Light> InventorySpotlight, HeroSpotlight, flashlight, Lighting;
    rt::Ref<rt::Object> Flash1, Flash2, BuildingBlueprint;
    rt::Asset<rt::Sprite> NoWeaponSprite;

    // --- whom and what he is after
    rt::Ref<rt::Object> enemyTarget, interactionTarget;
    rt::Ref<BaseCharacterController> enemyTargetCharacterController;
    rt::Ref<IInteractable> interactionObject; // of the target
    rt::Ref<IInteractable> iteractedObject;   // of the work in progress
    float targetSearchRange = 7.5f, resourcesSearchRange = 10;

    // --- what he holds and wears
    enum class WeaponType { Unarmed, Melee, Range };
    ItemName currentWeaponID = kNoItem;
    int currentWeaponDamage = 6;
    float currentWeaponRange = 1.5f, currentAttackSpeed = 1.8f;
    PlayerMovementController::DoubleIntType currentWeaponAnimation;
    WeaponType currentWeaponType = WeaponType::Unarmed;
    float meleeDamageMultiplayer = 1, extraResistance = 0;
    float accelerationBoosterMultiplayer = 0;
    rt::Ref<rt::Object> currentWeaponGO;
    RequiredInstrument interactionCheckInstrument{}; // found by the latest test

    // --- what he is doing
    bool AutoFlag = false;                   // he plays by himself
    bool AttackFlag = false;                 // the button is held: goes on striking
    bool IsMovingToAttack = false;           //
    bool DelayedDisableAttackFlag = false;   // the button was let go on the way: one blow
    bool InteractionFlag = false;            // the button is held: goes on working
    bool IsMovingToInteract = false;         //
    bool DelayedDisableInteractFlag = false; // let go on the way: works once
    bool LockInteractionTarget = false;      // the search leaves the target

    bool inventoryIsFull = false; // told once in a run of playing by himself

    bool Hint_Building_done = true; // false: it is time to tell him about building
    bool AutoHintShown = false;     // the player has been told that the hero can play by himself
    bool AutoHintDone = false;      // and has tried it
    int takeAllTutorialState = 0;   // 1: all has been taken out of a car at once

    // --- orders
    void Attack(bool attackFlag, bool disableAuto) override;
    void StopAttack() override;
    void StopMovingToEnemy();
    void Interact() override;
    void Use(IInteractable& interactable); // goes there; a tree or rock he works at to the end
    void StopInteract() override;
    void StopMovingToInteractable() { IsMovingToInteract = false; }
    void SetInteractionFlag(bool value) { InteractionFlag = value; }
    void Sneak() override;
    void Auto() override;
    void DisableAuto();
    bool IsDead() const override { return BaseCharacterController::IsDead(); }

    void FindClosestTargets();
    void DeselectAllObjects();
    void ResetAttackTriggers();

    // --- tools and clothes
    HeroTools& Tools() const;
    HeroArmour& Armour() const;
    // Whether he needs no tool for it or carries one that fits.
    bool CanInteract(IInteractable& interactable, RequiredInstrument& usingInstrument) const;
    bool CanInteract(IInteractable& interactable) override;
    bool CheckInteractionWithInstruments(const std::vector<RequiredInstrument>& intruments,
                                         RequiredInstrument& usingInstrument) const;
    bool LooseInteractionDurability(IInteractable& interactable); // true: the tool broke
    void PlayInstrumentEffect();
    void HideInteractionItems();

    // --- equipment. Each reads what the player has now.
    void OnWeaponSwitch();
    void StatSpeedChanged();
    void StatMeleeDamageChanged();
    void StatResistanceChanged();
    void PocketChange() { PocketChanged(); }
    void UpdateWeaponUI() { WeaponChanged(); }

    // --- coming into places
    void OnNewSceneLoaded(); // may come twice
    void CheckArrival() override;
    bool ComesFromBunker() const override;
    void StopArrivePush();
    void StartSleep();
    void SetSleeping();
    void StopSleep();

    // --- what lasts
    void FlashlightState(bool state, bool flashlightstate, float intensity) override;
    void LightingState(bool state);
    void StartBuilding(); // once he stands still
    void EndBuilding();
    bool IsBuilding() const { return isBuilding_; }
    void StatHealthRegeneratorChanged(float value);
    void StatInvisibleGenomChanged(float value);

    // --- called by clips
    void Hit() override;
    void Shoot() override;
    void HitAtEnemy();
    void AttackCompleted(); // also at the end of every stroke of work
    void PickUpOrInteractionCompleted();
    void IdleCompleted();
    void Aim();
    void Relax();
    void FootR();
    void FootL() { FootR(); }

    // --- damage, death, and the ways back
    int TakeDamage(const DamageInfo& damageInfo) override; // what got through; 0 when it could not harm him
    void Suffer(const Suffering& need);
    void StatHPChanged(const Stat& stat);
    void SetStartHealth() override;
    LocationName locationForDie{}; // where he died last
    void Die() override;
    void Reanimate(); // on the spot, with all he carried
    void Ressurect(); // for the way home; the caller has emptied his bag
    void DeathPopup();
    ItemPtr CreateItemToSaveCorps(const InventoryItemBase& item) const;

    void PlaceAt(rt::Vec3 position, const rt::Object* lookAt) override;
    void TakeAllFromCarEvent() { takeAllTutorialState = 1; }
    void OnCreate() override;
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    DESCRIBE(PlayerMainCharacterController, (Hunted), EnemyTag, InteractionTag, WeaponModels, NoWeaponSprite,
             InventorySpotlight, HeroSpotlight, flashlight, Lighting, Flash1, Flash2, BuildingBlueprint,
             StartSleep, SetSleeping, StopSleep, LightingState, FootStepsGround, CharacterHit, DeathPopup,
             HitAtEnemy, AttackCompleted, PickUpOrInteractionCompleted, IdleCompleted, Aim, Relax, FootR,
             FootL, PlayInstrumentEffect)

private:
    void FindEnemy();
    void FindInteractable();
    bool MayUse(IInteractable& interactable) const;
    void ReportFullBag();
    std::string WhyNothingToUse() const;
    // For the player; empty: nothing of that kind is near, or he has the tool that the nearest takes.
    std::string LacksToolFor(const Wish& among) const;
    bool Suits(IInteractable& interactable);
    bool Reaches(const IInteractable& interactable) const;
    bool IsAtHand(const IInteractable& interactable) const;
    void ShowInteractionIcon();
    void DropEnemy();

    bool InReach(const rt::Object& target) const;
    void StrikeAtEnemy(DamageType type, int damage);
    void StrikeBack();
    void ClearDelayedAttack();
    void ShowSpotted();

    struct Way {
        rt::Vec3 goal;
        float stoppingDistance;
    };
    bool StandsAt(const IInteractable& interactable, rt::Object*& lookAt) const;
    std::optional<Way> WayTo(const IInteractable& interactable) const;
    void WalkToInteract(Way way);
    void StartInteraction(IInteractable& interactable, rt::Object* lookAt);
    void HitWithTool();
    void Work(IInteractable& interactable, rt::Object* lookAt, const char* trigger);
    const char* WreckingTrigger(bool interior) const;
    void ForgetArrival();
    void CheckCraftHints();

    rt::Routine BuildingRoutine();
    rt::Routine HealthRegen(int amount, float deltaTime);
    void ShowVisibility();

    bool WearTool(const std::vector<RequiredInstrument>& kinds, int amount);
    void ShowWeapon(bool shown);
    void ChangeDurabilityWeapon();
    void ReplaceFromPocket();
    void TakeInHand(const InventoryItemBase* weapon);
    void FollowPlayer(); // his stats and things, once there is a player
    void FollowEquipment();
    IWeapon* Weapon() const;
    void PauseAtHit();

    void StartAuto();
    void AutoStep();
    bool MustFight() const; // rather than go on gathering
    bool TooHurtToGoOn() const;
    rt::Routine AutoRoutine();
    rt::RoutineHandle autoRoutine_;
    int autoHealth_ = 0;      // when he began to play by himself
    bool autoWished_ = false; // there was something to gather for then

    void DropAll();
    void TellHub(GameManager& hub); // that he is dead
    void SaveCorpse();
    void StandUp();
    Transport currentTransport_{}; // at his death
    std::string currentTransportName_;

    PlayerMovementController& Movement() { return *movement_; }
    rt::Ref<PlayerMovementController> movement_;
    rt::Ref<HeroTools> tools_;
    rt::Ref<HeroArmour> armour_;
    rt::Ref<HeroArrival> arrival_;
    int walkEnd_ = 0; // listener of the walk to a thing
    rt::Vec3 chaseGoal_{0};
    bool enemyWasAttacked_ = false, isSneakingAttack_ = false, attackPrepare_ = false;
    bool hintFirstCraftDone_ = true;
    std::string searchFailure_;  // told once
    bool usesAfterBlow_ = false; // the button has been held since
    rt::Ref<rt::Object> begun_;  // what he breaks open, also while he fights in between
    bool noRoomForIt_ = false;   // what lies nearest would not fit into his bag
    bool followsPlayer_ = false, stateFlashSav_ = false;
    rt::RoutineHandle buildingRoutine_, healthRegenRoutine_;
    bool isBuilding_ = false;
    ItemPtr weapon_; // as last read
    bool weaponRead_ = false;
};

} // namespace game
