// What a step of the story is about when it lies in a box: nobody takes it along, Mia hears of it when the
// player has looked into that box while the step runs.
#pragma once

namespace rt {
class Object;
}

namespace game {

bool HasFound(int step);
rt::Object* StillToFind(int step); // the box in this place; none when it has been found

} // namespace game
