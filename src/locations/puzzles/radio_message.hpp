#pragma once

#include <array>
#include <string>

namespace game {

// Words that look alike on a terminal; one of them is the password of the day, told over the radio.
inline constexpr std::array<const char*, 32> kPasswords{
    "Bunker",   "Warning",  "Password", "Zombie",   "Mutants",  "Weapon",  "Research", "Prizoner",
    "Scramble", "Noggin",   "Silence",  "Darkness", "Assassin", "Murder",  "Devourer", "Priority",
    "Routine",  "Negative", "Blueleg",  "Cocker",   "Charlie",  "Contact", "Society",  "Chicken",
    "Antidote", "Eclipse",  "Redleg",   "Shithook", "Zoomie",   "Medevac", "Firebird", "Yellow"};

struct RadioMessage {
    static std::string GenereteKeyword(); // of the present day; drawn when first asked for
    static void ClearGeneretedKeyword();
};

} // namespace game
