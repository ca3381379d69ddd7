#pragma once

#include "runtime/scene/component.hpp"
#include "runtime/scene/object.hpp"

namespace game {

// The bar on the HUD that fills while the hero searches a container; hidden otherwise.
class InteractionProgressUI : public rt::Component {
public:
    static inline rt::Ref<InteractionProgressUI> Instance;

    void Show(rt::Vec3 over, float part); // above a place in the world; 1 is full
    void Hide() { object->SetActive(false); }

    void OnCreate() override;
    DESCRIBE(InteractionProgressUI, (rt::Component))
};

} // namespace game
