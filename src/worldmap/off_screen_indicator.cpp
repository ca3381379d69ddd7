/*
 * Decides in each late update whether the target is out of view, and if so puts the arrow where
 * the way from the parent's middle to the target leaves the free area. It is then shifted sideways
 * off the target's words and off other pointing arrows, and turned towards the target. The image's
 * touchable flag holds the decision, and its sprite makes it visible to the other indicators
 * through Points().
 */
#include "worldmap/off_screen_indicator.hpp"

#include "effects/map_canvas_controller.hpp"
#include "hero/mark_over.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>
#include <cmath>
#include <limits>

namespace game {
using namespace rt;

REGISTER_COMPONENT(OffScreenIndicator)

bool OffScreenIndicator::Points() const {
    // The sprite is set by OnLateUpdate and is empty while the target is in view, so it serves as
    // the state.
    const auto* image = object->Get<Image>();
    return image && !image->sprite.name.empty();
}

static bool IsSeen(Vec2 at, const std::string& panels) {
    return Area{Vec2(0), Vec2(Screen::Width(), Screen::Height())}.Contains(at) &&
           std::ranges::none_of(FindTagged(panels), [at](const Object* panel) {
               return panel->Get<UiRect>()->OnScreen().Contains(at);
           });
}

static void StandBeside(UiRect& arrow, const UiRect& sheet, const Area& words) {
    // Positions on screen are in pixels, arrow.position in reference units; this converts between
    // them.
    const float scale = sheet.OnScreen().Size().y / sheet.Size().y; // pixels a reference unit
    const float radius = 22 * scale;
    const Vec2 from = arrow.OnScreen().Centre() - words.Centre(), room = words.Size() * 0.5f + Vec2(radius);
    // Moves sideways only, to the side where the centre already is: with room.x 60, from.x 20 and
    // scale 2 it goes 20 units right.
    if (std::abs(from.x) < room.x && std::abs(from.y) < room.y)
        arrow.position.x += ((from.x > 0 ? room.x : -room.x) - from.x) / scale;
}

// Towards the middle, where no panel and no edge of the screen is.
static void StandClear(UiRect& arrow, const UiRect& sheet,
                       const std::vector<Ref<OffScreenIndicator>>& others) {
    constexpr float apart = 54; // reference units
    const float usual = arrow.position.x, scale = sheet.OnScreen().Size().y / sheet.Size().y;
    const float inward = usual > apart ? -apart : apart; // straight ahead it keeps to one side
    // An arrow blocks less than 43.2 units to either side, so at most two of these spots 54 units
    // apart. One try more than twice their number therefore finds a free one.
    for (std::size_t steps = 0; steps <= 2 * others.size(); ++steps) {
        arrow.position.x = usual + float(steps) * inward;
        const Vec2 at = arrow.OnScreen().Centre();
        if (std::ranges::none_of(others, [&](const Ref<OffScreenIndicator>& other) {
                return other && other->Points() &&
                       glm::distance(other->object->Get<UiRect>()->OnScreen().Centre(), at) <
                           0.8f * apart * scale;
            }))
            return;
    }
    arrow.position.x = usual;
}

void OffScreenIndicator::OnLateUpdate() {
    auto* own = object->Get<UiRect>();
    auto* image = object->Get<Image>();
    const auto* sheet = object->Parent() ? object->Parent()->Get<UiRect>() : nullptr;
    const Camera* camera = Camera::Main();
    if (!own || !image || !sheet || !camera)
        return;
    const auto fromMiddle = [&](Vec3 place) {
        const Vec3 seen = camera->WorldToScreen(place);
        // A point that cannot be brought into the sheet counts as its middle.
        const Vec2 at = sheet->ScreenToLocal(Vec2(seen)).value_or(Vec2(0));
        constexpr float farOut = 1e4f;
        // The negative factor turns it the right way round and pushes it far out, so that it
        // counts as out of view.
        return seen.z < 0 ? at * -farOut : at; // what lies behind the camera is seen upside down
    };
    Vec2 at = target ? fromMiddle(mark.value_or(target->transform.Position())) : Vec2(0);
    const Vec2 half = sheet->Size() * 0.5f;
    // Measured from the sheet's middle, as at is: a width of 800 with left = 50 starts at -350.
    const Vec2 least = Vec2(left, bottom) - half, most = half - Vec2(right, top); // the free part
    const Vec2 beyond(
        12); // reference units: there all of a mark is seen yet; what has none bears a name below
    // A mark may go slightly past the sheet before it counts as lost; without one, the kept-free
    // margins are the limit.
    const Vec2 from = mark ? -half - beyond : least, to = mark ? half + beyond : most;
    if (panels.empty())
        image->touchable =
            (at.x < from.x || at.y < from.y || at.x > to.x || at.y > to.y) &&
            !(mark && alsoSeen && alsoSeen->OnScreen().Contains(Vec2(camera->WorldToScreen(*mark))));
    else
        image->touchable =
            target && !(IsSeen(Vec2(camera->WorldToScreen(target->transform.Position())), panels) &&
                        (!sign || IsSeen(sign->OnScreen().Centre(), panels)));
    image->sprite = image->touchable ? arrow : Asset<Sprite>();
    if (icon)
        icon->SetActive(image->touchable);
    if (!image->touchable)
        return;
    // Changes the direction alone; whether to point at all was decided by the target itself.
    if (along)
        at = fromMiddle(*along);
    // Where the way from the middle to the target leaves the free part.
    float part = std::numeric_limits<float>::max();
    // The border reached first wins: for at (800, 100) and most (400, 250) the parts are 0.5 and
    // 2.5, so the arrow stands at (400, 50).
    for (int axis = 0; axis < 2; ++axis)
        if (const float way = at[axis]; way != 0)
            part = std::min(part, (way > 0 ? most : least)[axis] / way);
    own->SetLocalPosition(at == Vec2(0) ? at : at * part);
    if (words)
        StandBeside(*own, *sheet, LettersOnScreen(*words));
    // Comes last of the moves, because it starts from where the words have pushed the arrow.
    StandClear(*own, *sheet, others);
    // The tip is at the top, so straight up needs no turn and a target to the right needs -90
    // degrees.
    object->transform.SetLocalRotation(FromEuler({0, 0, glm::degrees(std::atan2(-at.x, at.y))}));
    if (icon)
        SetTurn(*icon, 0);
}

} // namespace game
