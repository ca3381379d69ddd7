#pragma once

#include "locations/bus_hint.hpp"
#include "locations/interaction_object.hpp"

namespace game {

class BoxTrigger;

// A box to search. The first search takes its time, and a bar on the HUD fills; later ones open it at once.
class ContainerObject : public InteractionObject {
public:
    ContainerObject() { itemSource = ItemSource::Box; }

    bool IsCheked = false; // searched, or no search needed
    rt::Ref<BusHint> BusHintObject;

    bool Searching() const { return static_cast<bool>(progressFill); }
    void ApplyIteraction() override;
    void BrakeInteraction() override; // the next search begins anew
    bool Offered() const override;    // not once it has been emptied

    void OnCreate() override;
    void OnDisable() override { BrakeInteraction(); }
    DESCRIBE(ContainerObject, (InteractionObject), IsCheked, BusHintObject)

protected:
    std::string ItemSourceName() const override; // of a creature's loot: its kind

private:
    rt::Routine ProgressFill();
    void FinishHint() const;
    void Open() const;

    rt::Ref<BoxTrigger> boxTrigger;
    rt::RoutineHandle progressFill;
};

} // namespace game
