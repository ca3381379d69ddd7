/*
 * Counts down to a horde, warns at set minutes, lets the zombies in and notices when they are
 * gone. Start, the end of a pause and the hero's revival set timeLeftToAttack from the stored
 * schedule; OnUpdate runs it down and calls CalculateSpawnEnemies, which picks the side and fills
 * toCome_. OnUpdate then turns toCome_ into spawnedEnemies, and once both are empty calls End. The
 * state is Approaching between hordes and Began during one.
 */
#include "enemies/zombie_wave_control.hpp"

#include "characters/hunted.hpp"
#include "core/attacked_while_away.hpp"
#include "core/first_steps.hpp"
#include "core/news.hpp"
#include "hero/after_death.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"
#include "sound/audio_settings.hpp"
#include "sound/background_music.hpp"

#include <algorithm>
#include <array>
#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(ZombieWaveControl)

void ZombieWaveControl::OnStart() {
    parentZombies = FindObject("ZombiesWaveParent");
    music = object->Get<AudioSource>();
    BackgroundMusicManager::instead = music;
    // The countdown stands still while the hero is dead, so it has to be reckoned anew once he is
    // up.
    AfterDeath::Revived.Add(*this, [this] { GoOn(); });
    // With no attack stored, or one already over, firstGameExcept stays false and IsComing holds
    // the horde back.
    if (!SecondsToHorde() || HordeHasCome())
        return;
    CalculateTimeToAttackZmbs(kLeastNotice);
    firstGameExcept = !kNeverLeftHome.Exists() || !kNeverLeftHome.Get(); // the hordes are older than the note
}

void ZombieWaveControl::OnPause(bool paused) {
    const auto* hero = Hunted::Instance.Get();
    if (!paused && !(hero && hero->IsDead())) // then it is reckoned when he is back on his feet
        GoOn();
}

void ZombieWaveControl::GoOn() {
    // A player with less than kLeastNotice left gets no further delay unless the attack is already
    // due. Anyone else is given the full notice.
    const bool warned = timeLeftToAttack < kLeastNotice;
    if (firstGameExcept && !HordeHasCome())
        CalculateTimeToAttackZmbs(warned ? 0 : kLeastNotice);
}

// Say 30 seconds are left and kLeastNotice is a minute. An atOnce of 0 keeps the 30; an atOnce of
// kLeastNotice moves the attack back to a minute from now.
void ZombieWaveControl::CalculateTimeToAttackZmbs(int atOnce) {
    int left = SecondsToHorde().value_or(kHordeNeeds);
    // The assignment inside the call gives the schedule and the countdown the same number.
    if (left <= atOnce)
        HordeComesIn(left = kLeastNotice);
    timeLeftToAttack = static_cast<float>(left);
}

bool ZombieWaveControl::IsComing() const {
    return state == StateOfWave::Approaching && firstGameExcept;
}

void ZombieWaveControl::OnUpdate() {
    const auto* hero = Hunted::Instance.Get();
    if (hero && hero->IsDead()) {
        // The hero's death ends the horde: End drops those still to come, but the zombies already
        // here stay.
        if (state != StateOfWave::Approaching) {
            kZombieWavePassed.Set(true);
            End();
        }
        return;
    }
    // Warn needs the time before this frame too, to see which mark was crossed.
    const float before = std::exchange(timeLeftToAttack, timeLeftToAttack - Time().delta);
    if (startSpawnZombies || (timeLeftToAttack <= 0 && IsComing()))
        CalculateSpawnEnemies();
    else if (IsComing())
        Warn(before);

    // Two a frame spread the cost of creating them: ten zombies take five frames. The draw relies
    // on Random::Int leaving out its upper end.
    for (int now = 0; toCome_ > 0 && now < 2; ++now, --toCome_)
        SpawnZombies(
            *typeOfEnemies[static_cast<std::size_t>(Random::Int(0, static_cast<int>(typeOfEnemies.size())))]);
    // Left counts those still to come, so a horde that has just begun is not taken for one that is
    // over.
    if (Left() == 0 && state != StateOfWave::Approaching) {
        News::Urgent(Locale::TextOr("Horde/Over", "The horde has passed."));
        End();
    }
    // Left below zero, the countdown would set off another horde as soon as End puts the state
    // back to Approaching.
    if (timeLeftToAttack < 0 || timeLeftToAttack > kHordeNeeds)
        timeLeftToAttack = kHordeNeeds;
    // Comes after the test for an empty horde, so its end is noticed in the next frame.
    if (std::exchange(destroyAllZombiesBool, false))
        DestroyAllZombies();
    // The delay runs down only while zombies are left and another sound is set, because the
    // earlier tests cut the subtraction off. It is not refilled.
    if (music && music->sound.name != screamZombies.name && Left() > 0 &&
        (timeChangeSound -= Time().delta) <= 0)
        PlayMusic();
}

void ZombieWaveControl::End() {
    state = StateOfWave::Approaching;
    toCome_ = 0;
    kZombieWaveComeIn.Set(false);
    if (music)
        music->Stop();
}

void ZombieWaveControl::PlayMusic() {
    if (!music)
        return;
    AudioSettings::Instance().SetMixerMusic(music.Get());
    music->sound = screamZombies;
    music->loop = true;
    music->Play();
}

// --- what the player is told

