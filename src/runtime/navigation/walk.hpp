// Where an agent stands and where it is going.
#pragma once

#include "runtime/navigation/nav_mesh.hpp"

namespace rt {

struct NavAgent::Walk {
    Place place;   // none: off the mesh
    Vec3 shown{0}; // where the object was put last; anywhere else, code has moved it
    Vec3 shift{0}; // from the place to there, fading, after the floor under it was cut away
    unsigned transform = 0, mesh = 0; // versions that this was true for

    Vec3 destination{0};
    PathStatus status = PathStatus::Invalid;
    std::vector<Vec3> corners; // of the whole path; those before `next` are behind
    std::size_t next = 0;
    bool exact = false;    // of the path
    bool pending = false;  // a path must be found before the next step
    bool outdated = false; // a better one may exist by now
    bool arrived = false, stopped = false;

    Vec3 velocity{0}, desired{0};
    Vec3 moved{0};         // by hand since the last frame
    Vec3 byHand{0};        // the velocity that made
    float blocked = 0;     // seconds without getting on; below zero: waits before it tries again
    float shoving = 0;     // seconds for which it no longer goes round others
    bool disturbed = true; // was pushed or placed: look whether it stands in somebody
    bool active = false;   // took part in the last step

    bool HasPath() const { return next < corners.size(); }
    bool Walking() const { return place && HasPath() && !arrived && !stopped && blocked >= 0; }
    float Remaining() const; // along the path, on the flat
    void Take(Path path);
    // From where it is now. An exact one keeps its corners as long as a way leads to the next of them.
    Path Renewed(NavMesh& on) const;
    void Forget(); // the path
};

inline Vec3 Flat(Vec3 v) {
    return {v.x, 0, v.z};
}

} // namespace rt
