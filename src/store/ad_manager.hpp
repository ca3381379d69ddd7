#pragma once

#include "core/hook.hpp"
#include "quests/daily/daily_task.hpp"
#include "runtime/scene/component.hpp"
#include "runtime/services/videos.hpp"

namespace game {

// Gives the player something for a video that he has watched to its end. It lives on the hub's object.
class AdManager : public rt::Component {
public:
    static inline rt::Ref<AdManager> Instance;
    static inline Hook<std::unique_ptr<rt::Videos>()> Provider;
    static bool Supported(); // else no button offers one

    float adsDelay = 20; // seconds that a request waits for its video, then it ends without a word
    int EnergyUnitPlus = 15;

    void SecretBoxVideo(); // for a spin of the wheel
    void EnergyVideo();
    void DailyTasksVideo(const DailyTask& task); // pays it as if it were done

    void OnCreate() override;
    void OnUpdate() override;
    DESCRIBE(AdManager, (rt::Component), adsDelay, EnergyUnitPlus)

private:
    struct Request {
        std::function<void()> reward, shown{}; // the latter when the video begins
        float waited = 0;
    };
    void Show(const Request& request);
    std::vector<Request> requests_;
};

// The button beside a task of the day that gets its reward by a video, as long as it isn't done.
class DailyTaskVideo : public rt::Component {
public:
    rt::Ref<rt::Object> button;
    void Watch();
    void OnUpdate() override;
    DESCRIBE(DailyTaskVideo, (rt::Component), button, Watch)
};

} // namespace game
