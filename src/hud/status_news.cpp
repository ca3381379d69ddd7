// What the HUD tells the player: messages, warnings and gains.
#include "core/player_state.hpp"
#include "hud/menu_exit.hpp"
#include "hud/status.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {
using namespace rt;

namespace {

constexpr float kPressing = 20; // hunger or water from which on he is told
constexpr float kShown = 10;    // seconds that a message is

struct Need {
    float PlayerState::*value;
    const char *term, *otherwise;
};
// Any state but Hungry gives the entry for water, so only the two needs may be passed in.
Need NeedOf(StateHeroEnum state) {
    return state == StateHeroEnum::Hungry
               ? Need{&PlayerState::hunger, "UI_In_Game/Hungry_Label", "Can arrange snack ? "}
               : Need{&PlayerState::water, "UI_In_Game/Thirsty_Label", "Maybe a little water?"};
}
// The limit itself counts: 20 warns, 20.5 does not. Without the player's state nothing is
// pressing.
bool Pressing(StateHeroEnum state) {
    const PlayerState* hub = PlayerState::Instance.Get();
    return hub && hub->*NeedOf(state).value <= kPressing;
}

bool IsNeed(StateHeroEnum state) {
    return state == StateHeroEnum::Hungry || state == StateHeroEnum::Thirsty;
}

// The panel that a line of the ticker lies on comes and goes with its movement.
void Play(const Ref<Text>& line, float speed = 1) {
    if (auto* movement = line ? line->object->GetInParents<Animator>() : nullptr) {
        // Clear switches the Animator off, so it has to be on again before the trigger is set.
        movement->SetEnabled(true);
        movement->speed = speed;
        movement->SetTrigger("show");
    }
}
void Clear(const Ref<Text>& line) {
    if (!line)
        return;
    line->SetText("");
    if (auto* movement = line->object->GetInParents<Animator>()) {
        // The Animator is stopped before the panel is made transparent by hand, so that its
        // movement does not go on over the empty line.
        movement->SetEnabled(false);
        if (auto* panel = movement->object->Get<CanvasGroup>())
            panel->alpha = 0;
    }
}

} // namespace

// --- the ticker

void Status::WarnOf(StateHeroEnum need) {
    // Keeps at most one waiting entry for each need, however often the value changes, and removes
    // it once he has eaten or drunk enough.
    if (!Pressing(need))
        std::erase_if(StateHeroList, [need](const StateHero& waiting) { return waiting.state == need; });
    else if (std::ranges::find(StateHeroList, need, &StateHero::state) == StateHeroList.end())
        StateHeroList.push_back({need, Locale::TextOr(NeedOf(need).term, NeedOf(need).otherwise)});
}

void Status::AddQuestMessage(const std::string& message) {
    if (message.empty())
        return;
    // Drops waiting warnings and older messages, so the newest message does not queue behind them.
    StateHeroListClear(true);
    constexpr float unread = kShown - 4; // seconds
    // A Meanwhile message that has stood for less than 4 of its 10 seconds goes back into the
    // queue. With 7 seconds left it is told again later, with 5 left it counts as read.
    if (told_ == StateHeroEnum::Meanwhile && StateHeroTimer > unread && QuestMessageText)
        StateHeroList.push_front({told_, QuestMessageText->text}); // nobody tells it him again
    Clear(StateHeroText);
    // With the timer at 0, the next step of time brings it below 0 and StateHeroShow takes the new
    // entry.
    StateHeroTimer = 0;
    // Pushed after the Meanwhile message that was put back, and so told before it.
    StateHeroList.push_front({StateHeroEnum::Quest, message});
}

void Status::AddMeanwhile(const std::string& message) {
    // Goes in before the first need but behind messages already waiting: Quest, Hungry becomes
    // Quest, Meanwhile, Hungry. With no need in the queue it goes to the end.
    StateHeroList.insert(std::ranges::find_if(StateHeroList, IsNeed, &StateHero::state),
                         {StateHeroEnum::Meanwhile, message});
    // A warning holds the timer for StateHeroTimeDef, a minute by default, and news should not
    // wait that long.
    if (IsNeed(told_))
        StateHeroTimer = 0;
}

