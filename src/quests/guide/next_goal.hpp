// What the player should do now for the story: its step, or what that needs first. It is worked out once when
// something has changed; whoever shows the way or follows it reads it here.
#pragma once

#include "quests/guide/still_needed.hpp"
#include "runtime/scene/object.hpp"

namespace game {

std::string Missing(const Needs& lacking); // ". Missing: Cloth 24"; "": nothing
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
    Needs stored;                              // what lies ready for it in his boxes and stations
    Needs forRepair;                           // of a station, beyond what he carries
    const CraftingBlueprint* recipe = nullptr; // to be made by hand now

    bool Asked() const { return step.status == MiaQuestStatus::Agree; }
    bool Wants(const IInteractable& one) const { return Asked() && Serves(step, lacking, one); }
};

} // namespace game
