/*
 * Runs the screen of saved characters, in two modes that OnGui picks between: a list and a form
 * for a new one. Both work on CharacterStarter, the figure standing in the scene, which
 * SetCharacter replaces when another model or row is chosen; its components hold the name, the
 * save and the items. loadCharacterList reads the saves anew and previews the first, so it follows
 * a creation or removal and also throws away a figure tried on in the form. Start hands the
 * template, not the figure, to the selector.
 */
#include "rpglayer/slots/character_creator.hpp"

#include "core/player_prefs_extend.hpp"
#include "rpglayer/character/character_status.hpp"
#include "rpglayer/character/character_system.hpp"
#include "rpglayer/screens/captions.hpp"
#include "rpglayer/screens/on_screen.hpp"
#include "rpglayer/screens/popup.hpp"
#include "rpglayer/slots/character_starter_item.hpp"
#include "rpglayer/slots/player_save.hpp"
#include "runtime/interface/letters.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(CharacterCreator)

struct StartingClass {
    const char* name;
    int model;
    int items[2]; // -1: none
    const char* about;
};
static constexpr StartingClass kClasses[] = {
    {"Sword Man", 0, {1, 2}, "A machete: quick blows close by"},
    {"Berserker", 1, {0, 6}, "An axe and a helmet: slow, hard, well covered"},
    {"Wizard", 1, {5, -1}, "A wand: strikes from afar, wears nothing"}};

void CharacterCreator::OnStart() {
    skin = SkinOfScene();
    if (!CharacterLauncher)
        CharacterLauncher = FindFirst<CharacterSelector>();
    // The list must be filled before Show can find the last played in it.
    loadCharacterList();
    Show(kPlayedLast.Get());
}

// Goes back one step a call: from the form to the list, from the question of removal to the list,
// and only then out of the screen. exchange withdraws the question and tells whether it stood.
bool CharacterCreator::Back() {
    if (!Active)
        return false;
    if (createMode) {
        loadCharacterList();
        createMode = false;
    } else if (!std::exchange(removeConfirm, false)) {
        Active = false;
    }
    return true;
}

void CharacterCreator::Show(const std::string& name) {
    const auto row = std::ranges::find(characterList, name, &CharacterSave::Name);
    // The first row needs nothing, for loadCharacterList has just previewed it.
    if (row == characterList.end() || row == characterList.begin())
        return;
    // DrawRows takes the height of the scrolled content from the last count drawn, which may not
    // yet include a new row. The third row then scrolls to 210.
    characterCount = characterNum;
    scrollPosition.y = 105 * static_cast<float>(row - characterList.begin()); // into view
    Preview(row->Name, row->CharacterBaseIndex);
}

void CharacterCreator::Open(bool active) {
    Active = active;
    SetCharacter(0);
    loadCharacterList();
}

void CharacterCreator::loadCharacterList() {
    characterLoaded = false;
    characterNum = 0;
    characterList.clear();
    for (const std::string& name : PlayerSave::Characters()) {
        characterList.push_back({name, PlayerPrefsExtend::GetInt("LEVEL_" + name),
                                 PlayerPrefsExtend::GetInt("MODELINDEX_" + name)});
        ++characterNum;
    }
    // Even without saves a figure is set up, as OnGui draws nothing without one.
    if (characterList.empty())
        Preview("", 0);
    else
        Preview(characterList[0].Name, characterList[0].CharacterBaseIndex);
}

void CharacterCreator::Preview(const std::string& name, int model) {
    removeConfirm = false; // it was asked of another
    // The new figure must stand before its status and save are used, and it bears the name before
    // Load, which is given none.
    SetCharacter(model);
    if (auto* status = CharacterStarter ? CharacterStarter->Get<CharacterStatus>() : nullptr)
        status->Name = name;
    if (auto* save = CharacterStarter ? CharacterStarter->Get<PlayerSave>() : nullptr)
        save->Load();
    characterLoaded = true;
}

void CharacterCreator::SetCharacter(int index) {
    Log::Info("Set Start Character");
    // Without bases the clamp below would have an upper bound of -1 and the access no element.
    if (CharacterBase.empty())
        return;
    indexModel = std::clamp(index, 0, static_cast<int>(CharacterBase.size()) - 1);
    const Transform& place = CharacterLauncher ? CharacterLauncher->object->transform : object->transform;
    Destroy(CharacterStarter.Get());
    CharacterStarter =
        Instantiate(*CharacterBase[static_cast<std::size_t>(indexModel)], place.Position(), place.Rotation());
    characterItemPreview = CharacterStarter->Get<CharacterStarterItem>();
    // A figure only looked at gets no starting items; createCharacterSet turns them on again.
    if (characterItemPreview)
        characterItemPreview->Active = false;
    if (auto* character = CharacterStarter->Get<CharacterSystem>())
        character->DontDestroy = false;
}

