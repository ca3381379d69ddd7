// On a way to a mark, which leads beyond what the player sees, he stops once when somebody notices him or
// stands where he would pass. Sent on from there he goes, whoever comes.
#pragma once

#include "runtime/math/math.hpp"

#include <optional>

namespace game {

class PlayerMainCharacterController;

class Lookout {
public:
    void SetOut(const PlayerMainCharacterController& hero);
    bool Halts(const PlayerMainCharacterController& hero); // each frame of the way; tells the player why

private:
    std::optional<rt::Vec3> halted_; // where
    double heedless_ = 0;            // until then he goes on
};

} // namespace game
