#include "runtime/interface/wheel.hpp"

#include "runtime/interface/pointer.hpp"
#include "runtime/interface/widgets.hpp"

namespace rt {

void TurnWheel(Vec2 pixel, float notches) {
    constexpr float push = 300; // units a second: the list runs out after about a hundred
    const auto under = WidgetsUnder(pixel);
    auto* list = under.empty() ? nullptr : under.front()->GetInParents<ScrollView>();
    if (!list)
        return;
    const Vec2 turn = list->vertical ? Vec2(0, -notches * push) : Vec2(notches * push, 0);
    if (glm::dot(list->velocity, turn) < 0)
        list->StopMoving();
    list->velocity += turn;
}

} // namespace rt
