/*
 * Works out the one view from under the water that a mirror needs. MirrorSeen picks the waters in
 * sight at about one height and joins the parts of the picture they cover; then it flips the
 * camera's view, narrows it to that part with OnlyPart and cuts off what lies below the water with
 * CutBelow.
 */
#include "runtime/render/water_surface.hpp"

#include "runtime/interface/rect.hpp"
#include "runtime/render/frustum.hpp"

#include <algorithm>

namespace rt {
namespace {

constexpr float kSameHeight = 0.1f; // metres
constexpr float kWaves = 0.01f;     // the part of the picture by which they move what is mirrored, at most

// In the pixels that `sight` fills.
Area PartOf(const Bounds& water, const Sight& sight) {
    // Starts inside out, so that the first corner sets both ends.
    Area part{Vec2(1), Vec2(0)};
    for (const Vec2 corner : {Vec2(0, 0), Vec2(1, 0), Vec2(0, 1), Vec2(1, 1)}) {
        const Vec3 place(glm::mix(water.min.x, water.max.x, corner.x), water.max.y,
                         glm::mix(water.min.z, water.max.z, corner.y));
        const Vec4 at = sight.clip * Vec4(place - sight.eye, 1);
        // A corner behind the eye has no place in the picture, and dividing by its w would turn it
        // round. The whole picture is taken instead.
        const bool ahead = at.w > 0;
        const Vec2 seen = Vec2(at) / at.w * 0.5f + 0.5f;
        part.min = glm::min(part.min, ahead ? seen - kWaves : Vec2(0));
        part.max = glm::max(part.max, ahead ? seen + kWaves : Vec2(1));
    }
    const Vec2 size(sight.area.z, sight.area.w);
    // Rounds outwards to whole pixels. Water wholly to the right, from 1.2 to 1.5 of a picture
    // 1000 wide, gives 1200 to 1000, which MirrorSeen finds empty.
    return {glm::floor(glm::max(part.min, Vec2(0)) * size), glm::ceil(glm::min(part.max, Vec2(1)) * size)};
}

Mat4 OnlyPart(const Area& part, Vec2 of) {
    // The shift acts first, then the scale. For pixels 500 to 750 of 1000, clip 0 to 0.5 moves by
    // -0.25 and grows 4 times, to -1 to 1.
    return glm::translate(glm::scale(Mat4(1), Vec3(of / part.Size(), 1)),
                          Vec3(1.0f - part.Centre() / of * 2.0f, 0));
}

// Moves the near plane so that nothing below another plane is seen. The far plane still lies behind all that
// was seen.
Mat4 CutBelow(const Vec4& above, const Mat4& clip) {
    const Mat4 back = glm::inverse(clip);
    const Vec4 plane = above * back, farthest = back * Vec4(glm::sign(plane.x), glm::sign(plane.y), 1, 1);
    Mat4 rows = glm::transpose(clip);
    // Depth becomes -w on the cutting plane and w at `farthest`, the far corner deepest on the
    // kept side. This counts on clip depth from -1 to 1.
    rows[2] = above * (2 / glm::dot(above, farthest)) - rows[3];
    return glm::transpose(rows);
}

} // namespace

REGISTER_COMPONENT(WaterSurface)

std::optional<Mirror> MirrorSeen(const Sight& sight, const std::vector<WaterSurface*>& waters) {
    const Frustum frustum(sight.View());
    Mirror mirror{sight, false, {}};
    Area part{Vec2(sight.area.z, sight.area.w), Vec2(0)};
    float height = 0;
    for (const WaterSurface* water : waters) {
        const Bounds bounds = water->WorldBounds();
        // Waters join only within kSameHeight of the one taken before, and the last one taken sets
        // the mirrored height, so their order matters.
        if (!water->mesh.Get() || sight.eye.y < bounds.max.y ||
            !frustum.Sees(bounds.Centre(), glm::length(bounds.Size()) * 0.5f) ||
            (!mirror.waters.empty() && std::abs(height - bounds.max.y) > kSameHeight))
            continue;
        height = bounds.max.y;
        const Area own = PartOf(bounds, sight);
        part = {glm::min(part.min, own.min), glm::max(part.max, own.max)};
        mirror.changeLayers |= water->changeLayers;
        mirror.waters.push_back(water);
    }
    if (part.min.x >= part.max.x || part.min.y >= part.max.y)
        return std::nullopt;
    const Mat4 upsideDown = glm::scale(Mat4(1), Vec3(1, -1, 1));
    // With water at 2 m and the eye at 5 m, this eye is at -1 m. `clip` takes places relative to
    // the eye, so the plane's last number is -3: only what is 3 m or more above this eye stays.
    mirror.sight.eye.y = 2 * height - sight.eye.y;
    mirror.sight.clip = CutBelow({0, 1, 0, mirror.sight.eye.y - height},
                                 OnlyPart(part, {sight.area.z, sight.area.w}) * sight.clip * upsideDown);
    mirror.sight.area = Vec4(Vec2(sight.area) + part.min, part.Size());
    return mirror;
}

} // namespace rt
