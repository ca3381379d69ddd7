#pragma once

#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/render/sprite.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/services/videos.hpp"

namespace game {

// The game's own videos: some of the loading screen's tips and weapons, for 15 seconds. They cost the player
// time instead of money. The world stands still meanwhile.
class TipReel : public rt::Videos {
public:
    bool Ready() const override; // one at a time
    void Show(std::function<void(rt::VideoResult)> result) override;
};

class TipReelScreen : public rt::Component {
public:
    struct Card {
        rt::Asset<rt::Sprite> picture;
        std::string title, text; // terms
        DESCRIBE(Card, (), picture, title, text)
    };
    static inline rt::Ref<TipReelScreen> Instance;

    rt::Ref<rt::Panel> window, card;
    rt::Ref<rt::Image> picture, progress;
    rt::Ref<rt::LocalisedText> title, text;
    rt::Ref<rt::Text> secondsLeft;
    std::vector<Card> cards;
    float seconds = 15;
    std::size_t shownCards = 3;
    std::function<void(rt::VideoResult)> result;

    void Skip() { End(rt::VideoResult::Skipped); }

    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;
    DESCRIBE(TipReelScreen, (rt::Component), window, card, picture, progress, title, text, secondsLeft, cards,
             seconds, shownCards, Skip)

private:
    void Turn(std::size_t index);
    void End(rt::VideoResult how);
    std::size_t index_ = 0;
    float passed_ = 0, speedOfTime_ = 1;
};

} // namespace game
