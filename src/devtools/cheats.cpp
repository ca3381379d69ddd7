// Buttons and switches that spare a developer the way to what he wants to see.
#include "characters/damage_info.hpp"
#include "characters/hunted.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/world_clock.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/input/input.hpp"
#include "runtime/render/render.hpp"
#include "runtime/render/screen.hpp"

namespace game {
using namespace rt;

namespace {

class DamagePlayer : public Component {
public:
    int damage = 1000;
    void TakeDamage() {
        // Where there is no hero, the press does nothing.
        if (auto* hero = Hunted::Instance.Get())
            hero->TakeDamage({damage, DamageType::Hit, "Cheat-Death"});
    }
    DESCRIBE(DamagePlayer, (Component), damage, TakeDamage)
};
REGISTER_COMPONENT(DamagePlayer)

// Strikes whomever it stands on dead.
class Kill : public Component {
public:
    bool kill = false;
    // Just raises the flag; the blow falls in the next OnUpdate. Setting the flag directly has the
    // same effect.
    void Now() { kill = true; }
    void OnUpdate() override {
        // The flag is cleared as it is read, before any damage is dealt, so one request gives one
        // blow and not one in each frame.
        if (!std::exchange(kill, false))
            return;
        const DamageInfo blow{1000, DamageType::None, "Killer"};
        // Hero and enemy are looked up separately, and an object with neither component is left
        // alone.
        if (auto* hero = object->Get<Hunted>())
            hero->TakeDamage(blow);
        if (auto* enemy = object->Get<EnemyCharacterController>())
            enemy->TakeDamage(blow);
    }
    DESCRIBE(Kill, (Component), kill, Now)
};
REGISTER_COMPONENT(Kill)

class ClearQuestsRaidersBtn : public Component {
public:
    void Clear() {
        // The quests exist as an instance or not at all; without one there is nothing to clear and
        // the press is ignored.
        if (RaiderQuests::Instance)
            RaiderQuests::Instance->ClearQuestsRaiders();
    }
    void ClearQuestsMia() {
        if (MiaQuests::Instance)
            MiaQuests::Instance->RefreshMiaQuest();
    }
    void ClearTaun_City() { // nobody has been there
        PlayerPrefsExtend::SetString("LocationSaveTaun_City", "");
    }
    DESCRIBE(ClearQuestsRaidersBtn, (Component), Clear, ClearQuestsMia, ClearTaun_City)
};
REGISTER_COMPONENT(ClearQuestsRaidersBtn)

class HideCheat : public Component {
public:
    Ref<Object> _object;
    // Hides the object at the moment this one is enabled. Nothing holds it hidden afterwards, so
    // other code may show it until the next enabling.
    void OnEnable() override {
        if (_object)
            _object->SetActive(false);
    }
    DESCRIBE(HideCheat, (Component), _object)
};
REGISTER_COMPONENT(HideCheat)

// Never stays shown.
class CheetCondition : public Component {
public:
    // Switches off its own object as soon as it is enabled, so whoever shows it sees it go again
    // at once.
    void OnEnable() override { object->SetActive(false); }
    DESCRIBE(CheetCondition, (Component))
};
REGISTER_COMPONENT(CheetCondition)

// A press on the right half of the screen brings the day on by 72 minutes, one on the left half back.
class DemoMobileControls : public Component {
public:
    void OnUpdate() override {
        WorldClock* clock = WorldClock::Instance.Get();
        if (!clock || !Input::PointerDown())
            return;
        // The middle itself counts as left: on a screen 1920 wide, x = 961 goes forward and x =
        // 960 goes back.
        const bool on = Input::Pointer().x > static_cast<float>(Screen::Width()) / 2;
        // The time is a fraction of a day, and 0.05 of 1440 minutes is 72. The sum is handed on as
        // it is, 0.98 becoming 1.03, and what to do past the end of the day is left to the clock.
        clock->SetCurrentTimeOfDay(clock->CurrentTimeOfDay() + (on ? 0.05f : -0.05f));
    }
    DESCRIBE(DemoMobileControls, (Component))
};
REGISTER_COMPONENT(DemoMobileControls)

} // namespace
} // namespace game
