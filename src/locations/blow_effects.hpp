// What is seen and heard when a tool strikes something.
#pragma once

#include "runtime/audio/audio.hpp"

namespace rt {
struct Clip;
}

namespace game {

// Ten particles of a copy of the template, which is gone after some seconds, whatever becomes of the thing.
void ThrowChips(const rt::Ref<rt::Object>& particles, const rt::Transform& at, int seconds);
// The thing trembles under the blow.
void Shake(rt::Object& thing, const rt::Asset<rt::Clip>& how);
// Silent when the player has switched sounds off.
void PlayHere(const rt::Asset<rt::Sound>& clip, const rt::Transform& at);
// That it holds, and how many more it takes.
void PlayBlow(int left, const rt::Asset<rt::Sound>& sound, const rt::Transform& at);

} // namespace game
