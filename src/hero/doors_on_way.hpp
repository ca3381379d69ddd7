// A shut door opens only when the hero stands before it, so that he walks there first.
#pragma once

#include "locations/i_interactable.hpp"

#include <optional>

namespace game {

class HeroWork;

class DoorsOnWay {
public:
    // To the first one before the thing, or before the ground if there is none; false: he needs to open none.
    bool SetOut(HeroWork& work, IInteractable* thing, rt::Vec3 ground, bool whereverItLeads);
    void GoOn(HeroWork& work); // each frame: through it, and to what lies beyond
    void Forget() { beyond_.reset(); }
    bool GoesThrough() const { return beyond_.has_value(); }
    bool WillUse() const { return beyond_ && beyond_->thing; } // what lies beyond

private:
    struct Beyond {
        rt::Vec3 goal;
        rt::Ref<IInteractable> thing;
        double until; // he has given up, or somebody holds him up
        bool opensByItself = false;
        std::optional<double> stands{}; // since then, before the last door on the way
    };
    std::optional<Beyond> beyond_;
};

} // namespace game
