#include "locations/bus_hint.hpp"

#include "core/hints_done.hpp"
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
    hintFindBus = kHintFindBus.Get();
    if (!hintFindBus)
        kHintSearch.Set(false);
    hintThree = kHintSearch.Get();
    Show(HintArrow, false);
    Show(BusArrow, !hintFindBus);
}

void BusHint::OnUpdate() {
    if (hintFindBus || (told_ < 0 && !kHintJoystick.Get()))
        return;
    const float before = std::exchange(told_, std::max(told_, 0.f) + Time().delta);
    if (before < kBegin && told_ >= kBegin) {
        Show(BusArrow, true);
        News::Urgent(Locale::TextOr("EventShowMessage/Message_FindTruck", ""));
    }
    if (told_ >= kEnd) { // until the next visit
        Show(BusArrow, false);
        hintFindBus = true;
    }
}

void BusHint::OnTriggerEnter(Collider& other) {
    if (other.object->Tag() != "Player" || hintThree || !HintArrow || !BusArrow)
        return;
    Show(BusArrow, false);
    hintFindBus = true;
    kHintFindBus.Set(true);
    Show(HintArrow, true);
    if (!kMiaQuestsOn.Get())
        kAttackHintNext.Set(true);
}

void BusHint::OnTriggerExit(Collider& other) {
    if (other.object->Tag() == "Player" && !hintThree)
        Show(HintArrow, false);
}

} // namespace game
