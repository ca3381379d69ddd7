#pragma once

#include <string>

namespace game {

// What opens or breaks and stays so: a door, a wall to tear down, a bench, a trap. Implemented beside
// IInteractable by what the scene itself holds; the location finds it again by its name.
class IMechanism {
public:
    virtual ~IMechanism() = default;
    virtual std::string UniqueName() const = 0; // "": it comes back as new
    virtual bool IsOpen() const { return false; }
    virtual bool OpensAgain() const { return false; } // by itself, soon: who comes back finds it open
    virtual bool IsBroken() const { return false; }
    virtual void Restore(bool open, bool broken) = 0; // without a sound
    // Does it stay as he left it also when the place around it becomes new? `heLies`: his things wait there.
    virtual bool Lasts([[maybe_unused]] bool heLies) const { return false; }
};

} // namespace game
