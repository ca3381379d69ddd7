#pragma once

#include "runtime/scene/component.hpp"

namespace game {

// Brings an object with sounds to where the ears are, and lets all of them obey the player's switch.
class SetAudioSourse : public rt::Component {
public:
    void OnStart() override;
    DESCRIBE(SetAudioSourse, (rt::Component))
};

} // namespace game
