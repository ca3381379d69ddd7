#include "worldmap/arrow_to.hpp"

#include "effects/map_canvas_controller.hpp"
#include "hero/tap_to_walk.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"

namespace game {
using namespace rt;

void ArrowTo::OnStart() {
    arrow->object->Get<Button>()->onClick.listeners.Add(*this, [this] {
        if (arrow->target)
            GoTo(*arrow->target);
    });
}

void ArrowTo::OnLateUpdate() {
    arrow->object->SetActive(static_cast<bool>(arrow->target));
    icon->SetActive(arrow->Points());
    SetTurn(*icon, 0);
}

} // namespace game
