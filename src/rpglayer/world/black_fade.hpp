#pragma once

#include "runtime/render/assets.hpp"
#include "runtime/scene/component.hpp"

namespace game::rpg {

// A cover over the whole screen that comes and goes.
class BlackFade : public rt::Component {
public:
    rt::Asset<rt::Sprite> BG, LoadingBG; // the second is shown while a scene loads
    float Alpha = 0, alphaTarget = 0;
    float Delay = 0.5f; // how fast: parts of the way a second

    void Fade(float start, float end, float delay = 1);

    void OnStart() override { alphaTarget = Alpha; }
    void OnUpdate() override;
    void OnGui() override;
    DESCRIBE(BlackFade, (rt::Component), BG, LoadingBG, Alpha, Delay)
};

} // namespace game::rpg
