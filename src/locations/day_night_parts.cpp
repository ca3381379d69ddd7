// What tells or follows the time of day.
#include "core/world_clock.hpp"
#include "locations/day_night_controller.hpp"
#include "locations/visitor.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"

namespace game {
using namespace rt;

// Writes the clock's local time into the text beside it in each update; without a clock the old
// text stays.
class WorldTimeText : public Component {
public:
    void OnUpdate() override {
        auto* text = object->Get<Text>();
        if (text && WorldClock::Instance)
            text->SetText(WorldClock::Instance->LocalTime.ToText());
    }
    DESCRIBE(WorldTimeText, (Component))
};
REGISTER_COMPONENT(WorldTimeText)

// Shows the time of day and sets it.
class CurrentTimeSlider : public Component {
public:
    void OnStart() override {
        // The slider's value is taken as a fraction of the day, the same measure that OnLateUpdate
        // writes back.
        if (auto* slider = object->Get<Slider>())
            slider->changed.Add(*this, [](float day) {
                if (WorldClock::Instance)
                    WorldClock::Instance->SetCurrentTimeOfDay(day);
            });
    }
    // Runs after the updates, so the slider shows where the clock stands at the end of the frame,
    // be it moved by hand or by time.
    void OnLateUpdate() override {
        auto* slider = object->Get<Slider>();
        if (slider && WorldClock::Instance)
            slider->Set(WorldClock::Instance->CurrentTimeOfDay());
    }
    DESCRIBE(CurrentTimeSlider, (Component))
};
REGISTER_COMPONENT(CurrentTimeSlider)

// Below the ground there is neither day nor night: the hero's lamps burn.
class UndegroundHeroLightControll : public Component {
public:
    void OnStart() override {
        // The hero has to exist by now: without him the day cycle is left running too.
        if (!Visitor::Instance)
            return;
        Visitor::Instance->FlashlightState(true, true, 0.8f);
        // A living controller would set the lamps again in its next update. Its whole object goes,
        // and the Environment beside it as well.
        for (DayNightController* cycle : FindAll<DayNightController>())
            Destroy(cycle->object);
    }
    DESCRIBE(UndegroundHeroLightControll, (Component))
};
REGISTER_COMPONENT(UndegroundHeroLightControll)

// Burns from dusk to dawn.
class MerchantLight : public Component {
public:
    Ref<Object> LightGO;

    // Paired with OnDisable, so that switching the component off and on does not leave two
    // listeners. While it is off, changes of stage pass it by.
    void OnEnable() override {
        DayNightController::OnChangedDayStage.Add(*this, [this](DayStages stage) { LightSwitch(stage); });
    }
    void OnDisable() override { DayNightController::OnChangedDayStage.RemoveAll(*this); }
    // The signal comes just when the stage changes, so a light that starts in the middle of the
    // night has to ask for the stage itself.
    void OnStart() override {
        if (DayNightController::Instance)
            LightSwitch(DayNightController::Instance->CurrentStage());
    }
    DESCRIBE(MerchantLight, (Component), LightGO)

private:
    void LightSwitch(DayStages stage) {
        // With the usual times it is lit from 17:30 until Dawn is signalled at 4:30.
        if (LightGO)
            LightGO->SetActive(stage == DayStages::Dusk || stage == DayStages::Night);
    }
};
REGISTER_COMPONENT(MerchantLight)

} // namespace game
