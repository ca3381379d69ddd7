// Walking: a mesh of walkable ground per scene, agents on it, obstacles that cut into it.
#pragma once

#include "runtime/navigation/path.hpp"
#include "runtime/scene/world.hpp"

#include <optional>

namespace rt {

// The scene's ground. Built when the scene starts from the solid colliders and walkable meshes standing then;
// Rebuild takes the present ones. Whatever belongs to an obstacle, an agent or a body is left out: obstacles
// cut and give back while the game runs. Of several surfaces the active scene's one counts.
class NavSurface : public Component {
public:
    Vec3 size{96, 20, 96}; // region around the object
    float agentRadius = 0.3f, agentHeight = 1.8f, climb = 0.36f, slope = 50;
    void OnStart() override;
    void OnDestroy() override;
    void Rebuild();
    static constexpr int order = -900; // before anything that asks for a path
    DESCRIBE(NavSurface, (Component), size, agentRadius, agentHeight, climb, slope, Rebuild)
};

// Makes the mesh that this object shows part of the ground.
class WalkableMesh : public Component {
public:
    DESCRIBE(WalkableMesh, (Component))
};

std::optional<Vec3> NearestWalkable(Vec3 point, float radius);
Path FindPath(Vec3 from, Vec3 to);
bool WalkableLine(Vec3 from, Vec3 to); // straight, with nothing between

enum class Avoidance { None, Low, High };
BOOST_DESCRIBE_ENUM(Avoidance, None, Low, High)

// Moves its object over the mesh. Switched off, the object may be placed anywhere by hand.
class NavAgent : public Component {
public:
    float speed = 3.5f, acceleration = 24, stoppingDistance = 0;
    float radius = 0.3f, height = 1.8f;
    int priority = 50; // 0 to 99; lower ones are not pushed aside by higher ones
    Avoidance avoidance = Avoidance::High;
    bool turns = true; // faces the way it walks
    float turnSpeed = 10;

    bool SetDestination(Vec3 point); // the path is found in the next frames
    void SetPath(const Path& path);
    void ClearPath();
    Path CurrentPath() const;      // from where it stands to the end
    void SetStopped(bool stopped); // at once; keeps the path
    bool Stopped() const;
    bool OnMesh() const;
    bool HasPath() const; // also after arrival, until it is cleared
    bool PathPending() const;
    float RemainingDistance() const; // along the path; largest float while it is not known
    Vec3 Velocity() const;
    Vec3 DesiredVelocity() const;
    void Move(Vec3 offset);   // at once, without leaving the mesh
    bool Warp(Vec3 position); // to the nearest place on the mesh

    NavAgent();
    ~NavAgent() override;
    void OnEnable() override; // takes the nearest place within half a metre; else it is off the mesh
    void OnDisable() override;
    DESCRIBE(NavAgent, (Component), speed, acceleration, stoppingDistance, radius, height, priority,
             avoidance, turns, turnSpeed)

private:
    friend class Navigation;
    friend class Crowd;
    struct Walk;
    std::unique_ptr<Walk> walk_;
};

// Cuts its box out of the mesh while enabled: a shut door, a wall, a standing character.
class NavObstacle : public Component {
public:
    Vec3 centre{0}, size{1};
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(NavObstacle, (Component), centre, size)
};

} // namespace rt
