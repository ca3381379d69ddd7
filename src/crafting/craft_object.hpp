#pragma once

#include "locations/i_mechanism.hpp"
#include "locations/interaction_object.hpp"
#include "runtime/scene/object.hpp"

namespace game {

// A bench, station or vehicle that the hero uses: its window opens. One with `repairOptions` stands broken in
// its place until the player has repaired it, and then works for good.
class CraftObject : public InteractionObject, public IMechanism {
public:
    rt::Asset<rt::Sprite> AdditionalSprite; // its own icon on the hand's button
    bool CanUseAfterRepair = true;          // else the player is told that it doesn't work
    int repairOptions = 0;                  // _ID of the recipe that repairs it
    rt::Ref<rt::Object> ruins;              // shown while it is broken
    rt::Signal<CraftObject&> OnRepaired;

    rt::Asset<rt::Sprite> GetInteractionIcon() const override;
    void ApplyIteraction() override;
    void Repaired() override;

    std::string UniqueName() const override; // of its station
    bool IsBroken() const override { return isBroken_; }
    void Restore(bool open, bool broken) override;
    bool Lasts(bool) const override { return true; }

    void OnCreate() override;
    void OnStart() override;
    DESCRIBE(CraftObject, (InteractionObject), AdditionalSprite, CanUseAfterRepair, repairOptions, ruins)

private:
    void SetBroken(bool broken);
    bool isBroken_ = false;
};

} // namespace game
