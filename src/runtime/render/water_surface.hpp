// Still water that mirrors the land.
#pragma once

#include "runtime/render/render.hpp"
#include "runtime/render/sight.hpp"

namespace rt {

class WaterSurface : public MeshRenderer { // its mesh lies flat; the ground below is seen through it
public:
    bool changeLayers = false; // small things are left out of the mirror
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(WaterSurface, (MeshRenderer), changeLayers)
};

// What the water before a camera mirrors: the land upside down, seen from under the water. Each pixel of the
// mirror is seen at its own place of the picture.
struct Mirror {
    Sight sight; // no wider than the water, and of nothing below it
    bool changeLayers = false;
    std::vector<const WaterSurface*> waters; // that show it: all at one height
};
// `sight`: the camera's, in the mirror's pixels. None: it sees no water.
std::optional<Mirror> MirrorSeen(const Sight& sight, const std::vector<WaterSurface*>& waters);

} // namespace rt
