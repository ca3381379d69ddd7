/*
 * Builds the journal from a single stored number, how many notes were found. The first 10 are
 * creatures, the next 7 lore, each kind under its own tab. OnCurrentNote picks the tab and opens
 * the newest note, while a tap on a tab starts at its first page. Both end in CreateNotes, which
 * replaces all pages and their numbered buttons. Buttons and scroller then follow each other
 * through OnPage and PageChosen.
 */
#include "hud/journal/note_window.hpp"

#include "hud/status.hpp"
#include "quests/windows/quest_list.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <array>

namespace game {
using namespace rt;

REGISTER_COMPONENT(NotePage)
REGISTER_COMPONENT(NotePageButton)
REGISTER_COMPONENT(NoteWindow)

namespace {

// The order is the order of finding: as just a count is stored, 3 means Walkers, Bolters and
// Moaners. Each entry also pairs with the one at the same place in kCreatures, so both lists must
// change together.
constexpr std::array kCreatureChapters{"Walkers",    "Bolters",  "Moaners", "Rabid_Dogs", "Crawlers",
                                       "Snakeheads", "Punchers", "Barbers", "Boomers",    "Butchers"};
constexpr std::array kCreatures{"Bloodless", "Flush", "Zikhtel", "ApocalypseDog", "Headcrab",
                                "Snakehead", "Jock",  "Barber",  "Sinker",        "Butcher"};
constexpr std::array kLoreChapters{"Mind_of_hive",    "Hierarchy_of_hive", "Destruction_Syndrome",
                                   "Key_to_solution", "Parasite",          "Mutation",
                                   "Reproduction"};
constexpr int kOfCreatures = kCreatureChapters.size(), kOfLore = kLoreChapters.size();
static_assert(kOfCreatures == kCreatures.size() && kOfCreatures + kOfLore == NoteWindow::NONES_MAX);

// A global, so that its initialiser adds the listener at program start. Status may not exist then,
// hence the test at each call.
const int theLetters = LetterObject::Found.Add([] {
    if (Status::Instance)
        Status::Instance->OnNote();
});

std::string Translated(const std::string& term) {
    return Locale::TextOr(term, term);
}

// The loop ends only because DestroyNow takes the child out of the list at once; a delayed removal
// would keep it running.
void Clear(const Object& list) {
    while (!list.Children().empty())
        DestroyNow(list.Children().back());
}

} // namespace

// Reads the fields of the page, so they must be set before the call. Icon and photo name may be
// absent, the other three texts may not.
void NotePage::Note() {
    chapterName->SetText(Translated(keyChapterName));
    description->SetText(Translated(keyDescription));
    chapterNumber->SetText(Translated("Journal/Chapter") + " " + std::to_string(number));
    if (icon)
        icon->sprite = sprite;
    if (photoName)
        photoName->SetText(Translated(keyPhotoName));
}

void NotePageButton::OnCreate() {
    toggle->changed.Add(*this, [this](bool on) { OnPage(on); });
}

void NotePageButton::OnPage(bool on) {
    // Scrolling switches a button on, which leads back here; the comparison keeps that from
    // starting another scroll to the page already reached.
    if (on && scrollSnap && scrollSnap->CurrentPage() != numberPage)
        scrollSnap->LerpToPage(numberPage);
}

void NoteWindow::OnCreate() {
    Instance = this;
    pathologistButton->changed.Add(*this, [this](bool on) {
        // Capped, as the counter runs on into the lore: with 12 found this tab has 10 pages, and
        // more would read past the chapters.
        if (on)
            ShowCreatures(std::min(kNotesCounter.Get(), kOfCreatures), 0);
    });
    entomologistButton->changed.Add(*this, [this](bool on) {
        if (on)
            ShowLore(kNotesCounter.Get() - kOfCreatures, 0);
    });
    scrollSnap->PageChosen.Add(*this, [this](int page) {
        const auto& buttons = pageButtonsContainer->Children();
        if (page < static_cast<int>(buttons.size()))
            buttons[static_cast<std::size_t>(page)]->Get<Toggle>()->Set(true);
    });
    // One more was found while the list of tasks had this page up.
    QuestList::Opened.Add(*this, [this](int) {
        if (object->Active())
            OnCurrentNote();
    });
}

// With 12 found, the lore tab is chosen with 2 pages and opens at index 1, the newest. With none,
// both tabs are hidden and an empty list is built.
void NoteWindow::OnCurrentNote() {
    const int found = kNotesCounter.Get();
    const bool lore = found > kOfCreatures;
    pathologistButton->object->SetActive(found > 0);
    entomologistButton->object->SetActive(lore);
    // Set silently, or the handlers from OnCreate would build a list opened at its first page
    // before the right one is built below.
    pathologistButton->SetSilently(!lore);
    entomologistButton->SetSilently(lore);
    nothingYet->SetActive(found == 0);
    if (lore)
        ShowLore(found - kOfCreatures, found - kOfCreatures - 1);
    else
        ShowCreatures(found, std::max(0, found - 1));
}

void NoteWindow::ShowCreatures(int count, int open) {
    CreateNotes(kCreatureChapters, kCreatures, *notePhotoText, count, open);
}

void NoteWindow::ShowLore(int count, int open) {
    CreateNotes(kLoreChapters, {}, *noteText, count, open);
}

void NoteWindow::CreateNotes(std::span<const char* const> chapters, std::span<const char* const> creatures,
                             const Object& page, int count, int open) {
    Clear(*noteContent);
    Clear(*pageButtonsContainer);
    for (int i = 0; i < count; ++i) {
        const auto chapter = static_cast<std::size_t>(i);
        auto& note = *Instantiate(page, noteContent.Get()).Get<NotePage>();
        note.number = i + 1;
        note.keyChapterName = std::string("Journal/") + chapters[chapter];
        note.keyDescription = note.keyChapterName + "_Desc";
        // Lore comes with no creatures, so its pages keep the photo name and sprite of their
        // template.
        if (!creatures.empty()) {
            note.keyPhotoName = std::string("NPCs/") + creatures[chapter];
            note.sprite = {std::string("journal/") + creatures[chapter]};
        }
        note.Note();

        auto& button = *Instantiate(*notePageButton, pageButtonsContainer.Get()).Get<NotePageButton>();
        button.numberPage = i;
        button.scrollSnap = scrollSnap;
        button.toggle->group = pageButtonsContainer->Get<ToggleGroup>();
        button.object->GetInChildren<Text>()->SetText(std::to_string(i + 1));
    }
    scrollSnap->counter->SetText("");
    scrollSnap->startingPage = open;
    // Needs the new pages in place, so it follows the loop, and the page to open is set after it.
    scrollSnap->SetPagePositions();
    scrollSnap->SetPage(open);
}

} // namespace game
