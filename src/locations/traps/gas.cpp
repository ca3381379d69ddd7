/*
 * Lets smoke and gas out around the hero and ties the damage to what can be seen. The zones start
 * on HeroCame, and two of them run a cycle with random pauses. SmokeHarm reads isShow from a
 * SmokeEmissionTrigger on its own object, while the pipe and door zones switch a volume together
 * with its particles.
 */
#include "locations/traps/gas.hpp"

#include "core/news.hpp"
#include "locations/doors/card_access_object.hpp"
#include "locations/traps/fan_generator.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/math/random.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/text/locale.hpp"
#include "sound/audio_settings.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(SmokeDamage)
REGISTER_COMPONENT(SmokeEmissionTrigger)
REGISTER_COMPONENT(SmokeHarm)
REGISTER_COMPONENT(SmokePipeEffect)
REGISTER_COMPONENT(SmokeTrigger)

void SmokeDamage::OnCreate() {
    AudioSettings::Instance().SetMixerSound(object->Get<AudioSource>());
}

void SmokeEmissionTrigger::HeroCame() {
    // A cycle runs on for a while after he has left; if he is back before it ends, a second one
    // must not start beside it.
    if (!cycle_.Running())
        cycle_ = StartRoutine(Cycle());
}

Routine SmokeEmissionTrigger::Cycle() {
    const auto switchTo = [this](bool on) {
        isShow = on;
        for (Particles* smoke : object->GetAllInChildren<Particles>())
            on ? smoke->Play() : smoke->Stop();
    };
    // Asked once a round, so smoke that he walks away from is still put out before the loop ends.
    while (Hero()) {
        switchTo(true);
        co_await Seconds{Random::Float(2, 5)};
        switchTo(false);
        co_await Seconds{Random::Float(5, 10)};
    }
}

bool SmokeHarm::Working() const {
    const auto* smoke = object->Get<SmokeEmissionTrigger>();
    return !smoke || smoke->isShow;
}

void SmokeHarm::HeroCame() {
    if (isShowMessage)
        ShowMessage();
    DamageZone::HeroCame();
}

void SmokeHarm::ShowMessage() const {
    const auto* generator = object->GetInParents<FanGenerator>();
    if (!generator)
        return;
    std::string told;
    if (!generator->isOpen)
        told = Locale::TextOr("EventShowMessage/Message_ToStartVentilation",
                              "Gas! I have to get the fans going");
    // Both parts can apply: standing fans and a shut door give two sentences joined by a full
    // stop, running fans and an open door give no message.
    if (generator->door && !generator->door->IsOpen())
        told += (told.empty() ? "" : ". ") +
                Locale::TextOr("EventShowMessage/Message_InTrap", "The door has shut behind me");
    if (!told.empty())
        News::Urgent(told);
}

static void Smoke(const Ref<Particles>& from, bool on) {
    if (!from)
        return;
    on ? from->Play() : from->Stop();
    if (auto* sound = from->object->GetInChildren<AudioSource>())
        on ? sound->Play() : sound->Stop();
    // Goes off with the smoke, so that the volume doesn't stay behind unseen.
    if (auto* volume = from->object->Get<Collider>())
        volume->SetEnabled(on);
}

void SmokePipeEffect::Switch(int pipe) {
    // Goes through the whole list, which puts out the pipe before; -1 matches no index and so puts
    // out all.
    for (int i = 0; i < static_cast<int>(smokeList.size()); ++i)
        Smoke(smokeList[static_cast<std::size_t>(i)], i == pipe);
}

void SmokePipeEffect::HeroCame() {
    cycle_.Stop();
    cycle_ = StartRoutine(Cycle());
}

void SmokePipeEffect::HeroLeft() {
    // The cycle may be stopped while a pipe smokes, and nothing else would put that one out.
    cycle_.Stop();
    Switch(-1);
}

Routine SmokePipeEffect::Cycle() {
    const int pipes = static_cast<int>(smokeList.size());
    // Three pipes go 0, 1, 2, 0. An empty list ends the loop before the remainder could divide by
    // zero.
    for (int pipe = 0; pipes > 0; pipe = (pipe + 1) % pipes) {
        Switch(pipe);
        co_await Seconds{Random::Float(2, 3)};
        Switch(-1);
        co_await Seconds{Random::Float(5, 15)};
    }
}

void SmokeTrigger::HeroCame() {
    if (!door || door->IsOpen())
        ShowSmoke();
}

void SmokeTrigger::Switch(bool on) const {
    for (const auto& smoke : smokeList)
        Smoke(smoke, on);
}

} // namespace game
