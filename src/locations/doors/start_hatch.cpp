// The hatch of the start bunker falls shut behind the hero, once in his life.
#include "core/first_steps.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/audio/audio.hpp"
#include "sound/audio_settings.hpp"

namespace game {
using namespace rt;

class BunkerStartingExitController : public Component {
public:
    void OnStart() override {
        const bool falls = kFlagAnimateCloseHatch.Get();
        if (falls)
            kFlagAnimateCloseHatch.Set(false);
        if (auto* animator = object->Get<Animator>())
            animator->SetBool("Closed", !falls);
        auto* sound = AudioSettings::Instance().SetMixerSound(object->Get<AudioSource>());
        if (falls && sound)
            sound->Play();
    }
    DESCRIBE(BunkerStartingExitController, (Component))
};
REGISTER_COMPONENT(BunkerStartingExitController)

} // namespace game
