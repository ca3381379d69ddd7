/*
 * Plays three layers of sound: one at all times, one by day and one by night. OnStart gives each
 * layer a looping source for its bed and a second one for calls. OnUpdate fades the levels, starts
 * the beds and lets Call place single sounds around the listener. Each Heard points into the
 * component's own Air fields, so these must stay in place while it runs.
 */
#include "sound/air_of_place.hpp"

#include "runtime/audio/sound.hpp"
#include "runtime/math/random.hpp"
#include "sound/background_music.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(AirOfPlace)

void AirOfPlace::OnStart() {
    for (const Air* air : {&always, &day, &night}) {
        Heard heard;
        heard.air = air;
        for (Ref<AudioSource>* source : {&heard.bed, &heard.caller}) {
            *source = Create("Air", object).Add<AudioSource>();
            (*source)->group = "sound";
        }
        heard.bed->spatial = 0;
        heard.bed->loop = true;
        heard.bed->sound = air->bed;
        heard.bed->volume = 0;
        heard.caller->maxDistance = 40;
        heard.wait = air->pause * Random::Float(0.3f, 1);
        all_.push_back(heard);
    }
}

void AirOfPlace::OnUpdate() {
    const bool dark = BackgroundMusicManager::IsCurrentStateDayNight();
    for (Heard& heard : all_) {
        // always is on throughout, night when dark holds, day when it doesn't.
        const bool now = heard.air == &always || (heard.air == &night) == dark;
        // At 0.1 seconds a frame the level moves by 0.025, so a full fade takes 4 seconds.
        const float step = Time().delta / kFade;
        heard.level = std::clamp(heard.level + (now ? step : -step), 0.f, 1.f);
        if (!heard.bed || !heard.caller)
            continue;
        heard.bed->volume = heard.level * heard.air->volume;
        // Asked again each frame until Prepare succeeds. Once begun, a bed is not started again: a
        // layer that is off only sinks to volume 0.
        const Sound* bed = now && !heard.begun ? heard.bed->sound.Get() : nullptr;
        if (bed && Prepare(*bed)) {
            heard.begun = true;
            heard.bed->Play();
        }
        heard.wait -= Time().delta;
        if (now && heard.wait < 0 && !heard.air->calls.empty())
            Call(heard);
    }
}

void AirOfPlace::Call(Heard& heard) {
    const auto& calls = heard.air->calls;
    // A pause of 8 gives 4 to 12 seconds.
    heard.wait = heard.air->pause * Random::Float(0.5f, 1.5f);
    const Vec3 way = FromEuler({0, Random::Float(0, 360), 0}) * kForward * Random::Float(10, 25);
    heard.caller->object->transform.SetPosition(Audio::Ears() + way);
    heard.caller->pitch = Random::Float(0.92f, 1.08f);
    heard.caller->PlayOnce(
        calls[static_cast<std::size_t>(Random::Int(0, static_cast<int>(calls.size())))].name);
}

} // namespace game
