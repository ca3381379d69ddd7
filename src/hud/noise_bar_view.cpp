// How much noise the hero has made, and at which marks more infected come. Shown while it rises.
#include "enemies/noise/noise_controller.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

class NoiseBarView : public Component {
public:
    Ref<Object> panel;
    Ref<Image> slider;
    std::vector<Ref<Object>> skulls; // one a wave

    void OnCreate() override {
        NoiseController::Heard.Add(*this, [this] { ShowNoise(); });
    }
    void OnUpdate() override {
        if (left_ <= 0)
            return;
        left_ -= Time().delta;
        constexpr float rest = 1; // seconds that it stays when it has risen
        const float part = std::clamp(1 - (left_ - rest) / kRises, 0.f, 1.f);
        Show(glm::mix(from_, to_, part));
        panel->SetActive(left_ > 0);
    }
    DESCRIBE(NoiseBarView, (Component), panel, slider, skulls)

private:
    static constexpr float kRises = 2; // seconds

    void ShowNoise() {
        const NoiseController& noise = *NoiseController::Instance;
        to_ = static_cast<float>(noise.noiseLevel) / 100;
        from_ = std::min(slider->filled, to_); // it may have grown still since
        left_ = kRises + 1;
        const auto& waves = noise.defaultConfigurationWaves;
        for (std::size_t i = 0; i < skulls.size(); ++i) {
            skulls[i]->SetActive(i < waves.size());
            if (auto* place = i < waves.size() ? skulls[i]->Get<UiRect>() : nullptr)
                place->anchorMin.x = place->anchorMax.x = static_cast<float>(waves[i].startOnNoise) / 100;
        }
        panel->SetActive(true);
        Show(from_);
    }
    void Show(float level) {
        slider->filled = level;
        const auto& waves = NoiseController::Instance->defaultConfigurationWaves;
        for (std::size_t i = 0; i < std::min(skulls.size(), waves.size()); ++i) // those that have been called
            skulls[i]->Get<Image>()->colour.a =
                std::ceil(level * 100) >= static_cast<float>(waves[i].startOnNoise) ? 1.f : 0.35f;
    }
    float from_ = 0, to_ = 0, left_ = 0;
};
REGISTER_COMPONENT(NoiseBarView)

} // namespace game
