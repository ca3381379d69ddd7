#pragma once

#include "inventory/item_collection_base.hpp"

#include <map>

namespace game {

// How the player left each location, for as long as the program runs: what was gathered stays gone, and boxes
// hold what he left in them.
class LocationMemory : public rt::System {
public:
    static LocationMemory& Get() { return rt::World::Current().Use<LocationMemory>(); }

    bool Knows(const std::string& scene) const { return places_.contains(scene); }
    void Note(const std::string& scene);          // as it is now
    void Restore(const std::string& scene) const; // before its things start

private:
    struct Left {
        bool searched = false;
        ItemCollectionBase::Items items;
    };
    using Place = std::map<std::string, Left>; // things that are still there
    std::map<std::string, Place> places_;
};

} // namespace game
