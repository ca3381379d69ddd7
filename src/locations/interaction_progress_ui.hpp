#pragma once

#include "runtime/interface/widgets.hpp"

namespace game {

// The bar on the HUD that fills while the hero searches a container; hidden until one shows it.
class InteractionProgressUI : public rt::Component {
public:
    static inline rt::Ref<InteractionProgressUI> Instance;

    void OnCreate() override;
    DESCRIBE(InteractionProgressUI, (rt::Component))
};

} // namespace game
