// Water mirrors the land, or lies plain where pictures are to be cheap.
#pragma once

#include "runtime/render/water_surface.hpp"

namespace game {

class ChangeWaterQuality : public rt::Component { // on what is tagged "puddle"; its first child mirrors
public:
    std::vector<rt::Ref<rt::Object>> puddles; // all plain water, tagged "LowQualityWater"
    rt::Ref<rt::WaterSurface> waterScript;
    bool showLOD = false;

    void OnStart() override;
    int ChangeWaterQualityGraphics(int stateWater); // 0 plain, 1 mirrors what is large, 2 mirrors all
    bool ActiveLowQualityPuddle(bool activePuddle);
    DESCRIBE(ChangeWaterQuality, (rt::Component), puddles, waterScript, showLOD, ChangeWaterQualityGraphics,
             ActiveLowQualityPuddle)
};

} // namespace game
