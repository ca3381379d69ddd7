#include "enemies/loot_character_controller.hpp"

#include "runtime/text/locale.hpp"

namespace game {

std::string LootCharacterController::Name() const {
    return rt::Locale::TextOr("NPCs/" + LocalizationNameKey, LocalizationNameKey);
}

} // namespace game
