#include "core/skills_state.hpp"

#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game {

bool SkillsState::HasBlueprintPoints(int id) const {
    return std::ranges::find(blueprintPoints, id, &NumberPairs::value_type::first) != blueprintPoints.end();
}

bool SkillsState::AddBlueprintPoints(int id, int points) {
    if (HasBlueprintPoints(id)) {
        rt::Log::Error("Blueprint {} was learned before", id);
        return false;
    }
    blueprintPoints.emplace_back(id, points);
    PlayerPrefsExtend::SetString("BlueprintPoints", TextOf(blueprintPoints));
    return true;
}

void SkillsState::ClearBlueprintPoints() {
    blueprintPoints.clear();
    PlayerPrefsExtend::SetString("BlueprintPoints", "");
}

bool SkillsState::WasLearnedFoundingBlueprint(int id) const {
    return std::ranges::find(foundingBlueprints, id) != foundingBlueprints.end();
}

void SkillsState::AddSpecialBlueprint(int id) {
    if (WasLearnedFoundingBlueprint(id))
        return;
    foundingBlueprints.push_back(id);
    PlayerPrefsExtend::SetString("FoundingBlueprints", TextOf(foundingBlueprints));
    BlueprintFound(id);
}

bool SkillsState::IsXpBoosterActive() {
    return rt::TrustedClock::LocalNow().ticks < PlayerState::ExperienceTime().ticks;
}

void SkillsState::LoadSkills() {
    blueprintPoints = PairsFrom(PlayerPrefsExtend::GetString("BlueprintPoints"));
    foundingBlueprints = NumbersFrom(PlayerPrefsExtend::GetString("FoundingBlueprints"));
}

} // namespace game
