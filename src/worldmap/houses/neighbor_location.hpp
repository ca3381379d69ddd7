// What has become of a neighbour's house since the hero was last there.
#pragma once

#include "runtime/scene/binding.hpp"
#include "worldmap/houses/neighbor_location_builder.hpp"

namespace game {

// What one visit knows before anything is chosen.
struct NeighborVisit {
    int secondsSince = 0; // something last changed there
    int step = 0;
    bool hasNextStep = false;
    std::string lastAction; // its name; none after "NextStep"
    float draw = 0;         // by chance, 0 to 1: the same for all
};

// One thing that may have happened. Its object's name tells it from the others.
class ActionNeighborBase : public rt::Component {
public:
    bool MustBeNextStep = false; // only while he has something left to build
    float Probability = 1;
    int Cooldown = 0; // seconds
    int MinimumStep = 0;

    bool CanHappen(const NeighborVisit& visit) const;
    virtual void Action(const std::string& neighbour, NeighborLocationBuilder& builder) = 0;
    DESCRIBE(ActionNeighborBase, (rt::Component), MustBeNextStep, Probability, Cooldown, MinimumStep)
};

// On the house, in the place where it stands.
class NeighborLocation : public rt::Component {
public:
    static constexpr int order = -960; // before the place looks for what it kept

    rt::Ref<ActionNeighborBase> FirstAction,
        DefaultAction; // at the first visit; when nothing else can happen
    std::vector<rt::Ref<ActionNeighborBase>> Actions;
    rt::Ref<NeighborLocationBuilder> Builder;

    static int OpenTime(const std::string& neighbour);            // seconds since 1970; 0: never
    static bool IsCompletelyPassed(const std::string& neighbour); // he has built all he wanted
    static void RemoveNeighborLocationSaves(const std::string& neighbour, const std::string& scene);

    void OnCreate() override;
    void OnStart() override; // says it before the neighbour moves on
    DESCRIBE(NeighborLocation, (rt::Component), FirstAction, DefaultAction, Actions, Builder)

private:
    ActionNeighborBase* Choose(const std::string& neighbour) const;
};

int GetRandomStaticNeighborNumber(); // of a building that no neighbour had yet, as long as there are any

} // namespace game
