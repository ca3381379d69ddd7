#pragma once

#include "core/item_name.hpp"
#include "enemies/enemy_character_controller.hpp"

namespace game {

// The body of a night guest: what he holds, and the shots that his clips call for.
class NightGuestCharacterController : public EnemyCharacterController {
public:
    ItemName weapon = kNoItem;

    void Shoot() override;
    void OnStart() override;
    DESCRIBE(NightGuestCharacterController, (EnemyCharacterController), weapon)

protected:
    float Refresh() override;

private:
    rt::Ref<rt::Object> weaponGO_;
};

} // namespace game
