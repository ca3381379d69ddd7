#pragma once

#include "runtime/interface/widgets.hpp"
#include "runtime/physics/physics.hpp"

#include <string>
#include <vector>

namespace game {

class BaseCharacterController;

// The camera leaves the hero for a while: to look at something, or to draw back from him.
class CutScene : public rt::Component {
public:
    rt::Ref<rt::Object> looksAt; // where somebody lives; none: stays with him
    rt::Ref<rt::Object> shows;   // comes with it
    rt::Ref<rt::Object> light;   // only while it plays
    float seconds = 9.5f;
    float closeness = 1;            // at the beginning; less is nearer
    std::vector<std::string> lines; // terms of what he thinks, one after another

    void Play(); // not in a fight, and one ends it; nor once nobody lives there any more
    bool Playing() const { return begun_ >= 0; }
    void OnUpdate() override;
    void OnDisable() override;
    DESCRIBE(CutScene, (rt::Component), looksAt, shows, light, seconds, closeness, lines, Play)

private:
    void End();
    double begun_ = -1;
    std::size_t said_ = 0;
    rt::Vec3 offset_{0};
    rt::Ref<rt::Object> dolly_;
    rt::Ref<BaseCharacterController> shown_; // he speaks of it as long as it lives
};

// A place where one of them begins, or where the hint of that name is due.
class HintTrigger : public rt::Component {
public:
    static inline rt::Signal<const std::string&> TriggerEnter;
    std::string triggerName;

    void OnTriggerEnter(rt::Collider& other) override;
    DESCRIBE(HintTrigger, (rt::Component), triggerName)
};

// Each tells that one more infected has been shown.
class MobInstantiateState : public rt::Component {
public:
    void OnEnable() override;
    DESCRIBE(MobInstantiateState, (rt::Component))
};

// Plays them in the start bunker, each until it has been seen.
class TimelineActivator : public rt::Component {
public:
    rt::Ref<CutScene> director1, director2, director3;
    rt::Ref<rt::Joystick> joystick; // away meanwhile

    static void CountMobs();
    void OnStart() override;
    void OnUpdate() override; // the stick comes back with the camera
    DESCRIBE(TimelineActivator, (rt::Component), director1, director2, director3, joystick)

private:
    void TriggerNameEnter(const std::string& name);
    void JoystickSnapOff();
    rt::Ref<CutScene> playing_;
};

} // namespace game
