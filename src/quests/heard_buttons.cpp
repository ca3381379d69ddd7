// Which buttons the first steps wait for.
#include "core/presses.hpp"
#include "quests/tutorial/tutorial4_bunker_starting.hpp"
#include "runtime/interface/rect.hpp"

namespace game {

namespace {

// The constant is there for its initialiser, which registers the handler. The steps are looked up
// anew at each press, because they may not exist; then the press is ignored.
const int presses = Presses::Made.Add([](Press press) {
    Tutorial4BunkerStarting* steps = Tutorial4BunkerStarting::Instance.Get();
    if (!steps)
        return;
    if (press == Press::Attack)
        steps->AttackButtonPressed();
    if (press == Press::Interact)
        steps->InteractButtonPressed();
    if (press == Press::Sneak)
        steps->SneakButtonPressed();
    if (press == Press::Bag)
        steps->BagButtonPressed();
});

} // namespace

} // namespace game
