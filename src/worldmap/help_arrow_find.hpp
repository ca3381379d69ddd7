#pragma once

#include "worldmap/off_screen_indicator.hpp"

namespace rt {
struct Area;
}

namespace game {

// Arrows lead back to what has left the screen of the map: home, the player, what he has left where he died,
// and places that come and go.
class HelpArrowFind : public rt::Component {
public:
    static constexpr int order = 197; // the arrows stand at the edge

    // "VENDORHelpIndicator" points at the place "VENDOR", "PlayerHelpIndicator" at the player, others at what
    // they are given.
    std::vector<rt::Ref<OffScreenIndicator>> arrows;

    void BtnPressedInImage(const std::string& name); // brings "VENDOR" into view

    void OnStart() override;
    void OnLateUpdate() override;
    DESCRIBE(HelpArrowFind, (rt::Component), arrows, BtnPressedInImage)

private:
    std::vector<rt::Area> ToBeSeen(bool places) const; // from the middle, reference units
    void KeepApart();
};

} // namespace game
