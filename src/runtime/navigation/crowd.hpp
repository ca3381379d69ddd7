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
        Vec3 position; // where it will be after this step
        int near = 0;
        Neighbour neighbours[6]; // the nearest ones
        void Remember(int index, float distance);
    };
    struct Contact {
        int a, b;
    };
    void FindNeighbours(float dt);
    void Steer(NavMesh& mesh, Mover& mover, float dt);
    bool WillCollide(const Mover& mover) const;
    Vec3 GoRound(const Mover& mover, float speed);
    bool Yields(const Mover& to, const Mover& other) const; // `other` makes room for `to`
    void PushApart();
    void Settle(NavMesh& mesh, Mover& mover, float dt);
    void WaitBehindOthers(Mover& mover, float dt);

    std::vector<Mover> movers_;
    std::vector<Contact> contacts_;
    std::unique_ptr<dtObstacleAvoidanceQuery, void (*)(dtObstacleAvoidanceQuery*)> avoidance_;
    unsigned step_ = 0;
};

} // namespace rt
