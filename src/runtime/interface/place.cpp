/*
 * Works out where a widget lies by climbing to its canvas, or to the screen without one, and
 * coming back down through PlaceBelow. Areas stay upright and in pixels while turns and scales
 * gather in the warp, which OnScreen applies for bounds and Back undoes for touches. ParentSize
 * and LaidSize call each other for sizes in reference units. Nothing is stored, so every question
 * climbs anew.
 */
#include "runtime/interface/place.hpp"

#include "runtime/render/camera.hpp"
#include "runtime/render/screen.hpp"

#include <cmath>

namespace rt {
namespace {

constexpr Vec2 kReference{960, 540};

struct Root {
    Area area;
    float scale;
};

Root ScreenRoot() {
    Vec2 size(Screen::Width(), Screen::Height());
    Vec2 ratio = size / kReference;
    // The smaller ratio lets the whole reference fit: 1920 by 1200 gives 2 and 2.22, so 2. The
    // lower bound keeps later divisions by the scale away from zero.
    return {{Vec2(0), size}, std::max(0.01f, std::min(ratio.x, ratio.y))};
}

} // namespace

// The inner warp acts first: (a * b) * p is a * (b * p).
Warp Warp::operator*(const Warp& inner) const {
    return {x * inner.x.x + y * inner.x.y, x * inner.y.x + y * inner.y.y, *this * inner.at};
}

Vec2 Warp::Back(Vec2 p) const {
    if (*this == Warp{})
        return p;
    float area = x.x * y.y - x.y * y.x;
    // A scale of 0 flattens the widget and leaves no inverse; the far point keeps touches from
    // landing on it.
    if (std::abs(area) < 1e-6f)
        return Vec2(-1e9f);
    p -= at;
    return Vec2(p.x * y.y - p.y * y.x, p.y * x.x - p.x * x.y) / area;
}

Warp Warp::About(Vec2 centre, Vec2 scale, float degrees) {
    float angle = glm::radians(degrees);
    Vec2 side(std::cos(angle), std::sin(angle));
    Warp warp{side * scale.x, Vec2(-side.y, side.x) * scale.y, Vec2(0)};
    // `at` is still 0 here, so the product only turns and scales. With centre (10, 0) and scale 2,
    // `at` becomes (-10, 0), and the centre stays at 20 - 10 = 10.
    warp.at = centre - warp * centre;
    return warp;
}

Area Place::OnScreen() const {
    if (warp == Warp{})
        return area;
    // Once turned, any of the four corners may be the outermost, so two aren't enough.
    Vec2 corners[] = {warp * area.min, warp * Vec2(area.max.x, area.min.y), warp * area.max,
                      warp * Vec2(area.min.x, area.max.y)};
    Area bounds{corners[0], corners[0]};
    for (Vec2 corner : corners) {
        bounds.min = glm::min(bounds.min, corner);
        bounds.max = glm::max(bounds.max, corner);
    }
    return bounds;
}

Place PlaceOf(const Canvas& canvas) {
    Root root = ScreenRoot();
    Place place{root.area, {}, root.scale};
    if (!canvas.inWorld)
        return place;
    const Camera* camera = Camera::Main();
    // Without a camera the depth is -1, which marks the canvas as behind, so it contains no touch.
    Vec3 at = camera ? camera->WorldToScreen(canvas.object->transform.Position()) : Vec3(0, 0, -1);
    const UiRect* rect = canvas.object->Get<UiRect>();
    Vec2 size = (rect ? rect->size : Vec2(0)) * root.scale;
    Vec2 pivot = rect ? rect->pivot : Vec2(0.5f);
    place.area.min = Vec2(at) - size * pivot;
    place.area.max = place.area.min + size;
    place.behind = at.z <= 0;
    return place;
}

Area LocalArea(const UiRect& rect, Vec2 parentSize) {
    // Apart, the anchors stretch the rectangle with its parent. In a parent 400 wide, anchors 0
    // and 1 with size -20, pivot 0.5 and position 0 give a width of 380, from 10 to 390.
    Vec2 span = rect.anchorMax - rect.anchorMin;
    Vec2 size = rect.size + span * parentSize;
    Vec2 pivot = parentSize * (rect.anchorMin + span * rect.pivot) + rect.position;
    Vec2 min = pivot - size * rect.pivot;
    return {min, min + size};
}

Place PlaceBelow(const Place& parent, const Object& object, const UiRect* rect) {
    // Scale, warp and behind come down from the parent; an object without a rectangle takes the
    // parent's whole place.
    Place place = parent;
    if (!rect)
        return place;
    Area local = LocalArea(*rect, parent.area.Size() / parent.scale);
    place.area = {parent.area.min + local.min * parent.scale, parent.area.min + local.max * parent.scale};
    const Transform& transform = object.transform;
    if (transform.LocalScale() != Vec3(1) || transform.LocalRotation() != Quat(1, 0, 0, 0)) {
        Vec2 pivot = place.area.min + place.area.Size() * rect->pivot;
        // The pivot is taken before any warp, and the parent's warp acts after the widget's own,
        // so a child turns along with its parent.
        place.warp = place.warp * Warp::About(pivot, Vec2(transform.LocalScale()), transform.LocalEuler().z);
    }
    return place;
}

Place PlaceOf(const Object& widget) {
    // A canvas ends the climb, whatever lies above it.
    if (const Canvas* canvas = widget.Get<Canvas>())
        return PlaceOf(*canvas);
    if (!widget.Parent()) {
        Root root = ScreenRoot();
        return PlaceBelow({root.area, {}, root.scale}, widget, widget.Get<UiRect>());
    }
    return PlaceBelow(PlaceOf(*widget.Parent()), widget, widget.Get<UiRect>());
}

Vec2 ParentSize(const UiRect& rect) {
    const Object* parent = rect.object->Parent();
    // Parents without a rectangle are passed over; the nearest one with a rectangle or a canvas
    // decides.
    while (parent && !parent->Get<Canvas>()) {
        if (const UiRect* above = parent->Get<UiRect>())
            return LaidSize(*above);
        parent = parent->Parent();
    }
    Place place{{}, {}, 1};
    if (parent) {
        place = PlaceOf(*parent->Get<Canvas>());
    } else {
        Root root = ScreenRoot();
        place.area = root.area;
        place.scale = root.scale;
    }
    return place.area.Size() / place.scale;
}

Vec2 LaidSize(const UiRect& rect) {
    Vec2 span = rect.anchorMax - rect.anchorMin;
    if (rect.object->Get<Canvas>())
        return PlaceOf(*rect.object).area.Size() / PlaceOf(*rect.object).scale;
    // With both anchors together the size doesn't depend on the parent, and the climb is spared.
    return span == Vec2(0) ? rect.size : rect.size + span * ParentSize(rect);
}

} // namespace rt
