#include "effects/follower_card.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>

namespace game {
using namespace rt;

// What moves with the map is never half hidden by what stays on the screen: it waits out of sight, or beside
// its card on whichever side is free.
class ClearOfPanels : public Component {
public:
    static constexpr int order = FollowerCard::order + 1; // the cards have moved

    std::vector<std::string> tags{"MapPanel"}; // of what lies above it
    bool changesSides = false;

    void OnStart() override { usual_ = object->Get<UiRect>()->position; }
    void OnLateUpdate() override {
        auto& rect = *object->Get<UiRect>();
        if (!changesSides) // a card itself, say
            usual_ = rect.position;
        std::vector<Area> above;
        for (const std::string& tag : tags)
            for (const Object* panel : FindTagged(tag))
                if (panel != object)
                    above.push_back(panel->Get<UiRect>()->OnScreen());
        const Area screen{Vec2(0), Vec2(Screen::Width(), Screen::Height())};
        const auto isClear = [&](Vec2 place) {
            rect.position = place;
            const Area own = rect.OnScreen();
            return (!changesSides || screen.Contains(own)) &&
                   std::ranges::none_of(above, [&](const Area& one) { return own.Meets(one); });
        };
        bool clear = isClear(usual_);
        for (const Vec2 side : {Vec2(-1, 1), Vec2(1, -1), Vec2(-1, -1)})
            clear = clear || (changesSides && isClear(usual_ * side));
        auto& group = object->GetOrAdd<CanvasGroup>();
        group.alpha = clear ? 1 : 0;
        group.blocksTouches = clear;
    }
    DESCRIBE(ClearOfPanels, (Component), tags, changesSides)

private:
    Vec2 usual_{0};
};
REGISTER_COMPONENT(ClearOfPanels)

} // namespace game
