// A thing that the story asks for, and that he had already: it lies on his body, in a box, or on a vehicle of
// his. He fetches it instead of making another.
#pragma once

#include "quests/story/mia_quest.hpp"

#include <optional>

namespace rt {
class Object;
}

namespace game {

struct LeftThing {
    ItemName item = kNoItem;
    rt::Object* here = nullptr; // what it lies in; none: in another place
    QuestLocation place;
    std::string name; // of that place
};
// Only of a row of "first"; none too when it lies ready in his boxes at home.
std::optional<LeftThing> FindLeft(const MiaQuest& step);

bool RidesAlong(ItemName item); // on what he came with

} // namespace game
