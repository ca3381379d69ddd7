#include "core/skills_state.hpp"

#include "core/game_manager.hpp"
#include "core/player_prefs_extend.hpp"
#include "inventory/crafting_window_standard_ui.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game {

namespace {

bool HasPoints(const NumberPairs& learned, int id) {
    return std::ranges::find(learned, id, &NumberPairs::value_type::first) != learned.end();
}

} // namespace

bool SkillsState::AddBlueprintPoints(int id, int points) {
    if (HasPoints(blueprintPoints, id)) {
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

int SkillsState::GetCountBlueprintsNotLearning() const {
    if (!CraftingWindowStandardUI::Instance || !GameManager::Instance)
        return 0;
    const int level = GameManager::Instance->LVL;
    const auto available = CraftingWindowStandardUI::Instance->AvailableBlueprints();
    return static_cast<int>(std::ranges::count_if(available, [&](const CraftingBlueprint* blueprint) {
        return blueprint->accessLevel <= level && blueprint->accessPoints > 0 &&
               !HasPoints(blueprintPoints, blueprint->_ID);
    }));
}

bool SkillsState::WasLearnedFoundingBlueprint(int id) const {
    return std::ranges::find(foundingBlueprints, id) != foundingBlueprints.end();
}

void SkillsState::AddSpecialBlueprint(int id) {
    if (WasLearnedFoundingBlueprint(id))
        return;
    foundingBlueprints.push_back(id);
    PlayerPrefsExtend::SetString("FoundingBlueprints", TextOf(foundingBlueprints));
    if (CraftingWindowStandardUI::Instance)
        CraftingWindowStandardUI::Instance->regenerateBlueprints = true;
}

bool SkillsState::IsXpBoosterActive() {
    return rt::TrustedClock::LocalNow().ticks < PlayerState::ExperienceTime().ticks;
}

void SkillsState::LoadSkills() {
    blueprintPoints = PairsFrom(PlayerPrefsExtend::GetString("BlueprintPoints"));
    foundingBlueprints = NumbersFrom(PlayerPrefsExtend::GetString("FoundingBlueprints"));
}

} // namespace game
