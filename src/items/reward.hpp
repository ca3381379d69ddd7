#pragma once

#include "core/item_name.hpp"

#include <vector>

namespace game {

void GiveOrMail(const std::vector<ItemAmountRow>& items); // into his bag; what finds no room comes by mail

// What the player gets for something, on the disk all at once. What must be stored with it, such as that he
// has had it, goes under a PlayerPrefsExtend::OneCommit around both.
struct Reward {
    int gold = 0, experience = 0;
    std::vector<ItemAmountRow> items{}; // by GiveOrMail

    void Give() const;
};

} // namespace game
