/*
 * Turns a world position into a screen pixel and then into the parent rectangle's own coordinates,
 * and puts the bar there with its fill. The first instance created stays the shared one.
 */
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
    const Camera* camera = Camera::Main();
    const Vec3 pixel = camera ? camera->WorldToScreen(over) : Vec3(0);
    // Without a camera the bar is shown all the same.
    object->SetActive(!camera || pixel.z > 0); // not behind the camera
    if (auto* slider = object->GetInChildren<Slider>(true))
        slider->Set(part);
    auto* own = object->Get<UiRect>();
    const auto* main = object->Parent() ? object->Parent()->Get<UiRect>() : nullptr;
    if (!own || !main)
        return;
    // If the pixel can't be converted, the bar keeps its last position.
    if (const auto place = main->ScreenToLocal(Vec2(pixel)))
        own->SetLocalPosition(*place);
}

} // namespace game
