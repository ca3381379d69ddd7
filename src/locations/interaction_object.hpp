#pragma once

#include "core/item_name.hpp"
#include "locations/i_interactable.hpp"
#include "runtime/scene/component.hpp"

#include <map>

namespace rt {
class Object;
}

namespace game {

// Where items come from, for statistics.
enum class ItemSource { Level, Box, Chest, Loot, TutorialCar, PlayerCorpse, Transport, Craft };
BOOST_DESCRIBE_ENUM(ItemSource, Level, Box, Chest, Loot, TutorialCar, PlayerCorpse, Transport, Craft)

// Base of nearly everything the hero can use; its settings stand in the template.
class InteractionObject : public rt::Component, public IInteractable {
public:
    static inline rt::Signal<const std::string&> Used; // by its kind of source, before it gives anything

    ItemSource itemSource = ItemSource::Level;
    std::vector<game::RequiredInstrument> RequiredInstrument;
    rt::Ref<rt::Object> ObjectPoint; // none: the object itself
    float MinimumInteractionDistance = 0, MaximumInteractionDistance = 0;
    std::vector<InteractionPoint> InteractionPosition;
    int InstrumentDurabilityChange = 1;
    InteractionType interactionType = InteractionType::PickUp;
    std::string ObjectName;
    float InteractionTime = 0;
    bool canInteract = true;
    static inline rt::Asset<rt::Sprite> InteractionIcon; // of all that bring no icon of their own

    float GetMinimumInteractionDistance() const final { return MinimumInteractionDistance; }
    float GetMaximumInteractionDistance() const final { return MaximumInteractionDistance; }
    const std::vector<InteractionPoint>& GetInteractionPositions() const final { return InteractionPosition; }
    const rt::Transform& GetObjectPoint() const final;
    InteractionType GetInteractionType() const final { return interactionType; }
    const std::vector<game::RequiredInstrument>& GetRequiredInstruments() final;
    int GetInstrumentDurabilityChange() const final { return InstrumentDurabilityChange; }
    rt::Asset<rt::Sprite> GetInteractionIcon() const override { return InteractionIcon; }
    bool CanInteract() const final { return canInteract; }
    bool Offered() const override { return true; }
    bool TakesTaps() const override { return interactionType != InteractionType::WreckingWalls; }
    std::string Name() const final { return ObjectName; }
    float GetInteractionTime() const final { return InteractionTime; }
    bool CheckInventory() override { return true; }
    void BrakeInteraction() override {}
    void ApplyIteraction() override;
    void ResetInventoryCheck() final { rooms_.clear(); }
    void Repaired() override {}
    ResourceController* GetResourceController() final;

    void OnStart() override; // joins the location's interactables
    DESCRIBE(InteractionObject, (rt::Component), itemSource, RequiredInstrument, ObjectPoint,
             MinimumInteractionDistance, MaximumInteractionDistance, InteractionPosition,
             InstrumentDurabilityChange, interactionType, ObjectName, InteractionTime, canInteract)

protected:
    // Asks once a search of the hero for each such stack.
    static bool AskForRoom(ItemName item, std::uint32_t amount, const std::function<bool()>& fits);
    virtual std::string ItemSourceName() const { return rt::EnumName(itemSource); }
    static void UseIcon(const char* sprite); // as the shared one, unless there is one already

private:
    static inline std::map<std::pair<ItemName, std::uint32_t>, bool> rooms_;
    rt::Ref<ResourceController> _rc;
};

} // namespace game
