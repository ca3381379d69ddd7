// Where the hero is, and how he came there.
#pragma once

#include "core/game_scenes.hpp"
#include "core/stored_value.hpp"

namespace game {

// On the map: where he is, the same as older versions kept it, and, while he is on his way, what he has left.
inline constexpr StoredValue<std::string> kLocName{"LocName", "Home"};
inline constexpr StoredValue<std::string> kLocNameForeDie{"LocNameForeDie", "Home"};
inline constexpr StoredValue<std::string> kLockNameWhereRun{"LockNameWhereRun"};
inline constexpr StoredValue<std::string> kLocNameLocalizeKey{"LocNameLocalizeKey"}; // its name's term

// The scene that is being loaded.
inline constexpr StoredValue<std::string> kNameNextScene{"NameNextScene", GameScenes::map};

inline constexpr StoredValue<std::string> kNairborRoda{"NairborRoda"}; // the neighbour last travelled to
inline constexpr StoredValue<bool> kWeDrive{"WeDrive"};                // his last way, not walked or run
// 1: has seen the place of a bunker. That the key is there says that he has been in it.
inline constexpr StoredValue<int> kArrivaledToBunker{"ArrivaledToBunker"};
inline constexpr StoredValue<bool> kBunkerEnter{"BunkerEnter"}; // he came through the door of a bunker
inline constexpr StoredValue<bool> kTurnPortalFxOn{"Turn_Portal_FX_On"}; // he came through a portal
inline constexpr StoredValue<bool> kShowMessageWithLadder{"ShowMessageWithLadder"}; // he left by a ladder

inline constexpr const char* kLastLeft = "sysString"; // when he last left a place, or the game

// The chemical laboratory goes on where he left it.
inline constexpr StoredValue<bool> kContinueChimLab{"ContinueChimLab"};
inline constexpr StoredValue<std::string> kChimLabFloor{"ChimLabFloor"};

} // namespace game
