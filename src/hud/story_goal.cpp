// What the story asks for now, at the top of the screen.
#include "inventory/notice_window.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/errands/quest.hpp"
#include "quests/story/next_goal.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <optional>

namespace game {
using namespace rt;

class StoryGoal : public Component {
public:
    Ref<Object> panel;
    Ref<Text> text;
    Ref<Button> open;                       // all of it
    std::vector<Ref<CanvasGroup>> messages; // come up in its place: it steps down below them
    Ref<CanvasGroup> banner;                // and that of a new level farther down
    Ref<UiRect> enemy;                      // his health stands right below it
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
        panel->Get<UiRect>()->size.y = width <= line ? 32 : width <= 2 * filled * line ? 48 : 64;
    }
    void OnLateUpdate() override {
        bool covered = false;
        float under = 0; // the lower edge of what stands above it then
        for (const auto& message : messages)
            if (message->alpha > 0) {
                covered = true;
                const auto& place = *message->object->Get<UiRect>();
                under = std::min(under, place.position.y - place.size.y);
            }
        auto& y = panel->Get<UiRect>()->position.y;
        if (!top_) {
            top_ = y;
            enemyTop_ = enemy->position.y;
        }
        enemy->position.y = std::min(enemyTop_, *top_ - panel->Get<UiRect>()->size.y - 3);
        if (enemy->object->Active())
            under = std::min(under, enemy->position.y - enemy->size.y);
        y = covered ? std::min(*top_, under - 6) : *top_;
        const bool notice = NoticeWindow::Instance && NoticeWindow::Instance->window->shown;
        const bool stands = !covered && panel->Get<UiRect>()->size.y <= 32; // in its place, on one line
        auto& look = *panel->Get<CanvasGroup>();
        look.blocksTouches = stands || !(notice || banner->alpha > 0);
        look.alpha = look.blocksTouches ? 1 : 0;
        const bool hunted = IsHunted(); // then he means the land under it
        constexpr float star = 34;
        open->object->Get<UiRect>()->size.x = hunted ? star : panel->Get<UiRect>()->size.x;
        panel->Get<Image>()->touchable =
            !hunted || !open->object->Active(); // the first steps are tapped there
        for (const auto& message : messages)
            message->blocksTouches = !hunted;
        banner->blocksTouches = !hunted;
        constexpr float arrow = 22; // by which one stands out above
        KeepBelow(panel->Active() ? y - panel->Get<UiRect>()->size.y - arrow : 0);
    }
    DESCRIBE(StoryGoal, (Component), panel, text, open, messages, banner, enemy, below)

private:
    void KeepBelow(float height) {
        for (std::size_t i = 0; i < below.size(); ++i) {
            const Vec2 most = below[i]->OffsetMax();
            if (i == tops_.size())
                tops_.push_back(most.y);
            below[i]->SetOffsets(below[i]->OffsetMin(), {most.x, std::min(tops_[i], height)});
        }
    }
    std::string shown_;
    std::vector<float> tops_;  // of those, as long as there is room
    std::optional<float> top_; // where it stands as long as nothing else is told
    float enemyTop_ = 0;
};
REGISTER_COMPONENT(StoryGoal)

} // namespace game
