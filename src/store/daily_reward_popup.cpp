/*
 * Gives the daily gift and shows the whole row of days. GiveTodays fills and opens the window only
 * when DailyReward::GiveReward has paid, so the gift already belongs to the player when he sees
 * it. The button merely leads from the page of days to the page that says where the gift went, and
 * then closes. Today's number comes from kStraightDays, which GiveReward has just written.
 */
#include "store/daily_reward_popup.hpp"

#include "core/in_turn.hpp"
#include "core/item_names.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "quests/daily/straight_days.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(DailyRewardUIItem)
REGISTER_COMPONENT(DailyRewardPopup)

namespace {

std::string Number(const DataDailyReward& reward) {
    return reward.amount == 1 ? "" : std::to_string(reward.amount);
}

const char* Destination(ItemName item) {
    return item == ItemName::Money_Gold        ? "Gift/Gold"
           : item == ItemName::Heal_Reanimator ? "Gift/Reanimator"
                                               : "Gift/ByMail";
}

} // namespace

void DailyRewardUIItem::Show(const DataDailyReward& reward, int number, int today) {
    gift->Show(reward.itemID, Number(reward));
    day->SetText(std::to_string(number));
    // On day 4 the first three are marked as received, the fourth as selected, and the later ones
    // not at all.
    received->SetActive(number < today);
    selected->SetActive(number == today);
}

void DailyRewardPopup::OnStart() {
    GiveTodays();
    CallEvery("GiveTodays", 60, 60); // a walk over the map may last past midnight
}

void DailyRewardPopup::GiveTodays() {
    // Read before GiveReward overwrites it, as the text below compares both counts.
    const int before = kStraightDays.Get();
    if (!DailyReward::GiveReward())
        return;
    Fill();
    const int today = kStraightDays.Get();
    // A count that falls from 4 to 1 means a missed day. From 10 to 1 the row was completed, and
    // from 0 it is the first gift, so both get the usual text.
    about->SetText(Locale::TextOr(today == 10                               ? "Gift/Last"
                                  : today == 1 && before > 0 && before < 10 ? "Gift/Missed"
                                                                            : "Gift/About",
                                  ""));
    InTurn::Show(*window);
}

void DailyRewardPopup::Fill() {
    const std::vector<DataDailyReward> rewards = DailyReward::dataRewards();
    const int today = kStraightDays.Get();
    for (std::size_t i = 0; i < rewards.size(); ++i)
        Row(*itemsUI, *itemUI, i).Get<DailyRewardUIItem>()->Show(rewards[i], static_cast<int>(i) + 1, today);
    // GiveReward has just succeeded, so the count lies between 1 and the number of rewards.
    const DataDailyReward& reward = rewards[static_cast<std::size_t>(today - 1)];
    todayReward->Show(reward.itemID, Number(reward));
    icon->Show(reward.itemID, Number(reward));
    todayRewardSpecialFrame->SetActive(today == 3 || today == 7 || today == 10);
    expirienceBar->Set(static_cast<float>(today));
    button->SetText(Locale::TextOr("Gift/Take", ""));
    // Goes back to the first page, since an earlier press may have left the second one open.
    mainWindow->SetActive(true);
    PickupRewardWindow->SetActive(false);
}

void DailyRewardPopup::OnTakeReward() {
    // The visible page tells which press this is: the second one closes.
    if (PickupRewardWindow->Active())
        return window->Hide();
    const int today = kStraightDays.Get();
    // Reads the draw that was kept, so it names the same item that was granted.
    const ItemName item = DailyReward::dataRewards()[static_cast<std::size_t>(today - 1)].itemID;
    mainWindow->SetActive(false);
    PickupRewardWindow->SetActive(true);
    about->SetText(ItemManager::database()[item].nameLocalize() + "\n" +
                   Locale::TextOr(Destination(item), "") +
                   (today == 10 ? "\n" + Locale::TextOr("Gift/Experience", "") : ""));
    button->SetText(Locale::TextOr("Gift/Thanks", ""));
}

} // namespace game
