// Which trigger volumes are entered by what, and the events that follow.
#pragma once

#include "runtime/physics/volume.hpp"

namespace rt {

class Contacts {
public:
    void Changed(Volume& volume) {
        if (!std::exchange(volume.changed, true))
            changed_.emplace_back(volume.collider);
    }
    void Remove(Volume& volume); // silently: a volume that is switched off raises no exit

    // Looks at what has changed since the last call and raises the events of one step. Handlers may do
    // anything.
    void Step(VolumeTree& tree);

private:
    struct Pair { // the older one first
        std::uint64_t serialA, serialB;
        Volume *a, *b;
        auto operator<=>(const Pair&) const = default;
    };
    std::vector<Pair> pairs_; // sorted
    std::vector<Ref<Collider>> changed_;
};

} // namespace rt
