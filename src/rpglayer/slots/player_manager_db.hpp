#pragma once

#include "runtime/scene/world.hpp"

namespace game::rpg {

class CharacterSystem;
class PlayerSave;
class PlayerCharacterUI;

// Marks the player's character; there is one at most.
class PlayerManagerDB : public rt::Component {
public:
    rt::Ref<rt::Object> Player; // its own object
    rt::Ref<CharacterSystem> character;
    rt::Ref<PlayerSave> playerSave;
    rt::Ref<PlayerCharacterUI> characterUI;

    void OnCreate() override { Player = object; }
    void OnStart() override;
    DESCRIBE(PlayerManagerDB, (rt::Component))
};

// Marks a character that the controls may drive when there is no player.
class PlayerInstance : public rt::Component {
public:
    rt::Ref<CharacterSystem> character;

    void OnStart() override;
    DESCRIBE(PlayerInstance, (rt::Component))
};

// Whom controls drive; none yet. `playerOnly`: a mere PlayerInstance won't do.
rt::Object* FindPlayer(bool playerOnly);
// Whom cameras follow: they prefer a PlayerInstance, unless `playerOnly`.
rt::Object* FindWatched(bool playerOnly);

} // namespace game::rpg
