#pragma once

#include "runtime/scene/world.hpp"

namespace game::rpg {

class DBGameManager;

// Leads from the choice of a character through his game to its end: one stands in every scene of the layer.
// Escape closes what is on top, and at last the program. Saves the player whenever he pauses, leaves, hands a
// task in or falls, and every half minute.
class Stage : public rt::Component {
public:
    std::string GameScene = "RpgArena";
    std::vector<rt::Ref<rt::Object>> CharacterBase; // models, when the game begins without a choice
    std::vector<rt::Ref<rt::Object>> Controls;      // one of them is active

    void OnStart() override;
    void OnUpdate() override;
    void OnGui() override;
    void OnQuit() override { Save(); }
    void OnDestroy() override;
    DESCRIBE(Stage, (rt::Component), GameScene, CharacterBase, Controls, Save)

private:
    void Save();
    void Back();
    void Again(DBGameManager& game);
    void Help(float y) const;
    void LastCharacter() const;
    rt::Object* Control() const; // the active one
    void Fallen(rt::Object& hero);
    void Page(DBGameManager& game);
    void NextControls();
    void Choose(const rt::Object& chosen); // of the controls
    bool paused_ = false;
};

} // namespace game::rpg
