#include "quests/mia_quests.hpp"
#include "runtime/interface/panel.hpp"

namespace game {

// Stands on the panel of the mailbox: who closes it has read his mail.
class MiaQuestCheckMail : public rt::Component {
public:
    void OnStart() override {
        if (auto* panel = object->Get<rt::Panel>())
            panel->hiddenEvent.Add(*this, [] {
                if (MiaQuests::Instance)
                    MiaQuests::Instance->MiaQuestCheckMailFinish();
            });
    }
    DESCRIBE(MiaQuestCheckMail, (rt::Component))
};
REGISTER_COMPONENT(MiaQuestCheckMail)

} // namespace game
