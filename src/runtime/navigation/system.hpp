// The navigation of a world: keeps the active scene's mesh, its obstacles and its agents.
#pragma once

#include "runtime/navigation/crowd.hpp"

namespace rt {

class Navigation : public System {
public:
    static Navigation& Current() { return World::Current().Use<Navigation>(); }

    // With every obstacle worked in; none when the active scene has no ground.
    NavMesh* Mesh();
    void Build(NavSurface& surface);
    void Remove(NavSurface& surface);
    void Add(NavObstacle& obstacle);
    void Remove(NavObstacle& obstacle);
    void Add(NavAgent& agent);
    void Remove(NavAgent& agent);
    // The agent's state with its place up to date; none while it is off the mesh.
    NavAgent::Walk* OnMesh(NavAgent& agent);
    void PutAt(NavAgent& agent, const Place& place);
    void Show(NavAgent& agent, float dt);

    void OnMove(float dt) override;

private:
    struct Obstacle {
        NavObstacle* component;
        unsigned transform = 0;
        Vec3 centre{0}, size{0}; // that `box` was made from
        UprightBox box{};
        NavMesh::Cuts cuts{};
        bool inMesh = false;
    };
    void WatchObstacles();
    void WorkInObstacles();
    void FollowObject(NavAgent& agent, NavMesh& mesh);
    void FindPaths(NavMesh& mesh);

    std::vector<NavSurface*> surfaces_;
    NavSurface* built_ = nullptr; // what mesh_ was made from
    std::unique_ptr<NavMesh> mesh_;
    std::vector<Obstacle> obstacles_;
    NavMesh::Cuts returned_;
    bool obstaclesChanged_ = false;
    std::vector<NavAgent*> agents_;
    std::size_t nextPending_ = 0, nextOutdated_ = 0;
    Crowd crowd_;
};

Ground GatherGround(const NavSurface& surface);

} // namespace rt
