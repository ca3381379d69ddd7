/*
 * Remembers, per scene, which objects tagged Resource remain and what their boxes hold. Note takes
 * the record and Restore applies it to the scene's fresh objects, matching them by key and
 * removing those without an entry. A scene never noted is left as it is.
 */
#include "locations/location_memory.hpp"

#include "inventory/box_trigger.hpp"
#include "locations/i_interactable.hpp"

#include <fmt/core.h>

namespace game {
using namespace rt;

namespace {

// Scene files may use a name twice, but not at one place.
std::string KeyOf(const Object& thing) {
    // One decimal is kept and height is ignored: a Stone at x 3.14, z -2 becomes "Stone 3.1 -2.0".
    // An object must stand at the same rounded place in both calls to be recognised.
    const Vec3 at = thing.transform.Position();
    return fmt::format("{} {:.1f} {:.1f}", thing.Name(), at.x, at.z);
}

} // namespace

void LocationMemory::Note(const std::string& scene) {
    Place place;
    for (const Object* thing : FindTagged("Resource")) {
        const auto* box = thing->Get<BoxTrigger>();
        const auto* use = thing->Get<IInteractable>();
        // Leaving it out of the record is what makes Restore remove it. Boxes are kept even when
        // they can't be used.
        if (thing->Dying() || (!box && use && !use->CanInteract())) // taken, and about to go
            continue;
        Left& left = place[KeyOf(*thing)];
        if (box) {
            left.searched = !box->firstCheck;
            // Copies keep the record apart from the living box, and empty slots stay as nulls so
            // the others hold their positions.
            for (const ItemPtr& item : box->items())
                left.items.push_back(item ? item->Copy() : nullptr);
        }
    }
    // A later visit replaces the whole earlier record of the scene.
    places_[scene] = std::move(place);
}

void LocationMemory::Restore(const std::string& scene) const {
    const auto place = places_.find(scene);
    if (place == places_.end())
        return;
    for (Object* thing : FindTagged("Resource")) {
        const auto left = place->second.find(KeyOf(*thing));
        if (left == place->second.end()) {
            DestroyNow(thing);
        } else if (auto* box = thing->Get<BoxTrigger>()) {
            box->firstCheck = !left->second.searched;
            ItemCollectionBase::Items items;
            // Copied once more, so the record stays intact and can be restored again.
            for (const ItemPtr& item : left->second.items)
                items.push_back(item ? item->Copy() : nullptr);
            box->SetItems(std::move(items));
        }
    }
}

} // namespace game
