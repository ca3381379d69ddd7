// Whom the player meets in the raiders' camp.
#include "core/news.hpp"
#include "core/raider_status.hpp"
#include "core/saving.hpp"
#include "items/player.hpp"
#include "quests/raiders/raider_dialog.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "runtime/text/locale.hpp"
#include "trade/shop_trigger.hpp"
#include "trade/trader_object.hpp"
#include "worldmap/events/event_place.hpp"
#include "worldmap/events/timer_destroy_locations.hpp"

namespace game {
using namespace rt;

// The boss: what he says goes by how far the player is with them. When there is loot to share, the window
// for it opens; before the player has been in the house there is none.
class RaiderTrigger : public ShopTrigger {
public:
    RaiderTrigger() { windowName = "Raider"; }
    bool CanUse(Player& player) const override {
        if (kRaiderStatus.Get() == RaiderStatus::SentOut && !TargetAwaitsHim())
            return ShopTrigger::CanUse(player);
        ShowWindow();
        return false;
    }
    DESCRIBE(RaiderTrigger, (ShopTrigger))

private:
    static void ShowWindow() {
        RaiderQuests* quests = RaiderQuests::Instance.Get();
        RaiderDialog* dialog = RaiderDialog::Instance.Get();
        const int status = kRaiderStatus.Get();
        if (quests && dialog && status == RaiderStatus::Called) {
            const PlayerPrefsExtend::OneCommit together;
            quests->GenerateRaidersStartedQuests();
            kRaiderStatus.Set(RaiderStatus::Working);
            const EventPlace& camp = kEventPlaces[kRaiderCamp]; // their tasks would go with it
            TimerDestroyLocations::SetLeft(camp, static_cast<float>(camp.mostLife));
            dialog->Tell();
        } else if (status == RaiderStatus::Working) {
            RaiderDialog::ShowTasks();
        } else if (dialog && status == RaiderStatus::RaidProposed) {
            dialog->Propose();
        } else if (status == RaiderStatus::SentOut) {
            News::Urgent(
                kTargetWaits.Get() // it gets its name there
                    ? Locale::TextOr("Raiders/HouseComes", "")
                    : Locale::Fill(Locale::TextOr("Raiders/HouseFirst", ""), "house", kTargetName.Get()));
        } else {
            News::Urgent(Locale::TextOr("Raiders/RaidersNoJob", "Nothing for you today"));
        }
    }
};
REGISTER_COMPONENT(RaiderTrigger)

// The others only say who the boss is.
class TalkRaiderObject : public TraderObject {
public:
    void ApplyIteraction() override {
        News::Urgent(Locale::TextOr("Raiders/RaidersGoBos", "Talk to the boss"));
        TraderObject::ApplyIteraction();
    }
    DESCRIBE(TalkRaiderObject, (TraderObject))
};
REGISTER_COMPONENT(TalkRaiderObject)

} // namespace game
