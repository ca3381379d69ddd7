/*
 * Finds the shut doorway to walk up to first, searching backwards from the goal.
 */
#include "locations/doorway.hpp"

#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/world.hpp"

#include <vector>

namespace game {
using namespace rt;

bool Leads(Vec3 from, Vec3 to) {
    return FindPath(from, to).status == PathStatus::Complete;
}

std::optional<Vec3> Doorway::Between(Vec3 here, Vec3 goal) {
    if (Leads(here, goal))
        return {};
    std::vector<const Doorway*> doors;
    for (const Doorway* door : FindAll<Doorway>())
        doors.push_back(door);
    std::vector<Vec3> ends{goal}; // and where he stands before each door on the way there
    // By index, because ends grows inside the loop. If A and then B bar the way, B's near side is
    // added first, and from there A's is found and returned.
    for (std::size_t i = 0; i < ends.size(); ++i)
        for (const Doorway*& door : doors) {
            if (!door)
                continue;
            const auto [front, back] = door->Sides();
            const bool inside = Leads(back, ends[i]);
            if (!inside && !Leads(front, ends[i]))
                continue;
            const Vec3 near = inside ? front : back;
            if (Leads(here, near))
                return near;
            ends.push_back(near);
            // Each doorway is used once, so the search ends even where they form a ring.
            door = nullptr;
        }
    return {};
}

} // namespace game
