// A finger that has come down on the ground and rests there leads the hero on, as the keys do.
#pragma once

#include <optional>

namespace game {

class PlayerMainCharacterController;

class HeldFinger {
public:
    void ComeDown();
    void LeadOn(const PlayerMainCharacterController& hero); // each frame
    bool Leads() const { return from_.has_value(); }

private:
    std::optional<double> from_; // then, if it still lies there
};

} // namespace game
