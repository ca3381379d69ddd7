#pragma once

#include "locations/i_mechanism.hpp"
#include "locations/interaction_object.hpp"

namespace rt {
class MeshRenderer;
class NavObstacle;
class Object;
} // namespace rt

namespace game {

// A door that opens a second after its use, or at once when its repair is paid. The location keeps it as it
// stands. Its Animator gets "Open" and "Close".
class DoorObject : public InteractionObject, public IMechanism {
public:
    static inline rt::Signal<DoorObject&> Opened; // in play, not when the place comes back as it was left

    rt::Ref<rt::MeshRenderer> DoorRenderer; // a lamp: shows whether the door is open
    rt::Asset<rt::Material> OpenDoorMaterial, CloseDoorMaterial;
    std::string _uniqueName; // by which the location keeps it
    rt::Ref<rt::NavObstacle> MeshObstracle;
    std::vector<rt::Ref<rt::Object>> hiddenRoomObjects; // cover what lies behind, until it opens first
    bool isBroken = false;
    std::string whyShut; // term of what tells that nobody can open it now
    // Somebody dangerous waits behind it: no press that was meant for something else may open it. The hand
    // finds it only for who stands right before it and looks at it.
    bool isGuarded = false;

    virtual bool Jams() const { return false; } // it won't open, though that shows only when it is tried
    virtual void OpenDoor();
    virtual void OpenDoorNoSound();
    void CloseDoor();            // without a sound
    void CloseTheDoor();         // behind somebody
    void ShutFor(float seconds); // behind somebody who has to get out again

    std::string UniqueName() const override { return _uniqueName; }
    bool IsOpen() const override { return _isOpen; }
    bool OpensAgain() const override { return opensAgain_; }
    bool IsBroken() const override { return isBroken; }
    void Restore(bool open, bool broken) override;
    bool Lasts(bool heLies) const override { return heLies; } // else they might be behind it

    rt::Asset<rt::Sprite> GetInteractionIcon() const override;
    bool Offered() const override;
    void ApplyIteraction() override;
    void Repaired() override { OpenDoor(); }

    void OnCreate() override;
    DESCRIBE(DoorObject, (InteractionObject), DoorRenderer, OpenDoorMaterial, CloseDoorMaterial, _uniqueName,
             MeshObstracle, hiddenRoomObjects, isBroken, isGuarded, OpenDoor, OpenDoorNoSound, CloseDoor,
             CloseTheDoor)

protected:
    bool AskForRepair(); // false: it is whole
    void SetOpen(bool open);
    void Animate(const char* trigger) const;
    void PlaySound() const;
    void NameIfNone(const char* prefix);

    bool _isOpen = false;

private:
    bool opensAgain_ = false;
};

// Opens by itself for whoever walks into its volume.
class DoorObject_TriggerOpen : public DoorObject {
public:
    void OnStart() override;
    void OnTriggerEnter(rt::Collider& other) override;
    DESCRIBE(DoorObject_TriggerOpen, (DoorObject))
};

// Falls shut behind him.
class DoorObjectUnableToFixAfterPassing : public DoorObject {
public:
    void OnCreate() override;
    void OnTriggerExit(rt::Collider& other) override;
    DESCRIBE(DoorObjectUnableToFixAfterPassing, (DoorObject))
};

// Of a bunker: no fight waits behind it.
class BunkerDoorObject : public DoorObject {
public:
    DESCRIBE(BunkerDoorObject, (DoorObject))
};

} // namespace game
