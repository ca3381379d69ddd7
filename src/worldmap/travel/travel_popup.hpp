#pragma once

#include "runtime/scene/object.hpp"
#include "worldmap/travel/traveller.hpp"

namespace rt {
class Button;
class Image;
class LocalisedText;
class Panel;
class Text;
class UiRect;
} // namespace rt

namespace game {

// Shows a place of the map, and the ways to get there with their price and time.
class TravelPopup : public rt::Component {
public:
    struct Mode { // a button
        rt::Ref<rt::Button> button;
        rt::Ref<rt::Text> time, price;
        DESCRIBE(Mode, (), button, time, price)
    };
    static inline rt::Ref<TravelPopup> Instance;

    rt::Ref<rt::Panel> window, replenish; // the latter when energy or fuel are too little
    rt::Ref<rt::Object> fuel, energy;     // of that: the ways to get some
    rt::Ref<rt::Text> title, danger, message, replenishText;
    rt::Ref<rt::LocalisedText> replenishTitle;
    rt::Ref<rt::Image> picture, replenishIcon;
    rt::Ref<rt::Object> armed;  // shown where people have guns
    rt::Ref<rt::Object> owners; // where a break-in would be avenged
    rt::Ref<rt::Text> bring;    // on a strip of its own
    std::vector<rt::Ref<rt::Object>> dangerPips, woodPips, rockPips, steelPips, lootPips; // the first 3
    Mode walk, run, drive;

    void Show(FindWayToLocation& to);
    void WalkLineStart() { Start(Travel::Walk); }
    void RunLineStart() { Start(Travel::Run); }
    void DriveLineStart() { Start(Travel::Drive); }
    void ShowEnergy(); // what he has left, and how to get more
    void BuyFuel();
    void RunTheRest(); // of the walk under way

    void OnCreate() override { Instance = this; }
    void OnUpdate() override;
    DESCRIBE(TravelPopup, (rt::Component), window, replenish, fuel, energy, title, danger, armed, owners,
             bring, message, replenishText, replenishTitle, picture, replenishIcon, dangerPips, woodPips,
             rockPips, steelPips, lootPips, walk, run, drive, WalkLineStart, RunLineStart, DriveLineStart,
             BuyFuel, RunTheRest)

private:
    void Start(Travel by);
    void Tell(Traveller::Answer answer, const Fare& fare); // why he stays, if he does
    void Replenish(const char* name, const char* icon, const std::string& text, bool fuelLacks);
    void ShowModes();
    std::string Obstacle(const Fare& fare) const; // why one can't go there at all; "": one can
    rt::Ref<FindWayToLocation> to_;
};

} // namespace game
