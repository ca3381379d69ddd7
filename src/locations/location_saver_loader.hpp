// One stands in every location. What is gathered there stays gone until the program ends.
#pragma once

#include "runtime/scene/component.hpp"

namespace game {

class LocationSaverLoader : public rt::Component {
public:
    static constexpr int order = -90; // what fills boxes asks it first
    static inline rt::Ref<LocationSaverLoader> Instance;

    bool Loaded = false;   // the place comes back as it was left: no new loot
    bool isLoaded = false; // the location is complete: a snapshot may be taken

    void SaveLocation(const std::string& SceneNameTo); // then loads that scene, unless it is ""

    void DeleteInventory(); // what the player carried, from the store: he has died

    int numBoxDyn() { return ++numBoxDyn_; } // for the name of a box that has none

    void OnCreate() override;
    void OnStart() override;
    DESCRIBE(LocationSaverLoader, (rt::Component), isLoaded, SaveLocation)

private:
    int numBoxDyn_ = 0;
};

} // namespace game
