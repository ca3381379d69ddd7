// Finds in this place what the story needs next. Each function returns the nearest such thing to which a way
// leads, unless it says otherwise, and none when there is none.
#pragma once

#include "inventory/item_window.hpp"
#include "quests/guide/still_needed.hpp"

namespace game::Nearby {

// The thing under the star. The star stays there as long as nothing else is clearly nearer.
inline rt::Ref<rt::Object> led;

// --- ways
rt::Object* Nearest(std::vector<rt::Object*> things);   // The way on foot counts.
rt::Object* Nearer(rt::Object* one, rt::Object* other); // Either may be none.
// The exit to that scene, even if its door is still locked. Without one it is the nearest exit to the map.
// Who reaches none is led to the door that fell shut behind him.
rt::Object* WayOut(std::string_view scene = {});
rt::Object* WayDown(MiaQuestType floor);       // The stairs that lead down from that floor of a bunker.
rt::Object* PortalTo(const rt::Object& thing); // The first one on the way to another floor, if it lies there.

// --- things and boxes
// Something to pick up, fell or break for the step, or a box that he has looked into and that holds it.
rt::Object* Gathered(const MiaQuest& step, const Needs& needs);
bool AllGrows(const MiaQuest& step, const Needs& needs); // Nothing of it has to be searched for in boxes.
rt::Object* Unsearched(const std::string& name = ""); // A box he hasn't looked into, or the one of that name.
rt::Object* Holding(const Needs& needs); // A box or body that holds one of them, searched or not.
std::vector<rt::Object*> AllHolding(const Needs& needs); // All such boxes, also those behind doors.
rt::Object* HisWith(const Needs& needs); // A box, station or vehicle that keeps one of them for him.
rt::Object* KeeperOf(const std::vector<Kept>& some); // The nearest of those that stand here.

// --- infected
std::vector<rt::Object*> Living(const char* kind = nullptr); // All of that name, also those behind doors.
// The nearest of those who are after him, else of all: he wakes nobody with others at his heels.
rt::Object* Hunted(const char* kind = nullptr);
rt::Object* Carrying(const Needs& needs); // One whose kind always has one of these things.

// --- what bars the way
// A car that blows up when it is touched, and so opens the way to one of those things.
rt::Object* WiredCar(const std::vector<rt::Object*>& behind);
// The wall to that thing which he can tear down with the least noise. Without one it is the thing itself.
rt::Object& OnTheWayTo(rt::Object& thing);
// A door that shuts him off from what lies behind it. `withItsCard`: he can open it now.
rt::Object* ShutDoor(bool withItsCard);
rt::Object* SeenCard();      // A box that he has looked into and that holds the card for such a door.
rt::Object* DoorBehindHim(); // The door that fell shut when he had come through.
// One that has fallen shut between him and these, or a box that he hasn't searched.
rt::Object* DoorBeforeHim(std::vector<rt::Object*> behind);
rt::Object* Keypad(); // The keypad or terminal of a door that is still shut.

// --- things that he uses
rt::Object* Opens(ItemWindow window);              // The thing whose window this is.
rt::Object* Unassembled(std::string_view machine); // A machine that lacks parts, by its blueprint's name.
rt::Object* Station(ItemName product);             // A station that makes it; one that works comes first.
rt::Object* Begun(ItemName product);               // Of several the one in which most lies for it, or none.
rt::Object* BrokenStation();
rt::Object* InWork(); // A station that is making something for him.

} // namespace game::Nearby
