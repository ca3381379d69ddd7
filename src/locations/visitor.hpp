#pragma once

#include "runtime/math/math.hpp"
#include "runtime/scene/ref.hpp"
#include "runtime/scene/routine.hpp"

namespace rt {
class Object;
}

namespace game {

class IInteractable;

// What a place, and the things in it, ask of the hero.
class Visitor {
public:
    static inline rt::Ref<Visitor> Instance; // none before the first place
    static inline bool IsArriving = false;   // he is being driven in, or sleeps: no actions

    virtual ~Visitor() = default;
    virtual void CheckArrival() = 0;                                       // while the location is being made
    virtual bool ComesFromBunker() const = 0;                              // as that check found
    virtual void PlaceAt(rt::Vec3 position, const rt::Object* lookAt) = 0; // the nearest ground within 2 m
    virtual bool
    CanInteract(IInteractable& interactable) = 0; // he needs no tool for it or carries one that fits
    virtual bool Reaches(const IInteractable& interactable) const = 0; // a way leads to where it is used
    // He gathers by himself, or was sent to somebody or something: where that leads him past, he has no wish
    // to be.
    virtual bool HasAnErrand() const = 0;
    virtual void FlashlightState(bool state, bool flashlightstate, float intensity) = 0;
};

} // namespace game
