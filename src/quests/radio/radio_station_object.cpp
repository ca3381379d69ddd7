/*
 * Powers a radio mast and starts its animations. Repaired goes through OpenDoorNoSound to PowerUP
 * and then adds the news.
 */
#include "core/news.hpp"
#include "locations/doors/generators.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/render.hpp"
#include "runtime/text/locale.hpp"

namespace game {

// A silent radio mast that the hero can bring back on the air.
class RadioStationObject : public PowerSource {
public:
    std::vector<rt::Ref<rt::Animator>> RadioStationAnimator; // get "StartAnimation"

    void PowerUP() override {
        PowerSource::PowerUP();
        for (const auto& part : RadioStationAnimator)
            if (part)
                part->SetTrigger("StartAnimation");
    }
    void Repaired() override {
        OpenDoorNoSound();
        // Shown even when the mast was open already.
        News::Urgent(rt::Locale::TextOr("Radio_Popup/Repaired", ""));
    }
    void OpenDoorNoSound() override {
        // A mast that is open stops here, so its animations aren't triggered a second time.
        if (_isOpen)
            return;
        SetOpen(true);
        PowerUP();
    }
    DESCRIBE(RadioStationObject, (PowerSource), RadioStationAnimator)
};
REGISTER_COMPONENT(RadioStationObject)

} // namespace game
