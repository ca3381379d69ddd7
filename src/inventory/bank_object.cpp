// Where the player reaches his bank.
#include "inventory/trigger_base.hpp"
#include "items/player.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/scene/world.hpp"

namespace game {

// Adds only the choice of window to TriggerBase; using the trigger or ceasing to has no effect of
// its own here.
class BankObject : public TriggerBase {
public:
    rt::Panel* window() const override {
        // Searched by name at each call, and null while no such object is found.
        const rt::Object* found = rt::FindObject("BankWindow");
        return found ? found->Get<rt::Panel>() : nullptr;
    }
    DESCRIBE(BankObject, (TriggerBase))

protected:
    void OnTriggerUsed(Player&) override {}
    void OnTriggerUnUsed() override {}
};
REGISTER_COMPONENT(BankObject)

} // namespace game
