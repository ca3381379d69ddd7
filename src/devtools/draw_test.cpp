/*
 * Turns a held pointer into red paint on a square picture. Each update casts a ray from the main
 * camera, turns the hit on this object into picture coordinates, paints a disc into splat_ and
 * hands the whole picture to the sprite again under the same name. The strokes add up, since
 * splat_ is filled only at the start.
 */
#include "runtime/input/input.hpp"
#include "runtime/interface/screens.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/picture_file.hpp"
#include "runtime/render/render.hpp"
#include "runtime/render/sprite.hpp"

#include <algorithm>

namespace game {
using namespace rt;

namespace {

// A board to paint on with a finger: on its object stand a SpriteRenderer and a flat BoxCollider.
class DrawTest : public Component {
public:
    void OnStart() override {
        // Opaque white. The buffer starts empty, so it must get its full size before Paint writes
        // into it.
        splat_.rgba.assign(kSide * kSide * 4, 255);
        Show();
    }
    void OnUpdate() override {
        const Camera* camera = Input::PointerHeld() ? Camera::Main() : nullptr;
        if (!camera)
            return;
        const Camera::Ray ray = camera->ScreenRay(Input::Pointer());
        const auto hit = CastRay(ray.from, ray.direction, 100);
        if (!hit || hit->collider->object != object)
            return;
        const Vec2 size = object->Get<SpriteRenderer>()->size;
        const Vec3 local = object->transform.ToLocal(hit->point);
        // The hit is measured from the board's middle with y upwards, the picture from its upper
        // left corner with y downwards. On a board 4 wide, a local x of 1 gives 0.75.
        Paint({local.x / size.x + 0.5f, 0.5f - local.y / size.y});
        Show();
    }
    void OnGui() override { Gui::Picture({0, 0, 256, 256}, kName, {}, false, Gui::Fit::Whole); }
    DESCRIBE(DrawTest, (Component))

private:
    static constexpr const char* kName = "painted";
    static constexpr int kSide = 256, kBrush = 8; // pixels

    void Paint(Vec2 at) { // from the upper left corner, 0 to 1
        const int x = static_cast<int>(at.x * kSide), y = static_cast<int>(at.y * kSide);
        // Cut off at the borders: with y at 3 the rows run from 0 to 10.
        for (int row = std::max(0, y - kBrush); row < std::min(kSide, y + kBrush); ++row)
            for (int column = std::max(0, x - kBrush); column < std::min(kSide, x + kBrush); ++column)
                if ((row - y) * (row - y) + (column - x) * (column - x) < kBrush * kBrush) {
                    std::uint8_t* pixel = &splat_.rgba[static_cast<std::size_t>(row * kSide + column) * 4];
                    // Red and alpha keep their 255, so painting a pixel twice changes nothing.
                    pixel[1] = pixel[2] = 0; // red
                }
    }
    void Show() {
        AddSprite(kName, EncodePng(splat_));
        object->Get<SpriteRenderer>()->sprite = kName;
    }

    Pixels splat_{kSide, kSide, {}};
};
REGISTER_COMPONENT(DrawTest)

} // namespace
} // namespace game
