/*
 * Leads a character on foot towards positionTarget and lets him strike whom he follows. Each
 * update settles that place in a fixed order: a tap, the keys, the place of whoever is followed,
 * then the AutoTarget hook, where a later one can override an earlier one. After that come the
 * blow if the target is in reach, the check for being stuck, and one step. The second controller
 * keeps this loop and fills in AutoTarget and GiveUp to choose enemies itself.
 */
#include "rpglayer/character/character_status.hpp"
#include "rpglayer/character/character_system.hpp"
#include "rpglayer/control/keyed_way.hpp"
#include "rpglayer/control/mouse_lock.hpp"
#include "rpglayer/control/touch_screen_val.hpp"
#include "rpglayer/screens/on_screen.hpp"
#include "rpglayer/slots/player_manager_db.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"

#include <algorithm>

namespace game::rpg {
using namespace rt;

// A tap on the ground walks there; a tap on somebody who can be hurt follows and strikes him.
class PlayerCharacterTopdownController : public Component {
public:
    Ref<CharacterSystem> character;
    Ref<Object> Indicator, Indicator_Attack; // shown where the ground was tapped; under whom is followed
    Vec3 positionTarget{0};
    Ref<Object> objectFollowing, attack_indicator;
    TouchScreenVal touchScreenMover;
    float speedMult = 0; // 1 from the first tap on

    void FindMainCharacter() {
        // Once a character is known this gives null and the method ends, so the call in each
        // update doesn't reset positionTarget.
        const Object* player = character ? nullptr : FindPlayer(false);
        if (!player)
            return;
        character = player->Get<CharacterSystem>();
        positionTarget = player->transform.Position();
    }

    // Needs a character: it reads him without a check, and OnUpdate returns earlier when there is
    // none.
    void Pointing(bool indicated, Vec3 position) {
        const Camera* camera = Camera::Main();
        if (!camera)
            return;
        const auto ray = camera->ScreenRay({position.x, position.y});
        const auto hit = CastRay(ray.from, ray.direction, 10000);
        if (!hit)
            return;
        Object* pointed = hit->collider->object;
        // A tap on the character himself counts as ground, so he can't follow himself.
        if (pointed != character->object && pointed->Get<DamageManager>()) {
            objectFollowing = pointed;
            return;
        }
        objectFollowing = nullptr;
        if (Indicator && indicated)
            Destroy(&Instantiate(*Indicator, hit->point, Indicator->transform.Rotation()), 3);
        positionTarget = {hit->point.x, Place().y, hit->point.z};
    }

    void OnStart() override {
        character = object->Get<CharacterSystem>();
        FindMainCharacter();
        if (character)
            positionTarget = Place();
        if (Indicator_Attack && !attack_indicator)
            attack_indicator =
                Instantiate(*Indicator_Attack, Vec3(0), Indicator_Attack->transform.Rotation());
    }

    void OnUpdate() override {
        FindMainCharacter();
        MouseLock::SetMouseLocked(false);
        if (!character)
            return;
        touchScreenMover.AreaTouch = {0, 0, Width(), Height()};
        // A position of zero means that there was no tap.
        if (const Vec2 tap = touchScreenMover.OnTouchPosition(); tap != Vec2(0)) {
            speedMult = 1;
            Pointing(true, {tap.x, tap.y, 1});
        }
        if (const Vec3 way = KeyedWay(); way != Vec3(0)) { // keys lead him step by step
            speedMult = 1;
            objectFollowing = nullptr;
            // The place is set anew, half a metre ahead, in each frame with a key held, so after
            // the release he has at most that much left to walk.
            positionTarget = Place() + glm::normalize(way) * 0.5f;
        }
        if (attack_indicator) {
            attack_indicator->SetActive(bool(objectFollowing));
            if (objectFollowing)
                attack_indicator->transform.SetPosition(objectFollowing->transform.Position() + kUp * 0.1f);
        }
        if (objectFollowing) {
            const Vec3 place = objectFollowing->transform.Position();
            // Renewed each frame because the target may move. Taking his own height keeps a
            // difference in height out of the reach test below.
            positionTarget = {place.x, Place().y, place.z};
        }
        AutoTarget();
        const auto* status = character->object->Get<CharacterStatus>();
        // Without a status the reach is 0, so he would have to stand exactly on the target's place
        // to strike.
        const float reach = status ? status->PrimaryWeaponDistance : 0;
        if (objectFollowing && glm::distance(positionTarget, Place()) <= reach) {
            character->Attack();
            // This step still heads for the target. Then his own place becomes the goal, so the
            // last step of the frame holds him there, and Blocked sees him as arrived and doesn't
            // count the fight as being stuck. objectFollowing stays, so the next frame aims at the
            // target again.
            Walk();
            positionTarget = Place();
        }
        // Ask only once a frame: each call replaces the place that the next one measures from.
        if (Blocked())
            GiveUp();
        Walk();
    }
    void OnEnable() override { // meanwhile others may have led him
        objectFollowing = nullptr;
        if (character)
            positionTarget = Place();
    }
    void OnDisable() override {
        // No update runs to hide the marker while this is disabled; the first one afterwards sets
        // it again.
        if (attack_indicator)
            attack_indicator->SetActive(false);
    }
    DESCRIBE(PlayerCharacterTopdownController, (Component), Indicator, Indicator_Attack, speedMult)

protected:
    virtual void AutoTarget() {}
    virtual void GiveUp() {
        // Making his own place the goal is what stops him, since Walk goes on being called.
        objectFollowing = nullptr;
        positionTarget = Place();
    }
    Vec3 Place() const { return character->object->transform.Position(); }
    bool Arrived() const { // hills don't count
        const Vec3 way = positionTarget - Place();
        return glm::length(Vec2(way.x, way.z)) <= 0.1f;
    }

private:
    // He runs on the spot, since a rock or a fence stands in his way; or a gate took him elsewhere.
    bool Blocked() {
        constexpr double patience = 0.7; // seconds
        const float moved = glm::distance(Place(), std::exchange(lastSeen_, Place()));
        // At 60 frames a second the limit is 0.3 / 60 = 0.005 metres a frame. Anything faster, or
        // having arrived, starts the wait afresh.
        if (Arrived() || moved > 0.3f * Time().delta)
            since_ = Time().now;
        // Being slow has to last 0.7 seconds, but a jump of 3 metres or more within one frame
        // counts at once, since the old goal then lies elsewhere.
        if (Time().now - since_ < patience && moved < 3)
            return false;
        // Without this a character who is still stuck would give up again in every following
        // frame.
        since_ = Time().now;
        return true;
    }
    Vec3 lastSeen_{0};
    double since_ = 0;

