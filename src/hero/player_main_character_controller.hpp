// The hero: his life, and who does what in which order. Made once, he goes along through all scenes; every
// location puts him on its spawn point. What stands where:
//   hero_states.cpp  lamps, sleep, building, healing, being unseen
//   hero_stats.cpp   what boosters and clothes make of him
//   hero_damage.cpp  what hurts him
//   hero_death.cpp   his death, and the ways back
// What he does is done by the components beside this one, each with a state of its own:
//   PlayerMovementController  legs and arms
//   HeroFight, HeroWeapon     whom he strikes, and with what
//   HeroWork, HeroTools       what he uses and gathers, and with what
//   HeroAutoPlay              playing by himself
//   HeroArmour, HeroArrival   what his clothes keep off, and how he comes into places
#pragma once

#include "characters/hunted.hpp"
#include "hero/hero_orders.hpp"
#include "locations/visitor.hpp"

#include <memory>

namespace rt {
class Light;
}

namespace game {

class GameManager;
class HeroArmour;
class HeroArrival;
class HeroAutoPlay;
class HeroFight;
class HeroTools;
class HeroWeapon;
class HeroWork;
class InventoryItemBase;
class PlayerMovementController;
class Stat;
enum class LocationName;
enum class Transport;
struct Suffering;

class PlayerMainCharacterController : public Hunted, public HeroOrders, public Visitor {
public:
    static inline rt::Ref<PlayerMainCharacterController> Instance;
    static inline rt::Signal<> OnDamageTaken;
    static inline rt::Signal<> Harmed; // by somebody or something: not by hunger, thirst or radiation
    static inline rt::Signal<const std::string&> Killed; // by whom or what; he still stands where he was

    // --- set in the template
    std::string FootStepsGround, CharacterHit; // sounds
    rt::Ref<rt::Light> InventorySpotlight, HeroSpotlight, flashlight, Lighting;
    rt::Ref<rt::Object> Flash1, Flash2, BuildingBlueprint;

    float extraResistance = 0;
    float accelerationBoosterMultiplayer = 0;

    // --- what he does it with
    HeroArmour& Armour() const;
    HeroAutoPlay& AutoPlay() const;
    HeroFight& Fight() const;
    HeroTools& Tools() const;
    HeroWeapon& Weapon() const;
    HeroWork& Work() const;

    // --- orders
    void Attack(bool attackFlag, bool disableAuto) override;
    void StopAttack() override;
    void Interact() override;
    void StopInteract() override;
    void Sneak() override;
    void Auto() override;
    bool IsDead() const override { return BaseCharacterController::IsDead(); }

    void FindClosestTargets(); // whom he would strike and what he would use now

    // --- each reads what the player has now
    void StatSpeedChanged();
    void StatResistanceChanged();

    // --- coming into places
    void OnNewSceneLoaded(); // may come twice
    void CheckArrival() override;
    bool ComesFromBunker() const override;
    void PlaceAt(rt::Vec3 position, const rt::Object* lookAt) override;
    bool CanInteract(IInteractable& interactable) override;
    bool Reaches(const IInteractable& interactable) const override;
    bool HasAnErrand() const override;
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
    void IdleCompleted();
    void FootR();
    void FootL() { FootR(); }

    // --- damage, death, and the ways back
    int TakeDamage(const DamageInfo& damageInfo) override; // what got through; 0 when it could not harm him
    void Suffer(const Suffering& need);
    void StatHPChanged(const Stat& stat);
    void SetStartHealth() override;
    void Die() override;
    void Reanimate(); // on the spot, with all he carried
    void Ressurect(); // for the way home; the caller has emptied his bag
    void DeathPopup();
    std::shared_ptr<InventoryItemBase> CreateItemToSaveCorps(const InventoryItemBase& item) const;

    void TakeAllFromCarEvent();
    void OnCreate() override;
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    DESCRIBE(PlayerMainCharacterController, (Hunted), InventorySpotlight, HeroSpotlight, flashlight, Lighting,
             Flash1, Flash2, BuildingBlueprint, StartSleep, SetSleeping, StopSleep, LightingState,
             FootStepsGround, CharacterHit, DeathPopup, IdleCompleted, FootR, FootL)

private:
    PlayerMovementController& Movement() const;
    void FollowPlayer(); // his stats, once there is a player
    void StopAll();      // whatever he does
    void EndWhatIsLost();
    void FreeHim(); // from a blow or work that nothing else ends
    void ShowSpotted();
    void ShowVisibility();
    rt::Routine BuildingRoutine();
    rt::Routine HealthRegen(int amount, float deltaTime);

    void DropAll();
    void TellHub(GameManager& hub); // that he is dead
    void SaveCorpse();
    void StandUp();

    std::string searchFailure_; // told once
    float lostFor_ = 0;         // seconds
    bool followsPlayer_ = false, stateFlashSav_ = false;
    rt::RoutineHandle buildingRoutine_, healthRegenRoutine_;
    bool isBuilding_ = false;
};

} // namespace game
