#pragma once

#include "core/number_pairs.hpp"

namespace game {

// What the player has learned to make.
class SkillsState {
public:
    NumberPairs blueprintPoints;         // id of a learned blueprint, and the points spent on it
    std::vector<int> foundingBlueprints; // found in the world

    bool AddBlueprintPoints(int id, int points); // false: it was learned before
    void ClearBlueprintPoints();
    int GetCountBlueprintsNotLearning() const; // that the player's level and finds allow to learn now

    bool WasLearnedFoundingBlueprint(int id) const;
    void AddSpecialBlueprint(int id); // found; once

    static bool IsXpBoosterActive();

protected:
    void LoadSkills();
};

} // namespace game
