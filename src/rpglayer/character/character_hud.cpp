/*
 * Draws health, and mana where there is some, as small bars at a fighter's place on the screen.
 * Each pass first drops the cases in which nothing is to be seen, then projects his position and
 * lays the bars out in one group.
 */
#include "rpglayer/character/character_status.hpp"
#include "rpglayer/character/character_system.hpp"
#include "rpglayer/screens/on_screen.hpp"
#include "rpglayer/screens/style_manager.hpp"
#include "rpglayer/slots/player_manager_db.hpp"
#include "runtime/render/camera.hpp"

#include <algorithm>

namespace game::rpg {
using namespace rt;

// Bars of health and mana over a fighter.
class CharacterHUD : public Component {
public:
    InterfaceSkin Skin;
    bool AlwayShow = false; // at full health too
    float Distance = 40;    // metres from the camera
    Asset<Sprite> Bar_bg = "bar", Bar_hp = "bar", Bar_sp = "bar";
    Ref<CharacterStatus> character;

    void OnStart() override { character = object->Get<CharacterStatus>(); }
    void OnGui() override;
    DESCRIBE(CharacterHUD, (Component), Skin, AlwayShow, Distance, Bar_bg, Bar_hp, Bar_sp)
};
REGISTER_COMPONENT(CharacterHUD)

void CharacterHUD::OnGui() {
    Skin.Apply();
    const Camera* camera = Camera::Main();
    // HPmax has to be above zero here, since the width of the bar is divided by it.
    if (!camera || !character || character->HPmax <= 0 || (character->HP >= character->HPmax && !AlwayShow))
        return;
    if (character->character && character->character->IsHero && !object->Get<PlayerManagerDB>())
        return; // only looked at before the game
    const Vec3 place = object->transform.Position();
    if (IsBehind(*camera, place) || glm::distance(camera->object->transform.Position(), place) > Distance)
        return;
    constexpr Colour back{0, 0, 0, 0.8f}, health{0.3f, 1, 0.1f, 1}, mana{0, 0.5f, 0.9f, 1};
    // A full bar is 80 wide, so 25 of 100 gives 20. The clamp keeps health below zero or above the
    // maximum inside the frame.
    const auto part = [](int value, int most) {
        return 80.f * static_cast<float>(std::clamp(value, 0, most)) / static_cast<float>(most);
    };
    const Vec2 at = OnScreen(*camera, place);
    // 42 is half the width, which centres the group; what is drawn inside counts from its corner.
    Gui::BeginGroup({at.x - 42, at.y + 20, 84, 28});
    Gui::Picture({0, 0, 84, 9}, Bar_bg, back);
    Gui::Picture({2, 2, part(character->HP, character->HPmax), 5}, Bar_hp, health);
    if (character->SPmax >= 1) {
        Gui::Picture({0, 9, 84, 7}, Bar_bg, back);
        Gui::Picture({2, 9, part(character->SP, character->SPmax), 5}, Bar_sp, mana);
    }
    Gui::EndGroup();
}

} // namespace game::rpg
