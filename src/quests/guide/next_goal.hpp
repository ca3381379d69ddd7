// What the player should do now for the story: its step, or what that needs first. It is worked out once when
// something has changed; whoever shows the way or follows it reads it here.
#pragma once

#include "quests/guide/still_needed.hpp"
#include "runtime/scene/object.hpp"

namespace game {

// Where it goes on, on the map of the world.
QuestLocation PlaceOf(const MiaQuest& step, const Needs& lacking);

struct NextGoal {
    static inline rt::Signal<> Changed;
    static const NextGoal& Now(); // asks for nothing where no story is told

    MiaQuest step;
    std::string text;                          // with what is counted and what is lacking; "": nothing to do
    QuestLocation place;                       // on the map of the world
    QuestLocation emptied;                     // where he would else find what is lacking
    rt::Ref<rt::Object> thing;                 // to go to, in this place
    const char* button = nullptr;              // of the HUD, to press
    Needs lacking;                             // to be gathered
    Needs stored;                              // what lies ready for it, but not with him
    Needs forRepair;                           // of a station, beyond what he carries
    const CraftingBlueprint* recipe = nullptr; // to be made by hand now

    // For the text alone:
    enum class Says { Nothing, ThatSheCalls, ToFetch, ToReachLevel, ToPlace, WhereToGo, WhatToDo };
    Says begins = Says::Nothing;     // with that
    bool seesIt = false;             // what he is to do is done at a thing of this place
    int alive = 0;                   // so many are still to be killed here
    Needs missing;                   // of what is lacking, what the beginning doesn't count; and a tool
    Needs askedByTrader;             // once he has said it
    ItemName furniture = kNoItem;    // to be placed at home
    ItemName firstMade = kNoItem;    // a tool for what he gathers
    bool keptAtHome = false;         // what is stored, or else here
    bool elsewhere = false;          // he has to travel for what he fetches or seeks
    bool blowsUp = false;            // what he is led to
    std::optional<StationWork> work; // of a station, before anything else

    bool Asked() const { return step.status == MiaQuestStatus::Agree; }
    bool Wants(const IInteractable& one) const { return Asked() && Serves(step, lacking, one); }
};

} // namespace game
