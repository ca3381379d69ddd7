// The hero in the bag's window wears what he wears in the world.
#include "hero/player_main_character_controller.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/render/graphics.hpp"
#include "runtime/render/portrait.hpp"
#include "runtime/render/sprite.hpp"

#include <algorithm>
#include <chrono>
#include <future>

namespace game {
using namespace rt;

namespace {

constexpr int kHeight = 400; // pixels

std::string Picture(const MeshData& body) {
    const Pixels square = PortraitOfBody(body, kHeight);
    Pixels upright{kHeight / 2, kHeight, {}};
    for (int y = 0; y < kHeight; ++y) {
        const auto from = square.rgba.begin() + (y * kHeight + kHeight / 4) * 4;
        upright.rgba.insert(upright.rgba.end(), from, from + upright.width * 4);
    }
    return EncodePng(upright);
}

} // namespace

class HeroFigure : public Component {
public:
    void OnUpdate() override {
        if (drawing_.valid()) { // beside the game: it takes longer than a frame has
            if (drawing_.wait_for(std::chrono::seconds(0)) == std::future_status::ready &&
                AddSprite("hero_dressed", drawing_.get()))
                object->Get<Image>()->sprite = "hero_dressed";
            return;
        }
        const auto* hero = PlayerMainCharacterController::Instance.Get();
        const auto* skin = hero ? hero->object->Get<SkinnedRenderer>() : nullptr;
        if (!skin || skin->mesh.name == shown_ || !World::Current().FindSystem<Graphics>())
            return;
        shown_ = skin->mesh.name;
        if (const MeshData* body = skin->mesh.Get())
            drawing_ = std::async(std::launch::async, [copy = *body] { return Picture(copy); });
    }
    DESCRIBE(HeroFigure, (Component))

private:
    std::string shown_; // the mesh
    std::future<std::string> drawing_;
};
REGISTER_COMPONENT(HeroFigure)

} // namespace game
