#pragma once

#include "runtime/scene/ref.hpp"

#include <map>
#include <string>
#include <vector>

namespace rt {
struct DateTime;
}

namespace game {

// Waves of the bunker's radio, by their place in the stored text.
enum class RadioWave { Trader = 1, Adventure, Humanitarian, CarAccident, PlaneCrash, BunkerPassword, Raider };

// Small things that other parts of the game leave with the hub; most last for one run of the program.
class RunNotes {
public:
    static inline rt::Ref<RunNotes> Instance; // a part of the hub

    RunNotes();
    virtual ~RunNotes();

    // The crafting window as the player left it.
    std::map<int, int> openCraftCategories;
    int selectCraftBlueprint = -1;
    float positionYCraftScroll = 1; // at the top

    int CollectDeadsData = 1; // deaths are noted while it is 1
    void SetDeadTime(const rt::DateTime& time);
    int GetDiedStraight(int minute) const; // deaths in the last minutes; a single one always counts
    void StopCollectData();

    static void RadioMsg(RadioWave wave, int send); // above 0: a message waits on that wave
    static std::string GetRadioMsg();               // seven "0" or "1"

private:
    std::vector<rt::DateTime> deadTime;
};

} // namespace game
