#include "core/item_names.hpp"
#include "core/kellbrook_logger.hpp"
#include "core/news.hpp"
#include "core/stored_value.hpp"
#include "inventory/trigger_base.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "items/player.hpp"
#include "locations/traps/hero_zone.hpp"
#include "quests/radio/radio_ui.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/houses/nairbor_show.hpp"

namespace game {

// The radio that stands at home. Its marker shows while a station has news.
class RadioTrigger : public TriggerBase {
public:
    rt::Ref<rt::Object> marker;

    rt::Panel* window() const override {
        const UIWindow* radio = UIWindow::Find(ItemWindow::radio);
        return radio ? radio->object->Get<rt::Panel>() : nullptr;
    }
    void OnStart() override {
        if (!window())
            return KellbrookLogger::LogWarning(
                "No Radio window set, yet there's a Radio object in the scene");
        CallEvery("ShowMarker", 0, 5);
    }
    void ShowMarker() {
        if (marker)
            marker->SetActive(RadioStations::AnyNews());
    }
    DESCRIBE(RadioTrigger, (TriggerBase), marker, ShowMarker)

protected:
    void OnTriggerUsed(Player&) override {}
    void OnTriggerUnUsed() override { ShowMarker(); }
};
REGISTER_COMPONENT(RadioTrigger)

// Whoever comes to his radio with an antenna hears once what it is good for.
class ShowRadioHintPopUp : public HeroZone {
    void HeroCame() override {
        static constexpr StoredValue<bool> kShown{"RadioHintPopUpFirstSHow"};
        if (kShown.Get() || InventoryManager::GetItemCount(ItemName::Resources_ParabolicAntenna) == 0)
            return;
        kShown.Set(true);
        News::Urgent(rt::Locale::TextOr("Radio_Popup/Antenna", ""));
    }

public:
    DESCRIBE(ShowRadioHintPopUp, (HeroZone))
};
REGISTER_COMPONENT(ShowRadioHintPopUp)

// On the improved radio: with it the player hears of his neighbours.
class ImprovedRadioController : public rt::Component {
public:
    void OnStart() override {
        if (!kRadioImproved.Get())
            News::Urgent(
                ItemManager::database()[ItemName::FurnitureCompleted_ImprovedRadio].descriptionLocalize());
        kRadioImproved.Set(true);
    }
    DESCRIBE(ImprovedRadioController, (rt::Component))
};
REGISTER_COMPONENT(ImprovedRadioController)

} // namespace game
