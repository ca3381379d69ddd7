/*
 * Lets a step of the story be done by looking into a certain box. When that box is closed while
 * its step runs, the step is stored as found, the hero remarks on it and Mia answers. The free
 * functions read the same stored value, so others can ask for the box as long as it is still to be
 * found.
 */
#include "quests/story/find.hpp"

#include "core/news.hpp"
#include "core/stored_value.hpp"
#include "inventory/box_trigger.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

// Holds only the latest step found, so a new find replaces the one before. 0 stands for none, and
// no find may use it as its step.
static constexpr StoredValue<int> kFound{"StoryFound", 0}; // step

// On a box.
class StoryFind : public Component {
public:
    int step = 0;
    std::string remark;  // term of what the hero says then
    std::string message; // and of what Mia answers
    Ref<Object> model;   // of what lies in it

    void OnStart() override {
        BoxTrigger::Closed.Add(*this, [this](const BoxTrigger& box) {
            // Without the last condition, each further closing during the same step would repeat
            // the remarks.
            if (box.object == object && Runs() && !HasFound(step))
                Find();
        });
        MiaQuests::Changed.Add(*this, [this] { ShowModel(); });
        ShowModel();
    }
    DESCRIBE(StoryFind, (Component), step, remark, message, model)

private:
    bool Runs() const {
        const MiaQuest* now = MiaQuests::Instance ? MiaQuests::Instance->CurrentQuest() : nullptr;
        return now && now->index == step && now->status == MiaQuestStatus::Agree;
    }
    void ShowModel() {
        if (model)
            model->SetActive(Runs() && !HasFound(step));
    }
    void Find() {
        kFound.Set(step);
        News::Urgent(Locale::TextOr(remark, ""));
        // Runs() held just before, so there is an instance.
        MiaQuests::Instance->Remark(message);
    }
};
REGISTER_COMPONENT(StoryFind)

bool HasFound(int step) {
    return kFound.Get() == step;
}

Object* BoxOfFind(int step) {
    for (const StoryFind* find : FindAll<StoryFind>())
        if (find->step == step)
            return find->object;
    return nullptr;
}

Object* StillToFind(int step) {
    return HasFound(step) ? nullptr : BoxOfFind(step);
}

} // namespace game
