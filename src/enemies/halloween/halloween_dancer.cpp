/*
 * Runs the boss from his entry to his reward. TakeDamage lowers his health by the weapon held and
 * calls Die at zero; Die settles experience, news, gifts and the stored flag. OnStart reads that
 * flag on later visits and removes him. His mover chooses only between a special attack and
 * standing idle.
 */
#include "enemies/halloween/halloween_dancer.hpp"
#include "core/the_hero.hpp"

#include "characters/falling_object.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "core/player_state.hpp"
#include "core/saving.hpp"
#include "core/stored_value.hpp"
#include "effects/floating_text_controller.hpp"
#include "enemies/enemy_audio_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "enemies/special_attack_controller.hpp"
#include "hero/hero_weapon.hpp"
#include "items/mails.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/render/particles.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

// Dances where he is, and strikes only with his special attacks.
class HalloweenDancerMovementController : public EnemyMovementController {
public:
    void HauntPlayer() override;
    DESCRIBE(HalloweenDancerMovementController, (EnemyMovementController))
};

REGISTER_COMPONENT(HalloweenDancerCharacterController)
REGISTER_COMPONENT(HalloweenDancerMovementController)

namespace {

// Die sets it to 1 and OnStart tests for exactly that; any other value leaves him in place.
constexpr StoredValue<int> kHalloweenBossDead{"HalloweenBossDead"};

struct Gift {
    ItemName item;
    int number;
};
// Die sends one mail item for each row, with the number given beside it.
constexpr Gift kGifts[]{{ItemName::Weapons_MachineGun, 1}, {ItemName::Weapons_Sledgehammer, 1},
                        {ItemName::Resources_Leather, 2},  {ItemName::Heal_GreenStimulants, 1},
                        {ItemName::Heal_RedStimulants, 1}, {ItemName::Heal_BlueStimulants, 1}};

} // namespace

void HalloweenDancerCharacterController::OnStart() {
    EnemyCharacterController::OnStart();
    if (kHalloweenBossDead.Get() == 1)
        Destroy(object, 1);
}

// The damage passed in is ignored: the weapon in the hero's hands at this moment decides. From 250
// health the sword needs three blows (150, 50, -50), anything else 250.
int HalloweenDancerCharacterController::TakeDamage(const DamageInfo&) {
    if (IsDead())
        return 0;
    const Object* wound = object->FindBelow("BloodPoint");
    if (auto* blood = wound ? wound->GetInChildren<Particles>() : nullptr)
        blood->Emit(14);
    const auto* held = TheHero::Get<HeroWeapon>();
    const bool sword = held && held->currentWeaponID == ItemName::Weapons_Twohandedsword;
    const int blow = sword ? 100 : 1;
    Health -= blow;
    // A deadly blow skips the sound of pain, since Die plays its own.
    if (Health <= 0)
        Die();
    else if (enemyAudioController)
        enemyAudioController->PlayTakeDamage();
    FloatingTextController::CreateFloatingText(std::to_string(-blow), object->transform);
    return blow;
}

void HalloweenDancerCharacterController::Die() {
    if (IsDead())
        return;
    // It must stay a named local: it lives until the method ends, and so spans the experience, the
    // stored flag and the mails.
    const PlayerPrefsExtend::OneCommit together;
    // The last blow may have taken health below zero; from here on it is exactly zero.
    Health = 0;
    movementController->Die();
    LeaveBody();
    if (PlayerState::Instance)
        PlayerState::Instance->AddExperience(Experience);
    GoLimp();
    Fought({LocalizationNameKey, TotalDealtDamage, TotalDealtPassedDamage, "Victory"});
    Beaten(LocalizationNameKey);
    if (enemyAudioController)
        enemyAudioController->PlayDie();
    if (auto* body = object->Get<FallingObject>())
        body->Activate();
    News::Chat(Locale::TextOr("EventShowMessage/Message_GoToHell", ""));
    OnDeathEvent();
    kHalloweenBossDead.Set(1);
    for (const Gift& gift : kGifts)
        Mails::AddMailItem(gift.item, gift.number, 0);
    News::Urgent(Locale::TextOr("Celebrate/Helloween/GiftOnMail", ""));
}

void HalloweenDancerMovementController::HauntPlayer() {
    const bool strikes = isSpecialAttackAvailable();
    // The state is set before the attack starts. No way to the hero is asked for here, which is
    // why he keeps his place.
    ChangeState(strikes ? CharacterState::Attacking : CharacterState::Idle);
    if (strikes)
        SpecialAttack();
}

} // namespace game
