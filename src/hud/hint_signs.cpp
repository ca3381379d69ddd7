#include "building/building_assistant.hpp"
#include "core/hints.hpp"
#include "core/presses.hpp"
#include "hud/menu_exit.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>
#include <iterator>
#include <map>

namespace game {
using namespace rt;

namespace {

struct Subject {
    Hint hint;
    const char* button;    // that it speaks of, beside this object; "": none that opens a window
    bool readOnce = false; // a look at that window is enough
};
constexpr Subject kSubjects[] = {{Hint::Mail, "OpenStore"},
                                 {Hint::Craft, "Actions/Craft"},
                                 {Hint::Building, "Actions/Build"},
                                 {Hint::Horde, "Target", true},
                                 {Hint::Attack, ""},
                                 {Hint::Sneak, ""},
                                 {Hint::Auto, ""}};

} // namespace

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
        BuildingAssistant::Begun.Add(*this, [] { Hints::Follow(Hint::Building); });
    }
    void OnStart() override {
        for (const Subject& subject : kSubjects)
            if (Object* sign = Sign(subject.hint))
                sign->GetOrAdd<Button>().onClick.listeners.Add(*this, [this, &subject] {
                    if (const Object* named = *subject.button ? Beside(subject.button) : nullptr)
                        named->Get<Button>()->Click();
                    if (subject.readOnce || !*subject.button) // what lies beneath is free again
                        Hints::Follow(subject.hint);
                });
        for (const Hint waits : {Hint::Mail, Hint::Building, Hint::Horde}) // wherever he has been since
            if (!Hints::Done(waits))
                Show(waits);
    }
    void OnUpdate() override {
        const bool reads = std::ranges::any_of(left_, [](const auto& one) { return one.second > 0; });
        if (!reads || MenuExit::AnyOpen()) // he can't read them beneath a window
            return;
        for (auto& [hint, left] : left_)
            if (left > 0 && (left -= Time().delta) <= 0)
                Hints::Follow(hint);
    }
    DESCRIBE(HintSigns, (Component))

private:
    static constexpr float kSeconds = 30;
    Object* Beside(const char* path) const { return object->Parent()->FindPath(path); }
    Object* Sign(Hint hint) const { return object->FindPath(EnumName(hint)); }
    void Show(Hint hint) {
        Object* sign = Sign(hint);
        const auto* subject = std::ranges::find(kSubjects, hint, &Subject::hint);
        const bool here = subject == std::end(kSubjects) || !*subject->button || Beside(subject->button);
        if (!sign || !here) // it waits for a place with that button
            return;
        sign->SetActive(true);
        left_.try_emplace(hint, kSeconds); // asked for again, it stays until he follows it
    }
    std::map<Hint, float> left_; // seconds to read each; 0 or less: he has had them
};
REGISTER_COMPONENT(HintSigns)

} // namespace game
