#pragma once

#include "rpglayer/slots/character_selector.hpp"

namespace game::rpg {

class CharacterStarterItem;

struct CharacterSave {
    std::string Name;
    int Level = 0, CharacterBaseIndex = 0;
};

// The screen on which characters are looked at, made, removed and chosen.
class CharacterCreator : public rt::Component {
public:
    InterfaceSkin skin;
    bool Active = false;
    rt::Ref<rt::Object> CharacterStarter; // the one who is seen
    std::vector<rt::Ref<rt::Object>> CharacterBase;
    std::vector<rt::Asset<rt::Sprite>> CharacterBaseIcon; // in the same order
    rt::Ref<CharacterSelector> CharacterLauncher;

    bool createMode = false, characterLoaded = false, removeConfirm = false;
    std::string newCharacterName;
    std::vector<CharacterSave> characterList;
    rt::Vec2 scrollPosition{0};
    int indexModel = 0, characterCount = 0, characterNum = 0;
    rt::Ref<CharacterStarterItem> characterItemPreview;

    void Open(bool active);
    bool Back(); // leaves the form or the list; false: nothing is open
    void loadCharacterList();
    void SetCharacter(int index);
    void createCharacterSet(int type);

    void OnStart() override;
    void OnGui() override;
    DESCRIBE(CharacterCreator, (rt::Component), Active, CharacterStarter, CharacterBase, CharacterBaseIcon,
             CharacterLauncher)

private:
    void Show(const std::string& name);
    void Preview(const std::string& name, int model);
    void DrawForm();
    void Accept();
    void DrawList();
    void DrawRows();
    void DrawRemoval();
    void Start();

    int startingClass_ = 0; // chosen on the form
};

} // namespace game::rpg
