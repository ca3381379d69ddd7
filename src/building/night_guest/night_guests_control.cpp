/*
 * Brings a guest to the base at night. Whether one comes is drawn once at the start from the
 * hero's level; each frame then watches for night, for a guest already killed and for a recent
 * death of the hero. When all agree, or a guest is asked for outright, a place away from buildings
 * and hero is sought and the first template is put there. The guest reports his death back through
 * a stored flag, which daylight clears.
 */
#include "building/night_guest/night_guests_control.hpp"

#include "building/building_assistant.hpp"
#include "core/game_dates.hpp"
#include "core/news.hpp"
#include "core/player_death.hpp"
#include "core/player_state.hpp"
#include "core/stored_value.hpp"
#include "core/the_hero.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/locale.hpp"
#include "sound/audio_settings.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(NightGuestsControl)

static constexpr StoredValue<bool> kDeadTonight{"NightGuestDead"}; // until he is at home by daylight

static bool IsDaylight() {
    const auto* day = DayNightController::Instance.Get();
    // Without a day controller it counts as day, so nobody comes.
    return !day || day->CurrentStage() != DayStages::Night;
}

float NightGuestsControl::ChanceAt(int level) {
    // Two percent for each level, up to a half: level 10 gives 0.2, level 25 and above 0.5.
    return std::min(0.5f, static_cast<float>(level) / 100 * 2);
}

bool NightGuestsControl::CalculateChance() {
    return PlayerState::Instance && Random::Float(0, 1) <= ChanceAt(PlayerState::Instance->LVL);
}

void NightGuestsControl::OnStart() {
    parentNG = object->FindBelow("NightGuestsParent");
    sound = object->Get<AudioSource>();
    AudioSettings::Instance().SetMixerSound(sound.Get());
    chanceBool = CalculateChance();
    morning = IsDaylight();
}

void NightGuestsControl::GuestIsDead() {
    kDeadTonight.Set(true);
}

// Whoever woke a short while ago after a death has nothing to fight with.
static bool LivesLongEnough() {
    const auto lived = TrustedClock::LocalNow().ticks - GameDates::dateLiveInGame().ticks;
    // kLeftInPeace counts minutes; the factors turn it into ticks, the unit of both dates.
    return !kDie.Get() && lived >= kLeftInPeace * 60 * kTicksASecond;
}

void NightGuestsControl::OnUpdate() {
    // exchange returns the former frame's value, while morning already holds the new one. In the
    // first frame of daylight night is thus still true, which is why SpawnNightGuests asks morning
    // again.
    const bool night = !std::exchange(morning, IsDaylight());
    if (morning && kDeadTonight.Get())
        kDeadTonight.Set(false);
    const bool comes = night && chanceBool && !kDeadTonight.Get() && LivesLongEnough();
    // A guest who is asked for skips the draw, the stored death and the time of peace, but not the
    // test for morning.
    if (typeOfEnemies.empty() || !(comes || startSpawnBool))
        return;
    // Both are cleared before the search, so a failed one isn't repeated in the next frame with
    // its 1000 draws.
    startSpawnBool = chanceBool = false;
    if (FindPointForSpawn())
        SpawnNightGuests(*typeOfEnemies.front(), spawnPoint);
}

bool NightGuestsControl::FindPointForSpawn() {
    constexpr float reach = 32, farEnough = 15; // metres from the middle; from all that is built
    constexpr int draws = 1000;
    std::vector<Object*> avoided = FindTagged("Destructible");
    const bool built = !avoided.empty();
    if (Object* hero = TheHero::object.Get())
        avoided.push_back(hero);
    const auto isFar = [&](Vec3 place) {
        return std::ranges::none_of(avoided, [&](const Object* thing) {
            return glm::distance(thing->transform.Position(), place) < farEnough;
        });
    };
    // With nothing built, the point already set is kept if the hero is at least 15 metres from it.
    if (!built && isFar(spawnPoint))
        return true;
    for (int draw = 0; draw < draws; ++draw) {
        // A square of 64 metres a side around the origin; distance is tested first, the walkable
        // ground after it.
        const Vec3 candidate(Random::Float(-reach, reach), 0, Random::Float(-reach, reach));
        if (!isFar(candidate))
            continue;
        if (const auto ground = NearestWalkable(candidate, 1)) { // not in a tree
            spawnPoint = *ground;
            return true;
        }
    }
    return false;
}

void NightGuestsControl::SpawnNightGuests(const Object& enemy, Vec3 point) {
    // The parent is required because the guest finds this control through it.
    if (morning || !parentNG)
        return;
    Instantiate(enemy, point, Quat(1, 0, 0, 0), parentNG.Get());
    if (sound && !bellSound.name.empty())
        sound->PlayOnce(bellSound.name);
    News::Urgent(Locale::TextOr("NightGuest/Here", "Somebody is prowling round the house."));
}

std::vector<Ref<Object>> NightGuestsControl::FindDoorInBuildings() {
    std::vector<Ref<Object>> doors;
    if (BuildingAssistant::Instance)
        for (const BuildingItemGameObject& built : BuildingAssistant::Instance->GetBuildedItemsGO())
            if (built.buildingItem && built.buildingItemGO && built.buildingItem->durability > 0 &&
                built.buildingItem->blueprintName.find("Door") != std::string::npos)
                doors.push_back(built.buildingItemGO);
    return doors;
}

} // namespace game
