/*
 * Shifts its object by the offset of the FollowTarget found and hands the sound sources under it
 * to the audio settings; without a FollowTarget it does neither.
 */
#include "hero/set_audio_sourse.hpp"

#include "hero/follow_target.hpp"
#include "runtime/audio/audio.hpp"
#include "sound/audio_settings.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(SetAudioSourse)

void SetAudioSourse::OnStart() {
    const auto* camera = FindFirst<FollowTarget>();
    if (!camera)
        return;
    object->transform.SetPosition(object->transform.Position() + camera->offset);
    for (AudioSource* source : object->GetAllInChildren<AudioSource>(true))
        AudioSettings::Instance().SetMixerSound(source);
}

} // namespace game
