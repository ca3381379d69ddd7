#pragma once

#include "characters/base_character_controller.hpp"
#include "characters/damage_info.hpp"
#include "runtime/scene/world.hpp"

namespace rt {
class Animator;
}

namespace game {

// A glass with a herb in it. The hero smashes it like an enemy, then he can take the herb.
class BunkerGlassContainerController : public BaseCharacterController {
public:
    static inline std::size_t count = 0; // the herbs of all glasses come in turn

    float soundDelay = 0.6f; // seconds from the breaking to its sound
    rt::Ref<rt::Object> SolidState, BrokenState;
    rt::Ref<rt::Animator> BreakingState;
    std::string LocalizationNameKey;
    std::vector<rt::Ref<rt::Object>> herbPrefabs; // each a BushObject or a BloodLeadObject

    // Saved; to be restored before the start.
    bool isBroken = false, isEmptyContainer = false;
    std::string herbTag = "Untagged"; // "Resource": it can be taken
    std::string herbNameChosenPrefab;

    std::string Name() const override;
    int TakeDamage(const DamageInfo& damageInfo) override;
    bool IsDead() const override { return isBroken; }
    void Die() override;
    void SetStartHealth() override { Health = StartHealth; }

    void OnStart() override;
    DESCRIBE(BunkerGlassContainerController, (BaseCharacterController), soundDelay, SolidState, BrokenState,
             BreakingState, LocalizationNameKey, herbPrefabs, isBroken, isEmptyContainer, herbTag,
             herbNameChosenPrefab, SwapContainer, BreakSoundStart)

private:
    void ContainerInstantiate();
    const rt::Object* ChosingHerb();
    void HerbInstantiate(const rt::Object& prefab);
    void EnableHerbToPickUp();
    void HerbIsPickedUp();
    void LeaveTargets();
    void SwapContainer();
    void BreakSoundStart();

    rt::Ref<rt::Object> herbInstantiated;
};

} // namespace game
