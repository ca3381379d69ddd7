#pragma once

#include "crafting/recipe_item.hpp"
#include "quests/daily/daily_tasks.hpp"

namespace rt {
class Button;
class Image;
class Panel;
class Text;
} // namespace rt

namespace game {

// A task of the day: how far the player is, and what he gets.
class DailyTaskItem : public rt::Component {
public:
    rt::Ref<RecipeItem> icon;
    rt::Ref<rt::Text> description, percentText, rewardText, tipsRewardText; // the same reward
    rt::Ref<rt::Image> percentSlider;
    rt::Ref<rt::Button> buttonAction;
    std::size_t DailyTaskIndex = 0;

    void Show(std::size_t index, const DailyTask& task);
    void GetReward();
    DESCRIBE(DailyTaskItem, (rt::Component), icon, description, percentText, rewardText, percentSlider,
             tipsRewardText, buttonAction, GetReward)
};

// The page of the list of quests that shows them.
class DailyTaskList : public rt::Component {
public:
    static inline rt::Ref<DailyTaskList> Instance;
    rt::Ref<rt::Object> content, dailyTaskItem, allDone;
    rt::Ref<rt::Text> timer, days;              // until the next tasks; for how many days he has come
    rt::Ref<rt::Panel> EffectReward;            // the gold, where it was won
    static std::string TimeText(float seconds); // "1h 05m 09s"

    void ShowReward(const rt::Object& row, int gold);

    void OnCreate() override { Instance = this; }
    void OnLateUpdate() override;
    DESCRIBE(DailyTaskList, (rt::Component), content, dailyTaskItem, allDone, timer, days, EffectReward)

private:
    double rewardUntil_ = 0; // real time
};

} // namespace game
