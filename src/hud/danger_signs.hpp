#pragma once

#include "runtime/audio/audio.hpp"
#include "runtime/interface/graphic.hpp"

namespace game {

// Lets the player feel what happens to the hero, whatever window lies over the place: a wound is heard and
// reddens the screen's edges, little health keeps them red outside of windows, and unless he is unhurt
// the health bar shows above every window that covers his own.
class DangerSigns : public rt::Component {
public:
    rt::Ref<rt::Image> edges;
    rt::Ref<rt::Object> health; // shown above windows that cover his own bar
    rt::Ref<rt::Image> healthFill;
    rt::Ref<rt::Text> healthValue;
    rt::Ref<rt::AudioSource> voice;
    bool always = false; // shown without a window too
    float low = 35;      // health from which on the edges stay red

    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(DangerSigns, (rt::Component), edges, health, healthFill, healthValue, voice, always, low)

private:
    void Feel(float lost);
    float Pulse(float hp) const;
    float last_ = 0, wound_ = 0; // health of the last frame; how red the last wounds still are, 0 to 1
    bool advised_ = false;       // what to do about it, and he hasn't been well since
    std::string advice_;         // as long as it holds
};

} // namespace game
