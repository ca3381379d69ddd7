/*
 * Shows queued lines one at a time as texts that fly up. CreatePool has to run first, as it fills
 * the pool and notes the usual place; then Step, called each frame, takes the front line whenever
 * the timer has run out and a text is free.
 */
#include "hud/status_feed.hpp"

#include "effects/floating_text_controller.hpp"
#include "hero/mark_over.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"

#include <algorithm>

namespace game {

namespace {

constexpr float kFlight = 132; // reference units, as in the clip

// A name over the land, such as that of a way out, with what stands below it.
bool MeetsName(const rt::UiRect& line) {
    rt::Area flight = line.OnScreen();
    flight.max.y += kFlight * flight.Size().y / line.Size().y;
    return std::ranges::any_of(rt::FindAll<MarkOver>(), [&](const MarkOver* mark) {
        if (!mark->letters || !FloatingTextController::SeenAt(line, mark->object->transform.Position()))
            return false;
        rt::Area name = LettersOnScreen(*mark->letters);
        // Stretches the area down by its own height, for what stands below the name.
        name.min.y -= name.Size().y;
        return name.Meets(flight);
    });
}

} // namespace

void StatusFeed::CreatePool() {
    if (Prefab && Root)
        ShowPool.Fill(*Prefab, *Root, 10);
    if (const auto* usual = Prefab ? Prefab->Get<rt::UiRect>() : nullptr)
        usual_ = usual->position;
}

void StatusFeed::Step(float seconds) {
    if (List.empty() && Timer <= 0)
        return;
    Timer -= seconds;
    if (Timer >= 0 || List.empty())
        return;
    FloatingTextMy* free = ShowPool.Free();
    // The line stays queued and the timer below 0, so the next frame tries again.
    if (!free)
        return;
    const Line& line = List.front();
    free->SetText(line.text, true);
    if (auto* rect = free->object->Get<rt::UiRect>(); rect && Root) {
        const auto seen =
            line.over ? FloatingTextController::SeenAt(*Root->Get<rt::UiRect>(), *line.over) : std::nullopt;
        rect->position = seen.value_or(usual_);
        // Starts lower by the flight and its own height, so the line ends its way below its usual
        // start.
        if (!seen && MeetsName(*rect))
            rect->position.y -= kFlight + rect->size.y;
    }
    free->object->SetActive(true);
    Timer = step;
    List.pop_front();
}

} // namespace game
