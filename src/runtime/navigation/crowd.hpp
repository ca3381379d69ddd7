// Moves all agents of a mesh by one step: along their paths, round each other, never into each other.
#pragma once

#include "runtime/navigation/walk.hpp"

#include <recastnavigation/DetourObstacleAvoidance.h>

namespace rt {

class Crowd {
public:
    Crowd();
    void Step(NavMesh& mesh, const std::vector<NavAgent*>& agents, float dt);

private:
    struct Neighbour {
        int index;
        float distance;
    };
    struct Mover {
        NavAgent* agent;
        NavAgent::Walk* walk;
        Vec3 position{0};       // where it will be after this step
        std::size_t corner = 0; // the first one of those that this step passes
        float left = 0;         // metres to its goal
        int near = 0;
        Neighbour neighbours[6]{}; // the nearest ones
        void Remember(int index, float distance);
    };
    struct Contact {
        int a, b;
    };
    void FindNeighbours(float dt);
    void Steer(NavMesh& mesh, Mover& mover, float dt);
    void PassCorners(const NavMesh& mesh, const Mover& mover) const;
    static Vec3 AlongPath(NavAgent::Walk& walk, float step);
    bool WillCollide(const Mover& mover) const;
    std::optional<Vec3> PastTheNearest(const NavMesh& mesh, const Mover& mover, float speed) const;
    Vec3 GoRound(const Mover& mover, float speed);
    bool Yields(const Mover& to, const Mover& other) const; // `other` makes room for `to`
    bool Behind(const Mover& hind, const Mover& front) const;
    float ShareOf(const Mover& a, const Mover& b) const;
    bool Shoves(const Mover& a, const Mover& b) const; // `a` moves `b` out of its way
    void PushApart();
    void Settle(NavMesh& mesh, Mover& mover, float dt);
    bool Touches(const Mover& mover) const; // anybody
    void Queue(const NavMesh& mesh, Mover& mover, float dt);

    std::vector<Mover> movers_;
    std::vector<Contact> contacts_;
    std::unique_ptr<dtObstacleAvoidanceQuery, void (*)(dtObstacleAvoidanceQuery*)> avoidance_;
    unsigned step_ = 0;
};

} // namespace rt
