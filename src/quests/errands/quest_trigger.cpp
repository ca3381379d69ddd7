#include "quests/errands/quest.hpp"
#include "trade/shop_trigger.hpp"

namespace game {

// On the adventurer: takes what was found, or talks of what he wants.
class QuestTrigger : public TraderTrigger {
public:
    QuestTrigger() { uniqueName = "Quest"; }
    DESCRIBE(QuestTrigger, (TraderTrigger))

protected:
    void HasNothing() const override {
        if (Quest::Instance)
            Quest::Instance->ChekQuestTask();
    }
};
REGISTER_COMPONENT(QuestTrigger)

} // namespace game
