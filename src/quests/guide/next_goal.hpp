// What the player should do now for the story: its step, or what that needs first. It is worked out once when
// something has changed; whoever shows the way or follows it reads it here.
#pragma once

#include "quests/guide/still_needed.hpp"
#include "runtime/scene/object.hpp"

namespace game {

// The place on the map of the world where the step goes on.
QuestLocation PlaceOf(const MiaQuest& step, const Needs& lacking);

struct NextGoal {
    static inline rt::Signal<> Changed;
    static const NextGoal& Now(); // Where no story is told it asks for nothing.

    MiaQuest step;                // The story's step, or what has to be done before it.
    std::string text;             // The line that he reads; "" when there is nothing to do.
    QuestLocation place;          // He goes there on the map of the world.
    QuestLocation emptied;        // What he lacks lies there too, but he has just searched it all.
    rt::Ref<rt::Object> thing;    // He goes to it, in this place.
    const char* button = nullptr; // He presses it, on the HUD.
    Needs lacking;                // He gathers that.
    Needs stored;                 // He has that already, but not with him.
    Needs forRepair;              // He lacks that for the repair of a station.
    const CraftingBlueprint* recipe = nullptr; // He makes that by hand now.

    // --- for the text alone
    enum class Says { Nothing, ThatSheCalls, ToFetch, ToReachLevel, ToPlace, WhereToGo, WhatToDo };
    Says begins = Says::Nothing;     // The text begins with that.
    bool seesIt = false;             // The thing at which he does it is in this place.
    int hoursToShare = 0;            // Till the raiders come for the share that he owes them.
    int alive = 0;                   // So many infected are still to be killed here.
    Needs missing;                   // He lacks that, and the beginning of the text doesn't count it.
    Needs askedByTrader;             // The trader has said that he wants that.
    ItemName furniture = kNoItem;    // He places it at home.
    ItemName firstMade = kNoItem;    // He makes this tool first, to gather the rest.
    bool keptAtHome = false;         // What is stored lies at home, not in this place.
    bool elsewhere = false;          // He has to travel for what he fetches or seeks.
    bool blowsUp = false;            // The thing to which he is led blows up.
    std::optional<StationWork> work; // A station has to make that before anything else.

    bool Asked() const { return step.status == MiaQuestStatus::Agree; }
    bool Wants(const IInteractable& one) const { return Asked() && Serves(step, lacking, one); }
};

} // namespace game