void Status::DropQuestMessage(const std::string& message) {
    // Compares the text, so the caller has to pass exactly the message it sent before.
    std::erase_if(StateHeroList, [&](const StateHero& waiting) { return waiting.text == message; });
    if (QuestMessageText && QuestMessageText->text == message) {
        Clear(QuestMessageText);
        // Ends the time of the message taken away, so the next entry need not wait for it.
        StateHeroTimer = 0;
    }
}

void Status::AddZombyMessage(const std::string& message) {
    const DateTime now = TrustedClock::UtcNow();
    // Idle talk gives way to everything: it is dropped, not queued, while anything is shown or
    // waits, or if the last one is no more than a minute old.
    if (message.empty() || StateHeroTimer > 0 || !StateHeroList.empty() ||
        now.ticks - rodaMsgTime.ticks <= 60 * kTicksASecond)
        return;
    StateHeroList.push_back({StateHeroEnum::Chat, message});
    // Counts from the moment of queueing, even if an open window delays the showing.
    rodaMsgTime = now;
}

void Status::StateHeroListClear(bool flagAll) {
    std::erase_if(StateHeroList, [flagAll](const StateHero& waiting) {
        return waiting.state != StateHeroEnum::Meanwhile &&
               (flagAll || waiting.state != StateHeroEnum::Quest);
    });
}

void Status::StateHeroShow() {
    if (StateHeroList.empty() && StateHeroTimer <= 0)
        return;
    StateHeroTimer -= Time().delta;
    // While a window is open the entry stays in the queue and the timer runs on below 0, so it
    // appears as soon as the window closes.
    if (StateHeroTimer >= 0 || StateHeroList.empty() || !StateHeroText ||
        !StateHeroText->ActiveAndEnabled() || MenuExit::AnyOpen()) // a window lies over what it tells
        return;
    const StateHero entry = std::move(StateHeroList.front());
    StateHeroList.pop_front();
    // AddQuestMessage and AddMeanwhile look at this to decide whether what stands there may be cut
    // short.
    told_ = entry.state;
    switch (entry.state) {
    case StateHeroEnum::Quest:
    case StateHeroEnum::Meanwhile:
    case StateHeroEnum::Chat: {
        // Chat plays four times as fast and so stands for 10 / 4 = 2.5 seconds.
        const float speed = entry.state == StateHeroEnum::Chat ? 4 : 1;
        Clear(StateHeroText);
        if (QuestMessageText)
            QuestMessageText->SetText(entry.text);
        Play(QuestMessageText, speed);
        StateHeroTimer = kShown / speed;
        break;
    }
    case StateHeroEnum::Hungry:
    case StateHeroEnum::Thirsty:
        // If the need has passed, the timer stays below 0 and the next frame goes on to the next
        // entry.
        if (Pressing(entry.state)) // else he ate or drank meanwhile
            ShowNeed(entry.state);
        break;
    case StateHeroEnum::None:
        StateHeroTimer = 5;
        break;
    }
}

void Status::ShowNeed(StateHeroEnum need) {
    // Messages and warnings have separate panels, so the other one is cleared to keep only one in
    // view.
    Clear(QuestMessageText);
    if (StateHeroIcon)
        StateHeroIcon->sprite = need == StateHeroEnum::Hungry ? SpriteHeroHungry : SpriteHeroThirsty;
    // Looked up anew and not taken from the entry, so a language changed while it waited is
    // respected.
    StateHeroText->SetText(Locale::TextOr(NeedOf(need).term, NeedOf(need).otherwise));
    Play(StateHeroText);
    // Blocks the ticker for the whole pause between warnings; AddQuestMessage and AddMeanwhile can
    // end it early.
    StateHeroTimer = StateHeroTimeDef;
}

// --- the feeds

void Status::AddItemInfo(const std::string& itemName, std::uint32_t itemCount) {
    AddMessage("+" + std::to_string(itemCount) + " " + itemName);
}
void Status::AddMessage(const std::string& message) {
    // Without a place of its own the line flies up where the feed usually does.
    ItemInfo.List.push_back({message});
}
void Status::AddExpInfo(int AddEXP) {
    // Queued without a place too; the listener for kills in FollowHero may add one before the line
    // is shown.
    EXPInfo.List.push_back({Locale::Fill(Locale::TextOr("HUD/ExperienceGained", "+{[count]} EXP"), "count",
                                         std::to_string(AddEXP))});
}

} // namespace game
