/*
 * One window serves three talks with the raiders: their call by radio, their closing words and
 * their proposal of a raid. Show offers either OK or Agree, never both. What OK does depends on
 * kRaiderStatus, not on the text shown: it moves NoContact to Called, or opens the tasks while the
 * raiders are Working. Agree moves the status on to SentOut.
 */
#include "quests/raiders/raider_dialog.hpp"

#include "core/news.hpp"
#include "core/player_state.hpp"
#include "core/raider_status.hpp"
#include "core/saving.hpp"
#include "core/shops_state.hpp"
#include "quests/errands/quest.hpp"
#include "quests/radio/radio_ui.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "quests/windows/quest_list.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/events/event_calendar.hpp"
#include "worldmap/events/timer_destroy_locations.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(RaiderDialog)

namespace {

// The answer tells the asker whether the proposal was shown; outside the camp's scene, or without
// a dialog, it is false.
const bool proposal = RaiderQuests::ProposeRaid.Answer([] {
    if (!RaiderDialog::Instance || ActiveSceneName() != "RaiderCamp")
        return false;
    RaiderDialog::Instance->Propose();
    return true;
});

void Say(const char* term) {
    // A term without text is passed over, so no empty news appears.
    if (const std::string text = Locale::TextOr(term, ""); !text.empty())
        News::Urgent(text);
}

} // namespace

void RaiderDialog::OnCreate() {
    Instance = this;
}

void RaiderDialog::Show(const char* who, const char* what, bool proposes) {
    title->SetText(Locale::TextOr(who, ""));
    description->SetText(Locale::TextOr(what, ""));
    okButton->SetActive(!proposes);
    agreeButton->SetActive(proposes);
    window->Show();
}

void RaiderDialog::Call() {
    Show("Radio_Popup/DialogRaider_Title", "Radio_Popup/DialogRaider_Msg", false);
}
void RaiderDialog::Tell() {
    Show("Radio_Popup/Raider_Name", "Raiders/CompleteAllQuest_Label", false);
}
void RaiderDialog::Propose() {
    Show("Radio_Popup/Raider_Name", "Raiders/ProposalMessage_Reid", true);
}

void RaiderDialog::ShowTasks() {
    Quest::OpenListWnd(ToggleType::Quest);
    auto* list = FindFirst<QuestList>();
    if (!list)
        return;
    list->flagDialogueWithRaider = true;
    const std::vector<QuestEntry> quests = RunningQuests();
    // The first quest whose goods are complete is opened at once; with none, the list just stays
    // open.
    const auto brought = std::ranges::find_if(quests, [](const QuestEntry& quest) {
        const QuestDetail detail = DetailOf(quest);
        return detail.toHandOver && detail.enough;
    });
    if (brought != quests.end())
        list->ShowTask(*brought);
}

void RaiderDialog::Ok() {
    window->Hide();
    if (kRaiderStatus.Get() == RaiderStatus::Working)
        return ShowTasks();
    PlayerState* hub = PlayerState::Instance.Get();
    // In any other status OK merely closes the window, so a call already accepted can't send the
    // camp twice.
    if (!hub || kRaiderStatus.Get() != RaiderStatus::NoContact)
        return;
    {
        // Lives to the end of the block, so the camp, the status and the shops change under one
        // commit. The radio answers only after it.
        const PlayerPrefsExtend::OneCommit together;
        EventCalendar::Send(kRaiderCamp);
        kRaiderStatus.Set(RaiderStatus::Called);
        ShopsState::Instance->GenarateReputationShop();
    }
    if (RadioUI::Instance)
        RadioUI::Instance->Accepted();
    // Just a warning: the camp has been sent by now, whatever his level.
    if (hub->LVL < EventCalendar::leastLevel)
        Say("Raiders/TooWeak");
}

// Doesn't look at the status itself; it relies on Propose being the only talk that shows its
// button.
void RaiderDialog::Agree() {
    window->Hide();
    {
        const PlayerPrefsExtend::OneCommit together;
        EventCalendar::Send(kRaidersTarget);
        kTargetWaits.Set(true);
        kTargetSeen.Forget();
        const EventPlace& camp = kEventPlaces[kRaiderCamp]; // it waits until he has seen where the house is
        TimerDestroyLocations::SetLeft(camp, static_cast<float>(camp.mostLife));
        kRaiderStatus.Set(RaiderStatus::SentOut);
        if (RaiderQuests::Instance)
            RaiderQuests::Instance->RaidersCloseCoordOpenShare();
    }
    Say("Raiders/GoodLuck");
}

} // namespace game
