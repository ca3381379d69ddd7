/*
 * Opens queued windows one after another. Show puts a window at the end of the shared queue and
 * Next opens the front one, unless it is already shown. When that window is hidden, its handler
 * takes it out of the queue and calls Next again, so the queue drains itself without help from the
 * callers.
 */
#include "core/in_turn.hpp"

#include "runtime/interface/panel.hpp"

#include <algorithm>

namespace game {

namespace {

std::vector<rt::Ref<rt::Panel>> windows; // the first one is open

void Next() {
    // A window that has been destroyed leaves an empty reference. These must go before front() is
    // followed below.
    std::erase_if(windows, [](const rt::Ref<rt::Panel>& window) { return !window; });
    if (windows.empty() || windows.front()->shown)
        return;
    // Add returns the number only after the handler has been made, so the handler, which captures
    // nothing, reads it from this static when it runs.
    static int heard = 0;
    heard = windows.front()->hiddenEvent.Add([] {
        // This has to come before the erase: afterwards front() is the next window, or the queue
        // is empty.
        windows.front()->hiddenEvent.Remove(heard);
        windows.erase(windows.begin());
        Next();
    });
    windows.front()->Show();
}

} // namespace

void InTurn::Show(rt::Panel& window) {
    // A window that is already waiting keeps its place and is not queued twice.
    if (std::ranges::find(windows, rt::Ref(window)) == windows.end())
        windows.emplace_back(window);
    Next();
}

} // namespace game
