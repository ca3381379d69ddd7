/*
 * Runs a car wired to explode, from the first touch to the wreck and the damage around it.
 * Interacting starts Fuse, which fills a progress bar and then goes on into Countdown;
 * StartCountdown enters that second stage directly. Both keep their routine in `fuse_`, so only
 * one can burn at a time. The blast swaps the car for its wreck first and hurts those in range
 * last.
 */
#include "locations/traps/explosive_container.hpp"

#include "characters/base_character_controller.hpp"
#include "characters/damage_info.hpp"
#include "core/news.hpp"
#include "core/player_state.hpp"
#include "core/stored_value.hpp"
#include "core/the_hero.hpp"
#include "effects/map_marker.hpp"
#include "locations/interaction_progress_ui.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/scene/optional_part.hpp"
#include "runtime/text/locale.hpp"
#include "sound/audio_settings.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(ExplosiveContainer)

static constexpr StoredValue<bool> kKnowsWiredCars{"KnowsWiredCars"}; // has lit one, and read what it was

static void TellOfWiredCars() {
    // Returning before the flag is set keeps the message for a later car if the hero is dead by
    // now.
    if (PlayerState::Instance && PlayerState::Instance->HP <= 0)
        return; // it may wait for the next one
    kKnowsWiredCars.Set(true);
    News::Urgent(Locale::TextOr("EventShowMessage/Message_WiredCars", ""));
}

void ExplosiveContainer::OnCreate() {
    UseIcon("icon:hand");
    AudioSettings::Instance().SetMixerSound(object->Get<AudioSource>());
}

void ExplosiveContainer::ApplyIteraction() {
    if (InteractionTime > 0 && !IsDestroyed && !fuse_)
        fuse_ = StartRoutine(Fuse());
}

void ExplosiveContainer::BrakeInteraction() {
    // Only the bar goes away; the fuse burns on. The exchange makes sure that this car hides the
    // bar only if it was showing it, and Fuse stops drawing it once the flag is false.
    if (std::exchange(barShown_, false) && InteractionProgressUI::Instance)
        InteractionProgressUI::Instance->Hide();
}

void ExplosiveContainer::OnDisable() { // the fuse is out too
    BrakeInteraction();
    // An empty handle also lets the car be lit again later, if it hasn't blown up.
    fuse_ = {};
}

Routine ExplosiveContainer::Fuse() {
    barShown_ = true;
    for (const double begun = Time().now; Time().now - begun < InteractionTime;) {
        if (barShown_ && InteractionProgressUI::Instance)
            InteractionProgressUI::Instance->Show(object->transform.Position() + kUp,
                                                  static_cast<float>(Time().now - begun) / InteractionTime);
        // With an InteractionTime of 4 and `early` at 1, the warning comes after 3 seconds, while
        // the bar is still filling.
        if (Time().now - begun > InteractionTime - early)
            Warn();
        co_await NextFrame{};
    }
    BrakeInteraction();
    // Marks the hero as the one who lit it: HurtAround then names him as the source of the blow,
    // and the explanation of wired cars may follow. StartCountdown doesn't set this.
    IsCheked = true;
    // The wait in Countdown comes on top, so the blast follows InteractionTime plus `countdown`
    // seconds after the touch.
    co_await Countdown();
}

void ExplosiveContainer::StartCountdown() {
    if (!IsDestroyed && !fuse_)
        fuse_ = StartRoutine(Countdown());
}

void ExplosiveContainer::Warn() {
    // The visible range doubles as the sign that the warning was given, so the calls from Fuse in
    // each frame and the one from Countdown don't repeat the news.
    if (ExplosiveRange && ExplosiveRange->ActiveSelf())
        return;
    News::Urgent(Locale::TextOr("EventShowMessage/Message_Wired", "It's wired to blow up! Away from it!"));
    Show(ExplosiveRange, true);
}

Routine ExplosiveContainer::Countdown() {
    Warn();
    Show(ExplosiveLight, true);
    co_await Seconds{countdown};
    Show(ExplosiveRange, false);
    Show(ExplosiveLight, false);
    Show(ExplosiveParticle, true);
    if (auto* sound = object->Get<AudioSource>())
        sound->Play();
    // IsDestroyed is set in here, before anyone is hurt, so nothing that the blow sets off can
    // light this car again.
    LeaveWreck();
    if (IsCheked && !kKnowsWiredCars.Get())
        CallLater(TellOfWiredCars, 6); // first he reads how badly he is hurt
    Exploded();
    HurtAround();
}

void ExplosiveContainer::LeaveWreck() {
    IsDestroyed = true;
    canInteract = false;
    Show(Smoke, true);
    Show(Charge, false);
    if (auto* mark = object->GetInParents<MapMarker>()) // nothing to open any more
        mark->hide();
    if (!StartCar)
        return;
    // The wreck hangs under the same parent at its origin and takes over the car's local rotation
    // and scale. Without a wreck or a parent the car just disappears.
    if (BrokenCar && StartCar->Parent()) {
        Object& wreck = Instantiate(*BrokenCar, StartCar->Parent());
        wreck.transform.SetLocalPosition(Vec3(0));
        wreck.transform.SetLocalRotation(StartCar->transform.LocalRotation());
        wreck.transform.SetLocalScale(StartCar->transform.LocalScale());
    }
    StartCar->SetActive(false);
}

// Whoever is hurt may take anything away, himself and this car too.
void ExplosiveContainer::HurtAround() const {
    // Targets are gathered before the first blow falls. A character with several colliders in
    // range is listed once and so is hit once.
    std::vector<Ref<BaseCharacterController>> struck;
    for (const Collider* collider : OverlapSphere(object->transform.Position(), range)) {
        const std::string& tag = collider->object->Tag();
        const Ref<BaseCharacterController> character(collider->object->Get<BaseCharacterController>());
        if ((tag == "Player" || tag == "Enemy") && character && !character->IsDead() &&
            std::ranges::find(struck, character) == struck.end())
            struck.push_back(character);
    }
    const DamageInfo blow{Damage, DamageType::Hit, ObjectName,
                          IsCheked ? TheHero::object.Get() : nullptr}; // he lit it
    for (const auto& character : struck)
        if (character)
            character->TakeDamage(blow);
}

} // namespace game
