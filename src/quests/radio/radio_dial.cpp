#include "quests/radio/radio_ui.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/text/colour.hpp"
#include "sound/audio_settings.hpp"

#include <algorithm>

namespace game {
using namespace rt;

// What is printed on the dial, and what tells the player that he comes nearer to a station: a whistle that
// falls, and a light that grows.
class RadioDial : public Component {
public:
    Ref<Object> line, number, sign;   // templates; each fills the dial, with its mark at the top
    std::vector<std::string> numbers; // all around
    std::vector<Asset<Sprite>> signs; // by RadioWave
    Colour silent, onAir, news;       // of a sign
    Ref<Image> signal;                // filled
    Ref<AudioSource> whistle;
    float reach = 12; // degrees around a station in which it whistles

    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(RadioDial, (Component), line, number, sign, numbers, signs, silent, onAir, news, signal, whistle,
             reach)

private:
    Object& Print(const Ref<Object>& mark, float degrees) {
        Object& printed = Instantiate(*mark, object);
        printed.transform.SetLocalRotation(FromEuler({0, 0, -degrees}));
        return printed;
    }
    std::vector<Ref<Image>> signs_;
    float tuned_ = 0;
    double turnedAt_ = -10; // real time
};
REGISTER_COMPONENT(RadioDial)

void RadioDial::OnStart() {
    constexpr int lines = 72;
    for (int i = 0; i < lines; ++i)
        if (Object& printed = Print(line, i * 360.f / lines); i % 3)
            printed.GetInChildren<Image>()->object->Get<UiRect>()->size *= Vec2(0.7f, 0.6f);
    for (std::size_t i = 0; i < numbers.size(); ++i)
        Print(number, static_cast<float>(i) * 360 / static_cast<float>(numbers.size()))
            .GetInChildren<Text>()
            ->SetText(numbers[i]);
    for (std::size_t i = 0; i < signs.size(); ++i) {
        auto* image = Print(sign, RadioStations::RangeOf(static_cast<RadioWave>(i + 1)).Middle())
                          .GetInChildren<Image>();
        image->sprite = signs[i];
        signs_.emplace_back(image);
    }
    AudioSettings::Instance().SetMixerSound(whistle.Get());
}

void RadioDial::OnUpdate() {
    const RadioUI* radio = RadioUI::Instance.Get();
    if (!radio || !radio->_window->isVisible()) {
        whistle->Stop();
        return;
    }
    for (std::size_t i = 0; i < signs_.size(); ++i) {
        const auto wave = static_cast<RadioWave>(i + 1);
        signs_[i]->SetEnabled(RadioStations::Exists(wave));
        const bool speaks = RadioStations::OnAir(wave);
        signs_[i]->colour = !speaks ? silent : RadioStations::HasNews(wave) ? news : onAir;
    }
    const double now = Time().unscaledNow;
    if (std::exchange(tuned_, radio->Tuned()) != radio->Tuned())
        turnedAt_ = now;
    const float off = RadioStations::Off(tuned_);
    signal->filled = std::clamp(1 - off / reach, 0.05f, 1.f);

    // Heard only while the dial is turned: nobody bears it for long.
    const float rest = std::clamp(1.5f - static_cast<float>(now - turnedAt_), 0.f, 1.f);
    const bool near = off > 0 && off < reach && rest > 0;
    whistle->volume = near ? 0.5f * rest * (1 - off / reach) : 0;
    whistle->pitch = 0.4f + 1.6f * off / reach;
    if (near && !whistle->Playing())
        whistle->Play();
}

} // namespace game
