// At a neighbour's: whoever was told on three visits which tools it takes knows it.
#include "building/trigger_message.hpp"
#include "core/stored_value.hpp"
#include "runtime/scene/world.hpp"

namespace game {
using namespace rt;

class MessageFlag : public Component {
    static constexpr StoredValue<int> kVisits{"NumberMessagesPickaxe"};
    static constexpr int kEnough = 3;
    bool _showFlag = false; // counted

public:
    void OnEnable() override {
        TriggerMessage::OnMessageShow.Add(*this, [this] {
            if (!std::exchange(_showFlag, true))
                kVisits.Set(kVisits.Get() + 1);
        });
    }
    void OnDisable() override { TriggerMessage::OnMessageShow.RemoveAll(*this); }
    void OnStart() override {
        if (kVisits.Get() >= kEnough)
            for (TriggerMessage* message : FindAll<TriggerMessage>())
                Destroy(message);
    }
    DESCRIBE(MessageFlag, (Component))
};
REGISTER_COMPONENT(MessageFlag)

} // namespace game
