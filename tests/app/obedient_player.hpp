// Plays the story as somebody who does nothing but what its guide tells him. Fights, journeys and the work of
// stations cost him no time, and his bag holds all that he finds.
#pragma once

#include "app/whole_story.hpp"
#include "quests/guide/next_goal.hpp"

#include <functional>

namespace game {

class CraftingLayout;
class CraftingLayoutTrigger;
class LocationExit;
class MechanismTrigger;

struct ObedientPlayer : WholeStory {
    int journeys = 0;
    std::vector<std::string> inVain;    // sent on before he had found or done anything there
    std::vector<std::string> turnBacks; // led to another thing or place and back, with nothing done
    std::vector<std::string> stalls;    // nothing to do for three minutes, or no end of journeys in vain

    std::function<void()> arrange; // before she asks him for anything
    std::function<bool()> mishap;  // asked before each of his deeds: true when something has happened to him

    void PlaySteps(int first, int last, int seed);
    void Place(ItemName furniture); // on a floor of its own

private:
    static const NextGoal& Goal();
    bool Asks() { return Index() == step_ && !Story().IsOver(); }
    void Live(float seconds); // strong, and with a large bag
    bool Speaks();            // never on the map
    void Hear();
    void Furnish(int before);
    void PlayStep(int step);
    std::string Progress() const;
    std::string Picture();

    void Obey();
    void Use(rt::Object& thing, const NextGoal& goal);
    void Target(const std::string& next);
    bool WalkTo(rt::Object& thing);      // false: the guide has led him elsewhere on the way
    bool ReachByTaps(rt::Object& thing); // on the star
    void Await(const std::string& before);
    void Leave(LocationExit& exit);
    void Travel(const NextGoal& goal);

    void Done() {
        ++deeds_;
        lost_ = 0;
        targets_.clear();
    }
    void TakeFrom(BoxTrigger& box, const NextGoal& goal);
    void Craft(const NextGoal& goal);
    bool TakeOut(CraftingLayoutTrigger& station, const NextGoal& goal); // what the guide names
    void WorkAt(CraftingLayout& station, const NextGoal& goal);
    void Assemble(MechanismTrigger& machine);
    void Talk(const NextGoal& goal);
    void TalkToRaiders();

    std::vector<std::string> targets_; // since the last deed
    std::string sentTo_;
    int step_ = 0, deeds_ = 0, deedsBefore_ = 0, searched_ = 0, built_ = 0;
    int lost_ = 0;         // journeys in vain, one after another
    bool arrived_ = false; // where he was sent, and has done nothing there yet
};

} // namespace game
