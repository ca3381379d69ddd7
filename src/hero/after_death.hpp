// What a death costs the player, and the two ways back from it. Works without a screen: the HUD shows it and
// passes presses on.
#pragma once

#include "runtime/math/math.hpp"
#include "runtime/scene/signal.hpp"

#include <string>

namespace game::AfterDeath {

inline rt::Signal<const std::string&> Saved; // how long he lived: "1 d 2 h 3 m 5 s"
inline rt::Signal<> Choose;                  // a way back; some seconds after the death
inline rt::Signal<> DroneCalled;             // he will be revived on the spot
inline rt::Signal<> Revived;                 // there he stands again
inline rt::Signal<> GoingHome;               // with nothing; the scene changes next

void Save(); // he carries nothing any more: his corpse holds it

// On the spot, with all he carried: sends the drone, which starts that far from him and uses up a reanimator
// when it wakes him.
// False: it does not come. Without a reanimator the store opens where they are sold.
bool CallDrone(rt::Vec3 from);
void GoHome(); // with nothing

} // namespace game::AfterDeath
