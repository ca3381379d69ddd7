// Warns the player while he looks into a window: that somebody is after the hero, and that something hurts
// him.
#include "characters/hunted.hpp"
#include "core/event_manager.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"

#include <utility>

namespace game {

class HurtNotice : public rt::Component {
public:
    rt::Ref<rt::LocalisedText> text;
    std::string hunted = "Bag/Hunted", hurt = "Bag/Danger";

    void OnCreate() override {
        auto* window = object->Parent()->GetInParents<rt::Panel>();
        if (!window)
            return;
        window->shownEvent.Add(*this, [this] { Watch(); });
        if (window->shown) // a terminal's is made as it opens
            Watch();
        window->hiddenEvent.Add(*this, [this] {
            open_ = false;
            EventManager::StopListening<&HurtNotice::PlayerDamageTaken>(Events::PlayerDamageTaken, *this);
            object->Get<rt::Panel>()->Hide();
        });
    }
    void OnUpdate() override {
        if (!open_)
            return;
        const int hunters = Hunted::Instance ? Hunted::Instance->HuntingEnemiesCount : 0;
        if (hunters > std::exchange(hunters_, hunters))
            Warn(hunted);
        if (rt::Time().unscaledNow > until_)
            object->Get<rt::Panel>()->Hide();
    }
    DESCRIBE(HurtNotice, (rt::Component), text, hunted, hurt)

private:
    void Watch() {
        open_ = true;
        hunters_ = 0; // who is after him already counts too
        EventManager::StartListening<&HurtNotice::PlayerDamageTaken>(Events::PlayerDamageTaken, *this);
    }
    void PlayerDamageTaken() { Warn(hurt); }
    void Warn(const std::string& term) {
        constexpr double shown = 4; // seconds after the last of it
        until_ = rt::Time().unscaledNow + shown;
        if (text && text->term != term)
            text->SetTerm(term);
        object->Get<rt::Panel>()->Show();
    }

    bool open_ = false; // the window
    int hunters_ = 0;
    double until_ = 0;
};
REGISTER_COMPONENT(HurtNotice)

} // namespace game
