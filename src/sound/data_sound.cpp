/*
 * Gives a sound its source at the first call of source(), set up like the shared sourceEnemy,
 * which must be there by then. Asking isPlaying() creates nothing: no source means not playing.
 */
#include "sound/data_sound.hpp"

#include "runtime/audio/audio.hpp"
#include "sound/audio_settings.hpp"

namespace game {
using namespace rt;

AudioSource& DataSound::source() {
    if (!source_) {
        source_ = parent->Add<AudioSource>();
        SetSettingAudioSource(*AudioSettings::Instance().sourceEnemy, *source_);
    }
    return *source_;
}

bool DataSound::isPlaying() const {
    return source_ && source_->Playing();
}

std::string DataSound::clipResource() const {
    const std::string& name = _clipResource.name;
    const std::size_t first = name.find_first_not_of(' ');
    // For " hit " first is 1 and the last letter stands at 3, so 3 characters are kept. A name of
    // blanks alone gives "".
    return first == std::string::npos ? "" : name.substr(first, name.find_last_not_of(' ') - first + 1);
}

// Copies how a sound is heard, not which one or how loud; those are left to the caller.
void DataSound::SetSettingAudioSource(const AudioSource& fromSource, AudioSource& toSource) {
    toSource.spatial = fromSource.spatial;
    toSource.group = fromSource.group;
    toSource.playOnStart = fromSource.playOnStart;
    toSource.maxDistance = fromSource.maxDistance;
    toSource.rollOff = fromSource.rollOff;
}

} // namespace game
