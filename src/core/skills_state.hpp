#pragma once

#include "core/hook.hpp"
#include "core/number_pairs.hpp"
#include "runtime/scene/ref.hpp"

namespace game {

// What the player has learned to make.
class SkillsState {
public:
    static inline rt::Ref<SkillsState> Instance; // a part of the hub
    virtual ~SkillsState() = default;

    NumberPairs blueprintPoints;         // id of a learned blueprint, and the points spent on it
    std::vector<int> foundingBlueprints; // found in the world

    bool AddBlueprintPoints(int id, int points); // false: it was learned before
    int ForgetBlueprint(int id);                 // the points that were spent on it
    void ClearBlueprintPoints();
    float costResetPoints = 5; // gold, to forget all of them and get the points back
    bool HasBlueprintPoints(int id) const;
    static inline Hook<int()>
        GetCountBlueprintsNotLearning; // that the player's level and finds allow to learn now

    bool WasLearnedFoundingBlueprint(int id) const;
    void AddSpecialBlueprint(int id); // found; once

    static bool IsXpBoosterActive();

protected:
    void LoadSkills();
};

} // namespace game
