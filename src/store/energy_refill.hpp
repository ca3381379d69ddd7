// Energy for journeys that doesn't come by itself.
#pragma once

#include "runtime/scene/world.hpp"

namespace rt {
class Button;
class Image;
class Panel;
class Text;
} // namespace rt

namespace game {

struct EnergyRefill {
    static constexpr int mostVideos = 5; // a day, counted from the first one
    static int VideosLeft();
    static void CountVideo();
    static bool Buy(int price); // all of it, for gold; false: he has it, or not the gold
    static int MoreAtHome();    // percent: there he rests better on a bed that he has built, or a sofa
    static void CalculateEnergyAndSave();
};

// The part of the map's pop-up that fills him up.
class CoinEnergyPlus : public rt::Component {
public:
    rt::Ref<rt::Panel> PopupCoin;
    rt::Ref<rt::Text> CoinTextInPopup;                    // his gold
    rt::Ref<rt::Text> BtnPriceText, videosText, fillText; // the latter two tell what he gains
    rt::Ref<rt::Button> buyButton, ReclameBtn;
    int CoinPrice = 15;

    static inline rt::Signal<const std::string&, int> Decided; // "Buy", "Reclame" or "Close"; gold price

    void BtnPressed();
    void ReclameFunc();

    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(CoinEnergyPlus, (rt::Component), PopupCoin, CoinTextInPopup, BtnPriceText, videosText, fillText,
             buyButton, ReclameBtn, CoinPrice, BtnPressed, ReclameFunc)

private:
    void Decide(const char* decision);
    std::string decision_; // while the pop-up is open
};

// Shows the energy on the map, and when the next point comes.
class EnergyTimer : public rt::Component {
public:
    rt::Ref<rt::Text> timer, reText;
    rt::Ref<rt::Image> slider;

    void Replenish(); // opens the pop-up

    void OnStart() override { EnergyRefill::CalculateEnergyAndSave(); }
    void OnUpdate() override;
    DESCRIBE(EnergyTimer, (rt::Component), timer, reText, slider, Replenish)
};

// Calls the player back when his energy is full. It lives on the hub's object.
class EnergyReminder : public rt::Component {
public:
    static void EnergyFull();
    void OnPause(bool paused) override;
    void OnQuit() override { EnergyFull(); }
    DESCRIBE(EnergyReminder, (rt::Component))
};

} // namespace game
