#pragma once

namespace game {

// When the player is asked to rate the game in the app store: seldom, and at last no more.
struct RateGame {
    static bool Due(int level); // of the hero
    static void Decline(int level);
    static void Agree();
};

} // namespace game
