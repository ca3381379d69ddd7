/*
 * Handles letters from placing to pickup. The spawner puts them at random points of a new place;
 * picking one up raises the static Found signal, on which the started letters check whether all
 * chapters are read and, if so, remove themselves.
 */
#include "locations/letter_object.hpp"

#include "core/this_place.hpp"
#include "runtime/math/random.hpp"
#include "runtime/scene/content.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(LetterObject)
REGISTER_COMPONENT(LetterSpawnController)

void LetterObject::OnCreate() {
    object->SetTag("Resource");
    interactionType = InteractionType::PickUp;
}

void LetterObject::OnStart() {
    InteractionObject::OnStart();
    Found.Add(*this, [this] { GoIfAllAreRead(); });
    GoIfAllAreRead();
}

void LetterObject::GoIfAllAreRead() {
    // A letter just picked up has canInteract false and is passed over here: its own delayed
    // destruction takes care of it.
    if (canInteract && kChaptersRead.Get() >= kChapters)
        Destroy(object);
}

void LetterObject::ApplyIteraction() {
    // The object lives on for half a second, so a second use in that time must do nothing.
    if (!std::exchange(canInteract, false))
        return;
    InteractionObject::ApplyIteraction();
    object->SetTag("Untagged"); // read already, should the place be stored before it goes
    Found();
    Destroy(object, 0.5f);
}

void LetterSpawnController::OnStart() {
    if (ThisPlace::ComesBack())
        return;
    const Object* letter = LoadTemplate("Resource/Letter");
    for (int left = LetterSpawnCount; letter && left > 0 && !LetterSpawnPoints.empty(); --left) {
        const auto point =
            LetterSpawnPoints.begin() + Random::Int(0, static_cast<int>(LetterSpawnPoints.size()));
        if (*point)
            Instantiate(*letter, point->Get());
        // Each point is drawn once, and a vanished one still uses up a turn: 3 letters for 2
        // points give 2 at most.
        LetterSpawnPoints.erase(point);
    }
}

} // namespace game
