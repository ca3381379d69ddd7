// Wherever the hero can go, the player sees him: what stands between them thins out.
#include "app/all_places.hpp"
#include "app/places.hpp"
#include "characters/base_character_controller.hpp"
#include "core/device.hpp"
#include "core/difficulty_type.hpp"
#include "core/the_hero.hpp"
#include "core/travel_state.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/render.hpp"
#include "runtime/scene/content.hpp"

using namespace game;
using rt::Vec3;

namespace {

// Between `from` and `from + way`, both in its own space.
bool Crosses(const rt::MeshData& mesh, Vec3 from, Vec3 way) {
    const auto corner = [&](std::size_t i) { return mesh.vertices[mesh.indices[i]].position; };
    // Three indices make a triangle. It is hit from either side, as the sign of volume is not
    // looked at.
    for (std::size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        const Vec3 a = corner(i), ab = corner(i + 1) - a, ac = corner(i + 2) - a, p = glm::cross(way, ac);
        // Near zero the way runs along the triangle's plane, or the triangle has no area; dividing
        // by it would give nonsense.
        const float volume = glm::dot(ab, p);
        if (std::abs(volume) < 1e-9f)
            continue;
        const Vec3 q = glm::cross(from - a, ab);
        // From (0.25, 0.25, -1) along (0, 0, 2), the triangle (0,0,0), (1,0,0), (0,1,0) gives b
        // and c of 0.25 and along of 0.5: a hit halfway.
        const float b = glm::dot(from - a, p) / volume, c = glm::dot(way, q) / volume,
                    along = glm::dot(ac, q) / volume;
        if (b >= 0 && c >= 0 && b + c <= 1 && along > 0 && along < 1)
            return true;
    }
    return false;
}

// One scene kept running, with the models that could hide the hero. The device is declared before
// the world, so it outlives it.
struct Place {
    QuietDevice device;
    rt::World world;
    // The bounds are taken once, at the start. A model may be gone later, so its Ref is tested
    // before use.
    std::vector<std::pair<rt::Ref<rt::MeshRenderer>, rt::Bounds>> things;
    Vec3 toCamera{0};

    Place(const std::string& scene, DifficultyType difficulty) {
        UseSceneFiles(world);
        app::StartIn(scene);
        TravelState::Instance->difficulty = difficulty;
        Play(3);
        // Measured once and reused for other spots, which holds as long as the camera keeps this
        // offset from him.
        toCamera = rt::Camera::Main()->object->transform.Position() - Hero().transform.Position();
        for (auto* model : rt::FindAll<rt::MeshRenderer>()) {
            const rt::Bounds bounds = model->WorldBounds();
            constexpr float low = 1.2f, ground = 50; // metres
            // Left out are things too low to hide his upper body, very wide ones such as the
            // ground, and characters.
            if (bounds.max.y > low && bounds.Size().x < ground &&
                !model->object->GetInParents<BaseCharacterController>())
                things.emplace_back(model, bounds);
        }
    }
    static rt::Object& Hero() { return *TheHero::object; }
    void Play(float seconds) {
        for (float t = 0; t < seconds; t += 0.05f)
            world.Frame(0.05f);
    }
    const rt::MeshRenderer* Before(Vec3 from, Vec3 way) const {
        for (const auto& [model, bounds] : things) {
            constexpr float thin = 0.6f;
            // The point of the line nearest to the model's centre, as a fraction of the way, kept
            // between its ends.
            const float along =
                glm::clamp(glm::dot(bounds.Centre() - from, way) / glm::dot(way, way), 0.f, 1.f);
            // Thinned models do not count as hiding him. The sphere around the bounds spares most
            // far models the costly look at their triangles.
            if (!model || !model->object->Active() || model->tint.a < thin ||
                glm::distance(from + way * along, bounds.Centre()) > glm::length(bounds.Size()) / 2)
                continue;
            // The point has a w of 1 and the way 0, so the model's position shifts the one and not
            // the other.
            const rt::Mat4 toIts = glm::inverse(model->object->transform.Matrix());
            if (Crosses(*model->mesh.Get(), Vec3(toIts * rt::Vec4(from, 1)), Vec3(toIts * rt::Vec4(way, 0))))
                return model.Get();
        }
        return nullptr;
    }
    // What hides the last of him: knees, both sides and head. "": something of him is seen.
    std::string Hides(Vec3 feet) const {
        const rt::MeshRenderer* last = nullptr;
        // Subtracting the part makes the four lines end at the same point, the camera. One free
        // line is enough to see him.
        for (const Vec3 part :
             {Vec3(0, 0.7f, 0), Vec3(-0.25f, 1.1f, 0), Vec3(0.25f, 1.1f, 0), Vec3(0, 1.65f, 0)})
            if (last = Before(feet + part, toCamera - part); !last)
                return "";
        return last->mesh.name;
    }
};

} // namespace

TEST(HiddenHero, NothingHidesHim) {
    using enum DifficultyType;
    for (const std::string& scene : AllPlaces())
        for (const DifficultyType difficulty : {Easy, Medium, Hard}) {
            // Other scenes are the same test at any difficulty, so they are walked once.
            if (difficulty != Easy && scene != "Level02" && scene != "Level03")
                continue;
            Place place(scene, difficulty);
            const Vec3 start = place.Hero().transform.Position();
            constexpr float far = 45, step = 0.9f; // metres
            for (float x = -far; x <= far; x += step)
                for (float z = -far; z <= far; z += step) {
                    const auto ground = rt::NearestWalkable({x, start.y, z}, 0.5f);
                    // Spots where he is seen anyway are skipped before the path is sought. What is
                    // left are places he can reach but where something stands in front.
                    if (!ground || place.Hides(*ground).empty() ||
                        rt::FindPath(start, *ground).status != rt::PathStatus::Complete)
                        continue;
                    // He has to be there for a while, since things thin out in answer to where he
                    // stands.
                    place.Hero().Get<rt::NavAgent>()->Warp(*ground);
                    place.Play(0.4f);
                    EXPECT_EQ(place.Hides(place.Hero().transform.Position()), "")
                        << scene << " " << rt::EnumName(difficulty) << " at " << ground->x << " "
                        << ground->z;
                }
        }
}
