#pragma once

#include "runtime/scene/object.hpp"

namespace game {

// Leads a new player to the first car worth searching.
class BusHint : public rt::Component {
public:
    bool hintThree = false; // he has searched one
    rt::Ref<rt::Object> HintArrow;
    DESCRIBE(BusHint, (rt::Component), hintThree, HintArrow)
};

// The car of the starting bunker.
class TutorialCar : public rt::Component {
public:
    DESCRIBE(TutorialCar, (rt::Component))
};

} // namespace game
