#pragma once

#include "runtime/scene/signal.hpp"
#include "runtime/services/clock.hpp"

namespace game {

enum class PlayerStat { Gold, HP, LVL, Experience, Radiation, Hunger, Water, Reanimator };

// What the player has and how he fares. Read the fields; change them through the calls, which also store the
// value and tell the screens.
class PlayerState {
public:
    float gold = 25, HP = 100, radiation = 0, hunger = 100, water = 100;
    int LVL = 1, Experience = 0;
    int points = 1; // to learn skills with

    // After every saved value; fireEvents goes on to the change event of the stat that shows it.
    rt::Signal<PlayerStat, float, bool> StatSaved;
    rt::Signal<int> ExperienceAdded; // as it is shown: doubled while the booster runs

    void SaveGold(float value);
    void SaveHP(float value, bool fireEvents = false); // health and radiation make 100 at most
    void SaveRadiation(float value, bool fireEvents = false);
    void SaveHunger(float value, bool fireEvents = false);
    void SaveWater(float value, bool fireEvents = false);

    void SaveLVL(float level, bool fireEvents = false); // once a new level: each brings skill points
    void SaveExperience(float experience, bool fireEvents = false);
    void AddExperience(int deltaExp);
    void ChangePoints(int pointsAddOrSub); // not below 0

    static int Reanimator();
    void SaveReanimator(int count);
    int Reputation() const { return reputation; }
    void SetReputation(int value); // not below 0

    static rt::DateTime ExperienceTime(); // until then experience counts double
    static void SetExperienceTime(const rt::DateTime& end);
    static void ProlongExperienceTime(int days); // after those that are still running
    static inline rt::Signal<> ExperienceTimeProlonged;

protected:
    void LoadStats();
    void LoadReputation();

private:
    void Keep(PlayerStat stat, const char* key, float value, bool fireEvents);
    int reputation = 0;
};

} // namespace game
