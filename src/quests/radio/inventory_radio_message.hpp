#pragma once

#include "items/inventory_message.hpp"

namespace game {

// What is heard on the radio. Whoever has one says it with Show; the radio's window writes it down.
class InventoryRadioMessage : public InventoryMessage {
public:
    bool clear = true;  // what was heard before goes
    int background = 1; // 2: the player's own words
    std::string type;   // "Trader": with what he takes

    InventoryRadioMessage(std::string title, std::string message, bool clears = true, int look = 1,
                          std::string kind = "")
        : InventoryMessage(std::move(title), std::move(message)), clear(clears), background(look),
          type(std::move(kind)) {}
    void Show(std::vector<std::string> with = {}) override {
        InventoryMessage::Show(std::move(with));
        Shown(*this);
    }

    static inline rt::Signal<const InventoryRadioMessage&> Shown;
};

} // namespace game
