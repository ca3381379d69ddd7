/*
 * Decides which hand recipes the player sees, can reach and has learned, and moves points between
 * him and the recipes. PlayerState holds his level and points, SkillsState what he has found and
 * what he spent on each recipe. Learn and ResetLearned change both within one commit, then save
 * and send an event. The registrations at the end return the points of retired recipes after
 * loading and answer how many recipes are left to learn.
 */
#include "crafting/learning.hpp"

#include "core/event_manager.hpp"
#include "core/game.hpp"
#include "core/player_state.hpp"
#include "core/saving.hpp"
#include "core/skills_state.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "items/item_database.hpp"

#include <algorithm>

namespace game {

const std::vector<const CraftingCategory*>& HandCategories() {
    // Made at the first call and kept, so the database must be filled by then and its categories
    // must not move afterwards. The order is also that of the groups in the window.
    static const std::vector<const CraftingCategory*> listed = [] {
        using enum BlueprintCategory;
        std::vector<const CraftingCategory*> found;
        for (const BlueprintCategory category :
             {Weapons, Resources, Food, Heal, Clothes, Furniture, SpecialBlueprint})
            found.push_back(&ItemManager::database().craftingCategories[static_cast<std::size_t>(category)]);
        return found;
    }();
    return listed;
}

std::vector<const CraftingBlueprint*> ListedBlueprints(const CraftingCategory& category) {
    std::vector<const CraftingBlueprint*> listed;
    for (const CraftingBlueprint& blueprint : category.blueprints)
        if (blueprint.playerLearnedBlueprint && IsFound(blueprint))
            listed.push_back(&blueprint);
    std::ranges::stable_sort(listed,
                             [](const auto* x, const auto* y) { return BlueprintComparer()(*x, *y); });
    return listed;
}

bool IsFound(const CraftingBlueprint& blueprint) {
    // A recipe that needs no finding is there from the start; any other counts as not found while
    // there is no SkillsState.
    return !blueprint.isFinding ||
           (SkillsState::Instance && SkillsState::Instance->WasLearnedFoundingBlueprint(blueprint._ID));
}

bool IsReachable(const CraftingBlueprint& blueprint) {
    return PlayerState::Instance && PlayerState::Instance->LVL >= blueprint.accessLevel;
}

bool IsLearned(const CraftingBlueprint& blueprint) {
    // What costs no points is learned without any record, so Learn turns it down and it never
    // enters blueprintPoints through there.
    return blueprint.accessPoints <= 0 ||
           (SkillsState::Instance && SkillsState::Instance->HasBlueprintPoints(blueprint._ID));
}

bool CanMake(const CraftingBlueprint& blueprint) {
    // IsReachable goes first: it makes sure that PlayerState exists before points is read.
    return IsReachable(blueprint) &&
           (IsLearned(blueprint) || PlayerState::Instance->points >= blueprint.accessPoints);
}

bool Learn(const CraftingBlueprint& blueprint) {
    SkillsState* skills = SkillsState::Instance.Get();
    PlayerState* player = PlayerState::Instance.Get();
    if (!skills || !player || !IsReachable(blueprint) || IsLearned(blueprint))
        return false;
    // Sent before the points are compared, so listeners also hear of a try that fails for want of
    // points.
    LearningAsked(blueprint);
    if (player->points < blueprint.accessPoints) {
        InventoryManager::langDatabase().craftingDontLearnBlueprint.Show({blueprint.nameLocalize()});
        return false;
    }
    const PlayerPrefsExtend::OneCommit together;
    // The price paid is noted with the recipe; ResetLearned adds up these notes and not the
    // current prices.
    skills->AddBlueprintPoints(blueprint._ID, blueprint.accessPoints);
    player->ChangePoints(-blueprint.accessPoints);
    PlayerPrefsExtend::Save();
    EventManager::TriggerEvent(Events::ChangeCountBlueprintsNotLearning);
    return true;
}

bool ResetLearned() {
    SkillsState* skills = SkillsState::Instance.Get();
    PlayerState* player = PlayerState::Instance.Get();
    // Opened before the check, because Pay is part of that condition and must fall into the same
    // commit as the points returned. Pay stands last there, so nothing is charged when there is
    // nothing to reset.
    const PlayerPrefsExtend::OneCommit together;
    if (!skills || !player || skills->blueprintPoints.empty() || !player->Pay(skills->costResetPoints))
        return false;
    int points = 0;
    // Must be added up before the records are cleared. With 3 and 5 spent, 8 points come back.
    for (const auto& [blueprint, spent] : skills->blueprintPoints)
        points += spent;
    player->ChangePoints(points);
    skills->ClearBlueprintPoints();
    PlayerPrefsExtend::Save();
    EventManager::TriggerEvent(Events::ChangeCountBlueprintsNotLearning);
    return true;
}

// Counts what his level allows, whether or not he has the points for it.
int CountToLearn() {
    int count = 0;
    for (const CraftingCategory* category : HandCategories())
        for (const CraftingBlueprint* blueprint : ListedBlueprints(*category))
            count += IsReachable(*blueprint) && !IsLearned(*blueprint);
    return count;
}

bool BringsRecipes(int level) {
    return std::ranges::any_of(HandCategories(), [level](const CraftingCategory* category) {
        return std::ranges::any_of(category->blueprints, [level](const CraftingBlueprint& one) {
            // Only the exact level counts: a recipe for level 5 is brought by 5 and not by 6. One
            // that must be found comes with no level.
            return one.playerLearnedBlueprint && !one.isFinding && one.accessLevel == level;
        });
    });
}

namespace {

// What an earlier version taught for points. The next save brings both changes to the disk, or none.
void GiveBackPoints() {
    SkillsState& skills = *SkillsState::Instance;
    for (const CraftingCategory* category : HandCategories())
        for (const CraftingBlueprint& recipe : category->blueprints)
            if (const int spent = recipe.retired ? skills.ForgetBlueprint(recipe._ID) : 0)
                PlayerState::Instance->ChangePoints(spent);
}

// GiveBackPoints uses both Instances without a check, so it has to wait for Loaded. The two
// constants exist only for the registration that their initialisers do.
const int atStart = Game::Loaded.Add(GiveBackPoints);
const bool counted = SkillsState::GetCountBlueprintsNotLearning.Answer(CountToLearn);

} // namespace

} // namespace game
