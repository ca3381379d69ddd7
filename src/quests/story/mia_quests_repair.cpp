// Beside a broken bench: the story waits for its repair.
#include "crafting/craft_object.hpp"
#include "quests/mia_quests.hpp"

namespace game {
using namespace rt;

class MiaQuestsRepair : public Component {
public:
    MiaQuestType type = MiaQuestType::None;

    void OnStart() override {
        if (auto* bench = object->Get<CraftObject>())
            bench->OnRepaired.Add(*this, [this](CraftObject&) {
                if (MiaQuests::Instance)
                    MiaQuests::Instance->CloseQuest("", type);
            });
    }
    DESCRIBE(MiaQuestsRepair, (Component), type)
};
REGISTER_COMPONENT(MiaQuestsRepair)

} // namespace game
