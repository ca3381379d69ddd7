#pragma once

#include "locations/day_night_controller.hpp"
#include "runtime/scene/world.hpp"

namespace rt {
class AudioSource;
struct Sound;
} // namespace rt

namespace game {

// Decides at the start of a visit home whether somebody comes in the night, and lets him in: at most one,
// unless it is asked for another. Once he has been killed nobody else comes that night, also when the game is
// begun anew; and nobody soon after the hero has died.
class NightGuestsControl : public rt::Component {
public:
    std::vector<rt::Ref<rt::Object>> typeOfEnemies; // templates; the first one comes
    std::vector<rt::Ref<rt::Object>> destroyPoints; // where he leaves
    rt::Asset<rt::Sound> bellSound;
    bool startSpawnBool = false; // asks for one at once
    bool chanceBool = false;     // one will come
    rt::Vec3 spawnPoint{0};

    static void GuestIsDead(); // and stored as such with the next save

    static float ChanceAt(int level); // 0 to 1
    static bool CalculateChance();
    bool FindPointForSpawn(); // false: what is built leaves no room
    void SpawnNightGuests(const rt::Object& enemy, rt::Vec3 point);
    static std::vector<rt::Ref<rt::Object>> FindDoorInBuildings(); // that stand
    bool IsMorning() const { return morning; }

    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(NightGuestsControl, (rt::Component), typeOfEnemies, destroyPoints, bellSound, startSpawnBool)

private:
    bool morning = true; // or day, or evening
    rt::Ref<rt::Object> parentNG;
    rt::Ref<rt::AudioSource> sound;
};

} // namespace game
