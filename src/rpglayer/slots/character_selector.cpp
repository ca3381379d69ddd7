/*
 * Brings the chosen character from the choosing scene into the game. StartThisCharacter keeps the
 * selector alive across scenes and announces the choice. Spawning does its work only where a
 * spawner exists: it notes the choice, lets the spawner make the player, and then removes the
 * selector.
 */
#include "rpglayer/slots/character_selector.hpp"

#include "core/stored_value.hpp"
#include "rpglayer/character/character_status.hpp"
#include "rpglayer/screens/captions.hpp"
#include "rpglayer/screens/on_screen.hpp"
#include "rpglayer/slots/character_starter_item.hpp"
#include "rpglayer/slots/db_game_manager.hpp"
#include "rpglayer/slots/player_manager_db.hpp"
#include "rpglayer/slots/player_save.hpp"
#include "rpglayer/world/black_fade.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/text/log.hpp"

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(CharacterSpawner)
REGISTER_COMPONENT(CharacterSelector)

static constexpr StoredValue<std::string> kResetEveryRound{"ResetEveryRound"};

Object* CharacterSpawner::Spawn(Object* CharacterSlected) {
    if (!CharacterSlected || FindFirst<PlayerManagerDB>())
        return nullptr;
    const std::string reset = kResetEveryRound.Get();
    const std::string last = kPlayedLast.Get();
    Object& player = Instantiate(*CharacterSlected, object->transform.Position(), FromYaw(0));
    Log::Info("Spawn {}", player.Name());
    player.GetOrAdd<PlayerManagerDB>();
    // The save is passed over only when each round begins anew and nobody is noted as played last.
    auto* save = reset != "True" || !last.empty() ? player.Get<PlayerSave>() : nullptr;
    // The gifts go off only if a save was really loaded, as their Setting would empty the
    // inventory of a returning character.
    if (save && save->Load())
        if (auto* gifts = player.Get<CharacterStarterItem>())
            gifts->Active = false; // he has had them
    return &player;
}

void CharacterSelector::StartThisCharacter() {
    if (auto* fade = FindFirst<BlackFade>())
        fade->Fade(1, 0);
    // Before Chosen, whose listeners may change the scene at once.
    KeepAcrossScenes(*object);
    Chosen();
}

void CharacterSelector::Spawning() {
    auto* spawner = FindFirst<CharacterSpawner>();
    if (!spawner)
        return;
    if (auto* game = FindFirst<DBGameManager>())
        game->PlayCharacter = CharacterSlected;
    // Spawn reads this value and kPlayedLast. This one must be written before it, the other only
    // after, or a first round would look like a later one.
    kResetEveryRound.Set(ResetEveryRound ? "True" : "False");
    if (const Object* player = spawner->Spawn(CharacterSlected.Get()))
        if (const auto* status = player->Get<CharacterStatus>())
            kPlayedLast.Set(status->Name);
    Destroy(object);
}

void CharacterSelector::OnGui() {
    const Camera* camera = Active ? Camera::Main() : nullptr;
    const Vec3 place = object->transform.Position();
    // A point behind the camera has no sensible place on the screen.
    if (!camera || IsBehind(*camera, place))
        return;
    skin.Apply();
    const Vec2 at = OnScreen(*camera, place);
    if (Gui::Button({at.x - 75, at.y, 200, 50}, Caption(Text)))
        StartThisCharacter();
}

} // namespace game::rpg
