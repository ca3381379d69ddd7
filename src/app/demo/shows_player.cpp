// Keeps the HUD's bars and numbers at the player's state.
#include "core/game_manager.hpp"
#include "runtime/interface/widgets.hpp"

#include <fmt/core.h>

#include <algorithm>

namespace app {
using namespace rt;

// Reads the game manager anew each frame and pushes its values into widgets found by path below
// this component's object. Without a manager the widgets keep what they show, and a path that
// finds nothing is skipped.
class ShowsPlayer : public Component {
public:
    void OnUpdate() override {
        auto* hub = game::GameManager::Instance.Get();
        if (!hub)
            return;
        ShowBar("Status/Health", hub->HP);
        ShowBar("Status/Food", hub->hunger);
        ShowBar("Status/Water", hub->water);
        Write("Status/Portrait/Badge/Level", std::to_string(hub->LVL));
        Write("Clock/Energy", fmt::format("{}/100", hub->EnergyInt()));
    }
    DESCRIBE(ShowsPlayer, (Component))

private:
    // A full bar stands for 100: 40 fills 0.4 of it. The clamp holds for the picture alone, so 120
    // fills the bar and still reads "120".
    void ShowBar(const std::string& path, float value) {
        if (Object* fill = object->FindPath(path + "/Fill"))
            fill->Get<Image>()->filled = std::clamp(value / 100, 0.f, 1.f);
        Write(path + "/Value", fmt::format("{:.0f}", value));
    }
    void Write(const std::string& path, std::string value) {
        if (Object* found = object->FindPath(path))
            found->Get<Text>()->SetText(std::move(value));
    }
};
REGISTER_COMPONENT(ShowsPlayer)

} // namespace app
