#pragma once

#include "worldmap/map_line.hpp"

namespace rt {
class Panel;
class Text;
} // namespace rt

namespace game {

// Offended raiders on the map: they set out when the player first looks at it, and need three hours from
// their camp to his home, also while the game is closed. He can buy them off.
class RaidersComming : public rt::Component {
public:
    static constexpr int order = 60; // all places stand on the map

    int CoinPrice = 30;                    // gold to call them off
    rt::Ref<rt::Text> TextPriceInBtn;      //
    rt::Ref<rt::Panel> RaidersAttackPopup; // asks for it
    rt::Ref<rt::Text> CountTimerObject;    // hours, minutes and seconds until they are there
    rt::Ref<MapLine> LineRender;           // their way

    rt::Ref<rt::Object> RaideriesImage; // where they are now
    int RaiderFloatSeconds = 0;         // until they are there, when that was last reckoned
    float ElapsedTime = 0;              // seconds since then
    bool RaideriesGoImageBoolRun = false;

    // From `a` through `b` and `lenght` beyond it; below 0: short of it.
    static rt::Vec3 Recalculate(rt::Vec3 a, rt::Vec3 b, float lenght);
    void RecalculateRaiderPosition();
    void RaidersClearAfterAttack(); // they are there
    void ClearRaidersAttack();
    void CancelRaidersAttack(); // he pays

    void OnStart() override;
    void OnUpdate() override;
    void OnPause(bool paused) override;
    DESCRIBE(RaidersComming, (rt::Component), CoinPrice, TextPriceInBtn, RaidersAttackPopup, CountTimerObject,
             LineRender, CancelRaidersAttack)

private:
    rt::Vec3 positionRaideriesLocation{0}, positionHomeLocation{0}; // ends of the line, beside both places
    rt::Vec3 RaiderStartImageVEctor3{0};
};

} // namespace game
