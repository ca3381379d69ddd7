#include "devtools/game_reset.hpp"

#include "core/player_prefs_extend.hpp"
#include "runtime/scene/world.hpp"

namespace game {
using namespace rt;

namespace {

// Many put what they hold into the store as they go. The first root of a scene goes last, when nobody of the
// old game is left, and nobody of the new one has read anything yet.
class EmptiesStoreAtLast : public Component {
public:
    void OnDestroy() override { PlayerPrefsExtend::DeleteAll(); }
    DESCRIBE(EmptiesStoreAtLast, (Component))
};
REGISTER_COMPONENT(EmptiesStoreAtLast)

} // namespace

void ResetGame() {
    for (Object* kept : KeptObjects())
        Destroy(kept);
    Object& last = Create("Reset");
    last.Add<EmptiesStoreAtLast>();
    last.SetSiblingIndex(0);
    LoadScene("Init");
}

} // namespace game
