// How finely the game draws: the player's choice, for all places and starts.
#include "core/player_prefs_extend.hpp"
#include "hud/settings_popup.hpp"
#include "locations/change_water_quality.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/render/capped_frames.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

class SetQualityGraphics : public Component {
public:
    Ref<DropDown> dropdownQuality;

    // Runs when the player picks an entry in the drop-down, and passes the level on to the screen,
    // the water and the settings window's changed flag.
    void SetQuality(int level) {
        Screen::SetQuality(level);
        for (ChangeWaterQuality* water : FindAll<ChangeWaterQuality>(true)) // what is away now may come back
            water->ChangeWaterQualityGraphics(level);
        // A further choice destroys the CappedFrames held before and makes a new one, so this
        // component holds one at most.
        cap_.emplace(30);
        // Stores what Screen reports after the change, not the level asked for, so the next start
        // restores the level really in force.
        PlayerPrefsExtend::SetInt(kKey, Screen::Quality());
        if (SettingsPopup::Instance)
            SettingsPopup::Instance->settingsChanging = true;
    }

    void OnCreate() override {
        // Comes before the check for the drop-down, so an object without one still restores the
        // stored level.
        if (PlayerPrefsExtend::HasKey(kKey))
            Screen::SetQuality(PlayerPrefsExtend::GetInt(kKey));
        if (!dropdownQuality)
            return;
        // Set before the handler is connected, so that showing the stored level does not count as
        // a choice by the player.
        dropdownQuality->selected = Screen::Quality();
        dropdownQuality->changed.Add(*this, [this](int level) { SetQuality(level); });
        Locale::Changed().Add(*this, [this] { Name(); });
        Name();
    }
    DESCRIBE(SetQualityGraphics, (Component), dropdownQuality, SetQuality)

private:
    static constexpr const char* kKey = "GraphicsQuality";
    std::optional<CappedFrames> cap_; // until he leaves the place
    // Builds the options anew at each change of language. The label is set by hand from the same
    // list, so selected must be 0, 1 or 2.
    void Name() {
        dropdownQuality->options = {Locale::TextOr("Settings_Popup/Low", "Low"),
                                    Locale::TextOr("Settings_Popup/Middle", "Medium"),
                                    Locale::TextOr("Settings_Popup/High", "High")};
        dropdownQuality->label->SetText(
            dropdownQuality->options[static_cast<std::size_t>(dropdownQuality->selected)]);
    }
};
REGISTER_COMPONENT(SetQualityGraphics)

} // namespace game
