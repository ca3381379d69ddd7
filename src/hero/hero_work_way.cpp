// Where he can do it, and getting there.
#include "characters/base_character_controller.hpp"
#include "hero/dangers.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_movement_controller.hpp"
#include "locations/doorway.hpp"
#include "locations/i_interactable.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"

#include <algorithm>
#include <cmath>
#include <limits>

namespace game {
using namespace rt;

namespace {

// Steps the given metres from one point toward another without clamping, so a step longer than the
// gap overshoots. With the points under a millimetre apart there is no direction to divide out,
// and the start comes back unchanged.
Vec3 Toward(Vec3 from, Vec3 to, float metres) {
    const Vec3 way = to - from;
    const float length = glm::length(way);
    return length > 1e-3f ? from + way * (metres / length) : from;
}

// Climbs the parents from the part. The whole counts as part of itself, and a null part gives
// false.
bool IsPartOf(const Object* part, const Object& whole) {
    while (part && part != &whole)
        part = part->Parent();
    return part != nullptr;
}

// Nobody empties a cupboard from the street, however near it stands to the wall, or even sticks out of it.
bool ThroughAWall(Vec3 feet, const IInteractable& thing) {
    const InteractionType type = thing.GetInteractionType();
    if (type != InteractionType::Chest && type != InteractionType::WreckingInterior)
        return false;
    constexpr float overTheTable = 1.3f, aHair = 0.01f; // metres
    const Object& its = ObjectOf(thing);
    const Vec3 point = thing.GetObjectPoint().Position();
    Vec3 eyes = feet + kUp * overTheTable;
    // The height difference is dropped, so the look runs level 1.3 m above his feet however high
    // or low the thing's point lies.
    const Vec3 way{point.x - eyes.x, 0, point.z - eyes.z};
    // Before the middle of what fills two cells two walls meet, and a look right at it would pass between
    // them.
    eyes += Toward(Vec3(0), {way.z, 0, -way.x}, 2 * aHair);
    // Each pass looks along what is left of the way and steps past what doesn't count. With 1.5 m
    // to go and a body met at 0.5 m, the next look starts 0.51 m further with 0.99 m left. Every
    // pass takes off at least the hair, so the loop ends, and a way of no length never reaches
    // normalize.
    for (float left = glm::length(way); left > aHair;) {
        const Vec3 ahead = glm::normalize(way);
        const auto hit = CastRay(eyes, ahead, left);
        if (!hit)
            return false;
        const Object& met = *hit->collider->object;
        // The thing's own parts, whatever it is itself a part of, and characters don't hide it.
        // Any other collider counts as a wall.
        if (!IsPartOf(&met, its) && !IsPartOf(&its, met) && !met.GetInParents<BaseCharacterController>())
            return true;
        const float gone = hit->distance + aHair; // a wall may stand in it
        eyes += ahead * gone;
        left -= gone;
    }
    return false;
}

} // namespace

// Where the thing has spots, only they count, and being within its distances is not enough. lookAt
// is cleared first, so it stays null on failure and for a thing without spots.
bool HeroWork::StandsAt(const IInteractable& interactable, Object*& lookAt) const {
    const Vec3 here = object->transform.Position();
    lookAt = nullptr;
    const auto& spots = interactable.GetInteractionPositions();
    for (const InteractionPoint& spot : spots) {
        if (!spot.InteractionPosition)
            continue;
        const Vec3 off = spot.InteractionPosition->transform.Position() - here;
        if (std::hypot(off.x, off.z) <= 0.2f && std::abs(off.y) < 1 && // the ground may slope beside it
            !ThroughAWall(here, interactable)) {
            lookAt = spot.LookAtPoint.Get();
            return true;
        }
    }
    return spots.empty() && IsServedFrom(here, interactable);
}

// Measures in three dimensions from the thing's point to his feet. Limits of 0.5 and 1.5 m accept
// 0.4 to 1.6 m here, while PlacesAt keeps to the strict limits.
bool HeroWork::IsServedFrom(Vec3 feet, const IInteractable& interactable) {
    constexpr float aStep = 0.1f; // where his way ends may lie at the edge: he doesn't stop to the centimetre
    const float distance = glm::distance(interactable.GetObjectPoint().Position(), feet);
    return distance >= interactable.GetMinimumInteractionDistance() - aStep &&
           distance <= interactable.GetMaximumInteractionDistance() + aStep &&
           !ThroughAWall(feet, interactable);
}

std::vector<Vec3> HeroWork::PlacesAt(const IInteractable& interactable) const {
    constexpr float exact = 0.05f;
    const float least = interactable.GetMinimumInteractionDistance(),
                most = interactable.GetMaximumInteractionDistance();
    const Vec3 point = interactable.GetObjectPoint().Position();
    std::vector<Vec3> places;
    for (const InteractionPoint& spot : interactable.GetInteractionPositions())
        if (const auto ground = spot.InteractionPosition
                                    ? NearestWalkable(spot.InteractionPosition->transform.Position(), exact)
                                    : std::nullopt)
            places.push_back(*ground);
    // Without spots, candidates are made on a ring round the point, starting from the side on
    // which he is.
    if (interactable.GetInteractionPositions().empty()) {
        // Standing right on the point gives no direction, and all eight turns would fall on one
        // place, so a fixed direction stands in.
        const Vec3 here = object->transform.Position(),
                   off =
                       glm::distance(here, point) > 0.01f ? here : point + kForward; // he may stand on a body
        // Limits of 0.5 and 1.5 m put the ring at 1 m and let the ground be sought 0.5 m around
        // each place on it.
        const Vec3 aside = Toward(point, off, (least + most) / 2) - point;
        // His own side comes first and the far side last. WayTo may take the first place that is
        // good enough, so this order decides where he goes.
        for (const float turn : {0.f, 45.f, -45.f, 90.f, -90.f, 135.f, -135.f, 180.f})
            if (const auto ground = NearestWalkable(point + FromYaw(turn) * aside, (most - least) / 2);
                ground && glm::distance(*ground, point) >= least && glm::distance(*ground, point) <= most)
                places.push_back(*ground);
    }
    std::erase_if(places, [&](Vec3 place) { return ThroughAWall(place, interactable); });
    return places;
}

// Finds where to go first when doors are in question: a doorway from which the thing itself is
// served, else a door between him and one of its places. Empty means that neither search gave a
// point.
std::optional<Vec3> HeroWork::BeforeItsDoor(const IInteractable& interactable) const {
    const Vec3 here = object->transform.Position();
    for (const Doorway* door : FindAll<Doorway>()) {
        const auto sides = door->Sides();
        if (!IsServedFrom((sides[0] + sides[1]) * 0.5f, interactable))
            continue;
        // A side he can walk to is the answer itself. For one he can't reach, a doorway on the way
        // there is asked for, and failing that the other side gets its turn.
        for (const Vec3 side : sides)
            if (const auto first =
                    FindPath(here, side).status == PathStatus::Complete ? side : Doorway::Between(here, side))
                return first;
    }
    // Holds places for which no doorway was found. A place with a complete path from one of them
    // is skipped, as it would only repeat that search.
    std::vector<Vec3> tried; // most of them lie in the same room
    for (const Vec3 place : PlacesAt(interactable)) {
        if (std::ranges::any_of(
                tried, [place](Vec3 other) { return FindPath(other, place).status == PathStatus::Complete; }))
            continue;
        if (const auto first = Doorway::Between(here, place))
            return first;
        tried.push_back(place);
    }
    return {};
}

// Yields a goal and a stopping distance for Walk, or nothing when no place has a complete path.
// Spots are all compared and the shortest way wins, while a thing without spots is searched only
// until a way is good enough.
std::optional<HeroWork::Way> HeroWork::WayTo(const IInteractable& interactable) const {
    constexpr float exact = 0.05f,
                    lastChoice = 1000; // metres more for a place where he would be hurt
    const Vec3 here = object->transform.Position();
    std::optional<Way> best;
    float shortest = std::numeric_limits<float>::max();
    if (!interactable.GetInteractionPositions().empty()) {
        for (const Vec3 place : PlacesAt(interactable)) {
            const Path path = FindPath(here, place);
            // A burning place 3 m off counts as 1003 and loses to a safe one 40 m off, yet is
            // still taken when there is no other.
            const float length = path.Length() + (IsSafe(place) ? 0 : lastChoice);
            if (path.status == PathStatus::Complete && length < shortest) {
                shortest = length;
                best = Way{place, exact};
            }
        }
        return best;
    }
    const float most = interactable.GetMaximumInteractionDistance();
    const Vec3 point = interactable.GetObjectPoint().Position();
    const float straight = glm::distance(point, here);
    // Of a wall he takes the side on which he stands, not one round the house.
    constexpr float detour = 2; // metres
    // A wall 3 m away ends the search only with a way under 5 m. A longer one is kept as the best
    // so far while the other sides are tried.
    const float enough = interactable.GetInteractionType() == InteractionType::WreckingWalls
                             ? straight + detour
                             : std::numeric_limits<float>::max();
    // Keeps the candidate if it beats the best so far. True means that the search may end, so
    // false doesn't mean that the candidate was turned down.
    const auto leads = [&](const std::optional<Vec3>& ground, float stoppingDistance) {
        if (!ground || glm::distance(*ground, point) > most || ThroughAWall(*ground, interactable))
            return false;
        const Path path = FindPath(here, *ground);
        if (path.status != PathStatus::Complete)
            return false;
        const float length = path.Length() + (IsSafe(*ground) ? 0 : lastChoice);
        if (length >= shortest)
            return false;
        shortest = length;
        // The last stretch of the path tells from which side he arrives, and so where he would
        // come to a halt short of the goal.
        const Vec3 from = path.corners.size() > 1 ? path.corners[path.corners.size() - 2] : here;
        const bool stopsSafely = IsSafe(Toward(*ground, from, stoppingDistance)); // beams may lie before it
        best = Way{*ground, stopsSafely ? stoppingDistance : exact};
        return shortest < std::min(enough, lastChoice);
    };
    if (straight > most) {
        const auto ground = NearestWalkable(Toward(point, here, 0.1f), most - 0.1f);
        // He needn't go closer than his reach asks. With a reach of 2 m and ground 0.6 m from the
        // point, he may stop 1.3 m before that ground. The inner max keeps the upper bound of
        // clamp from falling below the lower one when the reach is tiny.
        const float left = ground ? most - glm::distance(point, *ground) - 0.1f : 0;
        if (leads(ground, std::clamp(left, exact, std::max(exact, most - 0.2f))))
            return best;
    }
    // He stands too near, or what is nearest to it is shut off: some other side of it will do.
    for (const Vec3 place : PlacesAt(interactable))
        if (leads(place, exact))
            return best;
    // The results of leads are ignored on purpose: all twelve directions are compared, and a safe
    // one wins because it lacks the added thousand.
    if (best && shortest >= lastChoice) // it lies in a fire, say: from as far off as he reaches it
        for (float turn = 0; turn < 360; turn += 30)
            leads(NearestWalkable(point + FromYaw(turn) * kForward * (most - exact), exact), exact);
    return best;
}

// Asks for a way only if he is being hurt where he stands, which spares the path searches
// otherwise.
bool HeroWork::HasASaferPlace(const IInteractable& interactable) const {
    if (!IsHurtAt(object->transform.Position()))
        return false;
    const auto way = WayTo(interactable);
    return way && IsSafe(way->goal);
}

void HeroWork::Walk(Way way) {
    auto& movement = *object->Get<PlayerMovementController>();
    const Vec3 here = object->transform.Position();
    // Within the stopping distance he would not move at all, so the goal is pushed on by that
    // distance. At 0.3 m from it with a stop of 1.3 m, the goal moves to 1.6 m and he ends at the
    // original one.
    if (glm::distance(way.goal, here) < way.stoppingDistance)
        way.goal += Toward(here, way.goal, way.stoppingDistance) - here;
    // If the move is refused, the state stays as it was and nothing waits for an arrival.
    if (!movement.MoveTo(way.goal, way.stoppingDistance))
        return;
    state_ = State::Coming;
    walkEnd_ = movement.OnDestinationReached.Add(*this, [this] { Interact(); }); // there it begins
}

void HeroWork::StopMovingToInteractable() {
    usesAfterBlow_ = false; // he means something else by now
    // The handle is zeroed as it is handed over, so a later call can't remove the same one again.
    object->Get<PlayerMovementController>()->OnDestinationReached.Remove(std::exchange(walkEnd_, 0));
    if (IsMovingToInteract())
        state_ = State::Rests;
}

} // namespace game
