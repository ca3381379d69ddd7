/*
 * Carries an order from the request to the blow, over as many frames as the walk takes. AttackOne
 * and MiningOne only raise a flag; while one is up, OnUpdate runs Obey, which picks a target
 * through AutoTarget and then walks or strikes. Strike lowers the flags and forgets the target, so
 * a further blow needs a further order. Pointing only notes whom to follow or where to go: without
 * an order nobody is sent there. Place() reads character without a check, so FindMainCharacter has
 * to succeed before it is called.
 */
#include "rpglayer/control/player_character_auto_one_attack.hpp"

#include "characters/resource_controller.hpp"
#include "core/the_hero.hpp"
#include "hud/status.hpp"
#include "rpglayer/character/character_system.hpp"
#include "rpglayer/character/damage_manager.hpp"
#include "rpglayer/skills/character_skill.hpp"
#include "rpglayer/slots/player_manager_db.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/input/input.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"

#include <algorithm>

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(PlayerCharacterAutoOneAttack)

static void Mark(const Object& thing, bool state) {
    if (auto* marker = thing.Get<ResourceController>())
        marker->Marked(state);
}

// --- orders

void PlayerCharacterAutoOneAttack::AttackOne() {
    // The two orders exclude each other, and the later one wins; the flag also decides which tags
    // AutoTarget searches.
    flagAttack = true;
    flagMining = false;
}
void PlayerCharacterAutoOneAttack::MiningOne() {
    flagMining = true;
    flagAttack = false;
}
void PlayerCharacterAutoOneAttack::AttackStop() {
    flagAttack = flagMining = false;
    objectFollowing = ObjectTarget = nullptr;
}

void PlayerCharacterAutoOneAttack::Pointing(bool indicated, Vec2 place) {
    constexpr float sight = 10000;
    const Camera* camera = Camera::Main();
    if (!camera || !character)
        return;
    const auto ray = camera->ScreenRay(place);
    const auto hit = CastRay(ray.from, ray.direction, sight);
    if (!hit)
        return;
    Object* pointed = hit->collider->object;
    // Cleared before the test, so pointing at the ground or at the character himself ends the
    // following.
    objectFollowing = nullptr;
    if (pointed != character && pointed->Get<DamageManager>()) {
        objectFollowing = pointed;
        return;
    }
    if (indicated && Indicator)
        Destroy(&Instantiate(*Indicator, hit->point, Indicator->transform.Rotation()), 3);
    positionTarget = {hit->point.x, Place().y, hit->point.z};
}

void PlayerCharacterAutoOneAttack::standaloneController() {
    if (character && Input::Button("Fire2"))
        if (auto* skill = character->Get<CharacterSkillBase>())
            skill->DeployWithAttacking();
}

// --- each frame

void PlayerCharacterAutoOneAttack::FindMainCharacter() {
    if (character)
        return;
    Object* player = FindPlayer(false);
    // A player without a CharacterSystem doesn't count; the hero takes his place.
    character = player && player->Get<CharacterSystem>() ? player : TheHero::object.Get();
    if (!character)
        return;
    playerMovementController = character->Get<PlayerMovementController>();
    positionTarget = Place();
}

void PlayerCharacterAutoOneAttack::OnStart() {
    if (const Object* canvas = FindObject("Canvas"))
        uiStatus = canvas->Get<Status>();
    if (Indicator_Attack)
        attack_indicator = Instantiate(*Indicator_Attack, Vec3(0), Indicator_Attack->transform.Rotation());
    FindMainCharacter();
    if (!character)
        return;
    // A character set beforehand makes FindMainCharacter return early, so his place and movement
    // controller are taken here.
    positionTarget = Place();
    playerMovementController = character->Get<PlayerMovementController>();
}

void PlayerCharacterAutoOneAttack::OnUpdate() {
    FindMainCharacter();
    if (!character)
        return;
    ShowFollowed();
    if (objectFollowing) {
        const Vec3 place = objectFollowing->transform.Position();
        positionTarget = {place.x, Place().y, place.z};
    }
    if (flagAttack || flagMining)
        Obey();
    MarkTarget();
}

