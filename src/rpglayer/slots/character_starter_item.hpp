#pragma once

#include "runtime/scene/world.hpp"

namespace game::rpg {

// What a new character begins with.
class CharacterStarterItem : public rt::Component {
public:
    bool Active = true;
    std::vector<int> StarterItem;

    void Setting(); // in place of all that he has
    void OnStart() override;
    DESCRIBE(CharacterStarterItem, (rt::Component), Active, StarterItem)
};

} // namespace game::rpg
