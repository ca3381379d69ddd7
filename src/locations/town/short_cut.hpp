#pragma once

#include "runtime/scene/world.hpp"

namespace game {

// What blocks a shortcut, and what is left of it.
struct ShortCutData {
    rt::Ref<rt::Object> Unbrokencar, Brokencar;
    rt::Ref<rt::Object> DamageArea, ExplosiveParticle;
    rt::Ref<rt::Object> Wall; // may be none; falls by the trigger "Wall"
    DESCRIBE(ShortCutData, (), Unbrokencar, Brokencar, DamageArea, ExplosiveParticle, Wall)
};

// One in a scene, on the object "Shortcut". Its order is that of the ids.
class ShortCutController_TaunCity : public rt::Component {
public:
    std::vector<ShortCutData> ShortCutInfo;

    static ShortCutData* Find(int id); // none: there is no such shortcut here
    DESCRIBE(ShortCutController_TaunCity, (rt::Component), ShortCutInfo)
};

// A volume that blows a blocked passage open, half a second after the hero has stepped into it. For good.
class ShortCut_TaunCity : public rt::Component {
public:
    int ShortCutID = -1;
    bool meant = false; // the hero walks into it on purpose

    static ShortCut_TaunCity* Behind(const rt::Object& car); // that blows it up; none: it is no such car
    bool IsOpen() const { return isOpen; }
    bool IsLit() const { return static_cast<bool>(countdown); }
    void OpenShortCut(); // without a blast

    void OnCreate() override;
    void OnTriggerEnter(rt::Collider& other) override;
    DESCRIBE(ShortCut_TaunCity, (rt::Component), ShortCutID)

private:
    rt::Routine StartCountdown();
    bool isOpen = false;
    rt::RoutineHandle countdown;
};

} // namespace game
