#pragma once

#include "worldmap/off_screen_indicator.hpp"

namespace game {

// Arrows lead back to what has left the screen of the map: home, the player, and places that come and go.
class HelpArrowFind : public rt::Component {
public:
    static constexpr int order = 197; // the arrows are turned, their icons stay upright

    // "VENDORHelpIndicator" points at the place "VENDOR", "PlayerHelpIndicator" at the player.
    std::vector<rt::Ref<OffScreenIndicator>> arrows;
    rt::Ref<rt::Object> cam; // the content of the map

    void BtnPressedInImage(const std::string& name); // brings "VENDOR" into view

    void OnStart() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    DESCRIBE(HelpArrowFind, (rt::Component), arrows, cam, BtnPressedInImage)

private:
    rt::Vec3 goal_{0}, left_{0}; // where the map goes, and where this last put it
    float TimeToMove = 0;
    bool moves_ = false;
};

} // namespace game
