#pragma once

#include "characters/base_character_controller.hpp"
#include "locations/saver_loader_zombie.hpp"

namespace game {

// Base of all whose dead body can be searched: enemies and animals.
class LootCharacterController : public BaseCharacterController {
public:
    std::string LocalizationNameKey;   // its kind, for texts and quests
    rt::Ref<rt::Object> LootContainer; // with the box of what it leaves; hidden while it lives
    rt::Ref<SaverLoaderZombie> saverLoaderZombie;

    std::string Name() const override;
    // Turns one that was just made, and has not started yet, into the dead body that it was on an earlier
    // visit.
    virtual void ActivateHowLootContainer() = 0;
    DESCRIBE(LootCharacterController, (BaseCharacterController), LocalizationNameKey, LootContainer,
             saverLoaderZombie)
};

} // namespace game
