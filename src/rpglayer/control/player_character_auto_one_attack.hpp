#pragma once

#include "hero/player_movement_controller.hpp"
#include "runtime/scene/object.hpp"

namespace game {
class Status;
}

namespace game::rpg {

// Controls for a single blow: a button asks for one, the nearest target is chosen, and the character goes
// there and strikes once.
class PlayerCharacterAutoOneAttack : public rt::Component {
public:
    rt::Ref<rt::Object> character;                   // none: the player's
    rt::Ref<rt::Object> Indicator, Indicator_Attack; // shown where the player points; over what is followed
    float DistanceAttack = 2, DistanceMoveTo = 5;    // metres
    std::vector<std::string> TargetTag{"Enemy"}, TargetMiningTag{"Resource"};

    rt::Ref<rt::Object> objectFollowing, ObjectTarget;
    bool flagAttack = false, flagMining = false; // asked for

    void AttackOne();
    void MiningOne();
    void AttackStop();
    void Pointing(bool indicated, rt::Vec2 place); // a place on the screen
    void standaloneController();

    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(PlayerCharacterAutoOneAttack, (rt::Component), character, Indicator, Indicator_Attack,
             DistanceMoveTo, TargetTag, TargetMiningTag, AttackOne, MiningOne, AttackStop)

private:
    void FindMainCharacter();
    void ShowFollowed();
    void Obey();
    void Strike();
    void AutoTarget();
    void MarkTarget();
    void MarkNearest(const std::vector<std::string>& tags);
    rt::Object* Nearest(const std::vector<std::string>& tags) const; // takes the mark off all of them
    rt::Vec3 Place() const { return character->transform.Position(); }

    rt::Ref<PlayerMovementController> playerMovementController;
    rt::Ref<rt::Object> attack_indicator;
    rt::Ref<Status> uiStatus;
    rt::Vec3 positionTarget{0}; // where to go
};

} // namespace game::rpg
