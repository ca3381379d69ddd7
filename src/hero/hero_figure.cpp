// The hero in the bag's window wears what he wears in the world.
#include "core/the_hero.hpp"
#include "hero/hero_weapon.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/render/graphics.hpp"
#include "runtime/render/portrait.hpp"
#include "runtime/render/render.hpp"
#include "runtime/render/sprite.hpp"

#include <algorithm>
#include <chrono>
#include <future>

namespace game {
using namespace rt;

namespace {

constexpr int kHeight = 400; // pixels

// Crops the middle half out of a square portrait. With kHeight at 400, row y begins at pixel y *
// 400 + 100, and 200 pixels, or 800 bytes, are taken from it. This relies on the portrait being
// kHeight pixels wide with four bytes a pixel.
std::string Picture(const MeshData& body) {
    const Pixels square = PortraitOfBody(body, kHeight);
    Pixels upright{kHeight / 2, kHeight, {}};
    for (int y = 0; y < kHeight; ++y) {
        const auto from = square.rgba.begin() + (y * kHeight + kHeight / 4) * 4;
        upright.rgba.insert(upright.rgba.end(), from, from + upright.width * 4);
    }
    return EncodePng(upright);
}

// The point of it hangs down beside his leg, a little outward.
void PutInHand(MeshData& body, const MeshData& weapon) {
    // The body must have its joints set. The weapon's own origin comes to lie on the joint of the
    // right hand.
    const Vec3 hand = (*body.joints)[HandR];
    const Quat turn = FromEuler({75, 25, 0});
    // Taken before any vertex is added: the weapon's indices count from its own first vertex, so
    // with a body of 1000 vertices its index 5 has to become 1005.
    const auto first = static_cast<std::uint32_t>(body.vertices.size());
    for (Vertex vertex : weapon.vertices) {
        vertex.position = hand + turn * vertex.position;
        vertex.normal = turn * vertex.normal;
        body.vertices.push_back(vertex);
    }
    for (const std::uint32_t index : weapon.indices)
        body.indices.push_back(first + index);
}

} // namespace

class HeroFigure : public Component {
public:
    void OnUpdate() override {
        // One drawing runs at a time. get() leaves the future invalid, so clothes changed
        // meanwhile are noticed on the first update after the picture has been fetched.
        if (drawing_.valid()) { // beside the game: it takes longer than a frame has
            if (drawing_.wait_for(std::chrono::seconds(0)) == std::future_status::ready &&
                AddSprite("hero_dressed", drawing_.get()))
                object->Get<Image>()->sprite = "hero_dressed";
            return;
        }
        const Object* hero = TheHero::object.Get();
        const auto* skin = hero ? hero->Get<SkinnedRenderer>() : nullptr;
        const auto* weapon = hero ? hero->Get<HeroWeapon>() : nullptr;
        if (!skin || !weapon || !World::Current().FindSystem<Graphics>())
            return;
        const auto* held = weapon->currentWeaponGO ? weapon->currentWeaponGO->Get<MeshRenderer>() : nullptr;
        const std::string now = skin->mesh.name + "|" + (held ? held->mesh.name : "");
        if (now == shown_)
            return;
        shown_ = now;
        if (const MeshData* body = skin->mesh.Get()) {
            MeshData figure = *body;
            if (const MeshData* weapons = held ? held->mesh.Get() : nullptr)
                PutInHand(figure, *weapons);
            // The task owns its copy of the figure, so the joined mesh need not outlive this call.
            drawing_ =
                std::async(std::launch::async, [figure = std::move(figure)] { return Picture(figure); });
        }
    }
    DESCRIBE(HeroFigure, (Component))

private:
    std::string shown_; // the meshes of body and weapon
    // A future from std::async waits in its destructor, so removing the component during a drawing
    // blocks until that is done.
    std::future<std::string> drawing_;
};
REGISTER_COMPONENT(HeroFigure)

} // namespace game
