#include "runtime/navigation/crowd.hpp"

#include <algorithm>
#include <cmath>

namespace rt {

namespace {

constexpr float kSight = 2.5f; // metres within which others are noticed

dtObstacleAvoidanceParams Effort(Avoidance quality) {
    dtObstacleAvoidanceParams p{};
    p.velBias = 0.5f;
    p.weightDesVel = 2;
    p.weightCurVel = 0.75f;
    p.weightSide = 0.75f;
    p.weightToi = 2.5f;
    p.horizTime = 2.5f;
    p.adaptiveDivs = quality == Avoidance::High ? 7 : 5;
    p.adaptiveRings = 2;
    p.adaptiveDepth = quality == Avoidance::High ? 3 : 1;
    return p;
}

Vec3 Toward(Vec3 from, Vec3 to, float most) {
    const Vec3 way = to - from;
    const float length = glm::length(way);
    return length <= most ? to : from + way * (most / length);
}

} // namespace

Crowd::Crowd() : avoidance_(dtAllocObstacleAvoidanceQuery(), dtFreeObstacleAvoidanceQuery) {
    if (!avoidance_ || !avoidance_->init(6, 0))
        throw std::bad_alloc();
}

void Crowd::Step(NavMesh& mesh, const std::vector<NavAgent*>& agents, float dt) {
    movers_.clear();
    bool any = false;
    for (NavAgent* agent : agents) {
        NavAgent::Walk& walk = *agent->walk_;
        walk.blocked = walk.blocked < 0 ? std::min(0.0f, walk.blocked + dt) : walk.blocked;
        if (!walk.place)
            continue;
        walk.active = walk.Walking() || walk.disturbed || walk.moved != Vec3(0) || walk.shift != Vec3(0);
        any = any || walk.active;
        if (!walk.active)
            walk.velocity = walk.desired = Vec3(0);
        movers_.push_back({agent, &walk, walk.place.point, 0, {}});
    }
    if (!any)
        return;
    ++step_;
    FindNeighbours(dt);
    for (Mover& mover : movers_)
        if (mover.walk->active)
            Steer(mesh, mover, dt);
    PushApart();
    for (Mover& mover : movers_)
        Settle(mesh, mover, dt);
}

void Crowd::Mover::Remember(int index, float distance) {
    constexpr int most = std::extent_v<decltype(neighbours)>;
    if (near == most && distance >= neighbours[most - 1].distance)
        return;
    int at = near < most ? near++ : most - 1;
    for (; at > 0 && neighbours[at - 1].distance > distance; --at)
        neighbours[at] = neighbours[at - 1];
    neighbours[at] = {index, distance};
}

void Crowd::FindNeighbours(float dt) {
    std::sort(movers_.begin(), movers_.end(), [](auto& a, auto& b) { return a.position.x < b.position.x; });
    contacts_.clear();
    const int count = int(movers_.size());
    for (int i = 0; i < count; ++i) {
        Mover& a = movers_[std::size_t(i)];
        for (int j = i + 1; j < count && movers_[std::size_t(j)].position.x - a.position.x < kSight; ++j) {
            Mover& b = movers_[std::size_t(j)];
            const Vec3 way = b.position - a.position;
            if (!(a.walk->active || b.walk->active) || std::abs(way.z) >= kSight ||
                std::abs(way.y) >= std::max(a.agent->height, b.agent->height))
                continue;
            const float distance = glm::length(Flat(way));
            a.Remember(j, distance);
            b.Remember(i, distance);
            const float reach = (a.agent->speed + b.agent->speed) * dt + 0.1f;
            if (distance < a.agent->radius + b.agent->radius + reach)
                contacts_.push_back({i, j});
        }
    }
}

bool Crowd::Yields(const Mover& to, const Mover& other) const {
    return other.agent->avoidance != Avoidance::None &&
           (to.agent->avoidance == Avoidance::None || to.agent->priority < other.agent->priority);
}

void Crowd::Steer(NavMesh& mesh, Mover& mover, float dt) {
    NavAgent& agent = *mover.agent;
    NavAgent::Walk& walk = *mover.walk;
    if (!walk.Walking()) {
        walk.desired = Vec3(0);
        return;
    }
    const Vec3 from = walk.place.point;
    // A corner is passed as soon as the next one is in sight; now and then the way itself is looked at.
    const bool looks = (step_ + unsigned(agent.Serial())) % 16 == 0;
    while (walk.next + 1 < walk.corners.size()) {
        const float distance = glm::length(Flat(walk.corners[walk.next] - from));
        if (distance > 0.02f &&
            !((looks || distance < 0.5f) && mesh.Straight(walk.place, walk.corners[walk.next + 1])))
            break;
        ++walk.next;
    }
    if (looks && !mesh.Straight(walk.place, walk.corners[walk.next]))
        walk.outdated = true;

    const float left = walk.Remaining() - agent.stoppingDistance;
    const float speed = std::min(agent.speed, std::sqrt(2 * agent.acceleration * std::max(left, 0.0f)));
    const Vec3 way = Flat(walk.corners[walk.next] - from);
    const float length = glm::length(way);
    walk.desired = length > 1e-4f ? way * (speed / length) : Vec3(0);

    if (agent.avoidance != Avoidance::None && left > 0.05f && WillCollide(mover)) {
        walk.velocity = Toward(walk.velocity, GoRound(mover, speed), agent.acceleration * dt);
        mover.position = from + walk.velocity * dt;
        return;
    }
    // Nobody in the way: exactly along the path, corners included.
    const float pace = std::min(speed, glm::length(walk.velocity) + agent.acceleration * dt);
    float step = std::min(pace * dt, std::max(left, 0.0f));
    if (step >= left - 1e-3f) {
        walk.arrived = true;
        walk.desired = Vec3(0);
    }
    Vec3 at = from;
    for (std::size_t i = walk.next; i < walk.corners.size() && step > 0; ++i) {
        const float part = std::min(step, glm::length(Flat(walk.corners[i] - at)));
        at = Toward(Flat(at), Flat(walk.corners[i]), part) + Vec3(0, walk.corners[i].y, 0);
        step -= part;
    }
    mover.position = at;
    walk.velocity = walk.desired * (speed > 0 ? pace / speed : 0);
}

bool Crowd::WillCollide(const Mover& mover) const {
    constexpr float ahead = 1.2f; // seconds
    for (int i = 0; i < mover.near; ++i) {
        const Mover& other = movers_[std::size_t(mover.neighbours[i].index)];
        const float room = mover.agent->radius + other.agent->radius;
        if (Yields(mover, other) ||
            glm::length(Flat(other.walk->place.point - mover.walk->destination)) < room)
            continue;
        const Vec3 way = Flat(other.walk->place.point - mover.walk->place.point);
        const Vec3 closing = mover.walk->desired - other.walk->velocity;
        const float speed = glm::dot(closing, closing), approach = glm::dot(way, closing);
        if (speed < 1e-4f || approach <= 0)
            continue;
        if (glm::length(way - closing * std::min(ahead, approach / speed)) < room + 0.05f)
            return true;
    }
    return false;
}

Vec3 Crowd::GoRound(const Mover& mover, float speed) {
    avoidance_->reset();
    for (int i = 0; i < mover.near; ++i) {
        const Mover& other = movers_[std::size_t(mover.neighbours[i].index)];
        if (!Yields(mover, other))
            avoidance_->addCircle(&other.walk->place.point.x, other.agent->radius, &other.walk->velocity.x,
                                  &other.walk->desired.x);
    }
    const dtObstacleAvoidanceParams effort = Effort(mover.agent->avoidance);
    Vec3 chosen{0};
    avoidance_->sampleVelocityAdaptive(&mover.walk->place.point.x, mover.agent->radius, speed,
                                       &mover.walk->velocity.x, &mover.walk->desired.x, &chosen.x, &effort);
    return Flat(chosen);
}

void Crowd::PushApart() {
    for (int round = 0; round < 4; ++round)
        for (const Contact& contact : contacts_) {
            Mover &a = movers_[std::size_t(contact.a)], &b = movers_[std::size_t(contact.b)];
            Vec3 way = Flat(b.position - a.position);
            float distance = glm::length(way);
            const float overlap = a.agent->radius + b.agent->radius - distance;
            if (overlap <= 1e-4f)
                continue;
            if (a.agent->avoidance == Avoidance::None && b.agent->avoidance == Avoidance::None)
                continue;
            const bool aYields = Yields(b, a), bYields = Yields(a, b);
            if (distance < 1e-3f) { // on one spot: any direction, but not the same for all
                const float angle = float(a.agent->Serial() % 64);
                way = {std::cos(angle), 0, std::sin(angle)};
                distance = 1;
            }
            way *= overlap / distance;
            const float share = aYields ? 1 : bYields ? 0 : 0.5f;
            a.position -= way * share;
            b.position += way * (1 - share);
        }
}

void Crowd::Settle(NavMesh& mesh, Mover& mover, float dt) {
    NavAgent::Walk& walk = *mover.walk;
    const Vec3 from = walk.place.point;
    const bool walking = walk.active && walk.Walking();
    const bool steps = Flat(mover.position) != Flat(from);
    if (steps)
        walk.place = mesh.Slide(walk.place, mover.position);
    const Vec3 step = Flat(walk.place.point - from);
    if (walking) { // what it really did: whoever is held up starts again from there
        if (glm::length(step) < glm::length(walk.velocity) * dt)
            walk.velocity = step / dt;
        WaitBehindOthers(mover, dt);
    } else {
        walk.velocity = walk.moved / dt;
    }
    walk.disturbed = !walking && steps;
    walk.moved = Vec3(0);
    walk.shift = glm::length(walk.shift) > 0.005f ? walk.shift * std::exp(-8 * dt) : Vec3(0);
}

// At the back of a crowd that stands round its goal nobody shoves on: it waits a little and looks again.
void Crowd::WaitBehindOthers(Mover& mover, float dt) {
    NavAgent::Walk& walk = *mover.walk;
    const float wanted = glm::length(walk.desired);
    if (glm::dot(walk.velocity, walk.desired) > 0.2f * wanted * wanted || walk.Remaining() > 4) {
        walk.blocked = 0;
        return;
    }
    for (int i = 0; i < mover.near; ++i) {
        const Mover& other = movers_[std::size_t(mover.neighbours[i].index)];
        const Vec3 way = Flat(other.walk->place.point - walk.place.point);
        if (!other.walk->Walking() && glm::dot(way, walk.desired) > 0 &&
            glm::length(way) < mover.agent->radius + other.agent->radius + 0.1f) {
            walk.blocked += dt;
            break;
        }
    }
    if (walk.blocked > 0.3f)
        walk.blocked = -0.6f;
}

} // namespace rt
