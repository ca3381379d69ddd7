// What is kept of the first steps.
#pragma once

#include "core/stored_value.hpp"

namespace game {

inline constexpr StoredValue<bool> kTutorial{"Tutorial"};                 // they have been begun
inline constexpr StoredValue<bool> kFirstStart{"firstStartKey", true};    // he has neither moved nor answered
inline constexpr StoredValue<bool> kHasMoved{"ClickEvent"};               // reported
inline constexpr StoredValue<bool> kResponseReceived{"responseReceived"}; // whether he wants to be taught
inline constexpr StoredValue<bool> kTutorialAccept{"tutorialAccept"};     // he does
inline constexpr StoredValue<int> kKilledZomby{"killedZomby", 0, 0, 1'000'000};
inline constexpr StoredValue<int> kCountMob{"countMobKey", 0, 0, 1'000'000}; // shown by cut scenes
inline constexpr StoredValue<bool> kCutScene2{"cutScene2Key"}, kCutScene3{"cutScene3Key"}; // seen
inline constexpr const char* kTutorialPlace = "tutorialPlace"; // where the last door opened to him

} // namespace game
