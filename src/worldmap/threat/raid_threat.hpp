#pragma once

#include <string>

namespace game {

// Whoever breaks into a house for the first time is threatened when the map of the world next opens: some
// hours later its people strike at his home, unless he pays them off. He finds the damage when he comes home.
struct RaidThreat {
    static bool Looms(const std::string& neighbour); // the next blow at his walls provokes him
    static void Provoke(const std::string& neighbour);
    static void Forget(const std::string& neighbour); // he has moved away // "": the raiders' target
    static bool TakeNews();                           // true once for each house that threatens
    static void Begin();                              // in 1 to 24 hours; in place of a former one
    static bool Pending();
    static float SecondsLeft(); // until they have come at the latest
    // He has not said yet whether he pays: the game was closed before, or he had too little gold and has
    // enough now.
    static bool AwaitsAnswer();
    static void LetThemCome(int price); // he won't pay that, or can't yet
    static bool BuyOff(int price);      // false: he has not enough gold
};

} // namespace game
