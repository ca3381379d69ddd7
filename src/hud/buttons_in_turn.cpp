#include "core/first_steps.hpp"
#include "quests/story/mia_quests.hpp"
#include "quests/tutorial/tutorial_progress.hpp"

#include <algorithm>
#include <set>

namespace game {
using namespace rt;

// Whoever wants to be taught sees some buttons first when the story needs them, each with the hint that
// speaks of it, and not all at once. Whoever sets out before goes his own way, and needs them all: as he
// leaves home he is even asked to stay and build.
class ButtonsInTurn : public Component {
public:
    static constexpr int order = 200; // all buttons stand

    void OnStart() override {
        MiaQuests::Changed.Add(*this, [this] { Show(); });
        CallEvery("Show", 1, 1); // he may set out at any time
        Show();
    }
    void Show() {
        for (const auto& [name, step] : {std::pair{"Auto", MiaQuestKeyAction::HintWoodStone},
                                         {"Craft", MiaQuestKeyAction::CraftAxe},
                                         {"Build", MiaQuestKeyAction::HintBuilding}})
            if (Object* button = object->FindPath(name)) {
                const bool waits = StillToCome(step);
                if (waits && button->ActiveSelf())
                    waiting_.insert(name);
                if (waits || waiting_.erase(name) > 0) // a place may do without it anyway
                    button->SetActive(!waits);
            }
    }
    DESCRIBE(ButtonsInTurn, (Component), Show)

private:
    static bool StillToCome(MiaQuestKeyAction action) {
        MiaQuests* story = MiaQuests::Instance.Get();
        const bool taught = kTutorialAccept.Get() && kNeverLeftHome.Get();
        const MiaQuest* now = story && taught ? story->CurrentQuest() : nullptr;
        if (!now)
            return false;
        const auto step = std::ranges::find(story->taskList, action, &MiaQuest::keyAction);
        return step != story->taskList.end() &&
               (step->index > now->index ||
                (step->index == now->index && step->status == MiaQuestStatus::Briefing));
    }

    std::set<std::string> waiting_;
};
REGISTER_COMPONENT(ButtonsInTurn)

} // namespace game
