/*
 * Keeps two separate lists, the learned blueprints with the points spent on them and the
 * blueprints found in the world. A change goes to the list and to the store in the same call, and
 * LoadSkills reads both lists back. Points are only recorded here; handing them back to the player
 * is left to whoever calls ForgetBlueprint.
 */
#include "core/skills_state.hpp"

#include "core/player_state.hpp"
#include "core/stored_value.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game {

constexpr StoredValue<std::string> kBlueprintPoints{"BlueprintPoints"};
constexpr StoredValue<std::string> kFoundingBlueprints{"FoundingBlueprints"};

bool SkillsState::HasBlueprintPoints(int id) const {
    return std::ranges::find(blueprintPoints, id, &NumberPairs::value_type::first) != blueprintPoints.end();
}

bool SkillsState::AddBlueprintPoints(int id, int points) {
    // With two entries for one id, ForgetBlueprint would remove and refund only the first.
    if (HasBlueprintPoints(id)) {
        rt::Log::Error("Blueprint {} was learned before", id);
        return false;
    }
    blueprintPoints.emplace_back(id, points);
    kBlueprintPoints.Set(TextOf(blueprintPoints));
    return true;
}

int SkillsState::ForgetBlueprint(int id) {
    const auto learned = std::ranges::find(blueprintPoints, id, &NumberPairs::value_type::first);
    if (learned == blueprintPoints.end())
        return 0;
    // Read before the erase, which invalidates the iterator. A result of 0 can mean an unknown
    // blueprint or one learned for no points; HasBlueprintPoints tells them apart beforehand.
    const int spent = learned->second;
    blueprintPoints.erase(learned);
    kBlueprintPoints.Set(TextOf(blueprintPoints));
    return spent;
}

void SkillsState::ClearBlueprintPoints() {
    blueprintPoints.clear();
    kBlueprintPoints.Set("");
}

bool SkillsState::WasLearnedFoundingBlueprint(int id) const {
    return std::ranges::find(foundingBlueprints, id) != foundingBlueprints.end();
}

void SkillsState::AddSpecialBlueprint(int id) {
    // Finding a blueprint again is no error, unlike learning one twice, so nothing is logged.
    if (WasLearnedFoundingBlueprint(id))
        return;
    foundingBlueprints.push_back(id);
    kFoundingBlueprints.Set(TextOf(foundingBlueprints));
}

bool SkillsState::IsXpBoosterActive() {
    // Strictly before: at the very tick of ExperienceTime the booster is over.
    return rt::TrustedClock::LocalNow().ticks < PlayerState::ExperienceTime().ticks;
}

void SkillsState::LoadSkills() {
    blueprintPoints = PairsFrom(kBlueprintPoints.Get());
    foundingBlueprints = NumbersFrom(kFoundingBlueprints.Get());
}

} // namespace game
