#include "locations/change_water_quality.hpp"

#include "runtime/render/screen.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(ChangeWaterQuality)

void ChangeWaterQuality::OnStart() {
    for (Object* plain : FindTagged("LowQualityWater"))
        puddles.emplace_back(plain);
    if (!object->Children().empty())
        waterScript = object->Children()[0]->Get<WaterSurface>();
    // At once, not only when the player touches the quality: what he chose holds in all places and after a
    // restart, and best is what he begins with.
    ChangeWaterQualityGraphics(Screen::Quality());
}

int ChangeWaterQuality::ChangeWaterQualityGraphics(int stateWater) {
    if (stateWater < 0 || stateWater > 2)
        return stateWater;
    ActiveLowQualityPuddle(stateWater == 0);
    if (waterScript) {
        waterScript->SetEnabled(stateWater > 0);
        waterScript->changeLayers = stateWater == 1;
    }
    showLOD = stateWater > 0;
    return stateWater;
}

// Their renderers are switched, not the objects: water that starts later must find them.
bool ChangeWaterQuality::ActiveLowQualityPuddle(bool activePuddle) {
    for (const auto& plain : puddles)
        if (auto* shown = plain ? plain->Get<MeshRenderer>() : nullptr)
            shown->SetEnabled(activePuddle);
    return true;
}

} // namespace game
