// One stands in every location. So far a location's objects come anew from its scene file at every visit.
#pragma once

#include "runtime/scene/component.hpp"

namespace game {

class LocationSaverLoader : public rt::Component {
public:
    static inline rt::Ref<LocationSaverLoader> Instance;

    bool isLoaded = false; // the location is complete: a snapshot may be taken

    void SaveLocation(const std::string& SceneNameTo); // then loads that scene, unless it is ""

    void OnCreate() override;
    void OnStart() override;
    DESCRIBE(LocationSaverLoader, (rt::Component), isLoaded, SaveLocation)
};

} // namespace game
