/*
 * Tints the finished map image by the hour. The clock's time of day becomes two strengths, one for
 * night and one for dusk, which scale the opacity of the colours handed to the shader, together
 * with the places the fog of war has uncovered. In full daylight it draws nothing.
 */
#include "core/world_clock.hpp"
#include "worldmap/fog_of_war.hpp"
#include "worldmap/map_camera.hpp"

#include <algorithm>

namespace game {
using namespace rt;

// The hour of the day on the map: evenings are red, nights blue, and lamps burn in the places that are known.
class MapNight : public Component, public ImageCover {
public:
    Colour night{0.03f, 0.07f, 0.2f, 0.62f}, dusk{0.85f, 0.38f, 0.12f, 0.2f}; // opacity at its deepest
    Colour lamps{1, 0.62f, 0.24f, 0.5f};

    void OnCoverImage(ImageWork& work) override;
    DESCRIBE(MapNight, (Component), night, dusk, lamps)
};
REGISTER_COMPONENT(MapNight)

void MapNight::OnCoverImage(ImageWork& work) {
    // Without a clock it counts as noon.
    const float day = WorldClock::Instance ? WorldClock::Instance->CurrentTimeOfDay() : 0.5f;
    const float fromMidnight = 0.5f - std::abs(day - 0.5f); // 0 to 0.5
    // Full night up to 0.17 from midnight, none from 0.27 on.
    const float dark = 1 - glm::smoothstep(0.17f, 0.27f, fromMidnight);
    // Strongest at 0.245 from midnight, gone 0.06 to either side, at dawn as at dusk: at day 0.75
    // red is about 0.92 and dark about 0.1.
    const float red = std::max(0.f, 1 - std::abs(fromMidnight - 0.245f) / 0.06f);
    if (dark <= 0 && red <= 0)
        return;
    // Keeps its full length whatever is shown; spots beyond it are dropped, and count tells how
    // many entries are real.
    std::vector<Vec4> places(FogOfWarPE2D::mostCircles);
    const auto* fog = object->Get<FogOfWarPE2D>();
    std::size_t count = 0;
    if (fog)
        for (const auto& spot : fog->Shown())
            if (count < places.size())
                places[count++] = Vec4(spot.pos + fog->Scrolled(), 0);
    const auto value = [](const Colour& c, float part) { return Vec4(c.r, c.g, c.b, c.a * part); };
    work.Draw("map_night", work.Source(), work.Target(),
              {{"seenPart", MapSeen()},
               {"count", static_cast<float>(count)},
               {"places", places},
               {"night", value(night, dark)},
               {"dusk", value(dusk, red)},
               {"lamps", value(lamps, dark)}});
}

} // namespace game
