#include "quests/story/mia_quest.hpp"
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
    std::vector<MiaQuest> quests;
    std::vector<std::string> faults;

    void Read() {
        const auto text = Content::Read(kFile);
        if (!text)
            return Wrong("no such file");
        try {
            const Json json = ParseJson(*text);
            for (std::size_t i = 0; i < json.at("quests").size(); ++i) {
                Inside inside(*this, i);
                ReadQuest(json["quests"][i]);
            }
        } catch (const Json::exception& error) {
            Wrong(error.what());
        }
    }

private:
    void ReadQuest(const Json& json) {
        briefing_.clear();
        MiaQuest quest;
        ReadRecord(json, RecordOf<MiaQuest>(), &quest);
        const auto term = [&](const char* kind) {
            return fmt::format("Quest_popup/MiaQuest{}_{:02}", kind, quest.index);
        };
        for (const int message : briefing_)
            quest.messagesIn.push_back(fmt::format("{}_{}", term("Msg"), message));
        quest.messagesFinish = {fmt::format("{}_{}", term("Msg"), kFinish)};
        quest.goal = term("_Goal");
        quest.shortMessage = term("_ShortMessage");
        if (quest.description.empty())
            quest.description = term("_Description");
        if (std::ranges::find(quests, quest.index, &MiaQuest::index) != quests.end())
            return Wrong(fmt::format("index {} stands there twice", quest.index));
        quests.push_back(std::move(quest));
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

} // namespace game
