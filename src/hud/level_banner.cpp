// Tells in large that the hero has gained a level, and what it brings.
#include "core/player_state.hpp"
#include "crafting/learning.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/text/locale.hpp"
#include "sound/audio_manager.hpp"

#include <algorithm>

namespace game {
using namespace rt;

class LevelBanner : public Component {
public:
    Ref<CanvasGroup> banner;
    Ref<Text> level, brings;
    float seconds = 4;

    void OnStart() override {
        banner->alpha = 0;
        const auto* hub = PlayerState::Instance.Get();
        if (!hub)
            return;
        // The level held at the start is the mark to beat, so only a rise from here on is
        // announced.
        known_ = hub->LVL;
        PlayerState::Instance->StatSaved.Add(*this, [this](PlayerStat stat, float, bool) {
            if (stat == PlayerStat::LVL)
                Gained(PlayerState::Instance->LVL);
        });
    }
    // By the game's time: it waits while Mia speaks.
    void OnUpdate() override {
        if (left_ <= 0)
            return;
        left_ -= Time().delta;
        // It fades in over the first quarter second and out over the last half. With 4 seconds
        // set, alpha is 0.4 when 3.9 are left and 0.5 when 0.25 is left; the clamp makes it 0 once
        // the time has run out.
        banner->alpha = std::clamp(std::min((seconds - left_) * 4, left_ * 2), 0.f, 1.f);
    }
    DESCRIBE(LevelBanner, (Component), banner, level, brings, seconds)

private:
    void Gained(int now) {
        // The mark follows the level down as well as up: saving the same level again shows
        // nothing, but climbing back after a fall is told anew.
        if (now <= std::exchange(known_, now))
            return;
        level->SetText(
            Locale::Fill(Locale::TextOr("HUD/LevelGained", "Level {[level]}"), "level", std::to_string(now)));
        brings->SetText(BringsRecipes(now) ? Locale::TextOr("HUD/LevelBrings", "")
                                           : Locale::TextOr("HUD/LevelBringsPoints", ""));
        // A further level gained meanwhile starts the whole showing over.
        left_ = seconds;
        AudioManager::AudioPlayOneShot({{"success"}});
    }
    int known_ = 0;
    float left_ = 0;
};
REGISTER_COMPONENT(LevelBanner)

} // namespace game
