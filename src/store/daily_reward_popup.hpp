#pragma once

#include "crafting/recipe_item.hpp"
#include "store/daily_reward.hpp"

namespace rt {
class Panel;
class Slider;
class Text;
} // namespace rt

namespace game {

// The gift of one of the ten days.
class DailyRewardUIItem : public rt::Component {
public:
    rt::Ref<RecipeItem> gift;
    rt::Ref<rt::Text> day;
    rt::Ref<rt::Object> received, selected; // marks of a day that is past, and of today

    void Show(const DataDailyReward& reward, int number, int today); // 1 to 10
    DESCRIBE(DailyRewardUIItem, (rt::Component), gift, day, received, selected)
};

// Gives the player his daily gift on the map of the world, when it opens or a new day begins there, and shows
// all ten.
class DailyRewardPopup : public rt::Component {
public:
    static constexpr int order = -20; // before offers and other news

    rt::Ref<rt::Panel> window;
    rt::Ref<rt::Object> mainWindow, PickupRewardWindow; // the ten days; what he has got, after a press
    rt::Ref<rt::Object> itemsUI, itemUI;                // below which the days stand; what one looks like
    rt::Ref<rt::Slider> expirienceBar;
    rt::Ref<RecipeItem> todayReward, icon;
    rt::Ref<rt::Object> todayRewardSpecialFrame;
    rt::Ref<rt::Text> about, button;

    void OnTakeReward(); // then closes
    void GiveTodays();   // unless he has had it

    void OnStart() override;
    DESCRIBE(DailyRewardPopup, (rt::Component), window, mainWindow, PickupRewardWindow, itemsUI, itemUI,
             expirienceBar, todayReward, icon, todayRewardSpecialFrame, about, button, OnTakeReward,
             GiveTodays)

private:
    void Fill();
};

} // namespace game
