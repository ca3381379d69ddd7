#pragma once

#include "runtime/scene/world.hpp"

namespace game {

// Leads a new player to the first car worth searching, and shows him there what to search.
class BusHint : public rt::Component {
public:
    static inline rt::Ref<BusHint> Instance;
    rt::Ref<rt::Object> HintArrow; // over the car, while he stands near it
    rt::Ref<rt::Object> BusArrow;  // shows the way there

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnTriggerEnter(rt::Collider& other) override;
    void OnTriggerExit(rt::Collider& other) override;
    DESCRIBE(BusHint, (rt::Component), HintArrow, BusArrow)

private:
    float told_ = -1;         // seconds since he walked for the first time; below 0: not yet
    bool toldEnough_ = false; // in this visit
};

// Marks the first car that a new player searches: reports tell what he took from it.
class TutorialCar : public rt::Component {
public:
    DESCRIBE(TutorialCar, (rt::Component))
};

} // namespace game
