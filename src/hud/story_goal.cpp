// What the story asks for now, at the top of the screen.
#include "inventory/notice_window.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/errands/quest.hpp"
#include "quests/guide/next_goal.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {
using namespace rt;

class StoryGoal : public Component {
public:
    Ref<Object> panel;
    Ref<Text> text;
    Ref<Button> open;                       // all of it
    std::vector<Ref<CanvasGroup>> messages; // come up below it
    Ref<CanvasGroup> enemy, banner;         // his health, and that of a new level: below those
    std::vector<Ref<UiRect>> below;         // in which arrows move: they keep clear of it

    void OnStart() override {
        NextGoal::Changed.Add(*this, [this] { Show(); });
        open->onClick.listeners.Add(*this, [] { // how it is done stands among the tasks
            Quest::OpenListWnd(ToggleType::Quest);
        });
    }
    void Show() {
        open->object->SetActive(NextGoal::Now().Asked());
        const std::string& goal = NextGoal::Now().text;
        if (goal ==
            shown_) // told anew while he is hunted; and where the story has none, others use the panel
            return;
        shown_ = goal;
        panel->SetActive(!goal.empty());
        text->SetText(goal);
        const float width = text->PreferredWidth(), line = text->object->Get<UiRect>()->Size().x;
        constexpr float filled = 0.92f; // of a line that is followed by another, on the average
        panel->Get<UiRect>()->size.y = width <= line                ? 32
                                       : width <= 2 * filled * line ? 48
                                       : width <= 3 * filled * line ? 64
                                                                    : 80;
    }
    // It keeps its place: whoever taps it must not hit the land.
    void OnLateUpdate() override {
        const UiRect& place = *panel->Get<UiRect>();
        float under = panel->Active() ? place.position.y - place.size.y : 0;
        for (const auto& message : messages)
            under = Put(*message, under);
        constexpr float arrow = 22; // by which one stands out above
        KeepBelow(panel->Active() ? under - arrow : 0);
        under = Put(*banner, Put(*enemy, under));
        if (NoticeWindow::Instance)
            NoticeWindow::Instance->top = Next(under);

        const bool hunted = IsHunted(); // then he means the land under it
        constexpr float star = 34;
        open->object->Get<UiRect>()->size.x = hunted ? star : place.size.x;
        panel->Get<Image>()->touchable =
            !hunted || !open->object->Active(); // the first steps are tapped there
        for (const auto& message : messages)
            message->blocksTouches = !hunted;
        banner->blocksTouches = !hunted;
    }
    DESCRIBE(StoryGoal, (Component), panel, text, open, messages, enemy, banner, below)

private:
    static float Next(float under) { return std::min(-10.f, under - 6); }
    // Returns the lower edge of all that shows.
    static float Put(const CanvasGroup& news, float under) {
        auto& place = *news.object->Get<UiRect>();
        place.position.y = Next(under);
        return news.object->Active() && news.alpha > 0 ? place.position.y - place.size.y : under;
    }
    void KeepBelow(float height) {
        for (std::size_t i = 0; i < below.size(); ++i) {
            const Vec2 most = below[i]->OffsetMax();
            if (i == tops_.size())
                tops_.push_back(most.y);
            below[i]->SetOffsets(below[i]->OffsetMin(), {most.x, std::min(tops_[i], height)});
        }
    }
    std::string shown_;
    std::vector<float> tops_; // of those, as long as there is room
};
REGISTER_COMPONENT(StoryGoal)

} // namespace game
