#pragma once

#include "runtime/scene/world.hpp"

namespace game::rpg {

// One of the things by chance, tossed up where the object stands; an empty place among them yields nothing.
void DropItem(const std::vector<rt::Ref<rt::Object>>& items, const rt::Object& from, float lifeTime);

} // namespace game::rpg
