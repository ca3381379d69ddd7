/*
 * Tells how near places and paths come to colliders that hurt, and finds ways round them. Dangers
 * gathers the lasting ones, and AllDangers adds those that strike or come and go; Away measures a
 * place against one of them, LeadsInto a path. WayPastDangers starts from the shortest path, notes
 * which dangers it touches and has WayPast search round those, until a path touches no new one.
 * The lists are gathered anew on each call and hold plain pointers, good only while the colliders
 * exist.
 */
#include "hero/dangers.hpp"

#include "inventory/area_stat_affector.hpp"
#include "locations/doors/jammed_door.hpp"
#include "locations/town/short_cut.hpp"
#include "locations/traps/damage_zone.hpp"
#include "locations/traps/electric_trap.hpp"
#include "locations/traps/lazers.hpp"
#include "locations/traps/stakes_damage.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"

#include <algorithm>
#include <limits>

namespace game {
using namespace rt;

namespace {

constexpr float kAnyLength = std::numeric_limits<float>::max(), kClear = 0.45f; // metres

// Metres; in it 0. What swells from the ground reaches his knees before his chest.
float Away(const Collider& danger, Vec3 feet) {
    const Vec3 chest = feet + kUp, knees = feet + kUp * 0.35f;
    return std::min(glm::distance(danger.ClosestPoint(chest), chest),
                    glm::distance(danger.ClosestPoint(knees), knees));
}

float AtLeastAside(const Collider& danger, Vec3 point) { // metres, as seen from above; quickly told
    // The collider lies within its bounds, so the true distance is at least this. A point 3 metres
    // beside the box and 4 before it gives 5; one above or below it gives 0.
    const Vec3 off = glm::max(danger.BoundsMin() - point, point - danger.BoundsMax());
    return glm::length(glm::max(Vec2(off.x, off.z), 0.f));
}

bool IsClearOf(const std::vector<const Collider*>& dangers, Vec3 ground, float clear = kClear) {
    // An empty list leaves each place clear.
    return std::ranges::none_of(dangers,
                                [&](const Collider* danger) { return Away(*danger, ground) < clear; });
}

// Where he can turn around one of them, and around what stands close to it.
std::vector<Vec3> Corners(const std::vector<const Collider*>& dangers) {
    std::vector<Vec3> corners;
    for (const Collider* danger : dangers) {
        const Vec3 middle = danger->object->transform.Position();
        const auto floor = NearestWalkable(middle, 2); // a fire may burn above it
        // The near corners lie just outside kClear. The far ones help where another danger stands
        // so close that the near ones fall within its reach.
        for (const float apart : {0.5f, 1.5f}) {
            const Vec3 low = danger->BoundsMin() - Vec3(apart), high = danger->BoundsMax() + Vec3(apart);
            // A corner is moved at most half a metre onto walkable ground, and dropped if it then
            // comes too close to one of the dangers.
            for (const Vec2 corner :
                 {Vec2(low.x, low.z), Vec2(low.x, high.z), Vec2(high.x, low.z), Vec2(high.x, high.z)})
                if (const auto ground =
                        NearestWalkable({corner.x, floor ? floor->y : middle.y, corner.y}, 0.5f);
                    ground && IsClearOf(dangers, *ground))
                    corners.push_back(*ground);
        }
    }
    return corners;
}

} // namespace

bool LeadsInto(const Collider& danger, const std::vector<Vec3>& way, float metres, float aside) {
    // Whoever starts closer than aside is there already, so no way leads him into it.
    if (way.empty() || Away(danger, way.front()) < aside)
        return false;
    // Only the first metres of the way are looked at; each leg uses up its length.
    for (std::size_t i = 1; i < way.size() && metres > 0; ++i) {
        const float length = glm::distance(way[i - 1], way[i]);
        constexpr float step = 0.1f, hill = 1.5f; // at most so far the ground lies off the straight line
        for (float along = step; along < std::min(length, metres);) {
            const Vec3 point = way[i - 1] + (way[i] - way[i - 1]) * (along / length);
            const float clear = AtLeastAside(danger, point) - aside;
            // The cheap tests come first. The search for the ground is made only where the
            // straight line passes close enough for a slope of up to hill to matter.
            if (clear < 0 && Away(danger, point) < aside + hill &&
                Away(danger, NearestWalkable(point, hill).value_or(point)) < aside)
                return true;
            // Nothing can be touched sooner than clear allows, so the walk leaps ahead: 3 metres
            // away with an aside of 0.45, it skips 2.55 metres. Close by it goes in steps of 0.1.
            along += std::max(step, clear);
        }
        metres -= length;
    }
    return false;
}

// Ways are planned round these alone. Each is asked whether it hurts now, so an opened short cut
// or stakes that spare the hero do not count.
std::vector<const Collider*> Dangers() {
    std::vector<const Collider*> all;
    for (const DamageZone* zone : FindAll<DamageZone>())
        if (const auto* danger = zone->object->Get<Collider>(); danger && zone->Lasts())
            all.push_back(danger);
    for (const AreaStatAffectorExtention* waste : FindAll<AreaStatAffectorExtention>())
        if (const auto* danger = waste->object->Get<Collider>(); danger && waste->Irradiates())
            all.push_back(danger);
    for (const ShortCut_TaunCity* wired : FindAll<ShortCut_TaunCity>())
        if (const auto* danger = wired->object->Get<Collider>(); danger && !wired->IsOpen() && !wired->meant)
            all.push_back(danger);
    for (const StakesDamage* stakes : FindAll<StakesDamage>())
        if (const auto* danger = stakes->object->Get<Collider>(); danger && !stakes->sparesHero)
            all.push_back(danger);
    return all;
}

// What strikes again and again, also between two strokes: beams, and the current of a gate that has jammed.
static std::vector<const Collider*> Strokes() {
    std::vector<const Collider*> all;
    const auto add = [&all](const Object* one) {
        if (const auto* danger = one ? one->Get<Collider>() : nullptr)
            all.push_back(danger);
    };
    for (const LazerBarrier* beams : FindAll<LazerBarrier>())
        add(beams->object);
    for (const DoorObjectUnableToFix* gate : FindAll<DoorObjectUnableToFix>())
        if (gate->IsOpen() && gate->elTrap)
            add(gate->elTrap->ElectricDamageObject.Get());
    return all;
}

// Also what comes and goes.
static std::vector<const Collider*> AllDangers() {
    std::vector<const Collider*> all = Dangers();
    const std::vector<const Collider*> strokes = Strokes();
    all.insert(all.end(), strokes.begin(), strokes.end());
    // Just the zones that Dangers left out, so none is listed twice.
    for (const DamageZone* zone : FindAll<DamageZone>())
        if (const auto* danger = zone->object->Get<Collider>(); danger && !zone->Lasts())
            all.push_back(danger);
    return all;
}

Vec3 BesideStrokes(Vec3 ground, const std::function<bool(Vec3)>& suits) {
    const auto strokes = Strokes();
    constexpr float farthest = 2, step = 0.1f; // metres
    constexpr float clear = kClear + 0.1f;     // he may stop so much before it
    // A clear place is returned as it is, without asking suits.
    if (IsClearOf(strokes, ground, clear))
        return ground;
    // Rings grow outward from the place, eight directions each, so the first hit is about the
    // nearest. If none fits, the place itself comes back, and the caller cannot tell this from
    // success.
    for (float away = step; away < farthest; away += step)
        for (float turn = 0; turn < 360; turn += 45) {
            const auto place = NearestWalkable(ground + FromYaw(turn) * kForward * away, step);
            if (!place || !IsClearOf(strokes, *place, clear) || (suits && !suits(*place)))
                continue;
            const Path way = FindPath(ground, *place); // not behind a wall
            // The walk there may be hardly longer than the straight line: a place 1 metre off must
            // be reached in less than 1.2.
            if (way.status == PathStatus::Complete && way.Length() < away + 2 * step)
                return *place;
        }
    return ground;
}

bool IsSafe(Vec3 ground) {
    return IsClearOf(AllDangers(), ground);
}

bool IsHurtAt(Vec3 feet) {
    // Smaller than kClear, so at 0.4 metres from a danger he is not hurt, yet IsSafe says no.
    constexpr float body = 0.38f; // a hair wider than he is
    return !IsClearOf(AllDangers(), feet, body);
}

static bool IsClear(const Collider& danger, const Path& way) {
    constexpr float aHair = 0.01f; // beside it already: no nearer
    // A start 0.3 metres away lowers the demand to 0.29. From inside a danger it falls below zero,
    // and each way out counts as clear. The way must have at least one corner.
    return !LeadsInto(danger, way.corners, kAnyLength,
                      std::min(kClear, Away(danger, way.corners.front()) - aHair));
}

// None: no way leads past all of these.
static std::optional<Path> WayPast(const std::vector<const Collider*>& dangers, Vec3 from, Vec3 to) {
    // Status is tested first, since IsClear reads the first corner of the path.
    const auto safe = [&](const Path& way) {
        return way.status == PathStatus::Complete &&
               std::ranges::all_of(dangers, [&](const Collider* danger) { return IsClear(*danger, way); });
    };
    struct Spot {
        Vec3 place;
        Path way{PathStatus::Complete, {}, true}; // from the start
        float length = kAnyLength;
        bool done = false;
    };
    // The goal stands first, where spots.front() finds it. The start holds its own corner, so each
    // later leg can be added without its first one.
    std::vector<Spot> spots{{to}, {from}};
    spots.back().way.corners.push_back(from);
    spots.back().length = 0;
    for (const Vec3 corner : Corners(dangers))
        spots.push_back({corner});
    // The way so far plus the straight line to the goal, which is never longer than the real rest.
    // Thus once the goal itself is the nearest spot, no other spot can lead to a shorter way.
    const auto atLeast = [to](const Spot& by) { return by.length + glm::distance(by.place, to); };
    for (;;) {
        Spot* nearest = nullptr;
        for (Spot& spot : spots)
            if (!spot.done && spot.length < kAnyLength && (!nearest || atLeast(spot) < atLeast(*nearest)))
                nearest = &spot;
        // All spots that can be reached are used up, and the goal is not among them.
        if (!nearest)
            return std::nullopt;
        if (nearest == &spots.front())
            return nearest->way;
        nearest->done = true;
        for (Spot& next : spots) {
            // The straight line stands in for the real leg, to save path searches. With a way of
            // 12 metres to the goal known, a spot at 8 metres with 5 still to go is passed over.
            const float length = nearest->length + glm::distance(nearest->place, next.place);
            if (next.done || length >= next.length ||
                length + glm::distance(next.place, to) >= spots.front().length)
                continue;
            const Path leg = FindPath(nearest->place, next.place);
            // The real leg may be longer than the line, so its length is compared again before the
            // costly test against the dangers.
            if (nearest->length + leg.Length() >= next.length || !safe(leg))
                continue;
            next.length = nearest->length + leg.Length();
            next.way = nearest->way;
            // The leg begins where the way so far ends; its first corner would be there twice.
            next.way.corners.insert(next.way.corners.end(), leg.corners.begin() + 1, leg.corners.end());
        }
    }
}

// Only those that he would run into are looked round: each more takes as long again.
Path WayPastDangers(Vec3 from, Vec3 to) {
    const auto dangers = Dangers();
    const Path shortest = FindPath(from, to);
    std::vector<const Collider*> met;
    // If the shortest way touches one danger and the way round it a second, the next search goes
    // round both. Each round adds to met or returns, so the loop ends.
    for (std::optional<Path> way = shortest; way && way->status == PathStatus::Complete;
         way = WayPast(met, from, to)) {
        const std::size_t before = met.size();
        for (const Collider* danger : dangers)
            if (std::ranges::find(met, danger) == met.end() && !IsClear(*danger, *way))
                met.push_back(danger);
        if (met.size() > before)
            continue;
        way->exact = !dangers.empty(); // a corner cut short may lead into one
        return *way;
    }
    // No way leads past them: he gets the shortest one, even if it passes through a danger or
    // stops short of the goal.
    return shortest;
}

} // namespace game