    void Walk() {
        const float speed = character->motor ? glm::length(character->motor->Velocity()) : 0;
        character->MoveToPosition(positionTarget, speedMult, speed);
    }
};
REGISTER_COMPONENT(PlayerCharacterTopdownController)

// Finds the nearest enemy by itself. Without one it goes back to where the last one was seen, and stays where
// a tap or a key led it.
class PlayerCharacterTopDownControllerAuto : public PlayerCharacterTopdownController {
public:
    Ref<Object> ObjectTarget;
    // Where he goes once he has arrived and follows nobody: the place of ObjectTarget, or the last
    // goal he was given.
    Vec3 positionTargetAtudo{0};
    float DistanceAttack = 2, DistanceMoveTo = 5, TurnSpeed = 10;

    DESCRIBE(PlayerCharacterTopDownControllerAuto, (PlayerCharacterTopdownController), DistanceMoveTo,
             TurnSpeed)

private:
    void GiveUp() override {
        PlayerCharacterTopdownController::GiveUp();
        // Otherwise AutoTarget, finding him arrived, would send him straight back towards the
        // place he couldn't reach.
        positionTargetAtudo = positionTarget;
        ObjectTarget = nullptr; // another may be nearer by now
    }

    void AutoTarget() override {
        // Read on each call, so a change of the weapon's distance counts at once; without a status
        // the last value stays.
        if (const auto* status = character->object->Get<CharacterStatus>())
            DistanceAttack = status->PrimaryWeaponDistance;
        if (ObjectTarget) {
            positionTargetAtudo = ObjectTarget->transform.Position();
            const float distance = glm::distance(Place(), positionTargetAtudo);
            // Strikes in passing, while a tap or a key leads him; whoever is followed is struck by
            // the base class instead.
            if (distance <= DistanceAttack && !objectFollowing) {
                TurnToTarget();
                character->Attack();
            }
            if (distance > DistanceMoveTo)
                ObjectTarget = nullptr;
        } else {
            // Remembers the ordered goal during the walk, so that on arrival the line below sends
            // him nowhere else.
            if (!Arrived())
                positionTargetAtudo = positionTarget;
            Search();
        }
        // An order comes first: a target already found doesn't draw him off until he has arrived.
        if (objectFollowing || !Arrived())
            return;
        positionTarget = positionTargetAtudo;
        if (ObjectTarget)
            objectFollowing = ObjectTarget;
    }

    void TurnToTarget() {
        Vec3 way = positionTargetAtudo - Place();
        way.y = 0;
        if (glm::length(way) < 0.01f)
            return;
        const float part = std::min(1.f, TurnSpeed * static_cast<float>(Time().now));
        Transform& hero = character->object->transform;
        hero.SetRotation(glm::slerp(hero.Rotation(), LookRotation(way), part));
    }

    void Search() {
        // The limit shrinks with each find across all tags: from 5, an enemy at 4 is taken, one at
        // 4.5 skipped, one at 3 taken instead. With none in range ObjectTarget stays empty.
        float best = std::max(DistanceMoveTo, DistanceAttack);
        for (const std::string& tag : character->TargetTag)
            for (Object* other : FindTagged(tag)) {
                const float distance = glm::distance(other->transform.Position(), Place());
                // He may carry one of the searched tags himself, and at distance 0 he would
                // otherwise win.
                if (other == character->object || distance > best)
                    continue;
                best = distance;
                ObjectTarget = other;
            }
    }
};
REGISTER_COMPONENT(PlayerCharacterTopDownControllerAuto)

} // namespace game::rpg
