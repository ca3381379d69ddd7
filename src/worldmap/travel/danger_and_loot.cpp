/*
 * Turns the danger of a place into words and a colour, milder once the place is cleared. DangerNow
 * and ArmedNow ask the LocationReloader on the same object, and LookNow joins both answers into
 * one text by way of DangerLook::Of.
 */
#include "worldmap/travel/danger_and_loot.hpp"

#include "locations/location_reloader.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(LocationDangerAndLootToPopup)

static bool IsCleared(const LocationDangerAndLootToPopup& place) {
    // A component on no object, such as the default one in TravelPopup::Show, counts as not
    // cleared.
    const auto* reloader = place.object ? place.object->Get<LocationReloader>() : nullptr;
    return reloader && reloader->IsCleared();
}

int LocationDangerAndLootToPopup::DangerNow() const {
    // A cleared 3 becomes 1, but a 0 stays 0.
    return DangerLevel > 1 && IsCleared(*this) ? 1 : DangerLevel;
}

bool LocationDangerAndLootToPopup::ArmedNow() const {
    return armed && !IsCleared(*this);
}

DangerLook LocationDangerAndLootToPopup::LookNow() const {
    DangerLook look = DangerLook::Of(DangerNow());
    if (ArmedNow())
        look.text += ": " + Locale::TextOr("Danger/Gunmen", "armed men");
    return look;
}

DangerLook DangerLook::Of(int level) {
    struct Look {
        const char *term, *otherwise;
        Colour colour;
    };
    // The index is the danger level.
    static const std::array<Look, 5> looks{{{"Danger/None", "Your home", {0.75f, 0.9f, 1, 1}},
                                            {"Danger/Easy", "Quiet", {0.55f, 0.94f, 0.63f, 1}},
                                            {"Danger/Medium", "Risky", {0.98f, 0.8f, 0.35f, 1}},
                                            {"Danger/Hard", "Deadly", {1, 0.42f, 0.33f, 1}},
                                            {"Danger/Worst", "Certain death", {0.86f, 0.45f, 1, 1}}}};
    // A level of 7 is looked up as 4, and -1 as 0.
    const Look& look = looks[static_cast<std::size_t>(std::clamp(level, 0, 4))];
    return {Locale::TextOr(look.term, look.otherwise), look.colour};
}

} // namespace game
