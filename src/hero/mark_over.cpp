/*
 * Finds the mark under a tapped pixel and the object it stands for. MarkAt orders the marks and
 * takes the first that Covers accepts, by its letters if it has them and otherwise by a circle of
 * its projected size.
 */
#include "hero/mark_over.hpp"

#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/render/camera.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(MarkOver)

Area LettersOnScreen(const Text& line) {
    const UiRect& rect = *line.object->Get<UiRect>();
    Area area = rect.OnScreen();
    // Letters 30 wide in a rectangle of 100 leave 0.7 empty, so 35 percent goes from each side.
    // Letters wider than the rectangle trim nothing.
    const float empty = 1 - std::min(1.f, line.PreferredWidth() / rect.Size().x);
    const float aside = 0.5f * empty * area.Size().x;
    area.min.x += aside;
    area.max.x -= aside;
    return area;
}

Object& Marked(const MarkOver& mark) {
    return mark.thing ? *mark.thing : *mark.object->Parent();
}

static bool Covers(const MarkOver& mark, Vec2 pixel, const Camera& camera) {
    const Vec3 middle = mark.object->transform.Position(), seen = camera.WorldToScreen(middle);
    // A middle behind the camera can't be tapped.
    if (seen.z <= 0)
        return false;
    if (mark.letters)
        return LettersOnScreen(*mark.letters).Contains(pixel);
    // As far away as its middle: what lies behind the camera is seen anywhere.
    const Vec3 rim = camera.WorldToScreen(middle + camera.object->transform.Right() * mark.size);
    return glm::distance(pixel, Vec2(seen)) < glm::distance(Vec2(rim), Vec2(seen));
}

const MarkOver* MarkAt(Vec2 pixel, const Camera& camera) {
    std::vector<MarkOver*> marks = FindAll<MarkOver>();
    // Marks that give way go last and win only where no other covers the pixel. Within both groups
    // the order stays.
    std::ranges::stable_partition(marks, [](const MarkOver* mark) { return !mark->givesWay; });
    const auto found =
        std::ranges::find_if(marks, [&](const MarkOver* mark) { return Covers(*mark, pixel, camera); });
    return found == marks.end() ? nullptr : *found;
}

} // namespace game
