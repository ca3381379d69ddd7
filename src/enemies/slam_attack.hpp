#pragma once

#include "characters/base_character_controller.hpp"
#include "enemies/special_attack_controller.hpp"
#include "runtime/render/particles.hpp"
#include "runtime/render/render.hpp"

namespace game {

// Marks the ground around it and strikes it: who has not left the volume on its object by then is hurt. The
// mark, Effects/SlamMark, becomes as wide as that.
class SlamAttack : public SpecialAttackController {
public:
    rt::Ref<rt::Object> AreaVisualizer; // the mark; what is called "Fill" in it grows until he strikes
    rt::Ref<rt::SpriteRenderer> SpriteAreaVisualizer;
    rt::Ref<rt::Particles> SlamEffect;
    rt::Ref<rt::Object> SlamEffectObject;
    int SlamDamage = 20;
    float SlamMaxDistance = 5; // metres of way to the hero
    int SpecialAttackNum = 1;  // of its controller, 1 or 2
    float SlamDelay = 1.75f;   // seconds from the mark to the blow in his clip: who fights ends his own first

    bool CanPerformAttack() override;
    void PerformAttack() override;
    void CancelAttack() override;
    void SpecialCompleted() override;
    void SlamPerformed(); // called by the clip as it lands
    float Reach() const;  // metres from its middle to the volume's edge

    void OnStart() override;
    void OnUpdate() override;
    void OnTriggerEnter(rt::Collider& other) override;
    void OnTriggerExit(rt::Collider& other) override;
    DESCRIBE(SlamAttack, (SpecialAttackController), AreaVisualizer, SpriteAreaVisualizer, SlamEffect,
             SlamEffectObject, SlamDamage, SlamMaxDistance, SpecialAttackNum, SlamDelay, SlamPerformed)

private:
    float hunts_ = 0; // seconds
    rt::Routine FadeSprite(float from, float to, float time);
    std::vector<rt::Ref<BaseCharacterController>> affectedCharacters; // once for each volume they are in
};

} // namespace game
