#include "worldmap/help_arrow_find.hpp"

#include "effects/follower_card.hpp"
#include "effects/map_canvas_controller.hpp"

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
    if (!cam)
        cam = FindObjectAt("MapCanvas/Map");
    for (const auto& arrow : arrows) {
        const std::string name = NameOf(*arrow);
        arrow->target = FindObjectAt("LocationParentsWrapper/" + name);
        if (auto* button = arrow->object->Get<Button>())
            button->onClick.listeners.Add(*this, [this, name] { BtnPressedInImage(name); });
    }
}

void HelpArrowFind::BtnPressedInImage(const std::string& name) {
    const auto arrow = std::ranges::find(arrows, name, [](const auto& known) { return NameOf(*known); });
    if (arrow == arrows.end() || !(*arrow)->target || !cam)
        return;
    const Vec3 place = cam->transform.ToLocal((*arrow)->target->transform.Position());
    goal_ = {-place.x, -place.y, 0};
    left_ = cam->transform.LocalPosition();
    TimeToMove = 0;
    moves_ = true;
}

void HelpArrowFind::OnUpdate() {
    if (!moves_ || cam->transform.LocalPosition() != left_) { // the player has taken the map
        moves_ = false;
        return;
    }
    TimeToMove += Time().delta;
    left_ = glm::mix(left_, goal_, std::min(TimeToMove, 1.f));
    cam->transform.SetLocalPosition(left_);
    moves_ = TimeToMove <= 1;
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
