#pragma once

#include "hud/tincture_item.hpp"
#include "hud/xp_item.hpp"
#include "runtime/scene/world.hpp"

namespace rt {
class Animator;
class Button;
} // namespace rt

namespace game {

// The HUD's bar of running boosters; gone while none runs. A button folds it.
class BoosterMenu : public rt::Component {
public:
    static inline rt::Ref<BoosterMenu> Instance;
    std::vector<rt::Ref<TinctureItem>> allBoosters; // by Booster
    rt::Ref<XpItem> xpBooster;
    bool open = true;
    rt::Ref<rt::Animator> menuAimator;
    rt::Ref<rt::Button> button;

    void SwitchMenu();

    void CheckBoosters(); // all of them anew
    void CheckXpBooster();
    void Refresh(Booster booster); // shows its entry while it has time left
    void Hide(Booster booster);
    void ShowMenu();

    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override { CheckBoosters(); }
    void OnDisable() override;
    DESCRIBE(BoosterMenu, (rt::Component), allBoosters, xpBooster, menuAimator, button)

private:
    void Follow(Booster booster, float secondsLeft);
    void ShowFolded() const;
    TinctureItem* Entry(Booster booster) const;
    int click_ = 0;
};

} // namespace game
