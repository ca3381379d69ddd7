// The ring on the ground in which a blow will land, and the width of the hero whom it may touch.
#pragma once

#include "runtime/physics/physics.hpp"
#include "runtime/render/render.hpp"

inline float RadiusOfRing(const rt::SpriteRenderer& ring) { // metres, to the outer edge of what is drawn
    constexpr float drawn = 0.96f;                          // of the picture's width
    return drawn * ring.size.x / 2 * ring.object->transform.Scale().x;
}

inline void GiveHisWidth(rt::Object& hero) {
    auto& body = hero.GetOrAdd<rt::CapsuleCollider>();
    body.trigger = true;
    body.centre = {0, 0.95f, 0};
    body.radius = 0.35f;
    body.height = 1.9f;
}
