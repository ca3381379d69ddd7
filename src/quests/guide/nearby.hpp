// Where in this place the story's next thing is: the nearest of its kind to which a way leads, or none.
#pragma once

#include "inventory/item_window.hpp"
#include "quests/guide/still_needed.hpp"

namespace game::Nearby {

inline rt::Ref<rt::Object> led; // where the star stands: it stays as long as nothing is clearly nearer

rt::Object* Nearest(std::vector<rt::Object*> things); // of those, on foot
// The exit to that scene, though its door may be locked yet; else one that can be reached.
rt::Object* WayOut(std::string_view scene = {});
// Something to gather, or a box that he has looked into and that holds it.
rt::Object* Gathered(const MiaQuest& step, const Needs& needs);
bool AllGrows(const MiaQuest& step, const Needs& needs);     // here, or lies about; else boxes hold the rest
rt::Object* Nearer(rt::Object* one, rt::Object* other);      // to the hero; either may be none
std::vector<rt::Object*> Living(const char* kind = nullptr); // infected of that name, also behind doors
rt::Object* Hunted(const char* kind = nullptr);
rt::Object* Unsearched(const std::string& name = ""); // a box: that one, or any he hasn't looked into
rt::Object* Holding(const Needs& needs);              // a box or body with one of them in it, searched or not
rt::Object* HisWith(const Needs& needs);              // something that keeps one of them for him
rt::Object* Carrying(const Needs& needs);             // a living infected who always has one of them
std::vector<rt::Object*> AllHolding(const Needs& needs); // boxes with one of them, also behind doors
// It bars the way to one of those things, and opens it by blowing up.
rt::Object* WiredCar(const std::vector<rt::Object*>& behind);
// What he can tear down between him and that thing, the quietest first; when nothing is, the thing itself.
rt::Object& OnTheWayTo(rt::Object& thing);
rt::Object* ShutDoor(bool withItsCard);  // with him on one side, and behind it what he can't reach yet
rt::Object* SeenCard();                  // a box that he has looked into, with the card for such a door
rt::Object* DoorBehindHim();             // that fell shut when he had come through
rt::Object* Keypad();                    // or terminal, of a door that is shut
rt::Object* WayDown(MiaQuestType floor); // from that floor of a bunker; none while something bars it
rt::Object* Opens(ItemWindow window);    // the thing that this window belongs to
rt::Object* Unassembled(std::string_view machine); // that lacks parts; by its blueprint's name
rt::Object* Station(ItemName product);             // that makes it
rt::Object* BrokenStation();
rt::Object* InWork(); // a station where something is being made

} // namespace game::Nearby
