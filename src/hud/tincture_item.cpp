/*
 * Writes the strength of one booster and the time it has left into its two texts, and leaves the
 * clock alone while its second stays the same.
 */
#include "hud/tincture_item.hpp"

#include "core/boosters_state.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/math/math.hpp"
#include "runtime/text/format.hpp"

namespace game {

REGISTER_COMPONENT(TinctureItem)

void TinctureItem::Parameters() {
    if (parameter && BoostersState::Instance)
        parameter->SetText("+ " + rt::FormatFloat(BoostersState::Instance->Get(id).value) + "%");
}

void TinctureItem::TinctureTimer(float totalSeconds) {
    // 59.6 and 60.4 both round to 60, so the text is set once for the two.
    const int seconds = rt::RoundHalfEven(totalSeconds);
    if (timer && std::exchange(shown_, seconds) != seconds)
        timer->SetText(rt::MinuteClock(seconds));
}

} // namespace game
