/*
 * Shows short texts over places in the world. OnCreate fills a pool with copies of a template;
 * CreateFloatingText reaches it through Instance, takes a free text, places and fills it, and
 * switches it on last, as that starts its movement.
 */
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

std::optional<Vec2> FloatingTextController::SeenAt(const UiRect& part, Vec3 place) {
    const Camera* camera = Camera::Main();
    const Vec3 pixel = camera ? camera->WorldToScreen(place) : Vec3(0);
    if (pixel.z <= 0)
        return {};
    // With a view 1920 wide from 0, pixel 1440 gives 0.75 - 0.5 = 0.25; on a part 800 wide that is
    // 200 right of the middle.
    const Vec4 view = camera->PixelArea();
    return (Vec2((pixel.x - view.x) / view.z, (pixel.y - view.y) / view.w) - 0.5f) * part.Size();
}

void FloatingTextController::CreateFloatingText(const std::string& text, const Transform& location,
                                                float above) {
    const UiRect* rect = Instance ? Instance->object->Get<UiRect>() : nullptr;
    FloatingTextMy* free = rect ? Instance->floatingTextPool.Free() : nullptr;
    UiRect* place = free ? free->object->Get<UiRect>() : nullptr;
    if (!place)
        return;
    const auto seen = SeenAt(*rect, location.Position() + kUp * above);
    // Giving up here costs nothing: the text was not switched on, so it still counts as free.
    if (!seen)
        return;
    // Up to 4 % of the rectangle each way, so texts over one place seldom cover each other
    // exactly.
    const float x = Random::Float(-0.04f, 0.04f), y = Random::Float(-0.04f, 0.04f);
    place->position = *seen + Vec2(x, y) * rect->Size();
    free->SetText(text, false);
    free->object->SetActive(true);
}

} // namespace game
