// How far the player is in the story, as it is stored: of each step what has been counted and its state. All
// else comes from the table.
#include "core/game_scenes.hpp"
#include "core/xml_helper.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/text/log.hpp"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <charconv>

namespace game {
using namespace rt;

namespace {

constexpr StoredValue<std::string> kMiaQuests{"MiaQuests"};
constexpr StoredValue<int> kMiaCurrentQuest{"MiaCurrentQuest"};

// Texts all of them, so that a damaged one spoils no other.
struct StoredQuest {
    std::string index, countFact, status, items;
    static std::span<const FieldRule> FieldRules() {
        static constexpr FieldRule rules[]{{.field = "index", .attribute = true}};
        return rules;
    }
    DESCRIBE(StoredQuest, (), index, countFact, status, items)
};
struct StoredStory {
    std::vector<StoredQuest> Quests;
    static std::span<const FieldRule> FieldRules() {
        static constexpr FieldRule rules[]{{.field = "Quests", .itemName = "quest"}};
        return rules;
    }
    DESCRIBE(StoredStory, (), Quests)
};

// The whole text must be a plain number up to 65535: "12" gives 12, while "", "-1", "12a" and
// "70000" give nothing. The callers tell a damaged number from a stored 0 by that.
std::optional<int> Number(std::string_view text) {
    unsigned short number = 0; // more is nowhere asked for
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional<int>(number)
                                                                    : std::nullopt;
}

// Counts belong to the items by position alone. With three items, "3;;5" sets the first to 3,
// leaves the second as the table has it and sets the third to 5. Items beyond the last count keep
// theirs, and surplus counts are ignored.
void ReadItems(const std::string& text, MiaQuest& quest) {
    if (text.empty() || text == "{}")
        return quest.items.clear();
    std::size_t begin = 0;
    for (ItemMiaQuest& item : quest.items) {
        const std::size_t end = std::min(text.find(';', begin), text.size());
        item.countFact = Number(std::string_view(text).substr(begin, end - begin)).value_or(item.countFact);
        if (end == text.size())
            break;
        begin = end + 1;
    }
}

// Lays one stored step over the one from the table with the same index. Without a readable index
// there is nothing to lay it over and it is dropped; a damaged count or status only leaves the
// table's value in place.
void ReadQuest(const StoredQuest& stored, std::vector<MiaQuest>& story) {
    const auto index = Number(stored.index);
    const auto status = EnumFrom<MiaQuestStatus>(stored.status);
    if (!index || !status || !Number(stored.countFact))
        Log::Warning("The story's progress holds a damaged step: {} {} {}", stored.index, stored.countFact,
                     stored.status);
    if (!index)
        return;
    auto quest = std::ranges::find(story, *index, &MiaQuest::index);
    // Appending keeps the places of the other steps, and the iterator is taken anew because the
    // insertion may move the whole list.
    if (quest == story.end()) { // of another version
        quest = story.insert(story.end(), MiaQuest());
        quest->index = *index;
    }
    quest->countFact = Number(stored.countFact).value_or(quest->countFact);
    quest->status = status.value_or(quest->status);
    ReadItems(stored.items, *quest);
}

} // namespace

void MiaQuests::SaveMiaQuestsList() {
    // An empty list is one not loaded yet or not begun, and must not overwrite what is stored.
    if (taskList.empty())
        return;
    StoredStory stored;
    for (const MiaQuest& quest : taskList) {
        std::vector<int> counts;
        for (const ItemMiaQuest& item : quest.items)
            counts.push_back(item.countFact);
        stored.Quests.push_back({std::to_string(quest.index), std::to_string(quest.countFact),
                                 EnumName(quest.status), fmt::format("{}", fmt::join(counts, ";"))});
    }
    kMiaCurrentQuest.Set(miaCurrentQuest);
    kMiaQuests.Set(ToXml(stored, "MiaQuests", {false, false, false}));
}

// The table gives the full list first and the stored steps are laid over it, so a step that
// storage doesn't know keeps its state from the table. What CloseGaps mends is not written here
// but with the next save.
void MiaQuests::LoadMiaQuestsList() {
    const std::string text = kMiaQuests.Get();
    if (text.empty() && ActiveSceneName() != GameScenes::home) // it begins at home
        return;
    taskList = ReadStory();
    if (text.empty())
        return SaveMiaQuestsList();
    StoredStory stored;
    std::string error;
    if (!FromXml(text, stored, &error)) {
        Log::Error("The story's progress is damaged: {}", error);
        // Whatever was read before the failure is replaced by the quest elements that are still
        // whole, so one broken element doesn't cost the others.
        stored.Quests = XMLHelper::WholeElements<StoredQuest>(text, "quest");
    }
    for (const StoredQuest& quest : stored.Quests)
        ReadQuest(quest, taskList);
    CloseGaps();
}

// Begins the story anew: the bare table overwrites the stored steps, and the end index goes back
// to -1, since CloseGaps takes 0 or more as a story that is over.
void MiaQuests::RefreshMiaQuest() {
    taskList = ReadStory();
    SaveMiaQuestsList();
    kMiaQuestsEndIndex.Set(-1);
    Changed();
}

// A step that got lost, in a damaged text or by an update, must not end the story or begin it anew.
void MiaQuests::CloseGaps() {
    using enum MiaQuestStatus;
    // Completed counts as begun too, so the latest begun step may be one that is already done.
    const auto begun = [](const MiaQuest& quest) {
        return quest.status != None && quest.status != AnimationPickupRadio &&
               quest.status != CompletedBefore;
    };
    int latest = 0;
    for (const MiaQuest& quest : taskList)
        if (begun(quest))
            latest = std::max(latest, quest.index);
    bool underWay = false;
    for (MiaQuest& quest : taskList) {
        // Example: step 3 is Completed and step 2 still in Briefing. The latest is 3, so step 2
        // becomes Completed as well. Steps with None or CompletedBefore stay as they are.
        if (quest.index < latest && quest.status != None && quest.status != CompletedBefore)
            quest.status = Completed;
        if (quest.messagesIn.empty() && begun(quest)) // nobody can do it any more
            quest.status = Completed;
        underWay |= quest.status != Completed && (begun(quest) || quest.status == AnimationPickupRadio);
    }
    // Only a story with no step under way and no end reached needs a new step to go on with.
    if (underWay || kMiaQuestsEndIndex.Get() >= 0)
        return;
    // NextAfter takes a place in the list, not an index, hence the place just before the first
    // later step. With indices 1, 2, 3 and latest 2 that step is at place 2, so it is asked with
    // 1; if nothing has begun, with -1.
    const auto after =
        std::ranges::find_if(taskList, [&](const MiaQuest& one) { return one.index > latest; });
    if (const int next = NextAfter(static_cast<int>(after - taskList.begin()) - 1); next >= 0)
        taskList[static_cast<std::size_t>(next)].status = Briefing;
}

} // namespace game
