// On a way to a mark, which leads beyond what the player sees, he stops once when somebody notices him or
// stands where he would pass. Sent on from there he goes, whoever comes, unless that one is dead.
#pragma once

#include "runtime/math/math.hpp"
#include "runtime/scene/object.hpp"

namespace game {

class BaseCharacterController;
class PlayerMainCharacterController;

class Lookout {
public:
    void SetOut(const PlayerMainCharacterController& hero);
    bool Halts(const PlayerMainCharacterController& hero); // each frame of the way; tells the player why

private:
    rt::Vec3 halted_{0};                      // where
    rt::Ref<BaseCharacterController> marked_; // then, as the nearest
    double heedless_ = 0;                     // until then he goes on
};

} // namespace game
