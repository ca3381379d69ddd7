/*
 * Keeps one mesh in step with the obstacles and agents of a world. A changed obstacle only leaves
 * a mark; the cutting waits until Mesh() is asked for. OnMove first notes moved obstacles, then
 * fetches the mesh, brings the agents' places in line with their objects, spends a limited search
 * on paths, and at last steps the crowd and shows the result. Transform versions and the mesh
 * revision tell what is out of date.
 */
#include "runtime/navigation/system.hpp"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

namespace rt {

namespace {

constexpr float kSnap = 0.5f;     // how far a placed agent reaches for the mesh
constexpr unsigned kSearch = 400; // polygons looked at in a frame; then the others wait for the next

// The obstacle's box set upright, around everything it covers.
UprightBox BoxOf(const NavObstacle& obstacle) {
    const Mat4& matrix = obstacle.object->transform.Matrix();
    const Vec3 forward = Flat(Vec3(matrix[2]));
    const float yaw = glm::length(forward) > 1e-4f ? std::atan2(forward.x, forward.z) : 0;
    const Vec3 ahead{std::sin(yaw), 0, std::cos(yaw)}, right{ahead.z, 0, -ahead.x};
    Vec3 min(std::numeric_limits<float>::max()), max = -min;
    for (int i = 0; i < 8; ++i) {
        const Vec3 corner = obstacle.centre +
                            obstacle.size * Vec3(i & 1 ? .5f : -.5f, i & 2 ? .5f : -.5f, i & 4 ? .5f : -.5f);
        const Vec3 p(matrix * Vec4(corner, 1));
        // Measured along the box's own axes, so that yaw adds nothing to it. Tilt does: a unit
        // cube rolled by 45 degrees gets halves of about 0.71, 0.71 and 0.5.
        const Vec3 turned{glm::dot(p, right), p.y, glm::dot(p, ahead)};
        min = glm::min(min, turned);
        max = glm::max(max, turned);
    }
    const Vec3 middle = (min + max) / 2.0f;
    return {right * middle.x + ahead * middle.z + Vec3(0, middle.y, 0), (max - min) / 2.0f, yaw};
}

} // namespace

// --- surfaces
// ------------------------------------------------------------------------------------------------------

NavMesh* Navigation::Mesh() {
    NavSurface* wanted = nullptr;
    // The first usable surface holds until one in the active scene replaces it; of several there,
    // the last registered wins.
    for (NavSurface* surface : surfaces_)
        if (surface->ActiveAndEnabled() && (!wanted || &surface->object->InScene() == &ActiveScene()))
            wanted = surface;
    if (!wanted)
        return nullptr;
    // Build marks the obstacles as changed, so a new mesh gets its cuts below before it is handed
    // out.
    if (wanted != built_)
        Build(*wanted);
    if (obstaclesChanged_)
        WorkInObstacles();
    return mesh_.get();
}

void Navigation::Build(NavSurface& surface) {
    if (std::find(surfaces_.begin(), surfaces_.end(), &surface) == surfaces_.end())
        surfaces_.push_back(&surface);
    built_ = &surface;
    const Vec3 centre = surface.object->transform.Position();
    mesh_ = NavMesh::Build(GatherGround(surface), centre - surface.size / 2.0f, centre + surface.size / 2.0f,
                           {surface.agentRadius, surface.agentHeight, surface.climb, surface.slope});
    // These cuts belonged to the old mesh, as did those the obstacles hold: nothing is given back,
    // all are cut anew.
    returned_.clear();
    for (Obstacle& obstacle : obstacles_) {
        obstacle.cuts.clear();
        obstacle.inMesh = false;
    }
    obstaclesChanged_ = true;
    for (NavAgent* agent : agents_) {
        agent->walk_->place = {};
        agent->walk_->mesh = 0;
    }
}

void Navigation::Remove(NavSurface& surface) {
    std::erase(surfaces_, &surface);
    if (built_ != &surface)
        return;
    // Forgotten, so that Mesh() builds from whichever surface is left. The obstacles' old cuts can
    // stay until then, as Build clears them.
    built_ = nullptr;
    mesh_.reset();
    for (NavAgent* agent : agents_) {
        agent->walk_->place = {};
        agent->walk_->mesh = 0;
    }
}

// --- obstacles
// -----------------------------------------------------------------------------------------------------

void Navigation::Add(NavObstacle& obstacle) {
    obstacles_.push_back({&obstacle});
    obstaclesChanged_ = true;
}

void Navigation::Remove(NavObstacle& obstacle) {
    auto found =
        std::find_if(obstacles_.begin(), obstacles_.end(), [&](auto& o) { return o.component == &obstacle; });
    if (found == obstacles_.end())
        return;
    returned_.insert(returned_.end(), found->cuts.begin(), found->cuts.end());
    obstacles_.erase(found);
    obstaclesChanged_ = true;
}

void Navigation::WatchObstacles() {
    for (Obstacle& o : obstacles_) {
        const NavObstacle& now = *o.component;
        if (!o.inMesh ||
            (o.transform == now.object->transform.Version() && o.centre == now.centre && o.size == now.size))
            continue;
        const UprightBox box = BoxOf(now);
        o.transform = now.object->transform.Version();
        o.centre = now.centre;
        o.size = now.size;
        // Compared with the box that was cut, not with the last frame's: an obstacle creeping 8 mm
        // a frame is left alone twice and marked at the third, 24 mm away.
        if (glm::distance(box.centre, o.box.centre) < 0.02f && glm::distance(box.half, o.box.half) < 0.02f &&
            std::abs(box.yaw - o.box.yaw) < 0.02f)
            continue;
        returned_.insert(returned_.end(), o.cuts.begin(), o.cuts.end());
        o.cuts.clear();
        o.inMesh = false;
        obstaclesChanged_ = true;
    }
}

void Navigation::WorkInObstacles() {
    obstaclesChanged_ = false;
    if (!mesh_)
        return;
    // Old cuts go back before new ones are made, and one Update follows both.
    mesh_->GiveBack(returned_);
    returned_.clear();
    for (Obstacle& o : obstacles_)
        if (!o.inMesh) {
            o.transform = o.component->object->transform.Version();
            o.centre = o.component->centre;
            o.size = o.component->size;
            o.box = BoxOf(*o.component);
            o.cuts = mesh_->Cut(o.box);
            o.inMesh = true;
        }
    mesh_->Update();
}

// --- agents
// --------------------------------------------------------------------------------------------------------

void Navigation::Add(NavAgent& agent) {
    agents_.push_back(&agent);
    OnMesh(agent);
}

void Navigation::Remove(NavAgent& agent) {
    std::erase(agents_, &agent);
}

NavAgent::Walk* Navigation::OnMesh(NavAgent& agent) {
    NavMesh* mesh = agent.ActiveAndEnabled() && agent.walk_ ? Mesh() : nullptr;
    if (!mesh)
        return nullptr;
    FollowObject(agent, *mesh);
    return agent.walk_->place ? agent.walk_.get() : nullptr;
}

void Navigation::FollowObject(NavAgent& agent, NavMesh& mesh) {
    NavAgent::Walk& walk = *agent.walk_;
    Transform& transform = agent.object->transform;
    const bool meshChanged = walk.mesh != mesh.Revision();
    // PutAt and Show record the version they leave behind, so their own moves don't get past here.
    if (walk.transform == transform.Version() && !meshChanged)
        return;
    walk.transform = transform.Version();
    walk.mesh = mesh.Revision();
    walk.outdated = walk.outdated || meshChanged;
    const Vec3 now = transform.Position();
    if (!walk.place || glm::distance(now, walk.shown) > 1e-3f) { // new here, or moved by code
        const Place place = mesh.Locate(now, kSnap);
        walk.place = place;
        walk.outdated = true;
        if (place)
            PutAt(agent, place);
    } else if (!mesh.Holds(walk.place)) { // something was put up here: step aside
        // Searched from the old place. The shift keeps the object where it was seen, instead of
        // letting it jump to the new place.
        walk.place = mesh.Locate(walk.place.point, 2);
        if (walk.place)
            walk.shift = Flat(now - walk.place.point);
        walk.disturbed = true;
    }
}

void Navigation::PutAt(NavAgent& agent, const Place& place) {
    NavAgent::Walk& walk = *agent.walk_;
    walk.place = place;
    walk.shift = Vec3(0);
    walk.disturbed = true;
    walk.shown = mesh_->OnGround(place.point);
    agent.object->transform.SetPosition(walk.shown);
    // Read after the write: an older version would send FollowObject through its checks again for
    // the agent's own move.
    walk.transform = agent.object->transform.Version();
}

void Navigation::Show(NavAgent& agent, float dt) {
    NavAgent::Walk& walk = *agent.walk_;
    Transform& transform = agent.object->transform;
    Vec3 to = mesh_->OnGround(walk.place.point + walk.shift, walk.shown.y);
    // Up a step in a few frames, not in one.
    const float rise = 1.5f * glm::length(Flat(to - walk.shown)) + 2 * dt;
    // With 0.1 m on the flat in 0.05 s the limit is 0.25 m, so a step of 0.35 m takes two calls.
    // It holds downwards too.
    to.y = std::clamp(to.y, walk.shown.y - rise, walk.shown.y + rise);
    if (to != walk.shown)
        transform.SetPosition(to);
    if (agent.turns && walk.Walking() && glm::length(walk.velocity) > 0.1f) {
        const Quat now = transform.Rotation(), ahead = LookRotation(Flat(walk.velocity));
        // A quaternion and its negative are the same turn, hence the abs. The exponent makes
        // turning independent of how time is sliced: at turnSpeed 10, 0.05 s covers about 39
        // percent of what is left.
        if (std::abs(glm::dot(now, ahead)) < 0.99999f)
            transform.SetRotation(glm::slerp(now, ahead, 1 - std::exp(-agent.turnSpeed * dt)));
    }
    walk.shown = to;
    walk.transform = transform.Version();
}

void Navigation::FindPaths(NavMesh& mesh) {
    const unsigned before = mesh.Searched();
    // Asked between agents, so the search that crosses the limit still runs to its end.
    const auto left = [&] { return mesh.Searched() - before < kSearch; };
    const std::size_t first = nextPending_;
    for (std::size_t i = 0; i < agents_.size() && left(); ++i) {
        // The next frame goes on from the agent where this one stopped; the modulo keeps the index
        // valid after agents were removed.
        nextPending_ = (first + i) % agents_.size();
        if (NavAgent::Walk& walk = *agents_[nextPending_]->walk_; walk.pending && walk.place)
            walk.Take(mesh.FindPath(walk.place, walk.destination));
    }
    // Those on their way get a fresh path in turn, a few each frame.
    int allowed = 6;
    for (std::size_t i = 0; i < agents_.size() && allowed > 0 && left(); ++i) {
        nextOutdated_ = (nextOutdated_ + 1) % agents_.size();
        NavAgent::Walk& walk = *agents_[nextOutdated_]->walk_;
        // Also one that stands at the end of a partial path: a door opened since may let it get
        // further.
        const bool going =
            walk.Walking() || (walk.arrived && !walk.stopped && walk.status == PathStatus::Partial);
        if (!walk.outdated || !walk.place || !going)
            continue;
        --allowed;
        walk.Take(walk.Renewed(mesh));
    }
}

void Navigation::OnMove(float dt) {
    // Before Mesh(), which works in what this marks.
    WatchObstacles();
    NavMesh* mesh = Mesh();
    if (!mesh || dt <= 0)
        return;
    for (NavAgent* agent : agents_) {
        FollowObject(*agent, *mesh);
        // Offsets by hand become a speed: 0.1 m in a frame of 0.02 s counts as 5 m/s.
        agent->walk_->byHand = std::exchange(agent->walk_->moved, Vec3(0)) / dt;
    }
    FindPaths(*mesh);
    // Steps of at most 0.05 s: a frame of 0.12 s gives three of 0.04 s. Above two seconds the cap
    // of 40 holds and the steps grow longer.
    const int steps = std::clamp(int(std::ceil(dt / 0.05f)), 1, 40);
    for (int i = 0; i < steps; ++i) {
        crowd_.Step(*mesh, agents_, dt / float(steps));
        for (NavAgent* agent : agents_) // each time: whoever arrives rests in the next step
            if (agent->walk_->place && agent->walk_->active)
                Show(*agent, dt / float(steps));
    }
}

} // namespace rt
