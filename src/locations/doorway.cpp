#include "locations/doorway.hpp"

#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/world.hpp"

namespace game {
using namespace rt;

static bool Leads(Vec3 from, Vec3 to) {
    return FindPath(from, to).status == PathStatus::Complete;
}

std::optional<Vec3> Doorway::Between(Vec3 here, Vec3 goal) {
    if (Leads(here, goal))
        return {};
    for (const Doorway* door : FindAll<Doorway>()) {
        const auto [front, back] = door->Sides();
        for (const auto& [near, far] : {std::pair(front, back), std::pair(back, front)})
            if (Leads(here, near) && Leads(far, goal))
                return near;
    }
    return {};
}

} // namespace game
