#pragma once

namespace game {

// Who can hurt from afar.
class Gunman {
public:
    virtual ~Gunman() = default;
    virtual float ShotRange() const = 0; // metres; 0: he holds no gun
};

} // namespace game
