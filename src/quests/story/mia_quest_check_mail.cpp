#include "quests/story/mia_quests.hpp"
#include "runtime/interface/panel.hpp"

#include <utility>

namespace game {

// Stands on the panel of the mailbox: who looked into it has read his mail, once the whole window is closed
// and nothing hides what is said then.
class MiaQuestCheckMail : public rt::Component {
public:
    void OnStart() override {
        auto* mail = object->Get<rt::Panel>();
        auto* window = object->Parent() ? object->Parent()->GetInParents<rt::Panel>() : nullptr;
        if (!mail || !window)
            return;
        mail->hiddenEvent.Add(*this, [this, window] {
            read_ = true;
            if (!window->shown)
                Finish();
        });
        window->hiddenEvent.Add(*this, [this] { Finish(); });
    }
    DESCRIBE(MiaQuestCheckMail, (rt::Component))

private:
    void Finish() {
        if (std::exchange(read_, false) && MiaQuests::Instance)
            MiaQuests::Instance->MiaQuestCheckMailFinish();
    }
    bool read_ = false;
};
REGISTER_COMPONENT(MiaQuestCheckMail)

} // namespace game
