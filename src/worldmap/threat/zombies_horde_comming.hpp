#pragma once

#include "core/horde_schedule.hpp"
#include "worldmap/map_line.hpp"

namespace rt {
class Text;
}

namespace game {

// The daily horde on the map: it takes 24 hours from its lair to the hero's home, also while the game is
// closed. Whoever isn't at home by then pays with a part of his base.
class ZombiesHordeComming : public rt::Component {
public:
    static constexpr int order = 60; // all places stand on the map
    static constexpr int TwentyFoutHours = kHordeNeeds;

    rt::Vec3 lair{0};                   // on the map
    rt::Ref<MapLine> LineRender;        // from there to his home
    rt::Ref<rt::Text> CountTimerObject; // hours, minutes and seconds until the attack
    rt::Ref<rt::Object> soon;           // what warns there, once it is time to go home

    rt::Ref<rt::Object> ZombiesLock, ZombiesImage,
        target;                             // on the map: the lair, the horde now, where it goes
    int ZombFloatSeconds = TwentyFoutHours; // until the attack, when that was last reckoned
    float ElapsedTime = 0;                  // seconds since then
    bool ZombiesGoImageBoolRun = false;     // it is on its way

    void RecalculateZombPosition();

    void OnStart() override;
    void OnUpdate() override;
    void OnPause(bool paused) override;
    DESCRIBE(ZombiesHordeComming, (rt::Component), lair, LineRender, CountTimerObject, soon)

private:
    void Arrive();

    rt::Vec3 ZombStartImageVEctor3{0}, ZombFinishImageVEctor3{0};
};

} // namespace game
