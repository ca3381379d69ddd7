#pragma once

#include "hud/scaling/scroll_snap_rect.hpp"
#include "locations/letter_object.hpp"
#include "runtime/render/assets.hpp"

namespace rt {
class Image;
class Text;
class Toggle;
} // namespace rt

namespace game {

// A page of the journal. Without a picture it has no `icon` and no `photoName`.
class NotePage : public rt::Component {
public:
    rt::Ref<rt::Text> chapterNumber, chapterName, photoName, description;
    rt::Ref<rt::Image> icon;
    std::string keyChapterName, keyDescription, keyPhotoName; // texts
    rt::Asset<rt::Sprite> sprite;
    int number = 0; // of the chapter, from 1

    void Note(); // writes it all down
    DESCRIBE(NotePage, (rt::Component), chapterNumber, chapterName, photoName, description, icon)
};

// Turns to one page.
class NotePageButton : public rt::Component {
public:
    int numberPage = 0;
    rt::Ref<rt::Toggle> toggle;
    rt::Ref<ScrollSnapRect> scrollSnap;

    void OnPage(bool on);
    void OnCreate() override;
    DESCRIBE(NotePageButton, (rt::Component), toggle)
};

// The journal: each letter found opens a chapter more, first those on the creatures, then those on what
// drives them. It opens at the newest.
class NoteWindow : public rt::Component {
public:
    static constexpr int NONES_MAX = LetterObject::kChapters;
    static constexpr StoredValue<int> kNotesCounter = LetterObject::kChaptersRead; // open ones
    static inline rt::Ref<NoteWindow> Instance;

    rt::Ref<rt::Object> notePhotoText, noteText, notePageButton; // what pages and their buttons are made of
    rt::Ref<rt::Object> noteContent, pageButtonsContainer;
    rt::Ref<ScrollSnapRect> scrollSnap;
    rt::Ref<rt::Toggle> pathologistButton, entomologistButton; // creatures; what drives them
    rt::Ref<rt::Object> nothingYet;

    void OnCurrentNote();
    void OnCreate() override;
    void OnEnable() override { OnCurrentNote(); }
    DESCRIBE(NoteWindow, (rt::Component), notePhotoText, noteText, notePageButton, noteContent,
             pageButtonsContainer, scrollSnap, pathologistButton, entomologistButton, nothingYet)

private:
    void ShowCreatures(int count, int open);
    void ShowLore(int count, int open);
    void CreateNotes(std::span<const char* const> chapters, std::span<const char* const> creatures,
                     const rt::Object& page, int count, int open);
};

} // namespace game
