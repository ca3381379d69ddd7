#pragma once

#include "characters/base_character_controller.hpp"

namespace game {

// The hero. Made once, he goes along through all scenes; every location puts him on its spawn point.
class PlayerMainCharacterController : public BaseCharacterController {
public:
    static inline rt::Ref<PlayerMainCharacterController> Instance;
    static inline bool IsArriving = false; // he is being driven in, or sleeps: no actions

    int TakeDamage(const DamageInfo& damageInfo) override; // the last point of health stays for now
    void OnCreate() override;
    void PlaceAt(rt::Vec3 position, const rt::Object* lookAt); // on the nearest walkable ground within 2 m
    DESCRIBE(PlayerMainCharacterController, (BaseCharacterController))
};

} // namespace game
