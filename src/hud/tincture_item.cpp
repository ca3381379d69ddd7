#include "hud/tincture_item.hpp"

#include "core/boosters_state.hpp"
#include "runtime/math/math.hpp"
#include "runtime/text/format.hpp"

#include <fmt/format.h>

namespace game {

REGISTER_COMPONENT(TinctureItem)

void TinctureItem::Parameters() {
    if (parameter && BoostersState::Instance)
        parameter->SetText("+ " + rt::FormatFloat(BoostersState::Instance->Get(id).value) + "%");
}

void TinctureItem::TinctureTimer(float totalSeconds) {
    const int seconds = rt::RoundHalfEven(totalSeconds);
    if (timer && std::exchange(shown_, seconds) != seconds)
        timer->SetText(fmt::format("{:02}:{:02}", seconds / 60, seconds % 60));
}

} // namespace game
