#pragma once

#include "rpglayer/sounds.hpp"
#include "runtime/scene/world.hpp"

#include <set>

namespace game::rpg {

class CharacterSystem;

// Carries out the blows of a character: a swing through all that stands before him, or a shot.
class CharacterAttack : public rt::Component {
public:
    rt::Vec3 Offset{0};          // from his feet to the middle of his swing, and to where missiles start
    float MeleeDirection = 0.5f; // cosine of the widest angle at which a swing hits
    int Force = 500;
    Sounds SoundHit;

    bool Activated = false; // this step's blow has landed; skills wait for it
    bool deploy = false;    // ... and been heard
    rt::Ref<CharacterSystem> character;

    void DoAttack();
    void DoDamage();
    void DoRangeDamage(rt::Object* target);
    void launchProjectile(rt::Object* target);
    void PlaySoundLaunch();
    void StartDamage(); // of the next step: nobody is struck yet
    void AddObjHitted(const rt::Object& obj) { listObjHitted.insert(obj.Serial()); }

    void OnStart() override;
    DESCRIBE(CharacterAttack, (rt::Component), Offset, MeleeDirection, Force, SoundHit)

private:
    void Strike(rt::Object& struck, rt::Vec3 push);
    std::set<std::uint64_t> listObjHitted;
};

} // namespace game::rpg
