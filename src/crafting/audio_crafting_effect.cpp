/*
 * Loops a station's sound on a child object of its own while the station works and the hero is
 * near. SetActiveSound is meant to be called repeatedly: each call measures the distance again and
 * creates, keeps or removes the source.
 */
#include "crafting/audio_crafting_effect.hpp"

#include "core/the_hero.hpp"
#include "runtime/animation/animation.hpp"
#include "sound/audio_settings.hpp"

#include <limits>

namespace game {
using namespace rt;

REGISTER_COMPONENT(AudioCraftingEffect)

float AudioCraftingEffect::GetDistanceToPlayer() const {
    const Object* hero = TheHero::object.Get();
    // Without a hero the distance exceeds any usual range, so the sound stays off.
    if (!hero)
        return std::numeric_limits<float>::max();
    const Vec3 way = hero->transform.Position() - object->transform.Position();
    return glm::dot(way, way);
}

void AudioCraftingEffect::SetSettingAudioSource(const AudioSource& fromSource, AudioSource& toSource) const {
    toSource.spatial = fromSource.spatial;
    toSource.group = fromSource.group;
    toSource.rollOff = fromSource.rollOff;
    // With the default 100 this gives 20, while the sound is already removed beyond 10, the root
    // of 100.
    toSource.maxDistance = distanceSound / 5;
}

void AudioCraftingEffect::Silence() {
    // The object was made for this source alone, so the whole object goes.
    if (_source)
        Destroy(_source->object);
    _source = nullptr;
}

void AudioCraftingEffect::SetActiveSound(bool active) {
    if (!active || GetDistanceToPlayer() > distanceSound)
        return Silence();
    // A source that still plays is left alone, so repeated calls don't start the loop anew.
    if ((_source && _source->Playing()) || !clipResource.Get())
        return;
    Silence();
    Object& sound = Create("AudioCraftingEffect", object);
    _source = sound.Add<AudioSource>();
    SetSettingAudioSource(*AudioSettings::Instance().sourceEnemy, *_source);
    _source->loop = true;
    _source->sound = clipResource;
    _source->volume = volume;
    _source->Play();
}

} // namespace game
