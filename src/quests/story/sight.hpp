// What she sends the hero to see in a place. Where none stands for a step, coming there is enough.
#pragma once

#include "runtime/scene/object.hpp"

namespace game {

rt::Object* StillToSee(int step); // none when he stands before it too

} // namespace game
