#pragma once

#include "runtime/scene/object.hpp"

namespace rt {
class Text;
}

namespace game {

// What the HUD of a place and that of the map open alike, and the badges on those buttons.
struct HudWindows {
    static void Bag();
    static bool Crafting(); // or closes it again; false: there is none
    static void ShowCounters(const rt::Ref<rt::Text>& mails, const rt::Ref<rt::Text>& tasks);
    static void ShowBlueprints(const rt::Ref<rt::Object>& badge); // that can be learned now
};

} // namespace game
