#pragma once

#include "hud/tincture_item.hpp"
#include "hud/xp_item.hpp"

namespace game {

// The HUD's bar of running boosters; gone while none runs.
class BoosterMenu : public rt::Component {
public:
    static inline rt::Ref<BoosterMenu> Instance;
    std::vector<rt::Ref<TinctureItem>> allBoosters; // by Booster
    rt::Ref<XpItem> xpBooster;

    void CheckBoosters();          // all of them anew
    void CheckXpBooster();         // also when one was bought
    void Refresh(Booster booster); // shows its entry while it has time left
    void ShowTime(Booster booster, float seconds);
    void Hide(Booster booster);
    void ShowMenu();

    void OnCreate() override { Instance = this; }
    void OnStart() override { CheckBoosters(); }
    DESCRIBE(BoosterMenu, (rt::Component), allBoosters, xpBooster)

private:
    TinctureItem* Entry(Booster booster) const;
};

} // namespace game
