// Joins colliders, masses and contacts; comes up with the first collider.
#pragma once

#include "runtime/physics/contacts.hpp"
#include "runtime/physics/masses.hpp"

namespace rt {

class Physics final : public System {
public:
    static Physics& Get() { return World::Current().Use<Physics>(); }
    static Volume* VolumeOf(const Collider& collider) { return collider.volume_; } // none while switched off
    static Mass* MassOf(const Body& body) { return body.mass_; }

    void Add(Collider& collider);
    void Remove(Collider& collider);
    void Add(Body& body);
    void Remove(Body& body);
    void Add(Joint& joint);
    void Remove(Joint& joint);

    void LookAgain(Collider& collider) { pending_.emplace_back(collider); }
    // Brings every moved or changed object up to date; costs next to nothing when none was.
    VolumeTree& UpToDate();

    void OnPhysicsStep(float step) override;
    void Settle(int steps, float step);

private:
    void Refresh(Volume& volume);
    Mass* FindMass(const Object& object) const;

    VolumeTree tree_;
    Contacts contacts_;
    Masses masses_{tree_};
    std::vector<Ref<Object>> moved_;
    std::vector<Ref<Collider>> pending_;   // to be looked at before the next question
    std::vector<Ref<Collider>> unsettled_; // new since the last physics step
};

} // namespace rt