void PlayerCharacterAutoOneAttack::ShowFollowed() {
    if (!attack_indicator)
        return;
    if (auto* picture = attack_indicator->Get<Renderer>())
        picture->SetEnabled(bool(objectFollowing));
    if (objectFollowing)
        attack_indicator->transform.SetPosition(objectFollowing->transform.Position() + kUp * 0.1f);
}

// One step of an order. With a target 4 metres away he is sent towards it each frame; at 2 metres
// or less he stops and strikes, which ends the order. If AutoTarget finds nothing, something
// pointed at earlier is still followed, and without that he strikes at once. Out of reach and
// without a movement controller, the order simply stays open.
void PlayerCharacterAutoOneAttack::Obey() {
    constexpr float reach = 2;
    AutoTarget();
    if (objectFollowing && glm::distance(Place(), positionTarget) <= reach) {
        if (playerMovementController)
            playerMovementController->Stop();
        Strike();
    } else if (objectFollowing && playerMovementController) {
        playerMovementController->MoveTo(positionTarget, 0.5f);
    } else if (!ObjectTarget) {
        Strike(); // at nothing
    }
}

void PlayerCharacterAutoOneAttack::Strike() {
    if (auto* animator = character->Get<Animator>())
        animator->SetTrigger("Attack1Trigger");
    // Comes even when there is no animator, so an order can't stay open after its blow.
    AttackStop();
}

// --- targets

Object* PlayerCharacterAutoOneAttack::Nearest(const std::vector<std::string>& tags) const {
    // The limit shrinks with each find. Starting at 5, a thing at 4 is taken, one at 4.5 is passed
    // over and one at 2 replaces the first. Of two equally far, the later one wins. Nothing within
    // the limit gives null.
    float shortest = std::max(DistanceMoveTo, DistanceAttack);
    Object* nearest = nullptr;
    for (const std::string& tag : tags)
        for (Object* thing : FindTagged(tag)) {
            // Done before the distance is tested, so things that have moved out of range lose
            // their mark as well.
            Mark(*thing, false);
            const float distance = glm::distance(thing->transform.Position(), Place());
            if (distance > shortest)
                continue;
            shortest = distance;
            nearest = thing;
        }
    return nearest;
}

// In reach it is struck, else followed.
void PlayerCharacterAutoOneAttack::AutoTarget() {
    // Set on every call. With the default DistanceMoveTo of 5 the search range stays 5, and this
    // only decides how near a target must be for the character to turn to it.
    DistanceAttack = 3;
    // A target too far off is dropped first, so the same call can already choose another.
    if (ObjectTarget && glm::distance(ObjectTarget->transform.Position(), Place()) > DistanceMoveTo)
        objectFollowing = ObjectTarget = nullptr;
    if (!ObjectTarget)
        ObjectTarget = Nearest(flagMining ? TargetMiningTag : TargetTag);
    if (!ObjectTarget)
        return;
    positionTarget = ObjectTarget->transform.Position();
    if (uiStatus)
        uiStatus->enemyCurrent = ObjectTarget;
    Mark(*ObjectTarget, true);
    objectFollowing = ObjectTarget;
    const Vec3 way = positionTarget - Place();
    // Directly above or below the target there is no level direction to face, so he keeps his own.
    if (glm::length(way) <= DistanceAttack && glm::length(Vec2(way.x, way.z)) > 0.01f)
        character->transform.SetForward({way.x, 0, way.z});
}

void PlayerCharacterAutoOneAttack::MarkNearest(const std::vector<std::string>& tags) {
    if (const Object* nearest = Nearest(tags))
        Mark(*nearest, true);
}

// With no target chosen and no order given, the nearest thing of each kind is marked. Nearest
// clears the old marks of its tags first, so a mark moves on as the character walks.
void PlayerCharacterAutoOneAttack::MarkTarget() {
    if (ObjectTarget)
        return;
    if (!flagAttack)
        MarkNearest(TargetTag);
    if (!flagMining)
        MarkNearest(TargetMiningTag);
}

} // namespace game::rpg
