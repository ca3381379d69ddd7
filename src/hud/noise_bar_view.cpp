// How much noise the hero has made, and at which marks more infected come. Shown while it rises, and while he
// works on a wall: a paler part then tells how far its fall will take it.
#include "building/anothers_wall_object.hpp"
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
    Ref<Image> slider, coming;
    std::vector<Ref<Object>> skulls; // one a wave

    void OnCreate() override {
        NoiseController::Heard.Add(*this, [this] { ShowNoise(); });
        AnothersWallObject::Struck.Add(*this,
                                       [this](const AnothersWallObject& wall) { Foretell(wall.Noise); });
    }
    void OnUpdate() override {
        if (left_ <= 0)
            return;
        left_ -= Time().delta;
        const float part = std::clamp(1 - (left_ - kRests) / kRises, 0.f, 1.f);
        Show(glm::mix(from_, to_, part));
        panel->SetActive(left_ > 0);
    }
    DESCRIBE(NoiseBarView, (Component), panel, slider, coming, skulls)

private:
    static constexpr float kRises = 2, kRests = 1; // seconds
    static constexpr float kBetweenBlows = 1.6f;   // seconds, of the slowest tool

    static float Level(int more = 0) {
        const NoiseController& noise = *NoiseController::Instance;
        return static_cast<float>(std::min(noise.noiseLevel + more, noise.maxNoiseLevel)) / 100;
    }
    void ShowNoise() {
        to_ = coming->filled = Level();
        from_ = std::min(slider->filled, to_); // it may have grown still since
        left_ = kRises + kRests;
        Open();
        Show(from_);
    }
    void Foretell(int noise) {
        if (!NoiseController::Instance || left_ > kRests + kBetweenBlows) // it still rises
            return;
        from_ = to_ = Level();
        coming->filled = std::max(to_, Level(noise));
        left_ = kBetweenBlows;
        Open();
        Show(to_);
    }
    void Open() {
        const auto& waves = NoiseController::Instance->defaultConfigurationWaves;
        for (std::size_t i = 0; i < skulls.size(); ++i) {
            skulls[i]->SetActive(i < waves.size());
            if (auto* place = i < waves.size() ? skulls[i]->Get<UiRect>() : nullptr)
                place->anchorMin.x = place->anchorMax.x = static_cast<float>(waves[i].startOnNoise) / 100;
        }
        panel->SetActive(true);
    }
    // Skulls of waves that have been called are clear, those of a wave that is about to be called blink.
    void Show(float level) {
        slider->filled = level;
        if (!NoiseController::Instance)
            return;
        const auto& waves = NoiseController::Instance->defaultConfigurationWaves;
        const float blink = 0.65f + 0.35f * static_cast<float>(std::sin(Time().now * 12));
        for (std::size_t i = 0; i < std::min(skulls.size(), waves.size()); ++i) {
            const auto start = static_cast<float>(waves[i].startOnNoise);
            const auto reaches = [start](float part) { return std::ceil(part * 100) >= start; };
            skulls[i]->Get<Image>()->colour.a = reaches(level)            ? 1.f
                                                : reaches(coming->filled) ? blink
                                                                          : 0.35f;
        }
    }
    float from_ = 0, to_ = 0, left_ = 0;
};
REGISTER_COMPONENT(NoiseBarView)

} // namespace game
