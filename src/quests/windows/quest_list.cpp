/*
 * Shows the player's running quests as rows, with the full text and the buttons for the chosen
 * one. Opening the window picks a page and ends in ShowQuestList, which fetches RunningQuests
 * anew, finds the chosen entry again and fills rows, counters and details. A touched row hands its
 * entry to ShowTask, and the raiders' buttons act on chosen_ and then redraw or close. While the
 * window is shown the redraw repeats about once a second, so chosen_ can change without a touch.
 */
#include "quests/windows/quest_list.hpp"

#include "core/game.hpp"
#include "core/game_manager.hpp"
#include "core/player_state.hpp"
#include "core/raider_status.hpp"
#include "core/time_left.hpp"
#include "crafting/recipe_item.hpp"
#include "inventory/gold_question.hpp"
#include "quests/daily/daily_tasks.hpp"
#include "quests/place_on_map.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/map_scroll.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(QuestItem)
REGISTER_COMPONENT(QuestList)

namespace {

// Text, place and time can change while a quest runs, so starter and index alone identify it
// across redraws.
bool Same(const QuestEntry& a, const QuestEntry& b) {
    return a.questStarter == b.questStarter && a.questIndex == b.questIndex;
}

} // namespace

void QuestItem::Show(const QuestEntry& quest, bool isChosen) {
    // Choose later hands this copy to the list.
    quest_ = quest;
    description->SetText(quest.text);
    icon->sprite = quest.icon;
    tick->SetActive(quest.tick);
    timer->SetText(quest.secondsLeft ? TimeLeft(*quest.secondsLeft) : "");
    chosen->SetActive(isChosen);
}

void QuestItem::Choose() {
    if (auto* list = object->GetInParents<QuestList>())
        list->ShowTask(quest_);
}

void QuestList::OnCreate() {
    Quest::OpenListWnd.Add(*this, [this](ToggleType page) {
        window->Show();
        // With daily tasks but no quests, a request for Quest turns to Task, and the reverse holds
        // too. When both or neither have something, the requested page stays.
        const bool daily = DailyTasks::Instance && DailyTasks::Instance->NumberTasks() > 0;
        const bool quests = !RunningQuests().empty();
        if (page != ToggleType::Note && daily != quests) // no empty page beside a full one
            page = daily ? ToggleType::Task : ToggleType::Quest;
        OnToggle(page);
    });
    window->hiddenEvent.Add(*this, [this] { flagDialogueWithRaider = false; });
    for (std::size_t i = 0; i < toggles.size(); ++i)
        toggles[i]->changed.Add(*this, [this, i](bool on) {
            if (Object* page = Page(i))
                page->SetActive(on);
        });
}

Object* QuestList::Page(std::size_t toggle) const {
    // at throws for an index beyond the toggles.
    const Object& tab = *toggles.at(toggle)->object;
    return tab.Parent()->Parent()->FindPath(tab.Name());
}

void QuestList::OnToggle(ToggleType page) {
    int pages = 0;
    for (std::size_t i = 0; i < toggles.size(); ++i)
        pages += Page(i) != nullptr;
    for (std::size_t i = 0; i < toggles.size(); ++i)
        toggles[i]->object->SetActive(pages > 1 && Page(i));
    const auto asked = static_cast<std::size_t>(page);
    toggles[Page(asked) ? asked : static_cast<std::size_t>(ToggleType::Quest)]->Set(true);
    ShowQuestList();
    Opened(static_cast<int>(RunningQuests().size()));
}

void QuestList::ShowTask(const QuestEntry& quest) {
    chosen_ = quest;
    ShowQuestList();
}

void QuestList::ShowWay() {
    const FindWayToLocation* place = PlaceOnMap(chosen_.location);
    if (!place)
        return;
    window->Hide();
    MapScroll::Instance->Follow(*place->object);
}

void QuestList::OnGoldStore() {
    window->Hide();
    Game::OpeningStore("Quests", "coins");
}

