/*
 * Runs a terminal whose pages lead through a word puzzle to the control of a door. Opening it
 * resumes the last page, goes on with a running lock, or starts over when he was away too long.
 * Clicks on the grid reach CheckAnswer, which opens the door, takes an attempt or locks the
 * terminal for a time. Texts are set whole first and then handed to TypeOut, and OnUpdate reveals
 * them from the shared list typed_. Closing notes the date, from which the next opening reckons
 * the time away.
 */
#include "locations/puzzles/pc_lock_controller.hpp"

#include "core/game_dates.hpp"
#include "core/stored_value.hpp"
#include "locations/puzzles/radio_message.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/math/random.hpp"
#include "runtime/text/locale.hpp"
#include "sound/audio_settings.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(PCLockController)
REGISTER_COMPONENT(WarningWindowView)

namespace {

constexpr std::size_t kWords = 8;
constexpr int kNoise = 7; // signs in a cell without a word
// Seconds for each byte of a text.
constexpr float kTyping = 0.05f;
constexpr StoredValue<int> kTime{"Time"}, kCloseTime{"CloseTime"}, kAttempts{"AttemtCount"},
    kPage{"CurrentWindow"};
constexpr StoredValue<bool> kBunkerOpen{"Bunker_Open"};
constexpr const char* kRadioScene = "bunker_01"; // the word of the day opens the terminal there

std::string Noise() {
    constexpr std::string_view signs = "@#$%A";
    std::string noise;
    for (int i = 0; i < kNoise; ++i)
        noise += signs[static_cast<std::size_t>(Random::Int(0, static_cast<int>(signs.size())))];
    return noise;
}

// The word leaves the list, so that no two cells show the same one.
std::string TakeOne(std::vector<std::string>& words) {
    const int index = Random::Int(0, static_cast<int>(words.size()) - 1);
    std::string word = words[static_cast<std::size_t>(index)];
    words.erase(words.begin() + index);
    return word;
}

} // namespace

// --- opening and closing

void PCLockController::OnCreate() {
    audioSource_ = object->Get<AudioSource>();
    AudioSettings::Instance().SetMixerSound(audioSource_.Get());
    if (auto* panel = object->Get<Panel>())
        panel->hiddenEvent.Add(*this, [this] {
            // Noted before the object is switched off, as OnDisable writes closeTime to the store.
            CloseTime();
            object->SetActive(false);
        });
}

void PCLockController::OnEnable() {
    if (auto* panel = object->Get<Panel>())
        panel->Show();
    StartRoutine(Hum());
    if (Solved())
        return ShowPage(2);
    // Seconds spent away, since the same number is taken off the countdown, which falls by one a
    // second.
    const int elapsed = GameDates::CurrentDate() - closeTime;
    // A negative span means that the date has gone back; the old state cannot be reckoned on then.
    if (elapsed > RefreshTime || elapsed < 0)
        return StartOver();
    ShowPage(currentWindow);
    if (locked_) {
        // The lock runs on while he is away: with 100 left at closing and 30 passed, it resumes at
        // 70.
        time -= elapsed;
        StartRoutine(LockedFor());
    } else if (currentWindow != 0) {
        ShowAttempts();
        TypeOut(enterText, kTyping, true);
    }
}

Routine PCLockController::Hum() {
    if (!audioSource_)
        co_return;
    const Asset<Sound> start{"terminal_start"};
    audioSource_->PlayOnce(start.name);
    // The running hum begins when the start sound has ended.
    co_await Seconds{SoundLength(start.Get())};
    audioSource_->Play();
}

// The same four keys serve every terminal: they tell of the last one, and none takes them over.
void PCLockController::OnDisable() {
    // Half-typed texts get their full wording back, for with typed_ cleared nothing would finish
    // them. A text that somebody else has changed is left as it is.
    for (const Typed& job : typed_)
        if (job.text && job.text->text == job.shown)
            job.text->text = job.whole;
    typed_.clear();
    kTime.Set(time);
    kCloseTime.Set(closeTime);
    kAttempts.Set(attemptCount);
    kPage.Set(currentWindow);
}

void PCLockController::CloseTime() {
    closeTime = GameDates::CurrentDate();
}

void PCLockController::StartOver() {
    attemptCount = AttemtCount;
    time = RefreshTime;
    locked_ = false;
    if (BlockWindow)
        BlockWindow->SetActive(false);
    // Once only, because Initialise adds click listeners. Starting over later renews the attempts
    // but keeps the words in their cells.
    if (!isInit_)
        Initialise();
    ShowAttempts();
    ShowPage(0);
}

// --- pages

void PCLockController::ShowPage(int page) {
    currentWindow = page;
    for (std::size_t i = 0; i < Windows.size(); ++i)
        if (Windows[i])
            Windows[i]->SetActive(static_cast<int>(i) == page);
    // The door may have been moved since the page was last seen.
    TellOfDoor();
}

