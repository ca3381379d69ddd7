/*
 * Queues the player's requests for videos and pays each one whose video was watched to the end.
 * The methods for the wheel, the energy and the daily tasks only append a Request that carries its
 * reward. OnUpdate hands the oldest to Show once the service is ready, and until then lets all of
 * them age.
 */
#include "store/ad_manager.hpp"

#include "core/saving.hpp"
#include "core/travel_state.hpp"
#include "quests/daily/daily_task_list.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/log.hpp"
#include "store/energy_refill.hpp"
#include "store/store.hpp"
#include "store/store_secret_box.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(AdManager)
REGISTER_COMPONENT(DailyTaskVideo)

bool AdManager::Supported() {
    return Instance && Videos::Service();
}

void AdManager::OnCreate() {
    if (Instance)
        return;
    Instance = this;
    if (!Videos::Service())
        Videos::Replace(Provider());
}

void AdManager::OnUpdate() {
    Videos* videos = Videos::Service();
    if (requests_.empty())
        return;
    if (videos && videos->Ready()) {
        // Taken out of the queue before it is shown, so its callbacks may append new requests
        // without touching this one.
        const Request request = std::move(requests_.front());
        requests_.erase(requests_.begin());
        return Show(request);
    }
    // Requests age only in frames without a ready video; one that has waited longer than adsDelay
    // is dropped unpaid.
    for (Request& request : requests_)
        request.waited += Time().delta;
    std::erase_if(requests_, [this](const Request& request) { return request.waited > adsDelay; });
}

void AdManager::Show(const Request& request) {
    if (request.shown)
        request.shown();
    // The request is a local of OnUpdate and may be gone when the video ends, so the callback
    // keeps its own copy of the reward.
    Videos::Service()->Show([reward = request.reward](VideoResult result) {
        if (result == VideoResult::Failed)
            return Log::Error("The ad failed to be shown.");
        if (result == VideoResult::Skipped)
            return Log::Info("The ad was skipped before reaching the end.");
        Log::Info("The ad was successfully shown.");
        reward();
    });
}

void AdManager::SecretBoxVideo() {
    requests_.push_back({.reward = [] {
        // The spin is stored as owed before the wheel opens, so it isn't lost if the wheel can't
        // be shown here.
        PrizeWheel::kOwed.Set(true);
        PlayerPrefsExtend::Save();
        if (Store::Prepare()) // he may have gone to another place
            StoreSecretBox::Instance->OpenRewardSecretBox();
    }});
}

void AdManager::EnergyVideo() {
    const auto reward = [more = static_cast<float>(EnergyUnitPlus)] {
        TravelState& hub = *TravelState::Instance;
        hub.SetEnergy(hub.Energy() + more);
        PlayerPrefsExtend::Save();
    };
    requests_.push_back({.reward = reward, .shown = EnergyRefill::CountVideo});
}

void AdManager::DailyTasksVideo(const DailyTask& task) {
    // Holds a copy of the task, because the list may change while the video runs.
    requests_.push_back({.reward = [task] {
        if (!DailyTasks::Instance || !DailyTasks::Instance->GetRewardWithoutThings(task))
            return;
        // The reward is paid by now; this only displays it, and only if the list is there with a
        // row.
        if (DailyTaskList* list = DailyTaskList::Instance.Get(); list && !list->content->Children().empty())
            list->ShowReward(*list->content->Children().front(), task.reward);
    }});
}

void DailyTaskVideo::OnUpdate() {
    button->SetActive(AdManager::Supported() && !object->Get<DailyTaskItem>()->buttonAction->interactable);
}

void DailyTaskVideo::Watch() {
    const std::size_t index = object->Get<DailyTaskItem>()->DailyTaskIndex;
    if (AdManager::Instance && DailyTasks::Instance && index < DailyTasks::Instance->taskList().size())
        AdManager::Instance->DailyTasksVideo(DailyTasks::Instance->taskList()[index]);
}

} // namespace game
