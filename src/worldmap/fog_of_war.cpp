/*
 * Gathers the clear circles of the map and hands those near the view to the fog shader. A changed
 * spot broadcasts UPDATE_FOG_MAP, upon which UpdateFogMap rebuilds points_ from the tagged objects
 * and then shown_ from points_. Positions are kept relative to the scrolling wrapper, so points_
 * stays right while the map moves and OnLateUpdate has to renew just shown_. OnCoverImage passes
 * shown_ on in arrays of fixed length.
 */
#include "worldmap/fog_of_war.hpp"

#include "core/messenger.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/log.hpp"
#include "worldmap/map_camera.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(Spot)
REGISTER_COMPONENT(FogOfWarPE2D)

namespace {

Vec4 Value(const Colour& c) {
    return {c.r, c.g, c.b, c.a};
}

} // namespace

void Spot::ChangeState(float radius, Vec3 position) {
    circleRadius = radius;
    object->transform.SetPosition(position);
    // Comes last, because listeners read the new radius and position during the broadcast.
    FogOfWarPE2D::UpdateFogMapAction();
}

void Spot::OnStart() {
    for (const auto& thing : objectsToshow)
        if (thing)
            thing->SetActive(true);
}

void FogOfWarPE2D::UpdateFogMapAction() {
    // Spots may change while no fog is enabled, so a missing listener is no error.
    Messenger<>::Broadcast(FogEvents::UPDATE_FOG_MAP, DONT_REQUIRE_LISTENER);
}

void FogOfWarPE2D::OnEnable() {
    Messenger<>::AddListener<&FogOfWarPE2D::UpdateFogMap>(FogEvents::UPDATE_FOG_MAP, *this);
}
void FogOfWarPE2D::OnDisable() {
    Messenger<>::RemoveListener<&FogOfWarPE2D::UpdateFogMap>(FogEvents::UPDATE_FOG_MAP, *this);
}

Vec3 FogOfWarPE2D::Scrolled() const {
    return locationParentsWrapper ? locationParentsWrapper->transform.Position() : Vec3(0);
}

void FogOfWarPE2D::UpdateSpots() {
    std::vector<Point> all;
    for (const Object* found : FindTagged("FogSpot"))
        if (const auto* spot = found->Get<Spot>())
            all.push_back({found->transform.Position() - Scrolled(), spot->circleRadius});
    const auto hidden = [&](const Point& point) {
        return std::ranges::any_of(all, [&](const Point& other) {
            // The whole circle must lie inside: at a distance of 20 a radius of 50 hides one of
            // 30, but not one of 31.
            const bool around = other.radius >= glm::distance(other.pos, point.pos) + point.radius;
            // Of two that are the same the first one stays.
            return &other != &point && around && (other.radius > point.radius || &other < &point);
        });
    };
    points_.clear();
    // hidden compares addresses, so it must be given the elements of all themselves; copies would
    // count as other circles and hide their originals.
    std::ranges::copy_if(all, std::back_inserter(points_), std::not_fn(hidden));
}

bool FogOfWarPE2D::IsPointOnScreen(Vec3 offset, float radius) const {
    // The view is taken as centred on the origin. If it is 200 wide, with a ring of 10 and a
    // radius of 50, a circle counts up to 160 from the middle. It is a test of boxes, so one just
    // past a corner may count too.
    const Vec2 at = glm::abs(Vec2(offset + Scrolled())), edge = MapSeen() * 0.5f + foggyRingSize + radius;
    return at.x <= edge.x && at.y <= edge.y;
}

void FogOfWarPE2D::RecalculateVisibleSpots() {
    // Remembered for OnLateUpdate, which filters again once either value differs.
    scrolled_ = Scrolled();
    seen_ = MapSeen();
    shown_.clear();
    std::ranges::copy_if(points_, std::back_inserter(shown_),
                         [this](const Point& point) { return IsPointOnScreen(point.pos, point.radius); });
}

void FogOfWarPE2D::UpdateFogMap() {
    UpdateSpots();
    RecalculateVisibleSpots();
}

void FogOfWarPE2D::OnLateUpdate() {
    if (Scrolled() != scrolled_ || MapSeen() != seen_)
        RecalculateVisibleSpots();
}

void FogOfWarPE2D::OnCoverImage(ImageWork& work) {
    std::vector<Vec4> places;
    std::vector<float> radii;
    for (const Point& point : shown_) {
        places.emplace_back(point.pos, 0);
        radii.push_back(point.radius);
    }
    if (places.size() > mostCircles) {
        // The exchange lets the warning through once for this component, not in each frame.
        if (!std::exchange(toldTooMany_, true))
            Log::Warning("The map's fog has {} clear circles in view and draws {}", places.size(),
                         mostCircles);
        places.resize(mostCircles);
        radii.resize(mostCircles);
    }
    // Taken after the cut and before the padding: five circles give a count of 5 in arrays of 32,
    // whose remaining entries are zero.
    const auto count = static_cast<float>(places.size());
    places.resize(mostCircles);
    radii.resize(mostCircles);
    // The time starts again each hour, as a large number would leave a float too few digits for
    // smooth waves.
    work.Draw("fog", work.Source(), work.Target(),
              {{"time", static_cast<float>(std::fmod(Time().now, 3600))},
               {"_Seen", MapSeen()},
               {"_CurPos", Vec4(Scrolled(), 0)},
               {"pCount", count},
               {"pPos", places},
               {"pRadius", radii},
               {"_FTint", Value(fogTint)},
               {"_FRSize", foggyRingSize},
               {"_FWSpeed", fogWaveSpeed},
               {"_FWIntens", fogWaveIntensity},
               {"_FWPower", fogWavePower},
               {"_EdgeColor", Value(edgeColor)},
               {"_Threshold", threshold},
               {"_EdgeOpacity", edgeOpacity},
               {"_CTex", cloudTex.Get()},
               {"_CAlpha", cloudAlpha},
               {"_CTiling", Vec2(cloudTilingX, cloudTilingY)},
               {"_CSpeed", Vec2(cloudScrollXSpeed, cloudScrollYSpeed)},
               {"_CRollSpeed", rollSpeed}});
}

} // namespace game