void PCLockController::ShowNextWindow() {
    // Past the last page the terminal closes, and the panel's hiddenEvent does the rest.
    if (currentWindow + 1 >= static_cast<int>(Windows.size())) {
        if (auto* panel = object->Get<Panel>())
            panel->Hide();
        return;
    }
    ShowPage(currentWindow + 1);
    if (currentWindow == 1) {
        TypeOut(enterText, kTyping, true);
        // The cells and both messages are typed at the same time, the messages twice as fast.
        TypeOut({accessMessage, HintMessage}, kTyping / 2, true);
    } else {
        std::vector<Ref<Text>> texts;
        for (Text* text : Windows[static_cast<std::size_t>(currentWindow)]->GetAllInChildren<Text>())
            texts.emplace_back(text);
        TypeOut(texts, kTyping / 2, false);
    }
}

// Letters come one by one; a text that somebody else changes meanwhile is left to him.
void PCLockController::TypeOut(const std::vector<Ref<Text>>& texts, float delay, bool together) {
    // A short pause before the first letter.
    double begin = Time().now + 0.4;
    for (const auto& text : texts) {
        if (!text)
            continue;
        // Two jobs on one text would each take the other's writing for a change from outside.
        std::erase_if(typed_, [&](const Typed& job) { return job.text == text; });
        // The text must hold its full wording by now: it is kept here as the goal, and the visible
        // text is emptied below.
        typed_.push_back({text, text->text, "", begin, delay});
        // One after another, each text waits for those before it: 40 bytes at 0.025 seconds put
        // the next one off by 1 second.
        if (!together)
            begin += delay * static_cast<double>(text->text.size());
        text->text.clear();
    }
}

void PCLockController::OnUpdate() {
    bool sounds = false;
    for (Typed& job : typed_) {
        // Jobs are only marked here and erased after the loop, which must not lose its place in
        // typed_.
        if (!job.text || job.text->text != job.shown) {
            job.text = nullptr;
            continue;
        }
        // Counted from the clock, not by frames: 0.22 seconds after begin, at 0.05 a byte, 4 bytes
        // are due. Before begin it is 0.
        const double letters = std::max(0.0, (Time().now - job.begin) / job.delay);
        std::size_t end = std::min(job.whole.size(), static_cast<std::size_t>(letters));
        // In UTF-8 the further bytes of a letter look like 10xxxxxx; the end moves on past them,
        // so a two-byte letter appears at once.
        while (end < job.whole.size() && (static_cast<unsigned char>(job.whole[end]) & 0xC0) == 0x80)
            ++end; // never half a letter
        sounds |= end > job.shown.size();
        job.text->text = job.shown = job.whole.substr(0, end);
        if (end == job.whole.size())
            job.text = nullptr;
    }
    std::erase_if(typed_, [](const Typed& job) { return !job.text; });
    // However many texts are being typed, clicks come at least 0.09 seconds apart.
    if (sounds && audioSource_ && Time().now >= nextClick_) {
        audioSource_->PlayOnce("terminal_type", 0.5f);
        nextClick_ = Time().now + 0.09;
    }
}

// --- the grid

void PCLockController::Initialise() {
    // Says which of the drawn words is right, not which cell; the cell follows from the draw in
    // WordsInit.
    rightWorldIndex = Random::Int(0, kWords);
    enterText.clear();
    for (Text* text : WordContainer->GetAllInChildren<Text>(true)) {
        enterText.emplace_back(text);
        auto* button = text->object->GetInParents<Button>();
        if (!button)
            continue;
        button->onClick.listeners.Add(*this, [this, cell = Ref<Text>(text)] {
            if (cell)
                CheckAnswer(*cell->object);
        });
    }
    WordsInit();
    isInit_ = true;
}

void PCLockController::WordsInit() {
    std::vector<std::string> words(kPasswords.begin(), kPasswords.end());
    std::string keyword;
    if (ActiveSceneName() == kRadioScene)
        keyword = RadioMessage::GenereteKeyword();
    // Taken out of the list, or the right word could also turn up in a wrong cell.
    std::erase(words, keyword);

    // All cells become noise that cannot be clicked; the words then replace some of it and switch
    // their buttons on again.
    for (const auto& text : enterText) {
        text->text = Noise();
        if (auto* button = text->object->GetInParents<Button>())
            button->interactable = false;
    }
    // Neither the first nor the last cell holds a word.
    std::vector<Ref<Text>> places(enterText.begin() + 1, enterText.end() - 1);
    wordsForSelection.clear();
    for (std::size_t i = 0; i < kWords && !places.empty(); ++i) {
        // A drawn cell leaves places, so it cannot get a second word. CheckAnswer needs an entry
        // at rightWorldIndex, so the grid must have at least ten cells: eight for words, and the
        // two at the ends.
        const int place = Random::Int(0, static_cast<int>(places.size()));
        Text& text = *places[static_cast<std::size_t>(place)];
        places.erase(places.begin() + place);
        // In the radio scene the draw numbered rightWorldIndex gets the keyword. Elsewhere it gets
        // a word from the list like the others, and that one is the answer.
        const bool right = static_cast<int>(i) == rightWorldIndex && !keyword.empty();
        text.text = right ? keyword : TakeOne(words);
        if (auto* button = text.object->GetInParents<Button>())
            button->interactable = true;
        // Kept in the order of drawing, which is what rightWorldIndex counts.
        wordsForSelection.emplace_back(text);
    }
    if (currentWindow == 1)
        TypeOut(enterText, kTyping, true);
}