void CharacterCreator::createCharacterSet(int type) {
    if (type < 0 || static_cast<std::size_t>(type) >= std::size(kClasses))
        return;
    startingClass_ = type;
    const StartingClass& chosen = kClasses[type];
    SetCharacter(chosen.model);
    if (!characterItemPreview)
        return;
    characterItemPreview->Active = true;
    // Room for the two items of a class; entries beyond them stay as they were.
    characterItemPreview->StarterItem.resize(
        std::max<std::size_t>(2, characterItemPreview->StarterItem.size()));
    std::ranges::copy(chosen.items, characterItemPreview->StarterItem.begin());
    // Equips the figure now. Should OnStart call Setting again, nothing doubles, since it empties
    // the inventory first.
    characterItemPreview->Setting();
}

// --- drawing

static constexpr Colour kPlain{0.29f, 0.5f, 0.71f, 0.96f}, kChosen{0.16f, 0.42f, 0.25f, 0.96f};

static void Title(Gui::Box box, const char* caption) {
    const Gui::Style style{.fontSize = 20};
    Gui::Label(box, Caption(caption), &style);
}

void CharacterCreator::OnGui() {
    if (!Active || !CharacterStarter)
        return;
    skin.Apply();
    if (createMode)
        DrawForm();
    else
        DrawList();
}

void CharacterCreator::DrawForm() {
    Title({50, 50, 160, 30}, "Create Character");
    Gui::TextField({50, 100, 200, 39}, newCharacterName);
    // The prompt is real text in the field: "Enter Your NameB" becomes "B". Alone it stays, and
    // Accept knows by it that nothing was typed.
    if (const std::string prompt = Caption("Enter Your Name");
        newCharacterName.size() > prompt.size() && newCharacterName.starts_with(prompt))
        newCharacterName.erase(0, prompt.size()); // typing replaces it
    // Cut after the prompt is gone, or its letters would count among the 16.
    newCharacterName.resize(FirstLetters(newCharacterName, 16).size());
    if (!characterItemPreview)
        return;
    for (int type = 0; type < static_cast<int>(std::size(kClasses)); ++type) {
        const Gui::Style look{.back = type == startingClass_ ? kChosen : kPlain};
        if (Gui::Button({50, 160 + 60.f * static_cast<float>(type), 200, 50}, Caption(kClasses[type].name),
                        &look))
            createCharacterSet(type);
    }
    const Gui::Style small{.fontSize = 15, .align = Align::UpperLeft};
    Gui::Picture({50, 345, 200, 90}, "bar", {0, 0, 0, 0.45f});
    Gui::Label({60, 352, 185, 80}, Caption(kClasses[startingClass_].about), &small);
    if (Gui::Button({Width() - 240, Height() - 140, 200, 50}, Caption("Accept")))
        Accept();
    if (Gui::Button({50, Height() - 140, 200, 50}, Caption("Cancel"))) {
        loadCharacterList();
        createMode = false;
    }
}

void CharacterCreator::Accept() {
    auto* status = CharacterStarter->Get<CharacterStatus>();
    auto* save = CharacterStarter->Get<PlayerSave>();
    if (!status || !save)
        return;
    status->ModelIndex = indexModel;
    if (newCharacterName == Caption("Enter Your Name")) {
        if (auto* popup = FindFirst<Popup>())
            popup->ShowPopup(Caption("Press the field above and type a name first"));
    } else if (save->NewCharacter(newCharacterName)) {
        createMode = false;
        loadCharacterList();
        // loadCharacterList has just previewed the first row; this moves on to the new one.
        Show(newCharacterName);
    } else if (auto* popup = FindFirst<Popup>()) {
        // NewCharacter only says no, so the reason is worked out from the name: if it is neither
        // empty nor holds a |, it is taken to exist already.
        const bool possible = !newCharacterName.empty() && newCharacterName.find('|') == std::string::npos;
        popup->ShowPopup(Caption(possible ? "There is a character of this name"
                                          : "A name can be neither empty nor hold |"));
    }
}

