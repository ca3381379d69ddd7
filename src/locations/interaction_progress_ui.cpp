#include "locations/interaction_progress_ui.hpp"

#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/render/camera.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(InteractionProgressUI)

void InteractionProgressUI::OnCreate() {
    if (!Instance)
        Instance = this;
    Hide();
}

void InteractionProgressUI::Show(Vec3 over, float part) {
    object->SetActive(true);
    if (auto* slider = object->GetInChildren<Slider>(true))
        slider->Set(part);
    const Camera* camera = Camera::Main();
    auto* own = object->Get<UiRect>();
    const auto* main = object->Parent() ? object->Parent()->Get<UiRect>() : nullptr;
    if (!camera || !own || !main)
        return;
    if (const auto place = main->ScreenToLocal(Vec2(camera->WorldToScreen(over))))
        own->SetLocalPosition(*place);
}

} // namespace game
