#pragma once

#include "core/item_name.hpp"
#include "items/stats_collection.hpp"
#include "runtime/scene/world.hpp"
#include "sound/audio_manager.hpp"

namespace rt {
class Collider;
}

namespace game {

// Changes a stat of whoever enters, stays in and leaves the volume of its object.
class AreaStatAffector : public rt::Component {
public:
    std::string stat; // by name
    bool changeOnEnter = true;
    float enterChangeAmount = 10;
    bool changeOnStay = true;
    float onStayChangeInterval = 1; // seconds
    float onStayChangeAmount = 2;
    bool changeOnExit = true;
    float onExitChangeAmount = 2;
    AudioClipInfo audioClipOnDamage;
    rt::Ref<rt::Object> particleEffect; // copied to where the stat changed
    rt::Vec3 particleOffset{0};
    rt::Signal<rt::Collider&> OnEnter, OnStay, OnExit;

    virtual void ChangeStat(Stat& changed, rt::Collider& other, float amount);

    void OnTriggerEnter(rt::Collider& other) override;
    void OnTriggerExit(rt::Collider& other) override;
    void OnUpdate() override;
    void OnDisable() override { inside_.clear(); }
    DESCRIBE(AreaStatAffector, (rt::Component), stat, changeOnEnter, enterChangeAmount, changeOnStay,
             onStayChangeInterval, onStayChangeAmount, changeOnExit, onExitChangeAmount, audioClipOnDamage,
             particleEffect, particleOffset)

private:
    Stat* StatOf(const rt::Collider& other) const;
    struct Guest {
        rt::Ref<rt::Collider> collider;
        float sinceChange = 0;
    };
    std::vector<Guest> inside_;
};

// Radiation does nothing to a hero whose head is protected.
class AreaStatAffectorExtention : public AreaStatAffector {
public:
    std::vector<ItemName> excludEquippableItems; // worn on the head
    void ChangeStat(Stat& changed, rt::Collider& other, float amount) override;
    bool Irradiates() const; // the hero, with what he wears now
    DESCRIBE(AreaStatAffectorExtention, (AreaStatAffector), excludEquippableItems)

private:
    bool IsMasked() const;
};

} // namespace game
