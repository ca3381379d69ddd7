#pragma once

#include "runtime/scene/component.hpp"

namespace game {

// Root of all that belongs to the bag; lives from the main menu to the end of the run.
class InventoryMain : public rt::Component {
public:
    static inline rt::Ref<InventoryMain> Instance;

    void OnCreate() override;
    void OnStart() override;
    DESCRIBE(InventoryMain, (rt::Component))
};

} // namespace game
