// What the hero can use in a location speaks to him through this.
#pragma once

#include "runtime/render/assets.hpp"
#include "runtime/scene/describe.hpp"
#include "runtime/scene/object.hpp"
#include "runtime/scene/routine.hpp"

namespace rt {
class Component;
class Object;
class Transform;
} // namespace rt

namespace game {

class ResourceController;

enum class InteractionType {
    PickUp,
    Mining,
    Felling,
    Interacting,
    Chest,
    None,
    WreckingWalls,
    InteractingELock,
    WreckingInterior
};
BOOST_DESCRIBE_ENUM(InteractionType, PickUp, Mining, Felling, Interacting, Chest, None, WreckingWalls,
                    InteractingELock, WreckingInterior)

enum class RequiredInstrument {
    None,
    StoneAxe,
    IronAxe,
    StonePickaxe,
    IronPickaxe,
    CircularSaw,
    FlameCutter
};
BOOST_DESCRIBE_ENUM(RequiredInstrument, None, StoneAxe, IronAxe, StonePickaxe, IronPickaxe, CircularSaw,
                    FlameCutter)

// Where the hero stands to use a thing.
struct InteractionPoint {
    rt::Ref<rt::Object> InteractionPosition;
    rt::Ref<rt::Object> LookAtPoint; // none: he faces the thing's object point
    DESCRIBE(InteractionPoint, (), InteractionPosition, LookAtPoint)
};

// Implemented by components, so Ref<IInteractable> works.
class IInteractable {
public:
    virtual ~IInteractable() = default;

    // Metres from the object point between which the hero acts when there are no interaction positions.
    virtual float GetMinimumInteractionDistance() const = 0;
    virtual float GetMaximumInteractionDistance() const = 0;
    virtual const std::vector<InteractionPoint>& GetInteractionPositions() const = 0;
    virtual const rt::Transform& GetObjectPoint() const = 0;
    virtual InteractionType GetInteractionType() const = 0;
    // He must carry one of these. Never empty; None first: bare hands do.
    virtual const std::vector<RequiredInstrument>& GetRequiredInstruments() = 0;
    virtual int GetInstrumentDurabilityChange() const = 0; // wear a hit
    virtual rt::Asset<rt::Sprite> GetInteractionIcon() const = 0;
    virtual bool CanInteract() const = 0;
    virtual bool Offered() const = 0;   // the hand finds it by itself; else only a tap on it does
    virtual bool TakesTaps() const = 0; // else they mean what lies behind it
    virtual std::string Name() const = 0;
    virtual float GetInteractionTime() const = 0; // seconds of a first search
    virtual bool CheckInventory() = 0;            // there is room for what it gives
    virtual void BrakeInteraction() = 0;          // breaks a search off
    virtual void ApplyIteraction() = 0;           // one hit, one use, one thing picked up
    // CheckInventory keeps its answers, for all things that give the same, until this is called.
    virtual void ResetInventoryCheck() = 0;
    virtual void Repaired() = 0; // the player has paid for it
    virtual ResourceController* GetResourceController() = 0;
};

// The object that carries it.
inline rt::Object& ObjectOf(const IInteractable& interactable) {
    return *dynamic_cast<const rt::Component&>(interactable).object;
}

} // namespace game
