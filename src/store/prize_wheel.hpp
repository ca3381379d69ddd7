// What the wheel of prizes holds and gives, and when it turns again. Its window only shows it.
#pragma once

#include "core/stored_value.hpp"
#include "store/pack_data.hpp"

namespace game {

struct PrizeWheel {
    static std::vector<ItemName> RareThings(std::size_t count); // different ones, to tempt him
    static StoreItems Fields();                                 // drawn anew; gold stands first
    static std::size_t Draw(const StoreItems& fields);          // the one that wins
    static void Give(const StoreItem& prize); // gold at once, all else by mail; whoever calls saves

    // A spin that he has earned and not turned yet: no kill takes it.
    static constexpr StoredValue<bool> kOwed{"WheelSpinOwed"};
};

// The hour from one spin to the next. It goes on whether the game runs or not.
struct SecretBoxTimer {
    static constexpr double waitingTime = 3600; // seconds
    static void OnStartTimer();
    static double totalTime();               // seconds left; 0: he may spin
    static std::string Text(double seconds); // "07m 05s"
};

} // namespace game
