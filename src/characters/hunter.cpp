#include "characters/hunter.hpp"

#include "characters/hunted.hpp"

#include <algorithm>

namespace game {

void Hunter::Count(bool hunts) {
    Hunted* hero = Hunted::Instance.Get();
    if (hero && std::exchange(counted_, hunts) != hunts) // a new place counts anew
        hero->HuntingEnemiesCount = std::max(0, hero->HuntingEnemiesCount + (hunts ? 1 : -1));
}

} // namespace game
