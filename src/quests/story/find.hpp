// What a step of the story is about when it lies in a box: nobody takes it along, Mia hears of it when the
// player has looked into that box while the step runs.
#pragma once

namespace rt {
class Object;
}

namespace game {

bool HasFound(int step);
rt::Object* BoxOfFind(int step);   // in this place
rt::Object* StillToFind(int step); // the same; none when he has found it

} // namespace game
