// A way over the walkable ground, as FindPath in navigation.hpp gives it.
#pragma once

#include "runtime/math/math.hpp"
#include "runtime/scene/routine.hpp"

#include <boost/describe/enum.hpp>

#include <vector>

namespace rt {

enum class PathStatus { Complete, Partial, Invalid };
BOOST_DESCRIBE_ENUM(PathStatus, Complete, Partial, Invalid)

struct Path {
    PathStatus status = PathStatus::Invalid;
    std::vector<Vec3> corners; // partial: the last corner is the nearest reachable point
    bool exact = false;        // it turns where it needn't, and no corner is cut short
    float Length() const;      // largest float below two corners
};

} // namespace rt
