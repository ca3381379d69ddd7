/*
 * Publishes the player's object when it starts and answers who is to be driven or watched. Both
 * searches look through the same two components in opposite order, and both may return null.
 */
#include "rpglayer/slots/player_manager_db.hpp"

#include "core/the_hero.hpp"
#include "rpglayer/character/character_system.hpp"
#include "rpglayer/screens/player_character_ui.hpp"
#include "rpglayer/slots/player_save.hpp"

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(PlayerManagerDB)
REGISTER_COMPONENT(PlayerInstance)

void PlayerManagerDB::OnStart() {
    // Shared beyond this component: whoever reads TheHero gets this object from now on.
    TheHero::object = object;
    character = object->Get<CharacterSystem>();
    playerSave = object->Get<PlayerSave>();
    characterUI = object->Get<PlayerCharacterUI>();
    if (characterUI)
        characterUI->Active = true;
}

void PlayerInstance::OnStart() {
    character = object->Get<CharacterSystem>();
}

Object* FindPlayer(bool playerOnly) {
    if (const auto* player = FindFirst<PlayerManagerDB>())
        return player->object;
    const auto* instance = playerOnly ? nullptr : FindFirst<PlayerInstance>();
    return instance ? instance->object : nullptr;
}

Object* FindWatched(bool playerOnly) {
    const auto* instance = playerOnly ? nullptr : FindFirst<PlayerInstance>();
    // The instance has been ruled out by now, so only the player is left to ask for.
    return instance ? instance->object : FindPlayer(true);
}

} // namespace game::rpg
