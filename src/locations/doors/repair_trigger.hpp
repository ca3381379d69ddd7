#pragma once

#include "runtime/scene/component.hpp"

namespace game {

class IInteractable;

// Its object begins broken. To use it then is to ask for its repair.
class RepairTrigger : public rt::Component {
public:
    static inline rt::Signal<IInteractable&, int> Asked; // the thing, the _ID of the recipe

    int repairOptions = 0; // the _ID of the recipe
    // "Door": the texts "Repair/Door", its name, and "Repair/Door_Does", what the repair brings.
    std::string about;

    void Use(IInteractable& thing) const { Asked(thing, repairOptions); }
    DESCRIBE(RepairTrigger, (rt::Component), repairOptions, about)
};

} // namespace game
