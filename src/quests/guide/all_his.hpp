// What is his, and where it lies: the one answer for all that the guide decides. What he has need not be
// found or made once more, only fetched.
#pragma once

#include "core/item_name.hpp"
#include "quests/quest_location.hpp"
#include "runtime/scene/object.hpp"

#include <map>
#include <vector>

namespace game {

class BoxTrigger;

using Needs = std::map<ItemName, std::uint32_t>; // how many of each

enum class Keeper {
    Bag,
    Mail,
    Box, // that he has looked into, at home or in the house of the raiders' tip
    Station,
    Cargo,     // of a vehicle of his
    Body,      // where he died
    Laboratory // elsewhere: what he has laid into it stays for what the story has him make there
};
struct Kept {
    Keeper keeper = Keeper::Bag;
    QuestLocation place{};      // none: he has it with him
    rt::Ref<rt::Object> here{}; // what it lies in; none: it lies elsewhere
    Needs ready{};
    Needs coming{}; // is being made
    Needs unseen{}; // that, and what has been made: it counts as made once he opens the station
    Needs laidIn{}; // beyond what that takes: it serves what is made there

    bool IsFarAway() const; // neither with him, nor here, nor at home
};
std::vector<Kept> AllHis();                                    // the nearest first
enum class Within { AllPlaces, Reach };                        // the latter: with him, here or at home
int CountHis(ItemName item, Within where = Within::AllPlaces); // that lie ready, but for his mailbox
// A box at home that he has looked into, or a sack on the ground there: it holds what he laid down.
bool KeepsHis(const BoxTrigger& box);
// What waits in his mailbox, also while his bag is full: there he reads so. It is asked only for what lies
// nowhere else: there may be much, and nobody wants to be sent to it all the time.
Kept InMail();

// While it lives, all is looked up only once. Nothing may change meanwhile.
class OneLook {
public:
    OneLook();
    ~OneLook();
    OneLook(const OneLook&) = delete;
    OneLook& operator=(const OneLook&) = delete;

private:
    bool first_;
};

extern const QuestLocation kHome;

} // namespace game
