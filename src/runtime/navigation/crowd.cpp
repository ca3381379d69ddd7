/*
 * Moves all walkers one step, in stages that build on one another. Steer writes down where each
 * wants to be, PushApart shifts these wishes until bodies no longer overlap, and only Settle
 * slides the real places over the mesh, so pushing can't carry anybody through a wall. Neighbours
 * and contacts are indices into movers_, which therefore must keep its order once FindNeighbours
 * has sorted it. What happened to a walker in one step, such as being held up or pushed, stays in
 * its Walk and steers the next.
 */
#include "runtime/navigation/crowd.hpp"

#include <algorithm>
#include <cmath>

namespace rt {

namespace {

constexpr float kSight = 2.5f; // metres within which others are noticed

dtObstacleAvoidanceParams Effort(Avoidance quality) {
    dtObstacleAvoidanceParams p{};
    p.velBias = 0.85f;
    p.weightDesVel = 2;
    p.weightCurVel = 0.4f;
    p.weightSide = 0.75f;
    p.weightToi = 2.5f;
    p.horizTime = 2.5f;
    // High tries more directions and refines them more often, which costs more time for each
    // walker.
    p.adaptiveDivs = quality == Avoidance::High ? 7 : 5;
    p.adaptiveRings = 2;
    p.adaptiveDepth = quality == Avoidance::High ? 3 : 1;
    return p;
}

// Never overshoots: from 0 toward 10 by 3 gives 3, toward 2 gives 2. The first case also keeps a
// way of no length from being divided by.
Vec3 Toward(Vec3 from, Vec3 to, float most) {
    const Vec3 way = to - from;
    const float length = glm::length(way);
    return length <= most ? to : from + way * (most / length);
}

} // namespace

Crowd::Crowd() : avoidance_(dtAllocObstacleAvoidanceQuery(), dtFreeObstacleAvoidanceQuery) {
    // Room for six circles and no wall segments: walls are left to Slide and Straight.
    if (!avoidance_ || !avoidance_->init(6, 0))
        throw std::bad_alloc();
}

void Crowd::Step(NavMesh& mesh, const std::vector<NavAgent*>& agents, float dt) {
    movers_.clear();
    bool any = false;
    for (NavAgent* agent : agents) {
        NavAgent::Walk& walk = *agent->walk_;
        // Above zero this is the time held up, below zero a wait that runs out: from -0.6 it takes
        // 0.6 seconds to get back to 0.
        walk.blocked = walk.blocked < 0 ? std::min(0.0f, walk.blocked + dt) : walk.blocked;
        walk.shoving -= dt;
        if (!walk.place)
            continue;
        // Those who do nothing are still listed below, since others have to go round them and may
        // push them.
        walk.active = walk.Walking() || walk.disturbed || walk.byHand != Vec3(0) || walk.shift != Vec3(0);
        any = any || walk.active;
        if (!walk.active)
            walk.velocity = walk.desired = Vec3(0);
        // The number of corners as the first one to cut means none: next stays below it, so the
        // loop in Settle doesn't run unless Steer sets it.
        movers_.push_back({agent, &walk, walk.place.point, walk.corners.size()});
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
    // Keeps the nearest ones sorted, nearest first, which Touches relies on. With 1, 2 and 4
    // known, a 3 moves the 4 one place on, or out when the list is full.
    constexpr int most = std::extent_v<decltype(neighbours)>;
    if (near == most && distance >= neighbours[most - 1].distance)
        return;
    int at = near < most ? near++ : most - 1;
    for (; at > 0 && neighbours[at - 1].distance > distance; --at)
        neighbours[at] = neighbours[at - 1];
    neighbours[at] = {index, distance};
}

void Crowd::FindNeighbours(float dt) {
    // Sorted by x, the inner loop can end at the first one out of sight instead of going through
    // all.
    std::sort(movers_.begin(), movers_.end(), [](auto& a, auto& b) { return a.position.x < b.position.x; });
    contacts_.clear();
    const int count = int(movers_.size());
    for (int i = 0; i < count; ++i) {
        Mover& a = movers_[std::size_t(i)];
        for (int j = i + 1; j < count && movers_[std::size_t(j)].position.x - a.position.x < kSight; ++j) {
            Mover& b = movers_[std::size_t(j)];
            const Vec3 way = b.position - a.position;
            // Two idle ones have nothing to settle, and a difference in height of a whole body
            // means another floor.
            if (!(a.walk->active || b.walk->active) || std::abs(way.z) >= kSight ||
                std::abs(way.y) >= std::max(a.agent->height, b.agent->height))
                continue;
            const float distance = glm::length(Flat(way));
            a.Remember(j, distance);
            b.Remember(i, distance);
            // Contacts are found before anybody moves, so this adds what both can cover in the
            // step: two at 3 metres a second over 0.02 seconds give 0.12, and 0.1 to spare.
            const float reach = (a.agent->speed + b.agent->speed) * dt + 0.1f;
            if (distance < a.agent->radius + b.agent->radius + reach)
                contacts_.push_back({i, j});
        }
    }
}

// Tells whether `other` makes way for `to`, not the reverse. The lower number goes first: 50
// yields to 10, and of two equals neither yields.
bool Crowd::Yields(const Mover& to, const Mover& other) const {
    if (other.agent->avoidance == Avoidance::None)
        return false;
    return to.agent->avoidance == Avoidance::None || to.agent->priority < other.agent->priority;
}

// Two on one way: the hind one leaves the front one alone, or nobody would get through a door.
bool Crowd::Behind(const Mover& hind, const Mover& front) const {
    const Vec3 way = Flat(front.walk->place.point - hind.walk->place.point);
    return glm::dot(way, hind.walk->desired) > 0 && glm::dot(way, front.walk->desired) > 0;
}

void Crowd::Steer(NavMesh& mesh, Mover& mover, float dt) {
    const NavAgent& agent = *mover.agent;
    NavAgent::Walk& walk = *mover.walk;
    walk.desired = Vec3(0);
    if (!walk.Walking())
        return;
    PassCorners(mesh, mover);
    // Kept with the stopping distance still in it, for ShareOf and Queue later in the step.
    mover.left = walk.Remaining();
    const float left = std::max(mover.left - agent.stoppingDistance, 0.0f);
    // From v² = 2as: with an acceleration of 8 and 1 metre left, 4 metres a second is the most
    // that can still be braked.
    const float speed = std::min(agent.speed, std::sqrt(2 * agent.acceleration * left)); // in time to stop
    const Vec3 way = Flat(walk.corners[walk.next] - walk.place.point);
    if (way != Vec3(0))
        walk.desired = glm::normalize(way) * speed;

    std::optional<Vec3> round;
    if (walk.shoving > 0)
        round = PastTheNearest(mesh, mover, speed);
    else if (agent.avoidance != Avoidance::None && left > 0.05f && WillCollide(mover))
        round = GoRound(mover, speed);
    if (round) {
        // Off the path the velocity turns only as fast as the acceleration allows, and no corner
        // is counted as cut.
        walk.velocity = Toward(walk.velocity, *round, agent.acceleration * dt);
        mover.position = walk.place.point + walk.velocity * dt;
        return;
    }
    const float pace = std::min(speed, glm::length(walk.velocity) + agent.acceleration * dt);
    walk.arrived = pace * dt >= left - 1e-3f;
    // Noted before AlongPath moves next on, so that Settle can go through each corner cut in this
    // step.
    mover.corner = walk.next;
    mover.position = AlongPath(walk, std::min(pace * dt, left));
    if (walk.arrived)
        walk.desired = Vec3(0);
    walk.velocity = walk.desired * (speed > 0 ? pace / speed : 0);
}

// A corner is passed as soon as the next one is in sight. Now and then the whole way is looked at again: the
// walker may have been pushed behind something.
void Crowd::PassCorners(const NavMesh& mesh, const Mover& mover) const {
    NavAgent::Walk& walk = *mover.walk;
    // Each walker looks at every 16th step, and the serial number spreads them so that they don't
    // all search at once.
    const bool looks = (step_ + unsigned(mover.agent->Serial())) % 16 == 0;
    while (walk.next + 1 < walk.corners.size()) {
        const float distance = glm::length(Flat(walk.corners[walk.next] - walk.place.point));
        const bool near = walk.exact ? distance < 0.1f : looks || distance < 0.5f;
        // Within 2 millimetres a corner counts as reached without a look, as the way to it hardly
        // has a direction any more. The last corner is never passed.
        if (distance >= 0.002f && !(near && mesh.Straight(walk.place, walk.corners[walk.next + 1])))
            break;
        ++walk.next;
    }
    if (looks && !mesh.Straight(walk.place, walk.corners[walk.next]))
        walk.outdated = true;
}

// Exactly along the path, corners included.
Vec3 Crowd::AlongPath(NavAgent::Walk& walk, float step) {
    Vec3 at = walk.place.point;
    for (;;) {
        const Vec3 corner = walk.corners[walk.next];
        const float part = glm::length(Flat(corner - at));
        // The rest of the step goes on round the corner: 0.3 with the corner 0.1 ahead leaves 0.2
        // for the next leg. At the last corner Toward stops on the spot.
        if (step <= part || walk.next + 1 == walk.corners.size())
            return Toward(Flat(at), Flat(corner), step) + Vec3(0, at.y, 0);
        step -= part;
        at = corner;
        ++walk.next;
    }
}

bool Crowd::WillCollide(const Mover& mover) const {
    constexpr float ahead = 0.6f; // seconds
    for (int i = 0; i < mover.near; ++i) {
        const Mover& other = movers_[std::size_t(mover.neighbours[i].index)];
        const float room = mover.agent->radius + other.agent->radius;
        // Whoever makes way needs no detour, and one standing on the goal can't be got round;
        // Queue deals with that.
        if (Yields(mover, other) ||
            glm::length(Flat(other.walk->place.point - mover.walk->destination)) < room)
            continue;
        const Vec3 way = Flat(other.walk->place.point - mover.walk->place.point);
        const Vec3 closing = mover.walk->desired - other.walk->velocity;
        const float speed = glm::dot(closing, closing), approach = glm::dot(way, closing);
        if (speed < 1e-4f || approach <= 0)
            continue;
        // The time of the nearest approach, at most 0.6 seconds ahead. At 2 metres and a closing
        // speed of 4 it is 8 / 16 = 0.5 and they meet; at 3 metres it is capped, and 0.6 metres
        // are left between the centres.
        if (glm::length(way - closing * std::min(ahead, approach / speed)) < room)
            return true;
    }
    return false;
}

// Slips past whoever stands right ahead, on the side where less of him is in the way; on the other one if
// there alone is room beside him.
std::optional<Vec3> Crowd::PastTheNearest(const NavMesh& mesh, const Mover& mover, float speed) const {
    for (int i = 0; i < mover.near; ++i) {
        const Mover& other = movers_[std::size_t(mover.neighbours[i].index)];
        const float room = mover.agent->radius + other.agent->radius;
        const Vec3 way = Flat(other.walk->place.point - mover.walk->place.point);
        // Asking for someone ahead also makes sure that `desired` isn't zero, so it can be
        // normalized below.
        if (glm::length(way) > room + 0.1f || glm::dot(way, mover.walk->desired) <= 0 || Yields(mover, other))
            continue;
        const Vec3 ahead = glm::normalize(mover.walk->desired), right{ahead.z, 0, -ahead.x};
        const auto fits = [&](Vec3 side) {
            return mesh.Straight(mover.walk->place, other.walk->place.point + side * room);
        };
        // Someone to the right is passed on the left. The result points half ahead and half aside;
        // if neither side has room, the first choice stands.
        const Vec3 side = glm::dot(way, right) > 0 ? -right : right;
        return glm::normalize(ahead + (!fits(side) && fits(-side) ? -side : side)) * speed;
    }
    return std::nullopt;
}

Vec3 Crowd::GoRound(const Mover& mover, float speed) {
    // One query serves all walkers, so the circles of the one before have to go.
    avoidance_->reset();
    for (int i = 0; i < mover.near; ++i) {
        const Mover& other = movers_[std::size_t(mover.neighbours[i].index)];
        if (!Yields(mover, other) && !Behind(other, mover))
            avoidance_->addCircle(&other.walk->place.point.x, other.agent->radius, &other.walk->velocity.x,
                                  &other.walk->desired.x);
    }
    const dtObstacleAvoidanceParams effort = Effort(mover.agent->avoidance);
    Vec3 chosen{0};
    avoidance_->sampleVelocityAdaptive(&mover.walk->place.point.x, mover.agent->radius, speed,
                                       &mover.walk->velocity.x, &mover.walk->desired.x, &chosen.x, &effort);
    return Flat(chosen);
}

// What `a` gives way when two touch. Of two walkers the one with less way left goes first: equal shares would
// wedge a crowd in a door for good.
float Crowd::ShareOf(const Mover& a, const Mover& b) const {
    if (!a.walk->Walking() || !b.walk->Walking())
        return 0.5f;
    // With 8 metres left against 3, the first takes 0.9 of the push and the other 0.1.
    return a.left > b.left ? 0.9f : 0.1f;
}

// Whoever stands about and makes way for nobody would close a narrow way for good.
bool Crowd::Shoves(const Mover& a, const Mover& b) const {
    return a.walk->shoving > 0 && !b.walk->Walking() && a.agent->priority <= b.agent->priority;
}

void Crowd::PushApart() {
    // Parting two may press one of them into a third, so the contacts are gone through several
    // times.
    for (int round = 0; round < 4; ++round)
        for (const Contact& contact : contacts_) {
            Mover &a = movers_[std::size_t(contact.a)], &b = movers_[std::size_t(contact.b)];
            Vec3 way = Flat(b.position - a.position);
            float distance = glm::length(way);
            const float overlap = a.agent->radius + b.agent->radius - distance;
            if (overlap <= 1e-4f)
                continue;
            // Two that avoid nobody also pass through each other.
            if (a.agent->avoidance == Avoidance::None && b.agent->avoidance == Avoidance::None)
                continue;
            const bool aYields = Yields(b, a), bYields = Yields(a, b);
            if (distance < 1e-3f) { // on one spot: any direction, but not the same for all
                const float angle = float(a.agent->Serial() % 64);
                way = {std::cos(angle), 0, std::sin(angle)};
                // The direction made up here has length 1, so the scaling below gives exactly the
                // overlap.
                distance = 1;
            }
            // Radii of 0.4 each at a distance of 0.6 overlap by 0.2; with a share of 0.9, `a` goes
            // back 0.18 and `b` forward 0.02.
            way *= overlap / distance;
            // Shoving comes before the yielding rules, so even one that avoids nobody takes half.
            const float share = Shoves(a, b) || Shoves(b, a) ? 0.5f
                                : aYields                    ? 1
                                : bYields                    ? 0
                                                             : ShareOf(a, b);
            a.position -= way * share;
            b.position += way * (1 - share);
        }
}

void Crowd::Settle(NavMesh& mesh, Mover& mover, float dt) {
    NavAgent::Walk& walk = *mover.walk;
    const Vec3 from = walk.place.point;
    const bool walking = walk.active && walk.Walking();
    const bool steps = Flat(mover.position) != Flat(from);
    if (steps) {
        for (; mover.corner < walk.next; ++mover.corner) // cutting it, a wall may turn it back
            walk.place = mesh.Slide(walk.place, walk.corners[mover.corner]);
        walk.place = mesh.Slide(walk.place, mover.position);
    }
    const Vec3 step = Flat(walk.place.point - from);
    if (walking) { // what it really did: whoever is held up starts again from there
        // With 3 metres a second over 0.02 seconds, 0.06 metres were meant; if only 0.01 came of
        // it, the velocity drops to 0.5. Being pushed further than meant doesn't raise it.
        if (glm::length(step) < glm::length(walk.velocity) * dt)
            walk.velocity = step / dt;
        Queue(mesh, mover, dt);
    } else {
        walk.velocity = walk.byHand;
    }
    // Keeps someone pushed while standing active for one more step, or two idle ones could stay
    // overlapped.
    walk.disturbed = !walking && steps;
    // Fades by about 15 percent in 0.02 seconds. The cut at 5 millimetres ends it, since any shift
    // left keeps the walker active.
    walk.shift = glm::length(walk.shift) > 0.005f ? walk.shift * std::exp(-8 * dt) : Vec3(0);
}

bool Crowd::Touches(const Mover& mover) const {
    constexpr float aLittle = 0.1f;
    return mover.near > 0 &&
           mover.neighbours[0].distance <
               mover.agent->radius + movers_[std::size_t(mover.neighbours[0].index)].agent->radius + aLittle;
}

// Held up for a while: in the ring of those who stand round the same goal it waits and looks again later;
// anywhere else it stops being polite and shoves on.
void Crowd::Queue(const NavMesh& mesh, Mover& mover, float dt) {
    NavAgent::Walk& walk = *mover.walk;
    const float wanted = glm::length(walk.desired);
    // Holds while it makes more than a fifth of the wanted speed in the wanted direction: over 0.6
    // of 3 metres a second.
    if (glm::dot(walk.velocity, walk.desired) > 0.2f * wanted * wanted) {
        walk.blocked = std::max(0.0f, walk.blocked - 6 * dt); // one push ahead doesn't free it
        return;
    }
    walk.blocked += dt;
    if (walk.blocked < 0.3f)
        return;
    const float radius = mover.agent->radius, left = mover.left - mover.agent->stoppingDistance;
    float area = 0; // taken up by all who want to stand there
    // Counts those standing at the goal and those on their way to it, this walker included.
    for (const Mover& other : movers_)
        if (glm::length(Flat(other.walk->place.point - walk.destination)) < radius + other.agent->radius ||
            (other.walk->HasPath() && glm::length(Flat(other.walk->destination - walk.destination)) < radius))
            area += other.agent->radius * other.agent->radius;
    if (left < radius) {
        walk.arrived = true;
    } else if (left < 1.2f * std::sqrt(area / 0.8f)) {
        walk.blocked = -0.6f;
    } else {
        walk.blocked = 0;
        // Shoving lasts a second, in which Steer slips past the nearest one and standing ones are
        // pushed aside.
        walk.shoving = 1;
        if (wanted > 0 && !Touches(mover)) // where edges of the mesh meet a short step may get nowhere
            walk.place = mesh.Slide(walk.place, Toward(walk.place.point, walk.corners[walk.next], 0.12f));
    }
}

} // namespace rt
