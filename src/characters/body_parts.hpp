#pragma once

#include "runtime/physics/physics.hpp"

namespace game {

// What lets a body, or a limb of it, fall and tumble.
struct BodyParts {
    std::vector<rt::Ref<rt::Joint>> joints;
    std::vector<rt::Ref<rt::Body>> rigidbodies; // the first is the main one
    std::vector<rt::Ref<rt::Collider>> colliders;

    void Fill(const rt::Object& root); // with all that stands there, when the template left them empty
    DESCRIBE(BodyParts, (), joints, rigidbodies, colliders)
};

} // namespace game
