// What a step of the story still takes, and what the hero can do for it now.
#pragma once

#include "quests/guide/reckoning.hpp"
#include "quests/story/mia_quest.hpp"

namespace game {

class IInteractable;

// One that he has found or bought serves as well as one that he makes for it: he only has to carry it.
bool TakesHisOwn(const MiaQuest& step);
Reckoning Reckon(const MiaQuest& step, Looks looks = Looks::InStoresToo);
// All that has to be found yet, down to what grows or lies about: for two ropes, six fibres.
Needs StillNeeded(const MiaQuest& step, Looks looks = Looks::InStoresToo);
Needs StoredFor(const MiaQuest& step); // what he has for it, but not with him
struct Stores {
    Needs lacking, stored;
    std::vector<Kept> taken; // the latter, by who keeps it
};
Stores Split(const Needs& wanted); // into what he has nowhere and what he has, but not with him
// Where he fetches all that. None: he lacks some of it, or has it with him.
std::optional<QuestLocation> KeptAt(const Needs& wanted);

Needs MaterialsFor(const MiaQuest& step); // of what he is to make, whether he has them or not

// What the player should make by hand now; none: the step asks for nothing that is made so.
const CraftingBlueprint* RecipeFor(const MiaQuest& step);
// Before that, what it takes and is itself made by hand: ropes for a bag.
const CraftingBlueprint* FirstByHand(const CraftingBlueprint* recipe);

// The station that makes something for the step and still lies in the bag. None: it stands, or has to be
// made.
std::optional<ItemName> ToPlace(const MiaQuest& step);
// The station that makes something for the step, but neither stands at home nor lies in the bag. The old one
// there is broken too, and he lacks what its repair takes.
std::optional<ItemName> MissingStation(const MiaQuest& step);

Needs ForRepair(int id); // what the repair takes that has this _ID; nothing for 0

// What the radio at home still takes. Away from home as he saw it last.
Needs RadioParts();

// What a station has to make next out of what he carries; none: all is made by hand, or something is lacking.
struct StationWork {
    ItemName item = kNoItem, station = kNoItem; // the latter as furniture
    std::uint32_t count = 0;
};
std::optional<StationWork> NextAtStation(const MiaQuest& step);

// A tree or rock is asked for, and he has nothing to strike it with.
bool LacksTool(const MiaQuest& step);
Needs ToolInBox(MiaQuestCheckItems kind); // The best such tool in his boxes at home: he needn't make one.

// Whether it is worth gathering for that step.
bool Serves(const MiaQuest& step, const Needs& needs, const IInteractable& thing);

// All is found in boxes, except brains: only great creatures carry them.
bool LiesInBoxes(const Needs& lacking);

} // namespace game
