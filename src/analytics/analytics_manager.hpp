// Reports what players do. None is made yet, so callers ask first whether there is one.
#pragma once

#include "runtime/scene/ref.hpp"

#include <string>

namespace game {

class AnalyticsManager {
public:
    static inline rt::Ref<AnalyticsManager> Instance;
    virtual ~AnalyticsManager() = default;

    std::string location1, location2; // the one just visited, the one just left
    std::string currentItemSource;    // of the thing used last: where items come from

    virtual void AppLaunch(const std::string& way) = 0;
    virtual void LevelUp(int level) = 0;
    virtual void SystemLicenseAgreement(const std::string& decision) = 0; // "Yes" or "No"

    virtual void Progression() = 0; // a new place; the two below too
    virtual void ChangeLocation() = 0;
    virtual void MapLocationVisit() = 0;
    virtual void BackpackOpen() = 0;
    virtual void SearchObjectsStart() = 0; // by himself: the auto button

    // Items, by their English names.
    virtual void GetObject(const std::string& item) = 0;
    virtual void ChooseItem(const std::string& item) = 0; // used
    virtual void TakeStock(const std::string& item, int amount,
                           const std::string& result) = 0;               // out of a box
    virtual void HoldOverStock(const std::string& item, int amount) = 0; // into a box
};

} // namespace game
