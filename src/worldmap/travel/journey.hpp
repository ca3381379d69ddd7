// A way over the map of the world, from one place to another, in real time. Needs no screen.
#pragma once

#include "runtime/math/math.hpp"
#include "runtime/scene/kind.hpp"

#include <boost/describe/enum.hpp>
#include <optional>
#include <string>

namespace game {

enum class Travel { Walk, Run, Drive };
BOOST_DESCRIBE_ENUM(Travel, Walk, Run, Drive)

// What it takes to get to a place.
struct Fare {
    int energy = 0, fuel = 0;           // of a run and of a drive; a walk is free
    float walk = 0, run = 0, drive = 0; // seconds
    float Seconds(Travel by) const { return by == Travel::Walk ? walk : by == Travel::Run ? run : drive; }
};

struct Journey {
    std::string destination; // "LocName" of the place
    Travel by = Travel::Walk;
    rt::Vec3 departure{0}, target{0}; // on the map
    float seconds = 0, elapsed = 0;   // of the whole way

    int price = 0;         // energy or fuel, paid when he set out, or began to run
    bool runsRest = false; // of a walk, from `departure` on

    bool Step(float dt); // true: he is there
    rt::Vec3 Place() const;
    float Left() const { return seconds - elapsed; }
    void RunTheRest(const Fare& rest); // from where he is

    // Kept from the departure on, so that it goes on while the game is closed and arrives whatever happens.
    void Store() const;
    static std::optional<Journey> Stored(); // with the time that has passed since; `seconds` is not kept,
                                            // `price` only of the rest of a walk
    static bool UnderWay();
    static void Forget(); // he has arrived
};

std::string ConvertToTime(float seconds); // how long a way takes; 119.6 is "02:00"

} // namespace game
