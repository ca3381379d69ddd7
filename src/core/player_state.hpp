#pragma once

#include "runtime/scene/ref.hpp"
#include "runtime/scene/signal.hpp"

namespace rt {
struct DateTime;
}

namespace game {

enum class PlayerStat { Gold, HP, LVL, Experience, Radiation, Hunger, Water, Reanimator };

// A need that hurts the player: his radiation rose, or he has nothing left to eat or drink.
struct Suffering {
    PlayerStat from;
    int damage; // before what protects him
};

// What the player has and how he fares. This alone keeps these values: read the fields, and change them
// through the calls, which bring the value within its bounds, store it and tell whoever shows it. fireEvents:
// also the change event of the player's Stat is raised, and rules follow.
class PlayerState {
public:
    static inline rt::Ref<PlayerState> Instance; // a part of the hub
    virtual ~PlayerState() = default;

    float gold = 25, HP = 100, radiation = 0, hunger = 100, water = 100;
    int LVL = 1, Experience = 0;
    int points = 1; // to learn skills with

    rt::Signal<PlayerStat, float, bool> StatSaved; // every stored value, and its fireEvents
    static inline rt::Signal<const Suffering&> Suffers;
    rt::Signal<int> ExperienceAdded; // as it is shown: doubled while the booster runs

    void SaveGold(float value);
    void Earn(float sum) { SaveGold(gold + sum); }
    bool Pay(float price);                             // false: he has too little gold, and keeps it
    void SaveHP(float value, bool fireEvents = false); // health and radiation make 100 at most
    void SaveRadiation(float value, bool fireEvents = false);
    void SaveHunger(float value, bool fireEvents = false); // below 0: he starves
    void SaveWater(float value, bool fireEvents = false);
    void Recover(); // he wakes after a death, and all of these are as good as can be

    void SaveLVL(float level, bool fireEvents = false); // once a new level: each brings skill points
    void SaveExperience(float experience, bool fireEvents = false); // enough of it brings levels, and health
    int ExperienceForLevel() const { return LVL * 100 + 400; }      // that the next level takes
    void AddExperience(int deltaExp);
    void ChangePoints(int pointsAddOrSub); // not below 0

    static int Reanimator(); // revivals on the spot that are left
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
    float MostHP() const;
    void Keep(PlayerStat stat, const char* key, float value, bool fireEvents);
    int reputation = 0;
};

} // namespace game
