#include "locations/interaction_progress_ui.hpp"

namespace game {

REGISTER_COMPONENT(InteractionProgressUI)

void InteractionProgressUI::OnCreate() {
    if (!Instance)
        Instance = this;
    object->SetActive(false);
}

} // namespace game
