#pragma once

#include "quests/daily/daily_task.hpp"
#include "runtime/scene/component.hpp"

namespace game {

// Three small tasks for a day, counted from when they were drawn.
class DailyTasks : public rt::Component {
public:
    static constexpr int order = -5; // the badges of the HUD count them
    static constexpr int DailyQuestCount = 3;
    static inline rt::Ref<DailyTasks> Instance;
    static inline rt::Signal<const DailyTask&> Drawn, Done; // the former not for a beginner's

    const std::vector<DailyTask>& taskList() const { return tasks_; }
    float totalTime() const { return totalTime_; }      // seconds until the next ones
    int NumberTasks() const;                            // open ones
    static int Held(const DailyTask& task);             // of what it asks for
    bool GetReward(std::size_t task);                   // false: he doesn't hold enough, or has had it
    bool GetRewardWithoutThings(const DailyTask& task); // false: it isn't open any more

    void OnCreate() override;
    void OnUpdate() override;
    void OnPause(bool paused) override;
    DESCRIBE(DailyTasks, (rt::Component))

private:
    void Pay(DailyTask& task);
    void GenDailyTasksList();
    void SaveDailyTasksList() const;
    bool LoadDailyTasksList();
    bool SetTotalTime();
    void LayWhatIsRare() const;

    std::vector<DailyTask> tasks_;
    float totalTime_ = 0;
    bool laid_ = false; // in this place
};

} // namespace game
