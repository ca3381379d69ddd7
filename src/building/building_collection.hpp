// The list of all that the player has built at home: all that is stored of the base. XML, compressed, as
// Base64.
#pragma once

#include "building/building_item.hpp"
#include "core/stored_value.hpp"
#include "runtime/scene/routine.hpp"

#include <list>

namespace game {

class BuildingCollection {
public:
    std::list<BuildingItem> buildingItems; // in the order in which they were built; each keeps its address

    static constexpr StoredValue<std::string> kStored{"buildingCollection"};
    static constexpr const char* fName = "BuildingCollection"; // files of early versions of the game
    static constexpr const char* fNameBackup = "BuildingCollectionBackup";
    static constexpr const char* fExt = "xml";
    static std::string FilePath();
    static std::string FilePathBackup();

    // Never fails: what can't be read is told in the log, and its text kept aside.
    static BuildingCollection Load();
    static bool IsSound(); // all that is stored can be read
    void Save() const;

    // Something is being moved and stands nowhere. If the game ends now, Load puts it back where it was.
    static void RememberMoved(const BuildingItem& item);
    static void ForgetMoved();
};

} // namespace game
