// Beside a broken bench: the story waits for its repair, or finds it done already.
#include "crafting/craft_object.hpp"
#include "quests/story/mia_quests.hpp"

namespace game {
using namespace rt;

// Closes the current story step of the kind in type once the bench on the same object is whole. It
// looks a second after the start and after each step taken, and at once on a repair, so a bench
// mended before she asked counts too.
class MiaQuestsRepair : public Component {
public:
    MiaQuestType type = MiaQuestType::None;

    void OnStart() override {
        if (auto* bench = object->Get<CraftObject>())
            bench->OnRepaired.Add(*this, [this](CraftObject&) { Look(); });
        MiaQuests::Taken.Add(*this, [this](const MiaQuest&) { CallLater([this] { Look(); }, 1); });
        CallLater([this] { Look(); }, 1);
    }
    DESCRIBE(MiaQuestsRepair, (Component), type)

private:
    void Look() const {
        const auto* bench = object->Get<CraftObject>();
        const MiaQuest* step = MiaQuests::Instance ? MiaQuests::Instance->CurrentQuest() : nullptr;
        if (bench && !bench->IsBroken() && step && step->type == type)
            MiaQuests::Instance->CloseQuest("", type);
    }
};
REGISTER_COMPONENT(MiaQuestsRepair)

} // namespace game
