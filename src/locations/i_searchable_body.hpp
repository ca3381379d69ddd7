#pragma once

#include "runtime/scene/object.hpp"

namespace game {

class SaverLoaderObjectBase;

// A creature whose dead body can be searched. The location makes the body anew from the living one.
class ISearchableBody {
public:
    virtual ~ISearchableBody() = default;
    virtual const std::string& Kind() const = 0; // its LocalizationNameKey
    virtual rt::Object* Loot() const = 0;        // with the box of what it leaves
    // Keeps the dead body: where it lies, not where the living one belonged. None: nothing does.
    virtual SaverLoaderObjectBase* SaverOfBody() = 0;
    // Turns one that was just made, and has not started yet, into the dead body that it was on an earlier
    // visit.
    virtual void ActivateHowLootContainer() = 0;
};

} // namespace game
