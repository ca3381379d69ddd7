/*
 * Marks a circle on the ground and later hurts those still inside. PerformAttack shows the mark
 * and sets off the clip; the clip calls SlamPerformed, which strikes whoever is listed in
 * affectedCharacters. The trigger methods keep that list while the hero walks in and out. OnUpdate
 * also gives a hint about the mark, once.
 */
#include "enemies/slam_attack.hpp"

#include "characters/damage_info.hpp"
#include "core/news.hpp"
#include "core/stored_value.hpp"
#include "enemies/enemy_audio_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/scene/optional_part.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(SlamAttack)

static constexpr StoredValue<bool> kKnowsRing{"KnowsRedRing"};

// Radius times scale: a radius of 1.5 on an object scaled by 2 reaches 3 metres. Without a volume
// it is 0, and OnStart leaves the mark as it is.
float SlamAttack::Reach() const {
    const auto* volume = object->Get<SphereCollider>();
    return volume ? volume->radius * object->transform.Scale().x : 0;
}

void SlamAttack::OnStart() {
    constexpr float hisWidth = 0.35f; // metres: he who stands beside the volume reaches into it
    // Divides by the scale again because a local scale is multiplied by the parent's: 3.35 metres
    // at scale 2 gives 1.675.
    if (AreaVisualizer && Reach() > 0)
        AreaVisualizer->transform.SetLocalScale(Vec3((Reach() + hisWidth) / object->transform.Scale().x));
}

// As it comes, so that he has read it when he first stands in the mark; after the news that it comes.
void SlamAttack::OnUpdate() {
    SpecialAttackController::OnUpdate();
    constexpr float soon = 0.5f; // seconds
    // Once the hint is known no mover is looked up, so the time stays 0 and the method ends early.
    const auto* mover = kKnowsRing.Get() ? nullptr : object->Get<EnemyMovementController>();
    // Counts unbroken hunting only: a pause sets it back to 0.
    hunts_ = mover && mover->isHunting ? hunts_ + Time().delta : 0;
    if (hunts_ < soon)
        return;
    // One value serves all creatures of this kind, so the first to hunt long enough gives the hint
    // for the rest.
    kKnowsRing.Set(true);
    News::Urgent(Locale::TextOr("EventShowMessage/Message_RedRing", "Out of the red ring!"));
}

bool SlamAttack::CanPerformAttack() {
    return SkillCooldownTimer > SkillCooldown && characterController->DistanceToPlayer <= SlamMaxDistance;
}

void SlamAttack::PerformAttack() {
    isPerforming = true;
    Show(AreaVisualizer, true);
    if (AreaVisualizer && SpriteAreaVisualizer)
        StartRoutine(FadeSprite(0, 1, 1));
    if (animator && (SpecialAttackNum == 1 || SpecialAttackNum == 2))
        animator->SetTrigger(SpecialAttackNum == 1 ? "SpecialAttack1Trigger" : "SpecialAttack2Trigger");
}

Routine SlamAttack::FadeSprite(float from, float to, float time) {
    // Runs for the longer of the two times, since the tint and the fill end apart. With 1 and 1.75
    // seconds, after 0.875 the tint stands at 0.875 and the fill at half; the tint then stays full
    // while the fill grows on.
    for (float passed = 0; passed < std::max(time, SlamDelay) && SpriteAreaVisualizer;) {
        passed += Time().delta;
        SpriteAreaVisualizer->tint.a = glm::mix(from, to, std::min(1.f, passed / time));
        if (Object* fill = SpriteAreaVisualizer->object->FindBelow("Fill"))
            fill->transform.SetLocalScale(Vec3(std::min(1.f, passed / SlamDelay)));
        co_await NextFrame{};
    }
}

void SlamAttack::SlamPerformed() {
    // The clip may still call after CancelAttack; then nobody must be hurt.
    if (!isPerforming)
        return;
    std::vector<BaseCharacterController*> struck;
    // A character is listed once for each of its colliders inside, but must be hurt only once,
    // hence the search in struck.
    for (const auto& character : affectedCharacters)
        if (character && !character->IsDead() && std::ranges::find(struck, character.Get()) == struck.end())
            struck.push_back(character.Get());
    constexpr float far = 50; // metres
    // Cover saves from the blow, though effect and voice follow all the same.
    if (const auto* mover = object->Get<EnemyMovementController>(); mover && mover->WallBeforeHero(far))
        struck.clear();
    for (BaseCharacterController* character : struck)
        character->TakeDamage({SlamDamage, DamageType::Hit, "Slam", object});
    if (SlamEffect)
        SlamEffect->Play();
    Show(SlamEffectObject, true);
    Show(AreaVisualizer, false);
    if (auto* voice = object->Get<EnemyAudioController>())
        voice->PlayAtack();
}

// Ends the attack and hides the effect; the mark itself has gone already in SlamPerformed.
void SlamAttack::SpecialCompleted() {
    isPerforming = false;
    SpecialAttackController::SpecialCompleted();
    Show(SlamEffectObject, false);
}

void SlamAttack::CancelAttack() {
    isPerforming = false;
    Show(SlamEffectObject, false);
    Show(AreaVisualizer, false);
}

void SlamAttack::OnTriggerEnter(Collider& other) {
    if (other.object->Tag() == "Player")
        if (auto* character = other.object->Get<BaseCharacterController>())
            affectedCharacters.emplace_back(character);
}

void SlamAttack::OnTriggerExit(Collider& other) {
    // Takes out one entry for each exit, to match the one added for each entry. With two colliders
    // inside, the hero stays listed until both have left.
    const auto left = std::ranges::find_if(affectedCharacters, [&](const auto& character) {
        return character && character->object == other.object;
    });
    if (left != affectedCharacters.end())
        affectedCharacters.erase(left);
}

} // namespace game
