// The name over a way out, and how dangerous it is where it leads. Near signs that the screen's edge or the
// HUD's buttons would hide come forward into the clear part of the picture, with an arrow that points the
// way.
#include "core/difficulty_type.hpp"
#include "core/location_name.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <array>
#include <cmath>

namespace game {
using namespace rt;

class Signpost : public Component {
public:
    static constexpr int order = 200; // the camera stands in its place by then

    DifficultyType danger = DifficultyType::None; // None: says nothing
    Ref<Object> board;
    Ref<Text> warning;
    Ref<Object> arrow; // points up when it isn't turned
    // Metres from the middle of the picture; signs farther away stay where they are. More than the flag at
    // the edge of the screen keeps from a way out, for the hero stands beside that middle.
    float reach = 14.5f;

    void OnStart() override {
        if (board)
            home_ = board->transform.Position();
        if (!warning || danger == DifficultyType::None)
            return;
        struct Look {
            const char *term, *otherwise;
            Colour colour;
        };
        static const std::array<Look, 3> looks{{{"Danger/Easy", "Quiet", {0.55f, 0.94f, 0.63f, 1}},
                                                {"Danger/Medium", "Risky", {0.98f, 0.8f, 0.35f, 1}},
                                                {"Danger/Hard", "Deadly", {1, 0.42f, 0.33f, 1}}}};
        const Look& look = looks[static_cast<std::size_t>(danger)];
        warning->SetText(Locale::TextOr(look.term, look.otherwise));
        warning->colour = look.colour;
    }

    void OnLateUpdate() override {
        const Camera* camera = Camera::Main();
        if (!camera || !board)
            return;
        const auto ray = camera->ViewportRay({0.5f, 0.5f});
        if (ray.direction.y > -0.1f)
            return;
        const Vec3 middle = ray.from + ray.direction * ((home_.y - ray.from.y) / ray.direction.y);
        Vec3 place = home_;
        if (glm::distance(middle, home_) < reach)
            for (float part = 0; part < 0.9f && !InClear(*camera, place); part += 0.02f)
                place = glm::mix(home_, middle, part);
        board->transform.SetPosition(place);
        if (!arrow)
            return;
        const Vec3 way = camera->WorldToScreen(home_) - camera->WorldToScreen(place);
        arrow->SetActive(place != home_);
        arrow->transform.SetLocalRotation(FromEuler({0, 0, glm::degrees(std::atan2(-way.x, way.y))}));
    }
    DESCRIBE(Signpost, (Component), danger, board, warning, arrow, reach)

private:
    // Parts of the screen that no button covers, with room for half a name: left, lower, right, upper.
    static bool InClear(const Camera& camera, Vec3 place) {
        static constexpr std::array<Vec4, 2> clear{
            {{0.36f, 0.17f, 0.7f, 0.86f}, {0.07f, 0.33f, 0.7f, 0.72f}}};
        const Vec3 pixel = camera.WorldToScreen(place);
        const float x = pixel.x / static_cast<float>(Screen::Width()),
                    y = pixel.y / static_cast<float>(Screen::Height());
        return pixel.z > 0 && std::ranges::any_of(clear, [=](Vec4 area) {
                   return x > area.x && y > area.y && x < area.z && y < area.w;
               });
    }
    Vec3 home_{0};
};
REGISTER_COMPONENT(Signpost)

} // namespace game
