#pragma once

#include "runtime/scene/object.hpp"

namespace game {

// Root of all that belongs to the bag; lives from the main menu to the end of the run.
class InventoryMain : public rt::Component {
public:
    static inline rt::Ref<InventoryMain> Instance;

    rt::Ref<rt::Object> transportItems; // holds the slots of the vehicle's window
    rt::Ref<rt::Object> areaAffector;   // what wears on the hero in every place he walks through
    std::string sceneNameSave;          // that was active in the last frame

    int CountSlotsInTransport() const; // that hold an item

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(InventoryMain, (rt::Component), transportItems, areaAffector)
};

} // namespace game
