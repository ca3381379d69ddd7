/*
 * Plays a few picture cards as a video while the game's time stands still, and reports how that
 * ended. Show builds the screen from a template and hands it the callback; OnUpdate then counts
 * unscaled time and turns the cards. The full time or a hidden window leads to End, which reports
 * once.
 */
#include "start/tip_reel.hpp"

#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/math/random.hpp"
#include "runtime/scene/content.hpp"
#include "start/config.hpp"
#include "store/ad_manager.hpp"

#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(TipReelScreen)

const bool videosKnown = AdManager::Provider.Answer([]() -> std::unique_ptr<Videos> {
    return Config::Videos() == "none" ? nullptr : std::make_unique<TipReel>();
});

bool TipReel::Ready() const {
    return !TipReelScreen::Instance;
}

void TipReel::Show(std::function<void(VideoResult)> result) {
    const Object* screen = LoadTemplate("Interface/TipReel");
    if (!screen || !Instantiate(*screen).Get<TipReelScreen>())
        return result(VideoResult::Failed);
    TipReelScreen::Instance->result = std::move(result);
}

void TipReelScreen::OnCreate() {
    Instance = this;
    speedOfTime_ = std::exchange(Time().scale, 0.f);
    // Shuffles only the places that will be shown, so no entry comes twice. There must be at least
    // shownCards cards.
    for (std::size_t i = 0; i < shownCards; ++i)
        std::swap(cards[i], cards[static_cast<std::size_t>(
                                Random::Int(static_cast<int>(i), static_cast<int>(cards.size())))]);
    Turn(0);
    window->hiddenEvent.Add(*this, [this] { Skip(); }); // by the back key
}

void TipReelScreen::Turn(std::size_t index) {
    index_ = index;
    picture->sprite = cards[index].picture;
    title->SetTerm(cards[index].title);
    text->SetTerm(cards[index].text);
}

void TipReelScreen::OnUpdate() {
    passed_ += Time().unscaledDelta;
    progress->filled = std::min(1.f, passed_ / seconds);
    secondsLeft->SetText(std::to_string(static_cast<int>(std::ceil(std::max(0.f, seconds - passed_)))));
    if (passed_ >= seconds)
        return End(VideoResult::Finished);
    // With 15 seconds and 3 cards each card gets 5; the next is due at 5 and at 10.
    const float each = seconds / static_cast<float>(shownCards);
    if (static_cast<float>(index_ + 1) * each - passed_ < card->seconds)
        card->Hide();
    if (const auto due = static_cast<std::size_t>(passed_ / each); due > index_) {
        Turn(due);
        card->Show();
    }
}

void TipReelScreen::End(VideoResult how) {
    // Taking the callback out makes a second End return at once. Time and Instance are restored
    // before it is told, so Ready holds again by then.
    const auto tell = std::exchange(result, nullptr);
    if (!tell)
        return;
    Destroy(object);
    Instance = nullptr;
    Time().scale = speedOfTime_;
    tell(how);
}

void TipReelScreen::OnDestroy() {
    // After End the callback is gone, and the speed of time is left alone here.
    if (result) // the scene has ended
        Time().scale = speedOfTime_;
}

} // namespace game
