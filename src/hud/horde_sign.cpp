// Counts down to the horde at home, and then what is left of it.
#include "enemies/zombie_wave_control.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

class HordeSign : public Component {
public:
    Ref<Object> panel;
    Ref<Text> text;
    float from = 600; // shown from that many seconds before it comes

    void OnUpdate() override {
        const auto* horde = ZombieWaveControl::Instance.Get();
        if (!horde || !panel || !text)
            return;
        std::string says;
        if (const int left = horde->Left(); left > 0)
            says = Replace(Locale::TextOr("Horde/Left", "Horde: {0}"), "{0}", std::to_string(left));
        else if (const int seconds = static_cast<int>(horde->timeLeftToAttack);
                 horde->IsComing() && horde->timeLeftToAttack < from)
            says = Replace(Locale::TextOr("Horde/In", "Horde in {0}"), "{0}", MinuteClock(seconds));
        panel->SetActive(!says.empty());
        if (!says.empty() && says != text->text)
            text->SetText(says);
    }
    DESCRIBE(HordeSign, (Component), panel, text, from)
};
REGISTER_COMPONENT(HordeSign)

} // namespace game
