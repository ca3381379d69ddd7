#pragma once

#include "store/pack_data.hpp"

namespace game {

// Boxes that were bought and wait to be opened, by the key of their pack.
struct LootBoxes {
    static constexpr int kThings = 4;            // in each
    static constexpr int kPacked[] = {1, 5, 10}; // sold at once, by the variant of the pack
    static bool IsBox(std::string_view packID);
    static int Unopened(const std::string& packID);
    static void Add(const std::string& packID, int number);
    // Draws `things` different things out of one and mails them, all in one commit. None without a box.
    static StoreItems Open(const std::string& packID, int things);
    // Of an entry to be among the first `things` drawn, in percent.
    static std::vector<float> Odds(const StoreItems& pack, int things);

    static StoreItem Draw(StoreItems& from); // by weight; it is gone from there
    // Takes running sums of weights, at least one; gives the place of the one that was drawn.
    static int Choose(const std::vector<float>& sums);
    static int ChoiceAt(const std::vector<float>& sums, float draw);
};

} // namespace game
