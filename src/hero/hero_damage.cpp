// What hurts him, what his armour keeps off, and the numbers that jump up over his head.
#include "characters/armour.hpp"
#include "characters/damage_info.hpp"
#include "characters/recoil.hpp"
#include "core/event_manager.hpp"
#include "core/first_steps.hpp"
#include "core/game_scenes.hpp"
#include "core/news.hpp"
#include "core/player_death.hpp"
#include "core/player_state.hpp"
#include "effects/floating_text_controller.hpp"
#include "hero/hero_armour.hpp"
#include "hero/hero_fight.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_main_character_controller.hpp"
#include "items/stats_collection.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/scene/scene_change.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

namespace {

bool PassesArmour(DamageType type) {
    return type == DamageType::EatWater || type == DamageType::Radiation || type == DamageType::ToxicGas;
}

// Only a place with a HUD can show his death and the ways back; one that he is just leaving can't keep what
// he carried either.
bool CanDieHere() {
    const std::string& scene = ActiveSceneName();
    return !SceneChanging() && scene != GameScenes::map && GameScenes::IsPlayScene(scene);
}
const bool answered = MustLive.Answer([] { return !CanDieHere(); });

} // namespace

void PlayerMainCharacterController::SetStartHealth() {
    if (const PlayerState* hub = PlayerState::Instance.Get())
        Health = static_cast<int>(hub->HP);
}

int PlayerMainCharacterController::TakeDamage(const DamageInfo& damageInfo) {
    if (IsDead())
        return 0;
    if (damageInfo.type == DamageType::ToxicGas && Armour().isGasMaskEquiped) {
        Armour().WearMask(damageInfo.source);
        return 0;
    }
    if (auto* source = object->Get<AudioSource>(); source && !source->Playing() && !CharacterHit.empty())
        source->PlayOnce(CharacterHit, 0.3f);
    OnDamageTaken();
    if (damageInfo.type != DamageType::Radiation)
        EventManager::TriggerEvent(Events::PlayerDamageTaken);
    if (damageInfo.type != DamageType::Radiation && damageInfo.type != DamageType::EatWater)
        Harmed();

    const bool passes = PassesArmour(damageInfo.type);
    const bool spared =
        Health < 26 && kFlagTutorial.Exists() && kFlagTutorial.Get(); // the first steps can't kill
    int damage = spared ? 0 : damageInfo.damage;
    if (!passes) {
        Work().BreakOff();
        Recoil::Show(*object, damageInfo.attacker);
        damage = RoundHalfEven(PastArmour(Armour().currentArmorValue) * static_cast<float>(damage));
        if (damage < Health && animator)
            animator->SetTrigger("HitTrigger");
    }
    if (extraResistance > 0)
        damage = RoundHalfEven((1 - extraResistance) * static_cast<float>(damage));

    PlayerState* hub = PlayerState::Instance.Get();
    int left = std::max(0, (hub ? static_cast<int>(hub->HP) : Health) - damage);
    if (left == 0 && !IsDead() && !CanDieHere())
        left = 1;
    if (!passes)
        Armour().Wear(damageInfo.source);
    if (left > 0) {
        Health = left;
        if (hub)
            hub->SaveHP(static_cast<float>(left), true);
        if (damageInfo.type == DamageType::Hit && !isBuilding_)
            Fight().StrikeBack();
    } else if (!IsDead()) { // his death stores it, together with all that it changes
        Killed(damageInfo.source);
        Die();
    }
    return damage;
}

// An empty stomach reports "Water" and thirst "Hunger": so they stand in the reports of deaths.
void PlayerMainCharacterController::Suffer(const Suffering& need) {
    const char* source = need.from == PlayerStat::Radiation ? "Radiation"
                         : need.from == PlayerStat::Hunger  ? "Water"
                                                            : "Hunger";
    const bool radiation = need.from == PlayerStat::Radiation;
    if (radiation && PlayerState::Instance &&
        PlayerState::Instance->radiation <= static_cast<float>(need.damage))
        News::Urgent(Locale::TextOr("HUD/Radiation", "Radiation!")); // the first that he takes
    TakeDamage({need.damage, radiation ? DamageType::Radiation : DamageType::EatWater, source});
}

// Also food, medicine and rest come here.
void PlayerMainCharacterController::StatHPChanged(const Stat& stat) {
    Health = static_cast<int>(stat.currentValue());
    if (Health <= 0 && !IsDead()) {
        Killed("Food");
        Die();
    }
    const int before = std::exchange(currHP, Health);
    if (Health == before || before == 0)
        return;
    if (!IsDead())
        FloatingTextController::CreateFloatingText(
            (Health > before ? "+ " : "- ") + std::to_string(std::abs(Health - before)), object->transform,
            1.9f); // at his feet it would hide the fight
}

} // namespace game
