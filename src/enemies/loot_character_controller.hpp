#pragma once

#include "characters/base_character_controller.hpp"
#include "enemies/saver_loader_zombie.hpp"
#include "locations/i_searchable_body.hpp"
#include "runtime/scene/world.hpp"

namespace rt {
struct Controller;
}

namespace game {

// Base of all whose dead body can be searched: enemies and animals.
class LootCharacterController : public BaseCharacterController, public ISearchableBody {
public:
    struct Death {
        std::string kind; // its LocalizationNameKey
        bool infected;    // else an animal
        rt::Vec3 place;
    };
    static inline rt::Signal<const Death&> Killed;

    std::string LocalizationNameKey;              // its kind, for texts and quests
    rt::Ref<rt::Object> LootContainer;            // with the box of what it leaves; hidden while it lives
    rt::Ref<SaverLoaderZombie> saverLoaderZombie; // none: its own, if it has one
    rt::Asset<rt::Controller> deathAnimator;      // the pose of a dead body that can't go limp

    std::string Name() const override;
    const std::string& Kind() const override { return LocalizationNameKey; }
    rt::Object* Loot() const override { return LootContainer.Get(); }
    SaverLoaderObjectBase* SaverOfBody() override;
    void ActivateHowLootContainer() override;
    DESCRIBE(LootCharacterController, (BaseCharacterController), LocalizationNameKey, LootContainer,
             saverLoaderZombie, deathAnimator)

protected:
    void OnCreate() override;
    void LeaveBody(); // nobody aims at it, walks round it or is stopped by it
    bool GoLimp();    // for some seconds; false: it can't
};

} // namespace game
