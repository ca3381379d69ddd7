#include "core/hints.hpp"

#include <iterator>

namespace game {

namespace {

// By Hint. Where it counts as followed before anything is stored, it waits until the first steps ask for it.
constexpr StoredValue<bool> kFollowed[]{{"Hint_Joystic"},
                                        {"Hint_Auto"},
                                        {"Hint_FirstCraft_AxePickaxe", true},
                                        {"Hint_Mail", true},
                                        {"Hint_Building", true},
                                        {"Hint_Attack"},
                                        {"Hint_Sneak"},
                                        {"HintTwo", true},
                                        {"HintYucca", true},
                                        {"HintFindBus", true},
                                        {"HintThree"},
                                        {"Inventory_HintBox_TakeAll"},
                                        {"Inventory_HintCraft_20"},
                                        {"Inventory_HintCraft_3"},
                                        {"Hint_Horde"}};
static_assert(std::size(kFollowed) == static_cast<std::size_t>(Hint::Horde) + 1);

const StoredValue<bool>& Stored(Hint hint) {
    return kFollowed[static_cast<std::size_t>(hint)];
}

} // namespace

bool Hints::Done(Hint hint) {
    return Stored(hint).Get();
}

void Hints::Ask(Hint hint) {
    Stored(hint).Set(false);
    Due(hint);
}

void Hints::Follow(Hint hint) {
    Stored(hint).Set(true);
    Followed(hint);
}

void Hints::DisableHints() {
    for (const auto& followed : kFollowed)
        if (&followed != &Stored(Hint::Horde)) // he may not have seen the map yet
            followed.Set(true);
}

} // namespace game
