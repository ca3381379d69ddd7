#pragma once

#include "crafting/recipe_item.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "store/prize_wheel.hpp"

namespace game {

// A field of the wheel, or the prize.
class WheelItem : public rt::Component {
public:
    rt::Ref<rt::Text> itemName, counter;
    rt::Ref<rt::Image> icon;
    rt::Ref<rt::Object> winMarker;

    void Show(const StoreItem& thing);
    DESCRIBE(WheelItem, (rt::Component), itemName, counter, icon, winMarker)
};

// The wheel of prizes in the trader's window: for a video he may turn it once an hour. The prize is his as
// soon as he stops it; the wheel then only rolls there. Who leaves before gets one piece of what it drew.
class StoreSecretBox : public rt::Component {
public:
    static inline rt::Ref<StoreSecretBox> Instance;

    rt::Ref<rt::Object> secretBox;              // tempts him on the shop's first tab
    std::vector<rt::Ref<RecipeItem>> rareItems; // there
    rt::Ref<rt::Object> freeButton, timer;      // there: the way to a spin, or how long he has to wait
    rt::Ref<rt::Text> timerText;
    rt::Ref<rt::Panel> rewardSecretBox;         // the wheel's window
    std::vector<rt::Ref<WheelItem>> wheelItems; // field i stands 36 degrees x i from the top, clockwise
    rt::Ref<rt::Panel> spinButton, stopButton, skipButton;
    rt::Ref<rt::Object> wheel, pointer;
    rt::Ref<rt::LocalisedText> about; // what he can do there
    rt::Ref<rt::Panel> TakeRewardWnd;
    rt::Ref<WheelItem> winItemObject;
    rt::Ref<rt::Object> rays;               // behind the prize
    rt::Ref<rt::LocalisedText> destination; // where it went
    int prizeGold = 1;
    std::string winSound = "success";

    static inline rt::Signal<> VideoAsked, SpinStarted;
    static inline rt::Signal<const StoreItem&> SpinStopped; // a thing was won, no gold

    void OpenSecretBox(); // tempts him with other things
    void ShowAds();
    void OpenRewardSecretBox(); // he has earned a spin
    void Spin();
    void Stop();
    void Skip();  // the last rounds
    void Touch(); // the wheel: tells what the field under the finger holds, or skips the last rounds

    void OnCreate() override;
    void OnLateUpdate() override;
    void OnDestroy() override { GetPrize(); }
    void OnQuit() override { GetPrize(); }
    DESCRIBE(StoreSecretBox, (rt::Component), secretBox, rareItems, freeButton, timer, timerText,
             rewardSecretBox, wheelItems, spinButton, stopButton, skipButton, wheel, pointer, about,
             TakeRewardWnd, winItemObject, rays, destination, prizeGold, winSound, ShowAds, Spin, Stop, Skip,
             Touch)

private:
    enum class Turn { Stands, Starts, SpeedsUp, Free, Lands, Won };
    void OnClosed();
    void GetPrize(); // of a spin that he left; the next save keeps it
    StoreItem Win(); // draws the prize; no spin is left then
    void Move();
    void Land(float seconds);
    void TurnTo(float angle);
    void ShowPrize();

    StoreItems wheelPack_; // what stands on the wheel, until it has given something
    StoreItem winItem_;
    std::size_t target_ = 0;
    Turn turn_ = Turn::Stands;
    float angle_ = 0, landing_ = 0, speed_ = 0; // degrees, and degrees a second
    double landedAt_ = 0;                       // real time
};

} // namespace game
