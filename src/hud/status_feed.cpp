#include "hud/status_feed.hpp"

namespace game {

void StatusFeed::CreatePool() {
    if (Prefab && Root)
        ShowPool.Fill(*Prefab, *Root, 10);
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
    free->SetText(List.front(), true);
    free->object->SetActive(true);
    Timer = step;
    List.pop_front();
}

} // namespace game
