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

// Arrows that point the same way would lie on each other, and the upper one would take every tap.
void HelpArrowFind::KeepApart() {
    constexpr float apart = 50; // reference units
    std::vector<Vec2> taken;
    for (const auto& arrow : arrows) {
        if (!arrow->object->Active() || !arrow->Points())
            continue;
        auto& rect = *arrow->object->Get<UiRect>();
        const Vec2 half = rect.object->Parent()->Get<UiRect>()->Size() * 0.5f;
        Vec2& at = rect.position;
        const bool upright = std::abs(at.x) / half.x > std::abs(at.y) / half.y; // on the left or right edge
        float& along = upright ? at.y : at.x;
        const float step = along > 0 ? -apart : apart;
        while (
            std::ranges::any_of(taken, [&](Vec2 other) { return glm::distance(other, at) < apart * 0.9f; }) &&
            std::abs(along + step) < (upright ? half.y : half.x))
            along += step;
        taken.push_back(at);
    }
}

void HelpArrowFind::OnLateUpdate() {
    for (const auto& arrow : arrows) {
        if (NameOf(*arrow) == kPlayer && PlayerImageUITransform::Instance)
            arrow->target = PlayerImageUITransform::Instance->child;
        arrow->object->SetActive(arrow->target && arrow->target->Active());
    }
    KeepApart();
}

} // namespace game
