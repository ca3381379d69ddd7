#pragma once

#include "runtime/render/render.hpp"

namespace game {

// Shows a mark at what the hero would attack or use now.
class ResourceController : public rt::Component {
public:
    rt::Ref<rt::SpriteRenderer> spriteMarker; // none: that of the child "Marker"
    bool off = false;                         // never shown again

    void Marked(bool state);
    static void Mark(ResourceController* marker, bool state) { // none: it has no mark
        if (marker)
            marker->Marked(state);
    }
    void SetOff();
    void OnEnable() override;
    DESCRIBE(ResourceController, (rt::Component), spriteMarker, off, Marked, SetOff)
};

} // namespace game
