// Between the objects of a location and their records.
#pragma once

#include "locations/location_record.hpp"

namespace game {

std::vector<SaveObject> ObjectsToSave();

// Leaves out what the game has no template for, with a line in the log. False when nothing is left of some.
bool DropUnknown(std::vector<SaveObject>& saved);

// Puts the records in place of what the scene itself brought. Bodies have come to rest when it returns.
void RestoreObjects(const std::vector<SaveObject>& saved);

// The same with only those that last when a place becomes new: the rest of what the scene brought stays.
void RestoreLasting(const std::vector<SaveObject>& saved);

} // namespace game
