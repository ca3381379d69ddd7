#include "effects/floating_text_controller.hpp"

#include "runtime/interface/rect.hpp"
#include "runtime/math/random.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/scene/content.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(FloatingTextController)

void FloatingTextController::OnCreate() {
    Instance = this;
    if (const Object* popupText = LoadTemplate("Prefabs/PopupTextParent"))
        floatingTextPool.Fill(*popupText, *object, poolObjectsCount);
}

void FloatingTextController::CreateFloatingText(const std::string& text, const Transform& location,
                                                float above) {
    const UiRect* rect = Instance ? Instance->object->Get<UiRect>() : nullptr;
    const Camera* camera = Camera::Main();
    FloatingTextMy* free = rect && camera ? Instance->floatingTextPool.Free() : nullptr;
    UiRect* place = free ? free->object->Get<UiRect>() : nullptr;
    if (!place)
        return;
    const Vec3 pixel = camera->WorldToScreen(location.Position() + kUp * above);
    if (pixel.z <= 0) // behind the camera
        return;
    const Vec4 view = camera->PixelArea();
    const float jx = Random::Float(-0.04f, 0.04f), jy = Random::Float(-0.04f, 0.04f);
    const Vec2 part((pixel.x - view.x) / view.z + jx, (pixel.y - view.y) / view.w + jy);
    place->position = (part - 0.5f) * rect->Size();
    free->SetText(text, false);
    free->object->SetActive(true);
}

} // namespace game
