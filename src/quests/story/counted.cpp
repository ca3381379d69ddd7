/*
 * Fills a step's text with its numbers: the step's own count first, then those of its items,
 * numbered from 1.
 */
#include "building/building_model.hpp"
#include "quests/story/mia_quest.hpp"
#include "runtime/text/locale.hpp"

namespace game {

std::string Counted(const std::string& term, const MiaQuest& quest) {
    using namespace rt;
    std::string text = Locale::TextOr(term, "");
    const auto fill = [&text](const std::string& number, int count, int countFact) {
        text = Locale::Fill(text, "count" + number, std::to_string(count));
        // Shown progress stops at what is wanted: 7 of 5 reads as 5.
        text = Locale::Fill(text, "countFact" + number, std::to_string(std::min(count, countFact)));
    };
    fill("", quest.count, quest.countFact);
    for (std::size_t i = 0; i < quest.items.size(); ++i)
        fill(std::to_string(i + 1), quest.items[i].count, quest.items[i].countFact);
    const auto* home = BuildingModel::Instance.Get();
    if (quest.type == MiaQuestType::Building) {
        // A building step is measured by the house itself, against 4 floors and 8 constructions;
        // without a house both stand at 0.
        fill("1", 4, home ? home->GetFloorCount() : 0);
        fill("2", 8, home ? home->GetConstructionCount() : 0);
    }
    return text;
}

} // namespace game