void ZombieWaveControl::Warn(float before) {
    // A mark counts when this frame crosses it: from 180.01 to 179.99 seconds tells of 3 minutes.
    // A countdown set to exactly 60 still gets its last warning, since the earlier time may equal
    // the mark.
    for (const int minutes : {10, 3, 1}) {
        const float at = static_cast<float>(minutes) * 60;
        if (before < at || timeLeftToAttack >= at)
            continue;
        News::Urgent(Replace(Locale::TextOr("Horde/Coming", "A horde is coming! Minutes left: {0}"), "{0}",
                             std::to_string(minutes)));
        if (!horn.name.empty())
            PlaySoundAt(horn.name, Audio::Ears());
    }
}

static std::string SideOf(Vec3 place) {
    struct Side {
        const char *term, *otherwise;
    };
    constexpr std::array<Side, 8> sides{{{"Horde/North", "the north"},
                                         {"Horde/NorthEast", "the north-east"},
                                         {"Horde/East", "the east"},
                                         {"Horde/SouthEast", "the south-east"},
                                         {"Horde/South", "the south"},
                                         {"Horde/SouthWest", "the south-west"},
                                         {"Horde/West", "the west"},
                                         {"Horde/NorthWest", "the north-west"}}};
    // The side is seen from the world's origin, with north along z and east along x. A place at
    // (10, 0, 10) gives 1, the north-east; (-10, 0, 0) gives -2, and adding 8 makes it 6, the
    // west. South may come out as 4 or -4, and both end at 4.
    const int eighth = static_cast<int>(std::lround(std::atan2(place.x, place.z) / glm::quarter_pi<float>()));
    const Side& side = sides[static_cast<std::size_t>((eighth + 8) % 8)];
    return Locale::TextOr(side.term, side.otherwise);
}

// --- coming in

void ZombieWaveControl::CalculateSpawnEnemies() {
    // Only a horde that came by the clock uses up the stored attack; one forced by
    // startSpawnZombies leaves it open.
    if (timeLeftToAttack <= 0)
        kZombieAttackFought.Set(kZombieAttackTime.Get());
    startSpawnZombies = false;
    kZombieWaveComeIn.Set(true);
    state = StateOfWave::Began;
    PlayMusic();
    // Must come before SideOf and SpawnZombies, since both read the currentPos set here.
    FindPointForSpawn();
    // Added and not assigned, so a horde forced during another one enlarges it.
    toCome_ += typeOfEnemies.empty() ? 0 : countZombiesForSpawn;
    if (!horn.name.empty())
        PlaySoundAt(horn.name, Audio::Ears());
    News::Urgent(Replace(Locale::TextOr("Horde/Here", "A horde comes from {0}!"), "{0}",
                         SideOf(currentPos->transform.Position())));
}

bool ZombieWaveControl::FindPointForSpawn() {
    constexpr float farEnough = 20; // metres from all that is built
    const std::vector<Object*> buildings = FindTagged("Destructible");
    const auto choose = [this](int spawner) {
        currentPos = spawnerPoints[static_cast<std::size_t>(spawner)];
        ComputingDirection(spawner);
        return true;
    };
    const int count = static_cast<int>(spawnerPoints.size());
    if (buildings.empty() && count > 0)
        return choose(Random::Int(0, count));
    // Once something is built, the first point in the list that is far enough from all buildings
    // wins, without chance.
    for (int spawner = 0; spawner < count; ++spawner) {
        const Vec3 point = spawnerPoints[static_cast<std::size_t>(spawner)]->transform.Position();
        if (std::ranges::all_of(buildings, [point](const Object* building) {
                return glm::distance(building->transform.Position(), point) > farEnough;
            }))
            return choose(spawner);
    }
    // Each point is too close to a building, or there are none: the horde comes in at the origin,
    // with this object as its spawn point.
    object->transform.SetPosition(Vec3(0));
    currentPos = object;
    return true;
}

void ZombieWaveControl::ComputingDirection(int spawner) {
    // 0 pairs with 2 and 1 with 3. Points from the fifth on have no opposite, and leave the
    // direction as it was.
    const int opposite = (spawner + 2) % 4;
    if (spawner >= 0 && spawner < 4 && opposite < static_cast<int>(spawnerPoints.size()))
        tmpPointDirection = spawnerPoints[static_cast<std::size_t>(opposite)]->transform.Position();
}

void ZombieWaveControl::SpawnZombies(const Object& enemy) {
    const Transform& from = currentPos->transform;
    const Vec3 wanted = from.Position() + Vec3(Random::Float(-5, 5), 0, Random::Float(-5, 5));
    // Neither in a tree nor beyond the fence, where no way leads in.
    const Path way = FindPath(from.Position(), wanted);
    // A path that cannot reach the wanted place ends at the last spot that can be walked to, and
    // the zombie is put there. Without a path the nearest ground within 4 metres is taken, and
    // failing that the wanted place itself.
    const Vec3 place = way.corners.empty() ? NearestWalkable(wanted, 4).value_or(wanted) : way.corners.back();
    spawnedEnemies.emplace_back(&Instantiate(enemy, place, from.Rotation(), parentZombies.Get()));
}

void ZombieWaveControl::ClearListEnemies(const Object* deadEnemy) {
    // Entries whose object is gone are dropped as well, so a call with null just tidies the list.
    std::erase_if(spawnedEnemies,
                  [deadEnemy](const Ref<Object>& one) { return !one || one.Get() == deadEnemy; });
}

void ZombieWaveControl::DestroyAllZombies() {
    toCome_ = 0;
    spawnedEnemies.clear();
    // Goes through a copy, since destroying a child may change the list of children.
    if (parentZombies)
        for (Object* zombie : std::vector(parentZombies->Children()))
            Destroy(zombie);
}

} // namespace game
