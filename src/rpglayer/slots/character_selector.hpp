#pragma once

#include "rpglayer/screens/style_manager.hpp"

namespace game::rpg {

// Creates the player where it stands.
class CharacterSpawner : public rt::Component {
public:
    rt::Object* Spawn(rt::Object* CharacterSlected); // none while there is a player
    DESCRIBE(CharacterSpawner, (rt::Component))
};

// Carries the chosen character into the place of the game. It must be a root of its scene.
class CharacterSelector : public rt::Component {
public:
    static inline rt::Signal<> Chosen; // the game may begin

    bool Active = true; // shows its button
    InterfaceSkin skin;
    rt::Ref<rt::Object> CharacterSlected;
    std::string Text = "Name", SceneNameStart = "Setting";
    bool ResetEveryRound = false;

    void StartThisCharacter();
    void Spawning();

    void OnGui() override;
    DESCRIBE(CharacterSelector, (rt::Component), Active, skin, CharacterSlected, Text, SceneNameStart,
             ResetEveryRound)
};

} // namespace game::rpg
