// Brings an object with sounds to where the ears are, and lets all of them obey the player's switch.
#include "characters/follow_target.hpp"
#include "hud/audio_settings.hpp"

namespace game {
using namespace rt;

class SetAudioSourse : public Component {
public:
    void OnStart() override {
        const auto* camera = FindFirst<FollowTarget>();
        if (!camera)
            return;
        object->transform.SetPosition(object->transform.Position() + camera->offset);
        for (AudioSource* source : object->GetAllInChildren<AudioSource>(true))
            AudioSettings::Instance().SetMixerSound(source);
    }
    DESCRIBE(SetAudioSourse, (Component))
};
REGISTER_COMPONENT(SetAudioSourse)

} // namespace game
