// Keeps what the player has done when the program is killed: what he has been told or given at once, all else
// after half a minute at most.
#include "core/game_scenes.hpp"
#include "core/news.hpp"
#include "core/player_state.hpp"
#include "core/saving.hpp"
#include "crafting/item_crafted.hpp"
#include "quests/errands/quest.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/scene/world.hpp"

namespace game {

class Autosave : public rt::Component {
public:
    float every = 30;    // seconds
    float atOnce = 0.5f; // seconds between two saves that were worth it

    void OnStart() override {
        const auto soon = [this](auto&&...) { due_ = true; };
        OnItemCrafted.Add(*this, soon);
        MiaQuests::Changed.Add(*this, soon);
        Quest::Changed.Add(*this, soon);
        News::Urgent.Add(*this, soon);
        News::Meanwhile.Add(*this, soon);
        News::Gained.Add(*this, soon);
        PlayerPrefsExtend::Saving.Add(*this, [this] { played_ = 0, due_ = false; }); // by whomever
        PlayerState::Instance->StatSaved.Add(*this, [this](PlayerStat stat, float, bool) {
            using enum PlayerStat;
            due_ = due_ || stat == Gold || stat == Experience || stat == Reanimator;
        });
    }
    void OnUpdate() override {
        played_ += rt::Time().unscaledDelta; // Mia's messages slow the game down
        if (!GameScenes::IsPlayScene(rt::ActiveSceneName()) || played_ < (due_ ? atOnce : every))
            return;
        PlayerPrefsExtend::Save();
    }
    DESCRIBE(Autosave, (rt::Component), every, atOnce)

private:
    float played_ = 0; // seconds since the last save
    bool due_ = false;
};
REGISTER_COMPONENT(Autosave)

} // namespace game
