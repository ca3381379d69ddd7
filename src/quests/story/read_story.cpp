/*
 * Turns the story's JSON into lists of steps. Reader takes the rows under first and then those
 * under quests, fills a MiaQuest from each and derives the terms of its texts from its index.
 * Faults are gathered with their place, and a row with a repeated index or an unmet need is left
 * out. ReadStory sorts the steps by index and hands the faults to its caller or logs them.
 */
#include "core/difficulty_type.hpp"
#include "quests/story/mia_quest.hpp"
#include "runtime/scene/content_check.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/json_reader.hpp"
#include "runtime/text/log.hpp"

#include <fmt/format.h>

namespace game {
using namespace rt;

namespace {

constexpr const char* kFile = "quests/story.json";
constexpr int kFinish = 9; // number of the message that thanks

class Reader : public JsonReader {
public:
    std::vector<MiaQuest> quests, first;
    std::vector<std::string> faults;

    void Read() {
        const auto text = Content::Read(kFile);
        if (!text)
            return Wrong("no such file");
        try {
            const Json json = ParseJson(*text);
            // This list has to be complete before quests is read, because the needs of each row
            // are looked up in it.
            ReadRows(json, "first", first);
            ReadRows(json, "quests", quests);
        } catch (const Json::exception& error) {
            Wrong(error.what());
        }
    }

private:
    void ReadRows(const Json& json, const char* name, std::vector<MiaQuest>& rows) {
        const Inside list(*this, name);
        for (std::size_t i = 0; i < json.at(name).size(); ++i) {
            const Inside row(*this, i);
            ReadQuest(json[name][i], rows);
        }
    }
    void ReadQuest(const Json& json, std::vector<MiaQuest>& rows) {
        // UnknownMember fills this during ReadRecord. Without clearing, a row that has no briefing
        // would take over that of the row before.
        briefing_.clear();
        MiaQuest quest;
        ReadRecord(json, RecordOf<MiaQuest>(), &quest);
        const auto term = [&](const char* kind) {
            // Index 7 with briefing 1 and 2 gives Quest_popup/MiaQuestMsg_07_1 and _07_2, thanks
            // with _07_9, and has the goal Quest_popup/MiaQuest_Goal_07.
            return fmt::format("Quest_popup/MiaQuest{}_{:02}", kind, quest.index);
        };
        for (const int message : briefing_)
            quest.messagesIn.push_back(fmt::format("{}_{}", term("Msg"), message));
        quest.messagesFinish = {fmt::format("{}_{}", term("Msg"), kFinish)};
        if (quest.goal.empty())
            quest.goal = term("_Goal");
        if (quest.shortMessage.empty())
            quest.shortMessage = term("_ShortMessage");
        if (quest.description.empty())
            quest.description = term("_Description");
        // Rows that bring a fact may share an index. A plain row may not repeat one from above, so
        // it has to stand before those that share its index.
        if (quest.brings == StoryFact::None &&
            std::ranges::find(rows, quest.index, &MiaQuest::index) != rows.end())
            return Wrong(fmt::format("index {} stands there twice", quest.index));
        for (const StoryFact fact : quest.needs) // of rows above, or it would wait for itself
            if (std::ranges::find(first, fact, &MiaQuest::brings) == first.end())
                return Wrong(fmt::format("no row above brings {}", EnumName(fact)));
        rows.push_back(std::move(quest));
    }
    void UnknownMember(const std::string& name, const Json& value) override {
        if (name == "briefing")
            ReadValue(value, KindOf<std::vector<int>>(), &briefing_);
        else
            Wrong("no such field");
    }
    void Wrong(const std::string& reason) override {
        faults.push_back(fmt::format("{}: {}: {}", kFile, place_, reason));
    }
    std::vector<int> briefing_;
};

const ContentCheck story([](const ContentCheck::Note& note) {
    std::vector<std::string> faults;
    ReadStory(&faults);
    std::ranges::for_each(faults, note);
});

} // namespace

std::vector<MiaQuest> ReadStory(std::vector<std::string>* faults) {
    Reader reader;
    reader.Read();
    std::ranges::sort(reader.quests, {}, &MiaQuest::index);
    if (faults)
        *faults = std::move(reader.faults);
    else
        for (const std::string& fault : reader.faults)
            Log::Error("{}", fault);
    return std::move(reader.quests);
}

std::vector<MiaQuest> ReadStoryFirst() {
    Reader reader;
    // Faults are dropped here, since ReadStory goes through the same file and reports them.
    reader.Read();
    return std::move(reader.first);
}

} // namespace game