void QuestList::AskToSkip() {
    const int price = DetailOf(chosen_).price;
    if (PlayerState::Instance->gold < static_cast<float>(price))
        return RaiderQuestSkip(); // says what he lacks
    // The regular redraw may move chosen_ to another quest while the question is open, for
    // instance when the task asked about has left the list. The copy in asked lets the answer
    // count only if the same task is still chosen.
    question->Ask(Locale::TextOr("Raiders/SkipAsk", ""), price, [this, asked = chosen_] {
        if (Same(asked, chosen_))
            RaiderQuestSkip();
    });
}

void QuestList::RaiderQuestSkip() {
    RaiderQuests::Instance->RaiderQuestSkip(chosen_.questIndex, flagDialogueWithRaider);
    AfterRaiders();
}

void QuestList::RaiderQuestFinish() {
    if (!flagDialogueWithRaider)
        return dialog->Show();
    RaiderQuests::Instance->RaiderQuestFinish(chosen_.questIndex, true);
    AfterRaiders();
}

void QuestList::RaidersQuestsReject() {
    RaiderQuests::Instance->RaidersQuestsReject();
    window->Hide();
}

void QuestList::AfterRaiders() {
    if (kRaiderStatus.Get() == RaiderStatus::RaidProposed)
        window->Hide(); // that was the last one, and they have something to say
    else
        ShowQuestList();
}

void QuestList::OnLateUpdate() {
    // Unscaled time keeps the countdown going when game time is slowed or stopped. ShowQuestList
    // resets shownAt_, so a redraw for another reason also restarts the second.
    if (window->shown && Time().unscaledNow - shownAt_ >= 1)
        ShowQuestList();
}

void QuestList::ShowQuestList() {
    shownAt_ = Time().unscaledNow;
    const std::vector<QuestEntry> quests = RunningQuests();
    // A quest that has left the list gives way to the first row, and an empty list to a default
    // entry, for which DetailOf still has words.
    const auto same =
        std::ranges::find_if(quests, [this](const auto& quest) { return Same(quest, chosen_); });
    if (same != quests.end())
        chosen_ = *same; // its place changes with what is done of it
    else
        chosen_ = quests.empty() ? QuestEntry{} : quests.front();
    std::size_t rows = 0;
    for (const QuestEntry& quest : quests)
        Row(*content, *questItem, rows++).Get<QuestItem>()->Show(quest, Same(quest, chosen_));
    // rows now counts the filled rows; those left over from a longer list are hidden.
    HideRows(*content, rows);

    if (const Quest* all = Quest::Instance.Get()) {
        GameManager::UpdateCounter(all->NumberTasks(), *tasksCounter);
        GameManager::UpdateCounter(all->NumberQuests(), *questCounter);
    }
    // The fraction is cut off, so 12.9 shows as 12, while AskToSkip compares the full amount.
    if (PlayerState::Instance)
        gold->SetText(std::to_string(static_cast<int>(PlayerState::Instance->gold)));
    const QuestDetail detail = DetailOf(chosen_);
    avatarName->SetText(detail.name);
    avatarImage->sprite = detail.avatar;
    description->SetText(detail.description);
    goal->SetText(detail.goal);
    goal->object->Parent()->SetActive(!detail.goal.empty());
    prizeText->SetText(detail.prize);
    prizeImage->sprite = detail.prizePicture;
    prizeImage->object->SetActive(!detail.prizePicture.name.empty());
    way->SetActive(PlaceOnMap(chosen_.location));
    raidersButtons->SetActive(detail.ofRaiders);
    buttonSkip->SetActive(detail.price > 0);
    skipPrice->SetText(
        Locale::Fill(Locale::TextOr("Raiders/Skip", ""), "price", std::to_string(detail.price)));
    buttonComplete->SetActive(detail.toHandOver);
    // The button is visible as long as something is to be handed over, but can be pressed only
    // when detail.enough holds.
    buttonComplete->Get<Button>()->SetInteractable(detail.enough);
}

} // namespace game
