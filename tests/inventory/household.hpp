// The player with all that he carries, as the game has it, and two boxes, on a device that can be started
// anew.
#pragma once

#include "core/device.hpp"
#include "core/item_names.hpp"
#include "items/inventory_item_base.hpp"
#include "runtime/scene/world.hpp"

#include <optional>

namespace game {
class BoxTrigger;
class CharacterUI;
class GameManager;
class ItemCollectionBase;
class Player;
} // namespace game

class Household {
public:
    Device device;
    std::optional<rt::World> world;
    game::ItemCollectionBase *bag, *skillbar;
    game::CharacterUI* character;
    game::Player* player;
    game::BoxTrigger* boxes[2];

    Household() { Start(); }

    void Start();
    // Killed without a word, and started again: what was saved is there.
    void Restart() {
        world.reset();
        device.Restart();
        Start();
    }
    game::GameManager& hub();
};

game::ItemPtr Some(game::ItemName name, std::uint32_t amount = 1);

// "5 20 -": what the slots hold, "-" for an empty one.
inline std::string Amounts(const game::ItemList& items) {
    std::string text;
    for (const auto& item : items)
        text += (text.empty() ? "" : " ") + (item ? std::to_string(item->currentStackSize) : "-");
    return text;
}
