/*
 * Gives the arrows at the screen's edge their targets, shows each while its target is active, and
 * spreads those that would overlap. OnStart links arrows to places by name and to their buttons; a
 * press has MapScroll follow the target. Each OnLateUpdate first settles targets and visibility
 * and then calls KeepApart, which takes the position an arrow has at that moment as the one it
 * aims for and shifts it along its edge.
 */
#include "worldmap/help_arrow_find.hpp"

#include "effects/follower_card.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "worldmap/map_scroll.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(HelpArrowFind)

namespace {

constexpr std::string_view kEnding = "HelpIndicator", kPlayer = "Player";

std::string NameOf(const OffScreenIndicator& arrow) {
    const std::string& name = arrow.object->Name();
    return name.ends_with(kEnding) ? name.substr(0, name.size() - kEnding.size()) : name;
}

} // namespace

void HelpArrowFind::OnStart() {
    for (const auto& arrow : arrows) {
        const std::string name = NameOf(*arrow);
        arrow->panels = "MapPanel";
        // A target set beforehand is kept. If none is found either, OnLateUpdate keeps the arrow
        // hidden.
        if (!arrow->target)
            arrow->target = FindObjectAt("LocationParentsWrapper/" + name);
        if (auto* button = arrow->object->Get<Button>())
            button->onClick.listeners.Add(*this, [this, name] { BtnPressedInImage(name); });
    }
}

void HelpArrowFind::BtnPressedInImage(const std::string& name) {
    const auto arrow = std::ranges::find(arrows, name, [](const auto& known) { return NameOf(*known); });
    if (arrow != arrows.end() && (*arrow)->target)
        MapScroll::Instance->Follow(*(*arrow)->target);
}

// Names of places, clocks and the player's mark, each with what belongs to it; perhaps the places too.
std::vector<Area> HelpArrowFind::ToBeSeen(bool places) const {
    // Corners are converted into this object's own coordinates, so that they can be compared with
    // the arrows' positions.
    const auto* sheet = object->Get<UiRect>();
    std::vector<Area> found;
    const auto add = [&](const Object& widget) {
        const auto* rect = widget.Get<UiRect>();
        const Area area = rect ? rect->OnScreen() : Area{};
        const auto from = sheet->ScreenToLocal(area.min), to = sheet->ScreenToLocal(area.max);
        if (rect && widget.Active() && from && to)
            found.push_back({*from, *to});
    };
    std::vector<Object*> all = FindTagged("MapName");
    // Has to run before clocks and the player's mark join the list, since it is the names' parents
    // that are the places.
    if (places)
        for (const Object* name : all)
            add(*name->Parent());
    std::ranges::copy(FindTagged("HordeClock"), std::back_inserter(all));
    if (PlayerImageUITransform::Instance)
        all.push_back(PlayerImageUITransform::Instance->object);
    for (const Object* one : all) {
        add(*one);
        // Direct children count, deeper ones don't.
        for (const Object* part : one->Children())
            add(*part);
    }
    return found;
}

// Arrows that point the same way would lie on each other, and the upper one would take every tap.
void HelpArrowFind::KeepApart() {
    constexpr float apart = 50, radius = 20; // reference units
    // Spares the search for widgets while no arrow points anywhere.
    if (std::ranges::none_of(arrows, [](const auto& arrow) { return arrow->Points(); }))
        return;
    const std::vector<Area> words = ToBeSeen(false), all = ToBeSeen(true);
    const auto covers = [](Vec2 at, const std::vector<Area>& seen) {
        return std::ranges::any_of(seen, [&](const Area& one) {
            // Treats the arrow as a square of 40 units; merely touching edges don't count as
            // covering.
            return at.x + radius > one.min.x && at.x - radius < one.max.x && at.y + radius > one.min.y &&
                   at.y - radius < one.max.y;
        });
    };
    struct Standing {
        Vec2 aimed; // where its own way leaves the screen
        // Points into the arrow's rect, so the swap at the end moves the arrows themselves.
        Vec2* at;
    };
    std::vector<Standing> taken;
    // Earlier arrows have the first choice; later ones give way to them.
    for (const auto& arrow : arrows) {
        if (!arrow->object->Active() || !arrow->Points())
            continue;
        auto& rect = *arrow->object->Get<UiRect>();
        const Vec2 half = rect.object->Parent()->Get<UiRect>()->Size() * 0.5f;
        Vec2& at = rect.position;
        const Vec2 aimed = at;
        // Measured against the half size, as the screen isn't square: with halves of 800 and 450,
        // (740, 300) gives 0.93 against 0.67, so the arrow is on a side edge and slides along y.
        const bool upright = std::abs(at.x) / half.x > std::abs(at.y) / half.y; // on the left or right edge
        float& along = upright ? at.y : at.x;
        const float least = upright ? arrow->bottom - half.y : arrow->left - half.x,
                    most = upright ? half.y - arrow->top : half.x - arrow->right, own = along;
        const auto isFree = [&](float place, const std::vector<Area>& seen) {
            // Moves the arrow for the trial, because at refers to the same position; a success
            // leaves it there, a failure leaves it displaced.
            along = place;
            return place >= least && place <= most && !covers(at, seen) &&
                   std::ranges::none_of(taken, [&](const Standing& other) {
                       return glm::distance(*other.at, at) < apart * 0.9f;
                   });
        };
        const auto moves = [&](const std::vector<Area>& seen) {
            // Tries its own place, then 10, 20, 30 units to both sides. Beside one arrow on the
            // very same spot, 50 is the first step that keeps the 45 units demanded.
            for (float aside = 0; aside < most - least; aside += apart / 5) // to whichever side is nearer
                if (isFree(own + aside, seen) || isFree(own - aside, seen))
                    return true;
            return false;
        };
        if (!moves(all) && !moves(words)) // rather over a roof than over another arrow
            along = own;
        taken.push_back({aimed, &at});
    }
    // Along an edge they stand in the order of their goals.
    for (const int axis : {0, 1}) {
        std::ranges::sort(taken, {}, [axis](const Standing& one) { return one.aimed[axis]; });
        for (std::size_t i = 0; i < taken.size(); ++i)
            for (std::size_t j = i + 1; j < taken.size(); ++j) {
                Vec2 &first = *taken[i].at, &second = *taken[j].at;
                // Arrows moved along their edge alone, so an equal other coordinate means the same
                // edge. Aims of 100 and 110 standing at 160 and 110 trade places and end at 110
                // and 160.
                if (first[1 - axis] == second[1 - axis] && first[axis] > second[axis])
                    std::swap(first, second);
            }
    }
}

void HelpArrowFind::OnLateUpdate() {
    for (const auto& arrow : arrows) {
        // Looked up anew in each frame and put in place of whatever target the arrow had.
        if (NameOf(*arrow) == kPlayer && PlayerImageUITransform::Instance)
            arrow->target = PlayerImageUITransform::Instance->child;
        // Must precede KeepApart, which passes over inactive arrows.
        arrow->object->SetActive(arrow->target && arrow->target->Active());
    }
    KeepApart();
}

} // namespace game
