/*
 * Draws a full-screen picture whose opacity glides towards a target set by Fade(), and a loading
 * picture above it during scene changes. Without BG neither is drawn.
 */
#include "rpglayer/world/black_fade.hpp"

#include "rpglayer/screens/on_screen.hpp"
#include "runtime/scene/scene_change.hpp"

#include <algorithm>

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(BlackFade)

void BlackFade::Fade(float start, float end, float delay) {
    alphaTarget = end;
    Delay = delay;
    Alpha = start;
}

void BlackFade::OnUpdate() {
    // Covers a share of the remaining way: Delay 0.5 and a frame of 0.1 seconds make 5%. The limit
    // of 1 keeps long frames from overshooting.
    Alpha = glm::mix(Alpha, alphaTarget, std::min(1.f, Delay * Time().delta));
}

void BlackFade::OnGui() {
    if (BG.name.empty())
        return;
    const Gui::Box all{0, 0, Width(), Height()};
    Gui::SetDepth(1);
    if (Alpha > 0.01f)
        Gui::Picture(all, BG, {1, 1, 1, Alpha});
    if (SceneChanging() && !LoadingBG.name.empty())
        Gui::Picture(all, LoadingBG);
    Gui::SetDepth(0);
}

} // namespace game::rpg