void PCLockController::ShowAttempts() {
    accessMessage->text = Locale::Fill(Locale::TextOr("Terminal_Popup/PasswordWindow_AttemptLeft_Label", ""),
                                       "attemptCount", std::to_string(attemptCount));
}

void PCLockController::CheckAnswer(Object& cell) {
    if (Solved() || locked_)
        return;
    if (auto* image = cell.GetInParents<Image>())
        StartRoutine(Pulse(image));
    const auto& right = wordsForSelection[static_cast<std::size_t>(rightWorldIndex)];
    // The cell is compared, not its text, which may still be half typed.
    const bool correct = right && right->object == &cell;
    if (audioSource_)
        audioSource_->PlayOnce(correct ? "terminal_right" : "error");
    if (correct) {
        // Set before the routine starts, so that clicks during its two seconds do nothing.
        solved_ = true;
        if (ActiveSceneName() == kRadioScene)
            kBunkerOpen.Set(true);
        StartRoutine(Success());
    } else if (attemptCount > 1) {
        // Of 3 attempts the first two misses leave 2 and 1; the third starts the lock.
        --attemptCount;
        ShowAttempts();
    } else {
        StartRoutine(LockedFor());
    }
}

Routine PCLockController::Pulse(Ref<Image> cell) {
    for (float passed = 0; passed < 1 && cell; passed += Time().delta) {
        // The rim brightens for half a second and fades for another: 0.5 at a quarter, 1 at the
        // half, 0.5 at three quarters.
        cell->rim.a = 1 - std::abs(passed * 2 - 1);
        co_await NextFrame{};
    }
    if (cell)
        cell->rim.a = 0;
}

Routine PCLockController::Success() {
    accessMessage->text = Locale::TextOr("Terminal_Popup/PasswordWindow_AccesGranted", "");
    if (Door)
        Door->OpenDoor();
    if (PortalObject) // at once: he may turn away
        PortalObject->SendMessage("PowerUp");
    // Time to read that access was granted. If he leaves sooner, OnEnable brings him straight to
    // page 2.
    co_await Seconds{2};
    ShowNextWindow();
}

Routine PCLockController::LockedFor() {
    if (BlockWindow)
        BlockWindow->SetActive(true);
    locked_ = true;
    // It counts down the member itself, so that closing keeps what is left. 90 shows as 01 and 30,
    // and zero is still shown for a second. A value below zero ends the lock at once.
    for (; time >= 0; --time) {
        std::string left = Locale::TextOr("Terminal_Popup/PasswordWindow_NextTry", "");
        left = Locale::Fill(left, "minute", fmt::format("{:02}", time / 60));
        accessMessage->text = Locale::Fill(left, "second", fmt::format("{:02}", time % 60));
        co_await Seconds{1};
    }
    if (BlockWindow)
        BlockWindow->SetActive(false);
    locked_ = false;
    attemptCount = 3;
    // Full again for the next lock.
    time = RefreshTime;
    ShowAttempts();
    // New words in new cells, so that what he ruled out before the lock is of no more use.
    WordsInit();
}

// --- the door

void PCLockController::ToggleDoorOnClick() {
    // While letters are still coming, clicks are ignored.
    if (Typing() || !Door)
        return;
    Door->IsOpen() ? Door->CloseDoor() : Door->OpenDoor();
    // The new wording has to be in place first, as TypeOut takes what the text holds.
    TellOfDoor();
    if (auto* view = object->GetInChildren<WarningWindowView>(true); view && view->ToggleDoorText)
        TypeOut({view->ToggleDoorText->object->Get<Text>()}, kTyping, true);
}

void PCLockController::TellOfDoor() {
    auto* view = object->GetInChildren<WarningWindowView>(true);
    if (!view || !Door)
        return;
    const bool open = Door->IsOpen();
    if (view->DoorState)
        view->DoorState->SetTerm(open ? "Terminal_Popup/WarningWindow_Text"
                                      : "Terminal_Popup/WarningWindow_TextClosed");
    // The state tells what the door is, the button what a click will do: an open door offers to
    // close it.
    if (view->ToggleDoorText)
        view->ToggleDoorText->SetTerm(open ? "Terminal_Popup/WarningWindow_ToggleDoor_CloseDoor"
                                           : "Terminal_Popup/WarningWindow_ToggleDoor_OpenDoor");
}

// Swaps the door control for the toggle and types out its label.
void WarningWindowView::Reveal() {
    DoorControl->object->SetActive(false);
    ToggleDoorState->object->SetActive(true);
    if (auto* terminal = object->GetInParents<PCLockController>())
        terminal->TypeOut({ToggleDoorText->object->Get<Text>()}, kTyping, true);
}

} // namespace game
