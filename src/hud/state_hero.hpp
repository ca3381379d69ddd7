#pragma once

#include <string>

namespace game {

enum class StateHeroEnum { None, Hungry, Thirsty, Quest, Chat, Meanwhile };

// One entry of the HUD's ticker.
struct StateHero {
    StateHeroEnum state = StateHeroEnum::None;
    std::string text;
};

} // namespace game
