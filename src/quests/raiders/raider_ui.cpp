/*
 * Weighs what the player lays on the offer and turns it into reputation with a text for each step.
 * A change only sets a flag; the next late update recounts everything in RepaintLayout, whose
 * currentReputation then decides the reply, whether more is taken and how the share ends. Sharing
 * and refusing both go through End, which sets the raiders' status and closes their share task.
 */
#include "quests/raiders/raider_ui.hpp"

#include "core/news.hpp"
#include "core/player_state.hpp"
#include "core/raider_status.hpp"
#include "core/saving.hpp"
#include "items/inventory_message.hpp"
#include "items/item_collection_base.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/math/random.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"
#include "trade/barter.hpp"
#include "worldmap/events/timer_destroy_locations.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(RaiderUI)

namespace {

float WorthOf(const InventoryItemBase& item) { // the whole stack
    return Barter::WorthOf(item) * static_cast<float>(item.currentStackSize);
}

} // namespace

// Fractions are dropped twice: 240 coins are 16 units and earn 4, 285 are 19 and still earn 4.
// Below 4 units, or 60 coins, nothing is earned, and from 20 units, or 300 coins, it stays at 5.
int RaiderUI::ReputationFor(float worth) {
    constexpr int step = 4;
    return std::clamp(static_cast<int>(worth) / step, 0, mostReputation);
}

// What is laid beside a share that earns the most would be gone for nothing.
bool RaiderUI::Takes(const ItemPtr& item) const {
    // Goes by the last repaint, so currentReputation has to be up to date before the next thing is
    // offered.
    const bool enough = currentReputation == mostReputation;
    if (enough)
        LangDatabase::Notice("offerIsEnough").Show({item->nameLocalize(), item->description()});
    return !enough;
}

void RaiderUI::OnCreate() {
    window->shownEvent.Add(*this, [this] {
        // Each opening starts with an empty offer. The flag set below makes the texts and buttons
        // follow it even if nothing is laid down.
        offer->collection->Clear();
        const MiaQuest* step = MiaQuests::Instance ? MiaQuests::Instance->CurrentQuest() : nullptr;
        const bool storyWaits = step && step->type == MiaQuestType::RaidersShare;
        nothingMeans->SetTerm(storyWaits ? "Raiders/NoShareAsk_Story" : "Raiders/NoShareAsk");
        changed_ = true;
    });
}

std::string RaiderUI::PriceOf(const InventoryItemBase& item) const {
    return FormatNumber(WorthOf(item), "0");
}

// --- what it earns

void RaiderUI::OnLateUpdate() {
    // The flag is cleared only while the window is shown, so a change made while it is hidden
    // waits for the next opening. Several changes in one frame cost one repaint.
    if (window->shown && std::exchange(changed_, false))
        RepaintLayout();
}

void RaiderUI::RepaintLayout() {
    // Has to come before the sum, or things he no longer has would still add to the worth.
    ForgetWhatIsGone();
    float worth = 0;
    for (const ItemPtr& item : offer->collection->GetItems())
        worth += WorthOf(*item) / coinsForOne;
    for (const ItemCollectionView* view : {bag.Get(), quick.Get(), offer.Get()})
        for (const auto& slot : view->Slots())
            slot->Repaint();
    currentReputation = ReputationFor(worth);
    // Message 1 is for an empty offer, 2a or 2b for one that earns nothing, and 3 to 7 for a
    // reputation of 1 to 5.
    const std::string says = worth <= 0               ? "1"
                             : currentReputation == 0 ? (Random::Int(0, 2) ? "2a" : "2b")
                                                      : std::to_string(currentReputation + 2);
    const bool missedIt = worth <= 0 && !TargetOpened(); // the owners were back before he came
    description->SetText(
        Locale::TextOr(missedIt ? "Raiders/Quest_17_HouseGone" : "Raiders/Raider_Msg" + says, ""));
    // Goes by worth, not by reputation: a share too small to earn anything can still be given, and
    // one of the two buttons is always there.
    shareButton->SetActive(worth > 0);
    noShareButton->SetActive(worth <= 0);
    if (PlayerState::Instance)
        reputation->SetText(fmt::format("{} R", PlayerState::Instance->Reputation()));
    reputationAdd->SetText(currentReputation > 0 ? fmt::format("(+{} R)", currentReputation) : "");
}

void RaiderUI::OnShareButtonClicked() {
    currentReputation > 0 ? OnCraftButtonClicked() : reallySoLittle->Show();
}

void RaiderUI::OnCraftButtonClicked() {
    RepaintLayout(); // he may have used some of it since
    // After the recount this button is off exactly when nothing of worth is left on the offer.
    if (!shareButton->Active())
        return;
    {
        const PlayerPrefsExtend::OneCommit together;
        // Only now do the things leave the collection to which each belongs, as whole stacks.
        for (const ItemPtr& item : offer->collection->GetItems())
            item->itemCollection->TakeFrom(item->index, item->currentStackSize);
        if (currentReputation > 0)
            PlayerState::Instance->SetReputation(PlayerState::Instance->Reputation() + currentReputation);
        // A share that earned nothing is gone all the same and leaves them offended.
        End(currentReputation > 0);
        if (MiaQuests::Instance)
            MiaQuests::Instance->CloseQuest("", MiaQuestType::RaidersShare);
        PlayerPrefsExtend::Save();
    }
    window->Hide();
}

void RaiderUI::OnNoShareButtonClicked() {
    End(false);
    window->Hide();
}

void RaiderUI::End(bool content) {
    News::Urgent(
        Locale::TextOr(content ? "Raiders/Raider_Notification2" : "Raiders/Raider_Notification1", ""));
    kRaiderStatus.Set(content ? RaiderStatus::Shared : RaiderStatus::Offended);
    // Offended raiders leave at once, while content ones keep the time their camp has.
    if (!content)
        TimerDestroyLocations::SetLeft(kEventPlaces[kRaiderCamp], 0);
    if (RaiderQuests::Instance)
        RaiderQuests::Instance->RaidersShare();
}

} // namespace game
