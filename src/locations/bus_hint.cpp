/*
 * Guides a new player by two arrows and the state of the hints. OnUpdate counts time from his
 * first steps and shows the way to the car for a while; entering the trigger ends that and points
 * at what to search. ContainerObject follows the SearchCar hint when the car is searched, and the
 * listener added in OnStart then hides the last arrow.
 */
#include "locations/bus_hint.hpp"

#include "core/first_steps.hpp"
#include "core/hints.hpp"
#include "core/news.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/scene/optional_part.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(BusHint)
REGISTER_COMPONENT(TutorialCar)

namespace {

constexpr float kBegin = 1, kEnd = 31; // seconds

} // namespace

void BusHint::OnCreate() {
    if (!Instance)
        Instance = this;
}

void BusHint::OnStart() {
    const bool found = Hints::Done(Hint::FindCar); // or nobody has told him to look for it
    if (!found)
        Hints::Ask(Hint::SearchCar);
    Show(HintArrow, false);
    Show(BusArrow, !found);
    Hints::Followed.Add(*this, [this](Hint hint) {
        if (hint == Hint::SearchCar)
            Show(HintArrow, false);
    });
}

void BusHint::OnUpdate() {
    // The joystick hint matters just until counting has begun; after that told_ is no longer
    // negative.
    if (toldEnough_ || Hints::Done(Hint::FindCar) || (told_ < 0 && !Hints::Done(Hint::Joystick)))
        return;
    // From -1 the count starts at 0. Old and new values are compared so that the message comes
    // once, in the frame that crosses the mark: 0.98 before and 1.02 after.
    const float before = std::exchange(told_, std::max(told_, 0.f) + Time().delta);
    if (before < kBegin && told_ >= kBegin) {
        Show(BusArrow, true);
        News::Urgent(Locale::TextOr("EventShowMessage/Message_FindTruck", ""));
    }
    if (told_ >= kEnd) {
        Show(BusArrow, false);
        toldEnough_ = true;
    }
}

void BusHint::OnTriggerEnter(Collider& other) {
    // Both arrows are needed, or the hint is not followed at all.
    if (other.object->Tag() != "Player" || Hints::Done(Hint::SearchCar) || !HintArrow || !BusArrow)
        return;
    // Hidden here because OnUpdate returns early once FindCar is done and would not reach its own
    // end.
    Show(BusArrow, false);
    Hints::Follow(Hint::FindCar);
    Show(HintArrow, true);
    if (!kMiaQuestsOn.Get())
        kAttackHintNext.Set(true);
}

void BusHint::OnTriggerExit(Collider& other) {
    if (other.object->Tag() == "Player" && !Hints::Done(Hint::SearchCar))
        Show(HintArrow, false);
}

} // namespace game
