// What the player means who touches the picture there.
#pragma once

#include "runtime/render/camera.hpp"

#include <optional>
#include <string>

namespace game {

class BaseCharacterController;
class DoorObject;
class HeroWork;
class IInteractable;

// Something that the hero can use; none: the ground, or a door that nobody can open now.
IInteractable* ThingUnder(const rt::Camera::Ray& ray, HeroWork& hero, const DoorObject*& refuses);
// For the player; empty: nothing there takes a tool that the hero lacks.
std::string LackingToolUnder(const rt::Camera::Ray& ray, const HeroWork& hero);
std::optional<rt::Vec3> GroundUnder(const rt::Camera::Ray& ray, const HeroWork& hero);

BaseCharacterController* EnemyUnder(const rt::Camera::Ray& ray); // a living one

// How far along the ray it meets somebody who stands there, as tall as a man or taller; none: nowhere.
std::optional<float> MeetsBody(const rt::Camera::Ray& ray, rt::Vec3 foot, float height = 0); // metres

bool Usable(const IInteractable& thing, const HeroWork& hero); // by a tap, as things are now
bool HunterIsNear();                                           // by the way that he would have to go

} // namespace game
