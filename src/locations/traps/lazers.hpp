#pragma once

#include "runtime/scene/world.hpp"

namespace rt {
class AudioSource;
}

namespace game {

class BunkerCardAccessDoor;
class BunkerDoorObject;

// Beams that come and go. The clips "ShowLazer" and "HideLazer" of its Animator say when they burn: whoever
// stands in them then is hit, once for each time that he walks in.
class LazerBarrier : public rt::Component {
public:
    bool isShown = false;
    bool IsWork = true; // false: the next pause doesn't end

    void LazerShow();  // stays on until the reset
    void LazerReset(); // comes and goes again
    void SetLazerShown() { isShown = true; }
    void SetLazerHidden() { isShown = false; }
    bool IsOut() const { return !kindled_; } // whoever goes through at once gets past

    void OnEnable() override;
    void OnDisable() override;
    void OnTriggerEnter(rt::Collider& other) override;
    void OnTriggerExit(rt::Collider& other) override;
    DESCRIBE(LazerBarrier, (rt::Component), IsWork, LazerShow, LazerReset, SetLazerShown, SetLazerHidden)

protected:
    virtual rt::Routine LazerWork() = 0;
    virtual void HeroWaits() {} // in it, while it is off
    void Kindle(bool on);

private:
    rt::Routine LazerBringDead();
    bool kindled_ = false; // they burn, or will within a second
    rt::RoutineHandle cycle_, watch_;
};

// A single barrier, always at the same pace.
class LazerController : public LazerBarrier {
public:
    DESCRIBE(LazerController, (LazerBarrier))

private:
    rt::Routine LazerWork() override;
};

// A group of beams at a pace of its own, or at none that could be learned. Behind a linked door they only
// burn while it is open.
class LazerHandler : public LazerBarrier {
public:
    float showTimeLazer = 5, hideTimeLazer = 3; // seconds
    bool isRandomHideShowPeriod = false;        // both between these two instead
    float minRangeValue = 1, maxRangeValue = 5;
    float inTrapMaxRange = 2; // the greater one, once the hero has waited in it
    rt::Ref<rt::AudioSource> sound;
    rt::Ref<BunkerDoorObject> doorObject;
    rt::Ref<BunkerCardAccessDoor> cardAccessDoorObject;

    void ShowLazerCondition();
    void ShowLazarBeams();
    DESCRIBE(LazerHandler, (LazerBarrier), showTimeLazer, hideTimeLazer, isRandomHideShowPeriod,
             minRangeValue, maxRangeValue, inTrapMaxRange, sound, doorObject, cardAccessDoorObject)

private:
    rt::Routine LazerWork() override;
    void HeroWaits() override { maxRangeValue = inTrapMaxRange; }
    float Seconds(float fixed) const;
};

// Switches a barrier on for whoever walks into its volume.
class LazerTrigger : public rt::Component {
public:
    rt::Ref<rt::Object> lazer;

    void OnTriggerEnter(rt::Collider& other) override;
    DESCRIBE(LazerTrigger, (rt::Component), lazer)
};

} // namespace game