void CharacterCreator::DrawList() {
    Title({50, 50, 160, 30}, "Character List");
    DrawRows();
    if (characterNum == 0)
        Gui::Label({50, 100, 300, 60}, Caption("There is nobody yet. Create a character."));
    const bool any = characterLoaded && characterNum > 0;
    if (any)
        DrawRemoval();
    if (any && Gui::Button({Width() - 240, Height() - 140, 200, 50}, Caption("Start")))
        Start();
    if (Gui::Button({50, Height() - 230, 200, 40}, Caption("Create Character"))) {
        createMode = true;
        newCharacterName = Caption("Enter Your Name");
        createCharacterSet(0);
    }
    if (Gui::Button({50, Height() - 140, 200, 50}, Caption("Main Menu")))
        Active = false;
}

void CharacterCreator::DrawRows() {
    const auto* seen = CharacterStarter->Get<CharacterStatus>();
    const std::string current = seen ? seen->Name : "";
    // Rows are counted while they are drawn, so the height comes from the count before: three rows
    // make 315. characterNum could be too high, as it includes the rows skipped below.
    const Gui::Box content{0, 0, 300, 105 * static_cast<float>(characterCount)};
    scrollPosition = Gui::BeginScroll({50, 100, 320, Height() - 400}, scrollPosition, content);
    characterCount = 0;
    const CharacterSave* chosen = nullptr;
    for (const CharacterSave& row : characterList) {
        if (row.Name.empty() || row.Level <= 0)
            continue;
        const float y = 105 * static_cast<float>(characterCount++);
        const bool isCurrent = row.Name == current;
        const Gui::Style back{.back = isCurrent ? kChosen : kPlain};
        if (Gui::Button({105, y, 195, 100}, "", &back))
            chosen = &row;
        Gui::Style style{.fontSize = 25, .align = Align::UpperLeft};
        // A name 250 wide at size 25 is scaled by 0.7 to 17.5; one up to 175 wide keeps its size.
        // The inner max prevents a division by 0.
        style.fontSize *= std::min(1.f, 175 / std::max(1.f, Gui::LabelSize(row.Name, &style).x));
        if (!isCurrent)
            style.text = {0, 0, 0, 1};
        Gui::Label({120, y + 10, 180, 50}, row.Name, &style);
        style.fontSize = 16;
        Gui::Label({120, y + 40, 180, 50}, Caption("Level ") + std::to_string(row.Level), &style);
        // A negative model becomes a huge number here and so falls back to "bar" as well.
        const auto model = static_cast<std::size_t>(row.CharacterBaseIndex);
        if (Gui::Button({0, y, 100, 100},
                        model < CharacterBaseIcon.size() ? CharacterBaseIcon[model] : "bar"))
            chosen = &row;
    }
    Gui::EndScroll();
    // Done after the loop, so that the rows of one frame are all compared with the same figure.
    // chosen points into characterList, which must not change before this.
    if (chosen)
        Preview(chosen->Name, chosen->CharacterBaseIndex);
}

void CharacterCreator::DrawRemoval() {
    if (!removeConfirm) {
        removeConfirm = Gui::Button({50, Height() - 280, 200, 40}, Caption("Remove Character"));
        // The return keeps the two steps in separate frames: Confirm appears over the place of
        // this button, and one click must not reach both.
        return;
    }
    const auto* status = CharacterStarter->Get<CharacterStatus>();
    const Gui::Style question{.fontSize = 16, .align = Align::LowerLeft};
    Gui::Label({50, Height() - 320, 300, 30}, Caption("Remove for ever: ") + (status ? status->Name : ""),
               &question);
    if (Gui::Button({50, Height() - 285, 100, 40}, Caption("Confirm"))) {
        // The save belongs to the figure in view, and Preview drops the question when another row
        // is chosen, so question and removal concern the same one.
        if (auto* save = CharacterStarter->Get<PlayerSave>())
            save->RemoveCharacter();
        removeConfirm = createMode = false;
        loadCharacterList();
    }
    if (Gui::Button({155, Height() - 285, 100, 40}, Caption("Cancel")))
        removeConfirm = false;
}

void CharacterCreator::Start() {
    const auto* seen = CharacterStarter->Get<CharacterStatus>();
    if (!CharacterLauncher || !seen)
        return;
    // indexModel was clamped by SetCharacter for the figure in view.
    CharacterLauncher->CharacterSlected = CharacterBase[static_cast<std::size_t>(indexModel)];
    if (auto* status = CharacterLauncher->CharacterSlected->Get<CharacterStatus>())
        status->Name = seen->Name; // the copy that is played will bear it
    CharacterLauncher->StartThisCharacter();
}

} // namespace game::rpg
