/*
 * Sets the process to the "C" forms of numbers and times, and turns the mixer's sounds down if
 * they are stored as off; the music is not touched here.
 */
#include "start/application_defaults_setup.hpp"

#include "sound/audio_settings.hpp"

#include <clocale>

namespace game {

REGISTER_COMPONENT(ApplicationDefaultsSetup)

void ApplicationDefaultsSetup::OnCreate() {
    std::setlocale(LC_NUMERIC, "C");
    std::setlocale(LC_TIME, "C");
    if (AudioSettings::GetCurrentSoundVolume() == 0)
        AudioSettings::Instance().SoundTurnOff();
}

} // namespace game
