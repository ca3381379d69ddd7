#pragma once

#include "core/world_clock.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/scene/routine.hpp"

namespace game {

enum class DayStages { Dawn, Day, Dusk, Night };
BOOST_DESCRIBE_ENUM(DayStages, Dawn, Day, Dusk, Night)

// Leads the light of a place round the clock, and the hero's lamps with it. Stands beside an Environment; one
// that has stages of its own keeps them.
class DayNightController : public rt::Component {
public:
    static inline rt::Ref<DayNightController> Instance;
    static inline rt::Signal<DayStages> OnChangedDayStage;

    WorldTime DawnTime{4, 30}, DayTime{6, 30}, DuskTime{17, 30}, NightTime{20, 0}; // when the stages begin
    rt::Sky DawnAmbience, DayAmbience, DuskAmbience, NightAmbience; // in full at the end of dawn, at
                                                                    // noon, in the middle of dusk
    float MaxSunlightIntensity = 1, maxMoonIntensityMultiplayer = 1;

    DayStages CurrentStage() const { return _currentStage; }
    rt::Sky SkyAt(float day) const; // a fraction of the day

    DayNightController();
    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(DayNightController, (rt::Component), DawnTime, DayTime, DuskTime, NightTime, DawnAmbience,
             DayAmbience, DuskAmbience, NightAmbience, MaxSunlightIntensity, maxMoonIntensityMultiplayer)

private:
    rt::Routine FadeInShadows();
    float Now(); // fraction of the day
    void ChangeStage(float now);
    void LightHero(float now) const;
    float Passed(float now, float from, float to) const; // 0 to 1; hours

    DayStages _currentStage = DayStages::Dawn;
    float dawn_ = 0, day_ = 0, dusk_ = 0, night_ = 0; // the times above in hours
    float shadows_ = 0;                               // 0 to 1
    bool ownStages_ = false;                          // the environment's
};

} // namespace game
