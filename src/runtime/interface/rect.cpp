/*
 * Turns a widget's anchors, pivot, position and size into corners and back, and answers where it
 * lies on the screen. Questions about the laid out place call ArrangeAbove first, so that they
 * count changes made earlier in the frame; the offsets work on the raw fields alone.
 */
#include "runtime/interface/rect.hpp"

#include "runtime/interface/interface.hpp"
#include "runtime/interface/place.hpp"

namespace rt {

REGISTER_COMPONENT(UiRect)
REGISTER_COMPONENT(Canvas)
REGISTER_COMPONENT(CanvasGroup)
REGISTER_COMPONENT(Mask)
REGISTER_COMPONENT(LayoutElement)

std::vector<Area> Area::Without(const Area& hole) const {
    const Vec2 from = glm::clamp(hole.min, min, max), to = glm::clamp(hole.max, min, max);
    if (from.x >= to.x || from.y >= to.y)
        return {*this};
    // Below and above take the full width, left and right only the hole's height, so no two
    // overlap. An area from 0 to 10 both ways with a hole from (2, 3) to (5, 10) leaves 10 x 3
    // below, 2 x 7 left and 5 x 7 right; the part above has no height and is dropped.
    std::vector<Area> parts{{min, {max.x, from.y}},
                            {{min.x, to.y}, max},
                            {{min.x, from.y}, {from.x, to.y}},
                            {{to.x, from.y}, {max.x, to.y}}};
    std::erase_if(parts,
                  [](const Area& part) { return part.min.x >= part.max.x || part.min.y >= part.max.y; });
    return parts;
}

Vec2 UiRect::OffsetMin() const {
    return position - size * pivot;
}

Vec2 UiRect::OffsetMax() const {
    return position + size * (1.f - pivot);
}

void UiRect::SetOffsets(Vec2 min, Vec2 max) {
    size = max - min;
    // Needs the size set just before.
    position = min + size * pivot;
}

Vec2 UiRect::Size() const {
    ArrangeAbove(*object);
    return LaidSize(*this);
}

Area UiRect::OnScreen() const {
    ArrangeAbove(*object);
    return PlaceOf(*object).OnScreen();
}

std::optional<Vec2> UiRect::ScreenToLocal(Vec2 pixel) const {
    ArrangeAbove(*object);
    Place place = PlaceOf(*object);
    if (place.behind)
        return std::nullopt;
    return (place.warp.Back(pixel) - place.area.min - place.area.Size() * pivot) / place.scale;
}

void UiRect::SetLocalPosition(Vec2 fromParentPivot) {
    Vec2 parentSize = ParentSize(*this);
    const Object* parent = object->Parent();
    const UiRect* above = parent ? parent->Get<UiRect>() : nullptr;
    Vec2 parentPivot = above ? above->pivot : Vec2(0.5f);
    // Takes off the way from the parent's pivot to the anchor point: in a parent 200 wide with
    // pivot 0.5 and both anchors at 0, 10 becomes 110.
    position = fromParentPivot + parentSize * (parentPivot - anchorMin - (anchorMax - anchorMin) * pivot);
}

float Canvas::Scale() const {
    return PlaceOf(*this).scale;
}

void Canvas::OnEnable() {
    World::Current().Use<Interface>();
}

} // namespace rt
