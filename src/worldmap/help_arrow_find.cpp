#include "worldmap/help_arrow_find.hpp"

#include "effects/follower_card.hpp"
#include "effects/map_canvas_controller.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "worldmap/map_scroll.hpp"

#include <algorithm>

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

void HelpArrowFind::OnLateUpdate() {
    for (const auto& arrow : arrows) {
        if (NameOf(*arrow) == kPlayer && PlayerImageUITransform::Instance)
            arrow->target = PlayerImageUITransform::Instance->child;
        arrow->object->SetActive(arrow->target && arrow->target->Active());
        if (Object* icon = arrow->object->FindPath("Icon")) {
            icon->Get<Image>()->SetEnabled(arrow->Points());
            SetTurn(*icon, 0);
        }
    }
}

} // namespace game
