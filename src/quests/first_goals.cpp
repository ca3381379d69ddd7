/*
 * Shows the current gathering goal on the HUD with its progress, and moves on once the inventory
 * holds enough. Follow() calls Look() at once and then every 0.3 seconds until MiaQuests exists;
 * the stored index of the current goal carries the progress from one look to the next.
 */
#include "quests/first_goals.hpp"

#include "core/game_manager.hpp"
#include "core/player_prefs_extend.hpp"
#include "hud/status.hpp"
#include "inventory/inventory_manager.hpp"
#include "quests/mia_quests.hpp"
#include "runtime/text/locale.hpp"

#include <fmt/format.h>

namespace game {
using namespace rt;

REGISTER_COMPONENT(FirstGoals)

namespace {
constexpr const char* kReached = "FirstGoals"; // stored: how many
}

Routine FirstGoals::Follow() {
    while (!MiaQuests::Instance) {
        Look();
        co_await Seconds{0.3f};
    }
}

void FirstGoals::Look() {
    Status* hud = Status::Instance.Get();
    if (!hud || !hud->MiaQuestMessage || !hud->MiaQuestText || !GameManager::Instance)
        return;
    const int reached = PlayerPrefsExtend::GetInt(kReached);
    const bool some = reached >= 0 && reached < static_cast<int>(goals.size());
    hud->MiaQuestMessage->SetActive(some);
    if (!some)
        return;
    const Goal& goal = goals[static_cast<std::size_t>(reached)];
    const int count = static_cast<int>(InventoryManager::GetItemCount(goal.item));
    // The shown count stops at the goal: 14 of 10 reads 10 / 10. The next goal appears with the
    // next look.
    hud->MiaQuestText->SetText(
        fmt::format("{}: {} / {}", Locale::TextOr(goal.term, ""), std::min(count, goal.count), goal.count));
    if (count < goal.count)
        return;
    PlayerPrefsExtend::SetInt(kReached, reached + 1);
    GameManager::Instance->AddExperience(Exp);
}

} // namespace game
