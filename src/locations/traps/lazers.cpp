/*
 * Plays beams on and off and hurts the hero if they burn while he is in them. Two routines run
 * side by side: cycle_ starts the clips through Kindle, and watch_, begun when he walks in, waits
 * for isShown. That flag is set apart from the cycle, so the hit follows the burning beam and not
 * the moment its clip starts.
 */
#include "locations/traps/lazers.hpp"

#include "core/news.hpp"
#include "core/stored_value.hpp"
#include "locations/doors/card_access_object.hpp"
#include "locations/traps/hero_in_danger.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/math/random.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

static constexpr StoredValue<bool> kKnowsLasers{"KnowsLasers"};

REGISTER_COMPONENT(LazerController)
REGISTER_COMPONENT(LazerHandler)
REGISTER_COMPONENT(LazerTrigger)

void LazerBarrier::Kindle(bool on) {
    kindled_ = on;
    if (auto* animator = object->Get<Animator>())
        animator->Play(on ? "ShowLazer" : "HideLazer");
}

void LazerBarrier::LazerShow() {
    // A cycle left running would put the beams out again after its wait.
    cycle_.Stop();
    cycle_ = {};
    Kindle(true);
}

void LazerBarrier::LazerReset() {
    cycle_.Stop();
    cycle_ = StartRoutine(LazerWork());
}

void LazerBarrier::OnEnable() {
    CallLater([this] { LazerReset(); }, 0); // the doors stand as they were left by then
}

void LazerBarrier::OnDisable() {
    cycle_.Stop();
    watch_.Stop();
    cycle_ = watch_ = {};
    // If isShown stayed set, whoever walks in after the next switching on would be hit before the
    // beams burn.
    isShown = kindled_ = false;
}

void LazerBarrier::OnTriggerEnter(Collider& other) {
    if (other.object->Tag() != "Player")
        return;
    watch_.Stop();
    watch_ = StartRoutine(LazerBringDead());
}

void LazerBarrier::OnTriggerExit(Collider& other) {
    // Leaving while the beams are still off ends the wait, and he gets past unhurt.
    if (other.object->Tag() == "Player")
        watch_.Stop();
}

Routine LazerBarrier::LazerBringDead() {
    while (!isShown) {
        HeroWaits();
        co_await NextFrame{};
    }
    // Read before it is set below: the first hit takes 25, later ones 100.
    const bool first = !kKnowsLasers.Get(); // it teaches; the next one kills
    HurtHero({first ? 25 : 100, DamageType::LaserHit, "Laser"});
    if (!first)
        co_return;
    kKnowsLasers.Set(true);
    News::Urgent(Locale::TextOr("Bunker/Singed", "Only singed. The next beam cuts through."));
}

Routine LazerController::LazerWork() {
    while (IsWork) {
        Kindle(true);
        co_await Seconds{5};
        Kindle(false);
        co_await Seconds{3};
    }
}

float LazerHandler::Seconds(float fixed) const {
    // Drawn anew for each wait. Once he has waited in the beams, HeroWaits lowers the upper limit,
    // by default from 5 to 2, so later draws lie between 1 and 2; a wait already running keeps its
    // length.
    return isRandomHideShowPeriod ? Random::Float(minRangeValue, maxRangeValue) : fixed;
}

Routine LazerHandler::LazerWork() {
    while (IsWork) {
        ShowLazerCondition();
        // The member function Seconds hides the type of that name, hence rt:: here.
        co_await rt::Seconds{Seconds(showTimeLazer)};
        Kindle(false);
        if (sound)
            sound->Stop();
        co_await rt::Seconds{Seconds(hideTimeLazer)};
    }
}

void LazerHandler::ShowLazerCondition() {
    const bool open =
        (doorObject && doorObject->IsOpen()) || (cardAccessDoorObject && cardAccessDoorObject->IsOpen());
    // Asked once a round: behind a shut door the round passes dark, and a door that closes later
    // doesn't put out beams already lit.
    if (open || (!doorObject && !cardAccessDoorObject))
        ShowLazarBeams();
}

void LazerHandler::ShowLazarBeams() {
    Kindle(true);
    if (sound)
        sound->Play();
}

void LazerTrigger::OnTriggerEnter(Collider& other) {
    if (other.object->Tag() == "Player" && lazer)
        lazer->SetActive(true);
}

} // namespace game
