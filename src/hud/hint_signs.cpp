#include "core/hints.hpp"
#include "core/presses.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/scene/world.hpp"

#include <set>

namespace game {
using namespace rt;

// Shows each hint that has a child of its name here, beside what it speaks of, until he follows it or has had
// time to read it. A tap on one presses the button that it speaks of, where that opens a window.
class HintSigns : public Component {
public:
    void OnCreate() override {
        Hints::Due.Add(*this, [this](Hint hint) { Show(hint); });
        Hints::Followed.Add(*this, [this](Hint hint) {
            if (Object* sign = Sign(hint))
                sign->SetActive(false);
        });
        Presses::Made.Add(*this, [this](Press press) {
            for (const auto& [button, hint] : {std::pair{Press::Attack, Hint::Attack},
                                               {Press::Sneak, Hint::Sneak},
                                               {Press::Crafting, Hint::Craft}})
                if (const Object* sign = press == button ? Sign(hint) : nullptr; sign && sign->Active())
                    Hints::Follow(hint);
        });
    }
    void OnStart() override {
        for (const auto& [hint, button] : {std::pair{Hint::Mail, "OpenStore"},
                                           {Hint::Craft, "Actions/Craft"},
                                           {Hint::Building, "Actions/Build"},
                                           {Hint::Attack, ""},
                                           {Hint::Sneak, ""},
                                           {Hint::Auto, ""}})
            if (Object* sign = Sign(hint))
                sign->GetOrAdd<Button>().onClick.listeners.Add(*this, [this, hint, button] {
                    const Object* named = *button ? object->Parent()->FindPath(button) : nullptr;
                    if (named)
                        named->Get<Button>()->Click();
                    else // he has read it, and what lies beneath is free again
                        Hints::Follow(hint);
                });
        if (!Hints::Done(Hint::Mail)) // the letter waits wherever he goes
            Show(Hint::Mail);
    }
    DESCRIBE(HintSigns, (Component))

private:
    static constexpr float kSeconds = 30;

    Object* Sign(Hint hint) const { return object->FindPath(EnumName(hint)); }
    void Show(Hint hint) {
        Object* sign = Sign(hint);
        if (!sign)
            return;
        sign->SetActive(true);
        if (shown_.insert(hint).second) // asked for again, it stays until he follows it
            CallLater([hint] { Hints::Follow(hint); }, kSeconds);
    }
    std::set<Hint> shown_;
};
REGISTER_COMPONENT(HintSigns)

} // namespace game
