/*
 * Runs generators on the state of a door, where open means running. A repair starts sound, smoke
 * and animation through PowerUP; then one kind opens its blocked doors, while the other lights its
 * lamps and sets kStartTurretBossBattle. Restoring an open one goes through OpenDoorNoSound, so
 * the effects start again then too.
 */
#include "locations/doors/generators.hpp"

#include "core/news.hpp"
#include "locations/turret_power.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/render.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(DoorPowerGenerator)
REGISTER_COMPONENT(GeneratorObject)

void PowerSource::OnCreate() {
    DoorObject::OnCreate();
    interactionType = InteractionType::Interacting;
    // Holds the smoke back until PowerUP plays it.
    for (const auto& smoke : Smoke)
        if (smoke)
            smoke->playOnStart = false;
}

void PowerSource::PowerUP() {
    PlaySound();
    for (const auto& smoke : Smoke)
        if (smoke)
            smoke->Play();
    if (GeneratorAnimator)
        GeneratorAnimator->SetTrigger("Start");
}

Asset<Sprite> DoorPowerGenerator::GetInteractionIcon() const {
    return AdditionalSprite.name.empty() ? PowerSource::GetInteractionIcon() : AdditionalSprite;
}

void DoorPowerGenerator::OnCreate() {
    PowerSource::OnCreate();
    for (const auto& blocked : BlockedDoor)
        if (auto* door = blocked ? blocked->Get<DoorObject>() : nullptr) {
            // Bars only the hero's use: OpenDoor doesn't look at canInteract, so Repaired can
            // still open the door.
            door->canInteract = false;
            door->whyShut = kNoPower;
        }
}

void DoorPowerGenerator::Repaired() {
    SetOpen(true);
    PowerUP();
    isBroken = false;
    for (const auto& blocked : BlockedDoor)
        if (auto* door = blocked ? blocked->Get<DoorObject>() : nullptr)
            door->OpenDoor();
    for (const auto& volume : BoxTriggers)
        if (volume)
            volume->SetActive(false);
}

void GeneratorObject::OnCreate() {
    PowerSource::OnCreate();
    for (const auto& light : SpotLight)
        if (light)
            light->SetEnabled(false);
}

void GeneratorObject::PowerUP() {
    PowerSource::PowerUP();
    for (const auto& light : SpotLight)
        if (light)
            light->SetEnabled(true);
    kStartTurretBossBattle.Set(true);
}

void GeneratorObject::Repaired() {
    // Read before OpenDoorNoSound, whose PowerUP sets this flag; read later it would be true each
    // time, and the news would never show.
    const bool woken = kStartTurretBossBattle.Get(); // on an earlier visit; it may be dead by now
    OpenDoorNoSound();
    // Belongs to the repair alone: a restore calls only OpenDoorNoSound and skips both the trap
    // and the news.
    if (PortalTrap)
        PortalTrap->SendMessage("EnableTrap");
    if (!woken)
        News::Urgent(Locale::TextOr("CKS/SomethingWoke", "The power is back. Something moves outside"));
}

void GeneratorObject::OpenDoorNoSound() {
    SetOpen(true);
    PowerUP();
}

} // namespace game
