/*
 * Takes a walker's orders and answers questions about its way. All of it lives in a Walk that
 * exists only while the component is enabled, so most methods do nothing or give an empty answer
 * without one. SetDestination merely marks the path as pending or outdated, and a found path comes
 * in through Take; Move and Warp change the place at once.
 */
#include "runtime/navigation/system.hpp"

#include <algorithm>
#include <limits>

namespace rt {

namespace {
constexpr float kUnknown = std::numeric_limits<float>::max();
}

// Measured flat, heights left out, from the present place over the corners still ahead: 3 to the
// next and 4 more to the last give 7. Without corners it is 0.
float NavAgent::Walk::Remaining() const {
    float length = 0;
    Vec3 from = place.point;
    for (std::size_t i = next; i < corners.size(); ++i) {
        length += glm::length(Flat(corners[i] - from));
        from = corners[i];
    }
    return length;
}

void NavAgent::Walk::Take(Path path) {
    status = path.status;
    exact = path.exact;
    corners = std::move(path.corners);
    // The first of several corners is where the path starts, so walking begins toward the second.
    // A single corner is itself the goal.
    next = corners.size() > 1 ? 1 : 0;
    pending = outdated = arrived = false;
}

Path NavAgent::Walk::Renewed(NavMesh& on) const {
    // An exact path keeps its corners: with B, C and D ahead, only the way to B is searched and C
    // and D are put behind it. If B can't be reached, the whole way to the destination is searched
    // instead.
    if (exact) {
        Path path = on.FindPath(place, corners[next]);
        path.exact = true;
        path.corners.insert(path.corners.end(), corners.begin() + std::ptrdiff_t(next) + 1, corners.end());
        if (path.status == PathStatus::Complete)
            return path;
    }
    return on.FindPath(place, destination);
}

void NavAgent::Walk::Forget() {
    Take({});
    velocity = desired = Vec3(0);
}

NavAgent::NavAgent() = default;
NavAgent::~NavAgent() = default;

void NavAgent::OnEnable() {
    // The walk has to be there before Add and until after Remove, since the crowd uses it without
    // asking.
    walk_ = std::make_unique<Walk>();
    Navigation::Current().Add(*this);
}

void NavAgent::OnDisable() {
    Navigation::Current().Remove(*this);
    walk_.reset();
}

bool NavAgent::SetDestination(Vec3 point) {
    Walk* walk = Navigation::Current().OnMesh(*this);
    if (!walk)
        return false;
    // Whoever follows a moving target keeps its path, led on to the new end, until it is its turn for a
    // better one.
    constexpr float little = 2;
    if (!walk->HasPath() || walk->pending || glm::distance(point, walk->destination) > little) {
        walk->pending = true;
    } else if (point != walk->destination) {
        walk->outdated = true;
        // Only a complete path ends at the goal. The end of a partial one is as far as it got and
        // must stay.
        if (walk->status == PathStatus::Complete)
            walk->corners.back() = point;
    }
    walk->destination = point;
    // The 0.05 keeps an arrived walker from setting off at every twitch of its target.
    if (walk->arrived && walk->Remaining() > stoppingDistance + 0.05f)
        walk->arrived = false;
    return true;
}

void NavAgent::SetPath(const Path& path) {
    Walk* walk = Navigation::Current().OnMesh(*this);
    if (!walk)
        return;
    walk->Take(path);
    if (walk->HasPath())
        walk->destination = walk->corners.back();
}

void NavAgent::ClearPath() {
    if (walk_)
        walk_->Forget();
}

Path NavAgent::CurrentPath() const {
    if (!HasPath())
        return {};
    Path path{walk_->status, {object->transform.Position()}};
    path.corners.insert(path.corners.end(), walk_->corners.begin() + std::ptrdiff_t(walk_->next),
                        walk_->corners.end());
    return path;
}

// The path is kept; only the speed is gone at once, without braking.
void NavAgent::SetStopped(bool stopped) {
    if (!walk_)
        return;
    walk_->stopped = stopped;
    if (stopped)
        walk_->velocity = walk_->desired = Vec3(0);
}

bool NavAgent::Stopped() const {
    return walk_ && walk_->stopped;
}
bool NavAgent::OnMesh() const {
    return Navigation::Current().OnMesh(const_cast<NavAgent&>(*this)) != nullptr;
}
bool NavAgent::HasPath() const {
    return walk_ && walk_->HasPath();
}
bool NavAgent::PathPending() const {
    return walk_ && walk_->pending;
}

float NavAgent::RemainingDistance() const {
    if (!HasPath() || walk_->pending)
        return kUnknown;
    // The crowd may call a walker arrived before it is quite there. With a stopping distance of
    // 0.5 and 0.8 left this gives 0.5, so a comparison with the stopping distance holds.
    return walk_->arrived ? std::min(walk_->Remaining(), stoppingDistance) : walk_->Remaining();
}

Vec3 NavAgent::Velocity() const {
    return walk_ ? walk_->velocity : Vec3(0);
}
Vec3 NavAgent::DesiredVelocity() const {
    return walk_ ? walk_->desired : Vec3(0);
}

void NavAgent::Move(Vec3 offset) {
    Navigation& navigation = Navigation::Current();
    if (Walk* walk = navigation.OnMesh(*this)) {
        const Vec3 from = walk->place.point;
        walk->place = navigation.Mesh()->Slide(walk->place, from + offset);
        // Counts the way really made, which is shorter than the offset where an edge held it up.
        walk->moved += Flat(walk->place.point - from);
        navigation.Show(*this, Time().delta);
    }
}

bool NavAgent::Warp(Vec3 position) {
    Navigation& navigation = Navigation::Current();
    NavMesh* mesh = walk_ && ActiveAndEnabled() ? navigation.Mesh() : nullptr;
    const Place place = mesh ? mesh->Locate(position, 4) : Place{};
    if (!place)
        return false;
    walk_->Forget();
    walk_->mesh = mesh->Revision();
    navigation.PutAt(*this, place);
    return true;
}

} // namespace rt
