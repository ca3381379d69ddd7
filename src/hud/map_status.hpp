#pragma once

#include "core/hook.hpp"
#include "runtime/scene/object.hpp"

#include <deque>

namespace rt {
class Panel;
class Text;
} // namespace rt

namespace game {

// The HUD of the map of the world.
class MapStatus : public rt::Component {
public:
    static inline rt::Ref<MapStatus> Instance;
    static inline Hook<std::string()> StorePage; // the game's page in the app store; "": there is none

    rt::Ref<rt::Text> shopCounter, questCounterAll; // of mail; of quests and the day's tasks
    rt::Ref<rt::Object> blueprintsCounter;
    rt::Ref<rt::Text> moneyText;
    rt::Ref<rt::Text> message; // on a panel with an Animator
    rt::Ref<rt::Panel> rateGameWindow;

    void OnStore();
    void OnGoldStore();
    void OnQuest();
    void OnCraftWnd();
    void OnBagWnd();
    void OnRulesWnd();
    void OpenRateGameWindow(); // if it is time to ask again
    void OffRateGameWindow();
    void OnRateGame();

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(MapStatus, (rt::Component), shopCounter, questCounterAll, blueprintsCounter, moneyText, message,
             rateGameWindow, OnStore, OnGoldStore, OnQuest, OnCraftWnd, OnBagWnd, OnRulesWnd,
             OffRateGameWindow, OnRateGame)

private:
    void ShowCounters();
    void ShowGold();
    void Tell(const std::string& news);
    std::string urgent_;           // the last of it; waits, as the rest does, while a window is open
    std::deque<std::string> news_; // what happened meanwhile
    double read_ = 0;              // what is told now, by then
};

} // namespace game
