// What lies, grows and lives in a place, and how long each of it keeps a player busy.
#pragma once

#include "app/ways_to_things.hpp"
#include "runtime/math/math.hpp"
#include "runtime/scene/ref.hpp"

namespace game {

class BoxTrigger;
class InteractionObject;
class LootCharacterController;

// Seconds of play, as measured with the hero at work. A blow includes its share of the next stone tool; on
// top comes what he eats and drinks, which lies on his way.
constexpr float kMetre = 1.25f / 3.6f, kBlow = 1.45f, kPickUp = 0.3f, kSearch = 2, kDecides = 1;
constexpr float kReads = 4, kLoads = 4, kDoorsOfAFloor = 120, kMeals = 1.05f;

// Something in a place that he can take, fell, break up or search, or somebody who carries things.
struct Thing {
    rt::Ref<InteractionObject> object;
    rt::Ref<LootCharacterController> creature;
    rt::Vec3 at;
    float seconds; // of work on it
    Amounts holds; // as far as one can tell before
};

using Creature = rt::Ref<LootCharacterController>;
bool Lives(const Creature& one);
std::vector<Creature> Living();
Amounts Expected(const BoxTrigger& box);
std::vector<Thing> ThingsHere();
Yield Survey();

} // namespace game
