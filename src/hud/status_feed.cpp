#include "hud/status_feed.hpp"

#include "effects/floating_text_controller.hpp"
#include "runtime/interface/rect.hpp"

namespace game {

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
    if (!free)
        return;
    const Line& line = List.front();
    free->SetText(line.text, true);
    if (auto* rect = free->object->Get<rt::UiRect>(); rect && Root) {
        const auto seen =
            line.over ? FloatingTextController::SeenAt(*Root->Get<rt::UiRect>(), *line.over) : std::nullopt;
        rect->position = seen.value_or(usual_);
    }
    free->object->SetActive(true);
    Timer = step;
    List.pop_front();
}

} // namespace game
